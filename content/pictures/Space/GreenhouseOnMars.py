import math

from draw import *

picture = Drawing('The Greenhouse on Mars', {
    'sky': '#4A2338', 'dusk': '#7A3446', 'dune': '#C4573C', 'light dune': '#E58A55', 'glass': '#AED8CE', 'pale glass': '#D8EDC4', 'frame': '#FFF8E8', 'dark leaf': '#1F5B4A', 'leaf': '#3F8F5E',
    'light leaf': '#8CC474', 'red': '#D9382F', 'yellow': '#F9BE4A', 'pink': '#F2A0A8', 'blue': '#3D7CC9'})

picture.add('dusk', ground((-80, 420), (400, 300), (900, 380), (1680, 240)))
picture.add('blue', ellipse(210, 190, 66))
picture.add('frame', star(470, 110, 34, 4, .5), star(1330, 90, 40, 4, .5), star(1500, 230, 28, 4, .5), star(80, 380, 28, 4, .5))
picture.add('dune', ground((-80, 760), (180, 640), (500, 760), (1100, 720), (1420, 600), (1680, 700)))

dome = ellipse(800, 960, 650, 760) & rectangle(0, 0, 1600, 960)
picture.add('frame', dome)
inside = grow(dome, -26)
for i in range(8):              # panes between the ribs
    a, b = (math.pi * (i + k) / 8 for k in (0, 1))
    for ring, (inner, outer) in enumerate(((0, .68), (.68, 1.2))):
        pane = polygon(*((800 - 650 * r * math.cos(t), 960 - 760 * r * math.sin(t)) for t, r in ((a, inner), (a, outer), ((a + b) / 2, outer * 1.02), (b, outer), (b, inner))))
        picture.add('glass' if (i + ring) % 2 else 'pale glass', pane & inside)


def blossom(count, length, width, colours, heart):
    flower = Drawing()
    for k in range(2):
        flower.add(colours[k], *(petal(0, 0, length, width, 360 / count * i, .66) for i in range(k, count, 2)))
    flower.add(heart, ellipse(0, 0, length * .32))
    return flower


sunflower = blossom(10, 104, 60, ('yellow', 'light dune'), 'sky')
rose = blossom(8, 84, 62, ('pink', 'red'), 'yellow')
daisy = blossom(8, 80, 54, ('frame', 'pink'), 'yellow')

# a palm in the middle
picture.add('dune', ribbon([(800, 960), (786, 700), (800, 480)], [56, 46, 40]))
for i, angle in enumerate((-178, -2, -152, -28, -122, -58, -90)):
    picture.add_leaf('dark leaf' if i % 2 else 'leaf', 'light leaf' if i % 2 else 'dark leaf', 800, 480, 270 - 20 * (i // 2), 92, angle, .45)
for x, top, flower, size in ((330, 610, sunflower, 1), (500, 470, sunflower, 1.04), (1100, 470, rose, 1.1), (1270, 610, daisy, 1.05), (640, 700, rose, 1), (968, 700, daisy, 1.04)):
    picture.add('leaf', ribbon([(x, 960), (x, top)], [24, 22]))
    for s in (-1, 1):
        picture.add_leaf('dark leaf', 'light leaf', x, top + (250 if top < 500 else 190), 130, 62, -90 + s * 54)
    picture.place(flower, x, top, size, x % 40)
# beds of cabbages and tomatoes
for i, x in enumerate(range(270, 1400, 152)):
    if i % 2:
        picture.add('leaf', ellipse(x, 900, 88, 84))
        picture.add('red', *(ellipse(x + dx, 870 + dy, 27) for dx, dy in ((-42, 10), (40, 0), (0, -42), (4, 44))))
    else:
        for k, angle in enumerate((-160, -20, -130, -50, -90)):
            picture.add('light leaf' if k % 2 else 'dark leaf', petal(x, 960, 150, 92, angle, .64))
        picture.add('glass', ellipse(x, 910, 40, 44))
picture.add('frame', rectangle(120, 950, 1360, 56, 20))
picture.add('light dune', ground((-80, 1010), (300, 980), (800, 1010), (1300, 980), (1680, 1020)))
picture.add('dune', ground((-80, 1150), (400, 1080), (900, 1160), (1680, 1070)))
picture.add('dune', ellipse(260, 1060, 90, 26), ellipse(1330, 1050, 76, 24))
