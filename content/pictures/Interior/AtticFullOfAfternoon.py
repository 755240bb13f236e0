from draw import *

picture = Drawing('An Attic Full of Afternoon', {
    'dark': '#4A2F45', 'beam': '#7A4A4E', 'roof': '#9C6658', 'wall': '#C98F66', 'light wall': '#DDA877', 'sun': '#FFE3A1', 'white': '#FFF9E8', 'teal': '#3B7F86', 'light teal': '#86B8AE',
    'red': '#C9473F', 'rose': '#F2A3A6', 'gold': '#F2B21F'})

# gable of upright boards
for k in range(-6, 7):
    picture.add('light wall' if k % 2 else 'wall', rectangle(800 + 130 * k - 65, -20, 130, 900))
picture.add('roof', rectangle(-20, 850, 1640, 400))
# roof on both sides, in boards that run towards us
for s in (-1, 1):
    for i, (a, b) in enumerate(((0, .34), (.34, .67), (.67, 1))):
        def slope(t, near):
            x, y = 70 + 680 * t, -10 + 700 * t
            return (800 + s * x, y) if not near else (800 + s * (x + 900), y - 640 + 400 * t)
        picture.add('roof' if i % 2 else 'beam', polygon(slope(a, 0), slope(b, 0), slope(b, 1), slope(a, 1)))
    picture.add('dark', polygon((800 + s * 40, -20), (800 + s * 90, -20), (800 + s * 880, 796), (800 + s * 880, 870)))
picture.add('dark', rectangle(380, 330, 840, 44))


def arc(x, y, width, depth, size=8):
    """A closed eye, or a smile: a soft arc with round ends."""
    return grow(ribbon([(x + width / 2 * k / 4, y + depth * (1 - (k / 4) ** 2)) for k in range(-4, 5)], [2, 4, 2]), size)


# one round window, and everything it sends down
picture.add('sun', polygon((700, 560), (890, 500), (1330, 1240), (560, 1240)))
picture.add('dark', ellipse(800, 545, 160))
for a in range(4):
    pane = ellipse(800, 545, 126) & rectangle(813 if a % 2 else 600, 558 if a > 1 else 345, 187, 187)
    picture.add('white' if a in (0, 3) else 'sun', pane)
for x, y, r in ((780, 790, 20), (900, 850, 24), (850, 960, 19), (990, 1010, 22), (740, 1000, 24), (900, 730, 17)):
    picture.add('white', ellipse(x, y, r))

# suitcases
for x, y, w, h, colour, band in ((170, 900, 360, 150, 'teal', 'gold'), (200, 776, 300, 124, 'red', 'rose'), (236, 680, 220, 96, 'gold', 'white')):
    picture.add(colour, rectangle(x, y, w, h, 20))
    picture.add(band, rectangle(x + w * .16, y, 34, h), rectangle(x + w * .84 - 34, y, 34, h))
picture.add('dark', rectangle(306, 650, 80, 40, 18) - rectangle(326, 668, 40, 30))

# a dressmaker's dummy that has dressed for the occasion
picture.add('dark', rectangle(1236, 900, 28, 190), rectangle(1166, 1076, 168, 28, 14), rectangle(1234, 470, 32, 50, 10))
bust = blob((1222, 500), (1278, 500), (1290, 540), (1364, 570), (1352, 660), (1312, 750), (1346, 840), (1366, 940), (1250, 950), (1134, 940), (1154, 840), (1188, 750), (1148, 660), (1136, 570), (1210, 540))
for colour, half in zip(('light teal', 'white'), halves(bust, 1250, 0)):
    picture.add(colour, half)
picture.add('red', rectangle(1178, 730, 144, 46, 20))
picture.add('gold', *(ellipse(1250 + x, y, 18) for x, y in ((-78, 584), (-54, 622), (-20, 644), (20, 644), (54, 622), (78, 584))))
picture.add('rose', blob((1130, 474), (1200, 440), (1250, 380), (1300, 440), (1370, 474), (1250, 500)))
picture.add('red', rectangle(1196, 436, 108, 34, 12))

# a box of books
picture.add('wall', polygon((560, 1010), (800, 1010), (780, 1150), (580, 1150)))
for x, h, colour in ((584, 110, 'teal'), (634, 140, 'red'), (684, 96, 'light teal'), (734, 126, 'gold')):
    picture.add(colour, rectangle(x, 1010 - h, 46, h))

# the cat has found the warm spot
cat = Drawing()
cat.add('white', blob((-150, 0), (-160, -60), (-90, -116), (20, -120), (120, -90), (150, -20), (110, 6)))
cat.add('gold', blob((-20, -130), (60, -130), (110, -80), (60, -50), (0, -76)) & cat.layers[0][1])
cat.add('gold', join(ellipse(-120, -46, 62, 52), grow(polygon((-170, -78), (-172, -124), (-130, -94)), 5), grow(polygon((-110, -96), (-76, -122), (-74, -76)), 5)))
cat.add('dark', *(arc(x, -48, 36, 14) for x in (-148, -92)))
picture.place(cat, 1010, 1170, 1.05)
