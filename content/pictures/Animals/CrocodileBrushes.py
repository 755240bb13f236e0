from draw import *

picture = Drawing('Sixty-Six Teeth, and It Is Only Eight', {
    'tile': '#BFE6DF', 'light tile': '#E0F5EF', 'green': '#4F9E5C', 'dark green': '#2F6E4F', 'light green': '#9CCF73', 'white': '#FFFDF8', 'mouth': '#C9404F', 'tongue': '#F58BA2', 'brush': '#F5A33C', 'blue': '#3F7FC0', 'foam': '#CFE3F5', 'black': '#2B2540', 'gold': '#FFD45C', 'bird': '#E5553F'})

for x in range(0, 1600, 200):
    for y in range(0, 1200, 200):
        if (x + y) // 200 % 2:
            picture.add('light tile', rectangle(x, y, 200, 200))

# open wide
picture.add('dark green', blob((-60, 560), (200, 480), (420, 560), (480, 800), (420, 1260), (-60, 1260)))
picture.add('green', blob((-60, 620), (160, 560), (340, 640), (380, 860), (330, 1260), (-60, 1260)))
picture.add('light green', *(rectangle(-40, y, 260, 60, 24) for y in (840, 960, 1080)))
picture.add('mouth', polygon((330, 560), (1330, 280), (1400, 820), (360, 820)))
picture.add('tongue', blob((420, 800), (600, 680), (900, 690), (1160, 770), (1100, 840), (500, 840)))
lower = blob((300, 780), (700, 800), (1200, 780), (1480, 790), (1490, 880), (1200, 940), (700, 980), (330, 960))
upper = blob((280, 580), (360, 420), (560, 360), (900, 330), (1200, 190), (1400, 160), (1450, 240), (1350, 330), (980, 460), (620, 570), (380, 640))
picture.add('white', *(polygon((x - 44, 800), (x, 690), (x + 44, 800)) for x in range(520, 1440, 112)))
for i in range(8):
    x, y = 470 + i * 116, 600 - i * 37 - (i > 4) * 14
    picture.add('white', polygon((x - 46, y - 20), (x + 50, y - 44), (x + 14, y + 92)))
picture.add('green', lower, upper)
picture.add('dark green', ellipse(1370, 200, 30, 22), ellipse(1300, 220, 24, 18))
for x, y in ((430, 390), (580, 340)):
    picture.add('green', ellipse(x, y, 84))
    picture.add('white', ellipse(x, y - 6, 56))
    picture.add('black', ellipse(x + 18, y + 4, 26))

# help from above
picture.add('foam', *(ellipse(x, y, r) for x, y, r in ((900, 640, 66), (990, 620, 78), (1080, 630, 60), (950, 560, 40))))
picture.add('blue', turn(rectangle(940, 520, 90, 440, 40), 50, 985, 560))
picture.add('white', turn(rectangle(930, 500, 110, 120, 12), 50, 985, 560))
picture.add('bird', blob((1010, 170), (1080, 110), (1160, 150), (1170, 230), (1100, 280), (1020, 250)), polygon((1150, 180), (1260, 130), (1180, 240)))
picture.add('bird', ellipse(1020, 130, 60))
picture.add('gold', polygon((972, 110), (900, 140), (976, 160)))
picture.add('white', ellipse(1010, 116, 26))
picture.add('black', ellipse(1006, 118, 16))
picture.add('brush', rectangle(1250, 960, 160, 200, 20))
picture.add('bird', turn(rectangle(1290, 800, 34, 220, 14), 12, 1307, 960))
picture.add('gold', turn(rectangle(1350, 820, 34, 200, 14), -10, 1367, 960))
