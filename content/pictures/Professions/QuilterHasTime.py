from draw import *

picture = Drawing('The Quilter Has Time for One More', {
    'table': '#B98A64', 'cream': '#FFF6E6', 'rose': '#C9637A', 'pink': '#EBAAB0', 'pale': '#F9D2C8', 'blue': '#3F6C96', 'sky': '#8DB8CF', 'mist': '#BEDCE4',
    'green': '#4F8265', 'sage': '#9DBF92', 'gold': '#E2A73B', 'straw': '#F6DA94', 'plum': '#7B5583', 'lilac': '#BFA3CB', 'steel': '#8E98A8'})
SIZE = 267


def cell(x, y):
    return rectangle(89 * x - 133.5, 89 * y - 133.5, 89, 89)


def star_block(dark, light, ground_colour, heart):
    """Nine patches; those in the middle of each side are four triangles."""
    block = Drawing()
    for x in range(3):
        for y in range(3):
            if (x + y) % 2 == 0:
                block.add(heart if x == y == 1 else ground_colour, cell(x, y))
                if x == y == 1:
                    block.add(light, ellipse(0, 0, 25))
            else:
                middle = (89 * (x + .5) - 133.5, 89 * (y + .5) - 133.5)
                corners = [(middle[0] + 44.5 * dx, middle[1] + 44.5 * dy) for dx, dy in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
                for k in range(4):
                    upright = k % 2 == 0
                    block.add((light if upright else dark) if y != 1 else (dark if upright else light), polygon(middle, corners[k], corners[(k + 1) % 4]))
    return block


def flower_block(petals, other, ground_colour, heart, leaves):
    block = Drawing()
    block.add(ground_colour, rectangle(-133.5, -133.5, 267, 267))
    for x, y in ((0, -133.5), (133.5, 0), (0, 133.5), (-133.5, 0)):
        block.add(petals, ellipse(x, y, 40) & rectangle(-133.5, -133.5, 267, 267))
    for k in range(4):
        block.add(leaves, petal(0, 0, 160, 56, 45 + 90 * k, .66))
    for first in (0, 1):
        block.add(other if first else petals, *(petal(0, 0, 98, 66, 45 * k, .66) for k in range(first, 8, 2)))
    block.add(heart, ellipse(0, 0, 28))
    return block


def spool_block(wood, ground_colour, *thread):
    block = Drawing()
    block.add(ground_colour, rectangle(-133.5, -133.5, 267, 267))
    for s in (-1, 1):
        block.add(wood, polygon((-133.5, s * 133.5), (133.5, s * 133.5), (62, s * 66), (-62, s * 66)))
    for k in range(4):
        block.add(thread[k % len(thread)], rectangle(-66, -68 + 34 * k, 132, 34))
    return block


blocks = [star_block('rose', 'pale', 'cream', 'gold'), flower_block('blue', 'sky', 'mist', 'gold', 'green'), star_block('green', 'straw', 'sage', 'rose'), spool_block('blue', 'mist', 'gold', 'straw'),
          star_block('blue', 'mist', 'cream', 'pink'), flower_block('rose', 'pink', 'straw', 'cream', 'sage'), star_block('plum', 'pale', 'lilac', 'straw'), spool_block('green', 'straw', 'rose', 'pink')]
order = [[0, 1, 2, 3, 4, 5], [5, 6, 7, 0, 1, 2], [4, 3, 0, 5, 6, 7], [1, 2, 5, 4]]
for row, line in enumerate(order):
    for column, k in enumerate(line):
        picture.place(blocks[k], SIZE * (column + .5) - 1, SIZE * (row + .5))
picture.add('table', rectangle(4 * SIZE, 3 * SIZE, 700, 700), rectangle(-20, 4 * SIZE, 1700, 300))

# the next one, pinned at one corner
picture.place(blocks[6], 1300, 975, .92, 12)
# thread
spool = Drawing()
spool.add('cream', rectangle(-54, -62, 108, 30, 8), rectangle(-54, 32, 108, 30, 8))
spool.add('rose', rectangle(-42, -32, 84, 64))
picture.place(spool, 1530, 870, 1, 14)
picture.add('rose', ribbon([(1500, 890), (1460, 960), (1540, 1060), (1490, 1150), (1320, 1176)], [19, 19, 19, 19, 19]))
for k, (px, colour) in enumerate(((90, 'plum'), (220, 'gold'), (350, 'green'), (480, 'blue'))):
    picture.add('cream', ellipse(px, 1134, 58))
    picture.add(colour, ellipse(px, 1134, 36))
for k in range(11):         # a tape measure, rolled up at its end
    picture.add('straw' if k % 2 else 'gold', rectangle(560 + 48 * k, 1104, 48, 60))
picture.add('steel', ellipse(1092, 1122, 58))
picture.add('cream', ellipse(1092, 1122, 27))
