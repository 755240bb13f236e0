from draw import *

picture = Drawing('One Tree, Four Times', {
    'cream': '#FFF7E6', 'spring sky': '#BDE6DF', 'mint': '#8FD0C4', 'pink': '#F9A3B9', 'rose': '#E56E92', 'pale pink': '#FDD3DA',
    'blue': '#58BBE0', 'light blue': '#A5DDF0', 'green': '#4FAE5B', 'dark green': '#237A58', 'lime': '#A6D65C', 'gold': '#FFC836',
    'peach': '#FFD7A6', 'orange': '#F98A32', 'red': '#DF4038', 'wine': '#9C2F48', 'brown': '#8B5140', 'dark brown': '#553246',
    'night': '#27336B', 'dusk': '#41559B', 'snow': '#E4EEFF', 'shade': '#A9C1E8'}, 'Legendary')


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


TRUNK = [([(-90, 262), (-84, 120), (-92, 0), (-80, -90)], [100, 62, 52, 36]), ([(-88, 70), (-180, 0), (-262, -50)], [42, 30, 20]), ([(-90, 10), (-130, -100), (-160, -196)], [36, 28, 20]),
         ([(-84, -50), (-40, -130), (20, -200)], [34, 28, 20]), ([(-86, 50), (20, -8), (150, -30), (300, -22)], [46, 38, 32, 24])]
tree = join(*(ribbon(*bough) for bough in TRUNK))


def crown(count, colours, length, width, reach=190):
    """Leaves around the middle of the tree, the outer ones first."""
    for i in reversed(range(count)):
        far, angle = math.sqrt((i + .4) / count), 137.5 * i
        x, y = -90 + reach * 1.12 * far * math.cos(math.radians(angle)), -78 + reach * .86 * far * math.sin(math.radians(angle))
        yield colours[i % len(colours)], leaf(x - length * .4 * math.cos(math.radians(angle)), y - length * .4 * math.sin(math.radians(angle)), length, width, angle, .5)


def house(season, wall, roof, light):
    season.add(wall, rectangle(-352, 110, 116, 100))
    season.add(roof, polygon((-372, 118), (-294, 40), (-216, 118)), rectangle(-262, 40, 24, 50))
    season.add(light, rectangle(-338, 130, 36, 40, 4), rectangle(-286, 136, 38, 80, 18))


def swing(season, ropes, seat):
    season.add(ropes, rectangle(176, -24, 18, 170), rectangle(268, -24, 18, 170))
    season.add(seat, rectangle(160, 134, 142, 24, 8))


def child(season):
    """On the swing, seen from behind, under a large hat."""
    season.add('red', blob((-46, 0), (-32, -62), (0, -80), (32, -62), (46, 0), (0, 8)))
    season.add('cream', rectangle(-60, -34, 120, 24) & blob((-46, 0), (-32, -62), (0, -80), (32, -62), (46, 0), (0, 8)))
    season.add('wine', ellipse(0, -100, 42))
    season.add('gold', ellipse(0, -122, 78, 24), ellipse(0, -136, 44, 38))
    season.add('red', rectangle(-43, -142, 86, 20, 6))
    season.add('peach', ellipse(-48, -54, 16), ellipse(48, -54, 16))


def hang(season, x, y):
    """Cuts the season to its frame."""
    frame = rectangle(-382, -282, 764, 564, 34)
    for colour, shape in season.layers:
        picture.add(colour, move(shape & frame, x, y))


def hill(*points):
    return polygon(*smooth(points, closed=False), (500, 400), (-500, 400))


# spring: the first guest
spring = Drawing()
spring.add('spring sky', rectangle(-400, -300, 800, 600))
spring.add('cream', ellipse(230, -150, 84), cloud(-300, -200, 160))
spring.add('mint', hill((-450, 90), (-200, 40), (60, 100), (300, 50), (450, 80)))
house(spring, 'cream', 'rose', 'gold')
spring.add('lime', hill((-450, 190), (-150, 200), (150, 176), (450, 206)))
spring.add('brown', tree)
for x, y, r, colour in [(-250, -60, 74, 'pink'), (60, -70, 78, 'rose'), (-200, -150, 80, 'rose'), (20, -160, 76, 'pink'), (-90, -200, 84, 'pale pink'), (-90, -100, 96, 'pink'), (-180, -40, 62, 'pale pink'), (0, -30, 60, 'pale pink'), (-96, -20, 56, 'rose')]:
    spring.add(colour, ellipse(x, y, r))
for i, (x, y) in enumerate([(-262, -90), (-210, -180), (-118, -236), (-20, -196), (56, -120), (-150, -108), (-50, -120), (-196, -30), (-96, -46), (14, -40), (130, -60), (250, -52)]):
    spring.add('cream' if i % 2 else 'pale pink', join(*(ellipse(x + 24 * math.cos(a), y + 24 * math.sin(a), 20) for a in (.3, 1.56, 2.81, 4.07, 5.33))))
    spring.add('gold', ellipse(x, y, 17))
swing(spring, 'brown', 'rose')
spring.add('blue', leaf(226, 96, 100, 34, 168), blob((184, 110), (206, 72), (240, 50), (276, 62), (280, 96), (250, 130), (210, 132)))
spring.add('gold', polygon((272, 64), (312, 78), (274, 94)))
spring.add('dark brown', ellipse(250, 80, 12))
spring.add('pale pink', blob((236, 104), (272, 98), (256, 126), (226, 130)))
for x, colour in [(-330, 'red'), (-260, 'gold'), (-190, 'rose'), (60, 'gold'), (130, 'red'), (330, 'rose')]:
    spring.add('green', rectangle(x - 9, 226, 18, 70), leaf(x, 290, 60, 30, -140), leaf(x, 290, 60, 30, -40))
    spring.add(colour, polygon((x - 24, 190), (x - 10, 206), (x, 184), (x + 10, 206), (x + 24, 190), (x + 20, 232), (x - 20, 232)))

