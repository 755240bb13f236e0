from draw import *

picture = Drawing('The Great Curtain Falls', {
    'night': '#1F2452', 'wall': '#3B4A8C', 'rod': '#C98A3C', 'dark rod': '#8A5528', 'water': '#3FA7D6', 'light': '#8FD6EC', 'deep': '#1F74B0', 'foam': '#FFFDF9', 'mist': '#D3ECF5', 'green': '#3F9C6B', 'dark green': '#226650', 'red': '#E5514E', 'gold': '#FFC53D', 'wood': '#7A4635'})

picture.add('wall', rectangle(0, 0, 1600, 90))
moon = ellipse(800, 380, 130)
picture.add('gold', moon)
for x, y in ((640, 270), (950, 540), (690, 560), (930, 250), (790, 660)):
    picture.add('foam', star(x, y, 30, 4, .36))

# both halves fall, day and night
def fall(side):
    drawing = Drawing()
    tones = ('water', 'light', 'deep', 'water', 'light', 'deep', 'water')
    drawing.add('deep', polygon((-40, 70), (540, 70), (560, 400), (520, 700), (560, 1000), (-60, 1000)))
    for i, tone in enumerate(tones):
        x = i * 92
        drawing.add(tone, blob((x - 40, 60), (x + 80, 60), (x + 96 - i * 4, 400), (x + 70 - i * 12, 700), (x + 90 - i * 6, 1000), (x - 60, 1000), (x - 50, 700), (x - 30, 400)))
    return drawing

picture.place(fall(1), 20, 40, 1)
picture.place(fall(1), 1580, 40, 1, 0, True)
for x in (120, 330, 1270, 1480):
    picture.add('foam', ribbon([(x, 260), (x + 10, 420), (x - 6, 560)], [18, 26, 18]))

picture.add('dark rod', rectangle(-20, 96, 1640, 26))
picture.add('rod', rectangle(-20, 60, 1640, 44))
for x in list(range(60, 640, 115)) + list(range(980, 1560, 115)):
    picture.add('gold', ellipse(x, 100, 32, 44))

# where it comes down it is loud
picture.add('mist', join(*(ellipse(x, y, r) for x, y, r in ((20, 930, 120), (180, 900, 120), (340, 930, 110), (480, 960, 90), (600, 990, 70), (1580, 930, 120), (1420, 900, 120), (1260, 930, 110), (1120, 960, 90), (1000, 990, 70)))))
picture.add('foam', join(*(ellipse(x, y, r, r * .8) for x, y, r in ((60, 1000, 110), (230, 990, 110), (400, 1010, 100), (540, 1040, 70), (1540, 1000, 110), (1370, 990, 110), (1200, 1010, 100), (1060, 1040, 70)))))
picture.add('deep', ground((-50, 1050), (400, 1040), (800, 1020), (1200, 1040), (1650, 1050)))
picture.add('water', ground((-50, 1110), (400, 1130), (800, 1090), (1200, 1130), (1650, 1110)))

# two who were warned
boat = Drawing()
boat.add('wood', rectangle(-12, -300, 24, 320))
boat.add('red', polygon((14, -300), (210, -60), (14, -40)))
boat.add('light', polygon((14, -200), (96, -200), (162, -118), (14, -110)))
boat.add('gold', polygon((-14, -260), (-150, -60), (-14, -46)))
boat.add('gold', ellipse(-120, -10, 46))
boat.add('night', ellipse(-136, -14, 16), ellipse(-100, -16, 16))
boat.add('green', blob((-170, -20), (-120, -90), (-70, -20), (-120, -36)))
boat.add('dark green', ellipse(110, -6, 50))
boat.add('foam', ellipse(112, -14, 38, 30))
boat.add('night', ellipse(112, -14, 17))
boat.add('red', blob((-250, 10), (0, 40), (250, 4), (180, 110), (0, 130), (-180, 110)))
boat.add('wood', blob((-226, 60), (0, 92), (226, 56), (180, 110), (0, 130), (-180, 110)))
picture.place(boat, 800, 1010, .95, -6)
picture.add('light', ribbon([(500, 1140), (800, 1110), (1100, 1146)], [20, 40, 20]), ribbon([(120, 1160), (230, 1146), (350, 1164)], [18, 24, 18]), ribbon([(1260, 1164), (1380, 1146), (1500, 1162)], [18, 24, 18]))
