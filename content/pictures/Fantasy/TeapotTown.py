from draw import *

picture = Drawing('Teapot Town', {
    'sky': '#FFD9A0', 'high sky': '#FFBE91', 'steam': '#FFE9D0', 'lemon': '#FFE25E', 'peel': '#F9B52E', 'far hill': '#D6B06B', 'hill': '#A9B860', 'near hill': '#7A9E54', 'bush': '#3F7D57', 'mint leaf': '#5DB592', 'tea': '#B5622F', 'light tea': '#D98B45',
    'white': '#FFFCF3', 'red': '#D8484C', 'dark red': '#9E2F45', 'blue': '#3F6CB4', 'pale blue': '#A9D3E8', 'teal': '#2C9490', 'mint': '#9ED9C2', 'pink': '#F49BA9', 'plum': '#7B4A86', 'lilac': '#C3A0D6', 'ink': '#3B2748'}, 'Legendary')

picture.add('high sky', CANVAS - ground((-100, 110), (400, 170), (900, 90), (1700, 160)))
# the sun is a slice of lemon
picture.add('peel', ellipse(935, 160, 170))
picture.add('white', ellipse(935, 160, 146))
spokes = join(*(turn(rectangle(735, 150, 400, 20), 45 * i + 12, 935, 160) for i in range(4)))
picture.add('lemon', grow(grow(ellipse(935, 160, 128) - spokes, -8), 8))


def pot(wall, trim, roof, pattern='dots', tall=False, light='lemon'):
    """A house: its lid is the roof, steam leaves by the spout. (0, 0) is the middle of its foot."""
    drawing = Drawing()
    top, wide = (-320, 142) if tall else (-250, 170)
    handle = ellipse(-wide, top / 2 - 16, 96, 100)
    drawing.add(trim, handle - grow(handle, -56))
    drawing.add(trim, ribbon([(wide - 80, -120), (wide + 40, -130), (wide + 66, top + 40), (wide + 104, top - 10)], [90, 76, 56, 60]))
    body = blob((0, top), (wide * .72, top + 20), (wide, top * .62), (wide * .96, top * .28), (wide * .6, 20), (-wide * .6, 20), (-wide * .96, top * .28), (-wide, top * .62), (-wide * .72, top + 20))
    drawing.add(wall, body)
    if pattern == 'dots':
        drawing.add(trim, body & rectangle(-300, top + 44, 600, 70))
        drawing.add('white', *(ellipse(x, top + 79, 25) for x in (-100, -34, 34, 100)))
    if pattern == 'stripes':
        drawing.add(trim, *(body & rectangle(x - 30, top - 20, 60, 400) for x in (-118, 0, 118)))
    if pattern == 'waves':
        drawing.add(trim, *(body & ellipse(x, top + 40, wide * .25, 70) for x in (-wide * .75, -wide * .25, wide * .25, wide * .75)))
    # lid, in tiles
    lid = ellipse(0, top + 10, wide * .8, 138) & rectangle(-300, top - 200, 600, 210)
    drawing.add(roof, ellipse(0, top - 140, 34))
    drawing.add(trim, lid)
    tile = wide * .32
    drawing.add(roof, *(lid & rectangle((k - .5) * tile, top - 66, tile, 100) for k in (-2, 0, 2)))
    drawing.add(roof, *(lid & rectangle((k - .5) * tile, top - 200, tile, 134) for k in (-1, 1)))
    drawing.add('white', rectangle(-wide * .86, top - 12, wide * 1.72, 52, 26))
    # door and windows
    drawing.add(roof, rectangle(-36, -90, 72, 130) | ellipse(0, -90, 36))
    drawing.add(light, *(ellipse(x, -92, 30) for x in (-86, 86)))
    if tall:
        drawing.add(light, ellipse(0, -176, 30))
    return drawing


def puff(x, y, size):
    picture.add('steam', join(*(ellipse(x + dx * size, y + dy * size, r * size) for dx, dy, r in [(0, 0, 30), (26, -44, 40), (-4, -104, 50), (46, -150, 36)])))


