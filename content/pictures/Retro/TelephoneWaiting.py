import math

from draw import *

picture = Drawing('A Telephone, Waiting', {
    'wall': '#E9B7A4', 'stripe': '#F3D3C2', 'red': '#A8323E', 'cream': '#FFF4E4', 'teal': '#2F7477'})

for x in (60, 460, 860, 1260):
    picture.add('stripe', rectangle(x, -20, 200, 1000))
picture.add('teal', rectangle(-50, 930, 1700, 400))
picture.add('cream', join(rectangle(190, 930, 1220, 90), *(ellipse(244 + 139 * i, 1020, 71, 64) for i in range(9))))

body = blob((540, 470), (800, 440), (1060, 470), (1180, 720), (1290, 960), (1230, 996), (800, 1000), (370, 996), (310, 960), (420, 720))
picture.add_halves('red', 'red', body, 800, 0)
picture.add('teal', rectangle(560, 350, 110, 150, 30), rectangle(930, 350, 110, 150, 30))
handset = join(ribbon([(300, 330), (480, 236), (800, 214), (1120, 236), (1300, 330)], [100, 104, 100, 104, 100]), ellipse(316, 360, 124, 96, -20), ellipse(1284, 360, 124, 96, 20))
picture.add('red', soften(handset, 30))
picture.add('teal', ellipse(800, 710, 236))
picture.add('cream', ellipse(800, 710, 208))
for i in range(10):
    a = math.radians(60 - 30 * i)
    picture.add('teal', ellipse(800 + 150 * math.cos(a), 710 + 150 * math.sin(a), 31))
picture.add('red', ellipse(800, 710, 84))
picture.add('cream', blob((800, 752), (760, 712), (772, 680), (800, 692), (828, 680), (840, 712)))
