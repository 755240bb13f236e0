from draw import *

picture = Drawing('The Conservatory, After Watering', {
    'glass': '#B4DEDF', 'pale glass': '#D9EFDD', 'deep glass': '#86C3C8', 'white': '#FFFFFF', 'far': '#9CC59A', 'leaf': '#3F8560', 'light leaf': '#7DB86A', 'dark leaf': '#1E4F47', 'tile': '#F6DDB4',
    'dark tile': '#5E8C93', 'clay': '#D0704B', 'dark clay': '#9C4A3C', 'yellow': '#F6C243', 'pink': '#EE8FA0', 'blue': '#3D6FA8'})
EYE = (800, 560)


def at(x, y, near):
    return EYE[0] + x * near, EYE[1] + y * near


depths = [1.6, .98, .62, .4]
# glass: three rows of panes a side, then white iron between them
rows = [(820, 260), (820, -260), (480, -640), (0, -800)]
for s in (-1, 1):
    for i, (near, far) in enumerate(zip(depths, depths[1:])):
        for k, ((x, y), (u, v)) in enumerate(zip(rows, rows[1:])):
            picture.add(('glass', 'pale glass', 'deep glass')[(i + k) % 3], polygon(at(s * x, y, near), at(s * u, v, near), at(s * u, v, far), at(s * x, y, far)))
back = depths[-1]
wall = polygon(*(at(s * x, y, back) for s, x, y in ((-1, 820, 600), (-1, 820, -260), (-1, 480, -640), (1, 0, -800), (1, 480, -640), (1, 820, -260), (1, 820, 600))))
picture.add('pale glass', wall)
picture.add('far', wall & ground((300, 560), (560, 500), (800, 540), (1000, 480), (1300, 540)))
picture.add('leaf', wall & (petal(610, 830, 380, 110, -90, .45) | petal(990, 830, 430, 120, -90, .45)))
iron = []
for near, width in zip(depths[1:], (30, 24, 20)):
    frame = [at(s * x, y, near) for s, x, y in ((-1, 820, 600), (-1, 820, -260), (-1, 480, -640), (1, 0, -800), (1, 480, -640), (1, 820, -260), (1, 820, 600))]
    iron += [grow(polygon(a, b, (b[0] + .1, b[1] + .1)), width / 2) for a, b in zip(frame, frame[1:])]
for s in (-1, 1):
    for x, y in ((820, -260), (480, -640)):
        a, b = at(s * x, y, 1.9), at(s * x, y, back)
        iron.append(polygon((a[0], a[1] - 19), (b[0], b[1] - 10), (b[0], b[1] + 10), (a[0], a[1] + 19)))
iron.append(polygon((780, -20), (820, -20), (810, at(0, -800, back)[1]), (790, at(0, -800, back)[1])))
door = rectangle(720, 450, 160, 350)
iron.append(door - rectangle(742, 474, 48, 130) - rectangle(810, 474, 48, 130) - rectangle(742, 626, 48, 130) - rectangle(810, 626, 48, 130))
picture.add('white', join(*iron))

# tiles
lines = [1.9, 1.42, 1.08, .83, .64, .5, back]
for i, (near, far) in enumerate(zip(lines, lines[1:])):
    for k in range(-3, 4):
        if abs(k) < 3 or i > 0:
            picture.add('dark tile' if (i + k) % 2 else 'tile', polygon(*(at(180 * (k + e) , 600, d) for e, d in ((-.5, near), (.5, near), (.5, far), (-.5, far)))))


def pot(x, y, size, colour='clay', rim='dark clay'):
    picture.add(colour, polygon((x - 84 * size, y - 150 * size), (x + 84 * size, y - 150 * size), (x + 62 * size, y), (x - 62 * size, y)))
    picture.add(rim, rectangle(x - 98 * size, y - 186 * size, 196 * size, 54 * size, 12 * size))


def fan(x, y, size, *colours, count=9, spread=170, length=360, width=84):
    for k in sorted(range(count), key=lambda k: -abs(k - (count - 1) / 2)):
        picture.add_leaf(*(colours if k % 2 else colours[::-1]), x, y, size * (length - 12 * abs(k - count // 2)), size * width, -90 - spread / 2 + spread * k / (count - 1))


def citrus(x, y, size, fruit):
    picture.add('dark clay', rectangle(x - 14 * size, y - 260 * size, 28 * size, 200 * size))
    picture.add('leaf', ellipse(x, y - 350 * size, 170 * size, 160 * size))
    picture.add('light leaf', blob(*((x + size * dx, y + size * dy) for dx, dy in ((-150, -390), (-80, -490), (30, -500), (90, -440), (0, -390), (-60, -330)))))
    for dx, dy in ((-90, -290), (0, -330), (90, -360), (50, -250), (-40, -430), (-120, -370)):
        picture.add(fruit, ellipse(x + dx * size, y + dy * size, 27 * size))


# from the door to us, left and right
fan(470, 720, .56, 'dark leaf', 'leaf', count=7, spread=150)
pot(470, 815, .6, 'blue', 'yellow')
citrus(1150, 790, .72, 'yellow')
pot(1150, 815, .6)
citrus(250, 950, 1.02, 'clay')
pot(250, 980, .92, 'pink', 'white')
fan(1400, 850, .92, 'light leaf', 'leaf', count=7, spread=130)
pot(1400, 1000, .95, 'blue', 'yellow')
fan(20, 1230, 1, 'dark leaf', 'light leaf', count=7, spread=150, width=110)
fan(1600, 1240, 1.04, 'dark leaf', 'leaf', count=7, spread=160, width=116)
# baskets that hang from the ridge
for x, y, size in ((560, 250, .9), (1040, 250, .9)):
    picture.add('dark leaf', polygon((x - 9, -20), (x + 9, -20), (x + 9, y), (x - 9, y)))
    for angle in (20, 160, 60, 120, 90):
        picture.add_leaf('light leaf', 'leaf', x, y + 20, 180 * size, 60, angle)
    picture.add('clay', ellipse(x, y, 92 * size, 80 * size) & rectangle(x - 100, y, 200, 100))
    for k in range(-2, 3):
        picture.add('pink' if k % 2 else 'yellow', ellipse(x + 42 * k * size, y - 8 - (18 if k % 2 else 0), 30 * size))
# the can, and what it left behind
picture.add('deep glass', blob((690, 1130), (800, 1090), (960, 1100), (1010, 1150), (900, 1180), (740, 1176)))
picture.add('yellow', ribbon([(720, 1110), (640, 1050), (600, 980)], [44, 30, 24]), turn(rectangle(560, 950, 84, 36, 10), -30, 602, 968), rectangle(690, 980, 170, 160, 24))
picture.add('yellow', ribbon([(850, 1010), (920, 1010), (930, 1080), (850, 1116)], [24, 24, 24, 24]))
picture.add('clay', rectangle(690, 1030, 170, 36))
