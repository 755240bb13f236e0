from draw import *

picture = Drawing('A Chair by the Window', {
    'wall': '#7FA6A0', 'lit wall': '#ABC8C1', 'white': '#FFFDF6', 'sky': '#D3E9EE', 'leaf': '#4F7F5C', 'light leaf': '#93B573', 'floor': '#B9805A', 'lit floor': '#F2CC94',
    'rose': '#C9637A', 'light rose': '#E79AA2', 'dark': '#4A3347', 'gold': '#E3A53C', 'far': '#B7D0A0'})

# the window lies on the floor once more
picture.add('floor', rectangle(-20, 860, 1640, 360))
for a, b in ((230, 470), (530, 770)):
    picture.add('lit floor', polygon((a, 910), (b, 910), (b + 130, 1010), (a + 130, 1010)), polygon((a + 160, 1034), (b + 160, 1034), (b + 420, 1230), (a + 420, 1230)))
picture.add('lit wall', polygon((980, -20), (1620, 150), (1620, 860), (1180, 860)))
picture.add('white', rectangle(-20, 836, 1640, 42))

# window, open on a garden
picture.add('white', rectangle(150, 60, 700, 720, 10))
glass = rectangle(190, 100, 620, 640)
picture.add('sky', glass)
picture.add('far', glass & ground((100, 480), (360, 420), (600, 480), (900, 410)))
picture.add('light leaf', glass & ground((100, 620), (360, 580), (600, 630), (900, 570)))
picture.add('leaf', glass & join(ellipse(300, 400, 104, 130), rectangle(284, 480, 34, 170)), glass & blob((560, 760), (580, 660), (660, 610), (760, 640), (860, 700), (840, 780)))
picture.add('gold', *(glass & ellipse(x, y, 19) for x, y in ((262, 360), (340, 400), (276, 456), (640, 690), (730, 680))))
picture.add('white', rectangle(482, 90, 34, 660), rectangle(180, 330, 640, 30), rectangle(110, 740, 780, 50, 12))
for s, x in ((1, 90), (-1, 910)):
    curtain = polygon((x - s * 60, 20), (x + s * 120, 20), (x + s * 80, 430), (x + s * 10, 560), (x + s * 40, 840), (x - s * 70, 840))
    picture.add('light rose', curtain)
    picture.add('rose', curtain & ribbon([(x - s * 16, 0), (x - s * 10, 560), (x - s * 26, 860)], [40, 26, 40]), curtain & ribbon([(x + s * 66, 0), (x + s * 40, 440), (x + s * 6, 560)], [36, 34, 22]))
picture.add('dark', rectangle(10, 16, 980, 28, 14))

# pictures on the wall
for x, y, w, h in ((1160, 130, 190, 240), (1390, 190, 160, 180)):
    picture.add('gold', rectangle(x, y, w, h, 6))
    picture.add('white', rectangle(x + 24, y + 24, w - 48, h - 48))
    picture.add('leaf', petal(x + w / 2, y + h - 44, h - 96, 62, -90, .6))
picture.add('rose', ellipse(1255, 220, 34))

# the chair
picture.add('dark', *(polygon((x, 980), (x + 36, 980), (x + 36 + s * 20, 1120), (x + 8 + s * 20, 1120)) for x, s in ((770, -1), (1250, 1))))
picture.add('rose', blob((770, 760), (760, 540), (830, 430), (1030, 396), (1230, 430), (1300, 540), (1290, 760), (1030, 860)))
picture.add('light rose', blob((850, 760), (840, 570), (890, 490), (1030, 466), (1170, 490), (1220, 570), (1210, 760), (1030, 820)))
picture.add('rose', rectangle(800, 850, 460, 160, 30))
picture.add('light rose', rectangle(820, 770, 420, 104, 46))
for x in (720, 1226):
    picture.add('light rose', rectangle(x, 690, 114, 320, 56))
    picture.add('rose', ellipse(x + 57, 746, 34))
# a cushion, and a blanket over the arm
blanket = polygon((1206, 676), (1352, 676), (1376, 930), (1216, 930))
picture.add('white', blanket)
picture.add('gold', *(blanket & rectangle(1180, y, 220, 36) for y in (736, 812, 888)))
cushion = turn(rectangle(920, 600, 190, 190, 34), 38, 1015, 695)
picture.add('gold', cushion)
picture.add('white', cushion & turn(rectangle(880, 668, 280, 54), 38, 1015, 695))
picture.add('light rose', rectangle(820, 790, 420, 84, 40))

# table and tea
picture.add('dark', rectangle(528, 850, 30, 250), rectangle(450, 1088, 186, 28, 14))
picture.add('gold', ellipse(543, 850, 140, 32))
picture.add('white', rectangle(480, 750, 110, 92, 30), ellipse(600, 790, 34) - ellipse(600, 790, 12))
picture.add('rose', rectangle(480, 780, 110, 30))

# a plant that takes up room
for length, angle in ((330, -150), (360, -40), (400, -120), (400, -68), (430, -94)):
    picture.add_leaf('leaf', 'light leaf', 1470, 960, length, 110, angle)
picture.add('white', polygon((1370, 930), (1570, 930), (1540, 1140), (1400, 1140)))
picture.add('gold', polygon((1380, 990), (1560, 990), (1554, 1040), (1386, 1040)))
