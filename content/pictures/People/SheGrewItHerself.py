from draw import *

picture = Drawing('She Grew It Herself', {
    'night': '#16403F', 'leaf': '#2E7565', 'light leaf': '#7DB48C', 'shade': '#7C4336', 'skin': '#A8664A', 'light skin': '#C98461', 'hair': '#2B1B2E', 'lips': '#C2384A', 'coral': '#EE6F57', 'peach': '#F9B48F',
    'cream': '#FFF3DC', 'gold': '#F2B632', 'pink': '#E88BA0', 'plum': '#8A3A63'})


def blossom(*rings, heart='gold', size=24):
    """Rings of petals from outside in; of each ring every second petal lies on top."""
    flower = Drawing()
    for count, length, width, below, above, start in rings:
        for colour, first in ((below, 0), (above, 1)):
            flower.add(colour, *(petal(0, 0, length, width, start + 360 / count * i, .68) for i in range(first, count, 2)))
    flower.add(heart, ellipse(0, 0, size))
    return flower


peony = blossom((10, 150, 100, 'coral', 'lips', 0), (8, 100, 78, 'peach', 'pink', 20), size=30)
rose = blossom((8, 130, 104, 'cream', 'peach', 0), (6, 78, 66, 'coral', 'gold', 10), heart='plum')
violet = blossom((6, 104, 96, 'plum', 'pink', 0), heart='gold', size=30)
daisy = blossom((10, 100, 56, 'cream', 'gold', 0), heart='lips', size=32)

for k in range(13):         # leaves stand out all around her head
    angle = -198 + 18 * k
    x, y = 800 + 330 * math.cos(math.radians(angle)), 560 + 330 * math.sin(math.radians(angle))
    picture.add_leaf('leaf', 'light leaf', x, y, 290 if k % 2 else 350, 112, angle)

# hair, neck, dress
picture.add('hair', blob((560, 980), (500, 760), (500, 500), (620, 330), (800, 280), (980, 330), (1100, 500), (1100, 760), (1040, 980), (800, 1020)))
picture.add('shade', ribbon([(800, 840), (800, 980), (800, 1180)], [170, 176, 400]))
picture.add('coral', blob((330, 1320), (400, 1130), (560, 1060), (680, 1050), (800, 1150), (920, 1050), (1040, 1060), (1200, 1130), (1270, 1320)))
for x in (470, 630, 800, 970, 1130):
    picture.add('cream', ellipse(x, 1176 if x != 800 else 1190, 30))

face = blob((0, -260), (130, -226), (196, -110), (190, 20), (150, 140), (70, 226), (0, 246), (-70, 226), (-150, 140), (-190, 20), (-196, -110), (-130, -226))
head = Drawing()
for colour, half in zip(('skin', 'light skin'), halves(face, 0, 0)):
    head.add(colour, half)


def lid(x, y, width, depth, thickness):
    points = [(x + width / 2 * k / 4, y + depth * (1 - (k / 4) ** 2)) for k in range(-4, 5)]
    return grow(ribbon(points, [thickness - 14, thickness - 8, thickness - 14]), 7)


for s in (-1, 1):
    head.add('hair', lid(s * 92, -10, 100, 30, 25), lid(s * 94, -84, 108, -20, 21))
    head.add('gold', ellipse(s * 204, 96, 26, 34))
head.add('light skin', polygon((0, -40), (0, 88), (-36, 76)))
head.add('skin', polygon((0, -40), (36, 76), (0, 88)))
head.add('lips', blob((-64, 142), (-26, 124), (0, 134), (26, 124), (64, 142), (30, 172), (0, 178), (-30, 172)))
picture.place(head, 800, 690, 1, 0)

for flower, x, y, size, angle in ((daisy, 500, 760, .95, 0), (daisy, 1106, 756, .95, 12), (violet, 460, 600, 1, 10), (violet, 1140, 600, 1, 0), (rose, 1090, 440, 1.05, 5), (rose, 510, 440, 1.05, 20),
                                  (violet, 660, 260, 1.05, 0), (daisy, 950, 250, 1.05, 10), (peony, 650, 390, .98, 0), (peony, 960, 385, 1.0, 14), (rose, 806, 350, 1.24, 8)):
    picture.place(flower, x, y, size, angle)
