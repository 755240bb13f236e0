from shapely.geometry import LineString

from draw import *

picture = Drawing('A Very Tidy Storm', {
    'breeze': '#7FB2D6', 'wind': '#5A8FC0', 'gust': '#426FA8', 'squall': '#33558D', 'gale': '#273F72', 'storm': '#1C2C57',
    'sky': '#BFEBDD', 'meadow': '#8ECB74', 'sun': '#FFD34E', 'white': '#FFF9EC',
    'rain': '#A6D8FA', 'red': '#E5525A', 'orange': '#F7944A', 'ochre': '#D9A441', 'leaf': '#5FB58A', 'pink': '#F7A8B0'}, 'Rare')

STEP = 140      # between two turns of the storm
LEFT, TOP, RIGHT, BOTTOM = 420, 420, 1180, 780

# the eye: a calm afternoon, with washing
picture.add('sky', rectangle(LEFT, TOP, RIGHT - LEFT, BOTTOM - TOP))
picture.add('white', cloud(620, 490, 190))
picture.add('sun', ellipse(800, 560, 64))
picture.add('meadow', rectangle(LEFT, 600, RIGHT - LEFT, 200) & ground((300, 700), (560, 680), (850, 700), (1300, 660)))
picture.add('white', rectangle(500, 600, 150, 130))
picture.add('red', grow(polygon((480, 606), (575, 520), (670, 606)), 8), rectangle(584, 656, 42, 74))
picture.add('sun', rectangle(520, 636, 50, 50))
picture.add('ochre', rectangle(744, 600, 20, 136), rectangle(1110, 590, 20, 136), rectangle(744, 604, 386, 20))
for x, width, height, colour in [(780, 66, 70, 'white'), (866, 66, 84, 'orange'), (952, 56, 64, 'pink'), (1028, 62, 78, 'leaf')]:
    picture.add(colour, rectangle(x, 618, width, height, 6))

# what the storm carries, sorted
def kind(*layers):
    drawing = Drawing()
    for colour, shape in layers:
        drawing.add(colour, shape)
    return drawing


canopy = ellipse(0, 10, 57, 66) & rectangle(-60, -60, 120, 72)
wing, other_wing = halves(leaf(0, 56, 112, 90, -90, .5), 0, 0)
drop = kind(('rain', petal(0, -52, 104, 70, 90, .66)))
letter = kind(('white', rectangle(-54, -38, 108, 76, 4)), ('pink', polygon((-54, -38), (54, -38), (0, 18))))
green_leaf = kind(('leaf', wing), ('meadow', other_wing))
dry_leaf = kind(('orange', wing), ('ochre', other_wing))
umbrella = kind(('ochre', rectangle(-17, 0, 34, 58, 17)), ('red', canopy), ('white', canopy & rectangle(-19, -60, 38, 90)))
bolt = kind(('sun', polygon((-4, -58), (36, -58), (14, -16), (40, -16), (-22, 60), (-8, 6), (-38, 6))))
hat = kind(('ochre', rectangle(-54, 10, 108, 34, 17) | rectangle(-36, -44, 72, 80, 14)), ('red', rectangle(-36, -22, 72, 34)))
sock = kind(('orange', soften(rectangle(-36, -50, 46, 100, 16) | rectangle(-36, 4, 84, 46, 22), 10)), ('white', rectangle(-40, -54, 54, 38, 8)))
puff = kind(('white', cloud(0, 16, 112)))
apple = kind(('red', ellipse(-18, 10, 36, 40) | ellipse(18, 10, 36, 40)), ('leaf', leaf(-6, -20, 66, 48, -40, .5)))
fish = kind(('pink', polygon((6, 0), (60, -44), (60, 44))), ('orange', leaf(-60, 0, 96, 84, 0, .48)))

corners, left, top, right, bottom = [(LEFT - STEP / 2, BOTTOM - STEP / 2)], LEFT - STEP / 2, TOP - STEP / 2, RIGHT + STEP / 2, BOTTOM + STEP / 2
for _ in range(3):
    corners += [(left, top), (right, top), (right, bottom), (left - STEP, bottom)]
    left, top, right, bottom = left - STEP, top - STEP, right + STEP, bottom + STEP
sides = list(zip(corners, corners[1:]))
for i, ((ax, ay), (bx, by)) in enumerate(sides):
    lane = LineString([(ax, ay), (bx, by)]).buffer(STEP / 2, cap_style=3)
    picture.add(('breeze', 'wind', 'gust', 'squall', 'gale', 'storm')[i // 2], lane)
loads = [drop, letter, green_leaf, umbrella, bolt, hat, drop, sock, dry_leaf, puff, apple, fish]
for load, ((ax, ay), (bx, by)) in zip(loads, sides):
    count = round(math.dist((ax, ay), (bx, by)) / 130)
    for k in range(count):
        picture.place(load, ax + (bx - ax) * k / count, ay + (by - ay) * k / count)
