import math

from shapely.geometry import LineString

from draw import *

picture = Drawing('Scarf, Still Being Knitted', {
    'table': '#F1E2CC', 'red': '#C8404A', 'cream': '#FFF8EA', 'gold': '#E9A63A', 'teal': '#2D7276', 'plum': '#5B2E58', 'wood': '#A4663F', 'saucer': '#9CC4BE'})

# it began somewhere out there
path = [(1800, 1000), (1600, 1030), (1400, 1000), (1240, 890), (1150, 730), (1070, 560), (930, 430), (740, 380), (560, 440), (460, 580), (430, 740), (430, 900)]
scarf = ribbon(path, [310] * len(path))
line = LineString(path)


def at(way):
    """A place on the scarf's middle and the direction across it."""
    (x, y), (u, v), (p, q) = (line.interpolate(max(0, min(line.length, way + d))).coords[0] for d in (0, -90, 90))
    length = math.hypot(p - u, q - v)
    return x, y, (v - q) / length, (p - u) / length


rows = 19
step = line.length / rows
for i in range(rows):
    (x, y, a, b), (u, v, c, d) = at(i * step), at((i + 1) * step)
    colour, spots = (('red', 'cream'), ('gold', ''), ('teal', 'gold'), ('cream', ''), ('plum', 'cream'), ('gold', ''))[(i + 1) % 6]
    picture.add(colour, scarf & polygon((x - 175 * a, y - 175 * b), (x + 175 * a, y + 175 * b), (u + 175 * c, v + 175 * d), (u - 175 * c, v - 175 * d)))
    x, y, a, b = at((i + .5) * step)
    if spots and x < 1560:
        for s in (-88, 0, 88):
            m, n = x + s * a, y + s * b
            picture.add(spots, polygon((m - 33 * a, n - 33 * b), (m + 30 * b, n - 30 * a), (m + 33 * a, n + 33 * b), (m - 30 * b, n + 30 * a)))

# the needles, the loops on one of them, and the yarn
picture.add('wood', rectangle(130, 880, 540, 38, 19), ellipse(130, 899, 44))
picture.add('wood', turn(rectangle(150, 1050, 540, 38, 19) | ellipse(150, 1069, 44), -5, 430, 1069))
picture.add('red', ribbon([(556, 900), (590, 985), (660, 1000), (760, 960)], [30] * 4), *(rectangle(282 + 62 * i, 848, 46, 100, 23) for i in range(5)))
ball = ellipse(860, 970, 172)
picture.add('red', ball)
for k, colour in ((-1, 'gold'), (0, 'cream'), (1, 'gold')):
    picture.add(colour, ball & turn(ribbon([(630, 970 + 84 * k), (860, 930 + 84 * k), (1090, 970 + 84 * k)], [46, 46, 46]), -30, 860, 970))
# tea, gone cold three rows ago
picture.add('saucer', ellipse(1390, 290, 210))
picture.add('cream', ellipse(1390, 290, 146) | turn(rectangle(1500, 260, 120, 60, 28), -40, 1390, 290))
picture.add('wood', ellipse(1390, 290, 108))
