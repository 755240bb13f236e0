from draw import *

picture = Drawing('A Birthday for the Dog', {
    'wall': '#CFE5DC', 'stripe': '#B5D6CC', 'cloth': '#FFF8EC', 'check': '#E9857A', 'red': '#C93F44', 'coat': '#C98246', 'dark coat': '#8A5233', 'white': '#FFFDF6', 'ink': '#33233A', 'gold': '#F4BC45', 'blue': '#4A77B5',
    'sausage': '#A84A3C', 'icing': '#F6C9C6', 'cake': '#E0A965'})

for k in range(9):
    picture.add('stripe', rectangle(60 + 190 * k, -10, 84, 1300))

# a garland that he chose himself
for k in range(10):
    x = -20 + 180 * k
    a, b = (60 + 80 * math.sin((v + 100) / 1800 * math.pi * 2) ** 2 for v in (x, x + 180))
    picture.add('sausage' if k % 2 else 'check', join(ribbon([(x + 26, a), (x + 90, (a + b) / 2 + 26), (x + 154, b)], [44, 62, 44]), ellipse(x + 26, a, 22), ellipse(x + 154, b, 22)))

dog = Drawing()
dog.add('coat', blob((0, 60), (150, 110), (230, 300), (240, 620), (-240, 620), (-230, 300), (-150, 110)))
dog.add('white', blob((0, 130), (90, 200), (120, 400), (110, 620), (-110, 620), (-120, 400), (-90, 200)))
dog.add('red', rectangle(-150, 126, 300, 60, 28))
dog.add('gold', ellipse(0, 194, 40))
dog.add('coat', blob((0, -250), (130, -220), (200, -90), (180, 50), (90, 140), (-90, 140), (-180, 50), (-200, -90), (-130, -220)))
dog.add('white', blob((0, -250), (34, -150), (50, -40), (130, 20), (120, 110), (60, 156), (-60, 156), (-120, 110), (-130, 20), (-50, -40), (-34, -150)))
for s in (-1, 1):
    dog.add('dark coat', blob((s * 130, -216), (s * 210, -190), (s * 280, -40), (s * 274, 110), (s * 220, 150), (s * 176, 60), (s * 160, -80)))
    dog.add('ink', ellipse(s * 92, -56, 27, 34))
    dog.add('white', ellipse(s * 92 + 6, -70, 16))
dog.add('ink', blob((-50, 6), (0, -6), (50, 6), (30, 50), (0, 64), (-30, 50)))
dog.add('check', blob((-34, 100), (0, 92), (34, 100), (36, 160), (0, 186), (-36, 160)))
hat = polygon((-110, -222), (110, -222), (0, -470))
dog.add('blue', hat)
dog.add('gold', hat & rectangle(-200, -300, 400, 40), hat & rectangle(-200, -390, 400, 36))
dog.add('red', ellipse(0, -476, 40))
picture.place(dog, 560, 560, .98, -9)

# the table
picture.add('cloth', rectangle(-10, 960, 1700, 300))
for k in range(9):
    picture.add('check', rectangle(-30 + 200 * k, 960, 100, 100), rectangle(70 + 200 * k, 1060, 100, 160))
for x in (420, 690):
    picture.add('coat', blob((x - 70, 900), (x, 870), (x + 70, 900), (x + 76, 990), (x, 1016), (x - 76, 990)))
    picture.add('white', blob((x - 70, 960), (x, 940), (x + 70, 960), (x + 60, 1010), (x, 1024), (x - 60, 1010)))

# the cake: meat, but with icing
X = 1160
picture.add('blue', rectangle(X - 330, 1040, 660, 50, 24), polygon((X - 90, 1080), (X + 90, 1080), (X + 130, 1160), (X - 130, 1160)))
for y, w, h in ((840, 270, 200), (660, 190, 180)):
    picture.add('cake', rectangle(X - w, y, 2 * w, h, 16))
    drip = [rectangle(X - w - 12, y - 20, 2 * w + 24, 74, 30)] + [rectangle(X - w + 2 * w / 5 * k + 8, y, 2 * w / 5 - 22, 110 - 34 * (k % 2), 30) for k in range(5)]
    picture.add('icing', soften(join(*drip), 10))


def bone(x, y, size, angle):
    shape = join(rectangle(-60, -18, 120, 36), *(ellipse(s * 62, t * 20, 27) for s in (-1, 1) for t in (-1, 1)))
    picture.add('white', turn(stretch(move(shape, x, y), size, size, x, y), angle, x, y))


for k in (-1, 0, 1):
    bone(X + 170 * k, 982, .8, 0)
bone(X, 796, .8, 0)
for k, height in ((-1, 120), (0, 150), (1, 120)):
    x = X + 110 * k
    picture.add('blue' if k else 'red', rectangle(x - 18, 650 - height, 36, height))
    picture.add('gold', petal(x, 650 - height + 6, 92, 56, -90, .36))
# a present, already opened a little
picture.add('red', rectangle(90, 900, 190, 180, 8))
picture.add('gold', rectangle(165, 900, 40, 180), petal(185, 906, 100, 60, -150, .6), petal(185, 906, 100, 60, -30, .6))
