from draw import *

picture = Drawing('Bath With a View', {
    'wall': '#2F6F73', 'tile': '#3F8A88', 'frame': '#FFE6BF', 'sky': '#FFC9A8', 'low sky': '#FFA78F', 'sun': '#FFE774', 'peak': '#7D6BAA', 'dark peak': '#574B8C', 'snow': '#FDFBFF',
    'lake': '#8FC3D6', 'fir': '#33566E', 'tub': '#EF7F7B', 'tub shade': '#C75A6B', 'gold': '#E8A93C', 'bear': '#A8684A', 'yellow': '#FFD043', 'orange': '#F5873A',
    'floor': '#E3C08E'})

# a wall of tiles
for row in range(9):
    for column in range(13):
        if (row + column) % 2:
            picture.add('tile', rectangle(column * 128 - 32, row * 128 - 60, 128, 128))
picture.add('frame', rectangle(180, -60, 1240, 850, 30))
pane = rectangle(226, -60, 1148, 800, 12)
picture.add('sky', pane)
picture.add('sun', pane & ellipse(420, 190, 110))
picture.add('low sky', pane & ground((0, 400), (400, 350), (800, 420), (1200, 360), (1700, 400)))


def mountain(x, y, width, height):
    top = polygon((x, y - height), (x + width / 2, y), (x - width / 2, y)) & pane
    picture.add_halves('dark peak', 'peak', top, x, y)
    cap = polygon((x, y - height - 9), (x + width * .17, y - height * .66), (x + width * .08, y - height * .7), (x + width * .02, y - height * .56), (x - width * .06, y - height * .7), (x - width * .17, y - height * .66))
    picture.add('snow', cap & grow(top, 4))


mountain(1290, 600, 560, 340)
mountain(330, 600, 560, 330)
mountain(1010, 610, 760, 520)
picture.add('lake', pane & rectangle(0, 590, WIDTH, 300))
picture.add('fir', pane & ellipse(250, 710, 230, 90), pane & ellipse(1340, 710, 250, 110))
for x, height in [(250, 230), (330, 170), (1240, 180), (1352, 260)]:
    for k in range(3):
        picture.add('fir', pane & polygon((x, 660 - height - 20 + k * 60), (x + 40 + k * 14, 660 - height + 90 + k * 66), (x - 40 - k * 14, 660 - height + 90 + k * 66)))
picture.add('frame', rectangle(150, 730, 1300, 60, 14))

picture.add('floor', rectangle(0, 1040, WIDTH, 200))
for i in range(9):
    picture.add('gold', polygon((i * 200 - 40, 1040), (i * 200 + 60, 1040), (i * 230 - 90, 1200), (i * 230 - 205, 1200)))

# whoever it is, nobody gets him out of there
him = Drawing()
him.add('bear', blob((0, -30), (150, 0), (230, 90), (250, 240), (-250, 240), (-230, 90), (-150, 0)))
for s in (-1, 1):
    him.add('bear', ellipse(s * 112, -250, 52))
    him.add('frame', ellipse(s * 112, -246, 26))
him.add('bear', blob((0, -290), (110, -260), (164, -150), (120, -40), (0, -6), (-120, -40), (-164, -150), (-110, -260)))
him.add('frame', ellipse(0, -88, 76, 58))
him.add('fir', blob((-34, -124), (0, -132), (34, -124), (0, -88)))
for s in (-1, 1):
    him.add('fir', ribbon([(s * 108, -168), (s * 78, -146), (s * 46, -166)], [18, 22, 18]))
him.add('snow', rectangle(-84, -346, 168, 84, 22))
him.add('tub shade', rectangle(-84, -316, 168, 26))
picture.place(him, 640, 770, 1, -5)
picture.add('gold', ribbon([(1290, 860), (1290, 640), (1220, 570), (1130, 580), (1110, 660)], [36, 36, 36, 34, 34]), ellipse(1290, 700, 44))

duck = Drawing()
duck.add('yellow', blob((-120, -70), (-60, -60), (20, -70), (100, -10), (60, 60), (-60, 60), (-110, 10)))
duck.add('orange', petal(40, 0, 104, 56, 184, .4))
duck.add('orange', grow(polygon((120, -130), (176, -112), (120, -92)), 8))
duck.add('yellow', ellipse(70, -110, 66))
duck.add('fir', ellipse(92, -120, 14, 18))
duck.add('snow', blob((8, -140), (30, -190), (66, -234), (104, -190), (126, -142), (66, -152)))
picture.place(duck, 1000, 770, .95, 0, True)

for x in (330, 1270):
    picture.add('fir', ribbon([(x, 1010), (x + (x < 800) * -40 + (x > 800) * 40, 1060), (x, 1130)], [60, 54, 50]), ellipse(x, 1136, 52, 32))
tub = blob((180, 860), (800, 850), (1420, 860), (1370, 990), (1210, 1090), (800, 1110), (390, 1090), (230, 990))
picture.add_halves('tub shade', 'tub', tub, 760, 900, 100)
picture.add('lake', *(ellipse(x, y, r) for x, y, r in [(300, 830, 62), (400, 800, 70), (500, 826, 60), (1090, 824, 60), (1180, 806, 66), (830, 830, 56), (740, 830, 60)]))
picture.add('snow', rectangle(130, 836, 1340, 66, 33), *(ellipse(x, y, r) for x, y, r in [(350, 800, 44), (1130, 800, 40)]))
for x in (450, 830):
    picture.add('bear', blob((x - 54, 800), (x, 780), (x + 54, 800), (x + 58, 890), (x, 916), (x - 58, 890)))
