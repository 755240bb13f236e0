from draw import *

picture = Drawing('Harbour, Everyone Home', {
    'high sky': '#5B5AA6', 'sky': '#A277BD', 'low sky': '#F193A0', 'glow': '#FFC794', 'sun': '#FF8A5C', 'hill': '#5E4385', 'tree': '#2F6B70', 'light tree': '#62A87C',
    'cream': '#FFE9D2', 'rose': '#E8788A', 'yellow': '#F6B04E', 'teal': '#3C9AA3', 'blue': '#4377BE', 'brick': '#C94F4B', 'roof': '#8E3152', 'wine': '#632548', 'slate': '#3F4486', 'light': '#FFD84A',
    'stone': '#B58FA8', 'dark stone': '#7C5F8C', 'sea': '#2D6C96', 'light sea': '#6CA9CE', 'deep sea': '#1F4A77', 'ink': '#231F4A'}, 'Legendary')


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


picture.add('sky', ground((-100, 110), (400, 80), (900, 130), (1300, 80), (1700, 110)))
picture.add('low sky', ground((-100, 230), (400, 210), (900, 260), (1300, 210), (1700, 240)))
picture.add('glow', ellipse(1330, 560, 330))
picture.add('sun', ellipse(1330, 560, 190))
picture.add('cream', cloud(1130, 130, 230), cloud(140, 90, 190), *(star(x, y, 22) for x, y in [(330, 50), (760, 60), (900, 130), (1440, 60), (1550, 150), (1240, 50), (640, 110), (1010, 40), (30, 40)]))
picture.add('light sea', rectangle(1000, 590, 700, 200))
for x, y, w in [(1330, 615, 260), (1290, 660, 190), (1500, 668, 120)]:
    picture.add('sun', rectangle(x - w / 2, y, w, 26, 13))
picture.add('hill', blob((-200, 900), (-100, 380), (160, 230), (460, 160), (740, 230), (950, 420), (1120, 600), (1240, 900)))

# the church keeps the time
picture.add('cream', rectangle(440, 130, 96, 240))
picture.add('roof', polygon((424, 134), (488, 14), (552, 134)))
picture.add('light', ellipse(488, 184, 32))
picture.add('ink', rectangle(466, 240, 44, 60, 20))

for x, y, r in [(245, 200, 44), (390, 170, 48), (590, 170, 46), (680, 230, 42), (60, 330, 66), (170, 290, 56), (330, 250, 56), (640, 240, 60), (740, 300, 62), (850, 370, 58), (950, 450, 56), (1040, 540, 52)]:
    picture.add_halves('light tree', 'tree', petal(x, y + 90, r * 2.7, r * 1.5, -90, .42), x, 0)


def house(x, base, width, height, wall, roof, kind, rows, light, door=''):
    top, middle = base - height, x + width / 2
    picture.add(roof if kind != 'flat' else 'slate', rectangle(x + width * .7, top - 84, 30, 84))
    picture.add(wall, rectangle(x, top, width, height))
    lid = {'gable': polygon((x - 10, top + 8), (middle, top - 70), (x + width + 10, top + 8)), 'hip': polygon((x - 10, top + 8), (x + 22, top - 48), (x + width - 22, top - 48), (x + width + 10, top + 8)),
           'flat': rectangle(x - 8, top - 18, width + 16, 30, 6)}[kind]
    picture.add(roof, lid)
    if kind == 'hip':
        picture.add({'brick': 'roof', 'roof': 'wine', 'slate': 'ink'}[roof], lid & rectangle(x - 20, top - 20, width + 40, 40))
    if kind == 'gable':
        picture.add({'brick': 'roof', 'roof': 'wine', 'slate': 'ink'}[roof], lid & rectangle(middle, 0, width, 900))
    columns = round(width / 66)
    for row in range(rows):
        for column in range(columns):
            cx, y = x + width * (column + .5) / columns, top + 24 + 76 * row
            if door and row == rows - 1 and column == columns // 2:
                picture.add(door, rectangle(cx - 23, y, 46, 100) | ellipse(cx, y, 23))
                continue
            lit = light[(row * columns + column) % len(light)]
            picture.add({'y': 'light', 'd': 'ink', 's': 'sun'}[lit], rectangle(cx - 19, y, 38, 44, 4))


