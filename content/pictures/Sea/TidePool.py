import math

from draw import *

picture = Drawing('Tide Pool, Full House', {
    'rock': '#4A4458', 'light rock': '#6B6480', 'pale rock': '#938AA6', 'water': '#2F8C95', 'shallow': '#66BDB4', 'sand': '#F1E0B6', 'coral': '#E5624B', 'orange': '#F2974A', 'yellow': '#F8C95C',
    'pink': '#EFA0AE', 'plum': '#7C2F5C', 'moss': '#4F7F4A', 'leaf': '#9CC06A', 'navy': '#22355E', 'white': '#FFF9EE'}, 'Rare')

for x, y, w, h, colour in ((120, 100, 330, 250, 'light rock'), (700, 30, 360, 190, 'pale rock'), (1330, 90, 380, 250, 'light rock'), (1560, 620, 240, 330, 'pale rock'), (1350, 1130, 380, 230, 'light rock'),
                           (760, 1180, 380, 180, 'pale rock'), (150, 1110, 360, 230, 'light rock'), (20, 600, 230, 300, 'pale rock')):
    picture.add(colour, blob((x - w, y), (x - w * .6, y - h * .8), (x + w * .3, y - h), (x + w, y - h * .2), (x + w * .7, y + h * .8), (x - w * .3, y + h)))
pool = blob((220, 560), (330, 300), (620, 200), (900, 250), (1200, 210), (1390, 420), (1360, 700), (1400, 900), (1120, 1010), (780, 970), (440, 1010), (260, 840))
picture.add('sand', grow(pool, 36))
picture.add('shallow', pool)
picture.add('water', blob((380, 580), (460, 380), (760, 330), (1100, 350), (1240, 540), (1220, 800), (980, 880), (700, 850), (460, 840)))


def starfish(colour, dots):
    animal = Drawing()
    animal.add(colour, soften(grow(star(0, 0, 128, 5, .42), 14), 20))
    animal.add(dots, *(turn(petal(0, -34, 74, 32, -90, .5), 72 * i, 0, 0) for i in range(5)))
    return animal


def anemone(one, other, heart):
    animal = Drawing()
    for k, colour in enumerate((one, other)):
        animal.add(colour, *(petal(0, 0, 118, 56, 36 * i, .72) for i in range(k, 10, 2)))
    animal.add(heart, ellipse(0, 0, 48))
    animal.add(one, ellipse(0, 0, 22))
    return animal


def urchin(colour, petals, heart):
    animal = Drawing()
    animal.add(colour, star(0, 0, 112, 16, .76))
    animal.add(petals, *(turn(petal(0, -24, 54, 34, -90, .6), 72 * i, 0, 0) for i in range(5)))
    animal.add(heart, ellipse(0, 0, 17))
    return animal


def crab(colour, other):
    animal = Drawing()
    for s in (-1, 1):
        for leg in ([(80, 0), (150, -16), (186, 44)], [(80, 30), (136, 46), (152, 112)], [(50, 50), (88, 96), (84, 158)]):
            animal.add(colour, ribbon([(s * x, y) for x, y in leg], [24, 24, 20]))
        animal.add(colour, ribbon([(s * 60, -20), (s * 126, -60), (s * 110, -110)], [34, 30, 30]))
        animal.add(colour, ellipse(s * 92, -134, 52, 42, s * 30) - polygon((s * 92, -134), (s * 20, -190), (s * 70, -210)))
        animal.add('navy', ellipse(s * 34, -84, 20))
    animal.add(colour, ellipse(0, 0, 104, 76))
    animal.add(other, *(ellipse(x, y, 20, 17) for x, y in ((-44, -10), (0, 14), (44, -10))))
    return animal


def mussel(x, y, angle):
    picture.add('navy', petal(x, y, 128, 66, angle, .62))
    picture.add('pink' if x % 4 else 'white', petal(x + 12 * math.cos(math.radians(angle)), y + 12 * math.sin(math.radians(angle)), 92, 34, angle, .62))


fish = Drawing()
fish.add('navy', polygon((56, 0), (122, -44), (122, 44)))
fish.add('yellow', ellipse(0, 0, 84, 40))
fish.add('navy', ellipse(0, 0, 84, 40) & rectangle(-20, -60, 36, 120))

# weed leans in from the edge
for x, y, angles in ((300, 380, (-20, 20, 58)), (1330, 320, (120, 158, 196)), (1330, 880, (166, 204, 240)), (330, 900, (-80, -42, -6))):
    for i, angle in enumerate(angles):
        picture.add_leaf('moss', 'leaf', x, y, 200 if i == 1 else 160, 60, angle, .5)
for drawing, x, y, size, angle in ((starfish('orange', 'white'), 590, 460, 1.05, 12), (anemone('pink', 'white', 'plum'), 890, 350, 1, 0), (urchin('plum', 'pink', 'white'), 1150, 490, 1, 10),
                                   (anemone('orange', 'yellow', 'coral'), 560, 780, 1.0, 9), (crab('coral', 'orange'), 880, 640, .94, -10), (starfish('yellow', 'orange'), 1130, 790, 1, 30),
                                   (urchin('navy', 'shallow', 'yellow'), 900, 890, .95, 0), (fish, 420, 640, 1, -50), (fish, 690, 880, .8, 170), (fish, 1262, 640, .8, 100)):
    picture.place(drawing, x, y, size, angle)

# on dry land
for x, y, angle in ((70, 250, -50), (200, 350, -90), (130, 420, -160), (1480, 330, -60), (1420, 250, -100), (1520, 420, -10), (1500, 990, 40), (1440, 1060, 90), (1550, 920, -20)):
    mussel(x, y, angle)
for x, y, r in ((360, 110, 46), (480, 66, 40), (600, 100, 44), (980, 90, 46), (1090, 130, 40), (130, 980, 48), (236, 1076, 42), (104, 1110, 40), (620, 1120, 44), (740, 1130, 40), (1010, 1120, 46), (1130, 1130, 42)):
    picture.add('white', ellipse(x, y, r))
    picture.add('rock', ellipse(x, y, r * .55))
picture.place(starfish('orange', 'white'), 1240, 70, .8, 20)
picture.place(starfish('pink', 'plum'), 400, 1120, .74, 50)
