from draw import *

picture = Drawing('The Heavy End Has Sprinkles', {
    'wall': '#2F7D86', 'light wall': '#4FA0A3', 'floor': '#F2B35E', 'dark floor': '#D98A3C', 'bear': '#9A5B3C', 'light bear': '#E8B88A', 'pink': '#F58BA2', 'blue': '#5AA9E0', 'dough': '#E0A04E', 'steel': '#E4E2EE', 'red': '#D9433F', 'night': '#33203F', 'gold': '#FFD45C'})

for x in range(100, 1700, 400):
    picture.add('light wall', rectangle(x, 0, 200, 1000))
picture.add('floor', ground((-50, 930), (1650, 930)))
picture.add('dark floor', ground((-50, 1090), (1650, 1090)))

# all the way up
picture.add('steel', rectangle(200, 236, 1200, 36, 18))
for x, tone in ((250, 'pink'), (1350, 'blue')):
    picture.add('dough', ellipse(x, 254, 196))
    icing = ellipse(x, 254, 164)
    picture.add(tone, icing)
    for i in range(9):
        a = math.radians(i * 40 + 12)
        picture.add(('gold', 'steel', 'red')[i % 3], turn(rectangle(x + 112 * math.cos(a) - 24, 254 + 112 * math.sin(a) - 10, 48, 20, 10), i * 67, x + 112 * math.cos(a), 254 + 112 * math.sin(a)))
    picture.add('dough', ellipse(x, 254, 66))
    picture.add('steel', ellipse(x, 254, 34))

# the one below it
for side in (-1, 1):
    picture.add('bear', ribbon([(800 + side * 150, 760), (800 + side * 330, 560), (800 + side * 300, 280)], [110, 96, 80]))
    picture.add('light bear', ellipse(800 + side * 300, 262, 54, 46))
    picture.add('bear', blob((800 + side * 60, 900), (800 + side * 220, 900), (800 + side * 250, 1080), (800 + side * 60, 1090)))
body = blob((800, 560), (960, 640), (1010, 820), (940, 980), (660, 980), (590, 820), (640, 640))
picture.add('red', body)
picture.add('gold', body & rectangle(500, 820, 600, 64))
picture.add('bear', ellipse(690, 440, 58), ellipse(910, 440, 58))
picture.add('light bear', ellipse(690, 444, 30), ellipse(910, 444, 30))
picture.add('bear', ellipse(800, 540, 168, 150))
picture.add('light bear', ellipse(800, 596, 84, 66))
picture.add('night', ellipse(736, 520, 22), ellipse(864, 520, 22), ellipse(800, 572, 32, 22), ribbon([(766, 622), (800, 636), (834, 622)], [18, 20, 18]))
picture.add('steel', blob((640, 440), (800, 410), (960, 440), (950, 476), (800, 450), (650, 476)))
