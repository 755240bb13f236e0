from draw import *

picture = Drawing('Balcony Neighbours', {
    'wall': '#F4A97C', 'light wall': '#CFA3BE', 'cream': '#FFF3DC', 'shade': '#E08466', 'shutter': '#2F8F8B', 'dark shutter': '#1F6470', 'room': '#3B2F56',
    'iron': '#4C3B63', 'leaf': '#6DAF5A', 'dark leaf': '#35784F', 'red': '#DD4A4F', 'pink': '#F58CA0', 'yellow': '#FFCB4A', 'skin': '#FBD3B8',
    'brown': '#8C5238', 'blue': '#4F7FC4', 'white hair': '#E9E2EE'})


def window(x, y, width=250, height=400):
    """An open door to a balcony; (x, y) is the middle of its threshold."""
    picture.add('cream', rectangle(x - width / 2 - 30, y - height - 30, width + 60, height + 40, 10), rectangle(x - width / 2 - 150, y - height - 56, width + 300, 36, 12))
    picture.add('room', rectangle(x - width / 2, y - height, width, height))
    for side in (-1, 1):
        left = x + side * (width / 2 + 66) - 66
        picture.add('shutter', rectangle(left, y - height - 10, 132, height + 10, 8))
        for i in range(3):
            picture.add('dark shutter', rectangle(left + 26, y - height + 24 + i * 128, 80, 94, 8))


def floor(x, y, width):
    picture.add('cream', rectangle(x - width / 2 - 36, y, width + 72, 50, 8))
    for side in (-1, 1):
        picture.add('shade', polygon((x + side * width * .42, y + 50), (x + side * (width * .42 - 90), y + 50), (x + side * (width * .42 - 6), y + 150)))


def box_of_flowers(x, y, width, colours):
    """Hangs on the rail."""
    count = round(width / 66)
    for i in range(count):
        middle = x - width / 2 + width * (i + .5) / count
        picture.add('leaf' if i % 2 else 'dark leaf', leaf(middle, y + 14, 96, 64, -90 + (i - count / 2) * 9, .5))
    for i in range(count):
        middle = x - width / 2 + width * (i + .5) / count
        picture.add(colours[i % len(colours)], ellipse(middle + (i - count / 2) * 10, y - 62 - 16 * (i % 2), 30))
    picture.add('brown', polygon((x - width / 2 - 10, y), (x + width / 2 + 10, y), (x + width / 2 - 8, y + 70), (x - width / 2 + 8, y + 70)))


def neighbour(dress, band):
    """(0, 0) is the neck."""
    drawing = Drawing()
    body = blob((0, -20), (70, 10), (104, 130), (120, 220), (-120, 220), (-104, 130), (-70, 10))
    drawing.add(dress, body)
    drawing.add(band, body & rectangle(-200, 110, 400, 44))
    return drawing


def add_face(drawing):
    drawing.add('skin', ellipse(0, -70, 78))
    drawing.add('room', ellipse(-28, -66, 11, 16), ellipse(28, -66, 11, 16))
    drawing.add('pink', ellipse(-50, -36, 15), ellipse(50, -36, 15))


picture.add('light wall', rectangle(0, 580, WIDTH, 640))
picture.add('cream', rectangle(0, 556, WIDTH, 44))
picture.add('shade', *(rectangle(x, y, 92, 40, 8) for x, y in [(40, 60), (180, 120), (560, 50), (60, 480), (1490, 90), (940, 1130), (940, 790), (60, 680)]))

# washing
picture.add('cream', ribbon([(-40, 210), (300, 262), (700, 200)], [20, 20, 20]))
picture.add('iron', ellipse(706, 198, 26))
picture.add('blue', polygon((70, 236), (220, 254), (216, 430), (74, 424)) | polygon((70, 236), (110, 240), (60, 330), (14, 306)) | polygon((190, 250), (222, 254), (270, 330), (226, 350)))
picture.add('cream', rectangle(100, 300, 96, 36), rectangle(96, 372, 100, 30))
picture.add('pink', polygon((300, 256), (430, 258), (424, 320), (470, 470), (262, 470), (308, 320)))
picture.add('yellow', polygon((500, 256), (556, 252), (562, 350), (620, 380), (600, 420), (506, 396)))
picture.add('red', polygon((500, 256), (556, 252), (558, 290), (502, 294)))

window(1130, 506, 260, 400)
window(460, 1106, 260, 400)

