import math

from draw import *

picture = Drawing('Tide Pool, Full House', {
    'rock': '#4A4458', 'light rock': '#6B6480', 'pale rock': '#938AA6', 'water': '#2F8C95', 'shallow': '#66BDB4', 'sand': '#F1E0B6', 'coral': '#E5624B', 'orange': '#F2974A', 'yellow': '#F8C95C',
    'pink': '#EFA0AE', 'plum': '#7C2F5C', 'moss': '#4F7F4A', 'leaf': '#9CC06A', 'navy': '#22355E', 'white': '#FFF9EE'})

for x, y, w, h, colour in ((60, 60, 360, 300, 'light rock'), (800, -40, 420, 160, 'pale rock'), (1560, 60, 360, 300, 'light rock'), (1640, 620, 200, 330, 'pale rock'), (1540, 1160, 380, 270, 'light rock'),
                           (800, 1230, 420, 150, 'pale rock'), (60, 1150, 380, 270, 'light rock'), (-40, 600, 200, 330, 'pale rock')):
    picture.add(colour, blob((x - w, y), (x - w * .6, y - h * .8), (x + w * .3, y - h), (x + w, y - h * .2), (x + w * .7, y + h * .8), (x - w * .3, y + h)))
pool = blob((80, 600), (150, 250), (440, 110), (800, 130), (1180, 90), (1470, 260), (1500, 600), (1480, 940), (1170, 1100), (800, 1060), (430, 1110), (130, 930))
picture.add('sand', grow(pool, 40))
picture.add('shallow', pool)
picture.add('water', blob((230, 600), (330, 330), (800, 250), (1280, 320), (1380, 600), (1270, 890), (800, 950), (330, 880)))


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


fish = Drawing()
fish.add('navy', polygon((56, 0), (122, -44), (122, 44)))
fish.add('yellow', ellipse(0, 0, 84, 40))
fish.add('navy', ellipse(0, 0, 84, 40) & rectangle(-20, -60, 36, 120))

# weed leans in from the edge
for x, y, angles in ((610, 90, (60, 100)), (1530, 610, (160, 200)), (70, 590, (-20, 20)), (1010, 1100, (-110, -70))):
    for angle in angles:
        picture.add_leaf('moss', 'leaf', x, y, 230, 84, angle, .5)
for drawing, x, y, size, angle in ((starfish('orange', 'white'), 350, 330, 1.5, 12), (anemone('pink', 'white', 'plum'), 850, 240, 1.25, 0), (urchin('plum', 'pink', 'white'), 1260, 330, 1.5, 10),
                                   (anemone('orange', 'yellow', 'coral'), 360, 850, 1.5, 9), (crab('coral', 'orange'), 800, 690, 1.5, -8), (starfish('yellow', 'orange'), 1240, 860, 1.5, 30),
                                   (fish, 400, 590, 1.2, -10), (fish, 1190, 590, 1.2, 170)):
    picture.place(drawing, x, y, size, angle)
