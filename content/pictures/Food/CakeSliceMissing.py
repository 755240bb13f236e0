from draw import *

picture = Drawing('Cake With One Slice Missing', {
    'wall': '#F6C667', 'stripe': '#FBDF9E', 'cloth': '#FFF7EA', 'blue': '#7EB6D9', 'dark blue': '#3F6FA8', 'pink': '#F58CA6', 'dark pink': '#D95A83',
    'cream': '#FFDDB8', 'sponge': '#D98B4A', 'dark sponge': '#9C5433', 'red': '#D0304B', 'plate': '#58C0B5', 'dark plate': '#2C8C8C',
    'fur': '#5D5674', 'ink': '#2F2746'})

picture.add('stripe', *(rectangle(x, 0, 80, 700) for x in range(-30, WIDTH, 160)))

line = [(-30, 0), (400, 76), (800, 92), (1200, 76), (1630, 0)]
for i in range(11):
    x, sag = 73 + 146 * i, 110 - 3.4 * (i - 5) ** 2
    picture.add(('red', 'plate', 'pink', 'cloth', 'dark blue')[i % 5], polygon((x - 72, sag - 44), (x + 72, sag - 44), (x, sag + 110)) & ground(*line))
picture.add('dark sponge', ribbon(line, [22, 22]))

# the suspect, behind the table
head = blob((1300, 440), (1400, 460), (1470, 550), (1450, 680), (1300, 740), (1150, 680), (1130, 550), (1200, 460))
picture.add('fur', grow(polygon((1134, 560), (1116, 376), (1260, 456)), 14), grow(polygon((1466, 560), (1484, 376), (1340, 456)), 14))
picture.add('pink', grow(polygon((1156, 500), (1146, 424), (1212, 462)), 4), grow(polygon((1444, 500), (1454, 424), (1388, 462)), 4))
picture.add('fur', head)
for x in (1230, 1370):
    picture.add('cloth', ellipse(x, 570, 44, 46))
    picture.add('ink', ellipse(x + 20, 560, 21, 28))
picture.add('cream', blob((1300, 610), (1370, 640), (1370, 720), (1300, 740), (1230, 720), (1230, 640)))
picture.add('pink', ellipse(1300, 630, 34, 26), ellipse(1196, 650, 32, 24))
picture.add('red', ellipse(1404, 654, 28))

# cloth with a woven border
picture.add('cloth', ground((-100, 700), (800, 692), (1700, 700)))
picture.add('blue', *(rectangle(x, 1080, 60, 60) for x in range(10, WIDTH, 120)), *(rectangle(x, 1140, 60, 80) for x in range(70, WIDTH, 120)))
picture.add('dark blue', rectangle(0, 1050, WIDTH, 32))

# stand
X, TOP, HEIGHT_OF_CAKE, RX, RY = 600, 400, 380, 400, 112
picture.add('dark plate', polygon((540, 900), (660, 900), (720, 1060), (480, 1060)) | ellipse(600, 1060, 150, 44))
picture.add('dark plate', ellipse(X, 850, 510, 140))
picture.add('plate', ellipse(X, 822, 510, 140))

# cake
def down(shape, by):
    return move(shape, 0, by)


def rim(angle, reach=1, y=TOP):
    return X + RX * reach * math.cos(math.radians(angle)), y + RY * reach * math.sin(math.radians(angle))


top = ellipse(X, TOP, RX, RY)
side = top | rectangle(X - RX, TOP, 2 * RX, HEIGHT_OF_CAKE) | down(top, HEIGHT_OF_CAKE)
picture.add('dark pink', side)
picture.add('pink', side & rectangle(0, 0, 470, 1200))
picture.add('cream', top)
for i, length in enumerate([90, 150, 70, 120, 170, 80, 140, 100, 160, 80, 120]):
    x = X - RX + 36 + i * 73
    edge = TOP + RY * math.sqrt(max(0, 1 - ((x - X) / RX) ** 2))
    picture.add('cream', rectangle(x - 38, edge - 60, 76, length + 60, 38) & side)
start, end = 48, 114
wedge = polygon((X, TOP), *(rim(angle) for angle in range(start, end + 1, 2)))
hole = join(wedge, down(wedge, HEIGHT_OF_CAKE), polygon(rim(start), rim(end), rim(end, 1, TOP + 380), rim(start, 1, TOP + 380)))
picture.add('plate', hole)
for angle, bands in [(start, ('cream', 'sponge', 'red', 'sponge', 'cream', 'sponge')), (end, ('cream', 'dark sponge', 'red', 'dark sponge', 'cream', 'dark sponge'))]:
    y = 0
    for colour, height in zip(bands, (42, 90, 32, 90, 36, 90)):
        (ax, ay), (bx, by) = (X, TOP + y), rim(angle, 1, TOP + y)
        picture.add(colour, polygon((ax, ay), (bx, by), (bx, by + height), (ax, ay + height)))
        y += height
for angle in (270, 222, 318, 176, 4, 134):
    x, y = rim(angle, .74)
    picture.add('red', ellipse(x, y - 26, 46))
    picture.add('pink', ellipse(x - 14, y - 42, 14))

# evidence
def paw(x, y, size, angle):
    print_ = Drawing()
    print_.add('dark pink', blob((0, -20), (44, 14), (30, 46), (0, 38), (-30, 46), (-44, 14)))
    print_.add('dark pink', *(ellipse(dx, dy, 18, 22, dx * .5) for dx, dy in ((-58, -22), (-22, -58), (22, -58), (58, -22))))
    picture.place(print_, x, y, size, angle)


for x, y, angle in [(950, 990, 75), (1110, 970, 60), (1180, 862, 36), (1316, 880, 20), (1300, 762, 0)]:
    paw(x, y, .82, angle)
for colour, size in [('dark plate', 1), ('plate', .8)]:
    picture.add(colour, ellipse(1490, 960, 150 * size, 62 * size))
