from draw import *

picture = Drawing('Guess First', {
    'table': '#7FA6A0', 'paper': '#F5DADC', 'stripe': '#C98BA0', 'ribbon': '#FFFDFB', 'gold': '#D9A43C', 'dark': '#46364F'})

A = -11


def put(colour, *shapes):
    picture.add(colour, *(turn(shape, A, 800, 600) for shape in shapes))


# a present, seen by somebody who is standing over it
put('dark', rectangle(400, 230, 860, 800, 20))
parcel = rectangle(360, 180, 860, 800, 12)
put('paper', parcel)
put('stripe', *(rectangle(x, 180, 120, 800) for x in (480, 950)))
put('ribbon', rectangle(720, 180, 110, 800), rectangle(360, 520, 860, 110))
for angle, length in ((28, 330), (152, 330), (-30, 370), (210, 370)):
    put('gold', petal(775, 575, length, 210, angle, .66))
    put('dark', petal(775 + 110 * math.cos(math.radians(angle)), 575 + 110 * math.sin(math.radians(angle)), length - 170, 90, angle, .6))
put('gold', ribbon([(775, 590), (740, 740), (640, 850)], [70, 80, 100]), ribbon([(775, 590), (840, 730), (900, 880)], [70, 80, 100]))
put('ribbon', ellipse(775, 575, 66))
# the tag says nothing
put('ribbon', polygon((900, 730), (960, 680), (1180, 740), (1150, 880), (920, 820)))
put('gold', ellipse(966, 752, 26))
# somebody has been guessing for a while
paw = Drawing()
paw.add('dark', blob((-120, 300), (-130, 60), (-110, -50), (0, -110), (110, -50), (130, 60), (120, 300)))
paw.add('stripe', blob((-60, 40), (0, -16), (60, 40), (0, 76)), *(ellipse(x, y, 24) for x, y in ((-66, -20), (0, -58), (66, -20))))
picture.place(paw, 250, 960, 1.3, 30)
picture.add('gold', *(star(x, y, 62, 5, .5) for x, y in ((140, 190), (1450, 300), (1420, 1040), (110, 640), (900, 1112), (1530, 690))))
