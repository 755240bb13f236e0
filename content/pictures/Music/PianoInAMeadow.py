from draw import *

picture = Drawing('Piano in a Meadow', {
    'sky': '#BFE3E0', 'cloud': '#FFFBF0', 'hill': '#9CCB8B', 'meadow': '#6FAE68', 'grass': '#3F8058', 'dark': '#243B3F', 'walnut': '#8C4A3A', 'light walnut': '#C27650',
    'pink': '#F2A3A8', 'poppy': '#E4543F', 'gold': '#F5BE4B', 'cow': '#6B3F3A'})

picture.add('cloud', cloud(240, 220, 330), cloud(1370, 160, 380))
picture.add('hill', ground((-80, 560), (300, 480), (700, 540), (1200, 460), (1680, 520)))
picture.add('meadow', ground((-80, 720), (400, 690), (1000, 730), (1680, 680)))

# the cow puts her chin on the lid
cow = Drawing()
for s in (-1, 1):
    cow.add('cow', petal(s * 96, -120, 150, 84, 90 - s * 76, .6))
    cow.add('gold', grow(ribbon([(s * 60, -190), (s * 100, -212), (s * 108, -258)], [26, 20, 4]), 9))
cow.add('cloud', blob((0, -216), (92, -190), (114, -110), (90, -10), (100, 50), (0, 90), (-100, 50), (-90, -10), (-114, -110), (-92, -190)))
cow.add('cow', blob((20, -214), (92, -190), (114, -110), (98, -40), (40, -50), (16, -120)))
for s in (-1, 1):
    cow.add('cloud' if s > 0 else 'dark', ellipse(s * 58, -104, 21, 24))
cow.add('dark', ellipse(60, -102, 16, 19))
cow.add('pink', blob((-108, 20), (-70, -34), (0, -42), (70, -34), (108, 20), (80, 84), (0, 100), (-80, 84)))
cow.add('dark', ellipse(-44, 18, 17, 20), ellipse(44, 18, 17, 20))
picture.place(cow, 860, 336, 1.08, 7)

# piano
picture.add('walnut', rectangle(410, 430, 780, 620, 14))
picture.add('light walnut', rectangle(380, 396, 840, 54, 16))
for x in (446, 820):
    picture.add('light walnut', rectangle(x, 480, 334, 190, 20))
    picture.add('walnut', rectangle(x + 34, 512, 266, 126, 14))
picture.add('cloud', polygon((640, 500), (790, 512), (790, 672), (640, 660)), polygon((960, 500), (810, 512), (810, 672), (960, 660)))
picture.add('dark', *(ellipse(x, y, 19, 17) for x, y in ((690, 560), (740, 600), (860, 606), (912, 566))))
picture.add('light walnut', rectangle(350, 676, 900, 150, 16))
for k in range(10):
    picture.add('cloud' if k % 2 else 'sky', rectangle(400 + 80 * k, 694, 80, 100))
for k in range(1, 10):
    if k % 7 not in (0, 3):
        picture.add('dark', rectangle(380 + 80 * k, 690, 40, 62))
picture.add('light walnut', rectangle(374, 820, 70, 240), rectangle(1156, 820, 70, 240))

# the meadow has moved in
picture.add('grass', join(ground((-80, 1060), (400, 1030), (900, 1060), (1680, 1020)), *(leaf(x, 1090, 104 + 18 * (x // 40 % 3), 64, -90 + (x * 7 % 24) - 12) for x in range(0, 1640, 50))))
poppy, daisy = Drawing(), Drawing()
for a in (0, 180, 90, 270):
    poppy.add('poppy' if a % 180 else 'pink', petal(0, 0, 66, 84, a + 20, .6))
poppy.add('dark', ellipse(0, 0, 20))
for i in range(6):
    daisy.add('cloud' if i % 2 else 'pink', petal(0, 0, 72, 62, 60 * i, .66))
daisy.add('gold', ellipse(0, 0, 22))
for i, (x, y, size) in enumerate(((70, 930, 1), (210, 1010, 1.2), (330, 900, .9), (130, 1120, 1.1), (560, 1110, 1), (760, 1040, 1.1), (1000, 1120, 1), (1290, 940, 1), (1400, 1060, 1.25), (1520, 920, 1), (1230, 1110, .9), (380, 1100, 1))):
    picture.place(daisy if i % 2 else poppy, x, y, size, 10 * i)
for x, y, length, width, angle in ((450, 420, 150, 60, -120), (470, 420, 170, 64, -80), (430, 430, 130, 60, 170), (520, 426, 130, 56, -50)):
    picture.add_leaf('grass', 'meadow', x, y, length, width, angle)
picture.place(poppy, 480, 370, 1.25, 10)
