from shapely.geometry import LineString

from draw import *

picture = Drawing('July Behind Shutters', {
    'wall': '#3E5C78', 'shade': '#2E4560', 'shutter': '#5F8A8E', 'hot': '#F7B84B', 'sheet': '#A9BFD0', 'cat': '#D9703F', 'rose': '#C4566A', 'cream': '#FFF8E6'})

picture.add('shade', rectangle(-20, 880, 1640, 400))
# two wings, and the day between the slats
for left in (250, 660):
    picture.add('shade', rectangle(left - 24, 60, 424, 690, 12))
    picture.add('shutter', rectangle(left, 84, 376, 642, 8))
    for i in range(8):
        picture.add('cream' if i % 3 else 'hot', polygon((left + 40, 128 + 72 * i), (left + 336, 128 + 72 * i), (left + 336, 166 + 72 * i), (left + 40, 166 + 72 * i)))
picture.add('cream', rectangle(196, 744, 900, 50, 12))

# stripes over floor and bed
for i in range(4):
    y = 910 + 84 * i
    picture.add('hot' if i % 2 else 'cream', polygon((140 - 70 * i, y), (860 - 40 * i, y), (840 - 44 * i, y + 40), (104 - 74 * i, y + 40)))
bed = blob((900, 1300), (880, 960), (960, 860), (1200, 830), (1500, 800), (1700, 800), (1700, 1300))
picture.add('sheet', bed)
for i in range(4):
    y = 880 + 96 * i
    picture.add('cream', bed & polygon((860, y + 50), (1700, y - 30), (1700, y + 18), (860, y + 98)))
picture.add('rose', blob((1290, 860), (1300, 720), (1440, 660), (1640, 680), (1700, 860), (1500, 900)))

cat = Drawing()
cat.add('cat', ribbon([(190, 50), (300, 76), (350, 10), (330, -40)], [54, 50, 42, 38]) | ellipse(330, -40, 19))
cat.add('cat', blob((-230, 60), (-150, -40), (30, -80), (190, -40), (240, 60), (100, 96), (-120, 96)))
cat.add('cream', ribbon([(-40, -90), (-10, 110)], [46, 46]) & blob((-230, 60), (-150, -40), (30, -80), (190, -40), (240, 60), (100, 96), (-120, 96)),
        ribbon([(100, -90), (130, 110)], [46, 46]) & blob((-230, 60), (-150, -40), (30, -80), (190, -40), (240, 60), (100, 96), (-120, 96)))
cat.add('cat', *(grow(polygon((-220 + s * 26, -30), (-220 + s * 84, -104), (-220 + s * 92, 0)), 10) for s in (-1, 1)))
cat.add('cat', ellipse(-220, 30, 106, 84))
for s in (-1, 1):
    cat.add('shade', LineString([(-220 + s * 46 - 20, 16), (-220 + s * 46 - 10, 16 + 9), (-220 + s * 46, 16 + 12), (-220 + s * 46 + 10, 16 + 9), (-220 + s * 46 + 20, 16)]).buffer(9))
cat.add('cream', ellipse(-220, 70, 40, 28))
picture.place(cat, 1170, 860, 1, -3)

# lemonade on the sill
picture.add('rose', polygon((500, 640), (574, 440), (600, 450), (530, 650)))
picture.add('sheet', polygon((400, 530), (590, 530), (566, 750), (424, 750)))
picture.add('hot', polygon((430, 600), (560, 600), (546, 722), (444, 722)))
picture.add('hot', ellipse(404, 540, 56))
picture.add('cream', ellipse(404, 540, 34))
picture.add('shade', rectangle(779, 500, 26, 160), leaf(792, 640, 110, 54, -30), leaf(792, 640, 110, 54, -150))
picture.add('rose', join(*(petal(792, 480, 100, 68, 60 * k - 90, .64) for k in range(6))))
picture.add('cream', ellipse(792, 480, 30))
picture.add('cat', polygon((724, 640), (860, 640), (838, 746), (746, 746)))
