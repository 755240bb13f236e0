from draw import *

picture = Drawing('Mermaid, One Lump', {
    'cloth': '#F5A6A0', 'light cloth': '#FBC9BC', 'china': '#FFFDF8', 'shade': '#DCE2F2', 'blue': '#3F74B5', 'tea': '#C97A3F', 'light tea': '#E8A868', 'skin': '#D99A72', 'hair': '#8F3F5F', 'tail': '#2F9C8F', 'light tail': '#8CD6B8', 'yellow': '#FFD04F', 'black': '#2B2040', 'biscuit': '#D9964F', 'cream': '#FFF0D0'})

for x in range(-100, 1700, 260):
    for y in range(-60, 1300, 260):
        picture.add('light cloth', turn(rectangle(x, y, 150, 150), 45, x + 75, y + 75))
picture.add('shade', ellipse(800, 1010, 640, 150))
picture.add('china', ellipse(800, 985, 620, 140))
picture.add('shade', ellipse(800, 975, 380, 70))

picture.add('china', ribbon([(1130, 640), (1300, 600), (1350, 740), (1240, 860), (1080, 860)], [70, 74, 74, 70, 60]))
cup = blob((390, 560), (1210, 560), (1170, 780), (1030, 950), (570, 950), (430, 780))
picture.add('china', cup)
picture.add('shade', cup & blob((1020, 540), (1300, 560), (1200, 900), (900, 1000), (1010, 800)))
for x in range(500, 1130, 110):
    picture.add('blue', *(petal(x, 790, 70, 40, a, .6) for a in range(18, 378, 72)))
    picture.add('yellow', ellipse(x, 790, 20))
picture.add('china', ellipse(800, 560, 420, 110))
picture.add('tea', ellipse(800, 566, 376, 84))

# with milk, after the song
picture.add('light tail', petal(1080, 400, 190, 96, -130, .6), petal(1090, 400, 190, 96, -50, .6))
picture.add('tail', ribbon([(1010, 600), (1090, 520), (1086, 390)], [90, 76, 50]))
picture.add('hair', blob((520, 590), (500, 340), (600, 170), (760, 160), (840, 300), (820, 590)))
picture.add('skin', blob((570, 610), (590, 490), (680, 450), (780, 490), (800, 610)), ellipse(690, 330, 112, 116))
picture.add('tail', ellipse(640, 560, 50, 38), ellipse(740, 560, 50, 38))
picture.add('hair', blob((570, 340), (590, 210), (700, 180), (800, 230), (812, 330), (720, 250)))
picture.add('yellow', star(610, 220, 50, 5, .5))
picture.add('black', ellipse(656, 340, 17), ellipse(734, 340, 17), ribbon([(668, 388), (696, 400), (724, 386)], [18, 20, 18]))
picture.add('skin', ribbon([(790, 540), (900, 500), (930, 420)], [50, 44, 36]))
picture.add('china', turn(rectangle(890, 320, 90, 90, 8), 12, 935, 365))
picture.add('light tea', ribbon([(520, 590), (640, 620), (800, 616)], [18, 26, 18]))

picture.add('biscuit', ellipse(260, 960, 120, 60), ellipse(1330, 1030, 110, 54))
picture.add('cream', *(ellipse(x, y, 16) for x, y in ((220, 950), (290, 940), (270, 980), (1300, 1020), (1370, 1030))))
