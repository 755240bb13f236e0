from draw import *

picture = Drawing('Hedgehog Looking for Its Apple', {
    'night': '#1C3A4A', 'trunk': '#16283A', 'wood': '#2A5560', 'halo': '#4C8474', 'glow': '#B9B866', 'light': '#FFE27A', 'flame': '#FFF8DC', 'ground': '#6E6B3A', 'dark ground': '#4A4A33',
    'spine': '#8A5138', 'dark spine': '#5B3231', 'light spine': '#C98550', 'rust': '#A9683F', 'face': '#F7D3A6', 'ear': '#E49E78', 'ink': '#2B1A2B', 'red': '#E3363C', 'dark red': '#A92140', 'leaf': '#7CBF56', 'orange': '#F28C38'})


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


for x, width in [(60, 130), (330, 90), (620, 110), (920, 80), (1540, 150)]:
    picture.add('wood', polygon((x - width / 2, 1000), (x - width * .36, -10), (x + width * .36, -10), (x + width / 2, 1000)))
picture.add('halo', ellipse(1270, 720, 430))
picture.add('glow', ellipse(1270, 720, 300))
picture.add('light', ellipse(1270, 720, 180))
for x, width in [(205, 120), (1440, 90)]:
    picture.add('trunk', polygon((x - width * .6, 1000), (x - width * .36, -10), (x + width * .36, -10), (x + width * .6, 1000)))
picture.add('dark ground', ground((-100, 930), (300, 900), (800, 930), (1300, 900), (1700, 930)))
picture.add('ground', ellipse(1130, 1060, 620, 130))

# the lantern stands on a toadstool
lantern = Drawing()
lantern.add('ink', grow(MultiLineString([[(-40, -150), (-30, -200), (30, -200), (40, -150)]]), 10), polygon((-84, -116), (-40, -164), (40, -164), (84, -116)), rectangle(-80, 66, 160, 34, 8))
lantern.add('orange', rectangle(-66, -118, 132, 186))
lantern.add('flame', petal(0, 50, 130, 76, -90, .35))
lantern.add('ink', rectangle(-76, -120, 20, 190), rectangle(56, -120, 20, 190))
picture.add('flame', blob((1220, 870), (1320, 870), (1336, 1030), (1204, 1030)))
cap = blob((1080, 890), (1130, 820), (1270, 794), (1410, 820), (1460, 890), (1270, 916))
picture.add('red', cap)
picture.add('flame', *(cap & ellipse(x, y, rx, 18) for x, y, rx in [(1140, 868, 30), (1400, 868, 30), (1270, 880, 34)]))
picture.place(lantern, 1270, 712, .98)

# it is on his back
apple = Drawing()
whole = blob((0, -84), (60, -104), (112, -60), (112, 20), (60, 100), (0, 92), (-60, 100), (-112, 20), (-112, -60), (-60, -104))
apple.add('red', whole)
apple.add('dark red', whole - move(whole, 46, -22))
apple.add('flame', ellipse(58, -46, 19, 30, -30))
apple.add('ink', ribbon([(0, -80), (6, -120), (30, -160)], [20, 20, 22]))
apple.add_leaf('leaf', 'halo', 14, -118, 110, 56, -168)

hog = Drawing()
hog.add('ear', *(ellipse(x, 236, 50, 30) for x in (-200, -90, 120, 230)))
hog.add('face', blob((-260, 120), (-60, 40), (160, -60), (260, -50), (330, 30), (430, 92), (440, 130), (380, 170), (260, 220), (0, 250), (-220, 230)))
hog.place(apple, -90, -330, 1.15, -14)
cx, cy = -50, 90
hog.add('dark spine', blob((-330, 170), (-320, -10), (-220, -170), (-50, -240), (120, -190), (190, -80), (160, 40), (90, 150), (-60, 200)))
for ring, (rx, ry, count, length) in enumerate([(268, 236, 13, 136), (214, 186, 11, 134), (158, 136, 9, 128), (100, 84, 7, 120), (44, 34, 5, 104)]):
    for i in range(count):
        angle = 168 + (152 + ring * 4) * i / (count - 1)
        a = math.radians(angle)
        hog.add((('light spine', 'spine'), ('rust', 'dark spine'))[ring % 2][i % 2], leaf(cx + rx * math.cos(a), cy + ry * math.sin(a), length, 70, angle - 12, .4))
hog.add('ear', ellipse(196, -48, 46, 52, 20))
hog.add('face', ellipse(202, -40, 25, 30, 20))
hog.add('ink', ellipse(292, 44, 22, 28), ellipse(436, 100, 34, 30))
hog.add('flame', ellipse(300, 34, 9))
hog.add('ink', stroke([(228, -22), (262, -34), (300, -24)], 18), stroke([(330, 152), (350, 134), (376, 134)], 18))
hog.add('ear', ellipse(236, 112, 38, 27))
picture.place(hog, 560, 800, 1.12)

for x, y, length, angle, pair in [(90, 1110, 170, -20, 0), (330, 1150, 150, 16, 1), (700, 1130, 170, -8, 0), (960, 1110, 150, 24, 1), (1420, 1110, 180, -24, 0), (1180, 1150, 140, 0, 1)]:
    picture.add_leaf(*(('orange', 'spine') if pair else ('light spine', 'red')), x, y, length, 78, angle)
for x, y in [(470, 120), (720, 70), (840, 260), (1010, 130), (90, 420), (1450, 150)]:
    picture.add('light', ellipse(x, y, 18))
