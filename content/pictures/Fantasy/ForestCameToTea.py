from draw import *

picture = Drawing('The Forest Came to Tea', {
    'wall': '#E9B7A4', 'stripe': '#F2CDBB', 'panel': '#8C4B57', 'cloth': '#FFF7E8', 'lace': '#BFD9D2', 'bark': '#6B4536', 'birch': '#F4EEE2', 'ink': '#2E2433', 'pine': '#1F5A4E', 'green': '#3D8A66', 'leaf': '#79B26B',
    'lime': '#BFD67A', 'gold': '#EDB33F', 'red': '#CF4638', 'blue': '#4276A8', 'rust': '#D9793A'})

for k in range(9):
    picture.add('stripe', rectangle(30 + 190 * k, -10, 95, 900))
picture.add('panel', rectangle(-10, 700, 1700, 600))


def trunk(x, width, colour, top):
    picture.add(colour, ribbon([(x, top), (x - 8, 700), (x, 1000)], [width * .7, width, width * 1.3]))


def arm(colour, points, cup):
    picture.add(colour, ribbon(points, [40, 32, 26]))
    x, y = points[-1]
    picture.add(cup, blob((x - 54, y - 50), (x + 54, y - 50), (x + 40, y + 20), (x, y + 36), (x - 40, y + 20)))
    picture.add('cloth', ellipse(x, y - 48, 56, 19))


# an oak
trunk(800, 110, 'bark', 400)
crown = soften(join(ellipse(800, 250, 200, 180), ellipse(630, 310, 130), ellipse(970, 310, 130), ellipse(710, 160, 120), ellipse(890, 160, 120)), 16)
picture.add('green', crown)
for i, (x, y, a) in enumerate([(620, 320, -60), (700, 220, -110), (790, 150, -80), (890, 190, -40), (970, 300, -70), (860, 320, -110), (740, 360, -60), (800, 260, -100)]):
    picture.add_leaf('leaf', 'lime', x, y + 40, 110, 62, a, .5)
# a fir
trunk(200, 80, 'bark', 500)
for k in range(5):
    w, top = 190 - 32 * k, 590 - 110 * k
    picture.add_halves('pine', 'green' if k % 2 else 'leaf', polygon((200 - w, top), (200 + w, top), (200, top - 210)), 210, top)
# a birch
trunk(470, 66, 'birch', 260)
for y, s in ((430, -1), (510, 1), (600, -1), (690, 1), (770, -1)):
    picture.add('ink', rectangle(466 + (s - 1) * 18 - 4, y, 40, 24, 8))
for i, (x, y) in enumerate([(470, 120), (400, 170), (540, 180), (350, 260), (460, 240), (570, 290), (400, 340), (520, 370), (340, 390)]):
    picture.add(('gold', 'rust', 'lime')[i % 3], leaf(x, y - 50, 110, 76, 90 + (i % 3 - 1) * 16, .4))
# an apple tree
trunk(1130, 84, 'bark', 420)
picture.add('leaf', soften(join(ellipse(1130, 330, 150, 150), ellipse(1060, 400, 100), ellipse(1210, 400, 100)), 16))
picture.add('red', *(ellipse(x, y, 32) for x, y in ((1060, 300), (1150, 240), (1220, 340), (1130, 370), (1030, 410), (1220, 440))))
# a maple, in its good dress
trunk(1420, 90, 'bark', 420)
for ring, (r, count, tones) in enumerate(((150, 10, ('red', 'rust')), (70, 7, ('gold', 'rust')))):
    for k in range(count):
        a = 360 / count * k - 90
        picture.add(tones[k % 2], leaf(1420 + (r - 90) * math.cos(math.radians(a)), 300 + (r - 90) * math.sin(math.radians(a)), 190 if ring == 0 else 130, 110 if ring == 0 else 80, a, .55))
picture.add('red', ellipse(1420, 300, 40))

# each of them has a cup
arm('bark', [(800, 640), (700, 690), (660, 610)], 'blue')
arm('bark', [(200, 740), (310, 760), (350, 680)], 'red')
arm('bark', [(1130, 690), (1010, 720), (970, 640)], 'gold')
arm('bark', [(1420, 720), (1310, 740), (1280, 660)], 'blue')

# the table
picture.add('cloth', polygon((60, 850), (1540, 850), (1640, 1010), (-40, 1010)))
for k in range(13):
    picture.add(('lace', 'cloth')[k % 2], petal(-10 + 135 * k, 1000, 130, 136, 90, .5) | rectangle(-78 + 135 * k, 1000, 136, 50))
    if k % 2 == 0:
        picture.add('red', ellipse(-10 + 135 * k, 1060, 22))
pot = Drawing()
pot.add('red', ribbon([(100, 10), (170, -30), (200, -110)], [60, 44, 34]), ellipse(-130, -20, 66, 76) - ellipse(-130, -20, 36, 46))
pot.add('red', blob((0, -130), (110, -90), (140, 10), (90, 90), (-90, 90), (-140, 10), (-110, -90)))
pot.add('cloth', *(ellipse(x, y, 22) for x, y in ((-70, 0), (0, -40), (70, 0), (0, 40))))
pot.add('gold', rectangle(-80, -140, 160, 40, 18), ellipse(0, -156, 26))
picture.place(pot, 800, 860, 1)
picture.add('blue', ellipse(1150, 940, 170, 36))
picture.add('rust', rectangle(1030, 830, 240, 100, 14))
picture.add('gold', rectangle(1030, 866, 240, 28))
picture.add('birch', rectangle(1018, 804, 264, 44, 20))
picture.add('red', *(ellipse(x, 796, 24) for x in (1070, 1150, 1230)))
picture.add('blue', ellipse(440, 940, 170, 34))
for x, y in ((350, 910), (440, 910), (530, 910), (395, 850), (485, 850)):
    picture.add('gold' if y > 900 else 'rust', ellipse(x, y, 46, 36))
# and somebody always sheds
for i, (x, y, angle) in enumerate([(130, 960, -30), (250, 890, 20), (620, 966, -12), (960, 970, 24), (1370, 900, -24), (1420, 966, 12)]):
    picture.add_leaf(('red', 'gold', 'green')[i % 3], ('rust', 'lime', 'leaf')[i % 3], x, y, 116, 62, angle, .5)
