from draw import *

picture = Drawing('First on the Ice', {
    'sky': '#F9DCC6', 'snow': '#FFFDF8', 'ice': '#9CCBE0', 'light ice': '#C9E5EF', 'fir': '#2B5A6C', 'light fir': '#5F94A0', 'red': '#D64B3C', 'gold': '#F4B942', 'ink': '#2B2B4C', 'skin': '#E9B08E'})

picture.add('snow', ellipse(1270, 250, 110))
picture.add('light ice', ground((-100, 420), (300, 300), (700, 470), (1150, 380), (1700, 480)))
picture.add('ice', ground((-100, 560), (400, 500), (900, 570), (1300, 480), (1700, 540)))
picture.add('snow', ground((-100, 640), (400, 610), (900, 650), (1300, 600), (1700, 640)))
for x, y, size in ((400, 690, 270), (1240, 690, 250), (90, 700, 480), (260, 715, 370), (1540, 700, 500), (1385, 715, 360)):
    picture.add('ink', rectangle(x - 16, y - 40, 32, 50))
    tree = join(*(polygon((x, y - size + k * size * .26), (x + size * (.19 + .07 * k), y - size * .52 + k * size * .23), (x - size * (.19 + .07 * k), y - size * .52 + k * size * .23)) for k in range(3)))
    picture.add_halves('light fir', 'fir', tree, x, y)
picture.add('ice', ground((-100, 740), (400, 720), (900, 735), (1300, 720), (1700, 745)))

# the very first line of the winter
for s in (-1, 1):
    lobe = blob(*((790 + s * 530 * math.sin(math.pi * k / 14), 985 + 125 * math.sin(math.tau * k / 14)) for k in range(14)))
    picture.add('snow', grow(lobe, 14))
    picture.add('light ice', grow(lobe, -14))

boot = Drawing()
boot.add('ink', rectangle(-56, 66, 172, 22, 10), rectangle(-30, 50, 24, 30), rectangle(60, 50, 24, 30))
boot.add('snow', blob((-38, -40), (34, -40), (44, 4), (100, 22), (108, 58), (-40, 58)))
one = Drawing()
one.add('red', ribbon([(100, -210), (-30, -190), (-170, -240)], [70, 62, 50]))
one.add('gold', ellipse(-190, -248, 36))
one.add('ink', ribbon([(0, 0), (-150, 50), (-300, 20)], [100, 76, 54]))
one.place(boot, -310, 18, 1, 84)
one.add('ink', ribbon([(10, 0), (46, 130), (10, 270)], [104, 78, 56]))
one.place(boot, 8, 284, 1, 0)
one.add('red', blob((80, -276), (160, -250), (176, -140), (130, 0), (110, 80), (-20, 90), (-120, 40), (-60, -60), (10, -200)))
one.add('red', ribbon([(130, -210), (250, -170), (370, -230)], [72, 62, 50]))
one.add('gold', ellipse(392, -242, 36))
one.add('gold', ribbon([(130, -276), (10, -300), (-100, -370), (-230, -340)], [56, 60, 64, 50]))
head = ellipse(166, -356, 84, 88)
one.add('skin', head)
one.add('ink', ellipse(206, -346, 20, 23))
one.add('ink', head & rectangle(60, -400, 70, 140))
one.add('gold', rectangle(90, -290, 130, 54, 26))
one.add('red', turn(blob((76, -376), (90, -440), (166, -474), (242, -440), (256, -376)), -8, 166, -376))
one.add('snow', turn(rectangle(66, -404, 200, 48, 24), -8, 166, -376), ellipse(150, -480, 36))
picture.place(one, 780, 690, .84)

# and whoever it was left these here
picture.add('snow', ground((880, 1330), (1060, 1190), (1250, 1110), (1450, 1060), (1700, 1010)))
for x in (1350, 1492):
    picture.add('red', blob((x - 40, 1040), (x + 24, 1040), (x + 30, 1100), (x + 70, 1122), (x + 72, 1160), (x - 44, 1160)))
    picture.add('gold', rectangle(x - 48, 1010, 82, 44, 18))
