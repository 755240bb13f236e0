from shapely.geometry import LineString

from draw import *

picture = Drawing('Goalkeeper Picking Daisies', {
    'wood': '#2F6F5B', 'tree': '#3F8C6B', 'net': '#CFE6DA', 'post': '#FFFFFF', 'lawn': '#8CC46A', 'light lawn': '#A9D67F', 'yellow': '#F6C23E', 'skin': '#C98662', 'ink': '#2C2442', 'coral': '#E4604E'})

for x in range(0, 1700, 230):
    picture.add('tree', ellipse(x, 330, 150, 210))
# an empty goal, but for the ball
goal = rectangle(210, 190, 1180, 640)
picture.add('net', goal)
picture.add('wood', *(rectangle(254 + 156 * i, 234 + 150 * k, 138, 132, 8) for i in range(7) for k in range(4)))
picture.add('lawn', ground((-100, 790), (500, 770), (1100, 770), (1700, 790)))
picture.add('post', rectangle(190, 170, 48, 660, 10) | rectangle(1362, 170, 48, 660, 10) | rectangle(190, 170, 1220, 48, 10))
picture.add('light lawn', ground((-100, 960), (500, 930), (1100, 940), (1700, 960)))
picture.add('post', ellipse(1190, 740, 92))
picture.add('ink', star(1190, 740, 44, 5, .82), *(ellipse(1190, 740, 92) & ellipse(1190 + 92 * math.sin(math.tau * k / 5), 740 - 92 * math.cos(math.tau * k / 5), 28) for k in range(5)))


def daisy(x, y, size):
    picture.add('post', join(*(petal(x, y, 70 * size, 38 * size, 45 * k, .66) for k in range(8))))
    picture.add('yellow', ellipse(x, y, 26 * size))


# she has counted eleven so far
one = Drawing()
for s in (1, -1):           # cross-legged, the left shin in front
    one.add('ink', ribbon([(s * 70, 260), (s * 180, 270), (s * 270, 320)], [110, 104, 90]))
    one.add('coral', ribbon([(s * 268, 326), (s * 120, 366), (-s * 30, 384)], [84, 74, 60]))
    one.add('post', blob((-s * 20, 350), (-s * 90, 350), (-s * 150, 372), (-s * 150, 412), (-s * 20, 416)))
one.add('yellow', blob((0, -60), (120, -20), (150, 140), (140, 290), (-140, 290), (-150, 140), (-120, -20)))
one.add('skin', rectangle(-36, -100, 72, 80, 20))
one.add('ink', ellipse(-10, -330, 62))
one.add('ink', blob((0, -330), (110, -290), (130, -180), (90, -80), (-90, -80), (-130, -180), (-110, -290)))
one.add('skin', blob((0, -250), (90, -240), (104, -160), (60, -80), (0, -62), (-60, -80), (-104, -160), (-90, -240)))
for s in (-1, 1):
    one.add('ink', LineString([(s * 46 - 20, -164), (s * 46 - 10, -164 + 9), (s * 46, -164 + 12), (s * 46 + 10, -164 + 9), (s * 46 + 20, -164)]).buffer(9))
one.add('coral', LineString([(0 - 20, -112), (0 - 10, -112 + 9), (0, -112 + 12), (0 + 10, -112 + 9), (0 + 20, -112)]).buffer(9))
one.add('yellow', ribbon([(-110, 20), (-190, 130), (-90, 190)], [80, 76, 66]), ribbon([(110, 20), (210, 90), (190, -30)], [80, 76, 66]))
one.add('post', blob((-110, 130), (-30, 120), (20, 170), (0, 240), (-80, 250), (-130, 200)))
one.add('post', blob((130, -40), (140, -120), (200, -150), (250, -110), (246, -30), (190, 0)))
picture.place(one, 640, 740, 1)
picture.add('wood', ribbon([(600, 900), (590, 820), (610, 740)], [20, 20, 20]), ribbon([(830, 640), (850, 560), (880, 500)], [20, 20, 20]))
daisy(612, 760, .9)
daisy(884, 480, 1.1)
for x, y, size in [(110, 900, .8), (270, 1050, 1.1), (1040, 960, .9), (1240, 1080, 1.2), (1480, 930, .9), (1500, 1130, .9), (980, 1140, .8)]:
    daisy(x, y, size)