her = neighbour('red', 'yellow')
her.add('white hair', ellipse(0, -98, 94), ellipse(-10, -184, 44))
add_face(her)
her.add('white hair', blob((-84, -80), (-60, -150), (0, -164), (60, -150), (84, -80), (40, -112), (0, -120), (-40, -112)))
picture.place(her, 1010, 290, 1, -8)
him = neighbour('blue', 'cream')
add_face(him)
him.add('brown', ribbon([(-44, -18), (0, -34), (44, -18)], [18, 34, 18]))
him.add('yellow', ellipse(0, -146, 72, 44) | rectangle(-112, -134, 224, 28, 14))
picture.place(him, 600, 880, 1, 10)

# her rail is of iron, his a painted wall
for x in (890, 1010, 1130, 1250, 1396):
    picture.add('iron', rectangle(x, 350, 26, 170))
picture.add('iron', rectangle(820, 330, 624, 36, 18))
floor(1130, 510, 590)
picture.add('shade', rectangle(150, 940, 620, 180))
for i in range(5):
    picture.add('light wall', turn(rectangle(204 + i * 124 - 36, 1034 - 36, 72, 72), 45, 204 + i * 124, 1034))
picture.add('cream', rectangle(126, 920, 668, 44, 12))
floor(460, 1110, 620)
box_of_flowers(1250, 350, 300, ['pink', 'yellow', 'pink', 'cream'])
box_of_flowers(310, 950, 280, ['red', 'cream', 'red'])

# the basket
picture.add('iron', rectangle(816, 350, 20, 300))
picture.add('red', ribbon([(950, 330), (890, 372), (830, 352)], [54, 46, 40]), ellipse(946, 332, 27))
picture.add('skin', ellipse(826, 346, 32))
picture.add('brown', ribbon([(750, 760), (750, 660), (824, 620), (898, 660), (898, 760)], [22, 22, 22, 22, 22]))
picture.add('dark leaf', *(leaf(x, 760, 110, 46, a) for x, a in ((790, -110), (826, -90), (866, -70))))
picture.add('pink', ellipse(780, 740, 32), ellipse(868, 738, 34))
picture.add('yellow', ellipse(824, 744, 34))
picture.add('brown', polygon((728, 752), (920, 752), (894, 850), (754, 850)))
picture.add('cream', rectangle(742, 784, 164, 26))
picture.add('blue', ribbon([(664, 930), (730, 926), (782, 874)], [56, 50, 42]), ellipse(668, 930, 28))
picture.add('skin', ellipse(786, 862, 33))

# somebody else is waiting for the basket
picture.add('cream', ellipse(1230, 830, 170) | rectangle(1060, 830, 340, 270))
picture.add('yellow', ellipse(1230, 830, 132) | rectangle(1098, 830, 264, 260))
cat = blob((1230, 860), (1290, 920), (1316, 1080), (1150, 1080), (1170, 920)) | ellipse(1216, 850, 64, 56) | grow(polygon((1160, 840), (1158, 772), (1210, 812)), 6) | grow(polygon((1272, 840), (1276, 772), (1224, 812)), 6)
picture.add('iron', cat)
picture.add('yellow', ellipse(1192, 846, 17, 20), ellipse(1238, 846, 17, 20))
picture.add('pink', ellipse(1214, 878, 13, 10))
picture.add('cream', rectangle(1040, 1070, 380, 46, 10))
picture.add('iron', ribbon([(1280, 1050), (1330, 1056), (1352, 1100), (1346, 1160)], [30, 38, 36, 32]), ellipse(1346, 1160, 16))

# bougainvillea climbs up the corner
picture.add('brown', ribbon([(1560, 1240), (1530, 1000), (1566, 760), (1520, 520), (1560, 330)], [34, 30, 28, 24, 18]))
for i, (x, y, angle) in enumerate([(1540, 1090, 200), (1536, 960, -20), (1556, 830, 190), (1552, 690, -10), (1530, 570, 200), (1540, 450, -30), (1556, 340, -110)]):
    picture.add('leaf' if i % 2 else 'dark leaf', leaf(x, y, 130, 70, angle, .5))
for i, (x, y) in enumerate([(1500, 1010), (1580, 1150), (1490, 760), (1584, 880), (1580, 620), (1478, 470), (1530, 260)]):
    for k in range(3):
        picture.add(('pink', 'red', 'pink')[k], petal(x, y, 62, 64, 120 * k + 40 * i, .6))
    picture.add('cream', ellipse(x, y, 20))
