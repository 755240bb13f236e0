from draw import *

picture = Drawing('Octopus Laying the Table', {
    'sea': '#12627A', 'light sea': '#1E8494', 'pale sea': '#4FB3AE', 'deep': '#0C3F5C', 'octopus': '#F5714E', 'dark octopus': '#C9414B', 'sucker': '#FFC29B', 'cream': '#FFF6E0', 'gold': '#FFC53D',
    'blue': '#3F6FCB', 'light blue': '#A9D0F2', 'cloth': '#FFD9DF', 'rose': '#EE7E98', 'ink': '#27204B', 'leaf': '#76C06A', 'wood': '#8A4A5C'})


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


picture.add('light sea', ellipse(800, 420, 760, 560))
picture.add('pale sea', ellipse(800, 400, 430, 400))
picture.add('deep', ground((-100, 800), (120, 720), (330, 800), (800, 840), (1280, 800), (1480, 710), (1700, 800)))

# jellyfish for lamps
for x, y, size in [(122, 118, .82), (1470, 108, .82)]:
    jelly = Drawing()
    jelly.add('light blue', *(ribbon([(k, 0), (k + 12, 60), (k - 10, 120), (k + 6, 180 - abs(k) * .6)], [24, 22, 20, 18]) for k in (-60, 0, 60)))
    jelly.add('gold', blob((-110, 14), (-96, -70), (0, -122), (96, -70), (110, 14), (56, 4), (0, 18), (-56, 4)))
    jelly.add('cream', ellipse(0, -44, 46, 34))
    picture.place(jelly, x, y, size)


def arm(points, side):
    shape = ribbon(points, [120, 96, 74, 52, 36])
    picture.add('dark octopus' if side else 'octopus', shape)
    line = smooth(points, closed=False)
    for share, radius in ((.42, 21), (.56, 20), (.7, 18)):
        x, y = line[int(share * len(line))]
        picture.add('sucker', ellipse(x, y, radius))


def cup(x, y, colour, spot):
    picture.add(colour, ellipse(x + 70, y - 4, 42) - ellipse(x + 80, y - 4, 18), blob((x - 66, y - 56), (x + 66, y - 56), (x + 50, y + 36), (x, y + 58), (x - 50, y + 36)))
    picture.add(spot, ellipse(x, y - 52, 66, 18), ellipse(x, y + 4, 19))


def plate(x, y, width, rim):
    picture.add(rim, ellipse(x, y, width, width * .3))
    picture.add('cream', ellipse(x, y - 4, width * .74, width * .19))


# upper arms: teapot, candle, plates, cutlery
arm([(700, 520), (540, 560), (400, 500), (350, 390), (380, 270)], 1)
arm([(900, 520), (1060, 560), (1200, 500), (1250, 390), (1230, 280)], 1)
arm([(690, 580), (520, 680), (330, 690), (190, 620), (130, 500)], 0)
arm([(910, 580), (1080, 680), (1260, 700), (1400, 690), (1470, 620)], 0)

pot = Drawing()
pot.add('blue', ribbon([(-70, 20), (-130, 0), (-150, -60)], [50, 34, 26]), ellipse(98, 0, 56) - ellipse(98, 0, 30))
pot.add('light blue', ellipse(0, 0, 104, 84))
pot.add('blue', ellipse(0, 0, 104, 84) & rectangle(-120, -14, 240, 36))
pot.add('gold', ellipse(0, -96, 24))
pot.add('blue', blob((-62, -62), (0, -92), (62, -62), (0, -48)))
pot.add('cream', *(ellipse(k, 4, 17) for k in (-58, 0, 58)))
picture.place(pot, 380, 210, 1, -16)
for k, colour in enumerate(['blue', 'cream', 'rose', 'cream', 'gold']):
    picture.add(colour, ellipse(130, 500 - k * 32, 120, 34))
picture.add('wood', rectangle(1170, 250, 130, 26, 13), rectangle(1216, 220, 38, 50))
picture.add('cream', rectangle(1211, 100, 48, 140, 8))
picture.add('gold', petal(1235, 104, 96, 52, -90, .35))
for x, angle in [(1430, -16), (1510, 12)]:
    tool = Drawing()
    tool.add('light blue', rectangle(-12, -60, 24, 170, 12))
    if angle < 0:
        tool.add('light blue', rectangle(-48, -130, 96, 66, 24), *(rectangle(k, -200, 22, 100, 10) for k in (-48, -11, 26)))
    else:
        tool.add('light blue', ellipse(0, -120, 44, 66))
    picture.place(tool, x, 530, 1, angle)

picture.add('octopus', ellipse(1474, 616, 34))

# head
head = blob((800, 60), (960, 100), (1050, 230), (1030, 380), (950, 500), (960, 640), (800, 690), (640, 640), (650, 500), (570, 380), (550, 230), (640, 100))
picture.add('octopus', head)
picture.add('dark octopus', *(ellipse(x, y, rx, ry, a) for x, y, rx, ry, a in [(690, 160, 40, 28, -30), (780, 116, 25, 19, 0), (910, 180, 34, 26, 30), (640, 240, 21, 24, 0)]))
for x in (706, 894):
    picture.add('cream', ellipse(x, 366, 70, 78))
    picture.add('ink', ellipse(x + 12, 392, 36, 42))
    picture.add('cream', ellipse(x + 26, 376, 12))
    picture.add('rose', ellipse(800 + (x - 800) * 1.5, 476, 36, 26))
picture.add('ink', stroke([(752, 474), (776, 496), (800, 502), (824, 496), (848, 474)], 20))

# the table
top = polygon((170, 850), (1430, 850), (1600, 1040), (0, 1040))
picture.add('cream', top)
for k in range(-5, 6, 2):
    picture.add('cloth', top & polygon((800 + k * 115 - 57, 850), (800 + k * 115 + 57, 850), (800 + k * 150 + 75, 1040), (800 + k * 150 - 75, 1040)))
for k in range(9):
    picture.add('rose' if k % 2 else 'cloth', rectangle(k * 178 - 1, 1040, 178, 60) | ellipse(k * 178 + 88, 1098, 89, 66))
picture.add('wood', rectangle(0, 1030, 1600, 26))
for x, y, width, rim in [(300, 950, 150, 'blue'), (800, 950, 160, 'gold'), (1300, 950, 150, 'blue')]:
    plate(x, y, width, rim)
picture.add('leaf', *(leaf(800, 950, 110, 46, a) for a in (-150, -90, -30)))
picture.add('rose', star(800, 920, 46))
arm([(740, 640), (690, 740), (590, 770), (520, 830), (500, 900)], 1)
arm([(860, 640), (910, 740), (1010, 770), (1080, 830), (1100, 900)], 1)
cup(530, 930, 'rose', 'cream')
cup(1070, 930, 'leaf', 'cream')
picture.add('octopus', blob((676, 620), (800, 600), (924, 620), (920, 690), (800, 740), (680, 690)))
picture.add('blue', polygon((800, 600), (690, 550), (690, 650)), polygon((800, 600), (910, 550), (910, 650)))
picture.add('gold', ellipse(800, 600, 32))
