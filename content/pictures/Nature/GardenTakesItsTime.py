from draw import *

picture = Drawing('A Garden Path, in No Hurry', {
    'sky': '#C9E4EE', 'haze': '#D7E3B0', 'far': '#A9CB8E', 'hedge': '#4E8F5F', 'light hedge': '#78B36E', 'dark': '#1F5145', 'path': '#E9C597', 'light path': '#F7E2BC',
    'rose': '#D94F70', 'pink': '#F19AA8', 'white': '#FFFDF4', 'gold': '#F3B23E', 'violet': '#7C6BB5', 'light violet': '#B3A4DA'})
EYE = 500


def at(x, y, near):
    """A place on the path's own map: x and y as they are at the very front."""
    return 800 + x * near, EYE + y * near


def flower(colour, other, x, y, size):
    if size > 50:
        for i in range(6):
            picture.add(colour if i % 2 else other, petal(x, y, size, size * .86, 60 * i + x % 50, .66))
        picture.add('gold', ellipse(x, y, size * .36))
    else:
        picture.add(colour, ellipse(x, y, size))
        if size > 36:
            picture.add('gold', ellipse(x, y, size * .5))


picture.add('haze', ground((-80, 420), (400, 360), (800, 400), (1200, 350), (1680, 420)))
picture.add('far', rectangle(-20, EYE - 20, 1640, 800))
# the path, one slab behind the other
steps = [1.3, .95, .7, .52, .39, .29, .22, .165]
for i, (near, far) in enumerate(zip(steps, steps[1:])):
    for k in range(4 if i < 5 else 1):
        left, right = (-330 + 165 * k, -165 + 165 * k) if i < 5 else (-330, 330)
        picture.add('haze' if i == 5 else 'light path' if (i + k) % 2 else 'path', polygon(at(left, 640, near), at(right, 640, near), at(right, 640, far), at(left, 640, far)))
# where it leads: a white bench
picture.add('white', rectangle(744, 556, 112, 22), rectangle(740, 588, 120, 24), rectangle(748, 590, 20, 52), rectangle(832, 590, 20, 52))

arches = [.26, .42, .66, 1.04]
for i, near in enumerate(arches):
    before = arches[i - 1] if i else .17
    for s in (-1, 1):
        # hedge and flower bed between this arch and the one behind it
        picture.add('hedge' if i % 2 else 'light hedge', polygon(at(s * 560, 60, before), at(s * 560, 60, near), at(s * 1400, 60, near), at(s * 1400, 700, near), at(s * 560, 640, near), at(s * 560, 640, before)))
        count = 3 if i else 2
        for k in range(count):
            t = before + (near - before) * (k + .5) / count
            x, y = at(s * 470, 590, t)
            picture.add('violet' if (k + i) % 2 else 'light violet', ellipse(x, y, 150 * t, 120 * t) & (rectangle(at(-500, 0, near)[0], 0, 1000 * near, 1300)))
    ring = (rectangle(800 - 560 * near, EYE - 60 * near, 1120 * near, 720 * near) | ellipse(800, EYE - 50 * near, 560 * near, 470 * near)) \
        - rectangle(800 - 430 * near, EYE - 60 * near, 860 * near, 900 * near) - ellipse(800, EYE - 50 * near, 430 * near, 345 * near)
    picture.add('dark' if i % 2 else 'hedge', ring)
    count = (7, 9, 11, 15)[i]
    if i == 3:
        for k in range(0, 28, 2):
            a = math.pi * ((k + .5) / 28 * 1.36 - .18)
            x, y = -math.cos(a) * 495, -50 - math.sin(a) * 408
            if a < 0 or a > math.pi:
                x, y = math.copysign(495, x), -50 + 760 * (-a if a < 0 else a - math.pi)
            outwards = math.degrees(math.atan2(min(y, 0) + 50 if y < -50 else 0, x))
            picture.add_leaf('hedge', 'light hedge', *at(x, y, near), 136, 74, outwards + (150 if k % 4 else 30))
    for k in range(count):
        a = math.pi * (k / (count - 1) * 1.36 - .18)
        x, y = -math.cos(a) * 495, -50 - math.sin(a) * 408
        if a < 0 or a > math.pi:
            x, y = math.copysign(495, x), -50 + 760 * (-a if a < 0 else a - math.pi)
        px, py = at(x, y, near)
        flower(*(('rose', 'pink') if k % 2 else ('white', 'pink')), px, py, (72 if k % 2 else 62) * near)
# and in front of everything, cut by the frame
for i, (x, y, size) in enumerate(((60, 1130, 84), (210, 1170, 70), (1540, 1130, 84), (1390, 1170, 70))):
    for angle in (-130, -50):
        picture.add_leaf('dark', 'light hedge', x, y + 20, 130, 62, angle)
    flower('violet', 'light violet', x, y, size)
