from draw import *

picture = Drawing('Robin on a Spade', {
    'mist': '#CFDAD9', 'light': '#F6F2E8', 'far': '#A5B8B8', 'earth': '#5B463F', 'wood': '#C79A63', 'red': '#E5623A'})

# a garden that has only just been got up
picture.add('light', ground((-100, 330), (300, 260), (800, 340), (1300, 250), (1700, 320)))
for x in range(-40, 1700, 240):
    picture.add('far', polygon((x - 56, 1000), (x - 56, 600), (x, 530), (x + 56, 600), (x + 56, 1000)))
picture.add('far', rectangle(-10, 690, 1700, 50), rectangle(-10, 850, 1700, 50))
picture.add('mist', soften(join(ellipse(800, 850, 230, 150), ellipse(600, 910, 150, 120), ellipse(1000, 910, 150, 120)), 20))
picture.add('earth', ground((-100, 990), (200, 940), (480, 980), (800, 930), (1120, 970), (1400, 930), (1700, 980)))

# the spade
picture.add('wood', rectangle(764, 640, 72, 400))
picture.add('wood', rectangle(600, 590, 400, 76, 38))
picture.add('light', soften(rectangle(640, 910, 320, 300, 20) | rectangle(750, 800, 100, 100), 10))
picture.add('earth', ground((-100, 1110), (300, 1070), (600, 1090), (800, 1050), (1050, 1090), (1350, 1060), (1700, 1110)))
picture.add('wood', ellipse(250, 1110, 60, 34, -10), ellipse(1420, 1140, 70, 36, 10))
worm = ribbon([(1130, 1120), (1140, 1010), (1210, 970), (1270, 1010), (1330, 980)], [34, 36, 36, 34, 24])
picture.add('red', worm | ellipse(1130, 1120, 17))

# the one who supervises
bird = Drawing()
bird.add('earth', ribbon([(-40, 130), (-44, 240)], [22, 22]), ribbon([(40, 130), (44, 240)], [22, 22]))
bird.add('earth', polygon((-190, 60), (-430, 150), (-400, 210), (-140, 150)))
bird.add('wood', blob((-230, 60), (-190, -80), (-90, -200), (30, -300), (160, -300), (230, -210), (230, -90), (190, 60), (80, 160), (-80, 170)))
bird.add('far', blob((-60, 80), (60, 20), (200, 30), (150, 110), (60, 164), (-70, 172), (-130, 140)))
bird.add('red', blob((120, -280), (210, -260), (240, -180), (234, -70), (196, 44), (80, 70), (10, 0), (20, -110), (70, -180)))
bird.add('earth', blob((-250, 90), (-180, -50), (-60, -90), (10, -20), (-40, 70), (-140, 110)))
bird.add('earth', grow(polygon((232, -216), (316, -186), (232, -162)), 8))
bird.add('light', ellipse(130, -206, 36))
bird.add('earth', ellipse(136, -206, 22))
picture.place(bird, 770, 376, .96)
