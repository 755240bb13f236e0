from draw import *

picture = Drawing('The Office. It Has a View', {
    'wall': '#7A3F6B', 'beam': '#5B2A50', 'glass': '#9AD4E8', 'hill': '#5FAE7C', 'red': '#E0483F', 'cream': '#FFF6E3', 'gold': '#FFC53D', 'wood': '#D99A5B', 'dark wood': '#A9663A', 'teal': '#2A8C8C', 'skin': '#F2B58C', 'hair': '#5A2F2E', 'night': '#33203F', 'pink': '#F59AA8', 'blue': '#4F86C6'})

# under the roof
picture.add('beam', polygon((-20, -20), (420, -20), (-20, 520)), polygon((1620, -20), (1180, -20), (1620, 520)))
window = rectangle(430, 110, 740, 500, 20)
picture.add('cream', grow(window, 40))
picture.add('glass', window)
picture.add('hill', window & ground((-50, 470), (600, 420), (900, 470), (1650, 430)))
tram = rectangle(560, 340, 400, 170, 40)
picture.add('red', tram)
picture.add('cream', tram & rectangle(500, 370, 600, 70))
picture.add('night', *(rectangle(x, 380, 66, 50, 8) for x in (590, 676, 762, 848)), *(ellipse(x, 516, 32) for x in (650, 870)))
picture.add('gold', ellipse(940, 474, 18))
picture.add('cream', rectangle(786, 100, 28, 520))

# the evidence, drying
picture.add('night', ribbon([(-60, 150), (200, 230), (430, 190)], [18, 18, 18]), ribbon([(1170, 190), (1400, 230), (1660, 150)], [18, 18, 18]))
for x, y, a, ground_tone, thing in ((90, 300, -4, 'glass', 'gold'), (286, 318, 5, 'pink', 'teal'), (1314, 318, -5, 'gold', 'red'), (1510, 300, 4, 'teal', 'cream')):
    card = Drawing()
    card.add('cream', rectangle(-96, -80, 192, 150))
    card.add(ground_tone, rectangle(-74, -58, 148, 106))
    card.add(thing, polygon((-60, 48), (0, -38), (60, 48)))
    card.add('dark wood', rectangle(-13, -114, 26, 62, 6))
    picture.place(card, x, y, 1, a)

# on important business
picture.add('hair', ellipse(800, 600, 176, 180))
picture.add('hair', ellipse(800, 400, 70))
picture.add('teal', blob((560, 1000), (610, 800), (720, 730), (880, 730), (990, 800), (1040, 1000)))
picture.add('skin', ellipse(800, 620, 142, 148))
picture.add('hair', blob((650, 600), (664, 480), (800, 430), (936, 480), (950, 600), (880, 520), (780, 530)))
for x in (744, 856):
    picture.add('night', ellipse(x, 630, 20))
picture.add('pink', ellipse(700, 686, 30, 22), ellipse(900, 686, 30, 22))
picture.add('red', ribbon([(760, 706), (800, 722), (844, 702)], [18, 22, 18]))
picture.add('gold', polygon((776, 770), (824, 770), (846, 930), (800, 980), (754, 930)))

# the desk
picture.add('dark wood', rectangle(-20, 960, 1640, 300))
picture.add('wood', rectangle(-20, 900, 1640, 110))
picture.add('skin', ellipse(640, 900, 56, 44), ellipse(1000, 890, 56, 44))
picture.add('cream', turn(rectangle(690, 830, 250, 160), -6, 800, 900))
picture.add('glass', turn(rectangle(712, 850, 206, 70), -6, 800, 900))
picture.add('hill', turn(rectangle(712, 912, 206, 56), -6, 800, 900))
picture.add('red', turn(rectangle(960, 730, 26, 180, 8), 24, 980, 880))
picture.add('night', turn(polygon((956, 730), (990, 730), (973, 680)), 24, 980, 880))

for x, tone in ((120, 'blue'), (220, 'gold'), (320, 'red')):
    picture.add('cream', rectangle(x - 38, 800, 76, 120, 10))
    picture.add(tone, rectangle(x - 38, 840, 76, 80, 10), ellipse(x, 796, 38, 18))

cat = Drawing()
cat.add('gold', ribbon([(110, 110), (220, 100), (230, 20)], [40, 38, 30]))
cat.add('gold', blob((-130, 120), (-120, 10), (0, -30), (120, 20), (140, 120)))
cat.add('gold', polygon((-130, -40), (-130, -140), (-60, -90)), polygon((30, -40), (30, -140), (-40, -90)), ellipse(-50, -30, 92, 80))
cat.add('cream', ellipse(-50, 0, 46, 32))
cat.add('night', ribbon([(-104, -40), (-84, -30), (-64, -40)], [18, 18, 18]), ribbon([(-36, -40), (-16, -30), (4, -40)], [18, 18, 18]))
cat.add('red', ellipse(-50, -10, 17))
picture.place(cat, 1330, 800, 1.1, 0)

# a sign for visitors, should there be any
picture.add('cream', rectangle(520, 1060, 560, 110, 20))
for i, tone in enumerate(('red', 'gold', 'teal', 'blue', 'pink')):
    picture.add(tone, ellipse(610 + i * 95, 1115, 34))
