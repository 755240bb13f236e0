from draw import *

picture = Drawing('Last, and Delighted', {
    'sky': '#8FD0E3', 'stand': '#5A6FA8', 'track': '#D9694A', 'white': '#FFFDF5', 'grass': '#6DB35C', 'shell': '#8A5A9A', 'light shell': '#B98AC7', 'skin': '#A8CC6A', 'dark skin': '#7FA84A', 'gold': '#FFC93C', 'red': '#E0453F', 'black': '#2B2140', 'pink': '#F59AA8', 'brown': '#A86A48'})

picture.add('stand', rectangle(0, 260, 1600, 300))
for i, x in enumerate(range(60, 1600, 124)):
    picture.add(('gold', 'pink', 'white', 'brown', 'skin')[i % 5], ellipse(x, 330 + 24 * (i % 2), 46))
    picture.add(('red', 'white', 'gold', 'sky')[i % 4], blob((x - 60, 560), (x - 44, 420), (x, 396 + 24 * (i % 2)), (x + 44, 420), (x + 60, 560)))
picture.add('white', rectangle(0, 520, 1600, 70))
picture.add('grass', rectangle(0, 590, 1600, 90))
picture.add('track', rectangle(0, 680, 1600, 520))
for y in (800, 1110):
    picture.add('white', rectangle(0, y, 1600, 26))
for i in range(6):
    for k in range(2):
        picture.add('white' if (i + k) % 2 else 'black', rectangle(1240 + k * 60, 680 + i * 88, 60, 88))

# the ribbon was kept for him
picture.add('red', ribbon([(1240, 700), (1120, 780), (1080, 880), (1180, 1010), (1300, 1060)], [34, 34, 34, 34, 34]))
for x, a in ((420, 14), (560, -10), (800, 12), (930, -14)):
    picture.add('dark skin', turn(rectangle(x - 44, 900, 88, 160, 34), a, x, 900))
dome = blob((330, 930), (370, 730), (520, 590), (700, 560), (880, 620), (1000, 760), (1020, 930))
picture.add('shell', dome)
for x, y in ((500, 770), (680, 690), (860, 780), (600, 880), (770, 880)):
    picture.add('light shell', polygon(*((x + 74 * math.cos(math.radians(a)), y + 64 * math.sin(math.radians(a))) for a in range(0, 360, 60))) & grow(dome, -20))
picture.add('skin', blob((310, 900), (680, 940), (1040, 900), (1010, 990), (680, 1010), (340, 980)))
picture.add('skin', ribbon([(980, 930), (1080, 860), (1100, 740)], [110, 100, 90]), ellipse(1110, 650, 118, 108))
picture.add('red', blob((1000, 620), (1110, 560), (1220, 610), (1220, 646), (1110, 600), (1004, 660)))
picture.add('white', ellipse(1096, 650, 34), ellipse(1176, 650, 34))
picture.add('black', ellipse(1104, 652, 18), ellipse(1184, 652, 18), ribbon([(1090, 706), (1140, 728), (1190, 702)], [18, 24, 18]))
picture.add('gold', ellipse(1090, 880, 56))
picture.add('white', star(1090, 880, 32, 5, .5))

# the winner has had lunch and come back
picture.add('brown', ellipse(180, 900, 90, 80), ellipse(230, 800, 60), petal(210, 760, 170, 46, -100, .6), petal(250, 760, 170, 46, -76, .6))
picture.add('black', ellipse(250, 790, 17))
picture.add('white', ellipse(112, 920, 36))
