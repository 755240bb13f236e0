from shapely.geometry import LineString

from draw import *

picture = Drawing('Caravan by the Lake', {
    'sky': '#F5BFA0', 'lake': '#7FB0BC', 'glow': '#FADDB4', 'far hill': '#B79BB5', 'hill': '#8A7A9E', 'grass': '#5F7F5A', 'dark grass': '#3D5B4B', 'cream': '#FFFBF4',
    'mint': '#8CC7B5', 'red': '#D2524A', 'lamp': '#F7BE4F', 'dark': '#3F3149'})


def bar(width, *points):
    return LineString(points).buffer(width / 2)


picture.add('glow', ground((-80, 330), (400, 300), (900, 360), (1680, 290)))
picture.add('far hill', ground((-80, 470), (240, 360), (560, 460), (900, 440), (1250, 400), (1680, 380)))
picture.add('hill', ground((-80, 520), (300, 500), (620, 540), (1000, 520), (1350, 470), (1680, 500)))
picture.add('lake', rectangle(-50, 570, 1700, 500))
picture.add('glow', *(rectangle(x, y, w, 34, 17) for x, y, w in ((60, 620, 200), (1250, 690, 170), (1270, 610, 110))))
picture.add('grass', ground((-80, 900), (300, 840), (800, 860), (1300, 840), (1680, 880)))
picture.add('dark grass', ground((-80, 1080), (400, 1040), (900, 1100), (1680, 1040)))

# reeds
for x, h in ((44, 240), (110, 170)):
    picture.add('dark grass', polygon((x - 10, 900), (x - 10, 880 - h), (x + 10, 880 - h), (x + 10, 900)))
    picture.add('red', rectangle(x - 24, 840 - h, 48, 110, 24))

# birches
for x, w in ((1500, 90),):
    trunk = polygon((x - w / 2, -20), (x + w / 2, -20), (x + w * .6, 980), (x - w * .6, 980))
    picture.add('cream', trunk)
    picture.add('dark', *(trunk & rectangle(x - w if k % 2 else x, y, w, 34, 16) for k, y in enumerate((250, 370, 500, 640, 800))))
picture.add('dark grass', blob((1330, 1010), (1390, 950), (1500, 930), (1680, 940), (1680, 1060), (1450, 1050)))
picture.add('dark grass', blob((1240, -60), (1280, 90), (1400, 130), (1480, 200), (1600, 170), (1700, 210), (1700, -60)))

# the caravan
body = blob((330, 800), (310, 620), (360, 440), (560, 380), (860, 376), (1090, 400), (1200, 560), (1210, 800), (1000, 860), (520, 860))
picture.add('mint', body)
picture.add('cream', body & rectangle(200, 300, 1200, 340))
picture.add('red', body & rectangle(200, 628, 1200, 40))
picture.add('dark', ellipse(640, 864, 96))
picture.add('cream', ellipse(640, 864, 50))
for x, w in ((420, 210), (1000, 130)):
    picture.add('dark', rectangle(x - 16, 456, w + 32, 156, 36))
    picture.add('lamp', rectangle(x, 472, w, 124, 24))
    picture.add('red', polygon((x, 472), (x + w * .36, 472), (x, 572)), polygon((x + w, 472), (x + w * .64, 472), (x + w, 572)))
picture.add('dark', rectangle(744, 452, 184, 396, 30))
picture.add('mint', rectangle(764, 472, 144, 376, 20))
picture.add('lamp', rectangle(792, 500, 88, 110, 16))
picture.add('cream', ellipse(880, 690, 17))

# an awning, lamps on a string, two chairs
for i in range(5):
    x = 711 + 50 * i
    picture.add('cream' if i % 2 else 'red', rectangle(x, 400, 50, 70) | ellipse(x + 25, 470, 25, 24))
wire = smooth([(1140, 430), (1230, 474), (1340, 474), (1450, 400)], closed=False)
picture.add('dark', bar(18, *wire))
picture.add('lamp', *(ellipse(x, y + 34, 26, 30) for x, y in ((1200, 462), (1286, 478), (1370, 456))))
for x, flip in ((180, 1), (1120, -1)):
    chair = Drawing()
    chair.add('dark', bar(20, (-90, 120), (70, -20)), bar(20, (80, 120), (-80, -10)))
    chair.add('red' if flip > 0 else 'lamp', soften(bar(40, (-110, -170), (-70, 10), (90, 20)), 10))
    picture.place(chair, x, 950, 1, 0, flip < 0)
picture.add('cream', ellipse(320, 960, 96, 26))
picture.add('dark', rectangle(308, 976, 24, 90))
picture.add('red', rectangle(290, 890, 62, 64, 12))
