import random

from draw import *

picture = Drawing('The Library With the Ladder', {
    'shelf': '#4A2C36', 'wood': '#8A5443', 'board': '#C08A5C', 'cream': '#FFF4DC', 'gold': '#EDB548', 'red': '#B23A45', 'coral': '#E2725B', 'rose': '#D99AA6',
    'plum': '#6F4670', 'green': '#2F6B57', 'sage': '#7FA877', 'light green': '#BBD29A', 'blue': '#2F5D86', 'sky': '#7FB2CC', 'pale': '#D5EAEC', 'orange': '#EE9A4D'})
SPINES = ['red', 'blue', 'coral', 'green', 'plum', 'sage', 'sky', 'orange', 'rose']
chance = random.Random(9)
last = [None]


def books(left, right, board, widths=(36, 42, 48), bands=True, height=None):
    """Books that fill a shelf from edge to edge; no two neighbours are alike."""
    x, turn_of_band = left, 0
    while right - x > 30:
        width = min(chance.choice(widths), right - x)
        if right - x - width < 32:
            width = right - x
        spine = chance.choice([hue for hue in SPINES if hue not in last])
        last[:] = [spine]
        tall = height or chance.choice((132, 146, 160))
        picture.add(spine, rectangle(x, board - tall, width, tall))
        if bands and chance.random() < .72:
            picture.add('cream' if turn_of_band % 2 and right < 1100 else 'gold', rectangle(x, board - tall + chance.choice((26, 40)), width, 36))
            turn_of_band += 1
        x += width


for left, right in ((0, 510), (1090, 1600)):
    for board in range(190, 1200, 198):
        if left:
            books(left, 1236, board)
            books(1260, 1420, board, (40,), False, 150)
            books(1444, right, board)
        else:
            books(left, right, board)
        picture.add('wood', rectangle(left - 20, board, right - left + 40, 24))
books(560, 1040, 190)
picture.add('wood', rectangle(540, 190, 520, 24))

# the window, with the garden behind it
arch = rectangle(590, 430, 420, 470) | ellipse(800, 440, 210)
picture.add('board', rectangle(534, 214, 532, 990))
picture.add('cream', grow(arch, 30))
picture.add('pale', arch)
picture.add('sky', arch & ground((500, 520), (700, 470), (900, 540), (1100, 480)))
picture.add('light green', arch & ground((500, 640), (700, 600), (900, 660), (1100, 610)))
picture.add('sage', arch & ground((500, 770), (700, 800), (900, 740), (1100, 780)))
picture.add('green', arch & join(ellipse(660, 600, 74, 92), rectangle(646, 640, 28, 200)))
picture.add('orange', arch & join(ellipse(936, 660, 62, 74), rectangle(922, 700, 28, 140)))
picture.add('cream', rectangle(789, 220, 22, 700), rectangle(580, 560, 440, 22), rectangle(580, 735, 440, 22))
picture.add('gold', rectangle(560, 890, 480, 40, 12))

# a seat, and whoever was there first
picture.add('red', rectangle(552, 930, 496, 74, 30))
books(570, 1030, 1176, (42, 48))
picture.add('wood', rectangle(540, 1004, 520, 26), rectangle(540, 1176, 520, 40))
cat = Drawing()
cat.add('orange', blob((-120, 0), (-130, -60), (-70, -112), (20, -116), (100, -80), (120, -20), (100, 0)))
cat.add('coral', *(blob((x - 18, -140), (x + 18, -140), (x + 22, -84), (x, -66), (x - 14, -84)) & cat.layers[0][1] for x in (-10, 44, 96)))
cat.add('coral', grow(ribbon([(104, -26), (50, -4), (-20, -8), (-60, -12)], [8, 14, 10, 6]), 11))
cat.add('orange', join(ellipse(-96, -46, 56, 48), grow(polygon((-140, -78), (-140, -116), (-104, -90)), 5), grow(polygon((-88, -92), (-58, -116), (-54, -76)), 5)))
cat.add('cream', ellipse(-110, -26, 26, 20))
picture.place(cat, 830, 934)

for x in (510, 1066):
    picture.add('shelf', rectangle(x, -20, 26, 1260))
rungs = [rectangle(1240, 100 + 198 * i, 200, 24) for i in range(6)]
picture.add('cream', join(rectangle(1236, -30, 26, 1260), rectangle(1418, -30, 26, 1260), *rungs))
