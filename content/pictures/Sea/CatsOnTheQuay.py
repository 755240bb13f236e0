import math

from draw import *

picture = Drawing('Waiting for the Fish', {
    'sky': '#F5BF92', 'glow': '#FFE3B0', 'cloud': '#E98F7C', 'far': '#A98BA8', 'sea': '#5C86A6', 'light sea': '#89AFC0', 'quay': '#7A6478', 'stone': '#927C8C',
    'black': '#2C2638', 'grey': '#56709A', 'orange': '#E5803C', 'white': '#FFF8EE', 'red': '#C43E42'})

picture.add('glow', ellipse(560, 470, 620, 300))
for x, y, w in ((180, 130, 380), (420, 190, 300), (1180, 90, 440), (1380, 150, 330), (1050, 250, 240)):
    picture.add('cloud', rectangle(x - w / 2, y, w, 44, 22))
picture.add('far', ground((-80, 470), (100, 440), (330, 480), (480, 500), (1000, 500), (1230, 430), (1440, 400), (1680, 440)))
picture.add('sea', rectangle(-50, 490, 1700, 800))
for x, y, w in ((170, 560, 260), (1320, 550, 300), (60, 660, 240), (1120, 640, 280), (1480, 690, 260), (280, 750, 260), (1000, 750, 200)):
    picture.add('light sea', rectangle(x - w / 2, y, w, 32, 16))
for i, w in enumerate((330, 240, 300, 190, 260)):
    picture.add('glow', rectangle(600 - w / 2 + 16 * (i % 2), 566 + 56 * i, w, 30, 15))

# others, and the boat they mean
for x, y, size in ((1010, 520, 1), (1150, 506, .8)):
    picture.add('white', polygon((x - 8, y - 150 * size), (x - 8, y - 16), (x - 70 * size, y - 16)))
    picture.add('orange', polygon((x + 12, y - 120 * size), (x + 12, y - 16), (x + 62 * size, y - 16)))
    picture.add('black', polygon((x - 80 * size, y - 4), (x + 74 * size, y - 4), (x + 50 * size, y + 30), (x - 56 * size, y + 30)))
boat = Drawing()
boat.add('white', rectangle(-70, -130, 120, 90, 10), rectangle(-10, -250, 20, 130))
boat.add('black', rectangle(-48, -110, 76, 40, 6))
boat.add('orange', polygon((14, -250), (14, -180), (90, -216)))
boat.add('red', polygon((-170, -50), (190, -70), (140, 40), (-130, 40)))
boat.add('white', polygon((-170, -50), (190, -70), (180, -36), (-162, -18)))
picture.place(boat, 600, 540, .95)
for x, y in ((770, 290), (450, 330), (850, 400), (1290, 330)):
    picture.add('white', soften(ribbon([(x - 60, y - 26), (x - 26, y - 30), (x, y), (x + 26, y - 30), (x + 60, y - 26)], [14, 24, 26, 24, 14]), 4))

picture.add('quay', rectangle(-50, 970, 1700, 300))
for row in range(2):
    for k in range(-1, 8):
        if (k + row) % 2:
            picture.add('stone', rectangle(220 * k + 90 * row, 970 + 120 * row, 220, 120))


def cat(colour, other, tail, stripes=0, ear='white'):
    """From behind, sitting on (0, 0), about 400 high."""
    it = Drawing()
    it.add(colour, ribbon(tail, [44] * (len(tail) - 1) + [36]) | ellipse(*tail[-1], 18))
    ears = join(*(grow(polygon((s * 12, -366), (s * 72, -436), (s * 80, -316)), 10) for s in (-1, 1)))
    body = soften(join(blob((0, -270), (84, -210), (128, -90), (120, 0), (-120, 0), (-128, -90), (-84, -210)), ellipse(0, -300, 100, 84), ears), 24)
    it.add(colour, body)
    for i in range(stripes):
        it.add(other, body & petal(0, -60 - 62 * i, 120 - 14 * i, 34, 14, .6), body & petal(0, -60 - 62 * i, 120 - 14 * i, 34, 166, .6))
    if not stripes:
        it.add(other, body & ellipse(70, -90, 74, 84), body & ellipse(-50, -330, 54, 50))
    return it


picture.place(cat('orange', 'red', [(-80, -24), (-150, -4), (-196, -60), (-170, -130)], 3), 250, 1060, 1.1)
picture.place(cat('black', 'grey', [(-70, -24), (-170, -4), (-236, -50)], 0), 600, 1070, .92)
picture.place(cat('white', 'orange', [(80, -20), (170, 20), (160, 90)], 0), 850, 1060, .8)
picture.place(cat('grey', 'black', [(70, -20), (170, -10), (220, -90), (280, -90)], 3), 1310, 1064, 1.2)
picture.place(cat('orange', 'white', [(-70, -20), (-150, 10), (-200, -40)], 0), 1080, 1050, .56)
