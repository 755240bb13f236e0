from draw import *

picture = Drawing('Second Floor, With Ficus', {
    'cream': '#FFF1D8', 'step': '#F2C48D', 'dark step': '#DE9F68', 'low step': '#C27A5A', 'low dark': '#A66054', 'deep step': '#7E4456', 'deep dark': '#67364C', 'night': '#2F1E3A', 'rail': '#B23A44', 'leaf': '#3F8F63', 'light leaf': '#86BD6A', 'dark leaf': '#236350',
    'skin': '#E8A987', 'amber': '#F5B335', 'pot': '#D95F3F', 'teal': '#2E8C8A'}, 'Rare')
X, Y = 800, 600


def wedge(inner, outer, a, b):
    turns = [math.radians(a + (b - a) * k / 5) for k in range(6)]
    return polygon(*((X + outer * math.cos(t), Y + outer * math.sin(t)) for t in turns), *((X + inner * math.cos(t), Y + inner * math.sin(t)) for t in turns[::-1]))


# four floors down
for inner, outer, count, first, one, other in ((640, 1060, 24, 0, 'step', 'dark step'), (400, 610, 20, 9, 'low step', 'low dark'), (236, 376, 16, 4, 'deep step', 'deep dark')):
    for k in range(count):
        a, b = (360 * (k + d) / count + first for d in (0, 1))
        picture.add(one if k % 2 else other, wedge(inner, outer, a, b))
for r, width in ((640, 32), (400, 26), (236, 22)):
    picture.add('rail', ellipse(X, Y, r) - ellipse(X, Y, r - width))
picture.add('night', ellipse(X, Y, 214))
for k in range(4):
    for j in range(4):
        tile = rectangle(X - 120 + 60 * k, Y - 120 + 60 * j, 60, 60)
        if (k + j) % 2:
            picture.add('deep step', tile)


# neighbours look, each from his own floor
def neighbour(x, y, size, hair, coat):
    one = Drawing()
    one.add(coat, ellipse(0, 40, 92, 60))
    one.add(hair, ellipse(0, 0, 62))
    one.add('skin', ellipse(0, 16, 48, 46))
    one.add('night', ellipse(-18, 8, 12), ellipse(18, 8, 12))
    picture.place(one, x, y, size, math.degrees(math.atan2(Y - y, X - x)) - 90)


neighbour(330, 190, 1.4, 'night', 'teal')
neighbour(240, 880, 1.4, 'amber', 'pot')
neighbour(540, 360, 1.12, 'cream', 'teal')

# Mr. Ott, below it somewhere
PX, PY = 960, 620
coat = Drawing()
coat.add('deep step', blob((-230, 40), (-190, -90), (0, -130), (190, -90), (230, 40), (170, 130), (-170, 130)))
head = Drawing()
head.add('skin', ellipse(-112, 10, 28, 36), ellipse(112, 10, 28, 36), ellipse(0, 0, 112, 118))
for s in (-1, 1):
    head.add('cream', ellipse(s * 46, 2, 38, 36))
    head.add('night', ellipse(s * 42, -8, 18, 19))
    head.add('night', blob((s * 12, -80), (s * 62, -96), (s * 126, -58), (s * 114, -30), (s * 62, -58), (s * 18, -50)))
head.add('pot', ellipse(0, 40, 29, 24))
head.add('night', blob((-50, 70), (0, 80), (50, 70), (30, 98), (0, 104), (-30, 98)))
picture.place(coat, PX + 290, PY + 300, 1.1, -42)
for s in (-1, 1):       # both arms round the pot
    picture.add('cream', ribbon([(PX + 330 + s * 50, PY + 340 - s * 50), (PX + 270 + s * 150, PY + 280 - s * 150), (PX + 150 + s * 190, PY + 150 - s * 190), (PX + 40 + s * 100, PY + 40 - s * 100)], [80, 90, 84, 70]))
    mx, my = PX + 212 + s * 176, PY + 214 - s * 176
    picture.add('amber', turn(rectangle(mx - 52, my - 20, 104, 40, 8), 45, mx, my))
picture.place(head, PX + 290, PY + 300, 1.1, -42)
picture.add('pot', ellipse(PX + 60, PY + 60, 176))
picture.add('low dark', ellipse(PX + 46, PY + 46, 136))


def foliage(count, length, width, first, tones):
    for k in range(count):
        a = first + 360 * k / count
        near = abs((a - 45 + 180) % 360 - 180) < 40
        picture.add_leaf(*tones[k % len(tones)], PX + 20 * math.cos(math.radians(a)), PY + 20 * math.sin(math.radians(a)), (length + (k * 37 % 40)) * (.62 if near else 1), width * (.8 if near else 1), a, .6)


foliage(11, 360, 140, 12, (('leaf', 'dark leaf'), ('dark leaf', 'leaf')))
foliage(8, 250, 118, 22, (('light leaf', 'leaf'), ('leaf', 'dark leaf'), ('light leaf', 'dark leaf')))
foliage(5, 140, 88, 50, (('light leaf', 'leaf'),))
# what it lost on the way
for x, y, a in ((700, 1100, 30), (470, 960, 130), (1390, 330, 200), (300, 560, 70), (1480, 700, 100)):
    picture.add_leaf('light leaf', 'leaf', x, y, 140, 74, a)
