from draw import *

picture = Drawing('Beekeeper, Dancing', {
    'sky': '#A9DDE3', 'glow': '#FFF3CB', 'sun': '#FFCE4F', 'far hill': '#C4D982', 'hill': '#8FC069', 'meadow': '#4F9A5D', 'dark meadow': '#2B6B57', 'white': '#FFFFFF', 'suit shade': '#E3DCCB',
    'amber': '#F39A2B', 'dark amber': '#B85F22', 'ink': '#3A2A3C', 'skin': '#F5B48C', 'pink': '#F0808A', 'wing': '#5FA9C9', 'red': '#DE4B45', 'violet': '#7B5BAF',
    'lilac': '#B59ADB'}, 'Rare')

picture.add('glow', ellipse(800, 470, 430))
picture.add('white', cloud(150, 300, 260), cloud(1440, 200, 280))
picture.add('far hill', ground((-100, 720), (300, 640), (800, 720), (1300, 620), (1700, 700)))
picture.add('hill', ground((-100, 800), (350, 830), (800, 780), (1250, 830), (1700, 770)))
picture.add('meadow', ground((-100, 1010), (400, 980), (800, 1010), (1250, 970), (1700, 1010)))


def hive(colour, other):
    """A skep of straw rings on its stool."""
    drawing = Drawing()
    drawing.add('dark amber', rectangle(-90, 0, 34, 90), rectangle(56, 0, 34, 90), rectangle(-150, -14, 300, 36, 12))
    for i, (width, colour_) in enumerate(zip((264, 276, 260, 220, 150), (colour, other) * 3)):
        drawing.add(colour_, rectangle(-width / 2, -66 - 54 * i, width, 56, 28))
    drawing.add('ink', ellipse(0, -44, 36) & rectangle(-50, -90, 100, 76))
    return drawing


picture.place(hive('amber', 'sun'), 250, 880, 1.05)
picture.place(hive('amber', 'sun'), 1390, 870, .92)

# the beekeeper
man = Drawing()
for x, y, angle in ((-84, 6, 10), (206, -40, -40)):
    man.add('dark amber', ellipse(x, y, 68, 36, angle))
suit = blob((0, -420), (92, -390), (130, -230), (176, -60), (20, -10), (-166, -30), (-130, -230), (-92, -390))
man.add('white', ribbon([(-70, -350), (-190, -380), (-250, -520)], [84, 72, 60]), ribbon([(70, -350), (190, -320), (290, -430)], [84, 72, 60]))
man.add('amber', ellipse(-258, -544, 44), ellipse(306, -450, 44))
man.add('white', suit)
man.add('suit shade', suit & polygon((20, -500), (400, -500), (400, 100), (60, 100)))
man.add('amber', suit & turn(rectangle(-300, -180, 600, 48), -3, 0, 0))
man.add('ink', blob((-150, -560), (0, -600), (150, -560), (140, -420), (0, -370), (-140, -420)))
man.add('skin', ellipse(0, -490, 116, 112))
man.add('ink', ellipse(-38, -500, 15, 21), ellipse(38, -500, 15, 21), ellipse(0, -448, 40, 34) & rectangle(-50, -448, 100, 50))
man.add('pink', ellipse(-74, -456, 21), ellipse(74, -456, 21))
man.add('sun', blob((-230, -560), (0, -600), (230, -560), (0, -524)), blob((-110, -570), (-90, -680), (0, -706), (90, -680), (110, -570)))
man.add('red', polygon((-112, -612), (112, -612), (116, -566), (-116, -566)))
picture.place(man, 800, 1040, 1.1, -6)

bee = Drawing()
for side in (-1, 1):
    bee.add('wing', petal(0, -14, 74, 54, -90 + side * 30, .62))
body = ellipse(0, 0, 58, 40)
bee.add('sun', body)
bee.add('ink', body & rectangle(-14, -60, 34, 120), ellipse(-58, 4, 25))
for x, y, scale, angle, flip in [(300, 130, 1.1, -14, False), (470, 260, .95, 16, False), (120, 480, 1, -10, False), (640, 110, 1, -16, False), (930, 140, 1.1, 12, True),
                                 (1180, 90, 1, -8, True), (1270, 330, 1.1, 18, True), (1500, 470, 1, -12, True), (410, 620, .9, 10, False), (1170, 690, .9, -14, True)]:
    picture.place(bee, x, y, scale, angle, flip)


def flower(kind):
    """Rises from (0, 0)."""
    drawing = Drawing()
    drawing.add('dark meadow', rectangle(-10, -120, 20, 220))
    drawing.add_leaf('dark meadow', 'hill', 0, -10, 96, 52, -30 if kind == 'violet' else -150, .5)
    if kind == 'violet':
        for i in range(4):
            drawing.add(('violet', 'lilac')[i % 2], ellipse(0, -90 - 34 * i, 40 - 6 * i, 26))
    elif kind == 'daisy':
        for i in range(8):
            drawing.add(('white', 'glow')[i % 2], petal(0, -140, 66, 46, 45 * i, .66))
        drawing.add('sun', ellipse(0, -140, 27))
    else:
        drawing.add('red', blob((-64, -180), (-20, -164), (20, -190), (64, -176), (50, -110), (0, -90), (-50, -110)))
        drawing.add('ink', ellipse(0, -130, 23))
    return drawing


for i, (x, y, scale) in enumerate([(60, 1180, 1.2), (170, 1240, 1.1), (290, 1190, 1.25), (400, 1250, 1.2), (510, 1200, .9), (1080, 1230, 1.1), (1190, 1190, 1.15), (1300, 1240, 1.2),
                                   (1420, 1180, 1.1), (1530, 1230, 1.25)]):
    picture.place(flower(['poppy', 'violet', 'daisy'][i % 3]), x, y, scale, (-6, 5, 0, 8)[i % 4])
