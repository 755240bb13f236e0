import random

from draw import *

picture = Drawing('A Hat, Forgotten in the Meadow', {
    'meadow': '#4F7A50', 'leaf': '#2F5A42', 'light leaf': '#9CC27A', 'straw': '#E2B565', 'light straw': '#F8DF9F', 'ribbon': '#B8395A', 'white': '#FFFBEF', 'cream': '#FBD9BE', 'gold': '#EDAA2C',
    'rose': '#F2B3B6', 'pink': '#DE7392', 'coral': '#EE7D5C', 'red': '#C93C3F', 'blue': '#4C74BE', 'sky': '#A6C9EA', 'violet': '#7D59A5', 'lilac': '#C7AEE0'}, 'Legendary')


def flower(*rings, heart='gold', size=24):
    one = Drawing()
    for count, length, width, below, above, start in rings:
        for colour, first in ((below, 0), (above, 1)):
            one.add(colour, *(petal(0, 0, length, width, start + 360 / count * i, .68) for i in range(first, count, 2)))
    one.add(heart, ellipse(0, 0, size))
    return one


sprig = Drawing()
for angle in (-90, -28, -152):
    sprig.add_leaf('leaf', 'light leaf', 0, 44, 122, 66, angle)
kinds = {
    112: [flower((12, 112, 62, 'pink', 'rose', 0), (8, 74, 56, 'white', 'cream', 12)), flower((12, 112, 62, 'violet', 'lilac', 0), (8, 74, 56, 'rose', 'white', 12)),
          flower((12, 112, 62, 'red', 'coral', 0), (8, 74, 56, 'cream', 'rose', 12)), flower((12, 112, 62, 'blue', 'sky', 0), (8, 74, 56, 'white', 'lilac', 12))],
    84: [flower((10, 84, 50, 'white', 'cream', 0), size=32), flower((8, 84, 62, 'coral', 'red', 0), heart='leaf', size=28), flower((10, 84, 50, 'sky', 'blue', 0), heart='white', size=30), sprig, sprig],
    58: [flower((6, 58, 50, 'gold', 'cream', 0), heart='coral', size=20), flower((6, 58, 50, 'lilac', 'violet', 0), size=20), flower((6, 58, 50, 'rose', 'pink', 0), size=20)]}

chance, placed = random.Random(12), [(820, 590, 322)]
for size in kinds:
    while True:     # each as close to its two neighbours as it can be
        free = []
        for _ in range(2500):
            x, y = chance.uniform(-20, 1620), chance.uniform(-20, 1220)
            gaps = sorted(math.hypot(x - u, y - v) - size - s for u, v, s in placed)
            if gaps[0] > 4:
                free.append((sum(gaps[:2]), x, y))
        if not free or size > 100 and len(placed) > 20 or size > 80 and len(placed) > 52:
            break
        _, x, y = min(free)
        picture.place(kinds[size][len(placed) % len(kinds[size])], x, y, 1, chance.uniform(0, 90))
        placed.append((x, y, size))

hat = Drawing()
for outer, count, start in ((316, 20, 0), (238, 20, 0), (130, 10, 0)):
    if outer == 130:
        hat.add('ribbon', ellipse(0, 0, 164))
    for i in range(count):
        a, b = (math.tau * (i + k) / count + start for k in (0, 1))
        hat.add(('straw', 'light straw')[(i + (outer == 238)) % 2], ellipse(0, 0, outer) & polygon((0, 0), (900 * math.cos(a), 900 * math.sin(a)), (900 * math.cos(b), 900 * math.sin(b))))
hat.add('light straw', ellipse(0, 0, 46))
hat.add('ribbon', ribbon([(112, 104), (230, 170), (270, 290), (370, 340)], [44, 50, 50, 64]), ribbon([(112, 104), (160, 240), (130, 340), (190, 440)], [44, 50, 50, 64]))
hat.add('ribbon', *(petal(112, 104, 104, 74, angle, .7) for angle in (-40, 130)), ellipse(112, 104, 30))
picture.place(hat, 820, 590, 1)
