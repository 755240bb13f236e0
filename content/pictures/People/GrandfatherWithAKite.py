from draw import *

picture = Drawing('Grandfather With a Kite', {
    'sky': '#8FD0EA', 'light sky': '#C5EAF2', 'cloud': '#FFFBF0', 'sea': '#3E8FC4', 'sand': '#FBD9A0', 'shade': '#EDB878', 'dark sand': '#D08F58',
    'grass': '#7DB36B', 'dark grass': '#3F7F63', 'red': '#E5484D', 'orange': '#FF9440', 'yellow': '#FFD04D', 'navy': '#2C3566', 'beard': '#F1EDF4', 'skin': '#FBCDB6', 'pink': '#F0877F'})

picture.add('light sky', blob((-200, 500), (300, 380), (800, 480), (1300, 330), (1800, 420), (1800, 1000), (-200, 1000)))
picture.add('cloud', cloud(1330, 190, 360), cloud(120, 610, 260))
picture.add('sea', rectangle(-10, 790, 1700, 200))
picture.add('cloud', rectangle(560, 830, 150, 28, 14), rectangle(320, 870, 120, 28, 14))
picture.add('shade', ground((-100, 900), (250, 860), (560, 960), (900, 940), (1250, 830), (1700, 800)))
picture.add('sand', ground((-100, 960), (200, 1000), (600, 1060), (1000, 1010), (1340, 930), (1700, 960)))
picture.add('dark sand', ground((-100, 1150), (300, 1110), (700, 1150), (1150, 1180), (1700, 1100)))

# the kite, with the knots of its tail
kite = Drawing()
top, right, bottom, left = (0, -330), (230, -70), (0, 380), (-230, -70)
for colour, corners in [('red', (top, right, (0, -70))), ('yellow', (right, bottom, (0, -70))), ('orange', (bottom, left, (0, -70))), ('navy', (left, top, (0, -70)))]:
    kite.add(colour, polygon(*corners))
kite.add('cloud', ellipse(0, -70, 112))
kite.add('navy', ellipse(-38, -88, 16, 22), ellipse(38, -88, 16, 22), blob((-46, -42), (0, -30), (46, -42), (0, 6)))
picture.add('red', ribbon([(650, 640), (690, 740), (600, 810), (470, 780), (370, 700), (250, 700), (190, 800)], [22] * 7))
for colour, x, y, angle in [('navy', 676, 776, 130), ('orange', 530, 806, 15), ('navy', 400, 722, 45), ('orange', 268, 692, -10), ('navy', 186, 812, 110)]:
    picture.add(colour, petal(x, y, 84, 70, angle + 90, .62), petal(x, y, 84, 70, angle - 90, .62))
    picture.add('yellow', ellipse(x, y, 24))
picture.place(kite, 490, 330, 1, -28)

# he holds on, heels in the sand
man = Drawing()
body = blob((0, -170), (70, -140), (104, -20), (130, 140), (0, 168), (-130, 140), (-104, -20), (-70, -140))
man.add('red', body)
man.add('yellow', body & rectangle(-300, 56, 600, 50))
man.add('skin', ellipse(0, -244, 104))
man.add('beard', blob((-104, -260), (-60, -214), (0, -226), (60, -214), (104, -260), (100, -150), (30, -70), (-30, -70), (-100, -150)))
man.add('navy', ellipse(-34, -262, 13, 18), ellipse(34, -262, 13, 18))
man.add('pink', ellipse(0, -230, 24, 20))
man.add('navy', blob((-108, -296), (-90, -360), (0, -386), (90, -360), (108, -296), (0, -312)), rectangle(-170, -316, 180, 34, 17))
picture.add('cloud', ribbon([(520, 400), (800, 600), (1090, 760)], [18, 18, 18]))
for points in ([(1290, 960), (1150, 990), (1090, 1100)], [(1330, 990), (1240, 1060), (1250, 1150)]):
    picture.add('navy', ribbon(points, [96, 78, 62]))
    x, y = points[-1]
    picture.add('dark grass', turn(rectangle(x - 76, y - 26, 112, 56, 26), 24, x, y))
picture.place(man, 1300, 850, 1.08, 24)
picture.add('orange', ribbon([(1310, 800), (1210, 820), (1110, 768)], [76, 62, 50]), ellipse(1312, 800, 38))
picture.add('skin', ellipse(1098, 764, 38))

for x, y, scale in [(90, 1140, 1.1), (330, 1130, .8), (1520, 960, 1.2), (640, 1170, .9), (60, 900, .8), (1420, 1160, 1)]:
    for i, angle in enumerate((-130, -104, -76, -50)):
        picture.add(('grass', 'dark grass')[i % 2], leaf(x + i * 14 * scale, y, 150 * scale, 44 * scale, angle, .4))
for x, y, scale in [(960, 130, 1), (1120, 400, .8), (850, 300, .7)]:
    picture.add('cloud', *(move(stretch(part, scale, scale, 0, 0), x, y) for part in (
        ribbon([(-100, -26), (-50, -44), (0, 10), (50, -44), (100, -26)], [14, 28, 34, 28, 14]),)))
