from shapely.geometry import LineString

from draw import *

picture = Drawing('Red Bicycle, Blue Sea', {
    'sky': '#CFE6F0', 'white': '#F7FAFA', 'far sea': '#4F93C4', 'sea': '#1F5F99', 'quay': '#F3E6C9', 'stone': '#E3C998', 'navy': '#16324F',
    'red': '#D8503F', 'straw': '#C9A46B', 'yellow': '#F2B632'})


def bar(width, *points):
    return LineString(points).buffer(width / 2)


picture.add('white', cloud(650, 170, 380), cloud(1330, 300, 300))
picture.add('far sea', rectangle(-50, 430, 1700, 500))
picture.add('sea', ground((-80, 570), (300, 600), (800, 560), (1250, 605), (1680, 570)))
picture.add('white', polygon((236, 230), (236, 430), (110, 430)), polygon((260, 280), (260, 430), (350, 430)))
picture.add('red', polygon((100, 448), (370, 448), (330, 500), (140, 500)))
picture.add('far sea', *(rectangle(x, y, w, 26, 13) for x, y, w in ((60, 690, 260), (1330, 660, 220), (1180, 730, 200), (620, 660, 150))))
picture.add('quay', rectangle(-50, 880, 1700, 400))
for row, y in enumerate((960, 1080)):
    for k in range(-1, 5):
        picture.add('stone' if (k + row) % 2 else 'straw', rectangle(400 * k + 200 * row, y, 400, 121))

back, front, pedals, seat, head = (470, 790), (1150, 790), (770, 800), (690, 500), (1040, 480)
for x, y in (back, front):
    picture.add('navy', ellipse(x, y, 226) - ellipse(x, y, 190))
    picture.add('white', ellipse(x, y, 191) - ellipse(x, y, 166))
picture.add('red', join(bar(30, back, pedals, seat, back), bar(30, seat, head, (1056, 560), pedals), bar(30, head, front), bar(28, (684, 500), (664, 420)), bar(28, head, (1024, 380))))
picture.add('navy', soften(ellipse(*back, 34), 0), ellipse(*front, 34))
picture.add('yellow', ellipse(*pedals, 56))
picture.add('navy', bar(28, pedals, (830, 896)) | rectangle(780, 884, 112, 30, 12))
picture.add('navy', blob((570, 400), (620, 372), (700, 388), (780, 396), (772, 424), (690, 440), (600, 446)))
picture.add('navy', bar(30, (1024, 384), (1000, 350), (900, 356)))
# a gull or two, and the lemons that wanted to see the sea
for x, y in ((930, 130), (1090, 230)):
    picture.add('white', soften(join(leaf(x, y, 120, 42, -28), leaf(x, y, 120, 42, -152), ellipse(x, y, 18)), 6))
picture.add('yellow', ellipse(1440, 906, 50, 40, -14), ellipse(1540, 934, 48, 40, 18))
# a basket of lemons
for x, y in ((1110, 390), (1250, 388), (1180, 360)):
    picture.add('yellow', ellipse(x, y, 56, 46, 20))
basket = polygon((1050, 400), (1310, 400), (1280, 590), (1080, 590))
picture.add('straw', basket)
picture.add('quay', *(basket & rectangle(x, 440, 42, 200) for x in (1096, 1160, 1224)))
picture.add('stone', rectangle(1036, 390, 288, 44, 20))
