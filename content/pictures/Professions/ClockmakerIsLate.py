from draw import *

picture = Drawing('The Clockmaker Is Late', {
    'wall': '#2E4A4B', 'stripe': '#3A5C5A', 'ink': '#2A1F33', 'cream': '#FFF6E2', 'pale': '#F5DDB8', 'gold': '#E9AE3E', 'brass': '#C07F35', 'wood': '#8A4B3B', 'light wood': '#B56A5C',
    'red': '#C8414B', 'rose': '#EE9C94', 'blue': '#3E6FA3', 'sky': '#9CC8D8', 'green': '#5E9A6B', 'mint': '#B6D8A8', 'plum': '#7A4A7C'})
picture.add('stripe', rectangle(-20, -20, 332, 1260), rectangle(1288, -20, 332, 1260))


def hands(clock, radius, hour, minute, colour='ink'):
    clock.add(colour, join(*(turn(grow(polygon((0, 10), (0, -length), (.1, -length)), width), angle, 0, 0)
                             for length, width, angle in ((radius * .44, 11, hour), (radius * .68, 9, minute))), ellipse(0, 0, 19)))


def dots(clock, radius, size, *colours, count=12):
    for i in range(count):
        a = math.tau * i / count
        clock.add(colours[i % len(colours)], ellipse(radius * math.sin(a), -radius * math.cos(a), size))


def plain(rim, ring, face, *marks, hour=30, minute=200):
    clock = Drawing()
    for radius, colour in ((134, rim), (112, ring), (108, face)):
        clock.add(colour, ellipse(0, 0, radius))
    if len(marks) == 2:         # the hours are fields, not dots
        for i in range(8):
            a, b = (math.tau * (i + e) / 8 for e in (-.5, .5))
            clock.add(marks[i % 2], (ellipse(0, 0, 108) - ellipse(0, 0, 66)) & polygon((0, 0), (220 * math.sin(a), -220 * math.cos(a)), (220 * math.sin(b), -220 * math.cos(b))))
        hands(clock, 84, hour, minute)
    else:
        dots(clock, 80, 23, *marks, count=4)
        hands(clock, 88, hour, minute)
    return clock


def sun(rays, other, rim, face, hour, minute):
    clock = Drawing()
    for first in (0, 1):
        for i in range(first, 16, 2):
            clock.add(other if first else rays, leaf(0, 0, 146 if first else 134, 60, 22.5 * i, .62))
    clock.add(rim, ellipse(0, 0, 88))
    clock.add(face, ellipse(0, 0, 68))
    hands(clock, 84, hour, minute)
    return clock


def daisy(petals, other, face, hour, minute):
    """Each hour is a petal."""
    clock = Drawing()
    for first in (0, 1):
        clock.add(other if first else petals, *(petal(0, 0, 142, 76, 30 * i, .74) for i in range(first, 12, 2)))
    clock.add(face, ellipse(0, 0, 74))
    hands(clock, 92, hour, minute)
    return clock


def tile(frame, corner, face, *marks, hour=100, minute=300):
    clock = Drawing()
    clock.add(frame, rectangle(-130, -130, 260, 260, 26))
    for x in (-1, 1):
        for y in (-1, 1):
            clock.add(corner, petal(x * 116, y * 116, 74, 48, math.degrees(math.atan2(-y, -x)), .5))
    clock.add(face, ellipse(0, 0, 108))
    dots(clock, 80, 23, *marks, count=4)
    hands(clock, 88, hour, minute)
    return clock


def cuckoo(roof, house, face, bird):
    clock = Drawing()
    for x, colour in ((-46, 'brass'), (46, 'gold')):
        clock.add(colour, petal(x, 84, 72, 42, 90, .66))
    clock.add(house, polygon((-104, -60), (104, -60), (92, 100), (-92, 100)))
    clock.add(roof, grow(polygon((-132, -40), (0, -146), (132, -40), (100, -26), (0, -104), (-100, -26)), 4))
    clock.add('ink', rectangle(-28, -84, 56, 54, 24))
    clock.add(bird, ellipse(0, -56, 22))
    clock.add(face, ellipse(0, 34, 60))
    pointers = Drawing()
    hands(pointers, 62, 60, 180)
    clock.place(pointers, 0, 34)
    return clock


