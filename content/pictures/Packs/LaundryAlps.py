from draw import *

picture = Drawing('The Laundry Alps: Good Snow', {
    'sky': '#8FD3E8', 'sun': '#FFC53D', 'far': '#6FA8D6', 'snow': '#FFFDF5', 'shade': '#CFDDF0', 'deep': '#9DB4DA', 'red': '#E5566E', 'orange': '#F58B4C', 'wood': '#D9A066', 'dark wood': '#8A5A3C', 'green': '#2F8F83', 'mint': '#8FD0B5', 'night': '#27375E'})

picture.add('sun', ellipse(1330, 330, 120))
picture.add('snow', cloud(180, 330, 260), cloud(1200, 460, 240))

# far away, the towels
for x, top, w, tone, band in ((250, 470, 330, 'far', 'deep'), (1340, 560, 320, 'far', 'deep')):
    hill = blob((x, top), (x + w * .5, top + 170), (x + w, top + 560), (x - w, top + 560), (x - w * .5, top + 170))
    picture.add(tone, hill)
    picture.add('snow', hill & polygon((x - 400, top - 50), (x + 400, top - 50), (x + 400, top + 110), (x + 90, top + 180), (x, top + 110), (x - 100, top + 180), (x - 400, top + 110)))

# the summit, ironed on one side
shirt = blob((690, 250), (910, 250), (1040, 460), (1230, 820), (1440, 1260), (160, 1260), (370, 820), (560, 460))
picture.add('snow', shirt)
picture.add('shade', shirt & polygon((800, 200), (1500, 200), (1500, 1300), (800, 1300)))
picture.add('deep', *(shirt & ribbon(line, [18, 44, 18]) for line in ([(1010, 560), (1060, 800), (1180, 1040)], [(620, 620), (540, 820), (420, 1000)], [(930, 700), (950, 860), (1010, 1010)])))
picture.add('night', ellipse(800, 262, 100, 44))
picture.add('deep', polygon((694, 236), (800, 384), (690, 480), (580, 326)))
picture.add('far', polygon((906, 236), (800, 384), (910, 480), (1020, 326)))

# the run, marked with buttons
for y, tone in ((500, 'red'), (640, 'orange'), (780, 'red'), (920, 'orange')):
    picture.add(tone, ellipse(800, y, 34))
    picture.add('snow', ellipse(800, y, 16))

# the cable car
picture.add('night', ribbon([(-60, 130), (420, 214), (900, 200), (1660, 90)], [18] * 4))
for x, y in ((560, 214), (1130, 170), (150, 170)):
    picture.add_halves('wood', 'dark wood', polygon((x - 22, y - 60), (x + 22, y - 60), (x + 30, y + 70), (x - 30, y + 70)), x, y)
picture.add('night', ribbon([(330, 190), (330, 300)], [18, 18]))
car = rectangle(230, 290, 200, 130, 30)
picture.add('red', car)
picture.add('snow', rectangle(256, 312, 62, 52, 10), rectangle(342, 312, 62, 52, 10))
picture.add('orange', car & rectangle(200, 384, 300, 60))

# socks keep the wind off
sock = Drawing()
leg = soften(join(rectangle(-42, -190, 84, 200, 16), blob((-42, -30), (42, -40), (120, 10), (120, 60), (60, 72), (-30, 66))), 14)
sock.add('green', leg)
sock.add('mint', *(leg & rectangle(-90, y, 180, 34) for y in (-150, -82, -14)))
for x, y, size, flip in ((190, 1010, 1.2, False), (70, 1120, 1, True), (1400, 1020, 1.25, True), (1530, 1130, 1, False)):
    picture.place(sock, x, y, size, 0, flip)
picture.add('mint', ground((-50, 1150), (300, 1100), (640, 1140), (1000, 1110), (1650, 1140)))
picture.add('snow', ground((-50, 1180), (300, 1136), (640, 1170), (1000, 1146), (1650, 1176)))

# a peg, on holiday
peg = Drawing()
peg.add('red', turn(rectangle(-190, 150, 380, 26, 13), 0))
peg.add_halves('wood', 'dark wood', soften(polygon((-46, -70), (46, -70), (56, 150), (14, 150), (0, 40), (-14, 150), (-56, 150)), 4), 6, 0)
peg.add('wood', ellipse(0, -118, 66))
peg.add('night', ellipse(-24, -124, 17), ellipse(30, -124, 17))
peg.add('orange', blob((-74, -140), (0, -214), (74, -140), (0, -156)), ellipse(0, -212, 26))
peg.add('red', ribbon([(-56, -54), (0, -40), (60, -54), (140, -80), (210, -60)], [38, 40, 38, 34, 28]))
picture.place(peg, 1040, 870, .95, 24)
