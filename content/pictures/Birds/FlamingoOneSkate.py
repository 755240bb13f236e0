from draw import *

picture = Drawing('The Flamingo Only Needs One', {
    'sky': '#6F8FC0', 'light sky': '#A3BFE0', 'snow': '#FFFDFB', 'ice': '#CFE6F2', 'dark ice': '#9FC9E0', 'pink': '#F5809F', 'light pink': '#FFB3C6', 'dark pink': '#C94F7A', 'black': '#2B2545', 'red': '#E0453F', 'white': '#F2F5FC', 'green': '#3F8570', 'dark green': '#286052', 'gold': '#FFC53D', 'steel': '#7A86A8'})

picture.add('light sky', ground((-50, 420), (500, 350), (1100, 430), (1650, 370)))
picture.add('snow', ground((-50, 690), (400, 640), (1000, 700), (1650, 640)))
for x, s in ((130, 1), (330, .8), (1300, .9), (1490, 1.1)):
    for k in range(3):
        w, top = (70 + 30 * k) * s, 690 - (300 - 90 * k) * s
        picture.add_halves('green', 'dark green', polygon((x, top - 60 * s), (x + w, top + 100 * s), (x - w, top + 100 * s)), x, 0)
picture.add('ice', ellipse(800, 1010, 860, 270))
picture.add('dark ice', ribbon([(360, 980), (620, 1100), (980, 1100), (1240, 960)], [18, 26, 26, 18]), ribbon([(240, 900), (420, 880), (560, 900)], [18, 24, 18]))

# the other boot is for the neighbour
picture.add('dark pink', ribbon([(780, 660), (770, 820), (790, 960)], [34, 28, 28]), ribbon([(860, 660), (980, 740), (880, 800)], [34, 28, 26]))
picture.add('white', blob((740, 940), (840, 940), (850, 1010), (930, 1030), (930, 1070), (740, 1070)))
picture.add('red', rectangle(740, 966, 100, 30))
picture.add('steel', rectangle(730, 1084, 220, 22, 11), rectangle(770, 1064, 26, 30), rectangle(870, 1064, 26, 30))

picture.add('dark pink', blob((640, 540), (480, 500), (380, 560), (480, 640), (620, 650)))
body = blob((600, 560), (740, 450), (940, 470), (1010, 580), (900, 700), (700, 700))
picture.add('pink', body)
picture.add('light pink', body & blob((560, 600), (700, 520), (880, 560), (820, 660), (680, 680)))
picture.add('pink', ribbon([(950, 580), (1110, 500), (1080, 350), (960, 300), (960, 190)], [110, 84, 70, 64, 70]), ellipse(970, 180, 84, 76))
picture.add('snow', blob((1030, 150), (1110, 170), (1110, 230), (1036, 220)))
picture.add('black', blob((1096, 168), (1150, 210), (1120, 300), (1070, 240)), ellipse(980, 166, 20))
picture.add('red', blob((890, 140), (920, 60), (1010, 50), (1060, 120), (970, 110)), ribbon([(930, 300), (1010, 340), (1100, 320)], [56, 60, 56]), ribbon([(940, 320), (860, 380), (760, 350)], [50, 48, 40]))
picture.add('snow', ellipse(970, 44, 34))

# the neighbour
one = Drawing()
one.add('black', blob((0, -150), (70, -110), (90, 30), (60, 120), (-60, 120), (-90, 30), (-70, -110)))
one.add('snow', blob((0, -90), (50, -60), (60, 40), (30, 104), (-30, 104), (-60, 40), (-50, -60)))
one.add('black', ellipse(-22, -80, 16), ellipse(24, -80, 16))
one.add('gold', polygon((-22, -60), (26, -60), (2, -26)), ellipse(-32, 128, 36, 18), ellipse(34, 128, 36, 18))
picture.place(one, 330, 960, 1, -8)
picture.add('white', blob((420, 990), (490, 990), (500, 1040), (560, 1050), (560, 1086), (420, 1086)))
picture.add('steel', rectangle(414, 1092, 160, 20, 10))
