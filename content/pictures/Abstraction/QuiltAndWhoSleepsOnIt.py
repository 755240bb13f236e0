from draw import *

picture = Drawing('The Quilt, and Who Sleeps on It', {
    'night': '#28304F', 'sky': '#7FA3CB', 'teal': '#1F6F78', 'mint': '#A3D3C4', 'green': '#4F7F4E', 'lime': '#C5D68C', 'gold': '#E39A25', 'butter': '#FCE3A0',
    'red': '#C23A3A', 'peach': '#F8BE9B', 'plum': '#73365F', 'rose': '#E5A0B4', 'cat': '#E5813C', 'stripe': '#B8562A', 'white': '#FFFBF2'}, 'Legendary')

SIZE = 160
pairs = [('night', 'sky'), ('teal', 'mint'), ('green', 'lime'), ('gold', 'butter'), ('red', 'peach'), ('plum', 'rose')]
for column in range(10):
    for row in range(8):
        dark, light = pairs[int(abs(column - 4.5) + abs(row - 3.5)) % 6]
        x, y = column * SIZE + SIZE / 2, row * SIZE + SIZE / 2 - 40
        for i in range(4):
            half = SIZE / 2
            picture.add(dark, turn(polygon((x, y), (x, y - half), (x + half, y - half)), 90 * i, x, y))
            picture.add(light, turn(polygon((x, y), (x + half, y - half), (x + half, y)), 90 * i, x, y))

# she was here first
cat = Drawing()
body = blob((-300, 20), (-250, -150), (-90, -240), (110, -230), (260, -130), (310, 40), (230, 190), (40, 240), (-180, 200))
cat.add('cat', body)
for angle in (-150, -122, -94, -66, -38):
    cat.add('stripe', body & turn(polygon((-24, -300), (24, -300), (0, -120)), angle + 90, 0, 0))
cat.add('white', blob((-60, 60), (40, 20), (120, 70), (100, 150), (-30, 160)))
cat.add('stripe', ribbon([(290, -40), (280, 90), (210, 200), (80, 246), (-70, 234), (-170, 190)], [16, 62, 86, 84, 74, 60]), ellipse(-170, 190, 30))
cat.add('white', ellipse(-176, 184, 42))
head = Drawing()
face = join(*(grow(polygon((s * 34, -78), (s * 108, -166), (s * 118, -40)), 8) for s in (-1, 1)), ellipse(0, 0, 134, 108))
head.add('stripe', grow(face, 20))
head.add('cat', face)
head.add('peach', *(polygon((s * 62, -92), (s * 100, -140), (s * 106, -64)) for s in (-1, 1)))
head.add('white', blob((-54, 40), (0, 6), (54, 40), (40, 92), (-40, 92)))
head.add('stripe', *(ribbon([(x, -104), (x * .8, -50)], [30, 22]) for x in (-44, 0, 44)))
for s in (-1, 1):
    head.add('night', grow(ribbon([(s * 62 - 30, 0), (s * 62, 16), (s * 62 + 30, 0)], [6, 10, 6]), 7))
head.add('red', grow(polygon((-12, 34), (12, 34), (0, 46)), 9))
cat.place(head, -150, 30, 1.12, -14)
picture.place(cat, 800, 600, 1.06, 0)
