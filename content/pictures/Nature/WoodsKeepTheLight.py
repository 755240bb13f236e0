from draw import *

picture = Drawing('Where the Woods Keep the Light', {
    'light': '#FFF3C9', 'gold': '#F7D98B', 'mist': '#BFD3A4', 'green': '#8BB08C', 'deep': '#567F78', 'dark': '#2F5560', 'night': '#1B3243', 'deer': '#B5623F'})

picture.add('gold', *(polygon((x, -20), (x + 130, -20), (x - 200, 900), (x - 420, 900)) for x in (560, 860, 1160)))


def trunk(colour, x, width, foot, lean=0, branch=0):
    tree = ribbon([(x + lean, -40), (x + lean * .3, foot * .55), (x, foot - 60), (x, foot)], [width * .8, width * .84, width, width * 1.7])
    if branch:
        y = foot * .42
        tree = tree | ribbon([(x + lean * .4, y + 70), (x + branch * .5, y), (x + branch, y - 120)], [width * .45, width * .35, 18])
    picture.add(colour, soften(tree, 10))


def canopy(colour, *points):
    picture.add(colour, polygon((-80, -80), *smooth(points, closed=False), (1680, -80)))


for x, width in ((560, 30), (690, 24), (930, 26), (1050, 32)):
    trunk('mist', x, width, 800)
picture.add('mist', ground((-80, 700), (500, 740), (800, 770), (1100, 740), (1680, 700)))
canopy('mist', (-80, 420), (200, 300), (420, 330), (640, 190), (800, 210), (980, 180), (1180, 330), (1400, 300), (1680, 430))
for x, width, lean, branch in ((440, 48, -10, 90), (1170, 52, 20, -100)):
    trunk('green', x, width, 850, lean, branch)
picture.add('green', ground((-80, 800), (300, 800), (560, 860), (800, 880), (1060, 860), (1300, 800), (1680, 790)))
canopy('green', (-80, 360), (120, 300), (330, 250), (520, 130), (760, 110), (960, 90), (1130, 210), (1350, 240), (1680, 330))

deer = Drawing()
for x, foot in ((-106, -112), (-50, -36), (50, 40), (106, 118)):
    deer.add('deer', ribbon([(x, -150), (x - 6, -60), (foot, 40)], [46, 24, 20]), ellipse(foot + 3, 38, 15, 11))
deer.add('deer', blob((-126, -220), (-60, -236), (40, -230), (110, -240), (134, -190), (116, -130), (0, -122), (-100, -120), (-134, -160)))
deer.add('deer', ribbon([(92, -190), (136, -270), (150, -330)], [96, 62, 50]))
deer.add('deer', blob((120, -366), (160, -376), (214, -330), (226, -308), (200, -296), (150, -300), (122, -326)))
deer.add('deer', leaf(136, -352, 66, 32, -160), ribbon([(146, -360), (120, -420), (136, -480)], [22, 20, 18]), ribbon([(124, -410), (80, -440), (76, -480)], [20, 19, 18]),
         ribbon([(160, -362), (186, -420), (180, -480)], [22, 20, 18]), ribbon([(180, -410), (220, -430), (232, -470)], [20, 19, 18]))
together = join(*(shape for _, shape in deer.layers))
deer = Drawing()
deer.add('deer', together)
deer.add('light', ellipse(-122, -196, 20, 32), ellipse(-30, -196, 17), ellipse(30, -206, 17), ellipse(0, -162, 17))
picture.place(deer, 770, 900, 1.02)

for x, width, lean, branch in ((250, 84, -30, 150), (1370, 90, 30, -150)):
    trunk('deep', x, width, 980, lean, branch)
picture.add('deep', ground((-80, 900), (240, 920), (520, 1010), (820, 1040), (1120, 1000), (1360, 920), (1680, 900)))
canopy('deep', (-80, 300), (100, 250), (270, 150), (430, 70), (700, 30), (1000, 40), (1200, 110), (1400, 170), (1680, 270))
for x, width, lean in ((40, 150, -20), (1540, 170, 30)):
    trunk('dark', x, width, 1130, lean)
canopy('dark', (-80, 210), (90, 160), (240, 60), (400, -20), (800, -40), (1240, -20), (1390, 70), (1530, 150), (1680, 200))
picture.add('dark', ground((-80, 1040), (260, 1060), (560, 1120), (860, 1150), (1180, 1110), (1440, 1050), (1680, 1030)))
for s, x in ((1, 30), (-1, 1580)):
    for length, angle in ((300, -76), (320, -52), (300, -28)):
        picture.add_leaf('night', 'deep', x, 1210, length, 92, angle if s > 0 else 180 - angle)
for x, y in ((420, 1120), (520, 1156), (1150, 1140)):     # toadstools
    picture.add('light', rectangle(x - 14, y - 10, 28, 52, 8))
    picture.add('deer', ellipse(x, y, 46, 40) & rectangle(x - 60, y - 60, 120, 66))
