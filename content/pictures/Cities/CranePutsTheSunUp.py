from draw import *

picture = Drawing('The Crane Puts the Sun Up', {
    'dawn': '#5F5A9E', 'rose': '#C9709A', 'glow': '#F9A77A', 'sun': '#FFD84F', 'light sun': '#FFEFA8', 'crane': '#E5553F', 'dark crane': '#A8363F', 'house': '#3B3A72', 'house2': '#504C8F', 'house3': '#2B2A5C', 'window': '#FFC98A', 'white': '#FFFDF5', 'black': '#221C40'})

picture.add('rose', ground((-50, 430), (500, 370), (1100, 440), (1650, 380)))
picture.add('glow', ground((-50, 720), (500, 660), (1100, 730), (1650, 670)))
for i in range(12):
    picture.add('light sun', petal(1110 + 240 * math.cos(math.radians(i * 30)), 600 + 240 * math.sin(math.radians(i * 30)), 120, 60, i * 30, .4))
picture.add('sun', ellipse(1110, 600, 220))
picture.add('glow', ellipse(1010, 660, 36, 26), ellipse(1210, 660, 36, 26))
picture.add('black', ribbon([(1020, 590), (1050, 606), (1080, 590)], [18, 20, 18]), ribbon([(1140, 590), (1170, 606), (1200, 590)], [18, 20, 18]), ellipse(1110, 680, 26, 32))

# every morning, apart from Mondays
picture.add('black', ribbon([(1110, 200), (1110, 380)], [20, 20]))
picture.add('crane', rectangle(330, 150, 90, 1100))
for y in range(260, 1200, 130):
    picture.add('dark crane', polygon((330, y), (420, y + 64), (420, y + 92), (330, y + 28)))
picture.add('crane', rectangle(60, 150, 1240, 64))
for x in range(480, 1260, 130):
    picture.add('dark crane', polygon((x, 150), (x + 64, 214), (x + 92, 214), (x + 28, 150)))
picture.add('dark crane', polygon((330, 150), (375, 20), (420, 150)), rectangle(60, 200, 150, 110, 10))
picture.add('white', rectangle(420, 214, 150, 130, 16))
picture.add('window', ellipse(496, 270, 38))
picture.add('black', blob((454, 250), (496, 222), (540, 250), (496, 246)))

for x, w, top, tone in ((-20, 190, 850, 'house'), (150, 220, 950, 'house2'), (440, 230, 880, 'house3'), (660, 210, 990, 'house2'), (860, 250, 920, 'house'), (1100, 220, 1000, 'house3'), (1310, 310, 900, 'house2')):
    picture.add(tone, rectangle(x, top, w, 400), rectangle(x + 24, top - 50, 44, 70))
    picture.add('window', *(rectangle(x + w * k - 20, top + 50, 40, 56, 6) for k in (.3, .7)), rectangle(x + w * .3 - 20, top + 150, 40, 56, 6))
