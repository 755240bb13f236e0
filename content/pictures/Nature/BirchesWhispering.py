import random

from draw import *

picture = Drawing('Birches, Whispering', {
    'sky': '#CFE3E4', 'far': '#F4D9A0', 'mid': '#EDB65C', 'near': '#D9843B', 'white': '#FFFCF3', 'shade': '#BDB3C9', 'bark': '#3A3546', 'gold': '#F7C843', 'orange': '#E8663A',
    'red': '#B23A3F', 'moss': '#6F8F5A', 'light moss': '#A8BC70'})
chance = random.Random(5)

picture.add('far', ground((-80, 330), (180, 250), (430, 320), (700, 220), (980, 300), (1260, 230), (1680, 330)))
picture.add('mid', ground((-80, 560), (200, 480), (480, 560), (800, 470), (1100, 550), (1400, 470), (1680, 540)))
picture.add('near', ground((-80, 800), (300, 740), (640, 800), (1000, 740), (1300, 790), (1680, 730)))
picture.add('moss', ground((-80, 990), (400, 950), (800, 1000), (1200, 950), (1680, 980)))
picture.add('light moss', blob((620, 1250), (700, 1100), (640, 1020), (730, 975), (800, 975), (780, 1030), (900, 1110), (980, 1250)))

for x, width, foot, lean in ((500, 70, 1010, 16), (930, 64, 1000, -14), (1240, 84, 1050, 20), (250, 120, 1110, -24), (1480, 140, 1150, -20), (700, 0, 0, 0)):
    if not width:
        continue
    spine = [(x + lean, -60), (x + lean * .2, foot * .5), (x, foot - 40), (x, foot)]
    bark = soften(ribbon(spine, [width * .86, width * .92, width, width * 1.4]), 4)
    picture.add('white', bark)
    picture.add('shade', bark & ribbon([(px + width * .36, py) for px, py in spine], [width * .4, width * .4, width * .46, width * .8]))
    y, side = chance.randint(30, 90), 1
    while y < foot - 60:
        middle = x + lean * max(0, 1 - y / foot * 1.6)
        length = width * chance.uniform(.55, .8)
        mark = leaf(middle - side * width * .56, y, length, 40, 0 if side > 0 else 180, .3)
        picture.add('bark', mark & bark)
        y, side = y + chance.randint(110, 150), -side
    picture.add('light moss', blob((x - width * 1.2, foot + 20), (x - width * .7, foot - 24), (x - width * .2, foot - 6), (x + width * .3, foot - 30), (x + width * 1.2, foot + 20)))

# twigs with leaves hang in from above, and a few are on their way
twigs = [((-20, 120), (150, 190), (360, 170)), ((1620, 90), (1420, 210), (1180, 190)), ((640, -30), (720, 110), (880, 190)), ((1620, 420), (1500, 450), (1330, 420)), ((-20, 460), (80, 480), (190, 440))]
for points in twigs:
    picture.add('bark', ribbon(points, [26, 22, 18]))
    line = smooth(points, closed=False)
    count = 7 if len(line) > 40 else 5
    for k in range(count):
        px, py = line[int((k + .7) / count * (len(line) - 1))]
        colours = (('gold', 'orange'), ('orange', 'red'), ('gold', 'red'))[k % 3]
        picture.add_leaf(*colours, px, py, 120, 74, 70 + chance.randint(-26, 40) if k % 2 else -60 + chance.randint(-30, 30))
for x, y, angle in ((620, 420, 30), (800, 640, 110), (1080, 620, 60), (390, 700, 130), (1130, 860, 20), (620, 860, 70)):
    picture.add_leaf('red', 'gold', x, y, 100, 66, angle)
for x, y, angle in ((120, 1130, -20), (420, 1110, 10), (540, 1160, -40), (1080, 1120, 14), (1230, 1160, -30), (820, 1070, 0)):
    picture.add_leaf('orange', 'gold', x, y, 110, 66, angle)
