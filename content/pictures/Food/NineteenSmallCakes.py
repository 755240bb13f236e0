from draw import *

picture = Drawing('Nineteen Small Cakes', {
    'box': '#7FA6A0', 'paper': '#D7E6E0', 'cup': '#FFFDFB', 'crust': '#D79A58', 'cream': '#FFF0D2', 'rose': '#F0B4BE', 'pink': '#DA7891', 'berry': '#A52F52', 'plum': '#54364F', 'mint': '#A9D2B2', 'green': '#5F9A6C', 'gold': '#EDB544', 'blue': '#7F9FD0', 'chocolate': '#74463A'})


def ring(cake, colour, count, distance, shape, start=0):
    cake.add(colour, *(turn(move(shape, 0, -distance), 360 / count * i + start, 0, 0) for i in range(count)))


def berries(crust, cream, berry, middle):
    cake = Drawing()
    cake.add(crust, ellipse(0, 0, 112))
    cake.add(cream, ellipse(0, 0, 90))
    ring(cake, berry, 6, 56, ellipse(0, 0, 24))
    cake.add(middle, ellipse(0, 0, 22))
    return cake


def rosette(dark, light, cherry):
    cake = Drawing()
    cake.add('cup', star(0, 0, 122, 16, .88))
    for colour, first in ((dark, 0), (light, 1)):
        cake.add(colour, *(petal(0, 0, 100, 66, 45 * i, .66) for i in range(first, 8, 2)))
    cake.add(cherry, ellipse(0, 0, 34))
    return cake


def parcel(icing, ribbon_colour, knot):
    cake = Drawing()
    cake.add('chocolate', rectangle(-104, -104, 208, 208, 16))
    cake.add(icing, rectangle(-84, -84, 168, 168, 10))
    cake.add(ribbon_colour, rectangle(-15, -84, 30, 168), rectangle(-84, -15, 168, 30))
    for a in (45, 135, 225, 315):
        cake.add(knot, petal(0, 0, 60, 38, a, .66))
    cake.add(ribbon_colour, ellipse(0, 0, 18))
    return cake


def doughnut(icing, *sprinkles):
    cake = Drawing()
    cake.add('crust', ellipse(0, 0, 114))
    cake.add(icing, ellipse(0, 0, 95))
    for i in range(7):
        cake.add(sprinkles[i % len(sprinkles)], turn(turn(rectangle(-19, -77, 38, 22, 9), 50 * i, 0, -66), 360 / 7 * i, 0, 0))
    cake.add('paper', ellipse(0, 0, 27))
    return cake


def fruit_wheel(dark, light, heart):
    cake = Drawing()
    cake.add('crust', star(0, 0, 120, 14, .88))
    for i in range(8):
        a, b = (math.tau * (i + k) / 8 for k in (0, 1))
        cake.add(light if i % 2 else dark, ellipse(0, 0, 88) & polygon((0, 0), (200 * math.cos(a), 200 * math.sin(a)), (200 * math.cos(b), 200 * math.sin(b))))
    cake.add(heart, ellipse(0, 0, 28))
    return cake


empty = Drawing()
empty.add('cup', star(0, 0, 122, 16, .88))
empty.add('cream', ellipse(0, 0, 80))
empty.add('crust', ellipse(-26, 20, 18), ellipse(30, -12, 22), ellipse(22, 42, 17))
cakes = [berries('crust', 'cream', 'berry', 'green'), rosette('rose', 'cream', 'berry'), doughnut('chocolate', 'rose', 'cream'), fruit_wheel('gold', 'cream', 'berry'), parcel('mint', 'cup', 'pink'),
         parcel('rose', 'berry', 'cup'), fruit_wheel('green', 'mint', 'cream'), berries('chocolate', 'rose', 'plum', 'gold'), rosette('mint', 'cream', 'green'), doughnut('pink', 'cup', 'gold'),
         doughnut('blue', 'cup', 'plum'), rosette('gold', 'cream', 'chocolate'), parcel('cream', 'blue', 'plum'), empty, berries('crust', 'mint', 'pink', 'cup'),
         rosette('pink', 'rose', 'cup'), berries('crust', 'cream', 'blue', 'plum'), fruit_wheel('berry', 'pink', 'cream'), doughnut('cream', 'pink', 'green'), parcel('gold', 'chocolate', 'cream')]
for i, cake in enumerate(cakes):
    x, y = 176 + 312 * (i % 5), 162 + 292 * (i // 5)
    picture.add('paper', rectangle(x - 143, y - 133, 286, 266, 12))
    picture.place(cake, x, y, 1, (i * 37) % 24 - 12)
