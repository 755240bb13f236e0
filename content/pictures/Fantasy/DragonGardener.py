from draw import *

picture = Drawing('The Dragon Who Took Up Gardening', {
    'sky': '#FFE3A6', 'sun': '#FFF0C4', 'far hill': '#BFD98A', 'hill': '#8CC36E', 'grass': '#5DA65A', 'earth': '#8A5540', 'dark earth': '#6B3D36',
    'white': '#FFFBF0', 'dragon': '#7C62C9', 'dark dragon': '#5842A0', 'light dragon': '#A78FE6', 'belly': '#FFC9A0', 'dark belly': '#F5A97E', 'orange': '#F5803E',
    'straw': '#F3C14B', 'red': '#DE4657', 'pink': '#F68FA5', 'leaf': '#2F8A5B', 'steel': '#A9B9CC', 'dark steel': '#6F8199', 'ink': '#2D2148'}, 'Rare')


def both(colour, *shapes):
    picture.add(colour, *shapes, *map(mirror, shapes))


picture.add('sun', ellipse(800, 420, 400))
picture.add('white', cloud(190, 200, 300), cloud(1400, 130, 280))
picture.add('far hill', ground((-100, 640), (300, 560), (800, 650), (1250, 560), (1700, 640)))
picture.add('hill', ground((-100, 760), (400, 700), (900, 760), (1700, 690)))
for x in range(30, WIDTH, 110):
    picture.add('white', polygon((x - 30, 960), (x - 30, 720), (x, 680), (x + 30, 720), (x + 30, 960)))
picture.add('white', rectangle(0, 780, WIDTH, 34))
picture.add('grass', ground((-100, 910), (400, 880), (900, 910), (1700, 870)))

# sunflowers, one of them taller than planned
for x, y, size in [(110, 520, 1.1), (270, 690, .82)]:
    picture.add('leaf', ribbon([(x + 14, 1030), (x - 8, (y + 960) / 2), (x, y)], [30, 26, 24]))
    picture.add_leaf('grass', 'leaf', x, (y + 960) / 2 + 30, 130 * size, 76 * size, -30, .55)
    picture.add_leaf('leaf', 'grass', x, (y + 960) / 2 + 60, 130 * size, 76 * size, 205, .55)
    for i in range(10):
        picture.add('straw' if i % 2 else 'orange', petal(x, y, 108 * size, 62 * size, 36 * i, .64))
    picture.add('earth', ellipse(x, y, 54 * size))

# the dragon
picture.add('dark dragon', ribbon([(900, 990), (1130, 1020), (1290, 980), (1340, 870), (1300, 800)], [170, 130, 96, 64, 36]))
picture.add_leaf('orange', 'red', 1322, 850, 150, 120, -116, .5)
wing = blob((660, 690), (560, 500), (420, 400), (330, 330), (310, 470), (300, 620), (390, 640), (440, 720), (540, 720), (600, 790))
both('dark dragon', wing)
both('dark belly', *(part & grow(wing, -20) for part in [leaf(640, 700, 380, 96, 228, .6), leaf(640, 710, 330, 84, 206, .6)]))
body = blob((800, 520), (930, 600), (1010, 780), (1020, 960), (930, 1060), (670, 1060), (580, 960), (590, 780), (670, 600))
picture.add('dragon', body)
belly = body & ellipse(800, 860, 150, 230)
picture.add('belly', belly)
picture.add('dark belly', *(belly & rectangle(500, y, 600, 44) for y in (760, 850, 940, 1030)))
both('light dragon', ellipse(662, 1052, 104, 52))
both('white', *(ellipse(x, 1078, 20, 22) for x in (606, 660, 714)))

