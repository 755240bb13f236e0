from draw import *

picture = Drawing('Two Under One Umbrella, Both Wet', {
    'rain': '#5E9EA8', 'dark rain': '#41808F', 'street': '#2E5B72', 'puddle': '#8CC7C6', 'drop': '#D9F0EA', 'red': '#E8543F', 
    'yellow': '#FFC845', 'coat': '#F2A03D', 'plum': '#5A3E77', 'lilac': '#8A69A8', 'skin': '#FBD0AE', 'pink': '#F2877F', 'ink': '#2B2748', 'hair': '#8A4B36', 'leaf': '#9BCB5E', 'dark leaf': '#4E9A5B'})

picture.add('dark rain', *(turn(rectangle(x, -300, 130, 1800), 14) for x in (40, 420, 800, 1180, 1560)))
picture.add('street', ground((-100, 960), (400, 940), (900, 970), (1300, 940), (1700, 960)))
picture.add('puddle', ellipse(800, 1075, 560, 82))
picture.add('drop', ellipse(800, 1075, 430, 50) - ellipse(800, 1072, 380, 28))


def person(coat, band):
    """A peg with its feet on (0, 0)."""
    drawing = Drawing()
    drawing.add('ink', ellipse(-60, -4, 60, 34), ellipse(60, -4, 60, 34))
    body = blob((0, -330), (80, -300), (118, -160), (150, -40), (0, -14), (-150, -40), (-118, -160), (-80, -300))
    drawing.add(coat, body)
    drawing.add(band, body & rectangle(-300, -100, 600, 46))
    return drawing, body


def add_face(drawing, look):
    """Both look at each other."""
    drawing.add('skin', ellipse(0, -410, 108))
    drawing.add('ink', ellipse(-34 + look, -412, 14, 20), ellipse(34 + look, -412, 14, 20))
    drawing.add('pink', ellipse(-58 + look, -366, 20), ellipse(58 + look, -366, 20))
    drawing.add('ink', ellipse(look, -360, 28, 30) & rectangle(-60, -360, 120, 60))


her, _ = person('coat', 'yellow')
her.layers.insert(0, ('hair', blob((0, -540), (110, -500), (134, -390), (120, -270), (-120, -270), (-134, -390), (-110, -500))))
her.add('yellow', *(ellipse(0, y, 17) for y in (-250, -190)))
add_face(her, 14)
her.add('hair', blob((-112, -400), (-100, -490), (0, -530), (100, -490), (112, -400), (60, -460), (-30, -470)))
him, body = person('plum', 'lilac')
him.add('lilac', body & polygon((-60, -330), (60, -330), (0, -230)))
add_face(him, -14)
him.add('ink', blob((-114, -410), (-104, -500), (0, -540), (104, -500), (114, -410), (90, -460), (0, -474), (-70, -450)))
picture.place(her, 570, 1070, 1, -3)
picture.place(him, 1040, 1070, 1.1, 3)

# an umbrella for one
picture.add('ink', ribbon([(800, 380), (800, 800), (800, 900), (830, 936), (862, 900)], [24, 24, 24, 24, 24]))
canopy = (ellipse(800, 545, 372, 330) & rectangle(0, 0, WIDTH, 545)) - join(*(ellipse(800 + x, 556, width, 46) for x, width in ((-304, 66), (-160, 76), (0, 80), (160, 76), (304, 66))))
picture.add('ink', rectangle(784, 160, 32, 80, 16))
for colour, part in (('red', 1), ('yellow', .63), ('red', .22)):
    picture.add(colour, canopy & stretch(ellipse(800, 560, 372, 345), part, 1, 800, 560))
picture.add('coat', ribbon([(606, 790), (690, 850), (780, 790)], [60, 56, 46]), ellipse(608, 792, 30))
picture.add('plum', ribbon([(990, 770), (900, 820), (820, 740)], [64, 58, 48]), ellipse(988, 772, 32))
picture.add('skin', ellipse(800, 716, 38), ellipse(796, 788, 38))

for i, (x, y) in enumerate([(150, 110), (330, 250), (90, 420), (270, 560), (120, 760), (420, 90), (620, 40), (960, 90), (1160, 170), (1330, 60), (1500, 210),
                            (1290, 370), (1450, 520), (1250, 640), (1530, 760), (1380, 810), (380, 740), (370, 370)]):
    picture.add('drop', petal(x, y, 92 + i % 3 * 16, 46 + i % 3 * 6, 104, .72))

# only the frog has thought of everything
frog = Drawing()
frog.add('dark leaf', ribbon([(60, 30), (74, -80), (20, -200)], [20, 20, 20]))
frog.add('leaf', blob((-80, 20), (-66, -40), (0, -64), (66, -40), (80, 20), (0, 44)))
frog.add('leaf', ellipse(-34, -64, 30), ellipse(34, -64, 30))
frog.add('ink', ellipse(-34, -66, 15), ellipse(34, -66, 15))
frog.add('drop', blob((-40, 0), (0, -14), (40, 0), (30, 36), (-30, 36)))
frog.add_halves('dark leaf', 'leaf', blob((-150, -140), (-90, -210), (20, -236), (130, -200), (170, -130), (90, -150), (10, -140), (-70, -152)), 10, -200)
picture.place(frog, 1400, 1080, 1.1)
