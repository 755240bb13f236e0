from draw import *

picture = Drawing('Grandmother Knows a Shortcut', {
    'sky': '#A5DCE0', 'hill': '#7CC06F', 'dark hill': '#4F9A62', 'road': '#E8C58E', 'red': '#E0453F', 'dark red': '#A82F3F', 'cream': '#FFF3DC', 'black': '#2F2340', 'steel': '#9A98B5', 'skin': '#F0BC94', 'hair': '#E6E2EE', 'coat': '#7A58B0', 'scarf': '#FFC53D', 'dog': '#9A6038', 'white': '#FFFDF8'})

picture.add('white', cloud(120, 260, 300), cloud(1120, 190, 340))
picture.add('dark hill', ground((-50, 620), (400, 480), (900, 640), (1300, 520), (1650, 640)))
picture.add('hill', ground((-50, 760), (500, 700), (1100, 780), (1650, 690)))
picture.add('road', ground((-50, 960), (800, 930), (1650, 970)))
for x, y in ((150, 850), (1480, 820), (1260, 880), (60, 800)):
    picture.add('white', *(ellipse(x + 34 * math.cos(math.radians(a)), y + 34 * math.sin(math.radians(a)), 22) for a in range(0, 360, 72)))
    picture.add('scarf', ellipse(x, y, 22))

# the bike
for x in (400, 880):
    picture.add('black', ellipse(x, 960, 138))
    picture.add('cream', ellipse(x, 960, 86))
    picture.add('steel', ellipse(x, 960, 36))
picture.add('red', blob((330, 800), (500, 780), (620, 860), (800, 840), (900, 700), (980, 720), (960, 860), (820, 950), (560, 960), (380, 880)))
picture.add('black', ribbon([(380, 770), (500, 750), (640, 770)], [60, 66, 50]))
picture.add('steel', ribbon([(930, 740), (900, 600), (830, 560)], [34, 32, 32]))
picture.add('scarf', ellipse(996, 720, 50))

# eighty-one, in the curves
picture.add('coat', blob((410, 770), (440, 540), (560, 440), (700, 480), (740, 620), (680, 780)))
picture.add('coat', ribbon([(650, 560), (760, 620), (850, 570)], [96, 84, 66]))
picture.add('dark red', ribbon([(560, 760), (720, 790), (740, 900)], [100, 90, 70]))
picture.add('skin', ellipse(640, 350, 130, 130), ellipse(846, 566, 40))
picture.add('hair', ellipse(516, 330, 80), blob((520, 340), (560, 210), (690, 200), (760, 270), (640, 280), (580, 400)))
picture.add('red', blob((520, 280), (570, 170), (690, 160), (780, 260), (640, 250)))
picture.add('black', ellipse(630, 340, 56, 50), ellipse(738, 340, 46, 48))
picture.add('sky', ellipse(630, 340, 33), ellipse(738, 340, 28))
picture.add('dark red', ribbon([(660, 420), (700, 432), (738, 412)], [18, 20, 18]))
picture.add('scarf', ribbon([(690, 470), (560, 470), (380, 420), (240, 460), (120, 400)], [70, 74, 64, 60, 50]))

# and somebody who was told it would be a walk
picture.add('red', blob((1060, 900), (1100, 800), (1400, 800), (1480, 880), (1400, 1000), (1120, 1000)))
picture.add('cream', ribbon([(1090, 890), (1280, 900), (1450, 880)], [30, 34, 30]))
picture.add('black', ellipse(1270, 1010, 96))
picture.add('steel', ellipse(1270, 1010, 44))
picture.add('dog', blob((1150, 810), (1150, 680), (1240, 610), (1350, 640), (1380, 810)), blob((1180, 640), (1060, 600), (1000, 650), (1080, 700)), blob((1290, 660), (1420, 680), (1450, 740), (1340, 740)))
picture.add('black', ellipse(1310, 690, 46), ellipse(1400, 712, 22))
picture.add('sky', ellipse(1310, 690, 26))