for x, base, width, wall, roof, kind, light in [
        (180, 470, 130, 'yellow', 'brick', 'hip', 'yd'), (310, 450, 120, 'cream', 'roof', 'gable', 'yy'), (560, 450, 130, 'rose', 'slate', 'hip', 'yd'), (690, 480, 120, 'cream', 'brick', 'gable', 'dy'),
        (-20, 500, 140, 'teal', 'roof', 'gable', 'yd')]:
    house(x, base, width, 130, wall, roof, kind, 1, light)
picture.add_halves('light tree', 'tree', petal(150, 500, 190, 96, -90, .42), 150, 0)
for x, base, width, wall, roof, kind, light in [
        (60, 600, 150, 'rose', 'slate', 'hip', 'yyd'), (-70, 610, 130, 'cream', 'brick', 'hip', 'dy'), (250, 590, 140, 'blue', 'brick', 'gable', 'yd'), (390, 580, 150, 'cream', 'roof', 'hip', 'dyy'),
        (545, 590, 130, 'yellow', 'slate', 'gable', 'yy'), (680, 600, 140, 'teal', 'roof', 'hip', 'yd'), (850, 620, 130, 'rose', 'brick', 'gable', 'yy')]:
    house(x, base, width, 150, wall, roof, kind, 1, light)
for x, y, size in [(230, 640, 170), (835, 650, 190), (1010, 660, 180)]:
    picture.add_halves('light tree', 'tree', petal(x, y, size, size * .5, -90, .42), x, 0)
for x, width, height, wall, roof, kind, light, door in [
        (-40, 170, 176, 'yellow', 'roof', 'gable', 'ydyyy', 'brick'), (130, 140, 160, 'teal', 'slate', 'hip', 'yyd', 'cream'), (270, 190, 186, 'cream', 'brick', 'gable', 'yydyy', 'blue'),
        (460, 140, 160, 'brick', 'roof', 'flat', 'yd', 'teal'), (600, 200, 180, 'rose', 'slate', 'hip', 'dyyyy', 'cream'), (800, 140, 168, 'blue', 'roof', 'gable', 'yy', 'yellow'),
        (940, 190, 160, 'cream', 'brick', 'hip', 'yydy', 'roof')]:
    house(x, 760, width, height, wall, roof, kind, 2, light, door)

# the quay, the mole and its light
picture.add('stone', rectangle(-10, 756, 1200, 50), polygon((1100, 756), (1620, 720), (1620, 806), (1100, 806)))
picture.add('dark stone', rectangle(-10, 800, 1640, 44))
for k in range(16):
    picture.add('dark stone', rectangle(k * 104 - 20, 774, 52, 35), rectangle(k * 104 + 32, 808, 52, 36))
    picture.add('hill', rectangle(k * 104 - 20, 808, 52, 36))
tower = polygon((1422, 740), (1440, 440), (1520, 440), (1538, 740))
picture.add('cream', tower)
picture.add('brick', tower & rectangle(1400, 500, 200, 60), tower & rectangle(1400, 620, 200, 60))
picture.add('slate', rectangle(1424, 424, 112, 26, 6), polygon((1436, 370), (1480, 316), (1524, 370)))
picture.add('light', rectangle(1448, 368, 64, 58))
picture.add('ink', rectangle(1462, 690, 38, 56, 18))

for x in (130, 600, 1164):
    picture.add('ink', rectangle(x - 9, 650, 18, 116))
    picture.add('sun', ellipse(x, 640, 27))
for x, y, colour in [(1222, 734, 'blue'), (1270, 732, 'yellow'), (1246, 694, 'brick')]:
    picture.add(colour, rectangle(x - 23, y - 16, 46, 42, 5))
cat = Drawing()
cat.add('ink', stroke([(30, -8), (62, -14), (66, -52)], 18), blob((-30, 0), (-26, -44), (0, -60), (28, -40), (34, 0)), ellipse(-10, -74, 25), polygon((-34, -76), (-32, -112), (-8, -94)), polygon((14, -76), (12, -112), (-12, -94)))
picture.place(cat, 1352, 742, 1.1)

