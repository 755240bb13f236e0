from draw import *

picture = Drawing('The Snail Has Right of Way', {
    'grass': '#7DB860', 'dark grass': '#4F8F55', 'road': '#6F6A88', 'dark road': '#575272', 'line': '#FFF6E3', 'snail': '#F2B48A', 'shell': '#E8604F', 'light shell': '#FFB08A', 'red': '#D9353F', 'blue': '#3F86C6', 'yellow': '#FFC93C', 'glass': '#BFE3EF', 'black': '#2B2540', 'white': '#FFFDF8', 'mint': '#6CC0A4'})

picture.add('dark grass', ground((-50, 190), (500, 130), (1100, 200), (1650, 140)) - ground((-50, 300), (1650, 300)))
picture.add('road', rectangle(0, 330, 1600, 560))
picture.add('dark road', rectangle(0, 330, 1600, 40), rectangle(0, 850, 1600, 40))
picture.add('line', *(rectangle(x, 590, 130, 34, 8) for x in range(-40, 700, 230)))
picture.add('line', *(rectangle(760 + i * 96, 390, 56, 440) for i in range(5)))

def car(x, y, tone, roof):
    one = Drawing()
    one.add(tone, blob((-230, 60), (-240, -30), (-140, -50), (-90, -150), (90, -150), (150, -50), (230, -30), (236, 60)))
    one.add('glass', polygon((-112, -50), (-76, -126), (-12, -126), (-12, -50)), polygon((12, -50), (12, -126), (74, -126), (116, -50)))
    one.add('black', ellipse(-130, 64, 56), ellipse(130, 64, 56))
    one.add('white', ellipse(-130, 64, 24), ellipse(130, 64, 24))
    one.add('yellow', ellipse(208, 0, 26, 22))
    one.add(roof, rectangle(-70, -192, 130, 48, 12))
    picture.place(one, x, y)

car(480, 500, 'red', 'mint')
car(120, 470, 'blue', 'yellow')
car(440, 790, 'mint', 'red')
car(-40, 780, 'yellow', 'blue')

# eleven minutes, if the wind is right
picture.add('snail', blob((780, 800), (800, 730), (1010, 730), (1130, 690), (1180, 560), (1270, 540), (1320, 620), (1290, 740), (1190, 800)))
picture.add('snail', ribbon([(1210, 570), (1180, 450)], [26, 24]), ribbon([(1270, 570), (1310, 450)], [26, 24]))
for x in (1176, 1316):
    picture.add('white', ellipse(x, 430, 44))
    picture.add('black', ellipse(x + 12, 436, 21))
picture.add('shell', ellipse(960, 590, 200, 180))
picture.add('light shell', ellipse(974, 602, 138, 124))
picture.add('shell', ellipse(986, 614, 82, 74))
picture.add('light shell', ellipse(994, 620, 34))
picture.add('black', ribbon([(1226, 690), (1260, 706), (1296, 686)], [18, 20, 18]))

# it is official
picture.add('black', rectangle(1408, 300, 28, 640))
picture.add('red', polygon((1422, 110), (1570, 360), (1274, 360)))
picture.add('white', polygon((1422, 176), (1512, 328), (1332, 328)))
picture.add('shell', ellipse(1410, 280, 34), ellipse(1440, 304, 44, 17))
for x, y in ((130, 1000), (560, 1060), (980, 990), (1300, 1080)):
    picture.add('white', *(ellipse(x + 40 * math.cos(math.radians(a)), y + 40 * math.sin(math.radians(a)), 25) for a in range(0, 360, 72)))
    picture.add('yellow', ellipse(x, y, 26))
picture.add('dark grass', *(petal(x, y, 130, 36, a, .5) for x, y in ((340, 1130), (780, 1120), (1520, 1000)) for a in (-120, -90, -60)))
