from draw import *

picture = Drawing('The Guitar Remembers the Garden', {
    'night': '#1E1B2E', 'pine': '#1E6B5C', 'green': '#3F9C86', 'mint': '#93CDB9', 'wood': '#C9803F', 'light wood': '#E9AE62', 'rim': '#8A4630', 'cream': '#FFF4E0', 'red': '#DD4B45', 'dark red': '#A81F35',
    'rose': '#F28C78', 'gold': '#F2B632', 'blue': '#5B79B8'})
AXIS = 600


def both(colour, *shapes):
    """Above the strings and, mirrored, below them."""
    for shape in shapes:
        picture.add(colour, shape, stretch(shape, 1, -1, 800, AXIS))


def both_leaf(dark, light, x, y, length, width, angle, widest=.45):
    for half, colour in zip(halves(leaf(x, y, length, width, angle, widest), x, y, angle), (dark, light)):
        both(colour, half)


def both_flower(x, y, size, outer, other, heart, count=8):
    for first in (0, 1):
        both(other if first else outer, *(petal(x, y, size, size * 3.6 / count * 1.5, 360 / count * k, .68) for k in range(first, count, 2)))
    both(heart, ellipse(x, y, size * .28))


# what grows around it
both('pine', ribbon([(1620, 380), (1380, 330), (1180, 180), (1060, -40)], [26, 24, 22, 20]), ribbon([(-40, 330), (60, 170), (220, 60), (300, -40)], [24, 22, 20, 20]))
for x, y, length, width, angle in ((1500, 350, 150, 74, -70), (1400, 330, 150, 74, 60), (1320, 290, 150, 74, -60), (1240, 230, 140, 74, 70), (1180, 170, 140, 74, -30), (1120, 90, 140, 70, 150),
                                   (20, 240, 140, 72, -130), (60, 170, 140, 72, 40), (140, 110, 130, 70, -130), (220, 60, 130, 70, 50)):
    both_leaf('pine', 'green', x, y, length, width, angle)
both_flower(1440, 170, 116, 'red', 'rose', 'gold')
both_flower(1290, 60, 84, 'cream', 'mint', 'red', 6)
both_flower(1560, 30, 80, 'gold', 'cream', 'dark red', 6)
both_flower(70, 40, 92, 'rose', 'cream', 'gold', 6)

# body and neck
upper = [(90, 600), (100, 420), (200, 250), (400, 190), (600, 260), (740, 330), (880, 300), (1010, 330), (1090, 450), (1110, 600)]
outline = blob(*upper, *((x, 1200 - y) for x, y in upper[-2:0:-1]))
picture.add('rim', grow(outline, 26))
picture.add('light wood', outline)
picture.add('wood', outline & blob((180, 600), (230, 380), (400, 290), (600, 350), (740, 420), (880, 390), (980, 430), (1010, 600), (980, 770), (880, 810), (740, 780), (600, 850), (400, 910), (230, 820)))
picture.add('rim', rectangle(1060, 484, 600, 232))
for k in range(3):
    picture.add('gold', rectangle(1190 + 150 * k, 484, 26, 232))

# inlays on the wood
for x, y, angle in ((330, 400, -150), (470, 380, -40), (870, 440, -20), (890, 440, 200)):
    both_leaf('pine', 'green', x, y, 130 if x < 600 else 90, 64, angle)
both_flower(400, 400, 92, 'red', 'rose', 'cream')
both_flower(880, 440, 62, 'blue', 'cream', 'gold', 6)
both('rim', *(ellipse(x, y, 21) for x, y in ((160, 520), (186, 420), (250, 330), (350, 262), (470, 246), (590, 300), (690, 350))))

# rosette around the sound hole
picture.add('cream', ellipse(700, 600, 178))
for i in (*range(2, 9), *range(12, 19)):      # none where the strings run
    picture.add('red' if i % 2 else 'pine', petal(700 + 112 * math.cos(math.tau * i / 20), 600 + 112 * math.sin(math.tau * i / 20), 62, 40, 18 * i, .6))
picture.add('night', ellipse(700, 600, 108))
# bridge and strings
picture.add('rim', rectangle(250, 470, 74, 260, 20))
picture.add('cream', *(grow(polygon((287, y), (1680, y + (600 - y) * .16), (1680, y + (600 - y) * .16 + .1)), 9.5) for y in (530, 600, 670)))
