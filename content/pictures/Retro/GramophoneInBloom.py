from draw import *

picture = Drawing('The Gramophone Has Come Into Bloom', {
    'wall': '#2F5F6E', 'light wall': '#437A85', 'glow': '#F2C98F', 'horn': '#F2789A', 'light horn': '#FFB3C2', 'dark horn': '#B8436F', 'brass': '#F0B43C', 'dark brass': '#B97A2A', 'wood': '#9A5638', 'dark wood': '#6B3830', 'record': '#2B2140', 'label': '#E5553F', 'leaf': '#7CBF5C', 'dark leaf': '#3F8A55', 'white': '#FFFDF5', 'bird': '#5FB0E0'})

for x in range(40, 1700, 220):
    picture.add('light wall', rectangle(x, 0, 110, 950))
picture.add('glow', ellipse(980, 420, 520, 440))

# it only needed a waltz
centre = (1000, 380)
for i in range(9):
    picture.add('horn' if i % 2 else 'light horn', petal(*centre, 440, 250, i * 40 + 10, .66))
picture.add('dark horn', ellipse(*centre, 190))
picture.add('brass', ellipse(*centre, 110))
picture.add('record', ellipse(*centre, 62))
picture.add('dark leaf', ribbon([(860, 520), (660, 640), (560, 760), (560, 860)], [80, 64, 50, 44]))
picture.add_leaf('leaf', 'dark leaf', 640, 660, 260, 110, -130, .5)
picture.add_leaf('leaf', 'dark leaf', 620, 690, 230, 100, 30, .5)

picture.add('dark wood', rectangle(0, 1090, 1600, 120))
picture.add('wood', polygon((330, 900), (1170, 900), (1230, 1100), (270, 1100)))
picture.add('dark wood', rectangle(300, 1050, 900, 50, 10))
picture.add('brass', *(ellipse(x, 980, 32) for x in (440, 750, 1060)))
picture.add('dark brass', ribbon([(1190, 1000), (1310, 1000), (1310, 920)], [26, 26, 26]), ellipse(1310, 900, 36))
picture.add('record', ellipse(800, 880, 330, 70))
picture.add('label', ellipse(800, 876, 120, 28))
picture.add('brass', ribbon([(560, 850), (640, 820), (740, 850)], [34, 28, 24]))

# an audience
bird = Drawing()
bird.add('bird', polygon((80, 0), (200, 40), (180, 84), (60, 60)), ellipse(0, 10, 104, 88), ellipse(-64, -60, 66))
bird.add('white', blob((-90, 20), (-30, 0), (10, 50), (-10, 94), (-70, 80)), ellipse(-78, -74, 28))
bird.add('record', ellipse(-84, -72, 17))
bird.add('brass', polygon((-120, -80), (-190, -60), (-118, -36)))
picture.place(bird, 1400, 1000, 1)
for x, y, a in ((240, 330, -10), (400, 180, 12), (150, 560, 6)):
    note = Drawing()
    note.add('white', ellipse(-30, 50, 42, 32, -20), rectangle(-6, -90, 22, 144), polygon((4, -92), (90, -50), (90, -10), (4, -50)))
    picture.place(note, x, y, 1, a)
