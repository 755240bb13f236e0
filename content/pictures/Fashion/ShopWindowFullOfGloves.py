from draw import *

picture = Drawing('Shop Window Full of Gloves', {
    'wall': '#1E6B5C', 'glass': '#F7E9CF', 'shelf': '#C98F52', 'red': '#C5303A', 'coral': '#EE7A66', 'rose': '#F6BDB0', 'green': '#3F9C86', 'mint': '#A5D6C4', 'gold': '#F2B632', 'white': '#FFFAF0', 'navy': '#28264A', 'blue': '#5B7FC0'})

picture.add('glass', rectangle(90, 190, 1420, 920, 20))
for i in range(10):
    awning = rectangle(160 * i, -20, 160, 150) | ellipse(160 * i + 80, 130, 80, 70)
    picture.add('red' if i % 2 else 'white', awning)
picture.add('green', *(rectangle(100 + 290 * i, 1132, 240, 44, 8) for i in range(5)))
for y in (622, 1064):
    picture.add('shelf', rectangle(90, y, 1420, 46))

hand = join(*(grow(polygon((x, -60), (x + 2, -60), (tip + 2, top), (tip, top)), 30) for x, tip, top in ((-72, -104, -196), (-24, -36, -240), (24, 32, -238), (70, 98, -190))),
            rectangle(-104, -120, 206, 196, 50), grow(polygon((60, 40), (62, 40), (170, -62), (168, -64)), 31))
hand = soften(hand, 7)
cuff = rectangle(-100, 62, 200, 90, 22)


def glove(colour, trim, pattern, x, y, angle=0, flip=False):
    one = Drawing()
    one.add(colour, hand)
    if pattern == 'stripes':
        one.add(trim, *(hand & rectangle(-300, top, 600, 40) for top in (-92, -10)))
    elif pattern == 'dots':
        one.add(trim, *(ellipse(a, b, 25) for a, b in ((-46, -20), (46, -20), (0, -92))))
    elif pattern == 'heart':
        one.add(trim, blob((0, 30), (-62, -34), (-46, -84), (0, -66), (46, -84), (62, -34)))
    elif pattern == 'star':
        one.add(trim, star(0, -26, 64, 8, .62))
    elif pattern == 'flower':
        one.add(trim, *(petal(0, -26, 62, 44, 72 * i - 90, .62) for i in range(5)))
        one.add(colour, ellipse(0, -26, 19))
    one.add(trim, cuff)
    one.add(colour, ellipse(0, 107, 21))
    picture.place(one, x, y, .82, angle, flip)


top = [('red', 'rose', 'heart'), ('green', 'mint', 'stripes'), ('navy', 'gold', 'star'), ('coral', 'white', 'dots'), ('blue', 'white', 'flower')]
low = [('gold', 'navy', 'dots'), ('rose', 'red', 'flower'), ('blue', 'mint', 'stripes'), ('green', 'white', 'heart'), ('red', 'gold', 'star')]
for row, y, tilt in ((top, 468, 1), (low, 910, -1)):
    for i, look in enumerate(row):
        glove(*look, 220 + 276 * i, y, 4 * tilt * (-1) ** i)
