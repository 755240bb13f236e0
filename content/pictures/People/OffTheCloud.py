from draw import *

picture = Drawing('Just a Little Off the Cloud', {
    'wall': '#F2A07E', 'light wall': '#F9C2A0', 'mirror': '#BFE3EF', 'frame': '#F5B83D', 'cloud': '#FFFDFB', 'shade': '#D5DEEE', 'cape': '#3F86C6', 'dark cape': '#2A5F9A', 'skin': '#B8734F', 'hair': '#33203F', 'shirt': '#4FB39A', 'steel': '#8F8AA8', 'red': '#D9433F', 'floor': '#7A3F55'})

for x in range(0, 1700, 300):
    picture.add('light wall', rectangle(x, 0, 150, 1000))
picture.add('floor', ground((-50, 1010), (1650, 1010)))
picture.add('frame', rectangle(180, 90, 620, 560, 60))
picture.add('mirror', rectangle(220, 130, 540, 480, 40))

# it wants to look like a rabbit by three
picture.add('steel', rectangle(560, 900, 70, 220), rectangle(440, 1080, 310, 50, 24))
picture.add('red', rectangle(390, 660, 420, 270, 50))
cape = blob((600, 560), (780, 640), (860, 940), (600, 990), (340, 940), (420, 640))
picture.add('cape', cape)
picture.add('dark cape', *(cape & ribbon([(600 + d * .4, 580), (600 + d, 1000)], [30, 44]) for d in (-170, 0, 170)))
puff = join(ellipse(600, 400, 200, 170), ellipse(440, 440, 120, 110), ellipse(760, 440, 120, 110), ellipse(500, 290, 120, 110), ellipse(690, 280, 130, 120))
picture.add('shade', puff)
picture.add('cloud', puff & move(puff, -30, -40))
picture.add('hair', ribbon([(510, 420), (540, 436), (570, 420)], [18, 20, 18]), ribbon([(630, 420), (660, 436), (690, 420)], [18, 20, 18]), ribbon([(570, 490), (600, 504), (630, 490)], [18, 20, 18]))
for x, y, r in ((360, 1040, 50), (860, 1060, 44), (930, 1130, 30), (280, 1130, 36)):
    picture.add('cloud', ellipse(x, y, r, r * .7), ellipse(x + r, y + 10, r * .7, r * .5))

# she has done fog before
picture.add('shirt', blob((1010, 1240), (1030, 760), (1140, 620), (1300, 620), (1410, 760), (1430, 1240)))
picture.add('skin', ribbon([(1070, 760), (950, 640), (900, 480)], [90, 76, 60]), ellipse(1220, 440, 140, 150))
picture.add('hair', blob((1070, 430), (1090, 290), (1220, 240), (1360, 290), (1380, 460), (1300, 380), (1180, 370)), ellipse(1310, 240, 80))
picture.add('red', blob((1076, 350), (1220, 280), (1366, 350), (1350, 390), (1220, 330), (1090, 390)))
picture.add('hair', ellipse(1160, 450, 18), ellipse(1262, 450, 18), ribbon([(1170, 520), (1206, 536), (1246, 518)], [18, 20, 18]))
picture.add('steel', turn(rectangle(740, 404, 170, 24, 8), 16, 900, 420), turn(rectangle(740, 404, 170, 24, 8), -16, 900, 420))
picture.add('red', ellipse(926, 380, 34) - ellipse(926, 380, 16), ellipse(926, 462, 34) - ellipse(926, 462, 16))
