from draw import *

picture = Drawing('The 7.40 Has Legs', {
    'sky': '#F9D08C', 'sun': '#FFF2C2', 'leaf': '#4F9E5C', 'dark leaf': '#2F6E52', 'light leaf': '#8CC96A', 'green': '#A5CF4F', 'dark green': '#6FA03F', 'yellow': '#FFC93C', 'red': '#E0503F', 'blue': '#4FA3C6', 'white': '#FFFDF5', 'black': '#2B2340', 'brown': '#9A5F3F', 'pink': '#F59AA8'})

picture.add('sun', ellipse(1180, 330, 220))
picture.add('light leaf', ground((-50, 620), (400, 540), (900, 640), (1650, 540)))
picture.add('leaf', blob((-120, 900), (200, 800), (800, 830), (1400, 760), (1720, 800), (1700, 1010), (1100, 1080), (500, 1060), (-100, 1080)))
picture.add('dark leaf', ribbon([(-60, 960), (500, 950), (1100, 930), (1660, 870)], [26, 34, 34, 24]))
picture.add('dark leaf', ground((-50, 1110), (800, 1090), (1650, 1080)))

# mind the gap between the feet
for i, x in enumerate((170, 420, 670, 920)):
    y = 720 + (0, -26, 0, -26)[i]
    picture.add('red', *(ellipse(x + d, 880, 30, 26) for d in (-60, 56)))
    picture.add('green' if i % 2 else 'dark green', ellipse(x, y, 160, 150))
    picture.add('white', rectangle(x - 76, y - 70, 152, 104, 24))
    picture.add('blue', rectangle(x - 56, y - 54, 112, 72, 14))
    if i == 0:
        picture.add('black', ellipse(x, y - 8, 40, 34))
    elif i == 1:
        picture.add('red', ellipse(x, y - 6, 46, 36) & rectangle(x - 60, y - 60, 120, 78))
        picture.add('black', ellipse(x - 22, y - 10, 16), ellipse(x + 20, y - 10, 16))
    elif i == 2:
        picture.add('brown', ellipse(x, y + 2, 40, 34) & rectangle(x - 60, y - 60, 120, 78))
        picture.add('pink', ellipse(x - 24, y - 34, 17), ellipse(x + 24, y - 34, 17))
    else:
        picture.add('yellow', ellipse(x, y - 2, 40, 36) & rectangle(x - 60, y - 60, 120, 78))

picture.add('red', ellipse(1120, 880, 30, 26), ellipse(1230, 880, 30, 26))
picture.add('green', ellipse(1180, 660, 190, 180))
for x in (1130, 1260):
    picture.add('white', ellipse(x, 630, 50))
    picture.add('black', ellipse(x + 14, 636, 25))
picture.add('black', ribbon([(1140, 740), (1200, 764), (1260, 730)], [18, 24, 18]))
picture.add('pink', ellipse(1080, 716, 36, 26))
picture.add('blue', blob((1030, 540), (1060, 430), (1190, 390), (1320, 430), (1340, 540), (1190, 500)))
picture.add('black', blob((1020, 560), (1190, 500), (1360, 550), (1350, 590), (1190, 540), (1030, 596)))
picture.add('yellow', ellipse(1190, 450, 30))

# the stop
picture.add('brown', rectangle(1440, 430, 30, 450, 10))
picture.add('yellow', ellipse(1455, 390, 100))
picture.add('white', ellipse(1455, 390, 66))
picture.add('leaf', ellipse(1436, 390, 30, 20), ellipse(1476, 390, 30, 20))
picture.add('red', ellipse(1540, 780, 70, 62))
picture.add('black', ellipse(1490, 772, 34, 32), *(ellipse(x, y, 16) for x, y in ((1550, 756), (1580, 796))))
