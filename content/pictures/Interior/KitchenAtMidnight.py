from draw import *

picture = Drawing('Kitchen at Midnight', {
    'night': '#27305C', 'deep': '#1A2044', 'blue': '#3F4C86', 'pale blue': '#7283BC', 'light': '#FFE9A8', 'teal': '#3E9C9A', 'red': '#E0544A', 'orange': '#F5A04C', 'green': '#8CBF6E'})

# cupboards, window, what stands about in the dark
picture.add('pale blue', rectangle(130, 120, 330, 330, 10))
for x, y in ((154, 144), (306, 144), (154, 296), (306, 296)):
    picture.add('deep', rectangle(x, y, 130, 130))
picture.add('light', (ellipse(366, 214, 42) - ellipse(388, 198, 40)))
picture.add('blue', rectangle(-20, 640, 800, 330))
picture.add('pale blue', rectangle(-20, 610, 820, 40))
for x in (30, 280, 530):
    picture.add('night', rectangle(x, 690, 210, 230, 12))
    picture.add('pale blue', rectangle(x + 80, 716, 50, 22, 10))
picture.add('blue', rectangle(560, 150, 200, 28))
for x, colour in ((584, 'teal'), (690, 'red')):
    picture.add(colour, rectangle(x, 66, 60, 86, 12))
kettle = Drawing()
kettle.add('pale blue', blob((-90, 0), (-80, -90), (0, -126), (80, -90), (90, 0)), polygon((60, -60), (140, -104), (150, -84), (80, -14)))
kettle.add('blue', ellipse(0, -130, 22))
picture.place(kettle, 240, 612)
picture.add('deep', rectangle(-20, 960, 1640, 300))

# the light, and who opened the door
picture.add('light', polygon((900, 960), (1290, 960), (1130, 1240), (240, 1240)))
picture.add('pale blue', rectangle(860, 110, 480, 880, 30))
picture.add('light', rectangle(900, 150, 400, 800, 10))
picture.add('light', rectangle(900, 150, 400, 800, 10) & rectangle(900, 560, 400, 400))
for y in (340, 550, 750):
    picture.add('pale blue', rectangle(900, y, 400, 24))
door = polygon((1340, 116), (1560, 40), (1560, 1090), (1340, 984))
picture.add('blue', door)
picture.add('light', polygon((1366, 170), (1530, 118), (1530, 1010), (1366, 930)))
for y, colours in ((400, ('red', 'green')), (640, ('orange', 'teal')), (880, ('green', 'red'))):
    for k, colour in enumerate(colours):
        picture.add(colour, rectangle(1386 + 68 * k, y - 110 - 6 * k, 52, 120, 14))
    picture.add('pale blue', polygon((1366, y - 22), (1530, y - 6), (1530, y + 44), (1366, y + 22)))

# cake, milk, cheese, and a lonely lemon
picture.add('red', rectangle(940, 250, 200, 92, 12))
picture.add('orange', blob((930, 270), (950, 226), (1040, 214), (1130, 226), (1150, 270), (1110, 284), (1080, 262), (1040, 290), (1000, 262), (966, 288)))
picture.add('red', ellipse(1040, 206, 24))
picture.add('teal', rectangle(1190, 210, 80, 130, 10), polygon((1190, 214), (1216, 170), (1244, 170), (1270, 214)))
picture.add('orange', polygon((930, 550), (930, 470), (1110, 430), (1110, 550)))
picture.add('light', ellipse(980, 510, 19), ellipse(1060, 490, 21))
picture.add('green', blob((1150, 552), (1140, 490), (1200, 450), (1270, 480), (1280, 552)))
picture.add('red', *(ellipse(x, 712, 40) for x in (960, 1046, 1132)))
picture.add('orange', ellipse(1226, 716, 46, 34))
picture.add('teal', rectangle(930, 830, 340, 120, 20))
picture.add('light', rectangle(1040, 866, 120, 34, 16))

cat = Drawing()
cat.add('deep', grow(ribbon([(-60, -24), (-150, -14), (-196, -70), (-170, -130)], [26, 24, 20, 8]), 9))
cat.add('deep', blob((0, -270), (80, -210), (112, -80), (100, 0), (-100, 0), (-112, -80), (-80, -210)))
cat.add('deep', *(grow(polygon((s * 20, -370), (s * 84, -428), (s * 92, -320)), 6) for s in (-1, 1)), ellipse(0, -310, 100, 84))
together = join(*(shape for _, shape in cat.layers))
cat = Drawing()
cat.add_halves('red', 'orange', together, 10, 0)
picture.place(cat, 690, 1150, 1.02)
