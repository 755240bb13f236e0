import math

from draw import *

picture = Drawing('Wallpaper, Speaking Loudly', {
    'brown': '#5A2E22', 'rust': '#B4482A', 'orange': '#EC7F2E', 'mustard': '#F2B441', 'cream': '#FFF2D6', 'olive': '#7C8A3A', 'teal': '#2D7F80', 'mint': '#9CCFB4', 'pink': '#F0A58E',
    'wine': '#7E2440', 'leaf': '#4B6B3A', 'sky': '#6CB4BF', 'white': '#FFFFFF', 'plum': '#4A2A4F', 'coral': '#E4604E', 'sand': '#E5C38E'}, 'Legendary')

W, H = 1600 / 5, 200           # an onion is W wide and 2 H high; a row of them closes the gaps of the next


def onion(x, y, size):
    right = [(x + size * W / 4 * (1 + math.cos(math.pi * k / 8)), y + size * H * k / 8) for k in range(-8, 9)]
    return polygon(*right, *((2 * x - px, py) for px, py in reversed(right)))


LOOKS = [('brown', 'orange', 'cream', ('rust', 'coral'), 'mustard', 'olive'), ('teal', 'mint', 'white', ('wine', 'pink'), 'mustard', 'leaf'),
         ('rust', 'mustard', 'sand', ('brown', 'coral'), 'white', 'leaf'), ('plum', 'sky', 'cream', ('teal', 'orange'), 'wine', 'olive')]
for row in range(-1, 8):
    for column in range(-1, 7):
        x, y = W * (column + row % 2 / 2), H * row
        ground_colour, ring, middle, petals, heart, leaves = LOOKS[(row % 2) * 1 + 2 * ((column + row // 2) % 2)]
        picture.add(ground_colour, onion(x, y, 1.002))
        picture.add(ring, onion(x, y, .8))
        picture.add(middle, onion(x, y, .64))
        for s in (-1, 1):
            picture.add(leaves, leaf(x, y + s * 44, 74, 44, s * 90))
        for k in range(2):
            picture.add(petals[k], *(petal(x, y, 66, 48, 60 * i + 30, .64) for i in range(k, 6, 2)))
        picture.add(heart, ellipse(x, y, 21))
