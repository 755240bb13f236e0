from draw import *

picture = Drawing('The Coat With the Good Pockets', {
    'wall': '#2C6E74', 'pattern': '#3F8B8C', 'panel': '#F2E3C6', 'shaded panel': '#D8C39C', 'coat': '#E9A23B', 'check': '#F6C466', 'shade': '#C67A2C', 'lining': '#A63F4E',
    'button': '#5A3148', 'pear': '#B9CF5B', 'dark pear': '#8BAA43', 'paper': '#FFF9E9', 'river': '#6CB5D2', 'mouse': '#A9A3B8', 'pink': '#F3A2A6', 'ink': '#33263F',
    'wood': '#8A5238'})

# wallpaper
for row in range(5):
    for column in range(9):
        x, y = column * 200 + row % 2 * 100, 60 + row * 170
        for angle in (-90, -20, 200):
            picture.add('pattern', petal(x, y + 20, 70, 50, angle, .6))
picture.add('panel', rectangle(0, 900, WIDTH, 300))
picture.add('shaded panel', *(rectangle(x, 960, 210, 300, 12) for x in range(-60, WIDTH, 270)), rectangle(0, 880, WIDTH, 36))
picture.add('wood', rectangle(0, 60, WIDTH, 90, 10))
for x in (180, 800, 1420):
    picture.add('button', rectangle(x - 20, 90, 40, 90, 20), ellipse(x, 92, 40))

coat = blob((800, 172), (960, 180), (1090, 250), (1130, 520), (1160, 860), (1190, 1140), (800, 1164), (410, 1140), (440, 860), (470, 520), (510, 250), (640, 180))
for side in (-1, 1):
    sleeve = ribbon([(800 + side * 210, 260), (800 + side * 360, 520), (800 + side * 400, 820)], [120, 170, 176])
    picture.add('shade', sleeve)
    picture.add('lining', sleeve & rectangle(0, 744, WIDTH, 60))
picture.add('coat', coat)
picture.add('check', *(coat & rectangle(x, 0, 44, HEIGHT) for x in (440, 590, 966, 1116)), *(coat & rectangle(0, y, WIDTH, 44) for y in (330, 500, 700, 900, 1080)))

# what the pockets are good for
mouse = Drawing()
mouse.add('mouse', ellipse(-62, -92, 50), ellipse(62, -92, 50))
mouse.add('pink', ellipse(-62, -92, 28), ellipse(62, -92, 28))
mouse.add('mouse', blob((0, -110), (70, -70), (72, 0), (60, 80), (-60, 80), (-72, 0), (-70, -70)))
mouse.add('ink', ellipse(-30, -50, 13, 17), ellipse(30, -50, 13, 17))
mouse.add('pink', ellipse(0, -14, 19, 16))
picture.place(mouse, 975, 500, .95, 6)
picture.add('shade', rectangle(880, 520, 190, 160, 22))
picture.add('lining', rectangle(868, 512, 214, 44, 14))
picture.add('mouse', ellipse(936, 524, 24, 18), ellipse(1014, 524, 24, 18))

picture.add('wood', ribbon([(576, 770), (590, 700), (620, 660)], [24, 22, 20]))
picture.add_halves('dark pear', 'pear', blob((580, 730), (626, 760), (640, 820), (690, 880), (680, 980), (480, 980), (470, 880), (524, 820), (534, 760)), 600, 800, 84)
picture.add_leaf('dark pear', 'pear', 590, 716, 110, 60, -160, .5)
chart = polygon((910, 716), (970, 752), (1030, 712), (1096, 746), (1110, 940), (920, 940))
picture.add('paper', chart)
picture.add('river', chart & ribbon([(890, 800), (980, 830), (1030, 770), (1130, 790)], [40, 44, 40, 44]))
picture.add('lining', ellipse(944, 770, 17))
for x in (575, 1015):
    picture.add('shade', rectangle(x - 128, 860, 256, 230, 34))
    picture.add('lining', rectangle(x - 142, 846, 284, 56, 18))
    picture.add('button', ellipse(x, 976, 30))

picture.add('shade', coat & polygon((772, 380), (828, 380), (840, 1200), (760, 1200)))
picture.add('lining', polygon((680, 146), (920, 146), (800, 420)))
for side in (-1, 1):
    picture.add('shade', polygon((800 + side * 120, 150), (800 + side * 230, 230), (800 + side * 190, 390), (800 + side * 130, 370), (800, 470), (800 + side * 60, 300)))
picture.add('button', *(ellipse(800, y, 34) for y in (560, 730, 900, 1070)))

# the neighbours on the other hooks
bowler = blob((40, 330), (80, 180), (180, 140), (280, 180), (320, 330), (180, 350))
picture.add('lining', bowler)
picture.add('pear', bowler & rectangle(0, 256, 400, 50))
picture.add('lining', rectangle(6, 300, 350, 52, 26))
for x, tilt in ((1388, 6), (1462, -8)):
    for i in range(8):
        picture.add(('paper', 'lining')[i % 2], turn(rectangle(x - 42, 104 + i * 70, 84, 72), tilt, 1420, 100))
picture.add('paper', ellipse(1424, 118, 62, 50))
