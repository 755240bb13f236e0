from shapely.geometry import LineString

from draw import *

picture = Drawing('Roller Skates in the Hall', {
    'wall': '#7FA6A0', 'panel': '#ABC8C1', 'skirting': '#D3E4DC', 'dark tile': '#46364F', 'tile': '#F5DADC', 'boot': '#FFF6EA', 'shade': '#E3B3BF', 'red': '#C9485A',
    'gold': '#DDA640', 'sole': '#6E4A5E'})

for x in range(-160, 1700, 330):
    picture.add('panel', rectangle(x, 60, 250, 410, 20))
picture.add('skirting', rectangle(-40, 530, 1680, 70))
rows = [600, 690, 820, 1000, 1240]
for row, (top, bottom) in enumerate(zip(rows, rows[1:])):
    for k in range(-9, 9):
        a, b = (1 + (y - 600) / 420 for y in (top, bottom))
        quad = polygon((800 + 170 * k * a, top), (800 + 170 * (k + 1) * a, top), (800 + 170 * (k + 1) * b, bottom), (800 + 170 * k * b, bottom))
        if quad.intersects(rectangle(30, 0, 1540, 1200)):
            picture.add('dark tile' if (row + k) % 2 else 'tile', quad)

skate = Drawing()
boot = soften(join(blob((-230, 130), (-240, -40), (-200, -200), (-210, -390), (-120, -420), (20, -410), (30, -250), (50, -140), (170, -80), (260, 10), (264, 130))), 10)
skate.add('gold', rectangle(-200, 150, 420, 50, 10))
skate.add('boot', boot)
skate.add('shade', boot & blob((-260, 160), (-260, -180), (-170, -160), (-120, -20), (-130, 160)), boot & blob((150, 160), (160, 40), (220, -40), (330, 0), (330, 160)))
skate.add('red', boot & rectangle(-300, -440, 400, 76))
for i, (x, y) in enumerate(((10, -310), (14, -230), (50, -150))):
    skate.add('red', LineString([(x - 84, y + 14), (x + 6, y - 6)]).buffer(16))
skate.add('sole', rectangle(-244, 112, 516, 52, 20))
for x in (-140, 160):
    skate.add('red', ellipse(x, 226, 84))
    skate.add('gold', ellipse(x, 226, 34))
skate.add('red', ellipse(290, 176, 44, 38))
picture.place(skate, 1070, 600, .92, 0, True)

mouse = Drawing()
for x in (-84, 84):
    mouse.add('sole', ellipse(x, -200, 62))
    mouse.add('shade', ellipse(x, -200, 34))
mouse.add('sole', blob((-84, 90), (-124, -70), (-100, -150), (0, -190), (100, -150), (124, -70), (84, 90)))
mouse.add('tile', ellipse(26, -62, 58, 42))
mouse.add('red', ellipse(40, -88, 22))
for x in (-34, 62):
    mouse.add('boot', ellipse(x, -132, 27))
    mouse.add('dark tile', ellipse(x + 8, -132, 17))
picture.place(mouse, 440, 350, 1, -4)
picture.place(skate, 560, 790, 1.08, -4)
reins = Drawing()
reins.add('gold', ribbon([(0, 0), (36, 30), (56, 84)], [22, 22, 22]))
reins.add('sole', ellipse(-96, 2, 34, 30), ellipse(0, 0, 34, 30))
picture.place(reins, 486, 372, 1, 0)
