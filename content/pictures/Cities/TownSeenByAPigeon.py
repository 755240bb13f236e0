from draw import *

picture = Drawing('The Town, Seen by a Pigeon', {
    'street': '#F6E8CF', 'river': '#5FA3B8', 'ripple': '#A4D0D6', 'tree': '#3F7D5C', 'light tree': '#86B56D', 'tram': '#D8402F', 'white': '#FFFCF2', 'night': '#2A2B45', 'dove': '#CBD3E6',
    **{f'{name} {i}': colour for name, colours in (('brick', ('#F29A6B', '#D9693F', '#A8432E')), ('slate', ('#93A5C4', '#62779F', '#3D4E78')), ('straw', ('#F6CE86', '#E3A64C', '#B67832')))
       for i, colour in enumerate(colours)}}, 'Rare')

WIDE, DEEP, STREET, TILT = 138, 118, 84, -13
banks = [(-200, 760), (100, 780), (420, 900), (760, 900), (1060, 760), (1400, 720), (1800, 800)]
water = ribbon(banks, [130] * 7)
picture.add('river', water)
quay = grow(water, 18)
bridges = [turn(rectangle(x - 125, y - 36, 250, 72), angle, x, y) for x, y, angle in ((90, 780, 98), (1236, 726, 76))]
full = [quay, *(grow(bridge, 40) for bridge in bridges)]


def house(x, y, roof, across):
    """A hipped roof from above: two long sides, two short ones."""
    w, d = WIDE / 2, DEEP / 2
    a, b = ((-w + d * .8, 0), (w - d * .8, 0)) if across else ((0, -d + w * .62), (0, d - w * .62))
    corners = [(-w, -d), (w, -d), (w, d), (-w, d)]
    sides = [(corners[0], corners[1], b, a), (corners[1], corners[2], b), (corners[2], corners[3], a, b), (corners[3], corners[0], a)] if across else \
        [(corners[0], corners[1], a), (corners[1], corners[2], b, a), (corners[2], corners[3], b), (corners[3], corners[0], a, b)]
    one = Drawing()
    for tone, side in zip((0, 1, 2, 1), sides):
        one.add(f'{roof} {tone}', polygon(*side))
    picture.place(one, x, y, 1, TILT)


def tree(x, y, size=36):
    picture.add_halves('light tree', 'tree', ellipse(x, y, size), x, y, 50)


def turned(x, y):
    a = math.radians(TILT)
    return 800 + x * math.cos(a) - y * math.sin(a), 600 + x * math.sin(a) + y * math.cos(a)


roofs = ('brick', 'slate', 'brick', 'straw')
square = ellipse(960, 400, 200)
hidden = ellipse(850, 670, 50) | ellipse(455, 690, 40) | ellipse(265, 585, 60) | ellipse(650, 770, 50)      # would peep out from under the pigeon
for block in range(-4, 5):
    for row in range(-5, 6):
        for i in range(3):
            for k in range(2):
                x, y = turned(block * (3 * WIDE + STREET) + (i - 1) * WIDE, row * (2 * DEEP + STREET) + (k - .5) * DEEP + 30)
                if not (-120 < x < 1720 and -110 < y < 1310):
                    continue
                plot = turn(rectangle(x - WIDE / 2, y - DEEP / 2, WIDE, DEEP), TILT, x, y)
                if not plot.intersects(join(*full[:3], square, hidden)):
                    full.append(plot)
                    house(x, y, roofs[(i + 2 * k + block * 3 + row) % 4], (i + k + row) % 2 == 0)

# trees wherever there's room, and no pigeon above
full = join(square, grow(polygon((110, 210), (620, 330), (900, 830), (420, 850), (200, 650)), 50), *full)
for y in range(40, 1180, 22):
    for x in range(40, 1580, 22):
        if not ellipse(x, y, 56).intersects(full):
            tree(x, y)
            full = full | ellipse(x, y, 40)

# the square, with its round pond, and bridges
picture.add('white', ellipse(960, 400, 186))
picture.add('river', ellipse(960, 400, 84))
picture.add('ripple', ellipse(960, 400, 46))
for i in range(8):
    a = math.tau * i / 8 + .2
    tree(960 + 134 * math.cos(a), 400 + 134 * math.sin(a), 30)
for (x, y, angle), bridge in zip(((90, 780, 98), (1236, 726, 76)), bridges):
    picture.add('straw 2', bridge)
    picture.add('white', turn(rectangle(x - 125, y - 20, 250, 40), angle, x, y))
picture.add('tram', turn(rectangle(1236 - 66, 726 - 20, 132, 40, 14), 76, 1236, 726))

# boats below, trams in the streets
for x, y, angle, colour in ((640, 905, 4, 'tram'), (1010, 806, -24, 'white'), (1480, 724, 8, 'tram')):
    picture.add(colour, petal(x - 62, y, 130, 52, angle, .4))
    picture.add('straw 2', ellipse(x - 10, y, 18))
for block, row in ((-2, -2), (1, -2), (0, 1), (2, 1), (-1, -1), (-1, 1), (2, -1)):
    x, y = turned(block * (3 * WIDE + STREET), row * (2 * DEEP + STREET) + DEEP + STREET / 2 + 30)
    car = turn(rectangle(x - 76, y - 20, 152, 40, 14), TILT, x, y)
    if not car.intersects(join(quay, square, hidden)):
        picture.add('tram', car)

# the pigeon
bird = Drawing()
tail = join(*(petal(0, 70, 230, 74, 90 + 15 * i, .8) for i in (-2, -1, 0, 1, 2)))
bird.add('dove', tail)
bird.add('night', tail & rectangle(-200, 222, 400, 100))
for s in (-1, 1):
    wing = blob((s * 10, -90), (s * 130, -170), (s * 270, -180), (s * 470, -40), (s * 340, 0), (s * 210, 50), (s * 100, 90), (s * 10, 80))
    wing = wing | join(*(petal(s * (70 + 52 * i), -60, 178 - 22 * i, 72, 90 - s * (8 + 9 * i), .75) for i in range(4)))
    bird.add('dove', wing)
    bird.add('night', wing - ellipse(0, -40, 316, 400))
    for r in (150, 226):
        bird.add('night', wing & (ellipse(0, -190, r + 34, r + 34) - ellipse(0, -190, r, r)) & ground((-500, -96), (500, -96)) - rectangle(-60, -300, 120, 600))
bird.add('white', blob((0, -190), (58, -110), (76, 0), (50, 120), (0, 170), (-50, 120), (-76, 0), (-58, -110)))
bird.add('tram', polygon((-24, -230), (24, -230), (0, -300)))
bird.add('night', ellipse(0, -190, 50, 62))
picture.place(bird, 480, 560, 1.05, 38)
