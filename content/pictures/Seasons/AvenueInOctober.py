import math
import random

from draw import *

picture = Drawing('The Avenue, Letting Go', {
    'mist': '#F8DFB8', 'far': '#F3C98B', 'gold': '#F2AE3D', 'orange': '#E57F2E', 'red': '#C4452F', 'wine': '#8A2C3A', 'bark': '#4A2C35', 'far bark': '#A9705A', 'path': '#D9B28C', 'light path': '#EBCFA9',
    'grass': '#8C9A4A', 'blue': '#3F6E8C', 'cream': '#FFF9EC'})
random.seed(9)

picture.add('far', blob((380, 640), (420, 300), (800, 190), (1180, 300), (1220, 640)))
picture.add('mist', blob((640, 640), (660, 440), (800, 370), (940, 440), (960, 640)))
picture.add('grass', rectangle(-20, 630, 1640, 700))
path = polygon((740, 630), (860, 630), (1500, 1220), (100, 1220))
picture.add('path', path)
for top, bottom in ((672, 724), (800, 900), (1010, 1130)):
    picture.add('light path', path & rectangle(0, top, 1600, bottom - top))

def crown(x, y, r):
    return join(ellipse(x, y, r * .85, r * .7), *(ellipse(x + r * .72 * math.cos(math.tau * k / 7), y + r * .55 * math.sin(math.tau * k / 7), r * .42) for k in range(7)))


for depth, bark, one, other in ((.14, 'far bark', 'gold', 'far'), (.33, 'far bark', 'orange', 'gold'), (.62, 'bark', 'red', 'orange'), (1.02, 'bark', 'wine', 'red')):
    for side in (-1, 1):
        x, foot, w = 800 + side * (110 + 700 * depth), 640 + 460 * depth, 26 + 80 * depth
        top, r = 500 - 360 * depth, 80 + 270 * depth
        picture.add(bark, polygon((x - w * .4, top), (x + w * .4, top), (x + w * .7, foot), (x - w * .7, foot)))
        picture.add(one, crown(x, top, r))
        picture.add(other, crown(x - side * r * .12, top - r * .16, r * .58))

# somebody with an umbrella, which won't help against leaves
walker = Drawing()
walker.add('bark', rectangle(-34, 70, 26, 100, 8), rectangle(8, 70, 26, 100, 8))
walker.add('blue', blob((0, -80), (48, -40), (66, 90), (-66, 90), (-48, -40)))
walker.add('cream', rectangle(-58, 10, 116, 30, 8))
canopy = ellipse(0, -50, 170, 150) & rectangle(-200, -300, 400, 250)
walker.add('cream', canopy)
walker.add('blue', canopy & ellipse(0, -50, 104, 160))
walker.add('cream', canopy & ellipse(0, -50, 38, 160))
picture.place(walker, 800, 790, .9)

# leaves in the air and on the ground, none upon another
placed, pairs = [(800, 700, 190), (800, 880, 120)], (('gold', 'orange'), ('red', 'wine'), ('orange', 'red'), ('cream', 'gold'))
for i in range(900):
    x, y = random.randrange(40, 1560), random.randrange(60, 1170)
    size = 110 + 60 * max(0, (y - 600) / 600)
    if y < 640 and abs(x - 800) > 170 or any((x - a) ** 2 + (y - b) ** 2 < (size * .62 + c) ** 2 for a, b, c in placed):
        continue
    placed.append((x, y, size * .62))
    angle, (one, other) = random.randrange(360), pairs[len(placed) % 4]
    dx, dy = math.cos(math.radians(angle)) * size / 2, math.sin(math.radians(angle)) * size / 2
    picture.add_leaf(one, other, x - dx, y - dy, size, size * .62, angle, .45)
    if len(placed) > 30:
        break
