from draw import *

picture = Drawing('Harbour, Everyone Home', {
    'high sky': '#5B5AA6', 'sky': '#A277BD', 'low sky': '#F193A0', 'glow': '#FFC794', 'sun': '#FF8A5C', 'hill': '#754399', 'tree': '#2F6B70', 'light tree': '#62A87C',
    'cream': '#FFE9D2', 'rose': '#E8788A', 'yellow': '#F6B04E', 'teal': '#3C9AA3', 'blue': '#4377BE', 'brick': '#C94F4B', 'roof': '#8E3152', 'slate': '#3F4486', 'light': '#FFD84A',
    'stone': '#B58FA8', 'dark stone': '#7C5F8C', 'sea': '#2D6C96', 'light sea': '#6CA9CE', 'deep sea': '#1F4A77', 'ink': '#231F4A'})


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


picture.add('sky', ground((-100, 130), (400, 100), (900, 150), (1300, 100), (1700, 130)))
picture.add('low sky', ground((-100, 270), (400, 250), (900, 300), (1300, 250), (1700, 280)))
picture.add('glow', ellipse(1190, 560, 330))
picture.add('sun', ellipse(1190, 560, 210))
picture.add('cream', cloud(1130, 150, 290), *(star(x, y, 36) for x, y in [(110, 80), (720, 70), (1420, 70)]))
picture.add('light sea', rectangle(900, 620, 800, 200))
picture.add('hill', blob((-300, 900), (-240, 300), (100, 224), (400, 200), (640, 270), (800, 400), (910, 580), (960, 900)))

# the church keeps the time
picture.add('cream', rectangle(330, 150, 140, 300))
picture.add('roof', polygon((306, 156), (400, 16), (494, 156)))
picture.add('light', ellipse(400, 226, 42))
for x, y, length in [(110, 400, 180), (240, 350, 170), (640, 400, 210), (850, 600, 220)]:
    picture.add_halves('light tree', 'tree', petal(x, y, length, length * .56, -90, .42), x, 0)


def house(x, base, width, height, wall, roof, gable, floors, door=''):
    """Somebody is in, behind every window."""
    top, middle = base - height, x + width / 2
    picture.add(wall, rectangle(x, top, width, height))
    picture.add(roof, polygon((x - 12, top + 10), (middle, top - 84), (x + width + 12, top + 10)) if gable else
                polygon((x - 12, top + 10), (x + 26, top - 62), (x + width - 26, top - 62), (x + width + 12, top + 10)))
    for k in range(2 * floors):
        left, y = x + width * (.28 if k % 2 == 0 else .72) - 29, top + 32 + k // 2 * 104
        if door and k == 3:
            picture.add(door, rectangle(left - 4, y + 6, 66, 140) | ellipse(left + 29, y + 8, 33))
        else:
            picture.add('light', rectangle(left, y, 58, 66, 6))


for x, width, wall, roof, gable in [
        (-100, 250, 'teal', 'brick', True), (150, 210, 'rose', 'slate', False), (360, 210, 'yellow', 'roof', True), (570, 190, 'blue', 'brick', False)]:
    house(x, 564, width, 194, wall, roof, gable, 1)
for x, width, height, wall, roof, gable, door in [
        (-110, 270, 220, 'yellow', 'roof', False, 'teal'), (160, 200, 240, 'cream', 'brick', True, 'blue'), (360, 210, 220, 'teal', 'slate', False, 'cream'),
        (570, 200, 240, 'rose', 'roof', True, 'slate'), (770, 200, 210, 'cream', 'brick', False, 'teal')]:
    house(x, 770, width, height, wall, roof, gable, 2, door)

# the quay, its light, and who counted them in
picture.add('stone', rectangle(-10, 766, 1640, 60))
picture.add('dark stone', rectangle(-10, 818, 1640, 60))
tower = polygon((1386, 768), (1412, 400), (1528, 400), (1554, 768))
picture.add('cream', tower)
picture.add('brick', tower & rectangle(1300, 470, 300, 80), tower & rectangle(1300, 630, 300, 80))
picture.add('light', rectangle(1424, 300, 92, 90))
picture.add('slate', rectangle(1390, 374, 160, 40, 8), polygon((1396, 310), (1470, 216), (1544, 310)))
cat = Drawing()
cat.add('ink', stroke([(26, -10), (62, -12), (72, -46)], 15), blob((-34, 0), (-32, -44), (-22, -76), (8, -76), (28, -42), (36, 0)),
        ellipse(-8, -80, 27, 25), polygon((-34, -82), (-32, -122), (-6, -100)), polygon((18, -82), (16, -122), (-10, -100)))
picture.place(cat, 1180, 772, 2)

picture.add('sea', rectangle(0, 876, 1600, 400))
picture.add('deep sea', ground((-100, 1080), (300, 1110), (800, 1070), (1300, 1120), (1700, 1080)))
for x, y, w, colour in [(536, 930, 170, 'light'), (1064, 930, 170, 'sun')]:
    picture.add(colour, rectangle(x - w / 2, y - 19, w, 38, 19))


def hull(boat, colour, stripe):
    side = blob((-156, -34), (0, -26), (156, -40), (112, 46), (0, 60), (-109, 48))
    boat.add(colour, side)
    boat.add(stripe, *(ellipse(k * 66, 18, 18) for k in (-1, 0, 1)))
    boat.add(stripe, ribbon([(-162, -36), (0, -22), (162, -42)], [30, 30, 30]))


def trawler(x, y, size, colour, stripe, cabin, roof, flip=False):
    boat = Drawing()
    boat.add('ink', rectangle(-64, -186, 46, 70, 6))
    boat.add(cabin, rectangle(-86, -116, 160, 110, 8))
    boat.add(roof, rectangle(-104, -140, 196, 34, 10))
    boat.add('light', rectangle(-56, -94, 100, 44, 8))
    hull(boat, colour, stripe)
    picture.place(boat, x, y, size, 0, flip)


def sailer(x, y, size, colour, stripe, sail):
    """Tucked in for the night."""
    boat = Drawing()
    boat.add('ink', rectangle(-13, -200, 26, 200))
    boat.add('light', polygon((13, -198), (96, -166), (13, -134)))
    boat.add(sail, blob((-14, -34), (-8, -78), (40, -98), (96, -92), (134, -66), (140, -34)))
    hull(boat, colour, stripe)
    picture.place(boat, x, y, size)


trawler(270, 1090, 1.5, 'brick', 'cream', 'teal', 'yellow')
sailer(800, 1090, 1.5, 'cream', 'blue', 'rose')
trawler(1330, 1090, 1.5, 'teal', 'yellow', 'cream', 'brick', True)
