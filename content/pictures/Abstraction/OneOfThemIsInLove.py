from draw import *

picture = Drawing('Twelve Circles, One of Them in Love', {
    'ground': '#FFF3DC', 'red': '#E5483F', 'coral': '#FF9A7A', 'blue': '#2F5FA0', 'sky': '#7FB8DC', 'yellow': '#FFC53D', 'green': '#2F8F7A', 'mint': '#9AD6B8', 'plum': '#6B3A72', 'pink': '#F7A6B8', 'black': '#2B2340'})

tones = (('blue', 'sky'), ('yellow', 'coral'), ('green', 'mint'), ('plum', 'pink'), ('red', 'yellow'), ('sky', 'plum'))
for row in range(3):
    for column in range(4):
        x, y, i = 200 + column * 400, 200 + row * 400, row * 4 + column
        one, other = tones[(i * 5 + row) % 6]
        square = rectangle(x - 200, y - 200, 400, 400)
        tone = ('ground', 'mint', 'pink', 'sky')[(row + column * 2) % 4] if (row + column) % 2 else 'ground'
        picture.add('ground' if tone in (one, other) else tone, square)
        if i == 6:
            heart = join(ellipse(x - 70, y - 50, 88), ellipse(x + 70, y - 50, 88), polygon((x - 146, y - 10), (x + 146, y - 10), (x, y + 160)))
            picture.add('red', soften(heart, 10))
            picture.add('coral', ellipse(x - 76, y - 60, 34))
            continue
        disc = ellipse(x, y, 150)
        picture.add(one, disc)
        if i % 3 == 0:
            picture.add(other, disc & rectangle(x - 200, y - 200, 400, 200))
        elif i % 3 == 1:
            picture.add(other, ellipse(x, y, 96))
            picture.add(one, ellipse(x, y, 44))
        else:
            picture.add(other, disc & polygon((x - 200, y + 200), (x + 200, y - 200), (x + 200, y + 200)))
            picture.add('black', ellipse(x - 50, y - 50, 34))
