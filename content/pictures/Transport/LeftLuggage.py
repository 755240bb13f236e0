from draw import *

picture = Drawing('Left Luggage', {
    'wall': '#2F4A4A', 'shelf': '#8B5A3C', 'plank': '#C98B5A', 'red': '#C4433B', 'rose': '#E08A7C', 'mustard': '#DE9F3C', 'straw': '#F2CF8A', 'green': '#3F7F62',
    'mint': '#93C7A4', 'blue': '#35618F', 'pale blue': '#8DB6D4', 'plum': '#5B2F4A', 'cream': '#FFF4DE'})


def case(width, height, colour, other, metal, kind=0):
    """Stands on (0, 0)."""
    it = Drawing()
    body = rectangle(-width / 2, -height, width, height, 26)
    it.add(metal, rectangle(-56, -height - 46, 112, 90, 30))
    it.add('wall', rectangle(-30, -height - 20, 60, 80, 12))
    it.add(colour, body)
    if kind == 0:           # two belts
        for x in (-width * .3, width * .3):
            it.add(other, rectangle(x - 22, -height, 44, height))
            it.add(metal, rectangle(x - 30, -height * .62, 60, 44, 10))
    elif kind == 1:         # corners and a label
        for x in (-1, 1):
            for y in (0, -height):
                it.add(other, body & ellipse(x * width / 2, y, 72))
        it.add(metal, rectangle(-width * .2, -height * .66, width * .4, height * .34, 12))
        it.add(other, ellipse(0, -height * .49, 24))
    elif kind == 2:         # stripes
        for i in range(1, 5, 2):
            it.add(other, body & rectangle(-width / 2 + width / 5 * i, -height, width / 5, height))
        it.add(metal, rectangle(-width / 2, -height * .58, width, 36))
    else:                   # stickers from everywhere
        it.add(other, body & rectangle(-width / 2, -height * .4, width, 30))
        it.add(metal, star(-width * .24, -height * .7, 40, 5, .5))
        it.add('cream', ellipse(width * .2, -height * .7, 42, 34, -14))
        it.add('straw' if colour != 'mustard' else 'red', turn(rectangle(-width * .1, -height * .28, 90, 56, 6), 12, 0, -height * .2))
    return it


def hat_box(radius, colour, other, band):
    it = Drawing()
    disc = ellipse(0, -radius, radius)
    it.add(colour, disc)
    for i in range(-2, 3, 2):
        it.add(other, disc & rectangle(i * radius * .4 - radius * .2, -2 * radius, radius * .4, 2 * radius))
    it.add(band, ellipse(0, -radius, radius * .42))
    it.add(other, star(0, -radius, radius * .3, 5, .55))
    return it


def trumpet_case(colour, other, metal):
    it = Drawing()
    shape = soften(join(ellipse(0, -110, 108), ellipse(0, -300, 84), rectangle(-46, -420, 92, 320, 40)), 24)
    it.add(colour, shape)
    it.add(other, shape & rectangle(-200, -232, 400, 46))
    it.add(metal, ellipse(0, -110, 46), rectangle(-20, -360, 40, 76, 10))
    return it


def cage():
    it = Drawing()
    dome = soften(join(ellipse(0, -220, 110), rectangle(-110, -220, 220, 200)), 4)
    it.add('mustard', ellipse(0, -342, 30))
    it.add('cream', dome)
    it.add('blue', blob((-70, -96), (-40, -190), (20, -220), (64, -180), (50, -100), (0, -70)))
    it.add('mustard', polygon((56, -194), (100, -176), (58, -160)))
    it.add('pale blue', petal(-20, -150, 80, 44, 130, .5))
    it.add('mustard', *(dome & rectangle(x - 10, -400, 20, 400) for x in (-80, 0, 80)), rectangle(-126, -34, 252, 34, 8))
    return it


shelves = [(340, [(150, case(250, 190, 'red', 'plum', 'straw', 0)), (404, hat_box(106, 'rose', 'cream', 'red')), (680, case(290, 230, 'blue', 'pale blue', 'cream', 1)),
                  (960, case(210, 180, 'mustard', 'straw', 'plum', 2)), (1200, trumpet_case('plum', 'red', 'mustard')), (1460, case(260, 210, 'green', 'mint', 'cream', 3))]),
           (750, [(110, case(260, 250, 'green', 'mint', 'straw', 2)), (410, case(290, 140, 'mustard', 'red', 'plum', 0)), (715, cage()),
                  (1010, case(310, 240, 'rose', 'red', 'cream', 3)), (1310, case(220, 200, 'pale blue', 'blue', 'plum', 1)), (1534, hat_box(100, 'mint', 'green', 'cream'))]),
           (1160, [(160, case(300, 220, 'plum', 'rose', 'mustard', 1)), (450, trumpet_case('blue', 'pale blue', 'cream')), (745, case(320, 250, 'red', 'rose', 'straw', 2)),
                   (1050, hat_box(116, 'straw', 'mustard', 'plum')), (1390, case(360, 230, 'green', 'plum', 'mustard', 0))])]
for y, things in shelves:
    picture.add('plank', rectangle(-20, y, 1640, 24))
    picture.add('shelf', rectangle(-20, y + 24, 1640, 30))
    for x, thing in things:
        picture.place(thing, x, y)
small = case(200, 110, 'blue', 'cream', 'mustard', 0)
picture.place(small, 410, 610)
