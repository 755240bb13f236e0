from draw import *

picture = Drawing('Market Square, Six in the Morning', {
    'square': '#F6E3C5', 'shadow': '#D9BCA6', 'plum': '#4A2338', 'white': '#FFFAF0', 'red': '#D9482F', 'orange': '#F07F3C', 'yellow': '#F9B95A', 'green': '#2F7D5B', 'light green': '#79B56E', 'blue': '#3D7CC9', 'pale blue': '#A5CBEA', 'wood': '#B57A4A'})


def parasol(x, y, radius, angle, dark, light):
    roof = Drawing()
    for i in range(8):
        a, b = (math.radians(45 * (i + k)) for k in (0, 1))
        rim = (radius * .93 * math.cos((a + b) / 2), radius * .93 * math.sin((a + b) / 2))
        roof.add(light if i % 2 else dark, polygon((0, 0), (radius * math.cos(a), radius * math.sin(a)), rim, (radius * math.cos(b), radius * math.sin(b))))
    roof.add(dark if dark != 'white' else light, ellipse(0, 0, 27))
    picture.place(roof, x, y, 1, angle)


def crate(x, y, angle, fruit, columns=3, rows=2):
    box = Drawing()
    width, height = 88 * columns + 24, 88 * rows + 24
    box.add('wood', rectangle(-width / 2, -height / 2, width, height, 8))
    for column in range(columns):
        for row in range(rows):
            box.add(fruit, ellipse(88 * (column - (columns - 1) / 2), 88 * (row - (rows - 1) / 2), 34))
    picture.place(box, x, y, 1, angle)


stands = [(215, 220, 225, 10, 'red', 'white'), (730, 190, 215, 30, 'blue', 'pale blue'), (1310, 230, 235, 0, 'green', 'white'), (1450, 800, 225, 20, 'orange', 'yellow'),
          (270, 950, 235, 5, 'green', 'light green'), (880, 980, 220, 15, 'red', 'orange')]
for x, y, radius, *_ in stands:
    picture.add('shadow', join(*(ellipse(x + 24 * k, y + 20 * k, radius * .94) for k in range(1, 5))))
crate(1010, 150, 80, 'red')
crate(455, 490, -8, 'orange')
crate(1120, 600, 12, 'light green')
crate(560, 1090, 84, 'yellow')
crate(1200, 1110, -6, 'blue', 2)
crate(110, 590, 4, 'plum', 2)
for stand in stands:
    parasol(*stand)
# the fountain has been up all night
for colour, radius in (('wood', 148), ('pale blue', 118), ('white', 70), ('blue', 42)):
    picture.add(colour, ellipse(770, 590, radius))
for i in range(6):
    picture.add('blue', turn(ellipse(770, 497, 16), 60 * i, 770, 590))
