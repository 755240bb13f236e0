from draw import *

picture = Drawing('Roofs After Rain', {
    'sky': '#BFE4EE', 'cloud': '#FDFCF6', 'grey': '#8FA8C4', 'red': '#E2525A', 'orange': '#F79A4B', 'yellow': '#FFD667', 'green': '#7FC18A', 'blue': '#4D97CC',
    'slate': '#4A6C93', 'dark slate': '#34507A', 'tile': '#D06A4C', 'dark tile': '#A94B44', 'plum': '#8A5A8F', 'dark plum': '#664374', 'moss': '#4F9488', 'dark moss': '#356E70',
    'cream': '#FFEBC9', 'pink': '#F6B5A5', 'ochre': '#EBB765', 'lilac': '#CFC3E3', 'ink': '#2B2A4C'}, 'Legendary')
ROOFS = [('slate', 'dark slate'), ('tile', 'dark tile'), ('plum', 'dark plum'), ('moss', 'dark moss')]
WALLS = ['cream', 'pink', 'ochre', 'lilac']


def courses(roof, left, right, top, bottom, count, size):
    """The roof's upper parts, each ending in a row of round tiles."""
    for k in range(count - 1, 0, -1):
        y = top + (bottom - top) * k / count - 13
        edge = join(*(ellipse(x, y, size, size * .65) for x in (left + size * 2 * i for i in range(int((right - left) / size / 2) + 2))))
        yield roof & (edge | rectangle(left - 99, top - 99, right - left + 198, y - top + 99))


def chimney(drawing, x, y, roof):
    drawing.add('dark tile' if roof != 'tile' else 'dark plum', rectangle(x - 27, y, 54, 90))
    drawing.add('ink', rectangle(x - 37, y - 18, 74, 36, 8))


def broadside(width, wall, roof, dark, panes, tiles):
    """Seen from its long side; (0, 0) is the middle of the eaves."""
    drawing = Drawing()
    chimney(drawing, width * .26, -172, roof)
    drawing.add(wall, rectangle(-width / 2 - 14, -10, width + 28, 330))
    windows = round(width / 88)
    for i in range(windows):
        drawing.add(panes[i % 3], rectangle(-width / 2 + width * (i + .5) / windows - 26, 20, 52, 58, 6))
    shape = polygon((-width / 2 - 18, 0), (-width / 2 + 30, -124), (width / 2 - 30, -124), (width / 2 + 18, 0))
    drawing.add(dark, shape)
    for k, part in enumerate(courses(shape, -width / 2, width / 2, -124, 0, tiles, width / 8)):
        drawing.add((roof, dark)[k % 2], part)
    drawing.add('sky', polygon(*((x - width * .13, y) for x, y in ((-40, -38), (-30, -96), (32, -96), (42, -38)))))
    return drawing


def gable(width, wall, roof, dark, light):
    """Turns its gable to us."""
    drawing = Drawing()
    peak = width * .56
    drawing.add(wall, polygon((-width / 2 - 14, 320), (-width / 2 - 14, 10), (0, -peak), (width / 2 + 14, 10), (width / 2 + 14, 320)))
    drawing.add_halves(roof, dark, polygon((0, -peak - 42), (width / 2 + 30, -6), (width / 2 + 4, 26), (0, -peak + 10), (-width / 2 - 4, 26), (-width / 2 - 30, -6)), 0, 0)
    drawing.add(light, ellipse(0, -18, 30) | rectangle(-30, -18, 60, 60))
    return drawing


def cat():
    drawing = Drawing()
    drawing.add('orange', ribbon([(-20, -4), (-66, -14), (-78, -66)], [30, 28, 24]), ellipse(-78, -68, 12), blob((0, -100), (36, -66), (48, 8), (-48, 8), (-36, -66)))
    drawing.add('orange', ellipse(0, -112, 46, 40), *(grow(polygon((s * 8, -140), (s * 36, -168), (s * 40, -120)), 5) for s in (-1, 1)))
    return drawing


def pigeon():
    drawing = Drawing()
    drawing.add('orange', grow(polygon((50, -84), (84, -68), (50, -54)), 6))
    drawing.add('cloud', blob((-84, -30), (-20, -54), (6, -96), (48, -98), (64, -60), (36, 0), (-20, 8)))
    drawing.add('grey', petal(22, -26, 84, 50, 172, .4))
    return drawing


def umbrella():
    """Somebody has put it out to dry."""
    drawing = Drawing()
    canopy = ellipse(0, 0, 110, 96) & rectangle(-120, -100, 240, 100)
    for colour, part in (('red', 1), ('cloud', .62), ('red', .24)):
        drawing.add(colour, canopy & stretch(ellipse(0, 0, 110, 98), part, 1, 0, 0))
    return drawing


# the rain leaves to the right, and behind it hangs a rainbow
for i, colour in enumerate(['red', 'orange', 'yellow', 'green', 'blue', 'sky']):
    picture.add(colour, ellipse(760, 570, 680 - 54 * i, 530 - 52 * i))
picture.add('cloud', cloud(130, 190, 340), cloud(740, 250, 230))
picture.add('grey', soften(join(ellipse(1330, 130, 150), ellipse(1490, 90, 180), ellipse(1200, 170, 90), rectangle(1120, 150, 600, 110, 55)), 16))
for i, x in enumerate(range(1160, 1600, 62)):
    picture.add('blue', petal(x, 268 + i % 2 * 46, 66, 38, 100, .7))
for x, y, scale, angle in [(330, 70, .8, -8), (480, 180, .6, 6), (150, 60, .6, 10), (1000, 60, .6, 8)]:
    swift = Drawing()
    swift.add('ink', petal(0, 0, 110, 44, -150, .3), petal(0, 0, 110, 44, -30, .3), petal(0, -34, 84, 44, 90, .4))
    picture.place(swift, x, y, scale, angle)

guests = {(0, 3): cat, (1, 2): pigeon, (1, 5): umbrella, (2, 1): umbrella, (2, 4): cat, (3, 2): pigeon, (3, 3): pigeon, (4, 3): cat, (4, 1): umbrella, (5, 1): pigeon}
for row, (y, scale, start) in enumerate([(420, .74, -60), (556, .82, -20), (706, .91, -110), (872, 1.02, -40), (1048, 1.14, -150), (1236, 1.26, -30)]):
    x, i = start, 0
    while x < WIDTH + 20:
        roof, dark = ROOFS[(i + row * 3) % 4]
        wall = WALLS[(i * 3 + row) % 4]
        turned = (i + row) % 3 == 1
        width = 190 if turned else (264, 290, 240)[(i + row) % 3]
        if turned:
            house = gable(width, wall, roof, dark, ('yellow', 'ink')[i % 2])
        else:
            house = broadside(width, wall, roof, dark, [('ink', 'yellow', 'blue'), ('yellow', 'ink', 'ink')][i % 2], 2 if row < 1 else 3)
        middle = x + width * scale / 2
        picture.place(house, middle, y, scale)
        if (row, i) in guests and not turned:
            picture.place(guests[row, i](), middle - width * scale * (0 if turned else .18), y - (width * .56 + 34 if turned else 122) * scale, scale)
        x += (width + 26) * scale
        i += 1
