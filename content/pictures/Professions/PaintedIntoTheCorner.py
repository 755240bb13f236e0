from draw import *

picture = Drawing('He Has Painted Himself Into the Corner', {
    'wall': '#A9D3CF', 'dark wall': '#7FB5B5', 'skirting': '#FFFDF5', 'floor': '#E5553F', 'light floor': '#F58468', 'wood': '#E0B07A', 'dark wood': '#C98F58', 'blue': '#3F6FB0', 'light blue': '#7FA8D9', 'skin': '#F0BC94', 'hair': '#4A2F3A', 'white': '#FFF6EA', 'black': '#2B2340', 'yellow': '#FFC53D', 'steel': '#9FA3BD'})

picture.add('dark wall', rectangle(800, 0, 820, 1200))
picture.add('skirting', polygon((-20, 870), (800, 560), (800, 620), (-20, 940)), polygon((800, 560), (1620, 870), (1620, 940), (800, 620)))
floor = polygon((-20, 935), (800, 616), (1620, 935), (1620, 1220), (-20, 1220))
picture.add('floor', floor)
dry = polygon((800, 616), (1110, 736), (800, 900), (490, 736))
picture.add('wood', dry)
picture.add('dark wood', *(dry & polygon((800 - 400 + k, 770), (800 - 376 + k, 780), (800 + 20 + k, 590), (800 - 4 + k, 580)) for k in (90, 220, 350, 480)))
picture.add('light floor', *(ribbon([(x, y), (x + 130, y + 34), (x + 250, y + 20)], [18, 34, 18]) for x, y in ((120, 1010), (520, 1090), (980, 1020), (1220, 1110))))

# the door is over there
picture.add('skirting', polygon((130, 240), (420, 190), (420, 716), (130, 824)))
picture.add('yellow', polygon((160, 270), (390, 230), (390, 700), (160, 788)))
picture.add('steel', ellipse(356, 480, 22))

picture.add('blue', blob((680, 790), (690, 560), (800, 500), (910, 560), (920, 790), (840, 810), (800, 720), (760, 810)))
picture.add('light blue', rectangle(736, 540, 128, 130, 14), polygon((740, 440), (770, 440), (760, 560), (736, 560)), polygon((860, 440), (830, 440), (840, 560), (864, 560)))
picture.add('black', blob((660, 780), (760, 780), (764, 830), (650, 830)), blob((840, 780), (940, 780), (950, 830), (836, 830)))
picture.add('white', ribbon([(700, 580), (620, 520), (590, 430)], [70, 60, 48]), ribbon([(900, 580), (990, 560), (1040, 620)], [70, 60, 48]))
picture.add('skin', ellipse(800, 360, 130, 130), ellipse(588, 410, 38), ellipse(1048, 636, 38))
picture.add('hair', blob((672, 370), (680, 260), (800, 210), (920, 260), (930, 370), (860, 290), (740, 290)), blob((740, 420), (800, 400), (860, 420), (846, 448), (800, 430), (754, 448)))
picture.add('white', polygon((660, 290), (800, 140), (940, 290), (800, 250)))
picture.add('black', ellipse(752, 356, 18), ellipse(848, 356, 18))

picture.add('steel', turn(rectangle(1030, 540, 22, 300, 8), 10, 1040, 640))
picture.add('floor', rectangle(960, 810, 170, 60, 26))
picture.add('steel', polygon((600, 690), (700, 690), (690, 790), (610, 790)))
picture.add('light floor', ellipse(650, 690, 50, 17))

# somebody has already been to look
for x, y, a in ((1380, 960, 10), (1270, 900, -20), (1160, 850, 16)):
    picture.add('white', ellipse(x, y, 32, 26), *(ellipse(x + d, y - 38, 16) for d in (-30, 4, 38)))
cat = Drawing()
cat.add('yellow', blob((-100, 130), (-90, 0), (0, -40), (90, 0), (110, 130)), ellipse(0, -80, 86, 76), polygon((-80, -100), (-84, -200), (-14, -140)), polygon((80, -100), (84, -200), (14, -140)), ribbon([(90, 100), (180, 80), (180, -20)], [36, 34, 28]))
cat.add('black', ellipse(-32, -84, 17), ellipse(32, -84, 17))
cat.add('floor', ellipse(-56, 120, 40, 22), ellipse(40, 124, 40, 22))
picture.place(cat, 1440, 800, .9)
