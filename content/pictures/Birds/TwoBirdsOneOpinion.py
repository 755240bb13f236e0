from draw import *

picture = Drawing('Two Birds, One Opinion', {
    'night': '#1E1B2E', 'cream': '#FFF4E0', 'red': '#B3202F', 'coral': '#DD4B45', 'rose': '#F28C78', 'pine': '#1E6B5C', 'green': '#3F9C86', 'mint': '#93CDB9', 'gold': '#F2B632',
    'blue': '#3B66A8', 'sky': '#90BBE0', 'plum': '#5A3566'}, 'Rare')


def both(colour, *shapes):
    for shape in shapes:
        picture.add(colour, shape, mirror(shape))


def both_leaf(colour, other, x, y, length, width, angle):
    one, two = halves(leaf(x, y, length, width, angle, .5), x, y, angle)
    both(colour, one)
    both(other, two)


def blossom(x, y, size, outer, inner, heart):
    one = Drawing()
    for k in range(6):
        one.add(outer if k % 2 else inner, petal(0, 0, 90, 84, 60 * k - 90, .68))
    one.add(heart, ellipse(0, 0, 34))
    picture.place(one, x, y, size)
    if x != 800:
        picture.place(one, 1600 - x, y, size, 0, True)


# a scalloped edge
for k in range(9):
    picture.add(('red', 'pine')[k % 2], ellipse(800 + 200 * (k - 4), 0, 96, 64), ellipse(800 + 200 * (k - 4), 1200, 96, 64))
    picture.add('gold', ellipse(800 + 200 * (k - 4), 0, 50, 34), ellipse(800 + 200 * (k - 4), 1200, 50, 34))

# the tree they are discussing
both('green', ribbon([(800, 860), (700, 760), (520, 780), (400, 900), (270, 930)], [30, 28, 26, 24, 20]), ribbon([(800, 480), (700, 360), (540, 300), (380, 190), (250, 200)], [30, 28, 26, 24, 20]))
picture.add('green', rectangle(783, 300, 34, 700))
for x, y, angle in [(560, 774, -130), (470, 840, 100), (330, 926, -100), (620, 330, 110), (500, 270, -80), (430, 216, 130), (330, 186, -70)]:
    both_leaf('mint', 'green', x, y, 120, 64, angle)
for y in (420, 620, 740):
    both_leaf('mint', 'pine', 812, y, 130, 66, -36)
blossom(250, 210, 1.05, 'coral', 'rose', 'gold')
blossom(240, 960, 1.1, 'blue', 'sky', 'cream')
blossom(560, 1010, .9, 'coral', 'gold', 'plum')

# the flower on top
for angle, length, colour in ((-150, 240, 'red'), (-30, 240, 'red'), (-125, 270, 'coral'), (-55, 270, 'coral'), (-104, 280, 'rose'), (-76, 280, 'rose')):
    picture.add(colour, petal(800, 370, length, 120, angle, .62))
picture.add('gold', petal(800, 370, 230, 100, -90, .62))
picture.add('red', petal(800, 350, 130, 50, -90, .62))
picture.add('pine', blob((720, 330), (800, 372), (880, 330), (850, 410), (800, 430), (750, 410)))

# the pot
pot = blob((660, 900), (800, 890), (940, 900), (960, 1000), (900, 1110), (800, 1126), (700, 1110), (640, 1000))
picture.add('blue', pot)
picture.add('cream', pot & rectangle(500, 950, 600, 84))
for k in range(-2, 3):
    picture.add('coral' if k % 2 else 'plum', polygon((800 + 62 * k, 958), (800 + 62 * k + 28, 992), (800 + 62 * k, 1026), (800 + 62 * k - 28, 992)))
picture.add('gold', rectangle(640, 876, 320, 44, 20))

# the birds, nose to nose
for i, (angle, length) in enumerate([(150, 330), (168, 350), (186, 350), (204, 320)]):
    tail = petal(430, 610, length, 92, angle, .76)
    both(('plum', 'blue', 'red', 'plum')[i], tail)
    x, y = 430 + (length - 76) * math.cos(math.radians(angle)), 610 + (length - 76) * math.sin(math.radians(angle))
    both('gold', ellipse(x, y, 27))
both('gold', ribbon([(520, 680), (530, 770)], [22, 22]), ribbon([(580, 670), (590, 750)], [22, 22]))
body = blob((380, 590), (470, 520), (560, 470), (600, 390), (670, 370), (728, 420), (726, 520), (690, 630), (600, 706), (490, 706), (410, 660))
both('cream', body)
both('coral', body & blob((560, 560), (640, 500), (760, 500), (760, 700), (600, 760), (540, 650)))
both('rose', *(ellipse(x, y, 18) for x, y in ((640, 560), (610, 624), (666, 606))))
both('gold', grow(polygon((716, 420), (770, 452), (720, 474)), 5))
both('night', ellipse(668, 430, 21))
for k, (x, y) in enumerate(((618, 352), (660, 330), (704, 346))):
    both('gold', ellipse(x, y, 21))
both('blue', petal(600, 560, 290, 150, 164, .4))
for k, colour in enumerate(('sky', 'mint', 'gold')):
    both(colour, petal(566 - 66 * k, 572 + 18 * k, 70, 76 - 12 * k, 164, .6))
