from draw import *

picture = Drawing('The Goldfish Has Moved to the Vase', {
    'wall': '#F2B89A', 'light wall': '#F9D6BC', 'table': '#9A5A40', 'dark table': '#6F3D35', 'glass': '#BFE6EA', 'water': '#6CC0CE', 'light': '#EAF8F6', 'fish': '#F5803A', 'dark fish': '#D9502F', 'white': '#FFFDF8', 'black': '#2B2340', 'rose': '#E5486A', 'dark rose': '#A82F56', 'green': '#4F9E62', 'light green': '#94CC78', 'yellow': '#FFC93C'})

for x in range(60, 1700, 280):
    picture.add('light wall', rectangle(x, 0, 140, 1000))
picture.add('table', ground((-50, 930), (1650, 930)))
picture.add('dark table', rectangle(0, 1070, 1600, 140))

# the flowers were asked
for x, y, top, tone, dark in ((560, 640, 210, 'rose', 'dark rose'), (800, 560, 120, 'yellow', 'fish'), (1030, 640, 230, 'rose', 'dark rose')):
    picture.add('green', ribbon([(760 + (x - 760) * .2, 760), (x - (x - 760) * .3, 440), (x, top + 60)], [28, 26, 24]))
    for a in range(0, 360, 60):
        picture.add(dark if a % 120 else tone, ellipse(x + 76 * math.cos(math.radians(a)), top + 76 * math.sin(math.radians(a)), 66))
    picture.add(tone, ellipse(x, top, 66))
    picture.add('white', ellipse(x, top, 30))
for x, y, a in ((680, 480, -160), (860, 420, -30), (900, 520, 10), (640, 560, 170)):
    picture.add_leaf('light green', 'green', x, y, 190, 80, a, .5)

vase = blob((640, 460), (930, 460), (880, 600), (1000, 800), (950, 1010), (620, 1010), (570, 800), (690, 600))
picture.add('glass', vase)
inside = vase & ground((-50, 640), (1650, 640))
picture.add('water', grow(inside, -22))
picture.add('light', blob((640, 760), (676, 700), (680, 900), (650, 940)))
fish = Drawing()
fish.add('dark fish', polygon((90, 0), (200, -90), (180, 90)))
fish.add('fish', ellipse(0, 0, 124, 92))
fish.add('dark fish', blob((-20, -80), (40, -140), (80, -60)))
fish.add('white', ellipse(-56, -18, 40))
fish.add('black', ellipse(-62, -14, 21), ribbon([(-110, 30), (-84, 44), (-56, 36)], [18, 18, 18]))
picture.place(fish, 800, 840, 1)
picture.add('light', ellipse(660, 690, 20), ellipse(720, 674, 16))

# to let: one room, round
bowl = ellipse(290, 880, 200, 170)
picture.add('glass', bowl)
picture.add('light', ellipse(290, 770, 130, 34))
picture.add('yellow', rectangle(220, 900, 140, 96, 8))
picture.add('black', ribbon([(240, 930), (340, 930)], [18, 18]), ribbon([(240, 966), (310, 966)], [18, 18]))
cat = Drawing()
cat.add('black', ribbon([(60, 150), (170, 160), (200, 60), (170, 0)], [40, 40, 34, 28]), blob((-110, 190), (-90, 30), (0, -10), (90, 30), (110, 190)), ellipse(0, -70, 96, 84), polygon((-92, -90), (-94, -200), (-24, -140)), polygon((92, -90), (94, -200), (24, -140)))
cat.add('yellow', ellipse(-38, -76, 28, 32), ellipse(38, -76, 28, 32))
cat.add('black', ellipse(-44, -74, 16, 22), ellipse(32, -74, 16, 22))
cat.add('rose', ellipse(0, -36, 18, 16))
picture.place(cat, 1290, 850, 1.1)
