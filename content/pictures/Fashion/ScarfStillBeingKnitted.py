import math

from draw import *

picture = Drawing('Scarf, Still Being Knitted', {
    'table': '#E9D8C4', 'red': '#C8404A', 'cream': '#FFF8EA', 'rose': '#EDA39B', 'teal': '#2D7276', 'wood': '#7A4A38'})

# it began somewhere out there
path = [(1800, 1000), (1600, 1030), (1400, 1000), (1240, 890), (1150, 730), (1070, 560), (930, 430), (740, 380), (560, 440), (460, 580), (430, 740), (430, 880)]
scarf = ribbon(path, [310] * len(path))
for i, ((a, b), (c, d)) in enumerate(zip(path, path[1:])):
    def across(k, reach=230):
        (x, y), (u, v) = path[max(0, k - 1)], path[min(len(path) - 1, k + 1)]
        length = math.hypot(u - x, v - y)
        return [(path[k][0] + s * reach * (v - y) / length, path[k][1] - s * reach * (u - x) / length) for s in (-1, 1)]
    (p, q), (r, s) = across(i), across(i + 1)
    stripe = scarf & polygon(p, q, s, r)
    picture.add(('red', 'cream', 'teal', 'rose')[i % 4], stripe)
    if i % 2:
        for s in (-66, 66):
            x, y = (a + c) / 2, (b + d) / 2
            length = math.hypot(c - a, d - b)
            if 0 < x < 1540:
                picture.add('red' if i % 4 == 1 else 'cream', ellipse(x + s * (d - b) / length, y - s * (c - a) / length, 32))

picture.add('wood', turn(rectangle(150, 860, 600, 32, 16), 13, 430, 880), turn(rectangle(150, 860, 600, 32, 16), -13, 430, 880))
picture.add('wood', ellipse(150, 812, 38), ellipse(150, 942, 38))
picture.add('red', ellipse(850, 1000, 180))
for k in (-1, 0, 1):
    picture.add(('rose', 'cream', 'rose')[k + 1], ellipse(850, 1000, 180) & turn(ribbon([(620, 1000 + 96 * k), (850, 960 + 96 * k), (1080, 1000 + 96 * k)], [44, 44, 44]), -30, 850, 1000))
# tea, gone cold three rows ago
picture.add('cream', ellipse(1380, 330, 230))
picture.add('rose', ellipse(1380, 330, 150) | turn(rectangle(1500, 300, 110, 60, 28), -40, 1380, 330))
picture.add('wood', ellipse(1380, 330, 112))
