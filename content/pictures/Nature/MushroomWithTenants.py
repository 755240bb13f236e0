from draw import *

picture = Drawing('Mushroom With Tenants', {
    'sky': '#D2ECC6', 'mist': '#B5DDB9', 'wood': '#8CC5A5', 'far grass': '#5DAA7C', 'grass': '#2F8560', 'dark grass': '#1C6250',
    'red': '#E8443E', 'dark red': '#B82D48', 'cream': '#FFFBF0', 'stem': '#FBE6C8', 'shade': '#E9C49E', 'gold': '#FFC83F', 'brown': '#8B5138', 'dark': '#3F2A44',
    'blue': '#3E8FC7', 'pink': '#F59BAE', 'orange': '#F58C3C', 'lime': '#B5DB56'}, 'Rare')


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


picture.add('mist', ground((-100, 420), (300, 340), (800, 420), (1300, 330), (1700, 420)))
for x, width in [(60, 90), (230, 60), (1330, 70), (1520, 110)]:
    picture.add('wood', polygon((x - width / 2, 1000), (x - width * .36, -10), (x + width * .36, -10), (x + width / 2, 1000)))
picture.add('far grass', ground((-100, 860), (300, 820), (800, 860), (1300, 810), (1700, 860)))
for x, length, angle in [(30, 420, -96), (110, 340, -78), (200, 260, -100), (1500, 330, -102), (1580, 430, -86), (1380, 200, -80)]:
    picture.add_leaf('grass', 'far grass', x, 1000, length, 66, angle)
picture.add('grass', ground((-100, 980), (300, 950), (800, 990), (1300, 940), (1700, 980)))

# the neighbour across the yard, and the centipede's socks
picture.add('stem', blob((1380, 800), (1480, 800), (1500, 1030), (1360, 1030)))
small = blob((1240, 800), (1280, 700), (1430, 640), (1570, 700), (1620, 800), (1430, 836))
picture.add('orange', small)
picture.add('cream', *(small & ellipse(x, y, rx, ry) for x, y, rx, ry in [(1340, 740, 34, 25), (1440, 690, 34, 22), (1520, 764, 38, 28), (1420, 800, 30, 20)]))
picture.add('dark', stroke([(990, 690), (1120, 740), (1260, 750)], 18))

# the house: chimney, stem, gills, cap
picture.add('brown', rectangle(1020, 40, 76, 190), rectangle(1004, 24, 108, 40, 8))
picture.add('cream', ellipse(1070, -6, 44, 30))
stem = blob((640, 560), (960, 560), (980, 760), (1020, 960), (1060, 1120), (800, 1150), (540, 1120), (580, 960), (620, 760))
picture.add('stem', stem)
picture.add('shade', stem & blob((930, 500), (1200, 600), (1200, 1200), (900, 1200), (960, 1000), (920, 760)))
gills = ellipse(800, 560, 500, 92)
picture.add('shade', gills)
for k in range(-4, 5, 2):
    picture.add('pink', gills & polygon((800 + k * 30 - 14, 420), (800 + k * 30 + 14, 420), (800 + k * 118 + 52, 700), (800 + k * 118 - 52, 700)))
cap = blob((236, 560), (260, 380), (400, 190), (620, 84), (830, 66), (1040, 100), (1230, 220), (1350, 400), (1368, 560), (1200, 575), (1000, 548), (800, 536), (600, 548), (400, 575))
picture.add('dark red', cap)
picture.add('red', cap & blob((180, 600), (200, 300), (500, 0), (900, 0), (1150, 130), (1240, 300), (1200, 460), (1010, 510), (800, 496), (590, 508), (400, 545)))
picture.add('cream', *(cap & ellipse(x, y, rx, ry, a) for x, y, rx, ry, a in [
    (330, 470, 48, 62, 20), (700, 170, 76, 40, -8), (706, 446, 46, 34, 0), (960, 200, 50, 34, 18), (1290, 470, 36, 56, -18), (420, 250, 44, 34, -40), (1180, 240, 44, 32, 40), (940, 460, 40, 28, 4)]))


def window(x, y, r, light='gold'):
    picture.add('cream', ellipse(x, y, r))
    picture.add(light, ellipse(x, y, r - 22))


