from draw import *

picture = Drawing('Breakfast on the Moon', {
    'night': '#2C2347', 'moon': '#F1E6D6', 'sea': '#7BA9D2', 'land': '#5FA66B', 'yolk': '#F3963A'})

picture.add('moon', star(200, 200, 50, 4, .5), star(460, 90, 40, 4, .5), star(1380, 160, 54, 4, .5), star(1500, 470, 38, 4, .5), star(470, 300, 36, 4, .5))
picture.add('moon', ground((-80, 840), (300, 760), (800, 730), (1300, 760), (1680, 840)))
picture.add('sea', ellipse(200, 940, 130, 48), ellipse(1420, 900, 110, 40), ellipse(330, 1116, 140, 48), ellipse(1290, 1120, 120, 42), ellipse(800, 1064, 300, 60))

egg = blob((800, 130), (960, 220), (1040, 440), (1000, 640), (800, 720), (600, 640), (560, 440), (640, 220))
picture.add('sea', egg)
picture.add('land', egg & blob((560, 300), (690, 200), (790, 260), (770, 360), (690, 400), (700, 500), (640, 600), (540, 500)),
            egg & blob((880, 330), (980, 290), (1080, 400), (1060, 600), (960, 620), (930, 500), (850, 430)))
picture.add('moon', egg & rectangle(500, 100, 600, 106))
picture.add('moon', egg & cloud(830, 580, 260))
cup = soften(join(blob((540, 570), (800, 640), (1060, 570), (1010, 780), (880, 880), (720, 880), (590, 780)), polygon((760, 860), (840, 860), (860, 980), (740, 980)), ellipse(800, 1010, 180, 52)), 20)
picture.add('yolk', cup)
picture.add('moon', *(cup & ellipse(x, y, 36) for x, y in ((680, 730), (800, 760), (920, 730))))
# a spoon
picture.add('sea', grow(ribbon([(1210, 820), (1190, 980), (1180, 1060)], [18, 22, 26]), 8), ellipse(1226, 740, 58, 88, 8))
# and the flag of whoever laid the table
picture.add('sea', rectangle(140, 400, 30, 470, 10))
picture.add('moon', blob((170, 420), (250, 390), (340, 440), (430, 410), (430, 570), (340, 600), (250, 550), (170, 580)))
picture.add('yolk', ellipse(300, 496, 46))
