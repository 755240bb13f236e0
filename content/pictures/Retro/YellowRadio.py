from draw import *

picture = Drawing('The Yellow Radio', {
    'wall': '#2A8C8C', 'pattern': '#1F6F78', 'light wall': '#4BA9A0', 'mint': '#A5DCC6', 'cream': '#FFF3DA', 'yellow': '#FFC531', 'shade': '#F0962B', 'red': '#E4513F',
    'brown': '#6B3A36', 'teak': '#B8653B', 'light teak': '#DE9153', 'glow': '#FFE896', 'ink': '#30264C'})

# wallpaper of the year the radio was bought
for row in range(4):
    for column in range(6):
        x, y = 130 + 270 * column + 135 * (row % 2) - 70, 90 + 250 * row
        picture.add('pattern', ellipse(x, y, 112))
        picture.add('light wall', petal(x, y + 84, 156, 104, -90, .58))
        picture.add('pattern', petal(x, y + 52, 84, 46, -90, .6))

picture.add('light teak', rectangle(-20, 985, 1640, 70))
picture.add('teak', rectangle(-20, 1050, 1640, 200))
for x in (60, 590, 1120):
    picture.add('light teak', rectangle(x, 1092, 430, 130, 20))
    picture.add('brown', rectangle(x + 165, 1124, 100, 34, 17))

# case, feet, handle and aerial
picture.add('brown', polygon((440, 920), (510, 920), (470, 1000), (420, 1000)), polygon((1160, 920), (1090, 920), (1130, 1000), (1180, 1000)))
picture.add('cream', ribbon([(1170, 400), (1330, 110)], [22, 20]))
picture.add('red', ellipse(1336, 98, 34))
handle = rectangle(500, 250, 600, 260, 110)
picture.add('brown', handle - grow(handle, -44))
case = rectangle(290, 350, 1020, 590, 120)
picture.add('shade', case)
picture.add('yellow', rectangle(290, 350, 1020, 540, 120))
picture.add('cream', rectangle(350, 405, 900, 430, 76))

# its face: two knobs look, the scale smiles
for x in (515, 1085):
    picture.add('red', ellipse(x, 550, 112))
    picture.add('glow', ellipse(x, 550, 80))
    picture.add('ink', ellipse(x + 6, 540, 48))
    picture.add('cream', ellipse(x + 24, 520, 17))
smile = ellipse(800, 610, 200, 190) & rectangle(500, 650, 600, 300)
picture.add('brown', grow(smile, 20))
for i, colour in enumerate(['glow', 'shade', 'glow', 'shade', 'glow', 'shade', 'glow']):
    picture.add(colour, smile & rectangle(600 + 400 / 7 * i, 600, 400 / 7 + 1, 300))
picture.add('red', rectangle(816, 634, 24, 182, 12))
for x in (700, 766, 832, 898):
    picture.add('teak', rectangle(x - 15, 450, 30, 140, 15))

# somebody sings along
bird = Drawing()
bird.add('red', ribbon([(-50, -50), (-190, 24)], [70, 44]))
bird.add('red', blob((20, -190), (90, -156), (100, -76), (44, 0), (-50, 0), (-100, -50), (-50, -110), (-40, -160)))
bird.add('cream', blob((64, -100), (82, -56), (36, -12), (-10, -14), (8, -70)))
bird.add('brown', petal(6, -84, 150, 70, 158, .4))
bird.add('yellow', grow(polygon((86, -160), (150, -186), (96, -140)), 6), grow(polygon((94, -128), (140, -104), (90, -112)), 6))
bird.add('ink', ellipse(42, -144, 17))
picture.place(bird, 700, 256, 1.1)
note = Drawing()
note.add('cream', ellipse(0, 0, 36, 28, -20), rectangle(12, -130, 22, 130), polygon((12, -130), (84, -96), (84, -56), (12, -86)))
picture.place(note, 930, 208, 1, 8)
picture.place(note, 1062, 176, .9, -8)

# cup and cactus beside it
picture.add('red', ellipse(210, 905, 54))
picture.add('wall', ellipse(212, 905, 24))
picture.add('red', rectangle(60, 850, 150, 140, 40))
picture.add('cream', rectangle(60, 890, 150, 40))
picture.add_halves('light wall', 'mint', rectangle(1410, 640, 110, 260, 55), 1465, 0)
picture.add('red', *(turn(petal(1465, 650, 56, 44, -90), angle, 1465, 650) for angle in (-50, 0, 50)))
picture.add('brown', polygon((1376, 850), (1554, 850), (1530, 990), (1400, 990)))
picture.add('yellow', rectangle(1362, 836, 206, 46, 12))
