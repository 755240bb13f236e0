import math

from draw import *

picture = Drawing('Cherry Pie, Two Forks', {
    'cloth': '#DDE9E2', 'check': '#B7D2C7', 'deep check': '#8FB8A9', 'dish': '#FFFDF6', 'crust': '#E3A253', 'light crust': '#F4C77C', 'juice': '#8E1C34', 'cherry': '#C9304A', 'silver': '#6D7F8C', 'shine': '#F2929A'})

for i in range(0, 8, 2):
    picture.add('check', rectangle(200 * i + 100, -10, 200, 1230))
for y in (100, 500, 900):
    for i in range(8):
        picture.add('check' if i % 2 else 'deep check', rectangle(200 * i - 100, y, 200, 200))
    picture.add('check', rectangle(1500, y, 200, 200))
picture.add('dish', ellipse(800, 600, 545))
for i in range(28):
    a = math.tau * i / 28
    picture.add('crust' if i % 2 else 'light crust', ellipse(800 + 442 * math.cos(a), 600 + 442 * math.sin(a), 66))
inside = ellipse(800, 600, 416)
picture.add('juice', inside)
strips, gap = 4, 196
middle = [(k - 1.5) * gap for k in range(strips)]
for i in range(-2, 3):
    for k in range(-2, 3):
        x, y = 800 + i * gap, 600 + k * gap
        if math.hypot(x - 800, y - 600) < 340:
            picture.add('cherry', ellipse(x, y, 50))
            picture.add('shine', ellipse(x - 16, y - 14, 17))
for m in middle:
    picture.add('light crust', inside & rectangle(800 + m - 42, 0, 84, 1200))
for k, m in enumerate(middle):
    picture.add('crust', inside & rectangle(200, 600 + m - 42, 1200, 84))
    for i, n in enumerate(middle):
        if (i + k) % 2:
            picture.add('light crust', inside & rectangle(800 + n - 42, 600 + m - 60, 84, 120))


def fork(x, angle, flip=False):
    one = Drawing()
    one.add('silver', soften(join(ribbon([(0, -90), (0, 60), (0, 440)], [44, 34, 58]), ellipse(0, 440, 29), rectangle(-64, -190, 128, 130, 50), *(rectangle(t - 14, -350, 28, 220, 13) for t in (-50, 0, 50))), 4))
    picture.place(one, x, 600, 1, angle)


fork(130, -3)
fork(1470, 4)
