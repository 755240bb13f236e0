import math

from draw import *

picture = Drawing('The Snail Derby', {
    'sky': '#BDE8DF', 'cloud': '#FFFBEF', 'hill': '#8FCB86', 'hedge': '#4FA06E', 'track': '#5D5190', 'dark track': '#4A3F78',
    'red': '#E5484D', 'orange': '#FF9838', 'yellow': '#FFCF48', 'blue': '#3F78C9', 'light blue': '#8CC3F0', 'plum': '#6B3F86', 'pink': '#F58FB0', 'snail': '#FCE3B4',
    'ink': '#322650'})


def sector(x, y, inner, outer, angle, width):
    """A piece of a ring."""
    edge = 2 * outer
    return (ellipse(x, y, outer) - ellipse(x, y, inner)) & polygon((x, y), *(
        (x + edge * math.cos(math.radians(a)), y + edge * math.sin(math.radians(a))) for a in (angle, angle + width / 2, angle + width)))


def snail(dark, light, accent, jockey):
    """Runs to the left, with a ladybird in the saddle; its belly is on (0, 0)."""
    drawing = Drawing()
    for x, tilt in ((-206, -22), (-146, 6)):
        drawing.add('snail', ribbon([(x + 30, -130), (x + tilt, -250)], [32, 24]))
        drawing.add('cloud', ellipse(x + tilt, -264, 32))
        drawing.add('ink', ellipse(x + tilt - 8, -264, 17))
    drawing.add('snail', blob((-236, -150), (-190, -196), (-110, -186), (-76, -120), (60, -70), (200, -50), (330, 0), (0, 4), (-160, 4), (-220, -36), (-250, -96)))
    drawing.add('pink', ellipse(-206, -110, 22))
    drawing.add('ink', blob((-244, -74), (-216, -66), (-184, -78), (-200, -48), (-226, -48)))
    drawing.add(dark, ellipse(60, -160, 150))
    for i in range(6):
        drawing.add(accent, sector(60, -160, 110, 150, 60 * i, 30))
    drawing.add(light, ellipse(60, -160, 110))
    drawing.add(dark, ellipse(66, -156, 74))
    drawing.add('cloud', ellipse(66, -156, 44))
    rider = Drawing()
    rider.add('ink', ellipse(-58, -8, 36))
    rider.add(jockey, ellipse(0, 0, 64, 56) & rectangle(-100, -100, 200, 126))
    rider.add('ink', ellipse(-18, 0, 16), ellipse(24, -24, 17))
    rider.add('cloud', ellipse(-68, -10, 15))
    drawing.place(rider, 60, -330, 1, -6)
    return drawing


picture.add('cloud', cloud(330, 330, 300), cloud(1180, 330, 260))
picture.add('hill', ground((-100, 470), (300, 410), (800, 470), (1300, 400), (1700, 450)))

# the crowd behind the hedge, all in sunglasses
for i, colour in enumerate(['yellow', 'pink', 'light blue', 'red', 'cloud', 'orange', 'plum', 'yellow', 'light blue', 'pink', 'blue']):
    if i in (8, 9):         # a jockey is in front of them
        continue
    x, y = 60 + i * 150, 534 - i * 37 % 30
    picture.add(colour, ellipse(x, y, 56))
    picture.add('ink', ellipse(x - 28, y - 10, 20) | ellipse(x + 18, y - 10, 20) | rectangle(x - 54, y - 26, 98, 18, 8))
picture.add('hedge', ground((-100, 590), (0, 560), (120, 584), (260, 556), (400, 584), (560, 560), (700, 584), (860, 556), (1010, 584), (1160, 560), (1320, 584), (1480, 556), (1700, 580)))
picture.add('cloud', rectangle(0, 632, WIDTH, 34))
picture.add('track', rectangle(0, 660, WIDTH, 600))
picture.add('dark track', polygon((0, 800), (WIDTH, 800), (WIDTH, 950), (0, 950)))

# the finishing line
for row in range(6):
    for column in range(2):
        corners = [(960 - (y - 660) * .3 + 66 * c, y) for y, c in ((660 + 90 * row, column), (660 + 90 * row, column + 1), (750 + 90 * row, column + 1), (750 + 90 * row, column))]
        picture.add(('ink', 'cloud')[(row + column) % 2], polygon(*corners))

picture.place(snail('plum', 'pink', 'cloud', 'orange'), 1420, 800, .68)
picture.place(snail('blue', 'light blue', 'yellow', 'red'), 1240, 1000, .88)
picture.place(snail('red', 'yellow', 'orange', 'red'), 420, 1130, 1.3)
picture.add('red', ribbon([(20, 1010), (80, 1060), (170, 1090), (290, 1100), (400, 1150), (530, 1130)], [26, 40, 46, 46, 40, 26]))


# bunting and confetti
def rope(x):
    return 105 + 45 * math.cos(x / 800 * 2 * math.pi)


picture.add('ink', ribbon([(x, rope(x)) for x in range(-100, 1701, 100)], [22] * 19))
for i in range(13):
    x = 62 + i * 123
    picture.add(['red', 'yellow', 'blue', 'cloud', 'orange'][i % 5], polygon((x - 46, rope(x - 46)), (x + 46, rope(x + 46)), (x, rope(x) + 104)))
for i, (x, y) in enumerate([(70, 290), (180, 380), (560, 290), (640, 390), (760, 270), (880, 370), (960, 280), (1420, 310), (1520, 380), (90, 740), (660, 740), (500, 350),
                            (1060, 390), (1370, 410), (250, 270)]):
    picture.add(['red', 'yellow', 'plum', 'orange', 'blue'][i % 5], turn(rectangle(x - 21, y - 25, 42, 50, 6), i * 47, x, y))
