from draw import *

picture = Drawing('Hat With a Garden on It', {
    'wall': '#FBD5CB', 'sun': '#FFE3A6', 'straw': '#F6C55B', 'dark straw': '#D99A3A', 'plum': '#5B2E5D', 'ink': '#35224A', 'skin': '#F8C4A4', 'cheek': '#F08C84',
    'red': '#E0434F', 'coral': '#FF8A5C', 'pink': '#F79BB5', 'cream': '#FFF8EA', 'lawn': '#8CC665', 'hedge': '#4F9F5E', 'dark leaf': '#23705A',
    'blue': '#4C86C6', 'light blue': '#A5D4E8', 'violet': '#9470C0', 'earth': '#8A5340'})

picture.add('sun', ellipse(800, 470, 560))

# she looks up, as everybody does
picture.add('plum', blob((800, 700), (1010, 760), (1080, 950), (1060, 1130), (800, 1150), (540, 1130), (520, 950), (590, 760)))
picture.add('blue', blob((800, 1060), (1000, 1096), (1140, 1180), (1180, 1300), (420, 1300), (460, 1180), (600, 1096)))
picture.add('skin', rectangle(740, 1050, 120, 100, 40))
picture.add('cream', *(ellipse(800 + x, 1130 + y, 27) for x, y in [(-132, -14), (-70, 14), (0, 26), (70, 14), (132, -14)]))
picture.add('skin', ellipse(800, 900, 200, 186))
for side in (-1, 1):
    picture.add('cream', ellipse(800 + side * 80, 930, 42, 48))
    picture.add('ink', ellipse(800 + side * 80, 912, 25, 29))
    picture.add('cheek', ellipse(800 + side * 130, 1000, 34, 26))
picture.add('red', blob((758, 1026), (784, 1014), (800, 1022), (816, 1014), (842, 1026), (800, 1060)))

# the hill on the hat
lawn = blob((250, 720), (340, 560), (560, 450), (820, 410), (1080, 460), (1270, 570), (1350, 720))
picture.add('hedge', ellipse(520, 470, 110, 90), ellipse(640, 440, 90, 80), ellipse(1010, 440, 110, 90), ellipse(1130, 500, 110, 90))


def tree(colour, fruit, height):
    drawing = Drawing()
    drawing.add('earth', polygon((-18, -height), (18, -height), (26, 20), (-26, 20)))
    crown = ellipse(0, -height - 60, 110, 104) | ellipse(-70, -height - 10, 70, 60) | ellipse(74, -height - 6, 70, 62)
    drawing.add(colour, soften(crown, 14))
    drawing.add(fruit, *(ellipse(x, -height + y, 20) for x, y in [(-66, -26), (4, -6), (66, -30), (-30, -92), (38, -100)]))
    return drawing


def flower(colour, light, eye):
    drawing = Drawing()
    for tone in (0, 1):
        for i in range(tone, 6, 2):
            drawing.add((colour, light)[tone], petal(0, 0, 70, 62, 60 * i, .62))
    drawing.add(eye, ellipse(0, 0, 21))
    return drawing


picture.place(tree('dark leaf', 'red', 150), 440, 560, 1.05)
picture.add('lawn', lawn)

house = Drawing()
house.add('earth', rectangle(60, -300, 40, 90))
house.add('cream', polygon((-120, 0), (-120, -160), (0, -270), (120, -160), (120, 0)))
house.add('light blue', rectangle(-92, -130, 60, 66, 6), ellipse(0, -186, 26))
house.add('coral', polygon((-166, -140), (0, -300), (166, -140), (120, -124), (0, -236), (-120, -124)))
house.add('blue', rectangle(10, -112, 72, 114, 30))
picture.place(house, 800, 480)
picture.add('sun', ribbon([(846, 476), (856, 520), (800, 590), (790, 730)], [70, 74, 90, 150]))
picture.place(tree('hedge', 'pink', 110), 1170, 590, .9)

# the border
for i, (x, y, colour, light, eye, scale) in enumerate([
        (330, 664, 'pink', 'cream', 'straw', 1), (560, 560, 'violet', 'light blue', 'straw', .95), (455, 628, 'red', 'coral', 'straw', 1.1), (610, 655, 'blue', 'light blue', 'cream', 1.1),
        (960, 570, 'violet', 'pink', 'straw', .9), (1000, 655, 'coral', 'straw', 'earth', 1.15), (1140, 680, 'cream', 'pink', 'coral', 1), (1262, 664, 'red', 'pink', 'straw', 1.05)]):
    picture.place(flower(colour, light, eye), x, y, scale, (-8, 6, 0, 8)[i % 4])

brim = blob((60, 780), (300, 730), (800, 716), (1300, 730), (1540, 780), (1300, 850), (800, 872), (300, 850))
picture.add('straw', brim)
for i in range(15):
    x = 170 + i * 90
    y = 788 + 12 * (1 - ((x - 800) / 650) ** 2)
    picture.add('dark straw' if i % 2 else 'red', polygon((x - 38, y), (x, y - 34), (x + 38, y), (x, y + 34)))

# visitors
picture.add('cream', cloud(170, 420, 260), cloud(1450, 300, 250), ellipse(900, 120, 36), ellipse(960, 62, 46))
for x, y, angle, colour, light in [(250, 170, 20, 'blue', 'light blue'), (1330, 520, -24, 'coral', 'straw'), (1180, 140, 16, 'violet', 'pink'), (190, 1000, -14, 'red', 'coral'), (1400, 1010, 18, 'blue', 'light blue')]:
    butterfly = Drawing()
    for side in (-1, 1):
        butterfly.add(colour, petal(0, -8, 96, 84, -90 + side * 54, .66))
        butterfly.add(light, petal(0, 8, 72, 66, 90 - side * 50, .66))
    butterfly.add('ink', rectangle(-11, -50, 22, 104, 11))
    picture.place(butterfly, x, y, 1, angle)
