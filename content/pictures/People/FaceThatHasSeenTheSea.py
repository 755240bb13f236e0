from draw import *

picture = Drawing('A Face That Has Seen the Sea', {
    'sand': '#F4D9AE', 'skin': '#DE9F78', 'shade': '#C27C5C', 'navy': '#1D3557', 'blue': '#2F6C9C', 'sky': '#6FAFCB', 'pale': '#BFE0E2', 'foam': '#FFFDF5', 'red': '#D5483B'})

jumper = blob((120, 1320), (200, 1060), (420, 930), (800, 900), (1180, 930), (1400, 1060), (1480, 1320))
picture.add('navy', jumper)
picture.add('foam', *(jumper & rectangle(0, y, 1600, 36) for y in (970, 1042, 1114)))
for s in (-1, 1):
    picture.add('shade', ellipse(800 + s * 290, 500, 52, 78))
picture.add('skin', blob((800, 180), (1010, 230), (1084, 420), (1070, 640), (800, 760), (530, 640), (516, 420), (590, 230)))

# the beard is water: one row of waves on the other
beard = blob((506, 470), (560, 610), (700, 650), (800, 630), (900, 650), (1040, 610), (1094, 470), (1150, 700), (1090, 930), (960, 1090), (800, 1180), (640, 1090), (510, 930), (450, 700))
picture.add('foam', beard)
for row, (y, colour) in enumerate(((680, 'pale'), (770, 'sky'), (860, 'blue'), (950, 'pale'), (1040, 'sky'), (1120, 'foam'))):
    crest = [(x, y + (26 if (i + row) % 2 else -26)) for i, x in enumerate(range(320, 1321, 100))]
    picture.add(colour, beard & ground(*crest))
moustache = blob((800, 606), (700, 560), (590, 600), (520, 690), (620, 716), (730, 700), (800, 660))
picture.add('foam', moustache, mirror(moustache))
picture.add('shade', blob((800, 420), (852, 520), (866, 570), (800, 606), (734, 570), (748, 520)))
for s in (-1, 1):
    picture.add('foam', turn(rectangle(800 + s * 140 - 74, 386, 148, 40, 20), s * -5, 800 + s * 140, 404))
    picture.add('foam', ellipse(800 + s * 136, 476, 56, 36))
    picture.add('blue', ellipse(800 + s * 136, 478, 28))

# cap
cap = blob((500, 330), (520, 130), (660, 40), (800, 20), (940, 40), (1080, 130), (1100, 330))
cap = cap & rectangle(400, 0, 800, 320)
picture.add('red', cap)
for k in (-2, 0, 2):
    picture.add('navy', cap & polygon((800 + 80 * k - 34, 0), (800 + 80 * k + 34, 0), (800 + 128 * k + 50, 400), (800 + 128 * k - 50, 400)))
picture.add('navy', rectangle(470, 268, 660, 92, 42))
for k in range(-2, 3):
    picture.add('blue', rectangle(470, 268, 660, 92, 42) & rectangle(800 + 130 * k - 32, 268, 64, 92))

# someone is still out
boat = Drawing()
boat.add('navy', rectangle(-11, -170, 22, 160))
boat.add('red', polygon((14, -176), (104, -44), (14, -44)))
boat.add('foam', polygon((-14, -150), (-80, -44), (-14, -44)))
boat.add('navy', blob((-116, -34), (0, -26), (116, -34), (70, 28), (-70, 28)))
picture.place(boat, 860, 944, 1, -6)
for x, y in ((200, 250), (330, 160), (1340, 230), (1450, 420), (1280, 130), (150, 480), (1370, 640)):
    picture.add('foam', soften(join(leaf(x, y, 120, 42, -28), leaf(x, y, 120, 42, -152), ellipse(x, y, 18)), 6))
