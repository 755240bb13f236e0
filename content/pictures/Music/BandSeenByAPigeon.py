from draw import *

picture = Drawing('Brass Band, Seen by a Pigeon', {
    'square': '#D9BE93', 'stone': '#A99273', 'light stone': '#F0DCB4', 'navy': '#22315C', 'blue': '#3F63A5', 'red': '#CF3F45', 'brass': '#F2B335', 'dark brass': '#BF7A2C', 'white': '#FFFBF0',
    'skin': '#EBB08C', 'pigeon': '#8C95AE', 'light pigeon': '#C4CBDB', 'green': '#3F8F7B'})
X, Y = 800, 600

# paving in rings around the bandmaster
for radius, count, colours in ((1100, 16, ('square', 'light stone')), (550, 16, ('light stone', 'square'))):
    for i in range(count):
        a, b = (math.tau * (i + e) / count for e in (0, 1))
        picture.add(colours[i % 2], ellipse(X, Y, radius) & polygon((X, Y), (X + 2 * radius * math.cos(a), Y + 2 * radius * math.sin(a)), (X + 2 * radius * math.cos(b), Y + 2 * radius * math.sin(b))))
picture.add('white', ellipse(X, Y, 570) - ellipse(X, Y, 530), ellipse(X, Y, 270) - ellipse(X, Y, 236))


def cap(person, colour, band):
    person.add(band, blob((0, 78), (54, 60), (70, 10), (-70, 10), (-54, 60)))
    person.add(colour, ellipse(0, 0, 66, 62))
    person.add('brass', ellipse(0, 0, 24))


def shoulders(person, coat):
    person.add(coat, rectangle(-132, -62, 264, 124, 62))
    for s in (-1, 1):
        person.add('brass', ellipse(s * 100, 0, 26, 34))


def arms(person, coat, reach, together):
    for s in (-1, 1):
        person.add(coat, grow(ribbon([(s * 104, 20), (s * (together + 44), reach * .6), (s * together, reach)], [40, 36, 30]), 8))
        person.add('skin', ellipse(s * together, reach + 8, 25))


def trumpet():
    person = Drawing()
    shoulders(person, 'red')
    arms(person, 'red', 116, 30)
    person.add('brass', ribbon([(0, 50), (0, 180), (0, 220), (0, 250)], [24, 26, 50, 116]))
    person.add('dark brass', ellipse(0, 250, 58, 20))
    cap(person, 'navy', 'white')
    return person


def tuba():
    person = Drawing()
    shoulders(person, 'blue')
    arms(person, 'blue', 90, 90)
    person.add('brass', ellipse(0, 130, 104))
    person.add('dark brass', ellipse(0, 130, 72))
    person.add('brass', ellipse(0, 130, 32))
    cap(person, 'red', 'white')
    return person


def drum():
    person = Drawing()
    shoulders(person, 'red')
    person.add('navy', ellipse(0, 142, 112))
    person.add('white', ellipse(0, 142, 86))
    for s in (-1, 1):
        person.add('red', grow(ribbon([(s * 106, 16), (s * 116, 60), (s * 84, 90)], [40, 36, 30]), 8))
        person.add('dark brass', grow(ribbon([(s * 80, 90), (s * 20, 160)], [6, 6]), 7))
        person.add('skin', ellipse(s * 82, 94, 25))
    cap(person, 'navy', 'white')
    return person


def trombone():
    person = Drawing()
    shoulders(person, 'blue')
    arms(person, 'blue', 100, 30)
    person.add('brass', rectangle(-40, 60, 80, 210, 40) - rectangle(-18, 84, 36, 164, 18))
    person.add('dark brass', ellipse(58, 210, 46))
    person.add('brass', ellipse(58, 210, 22))
    cap(person, 'red', 'white')
    return person


for i, player in enumerate((trumpet, tuba, drum, trombone) * 2):
    a = 45 * i + 22.5
    picture.place(player(), X + 590 * math.cos(math.radians(a)), Y + 430 * math.sin(math.radians(a)), .88, a + 90)

# bandmaster
master = Drawing()
picture.add('red', ellipse(X, Y, 236))
picture.add('stone', ellipse(X, Y, 196))
master.add('white', polygon((-92, 116), (0, 128), (0, 196), (-92, 184)))
master.add('light stone', polygon((92, 116), (0, 128), (0, 196), (92, 184)))
for s in (-1, 1):
    master.add('green', ribbon([(s * 90, 0), (s * 150, 40), (s * 158, 112)], [92, 70, 56]))
    master.add('skin', ellipse(s * 158, 126, 30))
master.add('white', grow(polygon((150, 150), (96, 236), (98, 237)), 10))
shoulders(master, 'green')
cap(master, 'white', 'navy')
picture.place(master, X, Y - 50, .96, 0)

pigeon = Drawing()
pigeon.add('pigeon', polygon((-60, -22), (-140, -44), (-140, 44), (-60, 22)))
pigeon.add('pigeon', petal(-92, 0, 180, 100, 0, .62))
pigeon.add('light pigeon', petal(50, -34, 130, 44, 174, .4), petal(50, 34, 130, 44, 186, .4))
pigeon.add('green', ellipse(66, 0, 34, 38))
pigeon.add('dark brass', grow(polygon((116, -8), (136, 0), (116, 8)), 9))
pigeon.add('pigeon', ellipse(98, 0, 30, 28))
for x, y, angle, size in ((130, 120, 40, .95), (1480, 110, 150, .95), (110, 1080, -30, .95), (1470, 1090, 200, 1), (1190, 70, 120, .85), (420, 1140, -70, .85), (330, 70, 60, .8)):
    picture.place(pigeon, x, y, size, angle)
