from draw import *

picture = Drawing('The Woodpecker Keeps Time', {
    'forest': '#1F5A55', 'trunk far': '#2F7468', 'glow': '#F7C873', 'bark': '#8F5B40', 'dark bark': '#6A3F35', 'black': '#241F3A', 'white': '#FFFDF5', 'red': '#E0403F', 'beak': '#F5B03D', 'drum': '#3F86C6', 'skin': '#FFE9C4', 'green': '#6FB860', 'snail': '#F59AA8'})

for x in (120, 420, 1380):
    picture.add('trunk far', rectangle(x, -20, 110, 1300))
picture.add('glow', ellipse(660, 470, 420, 380))
picture.add('green', ground((-50, 1050), (600, 1010), (1650, 1060)))

tree = polygon((930, -20), (1330, -20), (1390, 1260), (880, 1260))
picture.add('bark', tree)
picture.add('dark bark', *(ribbon([(x, y), (x + 16, y + 120), (x, y + 230)], [20, 34, 20]) for x, y in ((1090, 60), (1270, 160), (1260, 600), (1110, 860), (1290, 940))))
picture.add('dark bark', ellipse(1010, 460, 66, 80))

# four, and, one
picture.add('black', polygon((620, 740), (740, 760), (930, 1000), (850, 1040)))  # he leans on his tail
body = blob((640, 330), (780, 370), (850, 530), (800, 730), (660, 830), (590, 700), (580, 500))
picture.add('black', body)
picture.add('white', *(body & rectangle(500, y, 220, 34) for y in (520, 600, 680)), blob((760, 460), (830, 520), (800, 690), (730, 740), (720, 580)))
for y in (610, 700):
    picture.add('beak', ribbon([(790, y + 10), (880, y), (960, y - 34)], [30, 34, 26]), ribbon([(880, y), (966, y + 26)], [30, 24]))
picture.add('black', ellipse(720, 330, 130, 120))
picture.add('red', blob((590, 300), (560, 190), (660, 130), (780, 170), (830, 260), (700, 240)))
picture.add('white', ellipse(766, 330, 48))
picture.add('black', ellipse(776, 332, 24))
picture.add('beak', polygon((836, 330), (1030, 440), (820, 404)))
picture.add('red', ribbon([(690, 460), (760, 480), (830, 440)], [34, 38, 34]))

# a band needs a drum, and this one has eleven legs to look after
picture.add('drum', rectangle(180, 900, 260, 190, 30))
picture.add('skin', ellipse(310, 906, 130, 44), ellipse(310, 1084, 130, 30))
picture.add('red', *(polygon((x, 950), (x + 30, 950), (x + 56, 1060), (x + 26, 1060)) for x in (206, 286, 366)))
for i, x in enumerate(range(500, 901, 80)):
    picture.add('snail' if i % 2 else 'glow', ellipse(x, 1080 - 18 * (i % 2), 54))
picture.add('snail', ellipse(960, 1030, 72))
picture.add('white', ellipse(984, 1014, 28))
picture.add('black', ellipse(990, 1016, 16), ribbon([(930, 970), (910, 900)], [18, 18]), ribbon([(980, 965), (1000, 900)], [18, 18]))
