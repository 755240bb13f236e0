from draw import *

picture = Drawing('Round. Nearly.', {
    'wall': '#F3DFC0', 'jumper': '#2F5874', 'light jumper': '#47799A', 'apron': '#E9B65A', 'clay': '#C9704F', 'light clay': '#E39A74', 'dark clay': '#8E4538',
    'skin': '#F6C6A6', 'glaze': '#8CC3BF', 'white': '#FFFAEE', 'dark': '#3A2D3E'})

# what has turned out well stands on the shelves
for s in (-1, 1):
    for y in (330, 700):
        picture.add('light clay', rectangle(800 + s * 610 - 220, y, 440, 34))


def pot(colour, band, x, y, w, h, neck):
    body = blob((x - neck, y - h), (x + neck, y - h), (x + w, y - h * .45), (x + w * .6, y), (x - w * .6, y), (x - w, y - h * .45))
    picture.add(colour, body)
    picture.add(band, body & rectangle(x - 200, y - h * .6, 400, h * .26))


pot('glaze', 'white', 110, 340, 76, 210, 34)
pot('light clay', 'dark clay', 290, 340, 66, 140, 50)
pot('white', 'glaze', 1310, 340, 70, 150, 44)
pot('clay', 'white', 1490, 340, 76, 220, 30)
pot('white', 'clay', 66, 710, 78, 160, 54)
pot('glaze', 'white', 1540, 710, 78, 180, 50)
for colour, band, x in (('clay', 'glaze', 238), ('light clay', 'white', 1366)):      # two with lids
    picture.add('dark clay', rectangle(x - 38, 564, 76, 40, 12))
    pot(colour, band, x, 710, 50, 120, 42)

# the potter, head bent over the work
picture.add('jumper', blob((800, 270), (1010, 310), (1110, 470), (1090, 800), (1080, 1250), (520, 1250), (510, 800), (490, 470), (590, 310)))
picture.add('apron', blob((660, 440), (940, 440), (1010, 760), (1040, 1250), (560, 1250), (590, 760)))
for s in (-1, 1):
    picture.add('apron', ribbon([(800 + s * 120, 470), (800 + s * 110, 280)], [44, 40]))
picture.add('skin', rectangle(736, 230, 128, 130, 50))
picture.add('light clay', ellipse(800, 290, 62, 36))
picture.add('skin', ellipse(800, 190, 112, 136))
picture.add('dark', ellipse(800, 20, 66, 58))
picture.add('dark', blob((670, 200), (684, 90), (800, 36), (916, 90), (930, 200), (880, 150), (800, 124), (720, 150)))
for s in (-1, 1):
    picture.add('dark', ribbon([(800 + s * 74, 204), (800 + s * 50, 222), (800 + s * 26, 208)], [18, 20, 18]))
picture.add('light clay', ellipse(800, 244, 18, 20))
picture.add('clay', ribbon([(770, 284), (800, 294), (830, 284)], [16, 20, 16]))

# wheel and bowl
picture.add('jumper', rectangle(690, 1060, 220, 200))
picture.add('jumper', ellipse(800, 1030, 460, 96))
picture.add('light jumper', ellipse(800, 1000, 460, 92))
picture.add('dark clay', ellipse(800, 990, 250, 50))
bowl = blob((560, 640), (1040, 640), (1050, 760), (960, 940), (860, 1006), (740, 1006), (640, 940), (550, 760))
picture.add('clay', bowl)
picture.add('light clay', bowl & rectangle(400, 740, 800, 66), bowl & rectangle(400, 870, 800, 56))
picture.add('light clay', ellipse(800, 650, 252, 66))
picture.add('dark clay', ellipse(800, 654, 204, 42))

# sleeves down to the elbow, forearms in, hands around the bowl
for s in (-1, 1):
    def at(*points):
        return [(800 + s * x, y) for x, y in points]
    picture.add('skin', ribbon(at((410, 770), (340, 800), (262, 800)), [104, 88, 84]))
    for k in range(4):
        picture.add('light clay' if k % 2 else 'skin', ribbon(at((270, 764 + 30 * k), (206, 750 + 38 * k), (150, 756 + 38 * k)), [44, 42, 34]))
    picture.add('skin', soften(join(ellipse(800 + s * 272, 800, 66, 76), ribbon(at((268, 760), (262, 690), (232, 636)), [56, 46, 38])), 16))
    picture.add('light jumper', soften(join(ellipse(800 + s * 226, 400, 88), ribbon(at((226, 400), (340, 560), (410, 730), (350, 806)), [174, 168, 160, 130])), 20))
