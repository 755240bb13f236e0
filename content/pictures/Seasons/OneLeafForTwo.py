from draw import *

picture = Drawing('One Leaf, Room for One and a Half', {
    'air': '#5C6B8E', 'far': '#7788A8', 'drop': '#B8D0EA', 'leaf': '#F2933C', 'light leaf': '#FFC05C', 'vein': '#C9562F', 'spikes': '#6B4638', 'light spikes': '#8F6350', 'face': '#EFC79C', 'snail': '#E8828E', 'shell': '#F7D06B', 'dark shell': '#D99A3A', 'moss': '#4F7F5A', 'dark moss': '#31594A', 'red': '#D9433F', 'night': '#2B2140'})

for x in (180, 560, 1240, 1500):
    picture.add('far', polygon((x - 50, -20), (x + 40, -20), (x + 70, 1000), (x - 90, 1000)))
for x, y in ((90, 180), (330, 90), (420, 420), (90, 560), (1380, 250), (1540, 470), (1400, 640), (760, 70), (1060, 90), (240, 760)):
    picture.add('drop', blob((x, y - 62), (x + 26, y + 4), (x, y + 36), (x - 26, y + 4)))
picture.add('moss', ground((-50, 950), (500, 920), (1100, 960), (1650, 920)))
picture.add('dark moss', ground((-50, 1100), (500, 1080), (1100, 1110), (1650, 1070)))

roof = blob((330, 560), (420, 380), (640, 230), (900, 190), (1130, 250), (1300, 400), (1370, 580), (1210, 540), (1080, 590), (930, 530), (790, 590), (640, 530), (500, 590))
picture.add('vein', ribbon([(840, 960), (850, 640), (860, 190)], [28, 26, 22]))
picture.add('leaf', roof)
picture.add('light leaf', roof & blob((330, 560), (420, 340), (640, 200), (860, 170), (780, 330), (640, 430), (520, 600)))
picture.add('vein', ribbon([(860, 180), (860, 360), (850, 560)], [24, 22, 20]), ribbon([(860, 290), (1020, 380), (1180, 540)], [20, 20, 18]), ribbon([(858, 300), (700, 380), (560, 540)], [20, 20, 18]))

back = [(520 + r * math.cos(math.radians(a)), 900 + r * .86 * math.sin(math.radians(a))) for i, a in enumerate(range(-200, 21, 13)) for r in ((270, 200)[i % 2],)]
picture.add('spikes', polygon(*back, (760, 1050), (300, 1050)))
picture.add('light spikes', blob((400, 860), (500, 770), (620, 790), (690, 900), (560, 960), (420, 950)))
picture.add('face', blob((600, 830), (730, 820), (830, 930), (790, 1030), (620, 1050), (560, 950)))
picture.add('night', ellipse(700, 900, 22), ellipse(830, 940, 30))
picture.add('red', ribbon([(560, 1010), (640, 1050), (740, 1050)], [40, 44, 40]))

# the half
picture.add('snail', blob((980, 1060), (1000, 1010), (1150, 1010), (1260, 960), (1290, 850), (1360, 860), (1370, 980), (1300, 1060)))
picture.add('snail', ribbon([(1310, 870), (1296, 790)], [20, 20]), ribbon([(1350, 870), (1380, 800)], [20, 20]), ellipse(1292, 780, 24), ellipse(1386, 790, 24))
picture.add('shell', ellipse(1120, 930, 130, 120))
picture.add('dark shell', ellipse(1130, 940, 84, 78))
picture.add('shell', ellipse(1138, 946, 42, 38))
picture.add('night', ellipse(1330, 930, 17))
