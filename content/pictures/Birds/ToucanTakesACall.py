from draw import *

picture = Drawing("It's for You, Says the Toucan", {
    'jungle': '#1F6B5C', 'leaf': '#2F9C70', 'light leaf': '#7CC96A', 'sky': '#FFD9A0', 'black': '#26203F', 'white': '#FFFDF5', 'beak': '#FF8F3D', 'tip': '#C9362F', 'yellow': '#FFD23F', 'dark yellow': '#E0A020', 'blue': '#3F8FD6', 'branch': '#8A5638'})

picture.add('sky', ellipse(860, 520, 560, 520))
for x, y, size, a in ((120, 1150, 620, -70), (60, 760, 520, -30), (180, 130, 460, 40), (1560, 1180, 640, -118), (1600, 720, 460, -160), (1480, 90, 480, 130), (700, 1240, 420, -100)):
    picture.add_leaf('leaf', 'light leaf', x, y, size, 230, a, .5)

picture.add('branch', ribbon([(-40, 1010), (500, 960), (1100, 1000), (1660, 930)], [70, 80, 74, 60]))
picture.add('black', polygon((640, 900), (780, 900), (700, 1180), (590, 1160)))
body = blob((800, 300), (960, 380), (990, 620), (900, 880), (740, 960), (600, 860), (580, 620), (660, 380))
picture.add('black', body)
picture.add('white', blob((820, 420), (930, 460), (950, 620), (880, 740), (780, 700), (740, 560)))
picture.add('yellow', blob((850, 560), (950, 560), (940, 680), (880, 740), (800, 690)))
picture.add('blue', *(ellipse(x, 966, 34, 24) for x in (700, 780, 860)))
picture.add('beak', blob((900, 380), (1130, 330), (1360, 390), (1470, 560), (1420, 640), (1280, 560), (1080, 540), (930, 540)))
picture.add('tip', blob((1370, 400), (1470, 560), (1420, 640), (1350, 590), (1380, 500)))
picture.add('yellow', blob((950, 420), (1150, 380), (1330, 430), (1250, 470), (1080, 460), (950, 480)))
picture.add('blue', ellipse(846, 410, 74))
picture.add('white', ellipse(846, 410, 46))
picture.add('black', ellipse(856, 412, 26))

# it has been ringing all morning
fruit = blob((380, 240), (460, 280), (520, 420), (500, 600), (400, 760), (320, 800), (300, 740), (380, 620), (410, 470), (370, 330))
picture.add('black', ribbon([(640, 700), (560, 640), (470, 560)], [120, 110, 80]))
picture.add('yellow', fruit)
picture.add('dark yellow', fruit & blob((450, 200), (600, 300), (600, 640), (420, 840), (330, 830), (440, 620), (480, 440)))
picture.add('branch', ellipse(374, 250, 30), ellipse(312, 778, 28))
