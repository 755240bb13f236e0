import math

from draw import *

HUES = ['#D8344A', '#EE5A3C', '#F78B35', '#FBB53A', '#F4D653', '#B4CB4C', '#67B35A', '#2E9C83', '#2B9DB8', '#3C78C4', '#5757B5', '#8A4FA8', '#C14B94']

picture = Drawing('The Woman Who Names Colours', {
    'ink': '#332650', 'paper': '#FFF8EA', **{f'hue {i}': hue for i, hue in enumerate(HUES)}, 'glow': '#FFE7B5', 'skin': '#F9C7A6', 'hair': '#9A4A2C', 'cheek': '#F28F8C',
    'wood': '#C98A58', 'dark wood': '#8F5A41', 'mint': '#BFE6D3', 'sky': '#B5D9F2', 'lilac': '#CDB8EA'}, 'Legendary')
X, Y = 800, 1000

# things that lent a colour their name
things = {
    1: star(0, 0, 62, 8, .6),
    2: leaf(0, 66, 132, 84, -90),
    3: ellipse(-14, 0, 50, 34) | polygon((16, 0), (70, -38), (70, 38)),
    4: petal(0, -70, 136, 92, 90, .68),
    5: cloud(0, 10, 140),
    6: ellipse(0, 0, 54) - ellipse(34, -20, 46),
    7: join(*(petal(0, 0, 62, 54, 72 * i - 90, .64) for i in range(5))),
    8: join(ellipse(-26, -18, 32), ellipse(26, -18, 32), polygon((-54, -2), (54, -2), (0, 60))),
    9: join(ellipse(-34, 30, 32), ellipse(34, 30, 32), ribbon([(-30, 20), (-10, -30), (14, -60), (30, 20)], [18, 18, 20, 18])),
    10: polygon((-50, 44), (-56, -50), (-22, -14), (0, -58), (22, -14), (56, -50), (50, 44)),
    11: join(polygon((-30, -26), (30, -26), (0, 66)), leaf(-4, -20, 56, 30, -116), leaf(4, -20, 56, 30, -64))}

picture.add('paper', ellipse(X, Y, 985))
rings = [320, 415, 520, 640, 775, 965]
for i in range(1, 12):
    angle = -90 + (i - 6) * 16.4
    a = math.radians(angle)
    for k, (inner, outer) in enumerate(zip(rings, rings[1:])):
        sides = [(r, side * (r * .143 - 12)) for r, side in ((inner + 11, -1), (outer - 11, -1), (outer - 11, 1), (inner + 11, 1))]
        picture.add(f'hue {(i + k) % 13}', polygon(*((X + r * math.cos(a) - s * math.sin(a), Y + r * math.sin(a) + s * math.cos(a)) for r, s in sides)))
    distance, size = (868, 1) if 3 <= i <= 9 else (706, .78)
    picture.add('paper', move(turn(stretch(things[i], size, size, 0, 0), angle + 90, 0, 0), X + distance * math.cos(a), Y + distance * math.sin(a)))
    picture.add(f'hue {(i + 7) % 13}', ellipse(X + 467 * math.cos(a), Y + 467 * math.sin(a), 24))
picture.add('glow', ellipse(X, Y, 302))

picture.add('lilac', rectangle(0, 992, WIDTH, 200))

# she has a brush behind her ear, and the right word on the tip of her tongue
picture.add('wood', ribbon([(690, 620), (800, 700), (930, 790)], [20, 22, 24]))
picture.add('hue 8', petal(700, 628, 84, 50, 216, .4))
picture.add('hair', ellipse(800, 690, 62), blob((800, 716), (920, 760), (946, 880), (900, 960), (700, 960), (654, 880), (680, 760)))
body = blob((800, 930), (890, 960), (950, 1100), (980, 1260), (620, 1260), (650, 1100), (710, 960))
picture.add('hue 7', body)
picture.add('mint', body & rectangle(700, 1010, 200, 200, 20))
picture.add('skin', ellipse(800, 850, 116, 112))
picture.add('hair', blob((686, 860), (690, 770), (800, 726), (910, 770), (914, 860), (870, 800), (760, 776)))
picture.add('ink', ellipse(762, 858, 15, 21), ellipse(838, 858, 15, 21), ellipse(800, 906, 24, 20))
picture.add('cheek', ellipse(728, 896, 21), ellipse(872, 896, 21))
for side in (-1, 1):
    picture.add('hue 7', ribbon([(800 + side * 100, 1000), (800 + side * 186, 1010), (800 + side * 226, 900)], [62, 58, 46]), ellipse(800 + side * 98, 1000, 30))
    picture.add('skin', ellipse(800 + side * 230, 884, 32))
picture.add('paper', turn(rectangle(520, 740, 100, 140, 10), -12, 570, 810))
picture.add('hue 3', turn(rectangle(536, 756, 68, 70, 6), -12, 570, 810))
picture.add('paper', turn(rectangle(980, 740, 100, 140, 10), 12, 1030, 810))
picture.add('hue 12', turn(rectangle(996, 756, 68, 70, 6), 12, 1030, 810))

# the desk, with a jar for every one of them
picture.add('wood', rectangle(0, 1130, WIDTH, 100))
for i in range(14):
    if i in (6, 7):
        continue
    x, hue = 40 + i * 117, (i if i < 6 else i - 1) % 13
    picture.add('sky', rectangle(x - 46, 1010, 92, 150, 18))
    picture.add(f'hue {hue}', rectangle(x - 46, 1056, 92, 104, 18))
    picture.add('paper', rectangle(x - 26, 1088, 52, 44, 6))
    picture.add('dark wood', rectangle(x - 52, 992, 104, 34, 10))
picture.add('dark wood', rectangle(0, 1160, WIDTH, 50))
for i, (x, y, r) in enumerate([(60, 70, 44), (170, 150, 30), (70, 220, 28), (280, 60, 34), (400, 40, 24), (200, 40, 22)]):
    picture.add(('lilac', 'mint', 'cheek', 'sky', 'glow', 'lilac')[i], ellipse(x, y, r), ellipse(WIDTH - x, y, r))
