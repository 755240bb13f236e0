from draw import *

picture = Drawing('The First Strawberry', {
    'sky': '#BFE8E0', 'sun': '#FFF0B8', 'field': '#7CC48D', 'bed': '#3E9A78', 'straw': '#FFC94F', 'leaf': '#2E7D5B', 'light leaf': '#93CF5C',
    'stalk': '#5E8C3C', 'red': '#E8384F', 'dark red': '#B41F45', 'shine': '#FF7F7C', 'flesh': '#FFB9AE', 'white': '#FFFAEF', 'mouse': '#8F7FA8', 'ink': '#382A52'})

picture.add('sun', ellipse(770, 560, 520))
picture.add('white', cloud(1420, 170, 260))
picture.add('field', ground((-100, 930), (300, 880), (800, 940), (1300, 890), (1700, 930)))
picture.add('bed', ground((-100, 1060), (400, 1030), (900, 1070), (1350, 1030), (1700, 1060)))


# the stalk that carries it, from the left
picture.add('stalk', ribbon([(210, 1230), (170, 720), (320, 270), (590, 100), (800, 260)], [60, 50, 38, 34, 46]))
picture.add_leaf('light leaf', 'leaf', 300, 300, 330, 230, 186, .55)
picture.add_leaf('leaf', 'light leaf', 176, 800, 330, 230, -52, .55)

berry = turn(blob((780, 250), (980, 236), (1130, 340), (1150, 520), (1050, 760), (900, 930), (790, 985), (680, 930), (530, 760), (430, 520), (450, 340), (590, 236)), 5, 790, 600)
bite = join(ellipse(1160, 590, 92), ellipse(1105, 725, 100), ellipse(1010, 850, 92))
picture.add('dark red', berry - bite)
picture.add('red', (berry & move(berry, 76, -34)) - bite)
picture.add('flesh', berry & grow(bite, 44) - bite)
picture.add('shine', ellipse(1104, 392, 25, 58, -22))
for x, y in [(640, 500), (800, 520), (960, 530), (570, 660), (740, 680), (880, 690), (680, 830), (820, 850)]:
    picture.add('straw', petal(x, y - 30, 66, 44, 90 + (790 - x) * .08, .64))
for angle, length in [(-2, 330), (30, 300), (62, 250)]:
    sepal = Drawing()
    sepal.add_leaf('leaf', 'light leaf', 0, 0, length, 128, angle, .5)
    picture.place(sepal, 800, 256)
    picture.place(sepal, 800, 256, flip=True)
picture.add('light leaf', leaf(800, 240, 230, 110, 90, .5))
picture.add('stalk', ellipse(800, 254, 40, 30))

# who was it?
mouse = Drawing()
mouse.add('flesh', ribbon([(70, -30), (170, -20), (210, -90), (270, -110)], [30, 26, 24, 20]), ellipse(268, -110, 12))
mouse.add('mouse', blob((0, -210), (70, -150), (104, -60), (80, 6), (-80, 6), (-104, -60), (-70, -150)))
mouse.add('white', blob((-14, -140), (46, -70), (30, 6), (-60, 6), (-70, -70)))
for x in (-74, 66):
    mouse.add('mouse', ellipse(x, -330, 60))
    mouse.add('flesh', ellipse(x, -328, 36))
mouse.add('mouse', blob((0, -318), (84, -290), (122, -210), (76, -150), (-6, -136), (-86, -150), (-126, -210), (-88, -290)))
mouse.add('shine', ellipse(-78, -196, 34, 28), ellipse(72, -196, 34, 28))
mouse.add('ink', ellipse(-42, -244, 17, 22), ellipse(38, -244, 17, 22))
mouse.add('red', ellipse(-2, -200, 24, 19))
mouse.add('flesh', ellipse(-52, 4, 42, 22), ellipse(52, 4, 42, 22))
picture.place(mouse, 1290, 1090, 1.05, 4)
