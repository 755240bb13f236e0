from draw import *

picture = Drawing('The Stork Has the Wrong House', {
    'wall': '#F7C873', 'brick': '#E8AC55', 'door': '#3A6FA8', 'panel': '#5A92CC', 'frame': '#FFF6E3', 'white': '#FFFDF8', 'shade': '#D5DCEC', 'black': '#2B2545', 'red': '#E0503F', 'cloth': '#8FD0C0', 'green': '#3E9C5C', 'dark green': '#256B4C', 'pot': '#C96A3F', 'stone': '#A99FB5'})

for y in range(0, 1000, 120):
    for x in range(-100 + y // 120 % 2 * 130, 1700, 260):
        if (x * 7 + y * 3) // 10 % 3:
            picture.add('brick', rectangle(x, y, 230, 92, 10))
picture.add('frame', rectangle(930, 170, 520, 900, 30))
picture.add('door', rectangle(980, 220, 420, 850, 20))
picture.add('panel', *(rectangle(x, y, 150, h, 14) for x in (1016, 1214) for y, h in ((520, 180), (740, 250))))
picture.add('frame', ellipse(1190, 370, 110))
picture.add('panel', ellipse(1190, 370, 80))
picture.add('red', ellipse(1030, 716, 26))
picture.add('stone', ground((-50, 1050), (1650, 1050)))

# who lives here
picture.add('pot', polygon((1420, 900), (1590, 900), (1566, 1070), (1444, 1070)))
cactus = soften(join(rectangle(1464, 560, 84, 360, 42), rectangle(1390, 690, 130, 60, 30), rectangle(1390, 610, 60, 120, 30), rectangle(1500, 740, 110, 56, 28), rectangle(1560, 660, 56, 120, 28)), 10)
picture.add('green', cactus)
picture.add('dark green', cactus & rectangle(1512, 500, 200, 500))
picture.add('red', ellipse(1506, 552, 40, 30))

# a delivery
for x in (420, 560):
    picture.add('red', ribbon([(x, 740), (x + 6, 900), (x - 4, 1070)], [24, 22, 22]), blob((x - 20, 1050), (x + 80, 1070), (x + 70, 1096), (x - 30, 1096)))
picture.add('black', blob((180, 520), (330, 560), (420, 720), (300, 760), (140, 700), (90, 600)))
body = blob((250, 540), (480, 430), (660, 500), (690, 660), (560, 790), (360, 780))
picture.add('white', body)
picture.add('shade', body & blob((200, 640), (420, 700), (700, 640), (700, 900), (200, 900)))
picture.add('white', ribbon([(610, 560), (680, 420), (640, 280), (690, 180)], [130, 84, 74, 80]), ellipse(700, 170, 84, 74))
picture.add('red', polygon((752, 130), (1010, 210), (756, 216)))
picture.add('black', ellipse(722, 156, 20))
picture.add('black', polygon((620, 110), (810, 96), (800, 130), (640, 140)), blob((650, 116), (666, 50), (770, 44), (784, 106)))
bundle = blob((910, 220), (1010, 390), (1040, 520), (930, 590), (800, 540), (810, 400))
picture.add('cloth', bundle)
picture.add('white', *(bundle & ellipse(x, y, 24) for x, y in ((900, 330), (860, 460), (960, 540))))
picture.add('red', ellipse(908, 226, 36))
picture.add('green', ellipse(950, 436, 62))
picture.add('black', ellipse(930, 430, 16), ellipse(976, 430, 16))
