from random import Random

from draw import *

picture = Drawing('October, Swept Into a Heap', {
    'sky': '#A6DAD8', 'light sky': '#D5EDE2', 'far hill': '#7DB4B8', 'lawn': '#5C8C5A', 'shadow': '#6B2A35', 'bark': '#5C4B78',
    'gold': '#FFC736', 'light gold': '#FFE07A', 'orange': '#F98B2E', 'amber': '#FFAB45', 'red': '#DD3F35', 'coral': '#F26A4B', 'wine': '#A32A44', 'rose': '#DB6A86', 'olive': '#A9A83F', 'lime': '#D2CB5A',
    'dog': '#B8714A', 'dark dog': '#7F4637', 'cream': '#FFF3DC', 'ink': '#2B1C33'}, 'Rare')
random = Random(11)


picture.add('light sky', ground((-100, 300), (400, 250), (900, 330), (1300, 250), (1700, 300)))
picture.add('far hill', ground((-100, 520), (300, 430), (700, 520), (1200, 430), (1700, 540)))
picture.add('lawn', ground((-100, 760), (800, 740), (1700, 760)))

# the tree has one left
picture.add('bark', ribbon([(1450, 1000), (1430, 600), (1460, 300), (1430, -40)], [130, 100, 84, 70]), ribbon([(1450, 420), (1330, 300), (1180, 250), (1050, 260)], [56, 44, 30, 20]),
            ribbon([(1450, 250), (1540, 160), (1640, 130)], [50, 36, 30]), ribbon([(1300, 290), (1230, 180), (1210, 80)], [34, 24, 20]))

# the broom
broom = Drawing()
broom.add('dog', rectangle(-15, -560, 30, 520, 15))
broom.add('gold', polygon((-50, -60), (50, -60), (110, 150), (-110, 150)))
broom.add('orange', polygon((-12, -60), (18, -60), (40, 150), (-30, 150)))
broom.add('red', rectangle(-60, -80, 120, 40, 10))
picture.place(broom, 236, 620, 1.05, -14)

heap = blob((760, 330), (980, 380), (1180, 540), (1380, 800), (1620, 980), (1750, 1400), (-150, 1400), (-60, 980), (170, 790), (360, 540), (540, 390))
picture.add('shadow', heap)
TONES = [('gold', 'light gold'), ('orange', 'amber'), ('red', 'coral'), ('wine', 'rose'), ('olive', 'lime'), ('coral', 'orange'), ('amber', 'gold')]


def fallen_leaf(x, y, size, angle, kind, tones):
    if kind == 'maple':
        tips = [(0, -1), (.2, -.56), (.62, -.74), (.5, -.3), (.98, -.16), (.56, .12), (.5, .44), (.12, .34), (0, .62)]
        shape = polygon(*((a * size * .62, b * size * .62) for a, b in tips + [(-a, b) for a, b in tips[-2:0:-1]]))
        shape = grow(shape, 4)
    elif kind == 'oak':
        shape = soften(join(*(ellipse(s * size * w, size * h, size * .17) for s in (1, -1) for w, h in ((.1, -.48), (.22, -.2), (.24, .12), (.12, .38))), rectangle(-size * .15, -size * .5, size * .3, size)), size * .07)
    else:
        shape = leaf(0, size * .56, size * 1.16, size * .56, -90, .42)
    for half, colour in zip(halves(shape, 0, 0), tones):
        picture.add(colour, move(turn(half, angle, 0, 0), x, y))


places, y = [], 400
while y < 1260:
    size = 122 + (y - 400) * .09
    x = -60 + random.uniform(0, 80)
    while x < 1680:
        if heap.buffer(-size * .1).contains(Point(x, y)):
            places.append((x + random.uniform(-12, 12), y + random.uniform(-16, 16), size))
        x += size * .92
    y += size * .6


def dog():
    head = Drawing()
    head.add('dark dog', blob((-120, -190), (-220, -170), (-270, -40), (-240, 90), (-170, 70), (-130, -60)), blob((120, -190), (220, -170), (270, -40), (240, 90), (170, 70), (130, -60)))
    head.add('dog', blob((0, -240), (130, -200), (180, -70), (170, 80), (90, 180), (-90, 180), (-170, 80), (-180, -70), (-130, -200)))
    head.add('cream', blob((0, -240), (44, -150), (40, -40), (130, 40), (130, 140), (60, 200), (-60, 200), (-130, 140), (-130, 40), (-40, -40), (-44, -150)))
    for k in (-1, 1):
        head.add('ink', ellipse(k * 92, -70, 26, 34))
        head.add('cream', ellipse(k * 92 + 8, -84, 10))
    head.add('ink', blob((0, -10), (64, 0), (76, 34), (34, 74), (0, 84), (-34, 74), (-76, 34), (-64, 0)))
    picture.place(head, 830, 700, 1.08, -7)


done, last = False, None
rim = heap.exterior
for i in range(80):
    point = rim.interpolate(i * 74)
    if -40 < point.x < 1640 and point.y < 1120:
        fallen_leaf(point.x, point.y + 26, 128, (point.x - 780) * .09 + random.uniform(-24, 24), ('leaf', 'maple', 'leaf', 'oak')[i % 4], TONES[i * 3 % 7])
for i, (x, y, size) in enumerate(places):
    if not done and y > 790:
        dog()
        done = True
    if 830 - 260 < x < 830 + 260 and 790 < y < 880:
        continue
    choice = random.choice([t for t in TONES if t != last])
    last = choice
    fallen_leaf(x, y, size * 1.08, random.uniform(-75, 75) + (180 if random.random() < .3 else 0), random.choice(['maple', 'leaf', 'leaf', 'oak']), choice)
fallen_leaf(800, 950, 180, 8, 'leaf', ('gold', 'light gold'))
fallen_leaf(800, 452, 170, 24, 'maple', ('gold', 'light gold'))
fallen_leaf(1046, 330, 130, 190, 'maple', ('red', 'coral'))
