from draw import *

picture = Drawing('A Fan, Opened Slowly', {
    'silk': '#7FA6A0', 'fold': '#5F8A86', 'night': '#46364F', 'cream': '#FFFAF2', 'blush': '#F8E0DB', 'rose': '#E3A9B7', 'pink': '#C8708C', 'wine': '#8C3A5A', 'gold': '#D3A13C', 'leaf': '#4D7A6C', 'light leaf': '#9CC0AC'})

X, Y, FOLDS = 800, 1050, 14
for x in (120, 560, 1000, 1440):
    picture.add('fold', ribbon([(x + 140, -60), (x - 30, 400), (x + 40, 800), (x - 120, 1260)], [70, 130, 90, 150]))


def sector(i, inner, outer, near=0, far=1):
    a, b = (math.radians(-172 + 164 * (i + k) / FOLDS) for k in (near, far))
    return polygon(*((X + r * math.cos(t), Y + r * math.sin(t)) for r, t in ((inner, a), (outer, a), (outer, b), (inner, b))))


paper = join(*(sector(i, 330, 760) for i in range(FOLDS)))
for i in range(FOLDS):
    picture.add('night' if i % 2 else 'gold', sector(i, 0, 350))
    picture.add('cream' if i % 2 else 'blush', sector(i, 330, 760))


def peony(x, y, size, angle):
    flower = Drawing()
    for count, length, width, colours, start in ((10, 168, 100, ('pink', 'rose'), 0), (7, 108, 84, ('wine', 'pink', 'rose'), 14)):
        for i in [*range(0, count, 2), *range(1, count, 2)]:
            flower.add(colours[i % len(colours)], petal(0, 0, length, width, start + 360 / count * i, .68))
    flower.add('gold', ellipse(0, 0, 32))
    picture.place(flower, x, y, size, angle)


picture.add('night', paper & ribbon([(150, 900), (300, 660), (560, 520), (820, 480), (1060, 560), (1300, 700)], [30, 28, 26, 24, 22, 20]))
for x, y, length, angle in ((420, 590, 190, -120), (560, 530, 190, 70), (640, 500, 190, -100), (960, 520, 180, -70), (1100, 580, 200, 100), (1200, 640, 190, -50), (250, 740, 180, 20)):
    picture.add_leaf('leaf', 'light leaf', x, y, length, 92, angle)
peony(400, 690, .86, 0)
peony(800, 480, 1.12, 20)
peony(1180, 720, .8, 40)
for i in range(FOLDS):
    picture.add('wine' if i % 2 else 'gold', sector(i, 735, 800))
picture.add('gold', ellipse(X, Y, 52))
picture.add('wine', ellipse(X, Y, 24))
