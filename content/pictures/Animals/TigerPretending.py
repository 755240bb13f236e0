from draw import *

picture = Drawing('Tiger, Pretending to Be Grass', {
    'deep': '#12332F', 'green': '#2F7D5B', 'leaf': '#69AE6E', 'young': '#B5D68B', 'coat': '#F08A35', 'shade': '#D0612B', 'white': '#FFF6E3', 'cream': '#F9CF94',
    'stripe': '#2A1830', 'eye': '#F3D34A', 'nose': '#E0707A'})


def both(colour, *shapes):
    for shape in shapes:
        picture.add(colour, shape, mirror(shape))


# the thicket
for i, (x, angle, length) in enumerate([(-20, -62, 900), (120, -76, 1000), (260, -98, 900), (420, -84, 1150), (560, -96, 1200), (700, -88, 1260)]):
    both(('green', 'leaf')[i % 2], leaf(x, 1260, length, 150, angle, .5))

# the one who isn't here
both('coat', ellipse(492, 290, 138))
both('stripe', ellipse(484, 284, 92))
both('white', ellipse(500, 310, 52))
head = blob((800, 180), (1010, 210), (1170, 350), (1230, 560), (1300, 760), (1190, 900), (1020, 1010), (800, 1060), (580, 1010), (410, 900), (300, 760), (370, 560), (430, 350), (590, 210))
picture.add('coat', head)
both('white', head & blob((290, 640), (420, 690), (540, 800), (600, 920), (560, 1100), (200, 1000)))
both('white', blob((560, 430), (640, 380), (720, 420), (730, 500), (640, 490), (560, 520), (520, 480)))
picture.add('shade', blob((800, 420), (870, 480), (880, 640), (920, 760), (800, 800), (680, 760), (720, 640), (730, 480)))
picture.add('cream', blob((800, 470), (840, 520), (850, 660), (800, 760), (750, 660), (760, 520)))
both('white', blob((800, 770), (700, 740), (600, 800), (590, 900), (680, 960), (800, 930)))
picture.add('cream', blob((800, 920), (890, 950), (860, 1040), (800, 1066), (740, 1040), (710, 950)))
picture.add('stripe', ribbon([(650, 930), (730, 950), (800, 880), (870, 950), (950, 930)], [18, 26, 30, 26, 18]))
picture.add('nose', blob((700, 740), (800, 722), (900, 740), (860, 810), (800, 850), (740, 810)))
both('stripe', blob((510, 590), (560, 530), (650, 530), (726, 620), (740, 680), (640, 660), (560, 640)))
both('eye', ellipse(634, 594, 46, 44))
both('stripe', ellipse(640, 594, 20, 24))

# stripes, the same on both sides, as far as tigers can manage
picture.add('stripe', leaf(800, 200, 190, 60, 90, .5))
both('stripe', leaf(740, 214, 170, 52, 74, .4), leaf(670, 220, 150, 52, 62, .4), leaf(560, 250, 170, 60, 60, .4),
     leaf(420, 430, 140, 56, 20, .4), leaf(380, 540, 150, 60, 14, .4), leaf(340, 650, 170, 60, 10, .4), leaf(310, 770, 190, 64, -4, .4), leaf(400, 900, 170, 60, -20, .4))

# and the grass that he's hiding behind
for i, (x, angle, length) in enumerate([(60, -78, 620), (210, -100, 560), (330, -76, 520), (470, -98, 400), (610, -80, 330), (740, -100, 260), (900, -84, 300), (1030, -104, 420), (1160, -80, 460), (1290, -100, 640), (1420, -82, 520), (1540, -98, 700)]):
    picture.add_leaf(('young', 'leaf')[i % 2], ('leaf', 'green')[i % 2], x, 1250, length, 130, angle, .42)
