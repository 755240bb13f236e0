from draw import *

picture = Drawing('A Very Tidy Storm', {
    'storm': '#1C2C57', 'gale': '#33558D', 'wind': '#5A8FC0', 'sky': '#BFEBDD', 'meadow': '#8ECB74', 'sun': '#FFD34E', 'white': '#FFF9EC',
    'red': '#E5525A', 'orange': '#F7944A', 'pink': '#F7A8B0'})

X, Y = 800, 600
ARMS, TWIST = 9, 62         # degrees that an arm turns while it doubles its distance


def at(arm, radius):
    return 360 / ARMS * arm + TWIST * math.log2(radius / 200)


def on(angle, radius):
    return X + radius * math.cos(math.radians(angle)), Y + radius * math.sin(math.radians(angle))


# the wind
radii = [150 * 1.06 ** k for k in range(36)]
for arm in range(ARMS):
    picture.add(('storm', 'gale', 'wind')[arm % 3], polygon(*(on(at(arm - .5, r), r) for r in radii), *(on(at(arm + .5, r), r) for r in radii[::-1])))


def kind(*layers):
    drawing = Drawing()
    for colour, shape in layers:
        drawing.add(colour, shape)
    return drawing


# what it carries, sorted, and larger the nearer it comes
canopy = (ellipse(0, 10, 62, 66) & rectangle(-70, -60, 140, 78)) - join(*(ellipse(x, 22, 20, 16) for x in (-42, 0, 42)))
loads = [
    kind(('white', rectangle(-54, -38, 108, 76, 4)), ('pink', polygon((-54, -38), (54, -38), (0, 18)))),
    kind(('sun', rectangle(-10, 0, 20, 66, 10)), ('red', canopy), ('white', canopy & rectangle(-19, -60, 38, 90))),
    kind(('meadow', leaf(0, 60, 124, 90, -90, .5)), ('sky', halves(leaf(0, 60, 124, 90, -90, .5), 0, 0)[0])),
    kind(('orange', rectangle(-58, 10, 116, 34, 17) | rectangle(-36, -48, 72, 80, 14)), ('red', rectangle(-36, -20, 72, 30))),
    kind(('white', cloud(0, 16, 124))),
    kind(('pink', polygon((6, 0), (60, -44), (60, 44))), ('orange', leaf(-60, 0, 96, 84, 0, .48))),
    kind(('red', ellipse(-18, 10, 36, 40) | ellipse(18, 10, 36, 40)), ('meadow', leaf(-6, -20, 66, 48, -40, .5))),
    kind(('sun', polygon((-4, -58), (36, -58), (14, -16), (40, -16), (-22, 60), (-8, 6), (-38, 6)))),
    kind(('sky', petal(0, -60, 120, 84, 90, .66)))]
for arm, load in enumerate(loads):
    for k in range(4):
        radius = 286 * 1.47 ** k
        angle = at(arm, radius)
        picture.place(load, *on(angle, radius), radius / 330, angle + 90)

# the eye: a calm afternoon
eye = ellipse(X, Y, 212)
picture.add('white', ellipse(X, Y, 232))
picture.add('sky', eye)
picture.add('sun', ellipse(890, 510, 46))
picture.add('meadow', eye & ground((500, 690), (700, 660), (900, 680), (1100, 650)))
picture.add('white', rectangle(710, 570, 150, 130))
picture.add('red', grow(polygon((690, 576), (785, 490), (880, 576)), 8), rectangle(796, 620, 42, 80))
picture.add('orange', rectangle(730, 606, 46, 46))
