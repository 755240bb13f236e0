from draw import *

picture = Drawing('Ice Cream Parlour, Closing Time', {
    'high dusk': '#8D67A8', 'dusk': '#D4809F', 'low dusk': '#FBB491', 'roofs': '#66508F', 'wall': '#FFE4CC', 'mint': '#9FDDCB', 'dark mint': '#4AA79B', 'teal': '#236F78', 'white': '#FFFBF2', 'red': '#E4475A',
    'pink': '#F990A6', 'light': '#FFE27A', 'orange': '#F7A040', 'cone': '#D08448', 'brown': '#7A4638', 'street': '#4B3F72', 'pavement': '#A08BB4', 'ink': '#33264F', 'skin': '#FFCBA4'})

picture.add('dusk', ground((-100, 200), (400, 250), (1000, 180), (1700, 240)))
picture.add('low dusk', ground((-100, 440), (400, 390), (1000, 450), (1700, 390)))
picture.add('light', *(star(x, y, 32, 4, .5) for x, y in [(110, 90), (330, 150), (540, 70), (1120, 110), (1290, 60)]))
picture.add('white', ellipse(1450, 130, 74) - ellipse(1412, 108, 62))
for x, y, width in [(-20, 470, 150), (130, 380, 170), (1350, 420, 130), (1480, 340, 160)]:
    picture.add('roofs', rectangle(x, y, width, 700))
    picture.add('orange', *(rectangle(x + 28, y + k, 40, 50) for k in (50, 250)), rectangle(x + width - 66, y + 150, 40, 50))

# the house
picture.add('wall', rectangle(240, 400, 1120, 600))
picture.add('mint', rectangle(240, 560, 46, 440), rectangle(1314, 560, 46, 440), rectangle(862, 560, 46, 440), rectangle(1120, 560, 46, 440))
picture.add('teal', rectangle(286, 880, 576, 120), rectangle(1166, 880, 148, 120))
picture.add('mint', *(rectangle(286 + 72 * i, 880 + 60 * (i % 2), 72, 60) for i in range(8)), rectangle(1166, 880, 74, 60), rectangle(1240, 940, 74, 60))

# window with tubs, glasses and lamps
picture.add('light', rectangle(306, 580, 536, 290))
picture.add('orange', rectangle(306, 690, 536, 180))
for x in (400, 574, 748):
    picture.add('dark mint', polygon((x - 56, 672), (x - 30, 612), (x + 30, 612), (x + 56, 672)), rectangle(x - 12, 570, 24, 50))
for i, colour in enumerate(['pink', 'mint', 'white', 'brown', 'red']):
    x = 360 + 107 * i
    picture.add(colour, ellipse(x, 776, 44, 50))
picture.add('white', rectangle(306, 780, 536, 34))
picture.add('dark mint', rectangle(306, 810, 536, 60))

# door, and the sign that says it all
picture.add('red', rectangle(908, 560, 212, 440))
picture.add('light', rectangle(940, 600, 148, 220, 20))
picture.add('white', grow(polygon((960, 700), (1068, 700), (1068, 770), (960, 770)), 8))
picture.add('ink', ellipse(1014, 735, 27) - ellipse(1030, 726, 20))
picture.add('light', ellipse(1084, 870, 18))
picture.add('light', rectangle(1182, 580, 116, 290))

# awning
for i in range(14):
    x = 205 + 85 * i
    picture.add('white' if i % 2 else 'red', rectangle(x, 456, 85, 100) | ellipse(x + 42.5, 556, 42.5, 40))

# sign with bulbs, and the cone that can be seen from the station
picture.add('teal', rectangle(300, 360, 1000, 110, 55))
picture.add('light', *(ellipse(x, 415, 22) for x in (356, 430, 504, 578, 652, 948, 1022, 1096, 1170, 1244)))
cone = grow(polygon((668, 236), (932, 236), (800, 500)), 10)
picture.add('cone', cone)
picture.add('orange', *(cone & polygon((x, 200), (x + 34, 200), (x + 214, 560), (x + 180, 560)) for x in (610, 700, 790)), *(cone & polygon((x, 200), (x - 34, 200), (x - 214, 560), (x - 180, 560)) for x in (990, 900, 810)))
picture.add('pink', ellipse(716, 186, 86))
picture.add('mint', ellipse(884, 186, 86))
picture.add('white', ellipse(800, 106, 90))
picture.add('pink', rectangle(640, 210, 170, 50, 24))
picture.add('mint', rectangle(796, 210, 164, 50, 24))
picture.add('red', ellipse(800, 42, 36))

picture.add('pavement', rectangle(0, 1000, WIDTH, 110))
picture.add('street', rectangle(0, 1100, WIDTH, 110))
for x, length, colour in [(560, 260, 'orange'), (1010, 130, 'red'), (180, 150, 'roofs'), (1420, 190, 'roofs')]:
    picture.add(colour, rectangle(x - length / 2, 1134, length, 32, 16))

# a table with a chair on it, legs up
picture.add('ink', rectangle(184, 860, 28, 190), rectangle(120, 1036, 156, 28, 14))
picture.add('dark mint', polygon((50, 800), (30, 620), (58, 620), (80, 800)), polygon((166, 800), (190, 620), (218, 620), (196, 800)))
picture.add('pink', rectangle(50, 832, 296, 42, 21))
picture.add('dark mint', rectangle(22, 786, 200, 48, 16), rectangle(22, 786, 34, 180, 14))

# the last customer
keeper = Drawing()
keeper.add('ink', ellipse(-44, -4, 46, 24), ellipse(44, -4, 46, 24))
body = blob((0, -270), (60, -240), (92, -110), (112, -20), (70, -4), (-70, -4), (-112, -20), (-92, -110), (-60, -240))
keeper.add('white', body)
keeper.add('pink', *(body & rectangle(x, -300, 32, 300) for x in (-104, -48, 12, 70)))
keeper.add('skin', ellipse(0, -336, 108))
keeper.add('brown', (ellipse(0, -340, 114) & rectangle(-200, -460, 400, 86)))
keeper.add('white', grow(polygon((-84, -420), (84, -420), (64, -480), (-64, -480)), 8))
keeper.add('red', rectangle(-92, -436, 184, 28))
keeper.add('ink', ellipse(-56, -336, 16, 22), ellipse(10, -336, 16, 22))
keeper.add('pink', ellipse(-82, -298, 24, 18), ellipse(42, -298, 24, 18))
picture.place(keeper, 1330, 1100, .96)
picture.add('white', ribbon([(1270, 890), (1210, 930), (1170, 900)], [54, 46, 38]))
picture.add('cone', polygon((1110, 850), (1196, 850), (1153, 990)))
picture.add('pink', ellipse(1153, 826, 50))
picture.add('skin', ellipse(1184, 916, 27))
dog = Drawing()
dog.add('brown', ribbon([(-90, -30), (-150, -50), (-170, -110)], [40, 34, 22]))
dog.add('orange', blob((30, -200), (70, -120), (70, 0), (-90, 0), (-110, -60), (-50, -150)))
dog.add('white', blob((60, -150), (76, -90), (66, -30), (30, -70), (30, -130)))
dog.add('orange', blob((-20, -290), (60, -300), (130, -270), (150, -230), (110, -196), (30, -180), (-40, -220)))
dog.add('brown', blob((-10, -290), (20, -250), (0, -170), (-50, -160), (-60, -230)), ellipse(146, -244, 22))
dog.add('ink', ellipse(60, -250, 16))
dog.add('brown', ellipse(40, -4, 48, 20), ellipse(-50, -4, 48, 20))
picture.place(dog, 948, 1090, 1)
