from draw import *

picture = Drawing('Soup Lake: Warm All Year', {
    'table': '#B23A48', 'light table': '#CF5B57', 'china': '#FFFDF5', 'blue': '#3F6FB5', 'rim': '#D5DFEE', 'soup': '#F5A33B', 'light soup': '#FFC766', 'deep soup': '#E2802C', 'carrot': '#E85D3A', 'green': '#3E9C5C', 'dark green': '#23694F', 'night': '#3B2B45', 'steam': '#F7D9C4'})

for x in range(-200, 1700, 200):
    for y in range(-100, 1300, 200):
        if (x + y) // 100 % 4 == 1:
            picture.add('light table', rectangle(x, y, 200, 200))
picture.add('night', ellipse(800, 700, 790, 470))
picture.add('china', ellipse(800, 640, 780, 460))
picture.add('rim', ellipse(800, 650, 640, 360))
for k in range(24):
    a = math.radians(k * 15)
    x, y = 800 + 712 * math.cos(a), 643 + 410 * math.sin(a)
    picture.add('blue', ellipse(x, y, 28, 24))
picture.add('soup', ellipse(800, 670, 610, 330))
picture.add('light soup', ellipse(800, 700, 540, 270) - ellipse(760, 680, 500, 240))
picture.add('deep soup', ribbon([(300, 700), (420, 720), (520, 704)], [18, 26, 18]), ribbon([(1130, 800), (1230, 780), (1310, 740)], [18, 26, 18]), ribbon([(1080, 560), (1180, 540), (1290, 560)], [18, 26, 18]))

# the island
picture.add('deep soup', ellipse(650, 780, 260, 74))
picture.add('carrot', ellipse(650, 760, 240, 74), rectangle(410, 716, 480, 44))
picture.add('light soup', ellipse(650, 716, 240, 74))
trunk = ribbon([(560, 716), (540, 560), (580, 400)], [44, 36, 28])
picture.add('dark green', trunk)
for a, size in ((-160, 190), (-120, 170), (-60, 190), (-20, 180), (20, 140), (160, 150)):
    picture.add_leaf('green', 'dark green', 580, 396, size, 84, a, .55)
picture.add('carrot', ellipse(546, 424, 26), ellipse(612, 430, 26))

# a pea, with a towel
picture.add('china', polygon((650, 690), (850, 676), (866, 730), (664, 752)))
picture.add('blue', polygon((700, 686), (744, 683), (760, 741), (714, 747)))
picture.add('green', ellipse(750, 640, 62))
picture.add('night', rectangle(700, 610, 46, 34, 12), rectangle(758, 610, 46, 34, 12), rectangle(730, 612, 50, 18))
picture.add('china', ribbon([(726, 668), (750, 678), (776, 668)], [18, 20, 18]))

# the ferry
spoon = ribbon([(1180, 690), (1330, 520), (1560, 300)], [36, 40, 62])
picture.add('night', move(spoon, 12, 20))
picture.add('rim', spoon)
picture.add('rim', ellipse(1100, 740, 190, 92, -14))
picture.add('china', ellipse(1092, 724, 158, 66, -14))
sail = Drawing()
sail.add('night', rectangle(-10, -250, 20, 260))
sail.add_halves('china', 'steam', polygon((6, -250), (150, -60), (6, -60)), 70, 0, -20)
sail.add('carrot', polygon((-12, -220), (-110, -60), (-12, -60)))
sail.add('green', ellipse(-44, -10, 40), ellipse(40, -10, 40))
sail.add('night', *(ellipse(x, -16, 16) for x in (-44, 40)))
picture.place(sail, 1090, 720, .95, -4)

# bread, in case of sea
picture.add('night', blob((60, 1000), (300, 960), (480, 1060), (440, 1240), (20, 1240)))
bread = blob((40, 980), (280, 936), (460, 1040), (420, 1220), (-20, 1220))
picture.add('deep soup', bread)
picture.add('steam', grow(bread, -34))
picture.add('light soup', *(ellipse(x, y, 24, 18) for x, y in ((130, 1060), (240, 1030), (330, 1100), (200, 1140), (80, 1150))))

# weather
for x, y in ((330, 90), (800, 60), (1240, 100)):
    picture.add('steam', ribbon([(x, y + 270), (x - 50, y + 190), (x - 10, y + 110), (x + 30, y + 40), (x - 10, y - 50)], [20, 44, 56, 44, 20]))
