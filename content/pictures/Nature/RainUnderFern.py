from draw import *

picture = Drawing('Rain, Seen From Under a Fern', {
    'rain': '#92C9C2', 'light rain': '#B9DFD2', 'gap': '#F1F3C4', 'mist': '#6BA8A8', 'far': '#4C8C8C', 'drop': '#3E86B8', 'light drop': '#E9FAFA', 'pale drop': '#6FB4E6',
    'fern': '#7FC247', 'dark fern': '#418F41', 'light fern': '#C3E162', 'deep fern': '#1F6249', 'moss': '#2F6A5C', 'earth': '#213D3B', 'stone': '#9A8FA3', 'dark stone': '#6D6480',
    'mouse': '#B98260', 'dark mouse': '#8A5A49', 'pink': '#F4A6A0', 'red': '#E5483F', 'gold': '#FFC23F'}, 'Rare')


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


picture.add('light rain', ellipse(1000, 560, 620, 480))
picture.add('gap', ellipse(1040, 600, 400, 300))
for x, length, angle, colour in [(1300, 620, -74, 'mist'), (1420, 700, -92, 'mist'), (1180, 400, -62, 'mist'), (1560, 560, -104, 'far'), (1480, 420, -70, 'far'), (240, 560, -80, 'mist'), (380, 430, -66, 'mist'), (130, 500, -96, 'far')]:
    picture.add(colour, leaf(x, 1010, length, 110, angle, .4))
picture.add('moss', ground((-100, 930), (300, 890), (800, 930), (1250, 900), (1700, 880)))
# puddle
picture.add('far', ellipse(1220, 1040, 400, 96))
picture.add('pale drop', ellipse(1220, 1034, 330, 68))
for x, y, r in [(1080, 1030, 100), (1370, 1044, 110)]:
    picture.add('light drop', ellipse(x, y, r, r * .36))
    picture.add('drop', ellipse(x, y, r * .56, r * .17))

for i, (x, y, size) in enumerate([(560, 560, 1), (690, 470, 1.1), (820, 600, 1.2), (930, 440, 1), (1060, 560, 1.25), (1180, 440, 1.1), (1270, 620, 1.3), (1400, 500, 1.2), (1520, 640, 1.3),
                                  (760, 760, 1), (980, 760, 1.2), (1150, 800, 1.2), (1080, 920, 1.1), (1370, 850, 1.4), (1540, 850, 1.1), (640, 690, .9), (1560, 380, 1.1)]):
    picture.add_halves(*(('drop', 'pale drop') if i % 3 else ('pale drop', 'light drop')), petal(x, y - 60 * size, 104 * size, 50 * size, 90, .72), x, y, 90)


def frond(points, pairs, length, width, tones):
    line = smooth(points, closed=False)
    for side, (light, dark) in zip((-1, 1), tones):
        for i in range(pairs):
            share = (i + .6) / pairs
            k = int(share * (len(line) - 2))
            (x, y), (x2, y2) = line[k], line[k + 1]
            along = math.degrees(math.atan2(y2 - y, x2 - x))
            reach = length * math.sin(math.pi * (.22 + .66 * share)) ** .8
            picture.add_leaf(light, dark, x, y, reach, width * (1 - .35 * share), along + side * (74 - 26 * share), .36)
    picture.add('deep fern', ribbon(points, [38, 30, 24, 20]))


frond([(1700, 300), (1480, 120), (1200, 20), (900, 10)], 8, 200, 104, (('dark fern', 'deep fern'), ('deep fern', 'dark fern')))
frond([(60, 1260), (70, 880), (190, 500), (480, 240), (860, 170), (1220, 260), (1450, 470)], 19, 280, 116, (('light fern', 'fern'), ('fern', 'dark fern')))
picture.add_leaf('light fern', 'fern', 1440, 450, 130, 70, 52)

# young ferns are still rolled up
for x, y, size, flip in [(360, 850, 1, 1), (1440, 890, .86, -1)]:
    curl = [(x + flip * size * r * math.cos(a), y + size * r * math.sin(a)) for r, a in ((100 - 13 * k, math.pi + .8 * k) for k in range(7))]
    picture.add('light fern', ribbon([(x - flip * 120 * size, 1260), (x - flip * 124 * size, y + 140 * size), *curl], [44 * size, 42 * size, 34 * size, 24]))

picture.add('earth', ground((-100, 1070), (300, 1040), (700, 1080), (1100, 1150), (1700, 1120)))
picture.add('dark stone', blob((430, 1110), (500, 1020), (700, 990), (900, 1010), (990, 1100), (900, 1160), (560, 1165)))
picture.add('stone', blob((450, 1085), (520, 1012), (700, 982), (890, 1004), (960, 1080), (820, 1104), (580, 1108)))

# two who have time
mouse = Drawing()
mouse.add('pink', stroke([(-60, 84), (-170, 96), (-230, 40), (-300, 60)], 24))
for k in (-1, 1):
    mouse.add('dark mouse', ellipse(k * 76, -262, 62))
    mouse.add('pink', ellipse(k * 78, -258, 38))
mouse.add('mouse', blob((0, -150), (80, -120), (130, 0), (120, 90), (0, 116), (-120, 90), (-130, 0), (-80, -120)))
mouse.add('dark mouse', blob((0, 10), (60, 30), (80, 100), (0, 116), (-80, 100), (-60, 30)))
mouse.add('mouse', blob((0, -286), (74, -250), (92, -180), (50, -124), (-50, -124), (-92, -180), (-74, -250)))
mouse.add('red', rectangle(-84, -146, 168, 46, 23), turn(rectangle(30, -120, 44, 130, 10), -16, 40, -110))
mouse.add('gold', turn(rectangle(30, -30, 44, 26), -16, 40, -110))
picture.place(mouse, 620, 960, 1)
snail = Drawing()
snail.add('gold', *(stroke([(86, -10), (104 + d, -84)], 18) | ellipse(104 + d, -86, 18) for d in (0, -44)))
snail.add('gold', stroke([(-110, 62), (0, 62), (66, 46), (90, -4)], 50))
for r, colour in ((80, 'red'), (58, 'pink'), (36, 'red')):
    snail.add(colour, ellipse(-24, -12, r))
picture.place(snail, 850, 962, .92)
