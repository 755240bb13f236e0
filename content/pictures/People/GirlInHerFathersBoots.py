from draw import *

picture = Drawing("Girl in Her Father's Boots", {
    'wall': '#F1DEC4', 'stone': '#B9A6A8', 'sky': '#6DB3D6', 'cloud': '#FFFFFF', 'coat': '#F6B93B', 'shade': '#D98A2B',
    'boot': '#C8433C', 'skin': '#F0BC9A', 'hair': '#6B3B32'})

# a street that has just stopped raining
picture.add('stone', *(rectangle(x, y, 120, 50, 8) for x, y in ((110, 120), (176, 186), (1360, 250), (1294, 316), (1426, 316))))
rows = (600, 680, 790, 940, 1240)
for row, (y, below) in enumerate(zip(rows, rows[1:])):
    for k in range(-6, 7):
        if (k + row) % 2:
            picture.add('stone', polygon(*((800 + (k + e) * (t - 330) * .85, t) for e, t in ((-.5, y), (.5, y), (.5, below), (-.5, below)))))
picture.add('cloud', rectangle(-20, 540, 1640, 60))
puddle = blob((130, 940), (360, 800), (800, 750), (1240, 790), (1480, 930), (1380, 1070), (1000, 1110), (700, 1140), (330, 1090))
picture.add('sky', puddle)
picture.add('cloud', puddle & stretch(cloud(480, 980, 320), 1, -1, 480, 980))


def arc(x, y, width, depth, size=8):
    """A closed eye, or a smile: a soft arc with round ends."""
    return grow(ribbon([(x + width / 2 * k / 4, y + depth * (1 - (k / 4) ** 2)) for k in range(-4, 5)], [2, 4, 2]), size)


def boots(dark, light, sole):
    pair = Drawing()
    for s in (-1, 1):
        shaft = join(rectangle(s * 104 - 86, -330, 172, 320, 20), blob((s * 30, 0), (s * 22, -110), (s * 150, -170), (s * 250, -120), (s * 280, -40), (s * 270, 0))) & rectangle(-400, -400, 800, 400)
        pair.add(dark, soften(shaft, 20))
        pair.add(light, rectangle(s * 104 - 98, -340, 196, 62, 18))
        pair.add(sole, soften(shaft, 20) & rectangle(-400, -34, 800, 40))
    return pair


# rings in the water, and a boat that has been folded for it
picture.add('cloud', ellipse(800, 860, 340, 72))
picture.add('sky', ellipse(800, 856, 300, 46))
picture.add('boot', polygon((1130, 1000), (1220, 850), (1300, 1000)))
picture.add('cloud', polygon((1060, 950), (1215, 990), (1370, 950), (1310, 1060), (1120, 1060)))

# she balances
for s in (-1, 1):
    picture.add('skin', ellipse(800 + s * 318, 262, 40))
    picture.add('shade', grow(ribbon([(800 + s * 70, 376), (800 + s * 210, 376), (800 + s * 296, 296)], [64, 62, 66]), 10))
picture.add('coat', blob((710, 310), (890, 310), (950, 450), (1010, 566), (900, 586), (800, 592), (700, 586), (590, 566), (650, 450)))
picture.add('shade', ellipse(800, 420, 20), ellipse(800, 500, 20))
picture.place(boots('boot', 'hair', 'hair'), 800, 870)

head = Drawing()
head.add('coat', blob((0, -190), (110, -140), (150, -20), (120, 90), (0, 130), (-120, 90), (-150, -20), (-110, -140)))
head.add('hair', ellipse(0, -8, 104, 104))
head.add('skin', blob((-90, 10), (-70, -34), (0, -50), (70, -34), (90, 10), (60, 76), (0, 94), (-60, 76)))
for s in (-1, 1):
    head.add('hair', arc(s * 40, 14, 40, 14, 7))       # she looks down at them
head.add('boot', arc(0, 52, 36, 10, 7))
for s in (-1, 1):            # plaits hang out of the hood
    head.add('hair', ribbon([(s * 84, 60), (s * 104, 130), (s * 90, 210)], [40, 46, 26]))
    head.add('boot', ellipse(s * 92, 200, 24, 20))
picture.place(head, 800, 226, 1.06, -9)
