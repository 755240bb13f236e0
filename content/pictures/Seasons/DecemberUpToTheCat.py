from draw import *

picture = Drawing('December, Up to the Cat', {
    'sky': '#34417F', 'light sky': '#4A5A9E', 'snow': '#FFFDFB', 'shade': '#D3DEF2', 'blue': '#A3B8E0', 'cat': '#F5964A', 'dark cat': '#C9642F', 'light cat': '#FFE3C0', 'black': '#241F42', 'red': '#D9433F', 'house': '#C96A55', 'roof': '#8F3F4F', 'window': '#FFD978', 'green': '#3F7F6B', 'dark green': '#285A52'})

for x, y in ((90, 90), (260, 210), (430, 70), (640, 180), (860, 80), (1060, 210), (1280, 90), (1480, 190), (160, 380), (540, 330), (1180, 370), (1530, 400)):
    picture.add('snow', ellipse(x, y, 24))
picture.add('light sky', ground((-50, 520), (400, 450), (900, 530), (1650, 440)))
picture.add('house', rectangle(1040, 390, 380, 330))
picture.add('roof', polygon((980, 410), (1230, 220), (1480, 410)))
picture.add('snow', polygon((960, 400), (1230, 190), (1500, 400), (1400, 380), (1230, 260), (1060, 380)), rectangle(1330, 210, 76, 40, 14))
picture.add('window', *(rectangle(x, 460, 84, 90, 8) for x in (1090, 1290)))
picture.add('green', rectangle(1190, 560, 86, 170, 10))
for x, s in ((180, 1.1), (420, .8)):
    for k in range(3):
        w, top = (80 + 34 * k) * s, 700 - (330 - 96 * k) * s
        picture.add_halves('green', 'dark green', polygon((x, top - 70 * s), (x + w, top + 110 * s), (x - w, top + 110 * s)), x, 0)

picture.add('blue', ground((-50, 690), (500, 660), (1100, 700), (1650, 650)))
picture.add('shade', ground((-50, 810), (500, 760), (1100, 830), (1650, 770)))

# measured twice a day
picture.add('cat', ribbon([(1010, 870), (1120, 780), (1100, 600), (1150, 520)], [70, 62, 54, 44]))
picture.add('dark cat', ribbon([(1106, 700), (1098, 640)], [60, 58]), ribbon([(1120, 560), (1150, 516)], [54, 46]))
picture.add('cat', polygon((600, 620), (590, 420), (720, 520)), polygon((960, 620), (970, 420), (840, 520)), ellipse(780, 680, 230, 200))
picture.add('light cat', polygon((626, 560), (620, 476), (676, 520)), polygon((934, 560), (940, 476), (884, 520)))
picture.add('dark cat', *(ribbon([(x, 490 + abs(x - 780) * .3), (x + (780 - x) * .1, 570 + abs(x - 780) * .2)], [34, 24]) for x in (710, 780, 850)))
picture.add('light cat', ellipse(730, 760, 74, 58), ellipse(832, 760, 74, 58))
for x in (690, 870):
    picture.add('snow', ellipse(x, 660, 46, 40))
    picture.add('black', ellipse(x, 668, 24, 30))
picture.add('snow', rectangle(630, 606, 130, 34, 12), rectangle(800, 606, 130, 34, 12))
picture.add('red', ellipse(780, 726, 30, 22))

picture.add('snow', ground((-50, 930), (400, 870), (700, 830), (900, 830), (1200, 900), (1650, 890)))
picture.add('shade', ground((-50, 1100), (600, 1060), (1200, 1110), (1650, 1050)))
picture.add('red', rectangle(270, 650, 66, 460, 10))
picture.add('snow', *(rectangle(270, y, 40, 22) for y in range(700, 1080, 76)))
