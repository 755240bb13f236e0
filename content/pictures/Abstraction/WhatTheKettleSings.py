from draw import *

picture = Drawing('What the Kettle Sings', {
    'night': '#2C2A4A', 'plum': '#5B3F73', 'red': '#D9482F', 'coral': '#F07F5C', 'gold': '#F9B54A', 'cream': '#FFF3DC', 'teal': '#2F8F8B', 'mint': '#9AD2BF', 'blue': '#3D6CB9', 'sky': '#8FBBE3'})

# the song widens as it rises, and changes its mind at every ring
spout = (600, 720)
rings = [ellipse(*spout, r) for r in (300, 420, 540, 670, 800, 940, 1500)]
voices = [('red', 'coral'), ('gold', 'cream'), ('teal', 'mint'), ('blue', 'sky'), ('plum', 'coral')]
for i, (dark, light) in enumerate(voices):
    a = i - 2
    tone = ribbon([(612, 752), (690 + 20 * a, 590 + 16 * a), (850 + 60 * a, 420 + 70 * a), (1080 + 60 * a, 400 + 125 * a), (1320 + 20 * a, 330 + 170 * a), (1760, 200 + 215 * a)],
                  [34, 60, 116, 164, 200, 250])
    for k in range(len(rings)):
        part = tone & (rings[k] - rings[k - 1] if k else rings[0])
        picture.add(dark if k % 2 else light, part)

for x, y, size, angle, colour in ((470, 330, 1, -8, 'gold'), (1000, 960, 1.1, 10, 'mint'), (1330, 1000, .9, -6, 'coral'), (610, 160, .8, 8, 'sky')):
    note = soften(join(ellipse(0, 0, 46, 36, -20), rectangle(22, -170, 22, 170), ribbon([(30, -150), (80, -120), (84, -60)], [44, 34, 20])), 8)
    picture.add(colour, move(turn(stretch(note, size, size, 0, 0), angle, 0, 0), x, y))

pot = Drawing()
pot.add('coral', ribbon([(-176, -110), (-170, -380), (0, -480), (170, -380), (176, -110)], [44, 40, 40, 40, 44]))
pot.add('red', polygon((150, 60), (200, -70), (300, -200), (380, -200), (290, 10), (190, 170)))
pot.add_halves('red', 'coral', blob((-240, 180), (-270, 20), (-190, -150), (0, -200), (190, -150), (270, 20), (240, 180), (0, 200)), -70, 0, 100)
pot.add('cream', rectangle(-130, -226, 260, 44, 20), ellipse(0, -250, 34))
pot.add('gold', *(ellipse(x, 40, 38) for x in (-150, 0, 150)))
picture.place(pot, 270, 930, 1)
picture.add('teal', rectangle(-20, 1126, 1640, 100))
for i in range(14):
    picture.add('gold' if i % 2 else 'blue', leaf(110 + 118 * i - 40, 1163, 110, 46, 0))
