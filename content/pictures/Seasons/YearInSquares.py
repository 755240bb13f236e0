import math

from draw import *

picture = Drawing('The Year, Sewn Together', {
    'ink': '#2A2F4F', 'ice': '#A9CBE3', 'frost': '#DCEAF4', 'white': '#FFFFFF', 'blue': '#3F76AE', 'pink': '#F0A3AE', 'blossom': '#F9CBCF', 'green': '#3F7F5A', 'sprout': '#9CC77A',
    'sun': '#F8BF3F', 'straw': '#FFE7A6', 'red': '#D8453A', 'orange': '#EB8038', 'rust': '#A3452E', 'cream': '#FFF3DC', 'brown': '#6A3E35'}, 'Legendary')


def tile(colour, *layers):
    it = Drawing()
    it.add(colour, rectangle(-100, -100, 200, 200))
    for other, *shapes in layers:
        it.add(other, *shapes)
    return it


def ring(count, shape, start=0, step=1):
    return [turn(shape, 360 / count * i, 0, 0) for i in range(start, count, step)]


def snowflake(ground_colour, one, other):
    return tile(ground_colour, (one, *ring(8, petal(0, 0, 88, 44, -90, .6), 0, 2)), (other, *ring(8, petal(0, 0, 80, 44, -90, .6), 1, 2)), ('ink', ellipse(0, 0, 18)))


def fir(ground_colour, one, other):
    it = tile(ground_colour, ('brown', rectangle(-12, 50, 24, 40)))
    for y, w in ((60, 74), (20, 60), (-18, 44)):
        it.add_halves(one, other, polygon((-w, y), (0, y - 66), (w, y)), 0, 0)
    return it


def mitten(ground_colour, one, other):
    return tile(ground_colour, (one, soften(join(rectangle(-46, -84, 84, 140, 40), turn(rectangle(16, -30, 62, 40, 20), -40, 20, -10)), 6)), (other, rectangle(-54, 40, 100, 40, 10)),
                (other, star(-4, -26, 34, 4, .5)))


def tulip(ground_colour, one, other):
    it = tile(ground_colour, ('green', rectangle(-10, -10, 20, 100)))
    for s in (-1, 1):
        it.add_leaf('green', 'sprout', 0, 88, 110, 44, -90 + s * 36)
    it.add(other, petal(-6, 12, 96, 52, -112, .6), petal(6, 12, 96, 52, -68, .6))
    it.add(one, petal(0, 16, 96, 56, -90, .5))
    return it


def blossom(ground_colour, one, other):
    return tile(ground_colour, ('green', *(turn(leaf(54, 0, 62, 38, 0), 45 + 90 * i, 0, 0) for i in range(4))),
                (one, *ring(6, petal(0, 0, 76, 62, -90, .64), 0, 2)), (other, *ring(6, petal(0, 0, 76, 62, -90, .64), 1, 2)), ('sun', ellipse(0, 0, 20)))


def shining(ground_colour, one, other):
    return tile(ground_colour, (one, *ring(12, polygon((-22, -48), (22, -48), (0, -92)), 0, 2)), (other, *ring(12, polygon((-22, -48), (22, -48), (0, -92)), 1, 2)), (one, ellipse(0, 0, 56)), (other, ellipse(0, 0, 30)))


def melon(ground_colour, one, other):
    half = ellipse(0, -30, 88) & rectangle(-100, -30, 200, 200)
    inner = ellipse(0, -30, 66) & rectangle(-100, -30, 200, 200)
    return tile(ground_colour, ('green', half), (one, inner), (other, *(petal(x, y, 34, 24, 90, .6) for x, y in ((-34, -16), (0, -12), (34, -16)))), ('sprout', *(leaf(x, -34, 48, 30, a) for x, a in ((-14, -130), (14, -50)))))


def boat(ground_colour, one, other):
    return tile(ground_colour, (one, polygon((-8, -86), (-8, 16), (-76, 16))), (other, polygon((12, -66), (12, 16), (70, 16))), ('brown', polygon((-84, 30), (84, 30), (54, 66), (-54, 66))), ('blue', rectangle(-100, 62, 200, 40)))


def oak(ground_colour, one, other):
    it = tile(ground_colour)
    for angle, length in ((-90, 92), (-36, 84), (-144, 84), (14, 74), (166, 74)):
        it.add_leaf(one, other, 0, 26, length, 44, angle, .6)
    it.add('brown', rectangle(-10, 16, 20, 72, 8))
    return it


def mushroom(ground_colour, one, other):
    cap = ellipse(0, 0, 86, 82) & rectangle(-100, -100, 200, 106)
    return tile(ground_colour, (other, blob((-26, -6), (26, -6), (36, 80), (-36, 80))), (one, cap), (other, *(cap & ellipse(x, y, r) for x, y, r in ((-44, -24, 19), (4, -48, 20), (46, -20, 18)))), ('green', *(leaf(x, 92, 58, 32, a) for x, a in ((-34, -130), (34, -50)))))


def pumpkin(ground_colour, one, other):
    return tile(ground_colour, ('green', rectangle(-12, -80, 24, 50, 8)), (other, ellipse(-50, 16, 42, 58), ellipse(50, 16, 42, 58)), (one, ellipse(-26, 16, 36, 62), ellipse(26, 16, 36, 62)), (other, ellipse(0, 16, 24, 64)), ('sprout', leaf(10, -50, 70, 36, -10)))


# a row for each season
rows = [[snowflake('blue', 'white', 'ice'), fir('frost', 'green', 'ink'), mitten('ink', 'sun', 'red'), fir('ice', 'white', 'blue'), snowflake('ink', 'frost', 'blue'), mitten('frost', 'red', 'white')],
        [tulip('blossom', 'red', 'pink'), blossom('ink', 'blossom', 'pink'), tulip('straw', 'orange', 'sun'), blossom('rust', 'white', 'pink'), tulip('frost', 'pink', 'red'), blossom('blue', 'white', 'blossom')],
        [shining('straw', 'orange', 'sun'), melon('ice', 'red', 'ink'), boat('frost', 'red', 'orange'), shining('blue', 'sun', 'straw'), melon('straw', 'pink', 'red'), boat('ice', 'white', 'red')],
        [oak('cream', 'red', 'orange'), mushroom('rust', 'red', 'cream'), pumpkin('ink', 'orange', 'rust'), oak('straw', 'rust', 'red'), mushroom('ice', 'orange', 'straw'), pumpkin('green', 'orange', 'sun')]]
SIDE = 1600 / 6
for y, row in enumerate(rows):
    for x, one in enumerate(row):
        picture.place(one, SIDE * (x + .5), SIDE * (y + .75), SIDE / 200)
for y, tip in ((SIDE / 4, -8), (1200 - SIDE / 4, 1208)):         # the hem
    picture.add('red', rectangle(-10, min(y, tip), 1620, abs(y - tip)))
    picture.add('sun', *(polygon((SIDE / 2 * k, y), (SIDE / 2 * (k + 1), y), (SIDE / 2 * (k + .5), tip)) for k in range(12)))
for y in range(1, 4):         # buttons hold it together
    for x in range(1, 6):
        picture.add('brown' if (x + y) % 2 else 'sun', ellipse(SIDE * x, SIDE * (y + .25), 27))
