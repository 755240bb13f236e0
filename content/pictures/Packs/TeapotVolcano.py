from draw import *

picture = Drawing('The Volcano Is Quiet, Says the Guide', {
    'sky': '#F7B58A', 'glow': '#FFD9A0', 'steam': '#FFF3E2', 'shade steam': '#F3CDB4', 'pot': '#3E7C8C', 'light pot': '#5FA6AE', 'dark pot': '#245464', 'lava': '#E5502F', 'gold': '#FFC53D', 'green': '#6FA04A', 'dark green': '#3F7348', 'sugar': '#FFFDF9', 'shade': '#D8CBE0', 'plum': '#4A2A4F', 'rose': '#E58AA0'})

picture.add('glow', ellipse(800, 560, 640, 500))

# it has been like this since four o'clock
plume = join(ellipse(800, 210, 150, 120), ellipse(650, 140, 150, 110), ellipse(960, 120, 170, 120), ellipse(800, 40, 260, 130), rectangle(750, 200, 100, 200, 30))
picture.add('shade steam', plume)
picture.add('steam', plume & move(plume, -36, -50))

pot = blob((640, 380), (960, 380), (1080, 560), (1260, 900), (1420, 1100), (180, 1100), (340, 900), (520, 560))
picture.add('dark pot', ribbon([(1110, 640), (1340, 600), (1440, 760), (1280, 920)], [60, 66, 66, 60]))
picture.add('pot', blob((540, 660), (380, 620), (300, 480), (200, 430), (170, 500), (240, 620), (300, 800), (460, 900)))
picture.add('lava', ellipse(184, 464, 50, 34, 55))
picture.add('pot', pot)
picture.add('light pot', pot & blob((560, 340), (760, 340), (700, 560), (620, 860), (540, 1150), (100, 1150), (340, 800)))
picture.add('dark pot', pot & blob((1000, 340), (1500, 1150), (1130, 1150), (1080, 800), (960, 560)))
picture.add('dark pot', ellipse(800, 392, 180, 58))
picture.add('lava', ellipse(800, 392, 140, 38))
for line in ([(700, 400), (660, 540), (700, 660), (640, 780)], [(860, 410), (900, 560), (870, 700), (930, 860)], [(790, 410), (800, 500), (780, 580)]):
    picture.add('lava', ribbon(line, [60, 50, 42, 26]))
    picture.add('gold', ribbon(line[:-1], [22, 22, 18]))

# flowers grow on both sides, painted by hand
for x, y, r in ((470, 900, 1), (1120, 960, 1), (930, 1000, .8)):
    flower = Drawing()
    flower.add_leaf('green', 'dark green', 30, 40, 120, 50, 40, .5)
    flower.add_leaf('green', 'dark green', -30, 40, 120, 50, 140, .5)
    for a in range(0, 360, 72):
        flower.add('rose', petal(0, 0, 76, 56, a - 90, .6))
    flower.add('gold', ellipse(0, 0, 26))
    picture.place(flower, x, y, r)

# the village, which takes two each
picture.add('green', ground((-50, 1060), (300, 1030), (800, 1080), (1300, 1030), (1650, 1060)))
for x, y, s in ((130, 1000, 1), (330, 1060, .9), (1270, 1050, .95), (1480, 1000, 1.05), (1090, 1100, .7)):
    cube = Drawing()
    cube.add('sugar', polygon((-80, -60), (40, -60), (40, 70), (-80, 70)))
    cube.add('shade', polygon((40, -60), (90, -90), (90, 36), (40, 70)))
    cube.add('lava', polygon((-100, -50), (-44, -140), (86, -150), (112, -90), (52, -50)))
    cube.add('plum', rectangle(-60, 10, 40, 60))
    cube.add('gold', rectangle(-10, -30, 36, 38))
    picture.place(cube, x, y, s)
picture.add('dark green', ground((-50, 1130), (300, 1100), (800, 1150), (1300, 1110), (1650, 1130)))

# and the guide
ant = Drawing()
for s in (-1, 1):
    ant.add('lava', ribbon([(s * 20, 60), (s * 44, 134)], [24, 24]), ribbon([(s * 40, 40), (s * 110, 30), (s * 124, 96)], [24, 24, 24]))
    ant.add('lava', ribbon([(s * 20, -170), (s * 44, -236)], [24, 24]), ellipse(s * 48, -240, 24))
ant.add('lava', ribbon([(40, -10), (130, -90)], [24, 24]), ribbon([(-40, 0), (-120, -30), (-100, -80)], [24, 24, 24]))
ant.add('lava', ellipse(0, 30, 56, 66), ellipse(0, -80, 72, 64))
ant.add('sugar', ellipse(-26, -84, 26), ellipse(34, -84, 26))
ant.add('plum', ellipse(-20, -80, 16), ellipse(40, -80, 16), blob((-26, -48), (4, -40), (34, -48), (4, -18)))
ant.add('gold', blob((-104, -120), (0, -146), (110, -120), (0, -110)), blob((-56, -130), (-40, -190), (44, -190), (60, -130), (0, -118)))
ant.add('gold', polygon((120, -180), (220, -150), (122, -110)))
ant.add('plum', rectangle(112, -186, 20, 130))
picture.place(ant, 640, 1060, 1, 0)