def bush(x, y, size):
    picture.add_halves('bush', 'mint leaf', petal(x, y, 130 * size, 100 * size, -90, .5), x, y)


def flowers(*places):
    for i, (x, y) in enumerate(places):
        picture.add(('white', 'red', 'lemon', 'pink')[i % 4], ellipse(x, y, 20))


def hill(colour, base):
    picture.add(colour, ground((-100, base + 10), (400, base - 16), (800, base + 8), (1200, base - 16), (1700, base + 10)))


for x, y, size in [(276, 224, .8), (566, 184, .8), (1256, 186, .8)]:
    puff(x, y, size)
picture.add('far hill', ground((-100, 390), (400, 340), (900, 390), (1300, 340), (1700, 390)))
for x, flip, *look in [(110, False, 'red', 'peel', 'dark red', 'dots'), (420, False, 'mint', 'teal', 'plum', 'waves', True), (770, True, 'lilac', 'plum', 'blue', 'stripes'),
                       (1100, False, 'pale blue', 'blue', 'red', 'stripes', True), (1450, True, 'pink', 'red', 'teal', 'waves')]:
    picture.place(pot(*look), x, 440, .64, 0, flip)
hill('hill', 440)
for x in (268, 600, 940, 1270):
    bush(x, 470, .8)
flowers((36, 476), (92, 506), (372, 466), (424, 498), (908, 486), (1268, 490), (1300, 540), (890, 540), (1412, 466), (560, 520))
for x, flip, *look in [(250, False, 'blue', 'pale blue', 'dark red', 'dots'), (710, True, 'pink', 'dark red', 'teal', 'waves', True), (1130, False, 'teal', 'mint', 'dark red', 'stripes'), (1540, True, 'lemon', 'peel', 'blue', 'dots', True, 'white')]:
    picture.place(pot(*look), x, 705, .8, 0, flip)
hill('near hill', 705)
for x in (20, 480, 920, 1340):
    bush(x, 740, .95)
flowers((300, 722), (330, 772), (676, 738), (736, 750), (1086, 724), (1132, 764), (226, 922), (276, 946), (1150, 926), (1200, 952), (1010, 728), (1540, 770))
for x, flip, *look in [(40, False, 'lilac', 'plum', 'teal', 'waves', True), (480, True, 'mint', 'teal', 'red', 'dots'), (930, False, 'red', 'dark red', 'blue', 'waves'), (1390, False, 'pale blue', 'blue', 'plum', 'stripes', True)]:
    picture.place(pot(*look), x, 985, .96, 0, flip)

# a quay of sugar, and tea
hill('far hill', 985)
for i in range(28):
    for k in (0, 1):
        picture.add('lilac' if (i + k) % 2 else 'steam', rectangle(58 * i - 6, 1004 + 40 * k, 58, 40))
picture.add('tea', rectangle(0, 1084, WIDTH, 200))
for x, y, length in [(120, 1126, 190), (420, 1132, 150), (270, 1176, 180), (540, 1178, 130), (1080, 1128, 170), (1330, 1130, 160), (1200, 1176, 190), (1440, 1176, 160), (1560, 1130, 110)]:
    picture.add('light tea', rectangle(x - length / 2, y - 17, length, 34, 17))
boat = Drawing()
boat.add('white', rectangle(-56, -200, 110, 110, 12))
boat.add('ink', ellipse(-25, -154, 16, 19), ellipse(25, -154, 16, 19))
boat.add('pink', ellipse(0, -118, 20, 16))
boat.add('blue', ellipse(150, -46, 54) - ellipse(150, -46, 22))
cup = ellipse(0, -100, 150, 130) & rectangle(-200, -100, 400, 200)
boat.add('pale blue', cup)
boat.add('blue', cup & rectangle(-200, -70, 400, 40))
picture.place(boat, 740, 1150, 1)
