from draw import *

picture = Drawing('Sugar Dunes, by Moonlight', {
    'night': '#182353', 'sky': '#2C3F86', 'halo': '#4A62AE', 'moon': '#FFF1C4', 'dune': '#F3EEF9', 'shade': '#BFC3E6', 'deep': '#8C93C9', 'blue': '#5C68AA', 'spoon': '#DDE3EC', 'dark spoon': '#7E8AA8', 'ant': '#3A1F33', 'red': '#D9463F', 'gold': '#F5B83D', 'teal': '#2F9C95'})

picture.add('sky', ellipse(1080, 320, 620, 520))
picture.add('halo', ellipse(1080, 320, 330))
picture.add('moon', ellipse(1080, 320, 190))
picture.add('gold', ellipse(1010, 260, 34), ellipse(1130, 400, 44), ellipse(1160, 270, 22))
for x, y in ((120, 120), (330, 240), (540, 90), (180, 420), (690, 300), (1480, 120), (1530, 420), (430, 480)):
    picture.add('moon', star(x, y, 32, 4, .36))

# a spoon that was left here by earlier peoples
spoon = ribbon([(330, 760), (300, 540), (262, 340)], [56, 44, 40])
picture.add('dark spoon', spoon)
picture.add('spoon', spoon & move(spoon, -16, 0))
picture.add('dark spoon', ellipse(236, 230, 104, 140, -8))
picture.add('spoon', ellipse(222, 224, 82, 116, -8))

def dune(line, light, dark, ridge):
    hill = ground(*line)
    picture.add(light, hill)
    picture.add(dark, hill & polygon(*smooth(ridge, closed=False), (1650, 1300), (1650, 500)))

dune(((-50, 760), (300, 680), (640, 760), (1060, 640), (1400, 740), (1650, 690)), 'deep', 'blue', ((1060, 560), (1050, 660), (970, 760), (1060, 860), (1000, 1010)))
dune(((-50, 820), (260, 880), (640, 780), (980, 880), (1350, 800), (1650, 880)), 'shade', 'deep', ((1350, 760), (1340, 830), (1240, 900), (1330, 980), (1250, 1100)))
dune(((-50, 1010), (330, 930), (760, 1010), (1220, 920), (1650, 1000)), 'dune', 'shade', ((1220, 860), (1200, 950), (1060, 1030), (1160, 1110), (1040, 1230)))

# the caravan: one lump each, and one for the road
def walker(x, y, size, load, angle):
    one = Drawing()
    for leg in ([(-80, 30), (-120, 110)], [(-20, 40), (-24, 120)], [(50, 30), (80, 110)]):
        one.add('ant', ribbon(leg, [20, 20]))
    one.add('ant', ellipse(-110, 0, 82, 58), ellipse(0, 4, 48, 40), ellipse(104, -24, 62, 56))
    one.add('ant', ribbon([(130, -60), (170, -130)], [18, 18]))
    one.add('moon', ellipse(122, -32, 37))
    one.add('ant', ellipse(130, -30, 19))
    if load == 'cube':
        one.add('dune', polygon((-150, -170), (-20, -170), (-20, -44), (-150, -44)))
        one.add('blue', polygon((-20, -170), (30, -200), (30, -74), (-20, -44)))
        one.add('spoon', polygon((-150, -170), (-100, -200), (30, -200), (-20, -170)))
    elif load == 'tent':
        one.add('red', polygon((-180, -44), (-80, -210), (20, -44)))
        one.add('gold', polygon((-110, -44), (-80, -210), (-50, -44)))
    else:
        one.add('teal', blob((40, -70), (80, -130), (150, -120), (170, -70), (104, -84)))
        one.add('gold', ellipse(-90, -66, 60, 34))
    picture.place(one, x, y, size, angle)

walker(1290, 830, .74, 'guide', 6)
walker(960, 900, .92, 'cube', -8)
walker(590, 920, 1.05, 'tent', 4)
walker(190, 900, 1.12, 'cube', -6)
