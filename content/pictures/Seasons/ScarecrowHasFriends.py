from draw import *

picture = Drawing('The Scarecrow Has Friends Now', {
    'sky': '#F9C56F', 'glow': '#FFE3A1', 'field': '#E09A33', 'dark field': '#B8702B', 'wood': '#7A4A35', 'coat': '#3F6E9C', 'light coat': '#6C9CC4', 'patch': '#E5604F', 'sack': '#F2D6A2', 'hat': '#A8552F', 'crow': '#2F2848', 'light crow': '#544A78', 'beak': '#F2902F', 'white': '#FFFDF5', 'green': '#5FA05A'})

picture.add('glow', ellipse(800, 640, 700, 520))
picture.add('field', ground((-50, 820), (500, 770), (1100, 830), (1650, 770)))
for i, x in enumerate(range(20, 1650, 120)):
    picture.add('dark field', ribbon([(x, 1240), (x + 12 * (i % 3) - 10, 980)], [24, 18]), petal(x + 12 * (i % 3) - 10, 1000, 130, 50, -90, .5))

picture.add('wood', rectangle(772, 300, 56, 960), rectangle(180, 560, 1240, 44, 16))
coat = blob((600, 540), (800, 500), (1000, 540), (1050, 900), (930, 1010), (670, 1010), (550, 900))
picture.add('coat', polygon((640, 530), (330, 510), (310, 670), (640, 700)), polygon((960, 530), (1270, 510), (1290, 670), (960, 700)), coat)
picture.add('light coat', polygon((760, 510), (840, 510), (850, 1010), (750, 1010)))
picture.add('patch', turn(rectangle(600, 780, 110, 100, 8), 8, 650, 830), turn(rectangle(920, 640, 90, 84, 8), -10, 960, 680))
picture.add('glow', *(ellipse(800, y, 26) for y in (640, 760, 880)))
picture.add('field', *(petal(x, 590, 170, 44, a, .5) for x, b in ((300, 180), (1300, 0)) for a in (b - 34, b, b + 34)))
picture.add('sack', ellipse(800, 380, 156, 150))
picture.add('patch', ribbon([(660, 510), (800, 540), (940, 510)], [54, 60, 54]))
picture.add('crow', ellipse(744, 360, 22), ellipse(856, 360, 22), ribbon([(724, 430), (800, 466), (876, 430)], [18, 22, 18]))
picture.add('beak', polygon((790, 376), (880, 404), (790, 416)))
picture.add('hat', blob((560, 300), (800, 250), (1040, 300), (800, 340)), blob((680, 290), (700, 130), (800, 100), (900, 130), (920, 290)))
picture.add('green', rectangle(684, 226, 232, 44, 10))

def crow(x, y, flip=False, tone='crow', size=1.0):
    one = Drawing()
    one.add(tone, polygon((90, 20), (220, 70), (200, 120), (60, 80)), ellipse(10, 30, 110, 88), ellipse(-76, -56, 66))
    one.add('light crow', blob((-10, 0), (100, 10), (120, 60), (20, 80)))
    one.add('beak', polygon((-130, -76), (-220, -46), (-130, -30)))
    one.add('white', ellipse(-86, -70, 28))
    one.add('crow', ellipse(-92, -68, 16))
    picture.place(one, x, y, size, 0, flip)

crow(400, 440)
crow(1190, 440, True)
crow(1400, 470, True, size=.84)
crow(830, 66, size=.8)
crow(1180, 1000, True)

# tea is at four
picture.add('white', polygon((420, 960), (560, 960), (540, 1070), (440, 1070)), ribbon([(552, 990), (604, 1010), (546, 1044)], [20, 20, 20]))
picture.add('patch', rectangle(430, 990, 126, 30))
