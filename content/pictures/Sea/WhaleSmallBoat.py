from draw import *

picture = Drawing('Whale Under a Very Small Boat', {
    'sky': '#FFC9A3', 'sun': '#FFF1C4', 'cloud': '#FF9E8A', 'sea': '#3FA9B5', 'mid sea': '#23839C', 'deep sea': '#17607F', 'night sea': '#123F62',
    'whale': '#5B6FC0', 'dark whale': '#3D4A96', 'belly': '#DCE8F5', 'fold': '#A9C1E6', 'ink': '#1E2148', 'rose': '#F2879B', 'red': '#DE4545', 'wood': '#8A4B3C'})

picture.add('cloud', cloud(270, 130, 330), cloud(1420, 100, 300))
picture.add('sun', ellipse(1010, 250, 175))

# one small person in one small boat
boat = Drawing()
boat.add('belly', blob((-40, 10), (-28, -58), (0, -82), (28, -58), (40, 10)))
boat.add('wood', ellipse(0, -104, 37))
boat.add('red', ellipse(0, -108, 41) & rectangle(-60, -170, 120, 60) | rectangle(-62, -124, 103, 20, 9))
boat.add('red', blob((-140, -22), (0, -8), (140, -22), (100, 44), (0, 56), (-100, 44)))
boat.add('wood', rectangle(-146, -30, 292, 26, 13))
picture.place(boat, 1010, 262)

picture.add('sea', ground((-100, 300), (120, 282), (400, 312), (700, 284), (1000, 306), (1300, 282), (1700, 310)))
picture.add('mid sea', ground((-100, 470), (300, 430), (700, 400), (1200, 420), (1700, 500)))
picture.add('deep sea', ground((-100, 720), (300, 800), (800, 860), (1300, 820), (1700, 700)))
picture.add('night sea', ground((-100, 1060), (200, 1030), (500, 1120), (900, 1130), (1250, 1060), (1700, 1090)))

# the whale holds its breath
whole = blob((236, 500), (310, 560), (380, 660), (500, 680), (640, 610), (820, 535), (1010, 495), (1200, 500), (1370, 570), (1490, 690), (1520, 820),
             (1440, 950), (1260, 1020), (1020, 1035), (780, 990), (560, 905), (380, 800), (270, 670), (210, 545))
flukes = soften(join(leaf(250, 560, 230, 130, -158, .5), leaf(240, 560, 270, 130, -40, .5), ellipse(240, 530, 40)), 22)
picture.add('whale', whole)
jaw = [(200, 700), (560, 870), (850, 880), (1080, 820), (1300, 812), (1600, 720)]
picture.add('belly', whole & ground(*jaw))
for k in range(1, 7, 2):
    band = [ground(*((x, y + j * (31 + i * 1.8)) for i, (x, y) in enumerate(jaw))) for j in (k, k + 1)]
    picture.add('fold', whole & band[0] - band[1])
picture.add('dark whale', flukes, petal(960, 880, 310, 150, 128, .6))
picture.add('belly', ellipse(1300, 706, 54))
picture.add('ink', ellipse(1288, 690, 30))
picture.add('rose', ellipse(1176, 772, 50, 30, -6))
picture.add('dark whale', *(ellipse(x, y, r) for x, y, r in [(800, 640, 36), (894, 590, 24), (700, 690, 24)]))

for x, y, r in [(1530, 560, 28), (1486, 480, 22), (1540, 412, 19)]:
    picture.add('belly', ellipse(x, y, r))
fish = Drawing()
fish.add('rose', leaf(-60, 0, 120, 70, 0, .55) | polygon((-40, 0), (-92, -36), (-92, 36)))
fish.add('ink', ellipse(26, -4, 12))
for x, y, size, angle in [(170, 880, 1.3, -12), (350, 965, 1.15, -8)]:
    picture.place(fish, x, y, size, angle)
for x, lean, height, colour in [(60, 30, 190, 'sea'), (140, -20, 130, 'mid sea'), (1400, 20, 120, 'mid sea'), (1490, -30, 210, 'sea'), (1570, 14, 150, 'mid sea')]:
    picture.add(colour, ribbon([(x, 1230), (x + lean, 1200 - height * .35), (x - lean * .6, 1200 - height * .7), (x + lean * .5, 1200 - height)], [50, 46, 40, 22]))
