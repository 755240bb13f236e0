from draw import *

picture = Drawing('The Snowman Spends July in the Freezer', {
    'wall': '#FFD98A', 'tile': '#FFC35C', 'fridge': '#4FB3B0', 'dark fridge': '#2F8489', 'ice': '#CBE8F5', 'deep ice': '#93C7E6', 'snow': '#FFFDFB', 'shade': '#DCE6F4', 'carrot': '#F5853F', 'black': '#2B2545', 'red': '#E0453F', 'green': '#5FAE5A', 'pink': '#F59AB0', 'blue': '#3F6FB5', 'floor': '#D9764F'})

for x in range(0, 1600, 200):
    for y in range(0, 1000, 200):
        if (x + y) // 200 % 2:
            picture.add('tile', rectangle(x, y, 200, 200))
picture.add('floor', rectangle(0, 1060, 1600, 140))

picture.add('dark fridge', rectangle(330, 60, 800, 1080, 60))
picture.add('ice', rectangle(390, 120, 680, 960, 40))
picture.add('deep ice', rectangle(390, 120, 680, 90), *(blob((x - 50, 190), (x + 50, 190), (x + 6, 300), (x - 6, 300)) for x in (450, 570, 890, 1010)))
picture.add('dark fridge', rectangle(390, 880, 680, 34))
picture.add('fridge', polygon((1120, 70), (1420, 20), (1420, 1180), (1120, 1130)))
picture.add('dark fridge', polygon((1160, 500), (1200, 494), (1200, 700), (1160, 704)))
picture.add('snow', turn(rectangle(1250, 240, 120, 100), -6, 1310, 290))
picture.add('red', turn(rectangle(1280, 262, 60, 56), -6, 1310, 290))

man = Drawing()
man.add('snow', ellipse(0, 170, 190, 170))
man.add('shade', ellipse(0, 170, 190, 170) - ellipse(-40, 140, 190, 170))
man.add('snow', ellipse(0, -60, 140, 130))
man.add('red', rectangle(-82, -110, 70, 50, 20), rectangle(14, -110, 70, 50, 20), rectangle(-30, -98, 60, 20))
man.add('carrot', polygon((-10, -56), (130, -30), (-4, -16)))
man.add('black', ribbon([(-50, 8), (0, 28), (52, 8)], [18, 20, 18]))
man.add('blue', ribbon([(-130, 60), (0, 90), (130, 56)], [44, 48, 44]))
man.add('pink', blob((-150, -150), (0, -230), (150, -150), (0, -130)), ellipse(0, -190, 84, 60))
man.add('black', *(ellipse(0, y, 19) for y in (150, 220)))
picture.place(man, 730, 560, 1)
picture.add('carrot', ribbon([(900, 640), (980, 560)], [20, 20]))
picture.add('pink', polygon((940, 430), (1040, 430), (1010, 560), (970, 560)))
picture.add('green', ellipse(1012, 420, 30))
picture.add('red', ribbon([(990, 430), (970, 350)], [18, 18]))

# the neighbours downstairs
for x, tone in ((480, 'green'), (620, 'carrot'), (980, 'pink')):
    picture.add(tone, rectangle(x - 54, 930, 108, 130, 14))
    picture.add('snow', ellipse(x, 990, 30))
picture.add('green', *(ellipse(x, y, 30) for x, y in ((750, 1036), (810, 1036), (870, 1036), (780, 984), (840, 984))))
