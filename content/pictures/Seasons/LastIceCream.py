from draw import *

picture = Drawing('The Last Ice Cream of the Year', {
    'sky': '#F4C38A', 'far': '#E59A63', 'sea': '#5E93A8', 'dark sea': '#3F6E8A', 'sand': '#F7E1B5', 'cone': '#D98F45', 'dark cone': '#A8622F', 'mint': '#A8DCC0', 'rose': '#F59AA8', 'cream': '#FFF6E3', 'red': '#D9433F', 'dark red': '#9A2F3F', 'leaf': '#E0702F', 'night': '#3A2545', 'white': '#FFFDF8'})

picture.add('far', ground((-50, 560), (400, 520), (900, 590), (1650, 540)))
picture.add('sea', ground((-50, 700), (1650, 700)))
picture.add('dark sea', ribbon([(60, 770), (260, 750), (440, 780)], [18, 28, 18]), ribbon([(1160, 760), (1340, 744), (1540, 774)], [18, 28, 18]))
picture.add('sand', ground((-50, 900), (500, 860), (1100, 910), (1650, 850)))
for x, tone in ((170, 'white'), (1440, 'white')):
    picture.add('dark red', rectangle(x - 12, 560, 24, 400))
    picture.add(tone, polygon((x - 46, 600), (x + 46, 600), (x + 26, 900), (x - 26, 900)))
    picture.add('red', polygon((x - 40, 700), (x + 40, 700), (x + 33, 780), (x - 33, 780)))

cone = polygon((590, 650), (1010, 650), (800, 1240))
picture.add('cone', cone)
for k in range(-3, 6):
    picture.add('dark cone', cone & turn(rectangle(300, 600 + k * 130, 1000, 24), 32, 800, 700), cone & turn(rectangle(300, 600 + k * 130, 1000, 24), -32, 800, 700))
picture.add('rose', ellipse(680, 560, 190, 170))
picture.add('mint', ellipse(930, 560, 190, 170))
picture.add('cream', ellipse(800, 380, 230, 210))
picture.add('rose', ellipse(690, 430, 38, 28), ellipse(910, 430, 38, 28))
picture.add('night', ellipse(730, 370, 26), ellipse(870, 370, 26), ribbon([(764, 440), (800, 424), (840, 444)], [18, 20, 18]))

# it is a little fresh
picture.add('red', ribbon([(590, 520), (800, 590), (1010, 510)], [96, 104, 96]), ribbon([(980, 540), (1200, 500), (1380, 560)], [90, 96, 84]))
picture.add('dark red', *(ribbon([(x, 500 + d), (x + 20, 580 + d)], [30, 30]) for x, d in ((1070, -20), (1190, -34), (1310, -8))))
picture.add('red', blob((580, 310), (640, 190), (800, 140), (960, 190), (1020, 310), (800, 270)))
picture.add('white', blob((570, 330), (800, 250), (1030, 330), (1020, 370), (800, 300), (580, 370)), ellipse(800, 130, 56))
for x, y, a in ((330, 300, 20), (420, 960, -30), (1230, 240, 60), (1250, 1010, 10), (200, 1090, 80)):
    picture.add_leaf('leaf', 'cone', x, y, 130, 70, a, .5)
