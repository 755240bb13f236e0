from draw import *

picture = Drawing('A Cactus in Love', {
    'night': '#202C62', 'blue': '#2F478F', 'halo': '#4F72BC', 'moon': '#FFF0BE', 'roof': '#5A3473', 'gold': '#FFC53D', 'frame': '#FBE3D0', 'sill': '#EDB59E', 'wall': '#C4607A',
    'green': '#7BCB74', 'dark green': '#3B9B6C', 'pot': '#F2784B', 'dark pot': '#B9463E', 'pink': '#FF7FA5', 'rose': '#FFC3CF', 'ink': '#2A1B40'})


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


picture.add('blue', ellipse(1130, 400, 560))
picture.add('halo', ellipse(1130, 400, 370))
picture.add('moon', ellipse(1130, 400, 225))
picture.add('moon', *(star(x, y, r) for x, y, r in [(205, 300, 32), (345, 640, 28), (715, 690, 30), (1404, 590, 28), (690, 250, 26), (880, 720, 28)]))
picture.add('ink', *(stroke([(x - 34, 380), (x - 18, 398), (x, 404), (x + 18, 398), (x + 34, 380)], 18) for x in (1040, 1150)),
            stroke([(1068, 452), (1080, 466), (1094, 470), (1108, 466), (1120, 452)], 18))
picture.add('pink', ellipse(1000, 450, 32, 24), ellipse(1196, 450, 32, 24))

for x, y, width in [(170, 830, 280), (900, 850, 260), (1180, 790, 250), (1430, 850, 260)]:
    picture.add('roof', rectangle(x, y, width, 300), polygon((x - 24, y + 4), (x + width * .5, y - 120), (x + width + 24, y + 4)), rectangle(x + width * .7, y - 130, 40, 100))
picture.add('gold', rectangle(1276, 850, 56, 66), rectangle(232, 870, 56, 66))
picture.add('wall', rectangle(0, 0, 90, 1200), rectangle(1510, 0, 90, 1200))
picture.add('frame', rectangle(90, -20, 60, 1080), rectangle(1450, -20, 60, 1080), rectangle(776, -20, 48, 1080))

# a valance of scallops
for i in range(9):
    picture.add('pink' if i % 2 else 'rose', rectangle(178 * i - 2, -20, 178, 90) | ellipse(178 * i + 87, 68, 89, 74))
picture.add('wall', rectangle(0, -20, 1600, 56))

picture.add('frame', rectangle(40, 1010, 1520, 70, 20))
picture.add('sill', rectangle(0, 1070, 1600, 200))

# it has put on its flower
cactus = Drawing()
arms = join(stroke([(0, -260), (-190, -270), (-232, -330), (-236, -470)], 96), stroke([(0, -330), (190, -350), (240, -410), (262, -560)], 96))
cactus.add('dark green', soften(arms, 24))
cactus.add('green', stroke([(-236, -380), (-236, -470)], 44), stroke([(250, -470), (260, -560)], 44))
body = rectangle(-150, -690, 300, 760, 150)
cactus.add('dark green', body)
cactus.add('green', rectangle(-96, -640, 192, 760, 96))
cactus.add('rose', *(star(x, y, 27, 4, .42) for x, y in [(-124, -500), (124, -560), (-124, -180), (124, -190), (0, -190), (-40, -110), (50, -120)]))
cactus.add('ink', ellipse(-36, -450, 22, 30), ellipse(66, -450, 22, 30), stroke([(-16, -374), (0, -356), (16, -350), (32, -356), (48, -374)], 18))
cactus.add('pink', ellipse(-74, -386, 30, 22), ellipse(104, -386, 30, 22))
for i in range(6):
    cactus.add('pink' if i % 2 else 'rose', petal(10, -690, 124, 84, -180 + 36 * i, .62))
cactus.add('gold', ellipse(10, -694, 40, 32))
picture.place(cactus, 496, 880, .9, 5)
pot = polygon((330, 850), (670, 850), (626, 1120), (374, 1120))
picture.add_halves('pot', 'dark pot', pot, 570, 900, 94)
picture.add('dark pot', rectangle(306, 812, 388, 76, 18))
heart = join(ellipse(-24, -10, 30), ellipse(24, -10, 30), polygon((-50, 6), (50, 6), (0, 60)))
picture.add('rose', move(stretch(heart, 1.1, 1.1, 0, 0), 490, 980))

# and written to the moon, twice
for x, y, angle in [(1010, 1040, -4), (1200, 1085, 7)]:
    letter = Drawing()
    letter.add('rose', rectangle(-150, -90, 300, 180, 8))
    letter.add('moon', polygon((-150, -90), (150, -90), (0, 34)))
    letter.add('dark pot', move(heart, 0, 4))
    picture.place(letter, x, y, 1, angle)
