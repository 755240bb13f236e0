import math

from draw import *

picture = Drawing('The Observatory Cat', {
    'floor': '#8A5A52', 'board': '#A36D5C', 'navy': '#1E2750', 'night': '#2F3F78', 'blue': '#4A66A8', 'gold': '#E3C04F', 'cream': '#FFF4DC',
    'orange': '#E5843F', 'light': '#F9BE8C', 'dark': '#B0552E', 'rose': '#E9A08F', 'plum': '#4A2B44'})

for i in range(0, 8, 2):
    picture.add('board', rectangle(-20, 150 * i, 1640, 150))
# a star chart on the floor, seen from above
picture.add('gold', ellipse(800, 600, 580))
picture.add('cream', ellipse(800, 600, 552))
for i in range(24):
    a, b = (math.tau * (i + k) / 24 for k in (0, 1))
    if i % 2:
        picture.add('blue', ellipse(800, 600, 552) & polygon((800, 600), *((800 + 900 * math.cos(t), 600 + 900 * math.sin(t)) for t in (a, b))))
picture.add('navy', ellipse(800, 600, 506))
picture.add('night', *(ellipse(800, 600, 506) & turn(petal(800, 600, 620, 260, 0, .7), 60 * i, 800, 600) for i in range(6)))
for i in range(12):
    a = math.tau * (i + .5) / 12
    for r, size in ((440, 38 if i % 2 else 26), (356, 24)):
        x, y = 800 + r * math.cos(a + (r < 400) * .2), 600 + r * math.sin(a + (r < 400) * .2)
        picture.add('cream' if i % 2 else 'gold', star(x, y, size + 10, 4 if i % 2 else 5, .5))

# the cat, curled up
cat = Drawing()
cat.add('orange', blob((0, -290), (190, -240), (290, -70), (270, 130), (130, 260), (-60, 280), (-230, 190), (-290, 0), (-200, -220)))
body = ellipse(0, 0, 300)
for angle in (-118, -88, -58, -28, 2):
    cat.add('dark', turn(petal(150, 0, 190, 62, 0, .6), angle, 0, 0) & ellipse(0, 0, 274))
tail = ribbon([(252, -60), (262, 60), (200, 210), (70, 280), (-70, 290), (-190, 250)], [70, 96, 100, 96, 88, 76]) | ellipse(-196, 247, 38) | ellipse(252, -60, 35)
cat.add('light', tail)
cat.add('dark', *(tail & turn(rectangle(0, -26, 400, 52), angle, 0, 0) for angle in (20, 50, 80)))
head = Drawing()
ears = join(*(grow(polygon((s * 36, -90), (s * 130, -196), (s * 140, -30)), 14) for s in (-1, 1)))
head.add('dark', grow(ears | ellipse(0, 0, 150, 124), 22))
head.add('light', ears)
for s in (-1, 1):
    head.add('rose', grow(polygon((s * 72, -100), (s * 116, -154), (s * 122, -70)), 6))
head.add('light', ellipse(0, 0, 150, 124))
head.add('dark', petal(0, -122, 74, 46, 90, .4))
head.add('cream', blob((-74, 50), (0, 8), (74, 50), (56, 104), (0, 116), (-56, 104)))
for s in (-1, 1):
    head.add('plum', grow(ribbon([(s * 72 - 36, -18), (s * 72 - 20, -2), (s * 72, 4), (s * 72 + 20, -2), (s * 72 + 36, -18)], [4, 8, 10, 8, 4]), 7))
head.add('rose', blob((-24, 40), (0, 34), (24, 40), (0, 66)))
cat.place(head, -90, 50, 1, 20)
picture.place(cat, 800, 600, .93)
