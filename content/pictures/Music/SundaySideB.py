from draw import *

picture = Drawing('Sunday, Side B', {
    'wall': '#3E9C93', 'cream': '#FFF3DD', 'night': '#2E2A4A', 'red': '#D9483F', 'coral': '#F08F6C', 'gold': '#F2B23E'})

# the window's light on the wall, a table below it
for column in range(3):
    for row in range(2):
        x, y = 1090 + 170 * column, 84 + 148 * row - 22 * column
        picture.add('cream', polygon((x, y), (x + 146, y - 19), (x + 146, y + 99), (x, y + 118)))
picture.add('coral', ground((-80, 960), (800, 950), (1680, 960)))

# the box with the record on it
picture.add('red', rectangle(560, 850, 800, 220, 24))
picture.add('gold', rectangle(530, 1040, 860, 60, 20))
picture.add('gold', *(leaf(x - 56, 974, 112, 64, 0, .5) for x in (660, 810, 960, 1110, 1260)))
picture.add('night', ellipse(960, 830, 370, 84))
picture.add('wall', ellipse(960, 826, 240, 54))
picture.add('red', ellipse(960, 822, 130, 30))

# a horn like a morning glory
picture.add('gold', ribbon([(1250, 850), (1330, 640), (1180, 480), (900, 430)], [50, 70, 120, 240]))
for first in (0, 1):
    for i in range(first, 10, 2):
        picture.add('coral' if first else 'red', petal(690, 400, 350, 236, 36 * i + 8, .72))
picture.add('gold', ellipse(690, 400, 150))
picture.add('night', ellipse(700, 404, 96))

# coffee, for both sides
picture.add('cream', ellipse(270, 1096, 210, 44))
cup = blob((140, 880), (400, 880), (388, 1010), (330, 1090), (210, 1090), (152, 1010))
picture.add('gold', soften(ribbon([(380, 930), (470, 930), (450, 1010), (360, 1030)], [34, 36, 36, 34]), 8))
picture.add('gold', cup)
picture.add('red', cup & rectangle(0, 960, 600, 54))
picture.add('cream', ellipse(270, 880, 136, 40))
picture.add('night', ellipse(270, 884, 104, 24))
