from draw import *

picture = Drawing('Pumpkins Holding a Meeting', {
    'dusk': '#5B3B86', 'low dusk': '#9A559C', 'glow': '#EE8A8B', 'moon': '#FFE9B0', 'field': '#3B2A66', 'near field': '#2A1F4E',
    'orange': '#F5832B', 'dark orange': '#D25A22', 'deep orange': '#A43E2B', 'flame': '#FFEC8A', 'stalk': '#6E9A4B', 
    'wood': '#A8644A', 'dark wood': '#6F3C44', 'white': '#FFF6E6'})

picture.add('low dusk', ground((-100, 260), (400, 320), (900, 240), (1700, 330)))
picture.add('glow', ground((-100, 500), (500, 440), (1100, 510), (1700, 440)))
picture.add('moon', ellipse(800, 330, 250))
picture.add('low dusk', cloud(1060, 130, 260))
picture.add('glow', cloud(230, 170, 300))
# a barn on the left, a bare tree on the right
picture.add('near field', polygon((60, 700), (60, 470), (110, 400), (200, 360), (290, 400), (340, 470), (340, 700)))
picture.add('flame', rectangle(166, 440, 68, 68, 8))
picture.add('near field', ribbon([(1400, 700), (1420, 480), (1380, 260), (1440, 100)], [70, 50, 36, 18]),
            ribbon([(1400, 420), (1500, 320), (1580, 300)], [34, 26, 18]), ribbon([(1395, 330), (1310, 250), (1290, 150)], [30, 24, 18]),
            ribbon([(1500, 320), (1530, 220)], [22, 18]))
picture.add('near field', blob((1260, 36), (1316, 30), (1340, 76), (1390, 130), (1480, 210), (1380, 196), (1290, 190), (1236, 140), (1230, 76)), polygon((1246, 48), (1166, 92), (1240, 104)))
picture.add('flame', ellipse(1274, 76, 15))
picture.add('field', ground((-100, 650), (400, 600), (900, 630), (1700, 590)))
picture.add('near field', ground((-100, 860), (400, 800), (900, 830), (1700, 790)))


def line(points, *widths):
    """A ribbon with round ends."""
    return ribbon(points, widths) | ellipse(*points[0], widths[0] / 2) | ellipse(*points[-1], widths[-1] / 2)


def pumpkin(eyes, mouth, lean=0):
    """Ribs behind ribs, and a face that shines; (0, 0) is its foot."""
    drawing = Drawing()
    drawing.add('stalk', line([(0, -250), (8, -296), (40, -326)], 52, 38, 40))
    for x, rx, colour in [(-128, 86, 'deep orange'), (128, 86, 'deep orange'), (-72, 96, 'dark orange'), (72, 96, 'dark orange'), (0, 84, 'orange')]:
        drawing.add(colour, ellipse(x, -135, rx, 135 - abs(x) * .14))
    drawing.add('flame', *eyes, *mouth)
    return drawing


def both(shape):
    return [shape, mirror(shape, 0)]


wide = ellipse(0, -84, 96, 52) & rectangle(-100, -90, 200, 100)
teeth = join(rectangle(-50, -96, 30, 28), rectangle(22, -96, 30, 28), rectangle(-14, -50, 30, 30))
chairman = pumpkin(both(grow(polygon((46, -196), (100, -170), (44, -144)), 6)), [wide - teeth])
bored = pumpkin(both(ellipse(70, -166, 36) & rectangle(0, -166, 200, 60)), [rectangle(-60, -84, 120, 24, 12)])
asleep = pumpkin(both((ellipse(70, -178, 46) - ellipse(70, -178, 23)) & rectangle(0, -176, 200, 90)), [ellipse(0, -78, 24, 28)])
shocked = pumpkin(both(ellipse(66, -170, 30, 36)), [ellipse(0, -78, 40, 46)])
sly = pumpkin(both(grow(polygon((30, -160), (108, -192), (94, -144)), 5)), [line([(-84, -96), (-10, -62), (92, -112)], 22, 32, 22)])

# the chairman on a crate, with a mallet
picture.add('wood', rectangle(590, 700, 420, 180))
picture.add('dark wood', rectangle(590, 748, 420, 26), rectangle(590, 820, 420, 26))
picture.place(chairman, 800, 712, 1.15)
picture.add('dark wood', polygon((700, 420), (900, 420), (886, 400), (874, 250), (726, 250), (714, 400)))
picture.add('dark wood', rectangle(650, 396, 300, 36, 18))
picture.add('white', rectangle(716, 346, 168, 40))
picture.place(bored, 300, 950, 1.1, -5)
picture.place(shocked, 1310, 940, 1.12, 6)
picture.place(sly, 1010, 1130, 1.1, 3, flip=True)
picture.place(asleep, 590, 1150, 1.1, -14)
# the minutes
for x, y, angle in [(120, 1110, -14), (804, 1146, 8), (1440, 1090, 12)]:
    picture.add('white', turn(rectangle(x - 62, y - 36, 124, 84), angle, x, y))
    picture.add('glow', turn(rectangle(x - 40, y - 8, 80, 22, 11), angle, x, y))