# summer: higher
summer = Drawing()
summer.add('blue', rectangle(-400, -300, 800, 600))
summer.add('gold', ellipse(270, -190, 74))
summer.add('light blue', cloud(-310, -210, 170), cloud(160, -110, 170), hill((-450, 40), (-200, 0), (100, 60), (300, 10), (450, 30)))
summer.add('dark green', hill((-450, 110), (-220, 80), (60, 130), (300, 90), (450, 110)))
house(summer, 'peach', 'red', 'cream')
summer.add('lime', hill((-450, 190), (-150, 200), (150, 176), (450, 206)))
summer.add('brown', tree)
for colour, shape in crown(40, ['green', 'dark green', 'lime'], 126, 74):
    summer.add(colour, shape)
summer.add('red', *(ellipse(x, y, 21) for x, y in [(-240, -70), (-170, -150), (-90, -90), (-30, -176), (30, -60), (-140, -20), (80, -120)]))
summer.add('brown', turn(rectangle(176, -24, 18, 150), 22, 185, -24), turn(rectangle(268, -24, 18, 150), 22, 277, -24))
friend = Drawing()
child(friend)
friend.add('brown', rectangle(-72, -4, 144, 24, 8))
summer.place(friend, 174, 104, .98, 20)
for x in (-340, -200, 40, 320):
    summer.add('cream', join(*(petal(x, 244, 36, 24, a) for a in range(0, 360, 60))))
    summer.add('gold', ellipse(x, 244, 17))

# autumn: somebody swept the seat, too
autumn = Drawing()
autumn.add('peach', rectangle(-400, -300, 800, 600))
autumn.add('cream', ellipse(210, -90, 108))
autumn.add('pink', hill((-450, 60), (-200, 10), (100, 80), (300, 20), (450, 60)))
autumn.add('wine', hill((-450, 120), (-220, 90), (60, 140), (300, 100), (450, 120)))
house(autumn, 'cream', 'dark brown', 'gold')
autumn.add('brown', hill((-450, 190), (-150, 200), (150, 176), (450, 206)))
autumn.add('dark brown', tree)
for colour, shape in crown(32, ['gold', 'red', 'orange'], 120, 70, 196):
    autumn.add(colour, shape)
swing(autumn, 'dark brown', 'wine')
autumn.add('green', rectangle(220, 34, 22, 44, 6))
autumn.add('orange', ellipse(231, 98, 62, 44))
autumn.add('gold', ellipse(231, 98, 26, 44))
for i, (x, y, a) in enumerate([(100, 40, 30), (330, -170, 70), (80, -220, 20), (60, 120, -20), (340, 60, 50), (-200, 120, 40), (-310, 236, -10), (-230, 262, 20), (-20, 240, -30), (60, 262, 10), (140, 226, -10), (240, 254, 14), (330, 230, -20)]):
    autumn.add(['gold', 'red', 'orange'][i % 3], leaf(x - 34, y, 76, 42, a))

# winter: it had to be tried
winter = Drawing()
winter.add('night', rectangle(-400, -300, 800, 600))
winter.add('dusk', ellipse(210, -130, 292))
winter.add('cream', ellipse(210, -130, 88))
winter.add('dusk', hill((-450, 90), (-200, 40), (60, 110), (300, 60), (450, 90)))
house(winter, 'wine', 'snow', 'gold')
winter.add('shade', hill((-450, 180), (-150, 190), (150, 160), (450, 196)))
winter.add('snow', hill((-450, 236), (-150, 214), (150, 240), (450, 220)))
winter.add('brown', tree)
for points, widths in TRUNK[1:]:
    winter.add('snow', stroke([(x, y - widths[k] * .5 - 3) for k, (x, y) in enumerate(points)], 20))
for i, (x, y) in enumerate([(-262, -16), (-214, 14), (-178, -150), (-130, -60), (-60, -60), (-20, -110), (20, -162), (-30, 44), (50, 22), (120, 8), (-150, -214), (-280, -80)]):
    winter.add(['gold', 'red', 'mint', 'pink'][i % 4], ellipse(x, y, 18))
swing(winter, 'brown', 'red')
winter.add('snow', ellipse(231, 86, 56), ellipse(231, 4, 48))
winter.add('dark brown', ellipse(211, -4, 12), ellipse(247, -4, 12), rectangle(182, -50, 98, 20, 6), rectangle(200, -94, 62, 54, 6))
winter.add('orange', polygon((228, 6), (300, 20), (228, 30)))
winter.add('red', rectangle(186, 36, 90, 24, 12), ellipse(231, 98, 13))
winter.add('snow', *(ellipse(x, y, 17) for x, y in [(-340, -220), (-240, -240), (-60, -250), (70, -230), (340, -230), (-350, -100), (350, -20), (90, -90), (110, 90), (340, 120), (-200, 90), (20, 120)]))

for season, x, y in [(spring, 406, 306), (summer, 1194, 306), (autumn, 406, 894), (winter, 1194, 894)]:
    hang(season, x, y)
