import math

from draw import *

picture = Drawing('Turtle, Seen by a Cloud', {
    'sea': '#3F9FB0', 'light sea': '#6CC0C4', 'shallow': '#A6DDD2', 'sand': '#F4E4BE', 'lead': '#3B4A32', 'moss': '#6D8F4A', 'leaf': '#A5BC62', 'honey': '#E2B04E', 'amber': '#BE7A35',
    'skin': '#5E7F5B', 'spot': '#CBD69A', 'coral': '#E2674C'})

picture.add('light sea', blob((-100, 300), (300, 160), (700, 260), (1200, 60), (1700, 160), (1700, 620), (1200, 760), (700, 1000), (200, 900), (-100, 1000)))
picture.add('shallow', blob((900, 1300), (1020, 1080), (1280, 960), (1460, 800), (1700, 720), (1700, 1300)))
picture.add('sand', blob((1060, 1300), (1170, 1140), (1360, 1050), (1520, 900), (1700, 840), (1700, 1300)))

turtle = Drawing()
front = blob((-170, -190), (-260, -330), (-430, -390), (-590, -300), (-640, -170), (-540, -220), (-420, -240), (-310, -140), (-210, -60))
back = blob((-150, 240), (-260, 290), (-330, 400), (-320, 500), (-250, 470), (-170, 380), (-80, 320))
for side in (front, mirror(front, 0), back, mirror(back, 0)):
    turtle.add('skin', side)
turtle.add('skin', polygon((-36, 330), (36, 330), (0, 430)))
turtle.add('skin', blob((0, -560), (76, -520), (92, -430), (60, -300), (-60, -300), (-92, -430), (-76, -520)))
for s in (-1, 1):
    turtle.add('spot', *(ellipse(s * x, y, r, r * .8, s * a) for x, y, r, a in ((300, -270, 40, 40), (400, -316, 38, 10), (500, -284, 32, -20), (244, 360, 32, 60))))
    turtle.add('lead', ellipse(s * 64, -470, 19, 22))
turtle.add('spot', ellipse(0, -500, 30, 24), ellipse(0, -420, 36, 30))

rim, inside = ellipse(0, 0, 300, 366), ellipse(0, 0, 250, 314)
for i in range(22):
    a, b = (math.tau * (i + k + .5) / 22 for k in (0, 1))
    turtle.add('amber' if i % 2 else 'honey', rim & polygon((0, 0), *((900 * math.sin(t), -900 * math.cos(t)) for t in (a, b))))
turtle.add('lead', inside)
for i in range(5):
    y = -248 + 124 * i
    plate = polygon((-56, y - 62), (56, y - 62), (98, y), (56, y + 62), (-56, y + 62), (-98, y))
    plate = grow(grow(plate & inside, -18), 9)
    turtle.add('moss', plate)
    turtle.add('honey', grow(plate, -24))
for i in range(4):
    y = -186 + 124 * i
    top, bottom = (y - 62 if i else -400), (y + 62 if i < 3 else 400)
    plate = polygon((56, y), (98, y - 62), (98, top), (400, top), (400, bottom), (98, bottom), (98, y + 62))
    plate = grow(grow(plate & inside, -18), 9)
    for piece in (plate, mirror(plate, 0)):
        turtle.add('leaf', piece)
        turtle.add('moss', grow(grow(piece, -34), 8))
picture.place(turtle, 760, 620, .98, 32)

fish = Drawing()
fish.add('coral', polygon((60, 0), (120, -44), (120, 44)))
fish.add('coral', ellipse(0, 0, 80, 36))
fish.add('sand', ellipse(8, 0, 22, 34))
for x, y, angle in ((120, 170, 20), (100, 520, 10), (150, 330, 30), (1440, 330, 200), (1300, 200, 190), (170, 1080, -30)):
    picture.place(fish, x, y, .9, angle)
