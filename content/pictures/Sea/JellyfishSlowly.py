import math

from draw import *

picture = Drawing('Jellyfish, Not in a Hurry', {
    'deep': '#1B2C52', 'water': '#28507A', 'pink': '#F2A9AC', 'coral': '#DB6579', 'cream': '#FFEBD9', 'violet': '#8E76B8', 'gold': '#F5BE62', 'foam': '#7FB9C9'})

for x in (60, 560, 1060):          # light from above
    picture.add('water', polygon((x + 130, -20), (x + 400, -20), (x + 180, 1220), (x - 260, 1220)))


def jellyfish(arms, spots):
    animal = Drawing()
    for i, x in enumerate(arms):
        sway = [(x * (1 + y / 2400) + 44 * math.sin(y / 105 + i * .35), 50 + y) for y in range(0, 700 - 90 * (i % 2), 50)]
        animal.add(('violet', 'coral')[i % 2], ribbon(sway, [46 - 18 * k / len(sway) for k in range(len(sway))]))
    # two frilled ribbons in the middle
    for s in (-1, 1):
        animal.add('cream' if s < 0 else 'gold', soften(join(*(ellipse(s * 62 + 34 * math.sin(k * .7) + (24 - 2 * k) * (-1) ** k, 120 + 44 * k, 50 - 3 * k, 44 - k) for k in range(11))), 8))
    bell = blob((0, -330), (200, -270), (320, -100), (330, 70), (0, 110), (-330, 70), (-320, -100), (-200, -270))
    for i in range(7):
        animal.add(('violet', 'gold')[i % 2], ellipse(-270 + 90 * i, 92 - abs(i - 3) * 5, 50, 52))
    animal.add('coral', bell)
    for width, colour in ((262, 'pink'), (172, 'coral'), (84, 'pink')):
        animal.add(colour, bell & ellipse(0, 60, width, 400))
    animal.add('cream', bell & ground((-400, -30), (-200, 6), (0, 16), (200, 6), (400, -30)))
    animal.add('violet', *(ellipse(x, 50 - abs(x) * .06, 24) for x in spots))
    return animal


picture.place(jellyfish((-270, -190, 190, 270), (-240, -160, -80, 0, 80, 160, 240)), 960, 430, 1.1, 12)
picture.place(jellyfish((-230, 230), ()), 270, 290, .56, -12)
for x, y, size in ((110, 760, 40), (200, 850, 26), (100, 960, 30), (240, 1070, 44), (350, 1130, 28), (1480, 640, 42), (1520, 760, 28), (1440, 930, 34), (560, 90, 30), (1500, 120, 36)):
    picture.add('foam', ellipse(x, y, size))
