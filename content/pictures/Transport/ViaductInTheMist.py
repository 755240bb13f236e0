from draw import *

picture = Drawing('Nine Arches and a Little Steam', {
    'sky': '#F6DFCE', 'sun': '#FFF8EC', 'far': '#C9C6DA', 'hill': '#94AFBB', 'stone': '#8B7F9B', 'light stone': '#B6ABC1', 'mist': '#E3EAEE', 'wood': '#6E8A8C',
    'dark': '#34505A', 'red': '#D9603F'})

picture.add('sun', ellipse(1330, 250, 130))
picture.add('far', ground((-80, 520), (200, 360), (460, 460), (760, 300), (1100, 500), (1380, 380), (1680, 480)))
picture.add('hill', ground((-80, 560), (180, 620), (500, 760), (800, 800), (1150, 740), (1400, 600), (1680, 540)))

# the line crosses the valley
picture.add('light stone', rectangle(-40, 500, 1680, 70))
wall = rectangle(-40, 560, 1680, 700)
arches = join(*(rectangle(88 + 178 * i - 66, 620, 132, 900) | ellipse(88 + 178 * i, 630, 66, 60) for i in range(9)))
picture.add('stone', wall - arches)

train = Drawing()
for i in range(4):
    x = -330 * i
    train.add('red', rectangle(x - 160, -120, 300, 100, 14))
    train.add('mist', *(rectangle(x - 130 + 66 * k, -98, 44, 40, 8) for k in range(4)))
    train.add('dark', rectangle(x - 176, -138, 332, 30, 12), ellipse(x - 100, -14, 28), ellipse(x + 80, -14, 28))
engine = Drawing()
engine.add('dark', rectangle(-60, -120, 260, 96, 40), rectangle(-120, -170, 120, 146, 14), rectangle(120, -180, 44, 80, 8), polygon((170, -40), (240, -6), (170, -6)))
engine.add('red', rectangle(-136, -190, 150, 30, 12))
engine.add('sun', rectangle(-94, -144, 62, 52, 8))
engine.add('stone', *(ellipse(x, -16, 30) for x in (-80, 10, 100)))
picture.place(train, 596, 496, .9)
picture.place(engine, 830, 496)
picture.add('sun', cloud(860, 262, 210), cloud(560, 210, 300), cloud(150, 160, 400))

picture.add('mist', blob((-100, 960), (200, 880), (460, 930), (800, 860), (1150, 930), (1420, 880), (1700, 950), (1700, 1300), (-100, 1300)))
for x, y, h, colour in ((60, 1240, 420, 'dark'), (230, 1240, 300, 'wood'), (370, 1240, 220, 'dark'), (1540, 1240, 460, 'dark'), (1370, 1240, 330, 'wood'), (1220, 1240, 230, 'dark')):
    tree = join(*(polygon((x - h * w, y - h * low), (x, y - h * (low + .42)), (x + h * w, y - h * low)) for w, low in ((.26, .08), (.21, .32), (.15, .56))))
    picture.add(colour, grow(tree, 4))
picture.add('wood', ground((-80, 1120), (300, 1150), (800, 1110), (1300, 1150), (1680, 1120)))
