from draw import *

picture = Drawing('Saturn Has Been Practising', {
    'space': '#1B1A4A', 'violet': '#34307A', 'planet': '#F5A860', 'dark planet': '#D9743F', 'ring': '#F27FA0', 'light ring': '#FFC2CF', 'white': '#FFFDF5', 'black': '#15123A', 'moon': '#C9C6E8', 'blue': '#4F9FD6', 'green': '#7CC98F', 'red': '#E5503F', 'yellow': '#FFD65C'})

picture.add('violet', ellipse(800, 560, 760, 500))
for x, y, s in ((110, 160, 44), (340, 80, 34), (1490, 130, 46), (1340, 1100, 40), (120, 880, 36), (1000, 60, 32), (560, 1120, 34)):
    picture.add('white', star(x, y, s, 4, .36))

body = ellipse(800, 560, 330)
back = turn(ellipse(800, 600, 650, 170) - ellipse(800, 600, 470, 96), -12, 800, 600)
picture.add('ring', back)
picture.add('planet', body)
for y, h, tone in ((470, 50, 'dark planet'), (820, 60, 'dark planet')):
    picture.add(tone, body & turn(rectangle(300, y, 1000, h), -12, 800, 560))
front = back & turn(rectangle(0, 600, 1700, 700), -12, 800, 600)
picture.add('ring', front)
inner = turn(ellipse(800, 606, 590, 146) - ellipse(800, 600, 530, 120), -12, 800, 600) & turn(rectangle(0, 600, 1700, 700), -12, 800, 600)
picture.add('light ring', inner)
for x, y in ((690, 480), (890, 440)):
    picture.add('white', ellipse(x, y, 54, 60))
    picture.add('black', ellipse(x + 10, y + 12, 26))
picture.add('black', blob((760, 560), (810, 556), (862, 540), (846, 592), (806, 606), (770, 594)))
picture.add('red', body & turn(rectangle(420, 300, 800, 70), -12, 800, 340))

# the jury
for x, y, r, tone, card in ((220, 1010, 110, 'moon', 'yellow'), (1380, 880, 100, 'blue', 'white'), (1180, 1080, 84, 'green', 'yellow')):
    picture.add(tone, ellipse(x, y, r))
    picture.add('black', ellipse(x - r * .36, y - 14, 17), ellipse(x + r * .3, y - 14, 17), ribbon([(x - 30, y + 26), (x, y + 40), (x + 30, y + 24)], [18, 20, 18]))
    picture.add(card, rectangle(x - 50, y - r - 130, 100, 110, 10))
    picture.add('red', ellipse(x, y - r - 74, 32))
    picture.add(card, ellipse(x, y - r - 74, 15))
