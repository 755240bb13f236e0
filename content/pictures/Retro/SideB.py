import math

from draw import *

picture = Drawing('Side B', {
    'table': '#2F6F73', 'wood': '#B4683A', 'light wood': '#D98F52', 'ink': '#2A2036', 'groove': '#4B3A5C', 'shine': '#7C6790', 'cream': '#FFF3DD', 'red': '#D9503F', 'gold': '#EDB347',
    'mint': '#9CCDB8'})

picture.add('wood', rectangle(110, 60, 1200, 1080, 50))
picture.add('light wood', rectangle(150, 100, 1120, 1000, 30))
x0, y0 = 640, 600
picture.add('wood', *(ellipse(x, y, 26) for x, y in ((206, 156), (206, 1044))))
picture.add('cream', ellipse(x0, y0, 470))
picture.add('ink', ellipse(x0, y0, 440))
for inner, outer, colour in ((356, 396, 'groove'), (270, 314, 'groove'), (192, 230, 'groove')):
    picture.add(colour, ellipse(x0, y0, outer) - ellipse(x0, y0, inner))
for angle in (-52, 128):            # light on the record
    a, b = math.radians(angle - 13), math.radians(angle + 13)
    wedge = polygon((x0, y0), (x0 + 900 * math.cos(a), y0 + 900 * math.sin(a)), (x0 + 900 * math.cos(b), y0 + 900 * math.sin(b)))
    for inner, outer, colour in ((396, 440, 'groove'), (356, 396, 'shine'), (314, 356, 'groove'), (270, 314, 'shine'), (230, 270, 'groove'), (192, 230, 'shine')):
        picture.add(colour, wedge & (ellipse(x0, y0, outer) - ellipse(x0, y0, inner)))
picture.add('red', ellipse(x0, y0, 170))
picture.add('gold', ellipse(x0, y0, 170) & rectangle(0, y0, 1600, 400))
picture.add('cream', ellipse(x0, y0, 84))
picture.add('ink', ellipse(x0, y0, 24))

# the arm, and its knobs
picture.add('wood', ellipse(1130, 250, 104))
picture.add('cream', ellipse(1130, 250, 70))
picture.add('gold', soften(ribbon([(1130, 190), (1150, 420), (1140, 640), (1060, 800), (970, 870)], [40, 38, 36, 34, 34]), 6))
picture.add('red', turn(rectangle(910, 836, 100, 76, 16), -40, 960, 874))
picture.add('ink', ellipse(1130, 250, 32))
for x, y, colour in ((1170, 920, 'red'), (1170, 1030, 'cream')):
    picture.add(colour, ellipse(x, y, 42))
picture.add('ink', ellipse(1170, 920, 17), ellipse(1170, 1030, 17))

# tea, and the sleeve it came in
picture.add('cream', ellipse(1470, 300, 160))
picture.add('red', ellipse(1470, 300, 112))
picture.add('gold', ellipse(1470, 300, 84))
picture.add('cream', blob((1470, 270), (1500, 290), (1470, 336), (1440, 290)))
for x, y in ((1386, 544), (1508, 534)):      # biscuits with jam
    picture.add('light wood', grow(star(x, y, 48, 9, .8), 6))
    picture.add('red', ellipse(x, y, 21))
sleeve = turn(rectangle(1390, 640, 600, 600, 10), -9, 1390, 640)
picture.add('mint', sleeve)
for i in range(0, 14, 2):
    a, b = (math.tau * (i + k) / 14 for k in (0, 1))
    picture.add('cream', sleeve & polygon((1650, 870), *((1650 + 900 * math.cos(t), 870 + 900 * math.sin(t)) for t in (a, b))))
picture.add('red', sleeve & ellipse(1650, 870, 150))