def cat(fur, face, *marks):
    clock = Drawing()
    clock.add(fur, grow(ribbon([(0, 90), (10, 130), (46, 150), (70, 128)], [24, 20, 18, 10]), 5))
    clock.add(fur, join(ellipse(0, 0, 122), *(grow(polygon((s * 20, -90), (s * 96, -138), (s * 108, -40)), 8) for s in (-1, 1))))
    clock.add(face, ellipse(0, 4, 98))
    dots(clock, 70, 22, *marks, count=4)
    hands(clock, 82, 320, 75)
    return clock


left = [[plain('gold', 'brass', 'cream', 'red', 'ink', 'ink', hour=40, minute=250), cuckoo('red', 'light wood', 'cream', 'gold')],
        [daisy('rose', 'cream', 'gold', 200, 320), plain('blue', 'blue', 'cream', 'sky', 'cream', hour=300, minute=130)],
        [tile('green', 'mint', 'cream', 'red', 'green', hour=75, minute=190), sun('gold', 'red', 'plum', 'pale', 250, 40)],
        [cat('ink', 'pale', 'plum', 'green'), plain('wood', 'wood', 'cream', 'mint', 'green', hour=10, minute=100)]]
right = [[sun('sky', 'cream', 'blue', 'mint', 70, 170), plain('red', 'red', 'pale', 'ink', 'red', 'red', hour=220, minute=340)],
         [plain('plum', 'plum', 'cream', 'gold', 'pale', hour=130, minute=20), tile('light wood', 'gold', 'pale', 'blue', 'wood', hour=340, minute=230)],
         [cuckoo('green', 'pale', 'sky', 'red'), daisy('gold', 'red', 'cream', 110, 300)],
         [plain('brass', 'brass', 'pale', 'rose', 'red', 'red', hour=260, minute=150), plain('sky', 'sky', 'cream', 'rose', 'cream', hour=30, minute=290)]]
for side, columns in ((left, (160, 464)), (right, (1136, 1440))):
    for row, clocks in enumerate(side):
        for x, clock in zip(columns, clocks):
            picture.place(clock, x, 152 + 300 * row, .98, (-4, 3, 0, 5)[(row + x // 100) % 4])
    for row in range(3):        # pocket watches between them
        middle = sum(columns) / 2
        y = 302 + 300 * row
        picture.add(('gold', 'rose', 'sky')[row], ellipse(middle, y, 44))
        picture.add('cream', ellipse(middle, y, 25))

# the tall one in the middle has waited longest
picture.add('wood', polygon((640, 200), (680, 60), (800, 14), (920, 60), (960, 200)), rectangle(640, 190, 320, 330, 10), rectangle(680, 500, 240, 560), rectangle(630, 1030, 340, 200, 10))
picture.add('gold', ellipse(800, 70, 30))
picture.add('light wood', rectangle(664, 214, 272, 280, 14), rectangle(712, 540, 176, 460, 80), rectangle(670, 1070, 260, 110, 14))
picture.add('ink', rectangle(734, 562, 132, 416, 60))
clock = plain('gold', 'gold', 'cream', 'red', 'blue', 'blue', hour=122, minute=2)
picture.place(clock, 800, 354, .98)
picture.add('brass', rectangle(789, 570, 22, 270))
picture.add('gold', ellipse(812, 850, 50))
picture.add('cream', ellipse(812, 850, 24))
for k in (-1, 1):
    picture.add('gold', petal(800, 1125, 110, 54, 90 + 90 * k, .6))
picture.add('red', ellipse(800, 1125, 24))