picture.add('sea', rectangle(0, 842, 1600, 400))
picture.add('deep sea', ground((-100, 1010), (300, 1040), (800, 1000), (1300, 1050), (1700, 1010)))
for x, y, w, colour in [(310, 866, 110, 'light'), (640, 870, 100, 'rose'), (966, 866, 110, 'light'), (1290, 868, 110, 'sun'), (1580, 870, 90, 'light'), (20, 866, 80, 'light'),
                        (150, 1000, 200, 'light sea'), (476, 1000, 190, 'light sea'), (800, 1000, 200, 'light sea'), (1130, 1000, 190, 'light sea'), (1450, 1000, 200, 'light sea'),
                        (150, 1180, 130, 'sea'), (476, 1180, 130, 'sea'), (800, 1180, 130, 'sea'), (1130, 1180, 130, 'sea'), (1450, 1180, 130, 'sea')]:
    picture.add(colour, rectangle(x - w / 2, y - 13, w, 26, 13))


def hull(boat, colour, stripe, length):
    side = blob((-length, -34), (0, -26), (length, -40), (length * .72, 46), (0, 60), (-length * .7, 48))
    boat.add(colour, side)
    boat.add('ink', side & ground((-300, 32), (0, 38), (300, 26)))
    boat.add(stripe if stripe != 'light' else 'cream', *(ellipse(k * length, 13, 15.5) for k in (-.42, 0, .42)))
    boat.add(stripe, ribbon([(-length - 6, -36), (0, -22), (length + 6, -42)], [28, 28, 28]))


def trawler(x, y, size, colour, stripe, cabin, roof, flip=False):
    boat = Drawing()
    boat.add(stripe, rectangle(-64, -176, 40, 60, 6))
    boat.add(roof, rectangle(-68, -196, 48, 30, 6))
    boat.add(cabin, rectangle(-86, -116, 150, 110, 8))
    boat.add(roof, rectangle(-102, -134, 182, 30, 10))
    boat.add('light', rectangle(-66, -92, 46, 44, 6), rectangle(0, -92, 46, 44, 6))
    boat.add('yellow' if colour != 'yellow' else 'brick', ellipse(104, -52, 27))
    hull(boat, colour, stripe, 156)
    picture.place(boat, x, y, size, 0, flip)


def sailer(x, y, size, colour, stripe, sail, flip=False, height=250):
    """Tucked in for the night."""
    boat = Drawing()
    boat.add('ink', rectangle(-11, -height, 22, height))
    boat.add('light', polygon((11, 4 - height), (84, 32 - height), (11, 60 - height)))
    cover = blob((-14, -34), (-8, -78), (40, -98), (96, -92), (134, -66), (140, -34))
    boat.add(sail, cover)
    boat.add(stripe if stripe != sail else colour, cover & rectangle(40, -140, 46, 120))
    boat.add('wine', rectangle(-18, -56, 166, 26, 10))
    hull(boat, colour, stripe, 152)
    picture.place(boat, x, y, size, 0, flip)


trawler(150, 930, .8, 'teal', 'yellow', 'cream', 'brick')
sailer(476, 930, .82, 'brick', 'cream', 'yellow', True, 200)
trawler(800, 930, .8, 'blue', 'cream', 'rose', 'slate', True)
sailer(1130, 930, .82, 'yellow', 'blue', 'cream', False, 200)
trawler(1450, 930, .8, 'rose', 'cream', 'teal', 'roof', True)
trawler(-20, 1116, 1, 'brick', 'cream', 'yellow', 'roof')
sailer(312, 1112, 1, 'cream', 'brick', 'rose')
sailer(640, 1112, 1, 'teal', 'cream', 'brick', True)
sailer(966, 1112, 1, 'rose', 'yellow', 'cream')
sailer(1292, 1112, 1, 'blue', 'rose', 'yellow', True)
trawler(1612, 1116, 1, 'yellow', 'brick', 'cream', 'blue')