window(540, 350, 104)
window(850, 315, 88, 'blue')
window(1110, 390, 98)
# first floor: a mouse
picture.add('brown', ellipse(498, 318, 34), ellipse(584, 318, 34))
picture.add('shade', blob((541, 306), (596, 346), (588, 404), (541, 430), (494, 404), (486, 346)))
picture.add('dark', ellipse(520, 358, 12, 16), ellipse(562, 358, 12, 16))
picture.add('dark red', ellipse(541, 392, 17, 14))
picture.add('cream', rectangle(444, 416, 194, 30, 10))
# second floor: a ladybird
picture.add('dark', ellipse(850, 300, 36, 30))
picture.add('red', ellipse(850, 366, 58, 56))
picture.add('cream', ellipse(836, 296, 12), ellipse(864, 296, 12))
picture.add('dark', ellipse(826, 346, 15), ellipse(876, 346, 15))
picture.add('cream', rectangle(764, 370, 172, 30, 10), rectangle(764, 386, 172, 14))
# third floor: somebody is always on the way out
for i, (x, y) in enumerate([(1110, 400), (1156, 440), (1206, 424), (1252, 384), (1300, 350)]):
    picture.add('lime' if i % 2 else 'grass', ellipse(x, y, 36))
picture.add('lime', ellipse(1338, 306, 46))
picture.add('dark', ellipse(1328, 300, 10, 14), ellipse(1360, 300, 10, 14), *(stroke([(x, 268), (x + d, 226)], 18) for x, d in ((1322, -12), (1356, 14))))

# front door, a window with a box, letter boxes
picture.add('brown', rectangle(700, 916, 184, 220) | ellipse(792, 918, 92))
picture.add('blue', rectangle(724, 920, 136, 220) | ellipse(792, 920, 68))
picture.add('gold', ellipse(792, 926, 34), ellipse(832, 1030, 16))
picture.add('brown', rectangle(836, 660, 112, 130, 50))
picture.add('gold', rectangle(856, 680, 72, 110, 34))
picture.add('brown', rectangle(820, 776, 146, 36, 8))
picture.add('orange', *(ellipse(x, 762, 22) for x in (846, 894, 942)))
picture.add('brown', rectangle(1116, 880, 24, 230))
for i, colour in enumerate(['gold', 'blue', 'pink', 'lime']):
    x, y = 1070 + 66 * (i % 2), 850 + 60 * (i // 2)
    picture.add(colour, rectangle(x - 4, y, 60, 52, 8))
    picture.add('dark', rectangle(x - 4, y, 60, 20, 6))

# the snail has the balcony
picture.add('blue', rectangle(600, 740, 88, 150) | ellipse(644, 742, 44))
picture.add('gold', rectangle(622, 758, 44, 64, 8))
picture.add('brown', polygon((590, 1000), (440, 890), (600, 890)))
snail = Drawing()
snail.add('orange', *(stroke([(-96, -20), (-126 + d, -92)], 18) | ellipse(-126 + d, -94, 18) for d in (0, 48)))
snail.add('orange', stroke([(120, 64), (20, 64), (-60, 54), (-92, -10)], 60))
snail.add('pink', ellipse(34, -18, 88))
snail.add('dark red', ellipse(28, -10, 64))
snail.add('pink', ellipse(34, -4, 42))
snail.add('dark red', ellipse(30, -2, 20))
snail.add('dark', ellipse(-100, -8, 12, 15))
picture.place(snail, 440, 762, 1.06)
picture.add('brown', rectangle(270, 876, 360, 34, 10), rectangle(266, 820, 352, 22, 8), *(rectangle(x, 830, 22, 60) for x in (274, 350, 430, 510, 590)))

for i, colour in enumerate(['blue', 'gold', 'pink', 'red', 'cream']):
    x, y = 1034 + i * 46, 716 + (0, 16, 28, 34, 36)[i]
    picture.add(colour, grow(polygon((x - 10, y), (x + 10, y), (x + 10, y + 50), (x + 26, y + 58), (x + 22, y + 70), (x - 10, y + 70)), 6))

picture.add('dark grass', ground((-100, 1110), (300, 1080), (800, 1130), (1300, 1080), (1700, 1110)))
for x, y, r in [(800, 1146, 90), (700, 1190, 70)]:
    picture.add('shade', ellipse(x, y, r, r * .3))
for x, y, colour in [(110, 1120, 'gold'), (300, 1150, 'pink'), (500, 1140, 'cream'), (1060, 1150, 'gold'), (1270, 1130, 'cream'), (1480, 1150, 'pink')]:
    picture.add(colour, *(petal(x, y, 46, 36, a, .64) for a in range(0, 360, 72)))
    picture.add('orange', ellipse(x, y, 17))
