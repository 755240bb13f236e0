from draw import *

picture = Drawing('The Baker at Four in the Morning', {
    'night': '#1B2748', 'wall': '#31477C', 'light wall': '#43609A', 'stone': '#5B6FA6', 'light': '#FFD98A', 'glow': '#FFEDBE', 'white': '#FFFDF6', 'wood': '#A85F3F',
    'crust': '#D98A42', 'bread': '#EFB567', 'red': '#D14B45', 'skin': '#F4C3B0', 'hair': '#5A3442', 'teal': '#3C8C8F'})

# bricks around the only window with light in it
for row in range(13):
    for k in range(-1, 9):
        if (k + row) % 3 == 0:
            picture.add('wall', rectangle(200 * k + 100 * (row % 2), 80 * row, 200, 80))
        elif (k + row) % 3 == 1:
            picture.add('light wall', rectangle(200 * k + 100 * (row % 2), 80 * row, 200, 80))
picture.add('night', rectangle(220, 210, 1160, 800, 20))
room = rectangle(264, 260, 1072, 660)
picture.add('light', room)
picture.add('glow', room & ellipse(800, 560, 330))


def loaf(x, y, width, height, colour, cut):
    body = rectangle(x - width / 2, y - height, width, height * 1.4, height * .6) & rectangle(x - width, y - height * 1.5, 2 * width, height * 1.5)
    picture.add(colour, body)
    for k in (-1, 0, 1):
        picture.add(cut, turn(rectangle(x + k * width * .27 - 10, y - height * .82, 20, height * .5, 9), 24, x + k * width * .27, y - height * .55))


for y, places in ((430, (350, 500, 1100, 1250)), (590, (350, 500, 1100, 1250))):
    for i, x in enumerate(places):
        loaf(x, y, 130, 84, *(('crust', 'glow') if (i + y // 160) % 2 else ('bread', 'wood')))
    picture.add('wood', rectangle(264, y, 326, 26), rectangle(1010, y, 326, 26))
for x in (340, 420, 500, 1100, 1180, 1260):       # long ones, upright in the basket
    picture.add('crust' if x % 200 in (20, 100) else 'bread', rectangle(x - 28, 640, 56, 200, 28))
for x in (280, 1040):
    picture.add('wood', rectangle(x, 740, 280, 140, 14))

# he has been up since yesterday
baker = Drawing()
for s in (-1, 1):
    baker.add('white', grow(ribbon([(s * 100, -270), (s * 156, -170), (s * 110, -70)], [60, 60, 50]), 10))
baker.add('white', blob((-80, -320), (80, -320), (136, -240), (130, 0), (-130, 0), (-136, -240)))
baker.add('red', polygon((-70, -324), (70, -324), (0, -250)))
baker.add('teal', rectangle(-84, -220, 168, 230, 20))
for s in (-1, 1):
    baker.add('skin', grow(ribbon([(s * 118, -80), (s * 84, -30), (s * 50, -6)], [40, 38, 40]), 8))
baker.add('skin', ellipse(0, -400, 92, 98))
baker.add('hair', ellipse(-34, -410, 16), ellipse(34, -410, 16))
baker.add('hair', soften(join(petal(4, -368, 84, 46, 168, .5), petal(-4, -368, 84, 46, 12, .5)), 6))
baker.add('white', soften(join(rectangle(-92, -540, 184, 80, 10), ellipse(-74, -570, 62), ellipse(0, -600, 74), ellipse(74, -570, 62)), 10))
baker.add('red', rectangle(-96, -490, 192, 36, 12))
picture.place(baker, 800, 880, .85)
picture.add('bread', blob((670, 900), (690, 850), (800, 830), (910, 850), (930, 900)))
picture.add('wood', rectangle(264, 880, 1072, 50))
picture.add('night', rectangle(220, 920, 1160, 100, 10))
for k in range(7):
    picture.add('teal', rectangle(266 + 156 * k, 942, 132, 54, 10))

# awning
for k in range(10):
    colour = 'white' if k % 2 else 'red'
    left, right = 250 + 110 * k, 360 + 110 * k
    low = 200 + 120 * k, 320 + 120 * k
    picture.add(colour, polygon((left, 90), (right, 90), (low[1], 260), (low[0], 260)), ellipse((low[0] + low[1]) / 2, 260, 60, 44) & rectangle(0, 250, 1600, 100))
picture.add('night', rectangle(236, 66, 1128, 36, 10))

# light on the pavement, and the first customer
picture.add('night', rectangle(-20, 1020, 1640, 200))
picture.add('light', polygon((300, 1020), (1300, 1020), (1460, 1230), (140, 1230)))
for x, y in ((60, 1070), (1540, 1070), (70, 1150), (1420, 1060), (190, 1060), (1560, 1160)):
    picture.add('stone', ellipse(x, y, 52, 22))
dog = Drawing()
dog.add('hair', grow(ribbon([(70, -20), (120, -40), (134, -84)], [20, 16, 4]), 8))
dog.add('hair', blob((-10, -210), (44, -170), (84, -60), (80, 0), (-70, 0), (-66, -90), (-50, -170)))
dog.add('hair', blob((-70, -236), (-20, -262), (40, -236), (46, -180), (0, -150), (-60, -156), (-112, -174), (-110, -206)))
dog.add('crust', petal(20, -246, 104, 52, 76, .62))
dog.add('red', turn(rectangle(-58, -164, 104, 28, 12), -6, 0, -150))
picture.place(dog, 1130, 1176, 1, 0)
