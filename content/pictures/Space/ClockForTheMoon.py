import math

from draw import *

picture = Drawing('A Clock for the Moon', {
    'ink': '#1E1B3E', 'night': '#33357A', 'blue': '#5561B0', 'pale': '#A9B4E6', 'silver': '#E6EAFA', 'cream': '#FFF4D6', 'gold': '#EDB83F', 'amber': '#D98532', 'rust': '#9E4536',
    'teal': '#2F7F86', 'mint': '#86C5BB'}, 'Rare')


def around(count, colours, shape, start=0):
    """A shape drawn above the centre, set all around it."""
    for i in range(count):
        picture.add(colours[i % len(colours)], turn(shape, 360 / count * i + start, 800, 600))


def sector(inner, outer, count):
    a = math.pi / count
    wedge = polygon((800, 600), (800 - 1600 * math.tan(a), -1000), (800 + 1600 * math.tan(a), -1000))
    return wedge & (ellipse(800, 600, outer) - ellipse(800, 600, inner))


# clouds of evening in the corners
for x, y in ((0, 0), (1600, 0), (1600, 1200), (0, 1200)):
    for radius, colour in ((330, 'night'), (264, 'teal'), (196, 'mint'), (124, 'cream')):
        picture.add(colour, ellipse(x, y, radius))
    for i in range(2):
        side, up = (1 if x else -1), (1 if y else -1)
        picture.add('gold', star(800 + side * (660, 738)[i], 600 + up * (190, 74)[i], 40, 4, .5))

around(48, ('gold', 'cream'), sector(536, 576, 48))
around(24, ('night', 'blue'), sector(360, 537, 24))

# twelve moons, from new to full and back
for i in range(12):
    a = math.tau * i / 12 - math.pi / 2
    x, y, r = 800 + 450 * math.cos(a), 600 + 450 * math.sin(a), 78
    disc = ellipse(x, y, r)
    picture.add('ink', disc)
    lit = 1 - abs(i - 6) / 6
    if i == 6:
        picture.add('silver', disc)
        picture.add('pale', ellipse(x - 26, y - 20, 20), ellipse(x + 24, y + 22, 24))
    elif lit:
        side = rectangle(x, y - 100, 200, 200) if i < 6 else rectangle(x - 200, y - 100, 200, 200)
        bulge = ellipse(x, y, r * abs(1 - 2 * lit), r) if abs(1 - 2 * lit) > .1 else None
        bright = disc & side
        if bulge:
            bright = bright - bulge if lit < .5 else bright | bulge
        picture.add('silver', bright)

around(24, ('amber', 'gold'), sector(322, 361, 24))
picture.add('ink', ellipse(800, 600, 322))
around(12, ('teal', 'mint'), petal(800, 440, 150, 90, -90, .5), 15)
around(12, ('rust',), polygon((740, 460), (860, 460), (800, 296)))
around(12, ('amber', 'gold'), polygon((744, 440), (856, 440), (800, 344)))
picture.add('cream', ellipse(800, 600, 172))
around(12, ('gold', 'amber'), petal(800, 570, 130, 62, -90, .62))
picture.add('rust', ellipse(800, 600, 56))
picture.add('cream', star(800, 600, 44, 8, .6))
