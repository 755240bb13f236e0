from draw import *

picture = Drawing("Girl in Her Father's Boots", {
    'wall': '#F1DEC4', 'stone': '#B9A6A8', 'light stone': '#D5C6C2', 'sky': '#6DB3D6', 'cloud': '#FFFFFF', 'coat': '#F6B93B', 'shade': '#D98A2B',
    'boot': '#C8433C', 'skin': '#F0BC9A', 'hair': '#6B3B32'})

# a street that has just stopped raining
picture.add('light stone', rectangle(-20, 560, 1640, 700))
rows = (600, 680, 790, 940, 1240)
for row, (y, below) in enumerate(zip(rows, rows[1:])):
    for k in range(-6, 7):
        if (k + row) % 2:
            picture.add('stone', polygon(*((800 + (k + e) * (t - 330) * .85, t) for e, t in ((-.5, y), (.5, y), (.5, below), (-.5, below)))))
picture.add('cloud', rectangle(-20, 540, 1640, 60))
puddle = blob((190, 930), (360, 800), (640, 750), (1000, 756), (1260, 800), (1430, 930), (1410, 1090), (1250, 1300), (400, 1300), (220, 1110))
picture.add('sky', puddle)
picture.add('cloud', puddle & stretch(cloud(400, 930, 300), 1, -1, 400, 930), puddle & stretch(cloud(1220, 1030, 270), 1, -1, 1220, 1030))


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


reflection = Drawing()
for colour, shape in boots('stone', 'cloud', 'light stone').layers:
    reflection.add(colour, stretch(shape, 1, -1, 0, 0))
reflection.add('shade', blob((-200, 330), (200, 330), (150, 450), (80, 600), (-80, 600), (-150, 450)))
picture.place(reflection, 800, 870)

# she balances
for s in (-1, 1):
    picture.add('skin', ellipse(800 + s * 330, 408, 38))
    picture.add('shade', grow(ribbon([(800 + s * 70, 372), (800 + s * 190, 400), (800 + s * 292, 408)], [64, 60, 66]), 10))
picture.add('coat', blob((710, 310), (890, 310), (950, 450), (1010, 566), (900, 586), (800, 592), (700, 586), (590, 566), (650, 450)))
picture.add('shade', ellipse(800, 420, 20), ellipse(800, 500, 20))
picture.place(boots('boot', 'hair', 'hair'), 800, 870)

head = Drawing()
head.add('coat', blob((0, -190), (110, -140), (150, -20), (120, 90), (0, 130), (-120, 90), (-150, -20), (-110, -140)))
head.add('hair', ellipse(0, -8, 104, 104))
head.add('skin', blob((-90, 10), (-70, -34), (0, -50), (70, -34), (90, 10), (60, 76), (0, 94), (-60, 76)))
for s in (-1, 1):
    head.add('hair', ellipse(s * 36, 8, 16, 18))
head.add('shade', arc(0, 42, 56, 16))
picture.place(head, 800, 216, 1.12, -7)
