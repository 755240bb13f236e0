import math

from draw import *

picture = Drawing('Oranges, Thinking of Summer', {
    'cloth': '#DCEBF2', 'blue': '#7FAFD0', 'peel': '#EE7A2B', 'orange': '#F9A23F', 'light orange': '#FCC56C', 'white': '#FFF9EC', 'lemon': '#F4CC3A', 'light lemon': '#FBE588', 'red': '#D5484A', 'rose': '#EF8D7E', 'leaf': '#3F7F5A', 'light leaf': '#83B271'})

for x in (210, 620, 1030, 1440):
    picture.add('blue', rectangle(x, -20, 60, 1240))


def slice_of(x, y, radius, angle, peel, dark, light, count=8):
    fruit = Drawing()
    fruit.add(peel, ellipse(0, 0, radius))
    fruit.add('white', ellipse(0, 0, radius * .88))
    for i in range(count):
        a, b = (math.tau * (i + k) / count for k in (0, 1))
        wedge = polygon((0, 0), (radius * 2 * math.cos(a), radius * 2 * math.sin(a)), (radius * 2 * math.cos(b), radius * 2 * math.sin(b)))
        fruit.add(light if i % 2 else dark, grow(grow(wedge & ellipse(0, 0, radius * .8), -30), 18))
    picture.place(fruit, x, y, 1, angle)


for x, y, length, angle in ((1000, 480, 420, -100), (980, 500, 380, -44), (420, 860, 400, 120), (400, 830, 360, 170)):
    picture.add_leaf('leaf', 'light leaf', x, y, length, 170, angle)
slice_of(330, 330, 300, 8, 'peel', 'orange', 'light orange')
slice_of(1400, 270, 290, 20, 'lemon', 'lemon', 'light lemon')
slice_of(860, 720, 370, 0, 'red', 'red', 'rose', 10)
slice_of(1420, 960, 300, 12, 'peel', 'orange', 'light orange')
slice_of(240, 1080, 230, 4, 'lemon', 'lemon', 'light lemon')
