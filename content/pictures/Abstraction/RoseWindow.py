from draw import *

HUES = ['#F9D548', '#F7A93B', '#EE7A3A', '#DE4B45', '#C83A6B', '#9A3F8F', '#6A4BAE', '#4562C4', '#2F8BCB', '#2BA9A6', '#4DB070', '#A5C94A']
picture = Drawing('Rose Window', {
    'lead': '#1F1A3D', 'dark wall': '#2F2858', 'wall': '#3F3770', 'light wall': '#524A86', 'stone': '#8577A6', 'light stone': '#B3A5C6', 'white': '#FFF6DC',
    **{f'glass {i}': hue for i, hue in enumerate(HUES)}}, 'Legendary')


GAP = 20        # of lead between two panes


def wheel(shape, count=12, shift=0, half=False, colour=None):
    """A pane drawn above the centre, set all around it; the glass walks through the year."""
    for i in range(count):
        step = i + half / 2
        picture.add(colour or f'glass {(int(step * 12 / count) + shift) % 12}', turn(shape, 360 / count * step, 800, 600))


def pane(inner, outer, count, rounding=12):
    """A piece of a ring, with lead around it."""
    a = math.pi / count
    wedge = polygon((800, 600), (800 - 900 * math.tan(a), -300), (800 + 900 * math.tan(a), -300))
    piece = grow(wedge & (ellipse(800, 600, outer) - ellipse(800, 600, inner)), -GAP / 2 - rounding)
    return grow(piece, rounding)


def frame(drawing, x, y, outer, inner, stones):
    ring = ellipse(x, y, outer) - ellipse(x, y, inner)
    for i in range(stones):
        a, b = (math.tau * (i + k) / stones for k in (0, 1))
        cut = polygon((x, y), *((x + 2 * outer * math.cos(t), y + 2 * outer * math.sin(t)) for t in (a, b)))
        drawing.add('light stone' if i % 2 else 'stone', ring & cut)


# masonry in three tones, so that no two neighbours are alike
for row in range(12):
    for column in range(-1, 13):
        picture.add(('dark wall', 'wall', 'light wall')[(column - row // 2 - row) % 3], rectangle(134 * column + 67 * (row % 2), 100 * row, 134, 100))

frame(picture, 800, 600, 622, 550, 48)
picture.add('lead', ellipse(800, 600, 551))

# 24 roundels
wheel(ellipse(800, 114, 54), 24)
wheel(ellipse(800, 114, 19), 24, colour='white')

# 12 lights with a flower in each
light = petal(800, 386, 214, 174, -90, .64)
for side, shift in ((0, 1), (1, 2)):
    wheel(halves(light, 800, 0)[side], shift=shift)
for side, shift in ((0, 4), (1, 5)):
    wheel(halves(petal(800, 352, 142, 98, -90, .62), 800, 0)[side], shift=shift)
wheel(ellipse(800, 258, 24), colour='white')
lights = join(*(turn(light, 30 * i, 800, 600) for i in range(12)))
between = (ellipse(800, 600, 424) - ellipse(800, 600, 204)) - grow(lights, GAP)
between = grow(grow(between, -14), 14)
for part in between.geoms:
    angle = math.degrees(math.atan2(part.centroid.x - 800, 600 - part.centroid.y)) % 360
    picture.add(f'glass {(int(angle // 30) + 7) % 12}', part)

# the middle
wheel(pane(124, 204, 12), shift=6)
wheel(pane(50, 124, 6, 16), 6, 0)
picture.add('white', ellipse(800, 600, 46))

# small windows in the corners
for x, y, first in [(138, 138, 8), (1462, 138, 11), (1462, 1062, 2), (138, 1062, 5)]:
    small = Drawing()
    frame(small, 0, 0, 152, 112, 12)
    small.add('lead', ellipse(0, 0, 113))
    for i in range(6):
        small.add(f'glass {(first + i % 2) % 12}', turn(petal(0, -30, 76, 74, -90, .62), 60 * i, 0, 0))
    small.add('white', ellipse(0, 0, 24))
    picture.place(small, x, y)