# what he holds is very small
picture.add('leaf', ribbon([(800, 800), (796, 740), (804, 690)], [22, 20, 20]))
picture.add_leaf('hill', 'leaf', 804, 704, 92, 56, -30, .55)
picture.add_leaf('leaf', 'hill', 804, 704, 92, 56, 210, .55)
picture.add('red', polygon((726, 800), (874, 800), (850, 920), (750, 920)))
picture.add('pink', rectangle(712, 776, 176, 42, 10))
both('dragon', ribbon([(610, 700), (600, 830), (720, 870)], [90, 90, 70]) | ellipse(724, 868, 42))

# head and hat
both('belly', ribbon([(650, 350), (560, 290), (566, 170)], [70, 54, 18]))
both('dragon', leaf(650, 440, 150, 96, 172, .55))
both('pink', leaf(624, 437, 96, 50, 172, .55))
picture.add('dragon', blob((800, 250), (940, 290), (990, 420), (960, 540), (800, 610), (640, 540), (610, 420), (660, 290)))
picture.add('light dragon', blob((800, 450), (920, 460), (980, 530), (920, 610), (800, 630), (680, 610), (620, 530), (680, 460)))
both('dark dragon', ellipse(745, 505, 17, 22))
picture.add('ink', (ellipse(800, 552, 70, 36) & rectangle(700, 556, 200, 60)))
both('pink', ellipse(655, 525, 36, 26))
both('white', ellipse(706, 402, 50, 54))
both('ink', ellipse(716, 420, 25, 30))
both('dark dragon', ellipse(706, 402, 54, 58) & rectangle(600, 330, 300, 56))
picture.add('straw', ellipse(800, 290, 300, 62), blob((800, 90), (920, 130), (950, 280), (800, 310), (650, 280), (680, 130)))
crown = blob((800, 90), (920, 130), (950, 280), (800, 310), (650, 280), (680, 130))
picture.add('red', crown & (ground((500, 220), (800, 252), (1100, 220)) - ground((500, 268), (800, 300), (1100, 268))))
for i in range(6):
    picture.add('white', petal(900, 250, 54, 44, 60 * i + 10, .62))
picture.add('orange', ellipse(900, 250, 21))

# beds; a helmet and a lance have found better work
picture.add('earth', ground((-100, 1110), (500, 1100), (1100, 1110), (1700, 1090)))
lance = ribbon([(1440, 1150), (1446, 700), (1450, 130)], [40, 34, 20])
picture.add('steel', lance)
picture.add('red', polygon((1452, 190), (1590, 230), (1450, 300)))
picture.add('dark steel', polygon((1372, 930), (1512, 930), (1466, 820), (1422, 820)))
for i, y in enumerate((770, 670, 580, 480, 400)):
    picture.add_leaf('grass', 'leaf', 1446, y, 130 - 10 * i, 84 - 5 * i, 204 if i % 2 else -24, .5)

for x, y, colour in [(130, 870, 'red'), (196, 820, 'white'), (262, 872, 'pink')]:
    picture.add('leaf', ribbon([(196, 1010), ((x + 196) / 2, 940), (x, y)], [26, 22, 20]))
    for i in range(6):
        picture.add(colour, petal(x, y, 58, 46, 60 * i, .62))
    picture.add('straw', ellipse(x, y, 20))
picture.add('steel', polygon((100, 970), (292, 970), (306, 1150), (86, 1150)))
picture.add('dark steel', rectangle(112, 1010, 168, 34, 10))
picture.add('straw', rectangle(178, 970, 36, 180), rectangle(92, 1066, 208, 34))
for x in (400, 500):
    for angle in (-130, -90, -50):
        picture.add('grass' if angle == -90 else 'leaf', leaf(x, 1130, 104, 44, angle, .55))
    picture.add('orange', ellipse(x, 1140, 40, 30))
for x in (1130, 1290):
    picture.add('leaf', ellipse(x, 1120, 78, 62))
    picture.add('grass', ellipse(x - 34, 1134, 50, 52), ellipse(x + 34, 1134, 50, 52))
    picture.add('far hill', ellipse(x, 1128, 44, 46))
picture.add('dark earth', ground((-100, 1160), (500, 1152), (1100, 1164), (1700, 1150)))
