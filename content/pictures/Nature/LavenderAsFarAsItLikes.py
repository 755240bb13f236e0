from draw import *

picture = Drawing('Lavender, as Far as It Likes', {
    'sky': '#FBE3C0', 'violet': '#7A5FB0', 'light violet': '#B79BD9', 'earth': '#4C7A63', 'white': '#FFFAF0', 'roof': '#E2704F'})

picture.add('white', cloud(1160, 190, 460), cloud(330, 140, 320))
picture.add('light violet', ground((-80, 430), (300, 350), (700, 420), (1100, 370), (1680, 440)))
picture.add('earth', ground((-80, 500), (500, 480), (1000, 490), (1680, 470)))
# rows run towards the house
for k in range(-5, 6):
    near, far = 800 + 330 * k, 800 + 150 * k
    for colour, a, b in (('violet', -104, 60), ('light violet', 4, 104)):
        picture.add(colour, polygon((far + a * .45, 520), (far + b * .45, 520), (near + b * 1.1, 1240), (near + a * 1.1, 1240)))
picture.add('white', rectangle(420, 400, 210, 130))
picture.add('roof', polygon((396, 410), (440, 336), (610, 336), (654, 410)))
picture.add('violet', rectangle(500, 450, 44, 80))
picture.add('earth', petal(690, 540, 290, 76, -90, .4), petal(360, 540, 230, 70, -90, .4), rectangle(-20, 512, 1640, 34))
# the neighbours
picture.add('white', rectangle(1230, 430, 150, 92))
picture.add('roof', polygon((1210, 440), (1244, 386), (1366, 386), (1400, 440)))
picture.add('violet', rectangle(1284, 466, 40, 56))
picture.add('earth', petal(1440, 540, 200, 64, -90, .4))
