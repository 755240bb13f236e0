from draw import *

picture = Drawing("The Pelican's Shopping", {
    'sky': '#F7E3C4', 'sea': '#4F93C4', 'light sea': '#A9D0E6', 'navy': '#16324F', 'blue': '#1F5F99', 'white': '#F9FBFA', 'shade': '#CFDDE6', 'beak': '#F2A541', 'pouch': '#F7C873', 'red': '#D8503F', 'roof': '#B5563F', 'wall': '#FFF3DC',
    'leek': '#5E9E5B', 'pale leek': '#C5DB95', 'bread': '#C98A48'}, 'Rare')

# the harbour behind
for i, (x, width, height, colour) in enumerate([(-20, 190, 330, 'wall'), (170, 160, 250, 'red'), (330, 180, 310, 'pouch'), (1180, 170, 260, 'wall'), (1350, 150, 340, 'light sea'), (1500, 140, 280, 'pouch')]):
    picture.add(colour, rectangle(x, 620 - height, width, height))
    picture.add('roof', polygon((x - 14, 620 - height), (x + width + 14, 620 - height), (x + width / 2, 530 - height)))
    for k in range(2):
        for row in range(2):
            picture.add('navy' if colour != 'red' else 'wall', rectangle(x + width * (.18 + .4 * k), 650 - height + 110 * row, width * .24, 62, 6))
picture.add('sea', rectangle(-10, 620, 1700, 400))
for x, y, length in [(140, 680, 240), (230, 860, 200), (60, 780, 170), (1440, 850, 180), (1160, 850, 190)]:
    picture.add('light sea', rectangle(x - length / 2, y, length, 30, 15))

picture.add('red', polygon((1390, 740), (1580, 740), (1550, 800), (1420, 800)))
picture.add('white', polygon((1480, 724), (1480, 560), (1400, 724)))
picture.add('light sea', polygon((1500, 724), (1500, 580), (1576, 724)))
for x, y, size in ((200, 110, 1), (480, 190, .8), (1380, 120, .9)):
    picture.add('white', ribbon([(x - 90 * size, y - 20 * size), (x - 44 * size, y - 36 * size), (x, y + 10 * size), (x + 44 * size, y - 36 * size), (x + 90 * size, y - 20 * size)], [18, 30, 36, 30, 18]))

# the steps
for row, y in enumerate((900, 1060)):
    picture.add('white' if row else 'wall', rectangle(-10, y, 1700, 36))
    for k in range(13):
        x = 128 * k - 32 - 32 * row
        picture.add(('blue', 'light sea')[(k + row) % 2], rectangle(x, y + 36, 128, 124))
        picture.add(('white', 'navy')[(k + row) % 2], polygon((x + 64, y + 48), (x + 116, y + 98), (x + 64, y + 148), (x + 12, y + 98)))
        picture.add(('red', 'pouch')[(k + row) % 2], ellipse(x + 64, y + 98, 21))

# everything on the list, and a fish
bird = Drawing()
for x in (400, 560):
    bird.add('beak', ribbon([(x, 800), (x + 6, 900)], [40, 36]), polygon((x - 34, 926), (x + 6, 870), (x + 100, 926)))
for k in range(3):
    bird.add('navy', petal(330, 720 + 30 * k, 300, 90, 172 + 10 * k, .6))
bird.add('white', blob((230, 720), (380, 600), (560, 560), (700, 620), (740, 740), (660, 850), (480, 880), (310, 830)))
bird.add('white', ribbon([(640, 740), (720, 600), (620, 470), (640, 330), (720, 270)], [220, 170, 124, 116, 130]))
bird.add('shade', petal(640, 680, 430, 210, 172, .36))
for k in range(3):
    bird.add('light sea', petal(480 - 84 * k, 700 + 14 * k, 120, 100 - 16 * k, 172, .6))
bird.add('beak', polygon((730, 226), (760, 300), (1290, 90), (1270, 60)))
# bread, leeks, carrots, oranges
bird.add('bread', ribbon([(900, 520), (880, 330), (850, 150)], [84, 90, 70]))
for y in (220, 310):
    bird.add('pouch', ribbon([(840, y + 16), (896, y - 16)], [26, 26]))
bird.add('leek', leaf(1010, 260, 200, 80, -110, .5), leaf(1016, 260, 200, 80, -66, .5))
bird.add('pale leek', leaf(1010, 270, 210, 70, -88, .5))
bird.add('white', rectangle(976, 240, 74, 260, 20))
bird.add('light sea', ribbon([(1130, 520), (1140, 380), (1170, 290)], [110, 100, 40]), polygon((1150, 310), (1130, 200), (1184, 236), (1250, 206), (1196, 316)))
bird.add('red', ellipse(950, 400, 62), ellipse(1070, 410, 60))
bird.add('beak', ellipse(1216, 400, 56))
bird.add('pouch', blob((730, 330), (860, 390), (1040, 420), (1290, 390), (1260, 520), (1130, 640), (940, 640), (800, 520)))
bird.add('beak', ribbon([(720, 310), (860, 386), (1060, 416), (1310, 376)], [40, 46, 46, 30]))
bird.add('white', ellipse(700, 250, 96, 88))
bird.add('navy', ellipse(724, 236, 24))
bird.add('blue', blob((610, 220), (640, 150), (710, 136), (780, 170), (790, 196), (700, 186)))
picture.place(bird, 60, 130, 1)
