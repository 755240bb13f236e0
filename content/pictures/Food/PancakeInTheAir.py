from draw import *

picture = Drawing('Pancake, Still in the Air', {
    'wall': '#A9D3C6', 'morning': '#FFF6DF', 'gold': '#F4B24A', 'brown': '#B9652F', 'ink': '#33414F'})

for x in (560, 835, 1110):
    for y in (60, 360):
        picture.add('morning', rectangle(x, y, 255, 280))
picture.add('ink', rectangle(510, 660, 905, 40, 10))
picture.add('gold', ground((-80, 1080), (1680, 1080)))

# it turns over, once, and has all the time in the world
picture.add('brown', ellipse(966, 366, 330, 150, -16))
picture.add('gold', ellipse(960, 326, 330, 146, -16))
picture.add('brown', ellipse(960, 322, 278, 108, -16))
picture.add('morning', turn(polygon((900, 290), (1010, 282), (1040, 340), (920, 350)), -14, 960, 322))

picture.add('ink', turn(rectangle(1230, 840, 560, 66, 30), -12, 1230, 870))
picture.add('ink', polygon((650, 826), (1290, 826), (1210, 960), (730, 960)))
picture.add('wall', rectangle(620, 806, 700, 38, 18))

# somebody hopes that it will miss
cat = Drawing()
cat.add('brown', *(grow(polygon((s * 40, -230), (s * 130, -360), (s * 150, -190)), 10) for s in (-1, 1)))
cat.add('brown', blob((0, -80), (130, -30), (200, 130), (210, 400), (-210, 400), (-200, 130), (-130, -30)), ellipse(0, -170, 170, 140))
for y in (50, 150, 250):
    cat.add('gold', ribbon([(-100, y), (0, y + 24), (100, y)], [36, 46, 36]))
cat.add('gold', *(ribbon([(x, -320), (x * .9, -220)], [40, 30]) for x in (-58, 0, 58)))
picture.place(cat, 320, 980, 1.1, 10)
