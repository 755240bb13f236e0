from draw import *

picture = Drawing('The Ghost, Freshly Ironed', {
    'wall': '#5B3F8F', 'light wall': '#7656A8', 'floor': '#3B2A5C', 'ghost': '#FFFDFB', 'shade': '#D8D3EE', 'deep': '#B0A6D6', 'board': '#4FC0B0', 'dark board': '#2F8F8A', 'leg': '#E0A33C', 'iron': '#F2643F', 'dark iron': '#B8383F', 'steel': '#C9CDE0', 'steam': '#EDE6F7', 'night': '#241A40', 'pink': '#F59AB8'})

for x in range(40, 1700, 240):
    picture.add('light wall', rectangle(x, 0, 120, 950))
picture.add('floor', ground((-50, 960), (1650, 960)))

picture.add('leg', ribbon([(560, 760), (980, 1160)], [34, 34]), ribbon([(980, 760), (560, 1160)], [34, 34]))
picture.add('dark board', blob((150, 730), (400, 680), (1240, 680), (1400, 700), (1400, 790), (1240, 800), (400, 800)))
picture.add('board', blob((150, 716), (400, 664), (1240, 664), (1400, 690), (1390, 750), (1240, 764), (400, 764)))

# half of him is done
flat = blob((620, 690), (700, 630), (1250, 640), (1330, 700), (1290, 960), (1200, 910), (1100, 970), (1000, 910), (900, 970), (800, 910), (700, 950))
picture.add('ghost', flat)
picture.add('shade', flat & rectangle(600, 860, 800, 200))
body = blob((470, 170), (630, 230), (700, 420), (720, 660), (600, 740), (420, 720), (270, 740), (220, 560), (260, 360), (330, 220))
picture.add('ghost', body)
picture.add('shade', *(body & ribbon(line, [20, 34, 20]) for line in ([(300, 420), (340, 560), (300, 700)], [(620, 440), (590, 580), (640, 690)])))
picture.add('deep', *(body & ribbon(line, [18, 26, 18]) for line in ([(400, 560), (440, 640), (410, 720)], [(520, 600), (500, 660), (540, 730)])))
for x in (400, 540):
    picture.add('night', ellipse(x, 350, 30, 42))
picture.add('pink', ellipse(340, 430, 40, 28), ellipse(600, 430, 40, 28))
picture.add('night', ellipse(470, 450, 26, 32))
picture.add('ghost', ribbon([(640, 480), (760, 430), (860, 470)], [90, 80, 60]))

picture.add('steel', polygon((830, 640), (1210, 640), (1180, 600), (1060, 560), (860, 560)))
picture.add('iron', blob((850, 580), (880, 490), (1020, 470), (1150, 560), (1180, 606), (860, 606)))
picture.add('dark iron', ribbon([(870, 520), (860, 410), (960, 390), (1080, 430), (1090, 520)], [34, 36, 38, 36, 34]))
for x, y in ((1250, 520), (1330, 430), (1260, 330)):
    picture.add('steam', ellipse(x, y, 56 - (y < 400) * 14, 40))

# a friend, who is next
small = blob((1460, 880), (1540, 950), (1560, 1130), (1500, 1090), (1450, 1140), (1400, 1090), (1350, 1130), (1370, 950))
picture.add('ghost', small)
picture.add('deep', small & ribbon([(1380, 1000), (1430, 1050), (1390, 1100)], [18, 22, 18]), small & ribbon([(1530, 990), (1500, 1050), (1540, 1100)], [18, 22, 18]))
picture.add('night', ellipse(1432, 970, 17, 22), ellipse(1492, 970, 17, 22))
