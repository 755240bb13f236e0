from draw import *

picture = Drawing('New Butterfly', {
    'sky': '#F9B9B7', 'haze': '#FCD3C4', 'sun': '#FFD774', 'light sun': '#FFEFB0', 'far green': '#7DBB8A', 'green': '#3F9A6A', 'dark green': '#22705F', 'light green': '#A9D977',
    'wing': '#4B3A92', 'violet': '#7A5FCB', 'tangerine': '#FF8B3D', 'yellow': '#FFC43A', 'teal': '#3EC0B8', 'cream': '#FFFBF0',
    'clover': '#E0609B', 'light clover': '#F79BC0', 'ink': '#2C1D4A'})

picture.add('haze', ground((-100, 620), (400, 560), (900, 640), (1300, 560), (1700, 620)))
picture.add('sun', ellipse(800, 480, 460))
picture.add('light sun', ellipse(800, 480, 340))
picture.add('far green', ground((-100, 900), (300, 850), (800, 900), (1300, 840), (1700, 900)))

wings = Drawing()
for side in (1, -1):
    def own(shape):
        return shape if side == 1 else mirror(shape, 0)
    back = blob((10, 20), (150, -10), (330, 50), (410, 170), (360, 300), (250, 350), (160, 290), (90, 200))
    wings.add('violet', own(back))
    inner = grow(back, -34)
    wings.add('wing', own(inner))
    for colour, angle, length, width in [('yellow', 12, 300, 92), ('tangerine', 37, 330, 100), ('yellow', 64, 270, 80)]:
        wings.add(colour, own(petal(40, 40, length, width, angle, .68)))
    wings.add('cream', own(ellipse(250, 212, 46)))
    wings.add('wing', own(ellipse(250, 212, 22)))
    front = blob((6, 0), (70, -150), (200, -300), (360, -390), (480, -390), (520, -290), (470, -130), (360, -10), (190, 50), (60, 40))
    wings.add('wing', own(front))
    for colour, angle, length, width in [('tangerine', -62, 360, 74), ('yellow', -45, 440, 96), ('tangerine', -27, 430, 96), ('teal', -8, 330, 80)]:
        wings.add(colour, own(petal(36, -6, length, width, angle, .7)))
    wings.add('cream', *(own(ellipse(x, y, 19)) for x, y in [(290, -322), (390, -356), (474, -316), (474, -226), (436, -130), (370, -52)]))
wings.add('ink', *(ribbon([(s * 10, -150), (s * 40, -250), (s * 110, -310)], [20, 20, 20]) | ellipse(s * 116, -314, 24) for s in (1, -1)))
body = petal(0, -80, 330, 84, 90, .4)
wings.add('ink', body)
wings.add('yellow', *(body & rectangle(-60, y, 120, 28) for y in (20, 84, 148)))
wings.add('cream', ellipse(0, -116, 80, 74))
wings.add('ink', ellipse(-18, -122, 17, 24), ellipse(38, -122, 17, 24))
wings.add('light clover', ellipse(-42, -80, 20, 16), ellipse(46, -80, 20, 16))

# yesterday's bedroom still hangs on its stalk
stalk = grow(MultiLineString([smooth([(60, 1250), (70, 900), (120, 620), (240, 520)], closed=False)]), 13)
picture.add('green', stalk)
picture.add_leaf('light green', 'green', 92, 830, 210, 90, -130)
room = blob((290, 520), (336, 570), (350, 660), (320, 760), (290, 810), (260, 760), (232, 660), (246, 570))
room = move(stretch(room, 1.25, 1.2, 290, 520), -50, 0)
picture.add('light green', room)
picture.add('dark green', ellipse(258, 710, 36, 74))

picture.add('green', ground((-100, 1020), (300, 980), (800, 1040), (1300, 970), (1700, 1020)))
picture.add('dark green', ground((-100, 1130), (300, 1090), (800, 1150), (1300, 1090), (1700, 1130)))


def clover(x, y, size, angle, leaves=3):
    picture.add('light green', grow(MultiLineString([[(x, y), (x + angle, 1230)]]), 11))
    width = 86 if leaves == 3 else 58
    for i in range(leaves):
        turned = angle + 360 / leaves * i
        heart = join(petal(0, 0, 132, width, -110, .68), petal(0, 0, 132, width, -70, .68))
        for colour, shape in (('light green', heart), ('far green', stretch(heart, .56, .56, 0, 0))):
            picture.add(colour, move(turn(stretch(shape, size, size, 0, 0), turned, 0, 0), x, y))


def blossom(x, y, size, rows=((11, 150), (9, 112), (7, 74), (4, 36))):
    for row, (count, reach) in enumerate(rows):
        for i in range(count):
            angle = -200 + 220 * (i + .5) / count
            colour = ('clover', 'light clover')[(i + row) % 2]
            picture.add(colour, petal(x, y, reach * size, 62 * size, angle, .74))
    picture.add('light green', *(petal(x, y - 6, 84 * size, 44 * size, angle) for angle in (160, 125, 90, 55, 20)))


for x, y, lean in [(795, 960, 10), (1330, 950, -20)]:
    picture.add('light green', ribbon([(x, y), (x + lean, 1100), (x + lean, 1230)], [26, 26, 26]))
blossom(1330, 950, 1)
blossom(795, 960, 1.25)
clover(1110, 1040, 1, 14)
clover(520, 1060, 1.05, -10, 4)
clover(1520, 1090, .95, -16)
clover(230, 1100, .9, 8)
picture.place(wings, 800, 500, .98, -8)
