from draw import *

picture = Drawing('Skyline, Third Shelf', {
    'night': '#2B1F4F', 'dusk': '#5B3A7E', 'rose': '#C9608A', 'glow': '#F79A78', 'moon': '#FFF3D0', 'gold': '#FFC53D', 'glass': '#7FC4C0', 'dark glass': '#3F8A92', 'red': '#D9463F', 'cream': '#FFFDF5', 'green': '#5E9C4E', 'wood': '#A9673C', 'dark wood': '#74402D', 'plum': '#3D2A66'})

picture.add('dusk', ground((-50, 250), (500, 210), (1100, 280), (1650, 220)))
picture.add('rose', ground((-50, 500), (500, 450), (1000, 520), (1650, 460)))
picture.add('glow', ground((-50, 700), (500, 660), (1000, 720), (1650, 670)))
picture.add('moon', ellipse(1240, 240, 120))
picture.add('gold', ellipse(1210, 210, 24), ellipse(1280, 280, 30), ellipse(1290, 190, 18))

# the old town, at the back
for x, w, top in ((40, 150, 560), (400, 120, 470), (760, 150, 520), (1130, 130, 480), (1480, 160, 560)):
    picture.add('plum', rectangle(x, top, w, 600, 14), rectangle(x + 16, top - 46, w - 32, 70, 10))
    picture.add('gold', *(rectangle(x + w / 2 - 17, top + k, 34, 44, 6) for k in (60, 150)))

def jar(x, w, top, tone, lid, dark):
    body = soften(join(rectangle(x, top + 60, w, 1010 - top, 36), rectangle(x + 24, top, w - 48, 120)), 12)
    picture.add(tone, body)
    picture.add(dark, body & rectangle(x + w * .72, top + 40, w, 1200))
    picture.add(lid, rectangle(x + 8, top - 40, w - 16, 70, 16))
    return body

# jam, peas, paprika and rice
jar(150, 230, 520, 'red', 'cream', 'rose')
for y in (640, 740, 840, 940):
    picture.add('gold', *(rectangle(x, y, 40, 54, 8) for x in (190, 262)))
jar(430, 260, 360, 'glass', 'red', 'dark glass')
picture.add('cream', rectangle(430, 560, 260, 190))
picture.add('green', *(ellipse(x, y, 32) for x, y in ((500, 620), (576, 660), (508, 702), (630, 610))))
for y in (470, 800, 900):
    picture.add('gold', *(rectangle(x, y, 40, 56, 8) for x in (466, 546)))

tower = rectangle(740, 300, 210, 800, 20)
picture.add('cream', tower)
picture.add('glow', tower & rectangle(890, 200, 200, 1000))
picture.add('green', polygon((720, 310), (845, 110), (970, 310)))
picture.add('red', ellipse(845, 110, 30))
picture.add('red', tower & rectangle(700, 420, 400, 60))
picture.add('plum', *(rectangle(x, y, 38, 56, 8) for y in (530, 640, 750, 860) for x in (770, 836)))

jar(1000, 250, 560, 'gold', 'dark glass', 'glow')
picture.add('red', ellipse(1104, 760, 82))
picture.add('cream', star(1104, 760, 56, 5, .5))
picture.add('plum', *(rectangle(x, 900, 40, 56, 8) for x in (1040, 1120)))
jar(1300, 220, 430, 'green', 'gold', 'dark glass')
for y in (560, 670, 780, 890):
    picture.add('moon', *(rectangle(x, y, 36, 54, 8) for x in (1334, 1400)))

# a clothes moth, on the night service
plane = Drawing()
plane.add('cream', petal(-10, -10, 150, 80, -140, .6), petal(10, -10, 150, 80, -40, .6))
plane.add('wood', ellipse(0, 0, 70, 36))
plane.add('gold', ellipse(70, 0, 30))
picture.place(plane, 1060, 180, .9, -8)

# line 9, as everywhere
picture.add('dark wood', ground((-50, 1080), (1650, 1080)))
picture.add('wood', rectangle(-20, 1040, 1640, 84))
tram = rectangle(420, 900, 470, 150, 34)
picture.add('red', tram)
picture.add('cream', tram & rectangle(400, 926, 520, 62))
picture.add('plum', *(rectangle(x, 934, 72, 46, 8) for x in (452, 548, 644, 740)))
picture.add('night', *(ellipse(x, 1050, 32) for x in (520, 790)))
picture.add('gold', ellipse(872, 1010, 20))
