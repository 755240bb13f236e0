from draw import *

picture = Drawing('Cat on Warm Letters', {
    'desk': '#6E4A4F', 'lamp': '#8A5F5A', 'paper': '#FBF3E2', 'blue': '#A9C6D6', 'rose': '#E6A9A0', 'stamp': '#C9503F', 'grey': '#75798C', 'dark grey': '#4C4F63', 'white': '#FFFFFF', 'ink': '#2B2536'})

picture.add('lamp', ellipse(800, 590, 760, 600))


def letter(colour, flap, x, y, angle, stamp=True):
    one = Drawing()
    one.add(colour, rectangle(-230, -150, 460, 300, 6))
    if stamp:
        one.add('stamp', rectangle(124, -126, 84, 96))
        one.add(flap, rectangle(-180, 40, 220, 28), rectangle(-180, 90, 150, 28))
    else:
        one.add(flap, polygon((-230, -150), (230, -150), (0, 40)))
        one.add('stamp', ellipse(0, 34, 40))        # sealed
    picture.place(one, x, y, 1, angle)


letter('rose', 'paper', 330, 260, -16, False)
letter('blue', 'paper', 800, 170, 5)
letter('paper', 'blue', 1260, 270, 17)
letter('paper', 'rose', 240, 640, 82, False)
letter('blue', 'white', 1400, 700, -70, False)
letter('rose', 'white', 1180, 990, -12)
letter('paper', 'blue', 720, 1060, 6, False)
letter('blue', 'ink', 300, 980, 24)

# a paperweight that purrs
X, Y = 800, 580
body = ellipse(X, Y, 420, 350, -6)
picture.add('grey', body)
for angle in range(-104, 10, 26):
    x, y = X + 440 * math.cos(math.radians(angle)), Y + 372 * math.sin(math.radians(angle))
    picture.add('dark grey', body & leaf(x, y, 220, 70, angle + 180, .35))
picture.add('dark grey', body & ellipse(606, 640, 270, 220, -24))
tail = ribbon([(1130, 690), (1080, 790), (980, 880), (830, 940), (660, 945), (520, 890)], [70, 110, 124, 120, 112, 96])
tail = (tail | ellipse(520, 890, 48))
picture.add('dark grey', (grow(tail, 24) & body) - rectangle(1070, 200, 500, 800))
picture.add('grey', tail)
picture.add('dark grey', *(tail & turn(rectangle(x - 34, y - 110, 68, 220), angle, x, y) for x, y, angle in ((1050, 820, -46), (900, 915, -24), (740, 948, -4))))
picture.add('white', tail & rectangle(400, 780, 240, 260))
cat = Drawing()
for s in (-1, 1):
    cat.add('grey', grow(polygon((s * 40, -110), (s * 130, -210), (s * 165, -50)), 14))
    cat.add('rose', grow(polygon((s * 76, -110), (s * 124, -168), (s * 142, -80)), 4))
cat.add('grey', blob((0, -140), (120, -110), (186, 0), (130, 100), (0, 134), (-130, 100), (-186, 0), (-120, -110)))
cat.add('dark grey', leaf(0, -140, 100, 44, 90, .4), leaf(-56, -130, 84, 40, 80, .4), leaf(56, -130, 84, 40, 100, .4))
cat.add('white', blob((0, -10), (60, 30), (80, 80), (0, 128), (-80, 80), (-60, 30)))
cat.add('stamp', blob((-28, 20), (0, 14), (28, 20), (0, 52)))
for s in (-1, 1):
    cat.add('ink', ribbon([(s * 130, -6), (s * 92, 18), (s * 52, -4)], [18, 24, 18]))
picture.place(cat, 590, 650, 1.12, -18)
