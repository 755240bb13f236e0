from draw import *

picture = Drawing("The Lighthouse Keeper's Day Off", {
    'sky': '#F6B79A', 'sea': '#3F7F93', 'white': '#FFFBF0', 'red': '#D2483F', 'dark': '#2C3A5A'})

picture.add('white', cloud(960, 170, 380))
picture.add('sea', rectangle(-20, 520, 1640, 400))
picture.add('white', rectangle(860, 610, 330, 30, 15), rectangle(1160, 690, 260, 30, 15), rectangle(560, 700, 220, 30, 15))
# the tower has to manage by itself
picture.add('dark', blob((-60, 560), (60, 480), (260, 450), (420, 500), (520, 570), (200, 580)))
tower = polygon((206, 220), (294, 220), (322, 470), (178, 470))
picture.add('white', tower)
picture.add('red', tower & rectangle(100, 290, 300, 70), tower & rectangle(100, 420, 300, 70))
picture.add('dark', rectangle(212, 150, 76, 74), grow(polygon((206, 150), (250, 106), (294, 150)), 8))

picture.add('white', ground((-80, 800), (300, 780), (700, 830), (1100, 790), (1680, 840)))
picture.add('sky', ground((-80, 850), (300, 830), (700, 880), (1100, 840), (1680, 890)))

# deck chair, from behind
for s in (-1, 1):
    picture.add('dark', ribbon([(980 + s * 190, 560), (980 + s * 214, 1130)], [34, 34]))
cloth = polygon((806, 590), (1154, 590), (1174, 1040), (786, 1040))
for k in range(5):
    picture.add('white' if k % 2 else 'red', cloth & polygon((806 + 69.6 * k, 580), (875.6 + 69.6 * k, 580), (863.6 + 77.6 * k, 1050), (786 + 77.6 * k, 1050)))
picture.add('dark', rectangle(770, 570, 420, 40, 18), rectangle(760, 1020, 440, 40, 18))
# his cap, and white hair under it
picture.add('white', ellipse(980, 520, 106, 84) & rectangle(800, 400, 400, 170))
picture.add('dark', blob((850, 470), (862, 400), (980, 366), (1098, 400), (1110, 470), (980, 490)))

# one light he could not leave at home
picture.add('red', rectangle(380, 990, 230, 130, 10))
picture.add('dark', rectangle(410, 960, 170, 40, 10), grow(polygon((424, 800), (495, 730), (566, 800)), 10), ellipse(495, 716, 36) - ellipse(495, 716, 17))
picture.add('white', rectangle(430, 806, 130, 156))
picture.add('red', petal(495, 950, 124, 72, -90, .36))
