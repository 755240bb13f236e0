from draw import *

picture = Drawing('Quilt With Horses', {
    'cream': '#FFF4E0', 'night': '#1E1B2E', 'red': '#B3202F', 'coral': '#DD4B45', 'rose': '#F28C78', 'pine': '#1E6B5C', 'green': '#3F9C86', 'mint': '#93CDB9', 'gold': '#F2B632', 'sand': '#F3DDB4',
    'blue': '#2F5D9B', 'sky': '#8DB7DC', 'plum': '#6E3B63', 'white': '#FFFFFF', 'amber': '#D98A2B', 'lilac': '#B997BE'}, 'Legendary')


def horse(ground, coat, mane, saddle, trim, light):
    tile = Drawing()
    tile.add(ground, rectangle(-200, -200, 400, 400))
    tile.add(trim, *(turn(polygon((-200, -200), (-130, -200), (-200, -130)), 90 * k, 0, 0) for k in range(4)))
    tile.add(mane, leaf(-96, -20, 150, 62, 118, .5), leaf(-100, -26, 130, 54, 152, .5))
    tile.add(light, leaf(-96, -24, 142, 44, 135, .5))
    body = join(rectangle(-112, -46, 212, 112, 46), polygon((-106, 20), (-42, 20), (-54, 158), (-104, 158)), polygon((36, 20), (98, 20), (96, 158), (46, 158)),
                grow(polygon((0, 10), (26, -60), (40, -136), (92, -144), (124, -112), (176, -52), (170, -28), (146, -22), (112, -50), (100, 10)), 8), polygon((46, -138), (62, -192), (92, -138)))
    tile.add(coat, soften(body, 16))
    for k, (x, y) in enumerate([(52, -136), (38, -104), (30, -70), (20, -38)]):
        tile.add((mane, light)[k % 2], petal(x + 12, y, 74, 44, 158 + 8 * k, .6))
    tile.add(saddle, polygon((-62, -48), (22, -48), (10, 36), (-20, 58), (-50, 36)))
    tile.add(trim, ellipse(-20, -2, 26))
    tile.add(saddle, ribbon([(60, 52), (92, 10), (116, -26)], [26, 26, 26]) & body)
    tile.add(light, ellipse(96, -106, 17))
    tile.add(trim, rectangle(-108, 128, 60, 34) & body, rectangle(40, 128, 62, 34) & body)
    tile.add(light, ellipse(-84, 8, 19))
    return tile


def blossom(ground, petals, other, heart, leaves, light):
    tile = Drawing()
    tile.add(ground, rectangle(-200, -200, 400, 400))
    for k in range(4):
        a = 45 + 90 * k
        tile.add_leaf(leaves, light, 60 * math.cos(math.radians(a)), 60 * math.sin(math.radians(a)), 190, 92, a, .5)
        tile.add(heart, ellipse(172 * math.cos(math.radians(a - 45)), 172 * math.sin(math.radians(a - 45)), 22))
    for k in range(8):
        tile.add((petals, other)[k % 2], petal(0, 0, 142, 100, 45 * k, .7))
    for k in range(8):
        tile.add((other, light)[k % 2], petal(0, 0, 88, 56, 45 * k + 22.5, .7))
    tile.add(heart, ellipse(0, 0, 34))
    return tile


horses = [horse('cream', 'red', 'night', 'pine', 'gold', 'rose'), horse('sky', 'white', 'blue', 'red', 'gold', 'mint'), horse('gold', 'night', 'coral', 'plum', 'cream', 'lilac'),
          horse('mint', 'plum', 'gold', 'coral', 'cream', 'rose'), horse('rose', 'pine', 'cream', 'blue', 'gold', 'mint'), horse('sand', 'blue', 'coral', 'red', 'gold', 'sky')]
blossoms = [blossom('pine', 'coral', 'rose', 'gold', 'green', 'mint'), blossom('night', 'gold', 'amber', 'red', 'blue', 'sky'), blossom('red', 'cream', 'sand', 'blue', 'pine', 'green'),
            blossom('blue', 'white', 'sky', 'coral', 'plum', 'lilac'), blossom('plum', 'rose', 'coral', 'gold', 'green', 'mint'), blossom('coral', 'sky', 'white', 'night', 'gold', 'cream')]
for row in range(3):
    for column in range(4):
        i = (row * 4 + column) // 2
        picture.place((horses if (row + column) % 2 == 0 else blossoms)[i], 200 + 400 * column, 200 + 400 * row, .86, 0, (row + column) % 4 == 2)

# what holds them together
for row in range(4):
    for column in range(5):
        x, y = 400 * column, 400 * row
        for k in range(4):
            picture.add(('green', 'amber')[k % 2], rectangle(x + 28 + 86 * k, y - 28, 86, 56))
            picture.add(('amber', 'green')[k % 2], rectangle(x - 28, y + 28 + 86 * k, 56, 86))
        picture.add('red', rectangle(x - 28, y - 28, 56, 56))
