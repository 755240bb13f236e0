from draw import *

picture = Drawing('The Accordion and the Cat', {
    'wall': '#C6D7C6', 'stripe': '#E6EDDC', 'floor': '#C58A66', 'dark': '#35263C', 'red': '#B5303F', 'light red': '#DC5A52', 'pleat': '#F4B9A0', 'white': '#FFFCF4', 'gold': '#E3A93F',
    'fur': '#8D93A6', 'light fur': '#C3C8D4', 'teal': '#3C7F83', 'light teal': '#7FB8AE'})

for x in range(0, 1600, 230):
    picture.add('stripe', rectangle(x, -20, 115, 1000))
picture.add('floor', rectangle(-20, 900, 1640, 400))
picture.add('teal', ellipse(800, 1090, 780, 130))
picture.add('light teal', ellipse(800, 1090, 690, 96))


def arc(x, y, width, depth, size=8):
    """A closed eye, or a smile: a soft arc with round ends."""
    return grow(ribbon([(x + width / 2 * k / 4, y + depth * (1 - (k / 4) ** 2)) for k in range(-4, 5)], [2, 4, 2]), size)


# bellows, sagging under somebody
def sag(x):
    return 470 + 96 * math.cos((x - 830) / 330 * math.pi / 2) ** 2


count, left, right = 13, 520, 1140
step = (right - left) / count
for k in range(count):
    x = left + step * k
    drop = 30 if k % 2 else 0
    picture.add('pleat' if k % 2 else 'red', polygon((x, sag(x) + drop), (x + step, sag(x + step) + drop), (x + step, 1060), (x, 1060)))
# treble side with its keys
body = polygon((210, 400), (530, 380), (530, 1100), (210, 1080))
picture.add('light red', soften(grow(body, 12), 6))
picture.add('white', rectangle(150, 430, 170, 616, 10))
for k in range(10):
    if k % 2:
        picture.add('pleat', rectangle(150, 430 + 61.6 * k, 170, 61.6))
for k in (1, 2, 4, 5, 6, 8, 9):
    picture.add('dark', rectangle(216, 430 + 61.6 * k - 17, 120, 34, 6))
for k in range(3):
    picture.add('gold', petal(430, 520 + 200 * k, 74, 54, 90, .5), petal(430, 520 + 200 * k, 74, 54, -90, .5))
    picture.add('dark', ellipse(430, 520 + 200 * k, 24))
# bass side with its buttons
picture.add('light red', soften(grow(polygon((1140, 380), (1390, 400), (1390, 1080), (1140, 1100)), 12), 6))
for row in range(6):
    for column in range(3):
        picture.add('white' if (row + column) % 2 else 'gold', ellipse(1196 + 70 * column, 490 + 100 * row, 24))
picture.add('dark', ribbon([(1390, 440), (1480, 600), (1480, 860), (1390, 1040)], [34, 44, 44, 34]))

# she has found the softest place in the orchestra
picture.add('fur', grow(ribbon([(1070, 490), (1110, 620), (1070, 740), (1110, 810)], [20, 14, 10, 4]), 20))
body = blob((560, 520), (590, 400), (720, 310), (900, 300), (1050, 360), (1120, 480), (1060, 560), (900, 590), (700, 590), (600, 570))
picture.add('fur', body)
for x in (800, 900, 1000):
    picture.add('light fur', body & blob((x - 24, 260), (x + 24, 260), (x + 40, 400), (x + 10, 440), (x - 16, 400)))
picture.add('light fur', grow(ribbon([(744, 550), (712, 630), (712, 700)], [20, 14, 14]), 24))
head = Drawing()
for s in (-1, 1):
    head.add('fur', grow(polygon((s * 30, -90), (s * 116, -150), (s * 124, -30)), 10))
    head.add('pleat', grow(polygon((s * 66, -90), (s * 102, -116), (s * 106, -66)), 4))
head.add('fur', blob((0, -112), (100, -80), (140, 10), (90, 92), (0, 108), (-90, 92), (-140, 10), (-100, -80)))
head.add('light fur', blob((0, -112), (26, -60), (0, -20), (-26, -60)))
head.add('white', blob((0, 10), (62, 30), (60, 80), (0, 104), (-60, 80), (-62, 30)))
for s in (-1, 1):
    head.add('dark', arc(s * 62, -8, 62, 20, 9))
head.add('light red', grow(polygon((-14, 26), (14, 26), (0, 42)), 7))
picture.place(head, 610, 470, 1.06, -12)
