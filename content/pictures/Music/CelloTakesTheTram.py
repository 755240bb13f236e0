from draw import *

picture = Drawing('The Cello Takes the Tram', {
    'panel': '#F8E4B0', 'dark panel': '#D9A877', 'ceiling': '#FFEFD6', 'frame': '#7C4434', 'sky': '#BFE6E6', 'sun': '#FFF0A8', 'house': '#F5A9A0', 'other house': '#F0D27A', 'roof': '#C55B4C', 'tree': '#6DAF7B',
    'seat': '#2E8C86', 'dark seat': '#1D6468', 'brass': '#F2B93B', 'floor': '#6C5A78', 'dark floor': '#564566', 'cello': '#D9692F', 'dark cello': '#A8432B', 'ink': '#2F2140',
    'scarf': '#E8405C', 'white': '#FFFDF5', 'skin': '#FFC29A', 'blue': '#4A6FC0', 'pink': '#F796A4'})

# the town goes by
for x in (60, 570, 1080):
    glass = rectangle(x, 190, 440, 430, 50)
    picture.add('frame', grow(glass, 24))
    picture.add('sky', glass)
    picture.add('white', *(glass & part for part in [cloud(x + 120, 270, 200)]))
    if x == 1080:
        picture.add('sun', ellipse(1420, 300, 66))
    for k, (dx, height, width, colour) in enumerate([(-30, 190, 150, 'house'), (120, 270, 130, 'other house'), (330, 230, 160, 'house')]):
        height -= (x // 510) * 24 * (1 if k % 2 else -1)
        left, top = x + dx, 620 - height
        picture.add(colour, glass & rectangle(left, top, width, 400))
        picture.add('roof', glass & polygon((left - 14, top), (left + width / 2, top - 70), (left + width + 14, top)))
        picture.add('ink', *(glass & rectangle(left + width * f - 19, top + 34, 38, 50) for f in (.28, .72)))
    picture.add('tree', glass & (ellipse(x + 290, 560, 60) | ellipse(x + 340, 600, 50)))

picture.add('ceiling', rectangle(0, 0, WIDTH, 90))
for x in (130, 560, 1080, 1480):
    picture.add('sun', ellipse(x, 0, 70, 54))
for x, colour in [(290, 'pink'), (410, 'sky'), (930, 'tree'), (1230, 'pink'), (1340, 'blue')]:
    picture.add(colour, rectangle(x - 46, 0, 92, 56))
picture.add('dark panel', rectangle(0, 78, WIDTH, 34), rectangle(0, 700, WIDTH, 320))
picture.add('panel', *(rectangle(x, 736, 124, 240, 14) for x in range(20, WIDTH, 160)))
picture.add('brass', rectangle(-20, 112, 1640, 36))
for x in (440, 1150, 1490):
    picture.add('frame', polygon((x - 17, 140), (x + 17, 140), (x + 17, 230), (x - 17, 230)))
    picture.add('brass', ellipse(x, 268, 56) - ellipse(x, 268, 22))
picture.add('floor', rectangle(0, 1010, WIDTH, 200))
picture.add('dark floor', *(rectangle(0, y, WIDTH, 34) for y in (1060, 1140)))


def seat(x):
    picture.add('brass', rectangle(x - 134, 960, 36, 110), rectangle(x + 100, 960, 36, 110))
    picture.add('seat', rectangle(x - 200, 560, 400, 380, 70))
    picture.add('dark seat', rectangle(x - 150, 610, 300, 300, 44))
    picture.add('seat', rectangle(x - 216, 880, 432, 96, 40))


seat(250)
seat(760)

# a lady with opinions
lady = Drawing()
body = blob((0, -300), (80, -260), (120, -120), (140, -20), (80, 0), (-80, 0), (-140, -20), (-120, -120), (-80, -260))
lady.add('white', rectangle(-66, 20, 40, 80), rectangle(26, 20, 40, 80))
lady.add('ink', ellipse(-50, 104, 48, 26), ellipse(50, 104, 48, 26))
lady.add('blue', body)
lady.add('white', body & rectangle(-200, -70, 400, 36))
lady.add('white', ellipse(0, -506, 58), ellipse(0, -380, 140))
lady.add('skin', ellipse(14, -360, 112))
lady.add('ink', ellipse(-34, -372, 58), ellipse(84, -372, 58))
lady.add('sky', ellipse(-34, -372, 40), ellipse(84, -372, 40))
lady.add('ink', ellipse(-18, -372, 20, 24), ellipse(100, -372, 20, 24))
lady.add('pink', ellipse(-44, -292, 24, 18), ellipse(84, -292, 24, 18))
picture.place(lady, 250, 930, 1)
picture.add('brass', rectangle(150, 800, 200, 130, 20))
picture.add('frame', ellipse(250, 800, 60) - ellipse(250, 800, 36) & rectangle(0, 700, 500, 100))

# the cello
cello = Drawing()
cello.add('ink', rectangle(-17, -20, 34, 130))
outline = blob((0, -560), (110, -530), (140, -440), (104, -350), (112, -290), (176, -200), (180, -80), (110, -10), (0, 0), (-110, -10), (-180, -80), (-176, -200), (-112, -290), (-104, -350), (-140, -440), (-110, -530))
cello.add('dark cello', outline)
cello.add_halves('cello', 'brass', grow(outline, -22), 0, 0)
cello.add('ink', rectangle(-24, -790, 48, 510, 8), polygon((-34, -190), (34, -190), (20, -30), (-20, -30)))
cello.add('white', rectangle(-66, -248, 132, 34, 8))
for side in (-1, 1):
    cello.add('ink', ribbon([(84 * side, -330), (66 * side, -270), (100 * side, -190), (82 * side, -140)], [34, 34, 34, 34]))
    cello.add('dark cello', rectangle(-70 if side < 0 else 10, -860, 60, 26, 13), rectangle(-70 if side < 0 else 10, -810, 60, 26, 13))
cello.add('dark cello', rectangle(-24, -900, 48, 130, 10), ellipse(0, -910, 44))
cello.add('brass', ellipse(0, -910, 20))
cello.add('scarf', ribbon([(-20, -600), (-110, -500), (-120, -380), (-160, -270)], [70, 74, 70, 76]))
cello.add('white', turn(rectangle(-160, -470, 90, 32), -6, -115, -454), turn(rectangle(-176, -376, 96, 32), 14, -130, -360))
cello.add('scarf', grow(ribbon([(-72, -604), (0, -574), (72, -604)], [56, 70, 56]), 10))
picture.place(cello, 760, 960, .98, 5)

# its owner stands
owner = Drawing()
owner.add('ink', ellipse(-56, -4, 60, 30), ellipse(56, -4, 60, 30))
body = blob((0, -370), (84, -330), (120, -160), (146, -30), (90, -6), (-90, -6), (-146, -30), (-120, -160), (-84, -330))
owner.add('tree', body)
owner.add('white', body & rectangle(-200, -130, 400, 40))
owner.add('scarf', ellipse(0, -226, 18), ellipse(0, -290, 18))
owner.add('frame', ellipse(0, -470, 140))
owner.add('skin', ellipse(-12, -446, 116))
owner.add('frame', ellipse(-12, -480, 124, 100) & rectangle(-200, -600, 400, 96))
owner.add('ink', ellipse(-66, -452, 18, 24), ellipse(20, -452, 18, 24))
owner.add('pink', ellipse(-92, -402, 26, 19), ellipse(50, -402, 26, 19))
owner.add('scarf', ellipse(0, -570, 146, 50), ellipse(0, -622, 24))
picture.add('tree', ribbon([(1250, 840), (1150, 680), (1150, 350)], [70, 60, 48]), ribbon([(1380, 800), (1480, 880), (1440, 960)], [70, 60, 48]))
picture.place(owner, 1320, 1110, 1.04)
picture.add('skin', ellipse(1150, 318, 32), ellipse(1442, 966, 32))
picture.add('white', turn(rectangle(1424, 700, 34, 430, 14), 12, 1440, 960))
