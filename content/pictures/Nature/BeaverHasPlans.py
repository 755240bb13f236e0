from draw import *

picture = Drawing('The Beaver Has Plans', {
    'sky': '#F7D08A', 'wood far': '#4F8F6B', 'wood near': '#2F6E5A', 'water': '#3F9AB8', 'light water': '#8FD0DC', 'log': '#B87A48', 'ring': '#F2CB90', 'bark': '#7A4A35', 'fur': '#9A5F3F', 'light fur': '#D9A070', 'black': '#2B2038', 'white': '#FFFDF5', 'paper': '#CFE3F5', 'ink': '#3F6FB5', 'helmet': '#FFC53D', 'red': '#E0503F'})

for x, top in ((60, 250), (230, 330), (1260, 300), (1420, 210), (1560, 330)):
    picture.add('wood far', polygon((x, top), (x + 130, top + 500), (x - 130, top + 500)))
for x, top in ((-10, 420), (380, 450), (1150, 460), (1340, 430)):
    picture.add('wood near', polygon((x, top), (x + 120, top + 360), (x - 120, top + 360)))
picture.add('water', ground((-50, 760), (1650, 760)))
picture.add('light water', *(ribbon([(x, y), (x + 110, y - 18), (x + 220, y + 6)], [18, 28, 18]) for x, y in ((40, 860), (1300, 850), (80, 1120), (1260, 1130))))

# phase one
for i, (x, y, w) in enumerate(((330, 1090, 940), (400, 1000, 800), (470, 910, 660))):
    picture.add('log', rectangle(x, y, w, 90, 44))
    picture.add('bark', rectangle(x + 90, y + 30, w - 240, 22, 10))
    picture.add('ring', ellipse(x + w - 40, y + 45, 40, 45))
    picture.add('bark', ellipse(x + w - 40, y + 45, 18, 20))

picture.add('bark', ellipse(500, 850, 160, 70, 20))
picture.add('fur', blob((640, 920), (620, 700), (720, 560), (880, 560), (980, 700), (960, 920)))
picture.add('light fur', blob((710, 920), (700, 760), (800, 670), (900, 760), (890, 920)))
picture.add('fur', ellipse(800, 440, 170, 160), ellipse(650, 350, 44), ellipse(950, 350, 44))
picture.add('light fur', ellipse(750, 500, 66, 52), ellipse(850, 500, 66, 52))
picture.add('white', rectangle(762, 540, 34, 60, 6), rectangle(804, 540, 34, 60, 6))
picture.add('black', ellipse(730, 420, 22), ellipse(870, 420, 22), ellipse(800, 460, 34, 24))
picture.add('helmet', blob((610, 350), (650, 240), (800, 190), (950, 240), (990, 350), (800, 320)), rectangle(772, 170, 56, 150, 20))

# there is to be a swimming pool, and a smaller one for afterwards
picture.add('paper', polygon((910, 640), (1350, 590), (1380, 830), (940, 870)))
picture.add('ink', polygon((980, 690), (1120, 674), (1130, 760), (990, 776)), ellipse(1230, 720, 66, 40), polygon((1010, 680), (1046, 620), (1094, 670)))
picture.add('fur', ellipse(920, 750, 54, 44), ellipse(1360, 720, 44))
picture.add('red', turn(rectangle(560, 600, 30, 190, 10), -24, 575, 700))
picture.add('fur', ellipse(610, 750, 54))
