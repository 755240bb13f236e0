from draw import *

picture = Drawing('Owl Awake at Noon', {
    'sky': '#FFD95E', 'ray': '#FFEC9E', 'sun': '#FFFBE6', 'owl': '#9C5B3C', 'dark owl': '#6B3A35', 'light owl': '#D39A63', 'cream': '#FFE9CB',
    'leaf': '#46B26B', 'dark leaf': '#1E7D63', 'light leaf': '#A8D65A', 'twig': '#4A2A3A', 'beak': '#FF8E2B', 'blue': '#3BA7D9', 'dark blue': '#1F6FB0', 'rose': '#F0707F'}, 'Rare')


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


for i in range(16):
    a, b = math.radians(22.5 * i + 4), math.radians(22.5 * i + 15.25)
    picture.add('ray', polygon((800, 330), (800 + 1500 * math.cos(a), 330 + 1500 * math.sin(a)), (800 + 1500 * math.cos(b), 330 + 1500 * math.sin(b))))
picture.add('sun', ellipse(800, 330, 390))

# tail, then the branch
picture.add('dark owl', petal(740, 900, 400, 110, 96, .6), petal(860, 900, 400, 110, 84, .6))
picture.add('owl', petal(800, 900, 430, 120, 90, .6))
picture.add('twig', ribbon([(-60, 1060), (300, 1010), (800, 990), (1250, 1000), (1680, 930)], [70, 62, 58, 50, 36]))
picture.add('twig', ribbon([(1250, 1000), (1400, 1060), (1520, 1130)], [34, 28, 20]), ribbon([(260, 1010), (160, 930), (60, 900)], [34, 28, 20]))

owl = Drawing()
body = blob((0, -470), (190, -440), (300, -300), (310, -60), (300, 160), (210, 360), (0, 430), (-210, 360), (-300, 160), (-310, -60), (-300, -300), (-190, -440))
owl.add('dark owl', *(grow(polygon((s * 60, -420), (s * 330, -570), (s * 270, -300)), 12) for s in (1, -1)))
owl.add('owl', body)
breast = blob((0, -210), (170, -130), (200, 80), (150, 290), (0, 390), (-150, 290), (-200, 80), (-170, -130))
owl.add('cream', breast)
for row in range(6, -1, -1):
    for i in range(-3, 4):
        x, y = i * 104 + (52 if row % 2 else 0), -130 + row * 72
        owl.add(('light owl', 'cream', 'owl', 'cream')[row % 4], breast & petal(x, y - 80, 150, 108, 90, .62))
for s in (1, -1):
    wing = blob((s * 210, -170), (s * 330, -110), (s * 370, 60), (s * 330, 240), (s * 230, 370), (s * 190, 200), (s * 180, 0))
    owl.add('dark owl', wing)
    for y, colour in [(250, 'light owl'), (150, 'owl'), (50, 'light owl'), (-40, 'owl')]:
        owl.add(colour, wing & petal(s * 290, y - 100, 190, 130, 90 + s * 6, .6))
# face
for s in (1, -1):
    owl.add('cream', ellipse(s * 122, -290, 146, 138))
owl.add('owl', polygon((-40, -440), (40, -440), (0, -330)))
for s in (1, -1):
    owl.add('sun', ellipse(s * 122, -310, 92))
    owl.add('twig', ellipse(s * 122 + 8, -292, 48))
    owl.add('light owl', ellipse(s * 122, -310, 94) & rectangle(s * 122 - 120, -420, 240, 94))
owl.add('beak', grow(polygon((-36, -200), (36, -200), (0, -96)), 12))
# the glasses have slipped: it wants to see who is singing
owl.add('twig', stroke([(-60, -300), (0, -316), (60, -300)], 26), stroke([(-250, -300), (-322, -330)], 24), stroke([(250, -300), (322, -330)], 24))
owl.add_leaf('leaf', 'dark leaf', -14, -300, 264, 196, 180, .5)
owl.add_leaf('dark leaf', 'leaf', 14, -300, 264, 196, 0, .5)
picture.place(owl, 800, 606, .96)
picture.add('beak', *(rectangle(x, 958, 42, 84, 20) for x in (650, 696, 742, 816, 862, 908)))

# neighbours with a lot to say
bird = Drawing()
bird.add('dark blue', petal(-40, 10, 130, 50, 160))
bird.add('blue', blob((-70, 10), (-40, -50), (10, -80), (40, -120), (90, -120), (110, -80), (96, 0), (50, 56), (-20, 60)))
bird.add('cream', blob((40, -20), (90, -40), (86, 10), (40, 50), (0, 48)))
bird.add('beak', grow(polygon((104, -108), (170, -142), (118, -84)), 4), grow(polygon((108, -76), (160, -56), (104, -62)), 4))
bird.add('twig', ellipse(70, -88, 15))
bird.add('dark blue', petal(20, -20, 110, 60, 160, .45))
picture.place(bird, 250, 950, 1.25)
picture.place(bird, 1340, 925, 1.1, 0, True)


def note(x, y, size, colour):
    picture.add(colour, ellipse(x, y, 32 * size, 25 * size, -20) | rectangle(x + 12 * size, y - 110 * size, 20 * size, 110 * size, 4)
                | polygon((x + 12 * size, y - 110 * size), (x + 74 * size, y - 76 * size), (x + 74 * size, y - 44 * size), (x + 12 * size, y - 72 * size)))


for x, y, size, colour in [(350, 720, 1, 'rose'), (240, 610, 1.2, 'dark blue'), (1230, 690, 1.05, 'dark blue'), (1370, 600, 1.2, 'rose')]:
    note(x, y, size, colour)
for x, y, length, angle, light in [
        (-20, 120, 330, 20, 0), (120, -30, 320, 62, 1), (-30, 260, 260, 30, 1), (300, -40, 240, 70, 0), (1620, 60, 340, 150, 1), (1480, -40, 300, 112, 0), (1630, 220, 260, 160, 0),
        (1290, -40, 220, 100, 1), (1520, 1130, 170, 20, 0), (1420, 1070, 180, 100, 1), (60, 900, 180, -150, 0), (120, 915, 170, 110, 1)]:
    picture.add_leaf(*(('light leaf', 'leaf') if light else ('leaf', 'dark leaf')), x, y, length, length * .46, angle)
