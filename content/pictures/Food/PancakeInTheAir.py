from draw import *

picture = Drawing('Pancake, Still in the Air', {
    'wall': '#A9D3C6', 'morning': '#FFF6DF', 'gold': '#F4B24A', 'brown': '#B9652F', 'red': '#D8524A'})

for x in (560, 835, 1110):
    for y in (60, 360):
        picture.add('morning', rectangle(x, y, 255, 280))
picture.add('red', rectangle(510, 660, 905, 40, 10))
picture.add('gold', ground((-80, 1080), (1680, 1080)))

# it turns over, once, and has all the time in the world
picture.add('brown', ellipse(966, 366, 330, 150, -16))
picture.add('gold', ellipse(960, 322, 312, 128, -16))
picture.add('morning', turn(polygon((900, 290), (1010, 282), (1040, 340), (920, 350)), -14, 960, 322))

# the pan, and the hand that threw
picture.add('red', turn(rectangle(1180, 846, 380, 60, 30), -12, 1230, 876))
picture.add('red', grow(polygon((650, 836), (1270, 836), (1200, 950), (720, 950)), 16))
picture.add('red', ribbon([(1490, 860), (1600, 960), (1760, 1090)], [170, 230, 280]))
picture.add('gold', turn(rectangle(1450, 770, 84, 220, 36), 42, 1492, 880))
picture.add('morning', soften(join(*(turn(rectangle(1346 + 42 * i, 762, 50, 138, 25), -12, 1420, 830) for i in range(4)), ellipse(1446, 850, 74, 62, 30)), 8))

# somebody hopes that it will miss
cat = Drawing()
cat.add('brown', *(grow(polygon((s * 40, -230), (s * 130, -360), (s * 150, -190)), 10) for s in (-1, 1)))
cat.add('brown', blob((0, -80), (130, -30), (200, 130), (210, 400), (-210, 400), (-200, 130), (-130, -30)), ellipse(0, -170, 170, 140))
for y in (50, 150, 250):
    cat.add('gold', ribbon([(-100, y), (0, y + 24), (100, y)], [36, 46, 36]))
cat.add('gold', *(ribbon([(x, -282 + abs(x) * .2), (x * .9, -200)], [36, 28]) for x in (-62, 0, 62)))
picture.place(cat, 320, 980, 1.1, 10)
