from draw import *

picture = Drawing('The Last Dahlia', {
    'wall': '#CBBFB6', 'brick': '#B7A69E', 'wine': '#6E1F3F', 'red': '#A83250', 'coral': '#DE6A5F', 'apricot': '#F3A97E', 'cream': '#FCE3C4', 'leaf': '#3F5B4A', 'light leaf': '#7D9A6F'})

for row in range(5):
    for column in range(-1, 4):
        if (row * 2 + column) % 3 == 0:
            picture.add('brick', rectangle(60 + 460 * column + 230 * (row % 2), 30 + 245 * row, 400, 190, 14))
picture.add('leaf', ribbon([(960, 600), (1060, 950), (1060, 1300)], [46, 50, 56]))
for x, y, length, angle in ((1060, 1130, 560, -166), (1040, 960, 640, 24)):
    picture.add_leaf('leaf', 'light leaf', x, y, length, 240, angle)
rings = [(16, 560, 190, 'wine', 'red'), (14, 470, 180, 'coral', 'red'), (12, 372, 160, 'apricot', 'coral'), (10, 272, 136, 'cream', 'apricot'), (8, 176, 106, 'coral', 'red')]
for k, (count, length, width, below, above) in enumerate(rings):
    for colour, first in ((below, 0), (above, 1)):
        picture.add(colour, *(petal(860, 540, length, width, 360 / count * (i + k % 2 / 2) + 7, .72) for i in range(first, count, 2)))
picture.add('wine', ellipse(860, 540, 72))
picture.add('apricot', star(860, 540, 48, 6, .6))
# its first petal has gone already
picture.add_leaf('red', 'coral', 250, 1130, 240, 120, -20, .6)
