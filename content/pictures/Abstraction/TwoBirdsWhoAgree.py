from draw import *

picture = Drawing('Two Birds Who Agree', {
    'night': '#1E1B2E', 'cream': '#FFF4E0', 'wine': '#B3202F', 'red': '#DD4B45', 'coral': '#F28C78', 'green': '#1E6B5C', 'mint': '#3F9C86', 'pale mint': '#93CDB9', 'gold': '#F2B632', 'blue': '#4569A8'})


def both(colour, *shapes):
    for shape in shapes:
        picture.add(colour, shape, mirror(shape))


def both_leaf(dark, light, *place):
    one = Drawing()
    one.add_leaf(dark, light, *place)
    picture.place(one, 0, 0)
    x, y, length, width, angle = place
    other = Drawing()
    other.add_leaf(light, dark, 1600 - x, y, length, width, 180 - angle)
    picture.place(other, 0, 0)


def tulip(x, y, size, angle, outer, inner, heart):
    for side in (0, 1):
        flower = Drawing()
        for a in (-34, 34):
            flower.add(outer, petal(0, 0, 190, 96, a - 90, .55))
        flower.add(inner, petal(0, 0, 176, 100, -90, .55))
        flower.add(heart, petal(0, -30, 96, 46, -90, .55))
        picture.place(flower, 1600 - x if side else x, y, size, -angle if side else angle, bool(side))


# the tree
both('mint', ribbon([(800, 1010), (640, 960), (500, 1000), (380, 1080)], [26, 26, 24, 22]), ribbon([(800, 640), (690, 500), (560, 420), (520, 300)], [26, 26, 24, 22]))
picture.add('mint', rectangle(786, 260, 28, 800))
for place in ((770, 900, 190, 92, -150), (770, 560, 170, 84, -170), (590, 975, 150, 76, -80), (500, 1010, 140, 74, 70), (560, 400, 150, 76, 190)):
    both_leaf('green', 'pale mint', *place)
tulip(520, 310, 1.05, -18, 'red', 'coral', 'gold')
tulip(370, 1080, 1, -66, 'blue', 'pale mint', 'gold')

# the sun on top, the heart below
for colours, length, width, count in ((('wine', 'red'), 196, 96, 12), (('gold', 'cream'), 122, 66, 10)):
    for first in (0, 1):
        picture.add(colours[first], *(petal(800, 230, length, width, 360 / count * i - 90, .66) for i in range(first, count, 2)))
picture.add('wine', ellipse(800, 230, 44))
heart = blob((800, 1170), (640, 1010), (660, 900), (740, 880), (800, 940), (860, 880), (940, 900), (960, 1010))
picture.add('red', heart)
picture.add('cream', stretch(heart, .66, .66, 800, 1010))
picture.add('wine', *(petal(800, 1000, 70, 42, 72 * i - 90, .62) for i in range(5)))
picture.add('gold', ellipse(800, 1000, 20))

# the birds
for side in (0, 1):
    bird = Drawing()
    for i, (angle, colour) in enumerate([(158, 'gold'), (206, 'gold'), (170, 'mint'), (194, 'red'), (182, 'cream')]):
        bird.add(colour, petal(-90, 20, 310, 76, angle, .8))
    bird.add('gold', polygon((232, -130), (312, -92), (232, -74)))
    bird.add('wine', *(ribbon([(x, 110), (x + 10, 200)], [24, 22]) for x in (-10, 60)))
    bird.add('coral', *(petal(166, -170, 86, 34, a, .7) for a in (-130, -95, -60)))
    bird.add('cream', blob((250, -110), (180, -184), (100, -140), (40, -60), (-80, -40), (-170, 30), (-60, 120), (80, 120), (190, 30), (220, -50)))
    bird.add('red', blob((200, -10), (150, 74), (80, 116), (-10, 124), (60, 60), (130, 10)))
    for i, colour in enumerate(('blue', 'pale mint', 'mint')):
        bird.add(colour, petal(90 - 22 * i, -20 + 8 * i, 220 - 52 * i, 130 - 32 * i, 164, .5))
    bird.add('night', ellipse(180, -112, 21))
    picture.place(bird, 1220 if side else 380, 700, 1.02, 8 if side else -8, bool(side))
for x, y in ((120, 130), (300, 320), (100, 500), (240, 900), (90, 1100), (320, 110), (560, 1140)):
    flower = [petal(x, y, 56, 38, 90 * i + 45, .64) for i in range(4)]
    both('gold' if y % 200 else 'coral', join(*flower, ellipse(x, y, 20)))
