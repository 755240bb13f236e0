from shapely.geometry import LineString

from draw import *

picture = Drawing('Night Train, Everybody Asleep but One', {
    'night': '#171C4E', 'body': '#2C3E7A', 'trim': '#5568A8', 'inside': '#3F3464', 'frame': '#8C97C9', 'pillow': '#D5DBF0', 'skin': '#C99A94', 'dark skin': '#9A6A66',
    'hair': '#33202E', 'rose': '#A0567F', 'teal': '#3C7F92', 'violet': '#7A63A8', 'lamp': '#FFD27A', 'light': '#FFF0C4', 'coral': '#E8694F'})

picture.add('pillow', ellipse(1330, 60, 74), star(200, 60, 34, 4, .5), star(560, 84, 30, 4, .5), star(940, 50, 34, 4, .5))
picture.add('body', rectangle(-60, 150, 1720, 860, 40))
picture.add('trim', rectangle(-60, 130, 1720, 56), rectangle(-60, 560, 1720, 40), rectangle(-60, 976, 1720, 56))
for x in (150, 430, 1170, 1450):
    picture.add('trim', ellipse(x, 1080, 104))
    picture.add('body', ellipse(x, 1080, 56))
picture.add('frame', rectangle(-60, 1160, 1720, 60))

W, H = 300, 270
pane = rectangle(-W / 2, -H / 2, W, H, 36)


def cut(window, colour, *shapes):
    window.add(colour, *(shape & pane for shape in shapes))


def sleeper(skin, hair, blanket, stripe, bun=False):
    window = Drawing()
    window.add('inside', pane)
    cut(window, 'pillow', blob((-150, 30), (-90, -10), (20, 0), (40, 70), (-20, 120), (-150, 120)))
    if bun:
        cut(window, hair, ellipse(-92, -56, 38))
    cut(window, hair, ellipse(-48, 14, 86, 78))
    cut(window, skin, ellipse(-36, 38, 70, 60))
    for x in (-68, -4):
        cut(window, 'hair', LineString([(x - 20, 26), (x - 10, 26 + 9), (x, 26 + 12), (x + 10, 26 + 9), (x + 20, 26)]).buffer(8))
    cover = blob((-140, 100), (-40, 84), (50, 60), (110, -10), (180, 0), (180, 200), (-140, 200))
    cut(window, blanket, cover)
    cut(window, stripe, *(cover & polygon((x, -60), (x + 38, -60), (x + 8, 200), (x - 30, 200)) for x in (64,)))
    return window


def curtains(colour, fold):
    window = Drawing()
    window.add(colour, pane)
    cut(window, fold, *(rectangle(x, -200, 60, 400) for x in (-90, 30)))
    return window


awake = Drawing()
awake.add('lamp', pane)
cut(awake, 'light', ellipse(60, -110, 120))
cut(awake, 'coral', blob((-120, 180), (-100, 60), (0, 28), (100, 60), (120, 180)))
cut(awake, 'hair', ellipse(0, -36, 82, 84), ellipse(-92, 24, 34, 40), ellipse(92, 24, 34, 40))
cut(awake, 'skin', ellipse(0, -14, 62, 64))
cut(awake, 'hair', ellipse(-26, -10, 15, 17), ellipse(26, -10, 15, 17))
cut(awake, 'teal', polygon((0, 66), (-100, 44), (-92, 126), (0, 146)))
cut(awake, 'light', polygon((0, 66), (100, 44), (92, 126), (0, 146)))

dog = Drawing()
dog.add('inside', pane)
cut(dog, 'violet', blob((-150, 100), (0, 78), (150, 100), (150, 200), (-150, 200)))
cut(dog, 'frame', blob((-40, 104), (-10, 10), (70, 0), (116, 60), (104, 116)))
cut(dog, 'frame', ellipse(-44, 66, 66, 52))
cut(dog, 'hair', petal(-30, 26, 84, 48, 100, .6), ellipse(-104, 66, 19, 16))

rows = [[sleeper('skin', 'hair', 'teal', 'violet'), curtains('rose', 'violet'), sleeper('dark skin', 'hair', 'violet', 'rose', True), sleeper('skin', 'rose', 'trim', 'teal')],
        [dog, sleeper('dark skin', 'pillow', 'rose', 'violet'), awake, curtains('teal', 'trim')]]
for row, y in zip(rows, (372, 788)):
    for window, x in zip(row, (200, 600, 1000, 1400)):
        picture.add('frame', move(grow(stretch(pane, 1.08, 1.08, 0, 0), 20), x, y))
        picture.place(window, x, y, 1.08)
