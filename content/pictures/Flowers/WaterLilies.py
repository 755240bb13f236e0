import math

from draw import *

picture = Drawing('Lilies, Before the Wind', {
    'water': '#2F5F73', 'ring': '#447B8C', 'pad': '#5E9A78', 'light pad': '#8DBF8E', 'dark pad': '#3B7466', 'white': '#FFFBF2', 'rose': '#F3C3C8', 'pink': '#DB8098', 'gold': '#F2B53A', 'fish': '#EE7A44'})


def pad(x, y, radius, angle, dark, light):
    notch = polygon((x, y), *((x + radius * 1.3 * math.cos(math.radians(angle + s)), y + radius * 1.3 * math.sin(math.radians(angle + s))) for s in (-13, 13)))
    picture.add_halves(dark, light, ellipse(x, y, radius, radius * .94) - notch, x, y, angle)


def lily(x, y, size, angle, outer, inner, heart):
    flower = Drawing()
    for count, length, width, colours, start in ((8, 190, 92, outer, 0), (6, 128, 74, inner, 22)):
        for colour, first in ((colours[0], 0), (colours[1], 1)):
            flower.add(colour, *(leaf(0, 0, length, width, start + 360 / count * i, .56) for i in range(first, count, 2)))
    flower.add(heart, ellipse(0, 0, 40))
    picture.place(flower, x, y, size, angle)


for radius in (300, 180):
    picture.add('ring', ellipse(790, 300, radius, radius * .9) - ellipse(790, 300, radius - 30, radius * .9 - 30))
koi = Drawing()
koi.add('fish', blob((-170, 0), (-80, -54), (60, -50), (150, 0), (60, 50), (-80, 54)), leaf(130, 0, 150, 80, 24), leaf(130, 0, 150, 80, -24))
koi.add('fish', leaf(-40, -30, 120, 56, -60), leaf(-40, 30, 120, 56, 60))
koi.add('white', blob((-60, -40), (10, -44), (30, 0), (0, 40), (-50, 20)))
picture.place(koi, 800, 310, 1.1, -28)
for p in ((190, 180, 270, 60, 'pad', 'light pad'), (1440, 260, 300, 150, 'dark pad', 'pad'), (420, 830, 330, -50, 'dark pad', 'pad'), (1130, 900, 300, 200, 'pad', 'light pad'),
          (60, 1130, 210, -80, 'light pad', 'dark pad'), (1560, 1090, 220, 230, 'pad', 'dark pad'), (760, 1180, 150, -100, 'light pad', 'pad'), (1130, 60, 130, 90, 'light pad', 'pad')):
    pad(*p)
lily(470, 790, 1.25, 10, ('rose', 'white'), ('pink', 'rose'), 'gold')
lily(1350, 330, 1.05, 0, ('white', 'rose'), ('rose', 'white'), 'gold')
lily(1200, 960, .8, 30, ('pink', 'rose'), ('white', 'rose'), 'gold')
