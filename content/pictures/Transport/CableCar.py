from shapely.geometry import LineString

from draw import *

picture = Drawing('Cable Car, Above Everything', {
    'sky': '#F7D9C0', 'white': '#FFFAF4', 'far': '#B9A9CE', 'red': '#D4493F', 'dark': '#3A2F5C'})

left = polygon((-50, 1150), (-50, 560), (170, 360), (330, 520), (520, 300), (760, 640), (940, 800), (940, 1150))
right = polygon((900, 1150), (900, 830), (1290, 420), (1450, 590), (1650, 440), (1650, 1150))
picture.add('far', left, right)
for side, x, y in ((left, 170, 360), (left, 520, 300), (right, 1290, 420)):
    picture.add('white', side & polygon((x - 200, y - 50), (x + 200, y - 50), (x + 110, y + 110), (x + 50, y + 80), (x, y + 150), (x - 50, y + 90), (x - 130, y + 130)))
picture.add('dark', LineString([(-50, 330), (1650, 60)]).buffer(12))

car = Drawing()
car.add('dark', polygon((-24, -360), (24, -360), (24, -180), (-24, -180)), rectangle(-110, -396, 220, 50, 24))
car.add('red', rectangle(-330, -200, 660, 480, 90))
car.add('white', rectangle(-330, 120, 660, 50))
for x in (-270, -84, 102):
    car.add('sky' if x == -84 else 'white', rectangle(x, -120, 168, 190, 26))
car.add('dark', rectangle(-250, -226, 500, 46, 20))
# somebody small, with a large nose for the view
car.add('far', rectangle(-50, -34, 100, 104, 44) & rectangle(-84, -120, 168, 190, 26))
car.add('dark', ellipse(0, -46, 46, 42))
car.add('red', rectangle(-50, -98, 100, 46, 22))
picture.place(car, 800, 580, 1, 0)

picture.add('white', cloud(230, 838, 460), cloud(1380, 884, 540), cloud(440, 120, 280), ellipse(150, 140, 72))
picture.add('white', ground((-80, 1060), (300, 1010), (700, 1080), (1100, 1030), (1680, 1070)))
picture.add('far', ground((-80, 1160), (300, 1130), (800, 1170), (1300, 1120), (1680, 1160)))

# the one before, nearly there
picture.add('dark', rectangle(1372, 104, 16, 70), rectangle(1290, 160, 180, 22, 8))
picture.add('red', rectangle(1280, 178, 200, 140, 30))
picture.add('white', rectangle(1304, 204, 68, 60, 10), rectangle(1388, 204, 68, 60, 10))
for x, y, size in ((130, 1110, 250), (330, 1130, 180), (1270, 1130, 190), (1460, 1110, 270)):
    for k in (2, 1, 0):
        top = y - size + k * size * .27
        picture.add('dark', polygon((x, top), (x + size * (.2 + .07 * k), top + size * .46), (x - size * (.2 + .07 * k), top + size * .46)))
