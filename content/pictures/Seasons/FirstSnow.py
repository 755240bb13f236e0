from shapely.geometry import LineString

from draw import *

picture = Drawing('First Snow on the Washing Line', {
    'sky': '#A9BCC8', 'light sky': '#CBD8DE', 'far hill': '#A79BB8', 'snow': '#FFFFFF', 'shade': '#E0D9EA', 'wood': '#3B4656', 'slate': '#6E8090',
    'red': '#C4504A', 'rose': '#E29A8C', 'mustard': '#E0A94A', 'teal': '#4C8A8C'})


def bar(width, *points):
    return LineString(points).buffer(width / 2)


picture.add('light sky', ground((-80, 330), (400, 280), (900, 340), (1680, 270)))
picture.add('far hill', ground((-80, 640), (260, 520), (600, 600), (1000, 500), (1400, 590), (1680, 530)))
picture.add('snow', ground((-80, 780), (300, 730), (760, 800), (1200, 730), (1680, 790)))
picture.add('snow', *(ellipse(x, y, r) for x, y, r in ((120, 120, 24), (330, 60, 20), (460, 190, 26), (640, 90, 22), (800, 230, 24), (930, 70, 26), (1120, 180, 22), (1290, 80, 24), (1440, 190, 20), (1560, 60, 24), (240, 250, 20))))
picture.add('shade', ground((-80, 900), (400, 850), (900, 900), (1680, 850)))

for x, colour in ((96, 'wood'), (1504, 'wood')):
    picture.add(colour, rectangle(x - 26, 250, 52, 830, 10))
    picture.add('snow', ellipse(x, 250, 62, 40))


def on_line(x):
    return 330 + 70 * (1 - ((x - 800) / 700) ** 2)


picture.add('wood', bar(20, *((x, on_line(x)) for x in range(100, 1501, 50))))


def hang(x, width, colour, shape, *details):
    """Clothes are drawn below (0, 0); snow lies on the line above them."""
    y = on_line(x)
    piece = Drawing()
    piece.add(colour, shape)
    for other, detail in details:
        piece.add(other, shape & detail)
    piece.add('snow', blob((-width / 2 - 16, 16), (-width / 2 + 10, -26), (-width / 5, -40), (width / 6, -30), (width / 2 - 10, -30), (width / 2 + 16, 14), (width / 4, 34), (0, 16), (-width / 4, 36)))
    picture.place(piece, x, y, 1, 5 * (800 - x) / 700)


jumper = soften(join(polygon((-100, 0), (100, 0), (112, 330), (-112, 330)), polygon((-100, 0), (-60, 130), (-150, 350), (-226, 320)), polygon((100, 0), (60, 130), (150, 350), (226, 320))), 6)
trousers = soften(join(polygon((-104, 0), (104, 0), (140, 450), (36, 450), (0, 170), (-36, 450), (-140, 450))), 4)
sock = soften(join(rectangle(-40, 0, 80, 190), grow(polygon((-10, 170), (-20, 200), (80, 214), (80, 190)), 30)), 8)
hang(290, 180, 'mustard', trousers, ('snow', rectangle(-200, 400, 400, 100)))
hang(610, 200, 'red', jumper, ('snow', rectangle(-112, 130, 224, 40)), ('rose', rectangle(-112, 170, 224, 56)), ('snow', rectangle(-112, 226, 224, 40)), ('rose', rectangle(-300, 300, 600, 60)))
hang(870, 80, 'teal', sock, ('snow', rectangle(-60, 60, 120, 44)), ('rose', rectangle(46, 100, 100, 200)))
hang(1010, 80, 'teal', sock, ('snow', rectangle(-60, 60, 120, 44)), ('rose', rectangle(46, 100, 100, 200)))
hang(1270, 280, 'rose', rectangle(-140, 0, 280, 380), *(('red' if (i + j) % 2 else 'snow', rectangle(-140 + 94 * i, 95 * j, 94, 95)) for i in range(3) for j in range(4) if (i + j) % 2))

# what is still wet
basket = polygon((560, 960), (980, 960), (930, 1150), (610, 1150))
picture.add('teal', blob((600, 980), (640, 880), (760, 850), (800, 980)))
picture.add('rose', blob((740, 980), (780, 870), (900, 880), (940, 980)))
picture.add('mustard', soften(basket, 8))
for row in range(3):
    for k in range(5):
        if (row + k) % 2:
            picture.add('wood' if row == 1 else 'slate', basket & rectangle(560 + 84 * k, 990 + 54 * row, 84, 54))
picture.add('snow', blob((530, 950), (660, 934), (770, 944), (900, 930), (1010, 950), (1000, 996), (900, 984), (770, 1000), (640, 984), (540, 996)))
