from draw import *

picture = Drawing('Mushroom With Tenants', {
    'sky': '#E0F3D2', 'mist': '#ABD8BA', 'wood': '#7DBB9D', 'far grass': '#55A477', 'grass': '#2F8560', 'dark grass': '#1C6250',
    'red': '#E8443E', 'dark red': '#B82D48', 'cream': '#FFFBF0', 'stem': '#FBE6C8', 'shade': '#E9C49E', 'gold': '#FFC83F', 'brown': '#8B5138', 'dark': '#3F2A44',
    'blue': '#3E8FC7', 'pink': '#F59BAE', 'orange': '#F58C3C', 'lime': '#B5DB56'})


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


picture.add('mist', ground((-100, 420), (300, 340), (800, 420), (1300, 330), (1700, 420)))
for x, width in [(60, 150), (1560, 200)]:
    picture.add('wood', polygon((x - width / 2, 1000), (x - width * .36, -10), (x + width * .36, -10), (x + width / 2, 1000)))
picture.add('far grass', ground((-100, 860), (300, 820), (800, 860), (1300, 810), (1700, 860)))
picture.add('grass', ground((-100, 980), (300, 950), (800, 990), (1300, 940), (1700, 980)))

# the neighbour across the yard, and the centipede's socks
picture.add('stem', blob((1370, 800), (1490, 800), (1510, 1030), (1350, 1030)))
small = blob((1240, 800), (1280, 690), (1430, 620), (1570, 690), (1620, 800), (1430, 836))
picture.add('orange', small)
picture.add('cream', *(small & ellipse(x, y, rx, ry) for x, y, rx, ry in [(1350, 742, 40, 30), (1450, 680, 42, 27), (1520, 764, 44, 32)]))
picture.add('dark', stroke([(960, 680), (1110, 716), (1270, 716)], 20))

# the house: chimney, stem, gills, cap
picture.add('brown', rectangle(1030, 50, 90, 190), rectangle(1008, 24, 134, 50, 10))
stem = blob((640, 560), (960, 560), (980, 760), (1020, 960), (1060, 1120), (800, 1150), (540, 1120), (580, 960), (620, 760))
picture.add('stem', stem)
picture.add('shade', stem & blob((930, 500), (1200, 600), (1200, 1200), (900, 1200), (960, 1000), (920, 760)))
gills = ellipse(800, 560, 500, 94)
picture.add('shade', gills)
for k in (-2, 0, 2):
    picture.add('pink', gills & polygon((800 + k * 120 - 50, 500), (800 + k * 120 + 50, 500), (800 + k * 150 + 74, 700), (800 + k * 150 - 74, 700)))
cap = blob((236, 560), (260, 380), (400, 190), (620, 84), (830, 66), (1040, 100), (1230, 220), (1350, 400), (1368, 560), (1200, 575), (1000, 548), (800, 536), (600, 548), (400, 575))
picture.add('dark red', cap)
picture.add('red', cap & blob((180, 600), (200, 300), (500, 0), (900, 0), (1150, 130), (1240, 300), (1200, 460), (1010, 510), (800, 496), (590, 508), (400, 545)))
picture.add('cream', *(cap & ellipse(x, y, rx, ry, a) for x, y, rx, ry, a in [
    (302, 480, 35, 48, 14), (610, 160, 78, 42, -14), (642, 462, 38, 30, 0), (960, 158, 60, 38, 16), (944, 446, 42, 32, 0)]))


def window(x, y, r, light='gold'):
    picture.add('cream', ellipse(x, y, r))
    picture.add(light, ellipse(x, y, r - 24))


def sill(x, y, width):
    picture.add('cream', rectangle(x - width / 2, y, width, 42, 12))


# first floor: a mouse
window(480, 330, 122)
picture.add('brown', ellipse(428, 284, 42), ellipse(532, 284, 42))
picture.add('shade', blob((480, 270), (552, 326), (540, 400), (480, 440), (420, 400), (408, 326)))
picture.add('dark', ellipse(450, 334, 18, 22), ellipse(510, 334, 18, 22))
picture.add('dark red', ellipse(480, 378, 24, 19))
sill(480, 410, 216)
# second floor: a ladybird
window(798, 290, 122, 'blue')
picture.add('dark', ellipse(798, 264, 56, 48))
picture.add('red', ellipse(798, 356, 84, 80))
picture.add('cream', ellipse(774, 252, 18), ellipse(822, 252, 18))
picture.add('dark', ellipse(760, 334, 22), ellipse(836, 334, 22))
sill(798, 370, 216)
# third floor: somebody is always on the way out
window(1110, 350, 112)
picture.add('grass', ellipse(1100, 420, 50) & ellipse(1110, 350, 88))
for x, y, colour in [(1168, 400, 'lime'), (1238, 400, 'grass'), (1300, 352, 'lime')]:
    picture.add(colour, ellipse(x, y, 46))
picture.add('dark', *(stroke([(x, 230), (x + d, 160)], 24) for x, d in ((1330, -16), (1386, 20))))
picture.add('lime', ellipse(1358, 274, 70))
picture.add('dark', ellipse(1336, 264, 17, 22), ellipse(1388, 264, 17, 22))

# front door, the landing's window, letter boxes
picture.add('brown', rectangle(696, 950, 192, 200) | ellipse(792, 950, 96))
picture.add('blue', rectangle(726, 950, 132, 200) | ellipse(792, 950, 66))
picture.add('gold', ellipse(792, 954, 38), ellipse(826, 1050, 18))
picture.add('brown', ellipse(792, 752, 72))
picture.add('gold', ellipse(792, 752, 46))
picture.add('brown', rectangle(1170, 930, 48, 190))
for x, colour in ((1090, 'gold'), (1200, 'pink')):
    picture.add(colour, rectangle(x, 880, 98, 100, 10))
    picture.add('dark', rectangle(x - 4, 872, 106, 40, 10))

# the snail has the balcony
picture.add('brown', polygon((610, 1010), (450, 880), (620, 880)))
snail = Drawing()
snail.add('orange', *(stroke([(-96, -20), (-132 + d, -92)], 22) | ellipse(-132 + d, -94, 21) for d in (0, 60)))
snail.add('orange', stroke([(120, 64), (20, 64), (-60, 54), (-92, -10)], 66))
snail.add('pink', ellipse(34, -18, 92))
snail.add('dark red', ellipse(32, -14, 57))
snail.add('pink', ellipse(32, -12, 26))
snail.add('dark', ellipse(-98, -8, 17, 19))
picture.place(snail, 424, 768)
picture.add('brown', rectangle(250, 850, 380, 44, 12))

for x, y, colour in [(1030, 704, 'blue'), (1120, 720, 'pink'), (1208, 722, 'red')]:
    picture.add(colour, grow(polygon((x - 18, y), (x + 18, y), (x + 18, y + 66), (x + 30, y + 74), (x + 28, y + 98), (x - 18, y + 98)), 9))

picture.add('dark grass', ground((-100, 1110), (300, 1080), (800, 1130), (1300, 1080), (1700, 1110)))
picture.add('shade', ellipse(792, 1144, 120, 32))
for x, y, colour in [(130, 1090, 'gold'), (370, 1104, 'pink'), (1316, 1100, 'cream'), (1500, 1090, 'gold')]:
    picture.add(colour, *(petal(x, y, 70, 58, a, .64) for a in range(-90, 270, 72)))
    picture.add('orange', ellipse(x, y, 24))
