from draw import *

picture = Drawing('Poppies, All Talking at Once', {
    'sky': '#8FD3D8', 'light sky': '#BDE8DF', 'field': '#E9D27A', 'far field': '#C9D98A', 'green': '#5BA35A', 'dark green': '#2C7455', 'light green': '#A5D066',
    'red': '#E93F33', 'dark red': '#BE2440', 'coral': '#FF7A59', 'pink': '#FF9FA8', 'rose': '#E85C83', 'orange': '#FFA136', 'ink': '#33203F', 'white': '#FFFDF3', 'yellow': '#FFD84F', 'blue': '#3C7CC4'})


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


picture.add('light sky', ground((-100, 440), (300, 380), (800, 460), (1300, 370), (1700, 440)))
picture.add('far field', ground((-100, 800), (400, 740), (900, 800), (1300, 750), (1700, 790)))
picture.add('field', ground((-100, 930), (300, 900), (800, 950), (1300, 900), (1700, 940)))


def poppy(x, y, size, angle, tones, mouth, eyes='open'):
    head = Drawing()
    light, dark = tones
    silk = blob((0, 10), (-110, -60), (-150, -140), (-116, -204), (-50, -196), (0, -218), (56, -194), (120, -206), (150, -136), (110, -60))
    fold = blob((0, 10), (-56, -60), (-64, -130), (-20, -160), (30, -146), (66, -120), (50, -50))
    for angle_of, colour, inner in [(8, dark, light), (176, dark, light), (-84, light, dark), (94, light, dark)]:
        head.add(colour, turn(silk, angle_of, 0, 0))
        head.add(inner, turn(fold, angle_of, 0, 0))
    head.add('light green', ellipse(0, 0, 88))
    for k in range(5):
        a = math.radians(72 * k + 54)
        head.add('yellow', ellipse(102 * math.cos(a), 102 * math.sin(a), 31))
    for k in (-34, 34):
        if eyes == 'open':
            head.add('white', ellipse(k, -24, 27, 31))
            head.add('ink', ellipse(k + 5, -20, 16))
        else:
            head.add('white', stroke([(k - 22, -28), (k, -14), (k + 22, -28)], 16))
    head.add('dark red', {'o': ellipse(4, 40, 24, 28), 'wide': blob((-44, 20), (0, 26), (44, 20), (28, 58), (0, 68), (-28, 58)),
                      'flat': rectangle(-34, 34, 68, 20, 10), 'side': blob((-6, 24), (46, 14), (48, 48), (14, 58))}[mouth])
    picture.place(head, x, y, size, angle)


def bubble(x, y, width, height, tail, colour='white'):
    point = (x + tail[0], y + tail[1])
    picture.add(colour, ellipse(x, y, width / 2, height / 2) | polygon((x - 34, y + height * .3), point, (x + 34, y + height * .3)))


heads = [(270, 640, 1.0, -12, ('red', 'dark red'), 'side'), (610, 780, .92, 8, ('coral', 'red'), 'o'), (880, 560, 1.08, -6, ('red', 'dark red'), 'wide'),
         (1190, 790, .95, -10, ('pink', 'rose'), 'o'), (1420, 560, 1.0, 12, ('coral', 'red'), 'wide')]
for x, y, size, angle, *_ in heads:
    picture.add('dark green', ribbon([(x, y), (x + angle * 3, y + 240), (x - angle, 1260)], [26, 26, 30]))
for x, y, length, angle in [(250, 1060, 230, -150), (270, 1130, 240, -28), (620, 1130, 210, -155), (640, 1160, 210, -30), (870, 980, 230, -150), (885, 1060, 250, -34),
                            (1170, 1110, 210, -152), (1190, 1150, 200, -26), (1440, 960, 210, -28), (1430, 1050, 250, -152), (40, 1200, 260, -70), (1570, 1200, 260, -110)]:
    picture.add_leaf('green', 'light green', x, y, length, 76, angle)

# what they say: sun, bee, heart, dots, a very long story
bubble(200, 250, 330, 250, (90, 240))
bubble(560, 420, 270, 210, (36, 220), 'yellow')
bubble(760, 170, 380, 270, (110, 240))
bubble(1112, 318, 230, 190, (66, 330), 'yellow')
bubble(1420, 180, 320, 240, (16, 230))
for k in range(6):
    picture.add('orange', turn(rectangle(184, 146, 32, 50, 12), 60 * k, 200, 250))
picture.add('orange', ellipse(200, 250, 42))
picture.add('ink', *(ellipse(x, 420, 20) for x in (496, 560, 624)))
bee = Drawing()
bee.add('blue', ellipse(-20, -54, 30, 44, -20), ellipse(32, -54, 30, 44, 20))
body = ellipse(0, 0, 84, 52)
bee.add('orange', body)
bee.add('ink', body & rectangle(-44, -60, 26, 120), body & rectangle(4, -60, 26, 120))
bee.add('ink', ellipse(56, -10, 11))
picture.place(bee, 760, 190, 1.1, -10)
heart = join(ellipse(-26, -14, 34), ellipse(26, -14, 34), polygon((-56, 4), (56, 4), (0, 64)))
picture.add('rose', move(heart, 1112, 306))
picture.add('blue', stroke([(1310, 150), (1346, 130), (1382, 168), (1420, 130), (1458, 168), (1494, 130), (1530, 150)], 24),
            stroke([(1340, 222), (1376, 200), (1414, 238), (1452, 200), (1490, 228)], 24))
for x, y, size, angle, tones, mouth in heads:
    poppy(x, y, size, angle, tones, mouth)

# one of them would like to sleep
picture.add('dark green', ribbon([(1010, 1260), (1030, 1120), (1010, 1020)], [22, 20, 20]))
bud = blob((1010, 880), (1076, 944), (1074, 1028), (1010, 1068), (946, 1028), (944, 944))
picture.add('light green', bud)
picture.add('red', bud & ellipse(1010, 884, 76, 50))
picture.add('ink', *(stroke([(x - 16, 982), (x, 992), (x + 16, 982)], 16) for x in (978, 1042)))
picture.add('ink', ellipse(1010, 1028, 15))
