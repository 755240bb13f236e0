from draw import *

picture = Drawing('The First Strawberry', {
    'sky': '#BFE8E0', 'sun': '#FFF0B8', 'field': '#7CC48D', 'bed': '#3E9A78', 'straw': '#FFC94F', 'leaf': '#2E7D5B', 'light leaf': '#93CF5C',
    'stalk': '#5E8C3C', 'red': '#E8384F', 'dark red': '#B41F45', 'shine': '#FF7F7C', 'flesh': '#FFB9AE', 'white': '#FFFAEF', 'mouse': '#8F7FA8', 'ink': '#382A52'})

picture.add('sun', ellipse(770, 560, 520))
picture.add('field', ground((-100, 930), (300, 880), (800, 940), (1300, 890), (1700, 930)))
picture.add('bed', ground((-100, 1060), (400, 1030), (900, 1070), (1350, 1030), (1700, 1060)))


# it hangs from a plant much larger than the picture
picture.add('stalk', ribbon([(330, -60), (560, 60), (800, 260)], [44, 40, 46]))
picture.add_leaf('leaf', 'light leaf', 480, -16, 460, 290, 140, .55)

berry = turn(blob((780, 250), (980, 236), (1130, 340), (1150, 520), (1050, 760), (900, 930), (790, 985), (680, 930), (530, 760), (430, 520), (450, 340), (590, 236)), 5, 790, 600)
bite = join(ellipse(1160, 590, 92), ellipse(1105, 725, 100), ellipse(1010, 850, 92))
picture.add('dark red', berry - bite)
picture.add('red', (berry & move(berry, 76, -34)) - bite)
picture.add('flesh', berry & grow(bite, 44) - bite)
picture.add('shine', ellipse(1104, 392, 25, 58, -22))
for x, y in [(640, 500), (960, 530), (570, 660), (740, 680), (880, 690), (680, 830), (820, 850)]:
    picture.add('straw', petal(x, y - 30, 66, 44, 90 + (790 - x) * .08, .64))
for angle, length in [(0, 340), (44, 300)]:
    sepal = Drawing()
    sepal.add_leaf('leaf', 'light leaf', 0, 0, length, 128, angle, .5)
    picture.place(sepal, 800, 256)
    picture.place(sepal, 800, 256, flip=True)
picture.add('light leaf', leaf(800, 236, 270, 150, 90, .5))
picture.add('stalk', ellipse(800, 254, 40, 30))

# who was it?
mouse = Drawing()
mouse.add('flesh', ribbon([(50, -76), (150, -72), (200, -136), (260, -156)], [30, 26, 24, 20]), ellipse(258, -155, 12))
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
