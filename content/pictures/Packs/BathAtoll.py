from draw import *

picture = Drawing('Bath Atoll, the Ducks Are Friendly', {
    'tile': '#F7C6B8', 'light tile': '#FCE0D4', 'brass': '#F0B43C', 'dark brass': '#B9782A', 'enamel': '#FFFDF9', 'shade': '#D9D6EA', 'lagoon': '#3FBFC4', 'deep': '#1F8CA3', 'foam': '#E4F7F5', 'duck': '#FFD23F', 'dark duck': '#F0A020', 'beak': '#F26B3A', 'night': '#27375E', 'green': '#4FA36A', 'red': '#E0455E'})

for x in range(0, 1600, 200):
    for y in range(0, 600, 200):
        if (x + y) // 200 % 2:
            picture.add('light tile', rectangle(x, y, 200, 200))

# the falls
picture.add('dark brass', rectangle(740, 60, 120, 60, 20), rectangle(770, 100, 60, 80))
picture.add('brass', soften(join(rectangle(640, 160, 320, 84, 40), rectangle(740, 200, 120, 130, 30)), 20))
for x, tone in ((640, 'red'), (960, 'lagoon')):
    picture.add('dark brass', *(turn(rectangle(x - 84, 96, 168, 34, 17), a, x, 113) for a in (0, 90)))
    picture.add(tone, ellipse(x, 113, 32))
picture.add('foam', rectangle(746, 316, 108, 420))
picture.add('lagoon', rectangle(782, 316, 36, 420))

# the reef
picture.add('shade', ellipse(800, 560, 830, 170))
picture.add('enamel', ellipse(800, 545, 830, 160))
picture.add('deep', ellipse(800, 570, 740, 118))
sea = ground((-50, 610), (400, 590), (800, 600), (1200, 590), (1650, 610))
picture.add('deep', sea)
picture.add('lagoon', ground((-50, 730), (300, 760), (700, 720), (1100, 770), (1650, 720)))
for line in ([(90, 830), (190, 810), (290, 834)], [(1290, 860), (1400, 836), (1510, 862)], [(1010, 690), (1110, 672), (1210, 692)], [(480, 690), (570, 676), (650, 692)]):
    picture.add('deep' if line[0][1] > 750 else 'foam', ribbon(line, [18, 28, 18]))
picture.add('foam', join(*(ellipse(x, y, r, r * .7) for x, y, r in ((690, 720, 60), (760, 700, 76), (850, 704, 78), (920, 724, 56)))))

# islands of foam, with a palm brush
for x, y, s in ((300, 940, 1), (1350, 1000, 1.15)):
    island = Drawing()
    island.add('foam', join(ellipse(-150, 30, 90, 66), ellipse(-60, -10, 110, 90), ellipse(70, -14, 120, 92), ellipse(170, 30, 90, 66), rectangle(-200, 20, 400, 70, 40)))
    island.add('enamel', ellipse(-80, -20, 50, 34), ellipse(60, -30, 62, 40))
    island.add('dark brass', ribbon([(0, -30), (20, -200), (0, -330)], [40, 34, 30]))
    for a in range(-170, 10, 32):
        island.add('green', petal(0, -330, 170, 52, a, .6))
    island.add('red', ellipse(0, -322, 34))
    picture.place(island, x, y, s * .82)

# the cruise
duck = Drawing()
duck.add('dark duck', blob((-300, -40), (-220, -10), (-60, -30), (140, -40), (290, -10), (270, 120), (130, 190), (-130, 190), (-250, 100)))
duck.add('duck', blob((-310, -70), (-220, -20), (-60, -40), (130, -60), (290, -30), (250, 80), (110, 140), (-130, 140), (-250, 60)))
duck.add('duck', ellipse(150, -170, 150, 142))
duck.add('beak', blob((270, -200), (380, -180), (400, -140), (330, -116), (260, -124)))
duck.add('enamel', ellipse(196, -206, 40))
duck.add('night', ellipse(206, -204, 22))
duck.add('enamel', rectangle(-200, -130, 230, 110, 14))
duck.add('red', rectangle(-224, -156, 280, 44, 20))
duck.add('night', *(ellipse(x, -66, 24) for x in (-146, -78, -10)))
duck.add('red', rectangle(-130, -246, 70, 104))
duck.add('enamel', rectangle(-130, -210, 70, 34))
duck.add('night', blob((50, -290), (150, -330), (250, -290), (236, -262), (150, -276), (64, -262)))
duck.add('enamel', blob((70, -300), (90, -370), (210, -370), (230, -300), (150, -320)))
picture.place(duck, 800, 980, 1, -3)
picture.add('foam', *(ellipse(x, y, r, r * .6) for x, y, r in ((520, 1130, 70), (640, 1160, 90), (790, 1170, 100), (950, 1160, 90), (1070, 1130, 64))))
picture.add('lagoon', ground((-50, 1176), (500, 1160), (800, 1190), (1100, 1160), (1650, 1180)))
