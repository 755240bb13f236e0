import math

from draw import *

picture = Drawing('Seven Swimmers in Yellow Caps', {
    'deep': '#1A7FA6', 'water': '#2FA3C0', 'light': '#6CCBD2', 'foam': '#DDF5EF', 'yellow': '#FFCB3D', 'dark yellow': '#F09A2B', 'skin': '#F9C39C', 'dark skin': '#CB8459', 'brown': '#8A4F3D',
    'red': '#E5484F', 'white': '#FFFBF0', 'navy': '#26396B'}, 'Rare')
X, Y = 800, 600



def around(radius, angle):
    return X + radius * math.cos(math.radians(angle)), Y + radius * math.sin(math.radians(angle))


def ripple(radius, wave, count=14, phase=0):
    return polygon(*(around(radius + wave * math.cos(math.radians(angle * count + phase)), angle) for angle in range(360)))


for colour, radius, wave in [('water', 860, 26), ('deep', 760, 26), ('water', 655, 26), ('light', 560, 30), ('water', 460, 30)]:
    picture.add(colour, ripple(radius, wave, 7, 270))
for i in range(40):
    picture.add(('red', 'white')[i % 2], ellipse(*around(806, 9 * i), 38))

# seven of them hold hands, and their legs are the petals of a flower
SEVENTH = 360 / 7
skins = ['skin', 'dark skin', 'skin', 'brown', 'skin', 'dark skin', 'brown']
for i, skin in enumerate(skins):
    angle = SEVENTH * i - 90
    for side in (-1, 1):
        picture.add(skin, ribbon([around(306, angle + side * 3), around(322, angle + side * 14), around(296, angle + side * SEVENTH / 2)], [54, 46, 40]))
        picture.add('foam', petal(*around(505, angle + SEVENTH / 2 + side * 7), 84, 50, angle + SEVENTH / 2 + side * 26, .62))
    picture.add('foam', petal(*around(500, angle + SEVENTH / 2), 110, 54, angle + SEVENTH / 2, .62))

swimmer = {}
for skin in set(skins):
    drawing = swimmer[skin] = Drawing()
    for side in (-1, 1):
        drawing.add(skin, ribbon([(210, side * 26), (280, side * 40), (370, side * 30)], [52, 48, 32]), ellipse(374, side * 30, 24, 16))
    suit = blob((70, 0), (84, -52), (150, -40), (226, -56), (256, 0), (226, 56), (150, 40), (84, 52))
    drawing.add('red', suit)
    drawing.add('white', suit & rectangle(130, -100, 40, 200))
    drawing.add(skin, ellipse(12, 0, 62))
    drawing.add('yellow', ellipse(-10, 0, 64))
    drawing.add('dark yellow', ellipse(-10, 0, 64) & rectangle(-100, -15, 200, 30))
for i, skin in enumerate(skins):
    picture.add('white', ellipse(*around(296, SEVENTH * (i + .5) - 90), 30))
    picture.place(swimmer[skin], *around(214, SEVENTH * i - 90), .93, SEVENTH * i - 90)

# the eighth has brought its own cap
picture.add('light', ripple(138, 8, 7, 90))
duck = Drawing()
duck.add('white', blob((-112, 0), (-60, -56), (20, -62), (70, 0), (20, 62), (-60, 56)))
duck.add('foam', petal(34, -30, 110, 46, 174, .4), petal(34, 30, 110, 46, 186, .4))
duck.add('red', grow(polygon((98, -16), (136, 0), (98, 16)), 10))
duck.add('yellow', ellipse(62, 0, 50))
duck.add('navy', ellipse(78, -27, 14), ellipse(78, 27, 14))
picture.place(duck, X, Y, 1, -50)
