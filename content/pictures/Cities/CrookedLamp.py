from draw import *

picture = Drawing('The Street With the Crooked Lamp', {
    'sky': '#1F4A5C', 'halo': '#2F6B78', 'moon': '#F4F0D0', 'plum': '#5A3D6B', 'rose': '#A85A72', 'brick': '#7C4460', 'teal': '#3C8C88', 'window': '#F2A24B',
    'street': '#3C5591', 'stone': '#6583C0', 'light': '#FFE08A', 'bright': '#FFFFFF', 'cat': '#D9683C', 'ink': '#1E1D38', 'red': '#D8405F'})


def wall_point(side, depth, height):
    """On the houses left (-1) or right (1): depth from 0 (here) to 1 (the end of the street), height from 0 to 1."""
    x = 880 - 690 * depth
    bottom, top = 1250 - 400 * depth, -260 + 560 * depth
    return 800 + side * x, bottom + (top - bottom) * height


def on_wall(side, near, far, low, high):
    return polygon(*(wall_point(side, depth, height) for depth, height in ((near, low), (far, low), (far, high), (near, high))))


picture.add('halo', ellipse(800, 230, 330))
picture.add('moon', ellipse(800, 230, 175))
picture.add('brick', rectangle(600, 470, 400, 400))
picture.add('ink', polygon((560, 480), (800, 270), (1040, 480)))
picture.add('window', ellipse(800, 410, 32), rectangle(650, 540, 74, 96, 10), rectangle(876, 540, 74, 96, 10))
picture.add('teal', rectangle(750, 700, 100, 160, 50))

for side, colours in ((-1, ['rose', 'teal', 'plum']), (1, ['teal', 'plum', 'rose'])):
    for i, (near, far, high) in enumerate([(0, .42, 1.2), (.42, .73, .8), (.73, 1, .98)]):
        picture.add(colours[i], on_wall(side, near, far, 0, high))
        picture.add('ink', on_wall(side, near, far, high, high + .06))
        middle, step = (near + far) / 2, (far - near) * .14
        for row, low in enumerate((.38, .59, .8)):
            if low + .13 < high - .03:
                for k, (a, b) in enumerate(((near + step, middle - step * .6), (middle + step * .6, far - step))):
                    lit = (row * 2 + k + i + (side > 0)) % 3 == 0
                    picture.add('window' if lit else 'ink', on_wall(side, a, b, low, low + .13))
        picture.add('ink' if colours[i] != 'plum' else 'rose', on_wall(side, middle - step * 1.2, middle + step * 1.2, 0, .24))

picture.add('street', polygon((-80, 1250), (610, 850), (990, 850), (1680, 1250)))
for row, (y, size) in enumerate([(895, 46), (960, 62), (1040, 80), (1140, 104)]):
    for k in range(-4, 5):
        x = 800 + (k + row % 2 * .5) * size * 2.5
        if abs(x - 800) < (y - 850) * 1.725 + 190 - size * 1.4:
            picture.add('stone', ellipse(x, y, size * .8, size * .26))

# the lamp bends down to the one who reads
picture.add('light', polygon((640, 560), (760, 560), (980, 1100), (420, 1100)) | ellipse(700, 1100, 281, 56))
cat = Drawing()
cat.add('cat', ribbon([(70, -20), (150, -10), (190, -70), (160, -130)], [44, 42, 36, 30]), ellipse(160, -130, 15))
cat.add('cat', blob((0, -230), (70, -190), (106, -70), (90, 0), (-90, 0), (-106, -70), (-70, -190)))
cat.add('cat', *(grow(polygon((s * 24, -330), (s * 84, -380), (s * 90, -290)), 6) for s in (-1, 1)), ellipse(0, -270, 98, 82))
cat.add('ink', *(ellipse(s * 36, -262, 16, 19) for s in (-1, 1)))
cat.add('bright', blob((-40, -226), (0, -240), (40, -226), (30, -196), (-30, -196)))
cat.add('ink', grow(polygon((-12, -230), (12, -230), (0, -218)), 6))
for s in (-1, 1):
    cat.add('red', polygon((0, -120), (s * 130, -150), (s * 130, -30), (0, 0)))
    cat.add('bright', polygon((0, -136), (s * 112, -168), (s * 112, -56), (0, -24)))
    cat.add('cat', ellipse(s * 122, -80, 26, 22))
picture.place(cat, 700, 1110, 1.1)

picture.add('red', ribbon([(1090, 1130), (1080, 900), (1150, 720), (1060, 560), (1110, 400), (930, 330), (760, 340), (700, 470)], [44, 38, 36, 34, 32, 30, 28, 26]),
            rectangle(1026, 1100, 130, 56, 20))
picture.add('red', polygon((660, 450), (740, 450), (810, 570), (590, 570)))
picture.add('bright', ellipse(700, 574, 64, 48) & rectangle(0, 570, WIDTH, 200))
