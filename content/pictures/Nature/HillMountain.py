from draw import *

picture = Drawing('The Hill That Wants to Be a Mountain', {
    'sky': '#FFD3A0', 'high sky': '#FFB183', 'sun': '#FFE98F', 'rock': '#8E6BB3', 'dark rock': '#5F4A94', 'snow': '#FFFBF4',
    'hill': '#93CF52', 'dark hill': '#58A64C', 'meadow': '#2F7F5C', 'pink': '#F58C86', 'ink': '#35284F', 'flag': '#E2403F'})


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


picture.add('high sky', CANVAS - ground((-100, 330), (300, 260), (800, 330), (1300, 240), (1700, 300)))
picture.add('sun', ellipse(800, 420, 300))

# the real ones, far too tall for the picture
for side, x, y in ((1, 205, 45), (-1, 225, 150)):
    mountain = polygon((x - 430, 1100), (x, y), (x + 430, 1100))
    shade = polygon((x, y - 20), (x - 40, y + 230), (x + 50, y + 430), (x - 40, 1100), (x - 500, 1100), (x - 500, y - 20))
    cap = polygon((x - 300, y - 30), (x + 300, y - 30), (x + 300, y + 250), (x + 66, y + 210), (x, y + 340), (x - 60, y + 220), (x - 120, y + 310), (x - 300, y + 200))
    for colour, shape in (('rock', mountain), ('dark rock', mountain & shade), ('snow', mountain & cap)):
        picture.add(colour, shape if side == 1 else mirror(shape))

# the hill stands as tall as it can
hill = blob((800, 470), (950, 510), (1070, 660), (1170, 880), (1320, 1060), (1300, 1300), (300, 1300), (280, 1060), (430, 880), (530, 660), (650, 510))
picture.add('dark hill', hill)
picture.add('hill', hill & blob((780, 430), (930, 560), (1010, 760), (1075, 960), (1160, 1300), (200, 1300), (200, 900), (560, 430)))
picture.add('ink', *(stroke([(x - 50, 738), (x - 28, 764), (x, 773), (x + 28, 764), (x + 50, 738)], 20) for x in (670, 890)))
picture.add('pink', ellipse(592, 830, 48, 36), ellipse(968, 830, 48, 36))
picture.add('ink', stroke([(728, 842), (752, 868), (780, 876), (808, 868), (832, 842)], 20))

picture.add('ink', rectangle(868, 190, 22, 260))
picture.add('flag', polygon((890, 196), (1036, 246), (890, 300)))
picture.add('snow', move(turn(soften(join(ellipse(800, 430, 132), ellipse(664, 480, 94), ellipse(930, 474, 106), ellipse(1036, 524, 66), ellipse(556, 526, 62),
                                     ellipse(660, 545, 60), ellipse(790, 560, 66), ellipse(920, 550, 62)), 22), -5, 800, 500), 0, 20))

picture.add('meadow', ground((-100, 960), (200, 960), (520, 1060), (800, 1090), (1150, 1050), (1400, 960), (1700, 940)))
sheep = Drawing()
sheep.add('ink', rectangle(-44, 20, 22, 66, 8), rectangle(22, 20, 22, 66, 8))
sheep.add('snow', soften(join(ellipse(-44, 0, 44), ellipse(0, -22, 50), ellipse(44, 0, 44), ellipse(0, 18, 48)), 8))
sheep.add('ink', ellipse(86, -26, 34, 27, 40))
picture.place(sheep, 270, 1060, 1.3, -6)
picture.place(sheep, 1330, 1070, 1.05, 4, flip=True)
for x, y, colour in [(70, 1120, 'sun'), (480, 1150, 'pink'), (1090, 1140, 'sun'), (1500, 1110, 'pink')]:
    picture.add(colour, *(ellipse(x + 30 * math.sin(a), y - 30 * math.cos(a), 24) for a in (0, 1.26, 2.51, 3.77, 5.03)))
    picture.add('snow', ellipse(x, y, 19))
