from draw import *

picture = Drawing('The Rose Has Pricked Itself', {
    'wall': '#CFE3D5', 'light wall': '#E6F2E6', 'rose': '#E5405F', 'dark rose': '#A82A4F', 'light rose': '#F77F92', 'green': '#4F9A5C', 'dark green': '#2F6E50', 'light green': '#8FC97A', 'plaster': '#F5CFA0', 'pad': '#FFF3E0', 'black': '#2B2240', 'blue': '#4F8FC6', 'white': '#FFFDF8', 'red': '#D9353F', 'pot': '#E08F4A', 'dark pot': '#B8683A'})

for x in range(0, 1700, 260):
    picture.add('light wall', rectangle(x, 0, 130, 1200))
picture.add('dark green', ribbon([(760, 1010), (790, 800), (760, 600), (800, 450)], [56, 50, 48, 48]))
for x, y, a in ((790, 880, 0), (740, 760, 190), (800, 660, -10)):
    picture.add('dark green', petal(x, y, 70, 40, a, .25))
picture.add_leaf('light green', 'green', 770, 860, 330, 170, -165, .5)
picture.add_leaf('light green', 'green', 780, 700, 330, 170, -18, .5)

for a in range(0, 360, 60):
    picture.add('dark rose' if a % 120 else 'rose', ellipse(810 + 150 * math.cos(math.radians(a)), 330 + 130 * math.sin(math.radians(a)), 140, 130))
picture.add('light rose', ellipse(810, 320, 186, 170))
picture.add('rose', ribbon([(700, 250), (800, 190), (920, 230), (940, 320)], [34, 40, 40, 30]))
picture.add('black', ellipse(750, 310, 22), ellipse(870, 310, 22), ribbon([(776, 396), (810, 380), (846, 396)], [18, 22, 18]))
picture.add('blue', blob((720, 350), (742, 400), (720, 424), (698, 400)))

# it will be all right by the wedding
strip = turn(rectangle(930, 586, 250, 84, 40), 18, 1050, 626)
picture.add('plaster', strip)
picture.add('pad', strip & turn(rectangle(1010, 560, 90, 140), 18, 1050, 626))

picture.add('pot', polygon((560, 1000), (980, 1000), (930, 1240), (610, 1240)))
picture.add('dark pot', rectangle(530, 950, 480, 84, 16))

doctor = Drawing()
doctor.add('red', ellipse(0, 20, 150, 130))
doctor.add('black', rectangle(-10, -100, 22, 250), ellipse(0, -100, 84, 66), *(ellipse(x, y, 25) for x, y in ((-76, 0), (80, -4), (-66, 80), (70, 80))))
doctor.add('white', ellipse(-30, -104, 28), ellipse(34, -104, 28), blob((-76, -140), (-60, -210), (60, -210), (76, -140), (0, -160)))
doctor.add('black', ellipse(-24, -100, 16), ellipse(36, -100, 16))
doctor.add('green', rectangle(-13, -206, 26, 44), rectangle(-28, -196, 56, 24))
picture.place(doctor, 1330, 900, 1.05, -4)
picture.add('white', rectangle(220, 960, 260, 190, 20), ribbon([(290, 960), (300, 900), (400, 900), (410, 960)], [24, 24, 24, 24]))
picture.add('green', rectangle(326, 996, 48, 120), rectangle(290, 1032, 120, 48))
