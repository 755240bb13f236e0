from draw import *

picture = Drawing('Swallows Writing a Tune', {
    'sky 1': '#7F8FC4', 'sky 2': '#A59AC9', 'sky 3': '#CFA8C6', 'sky 4': '#EFB9B4', 'sky 5': '#FBD0A6', 'sky 6': '#FFE7B8', 'wire': '#2A2A4F', 'wing': '#1F3F78', 'white': '#FFFBF2', 'red': '#C9413C'})


def wire(k, x):
    return 250 + 150 * k + 50 * math.sin((x - 100) / 1500 * math.pi) - 30


for k in range(5):
    picture.add(f'sky {k + 2}', ground(*((x, wire(k, x)) for x in range(-100, 1701, 200))))
for k in range(5):
    picture.add('wire', ribbon([(x, wire(k, x)) for x in range(-100, 1701, 200)], [34, 34]))

bird = Drawing()            # its feet are on (0, 0)
bird.add('wing', polygon((-44, 0), (-100, 130), (-58, 104), (-30, 150), (6, 10)))
bird.add('white', blob((30, -120), (66, -60), (54, 10), (10, 52), (-34, 20), (-30, -70)))
bird.add('wing', blob((-6, -140), (16, -70), (0, 20), (-58, 112), (-66, 20), (-56, -80)))
bird.add('red', ellipse(38, -100, 34, 30))
bird.add('wing', ellipse(14, -134, 48, 40), grow(polygon((50, -146), (98, -124), (50, -116)), 5))
tune = [(130, 3), (360, 2), (590, 0), (820, 3), (1050, 4), (1270, 2), (1490, 1)]
for i, (x, k) in enumerate(tune):
    picture.place(bird, x, wire(k, x), 1.15, (-6, 4, 0, 7)[i % 4], i in (1, 5))

# the last note is late
late = Drawing()
late.add('wing', leaf(0, 0, 310, 100, -150, .3), leaf(20, 0, 220, 100, -70, .3))
late.add('wing', polygon((-60, -30), (-270, 90), (-130, 50), (-190, 160), (0, 40)))
late.add('white', blob((-90, 30), (0, -24), (110, -40), (120, 10), (20, 60)))
late.add('red', ellipse(124, 4, 42, 34))
late.add('wing', ellipse(118, -34, 54, 40), grow(polygon((150, -50), (210, -24), (150, -16)), 5))
picture.place(late, 1130, 170, .85, -6)

# roofs
picture.add('wire', polygon((-10, 1210), (-10, 1080), (170, 980), (360, 1090), (480, 1090), (620, 1010), (780, 1100), (1010, 1100), (1070, 1090), (1260, 960), (1480, 1090), (1610, 1090), (1610, 1210)))
picture.add('sky 6', rectangle(140, 1060, 60, 80), rectangle(1230, 1050, 60, 90), rectangle(600, 1090, 44, 60))
