import math

from draw import *

picture = Drawing('Comet With a Long Scarf', {
    'night': '#2B2B5E', 'blue': '#4A4F9A', 'gold': '#F7C24E', 'cream': '#FFF4E0', 'coral': '#E9695A', 'teal': '#4FB0A5'})

picture.add('blue', ribbon([(1130, 440), (700, 560), (300, 780), (-160, 1180)], [330, 560, 660, 700]))
picture.add('cream', star(250, 190, 64, 4, .5), star(560, 110, 44, 4, .5), star(1420, 1010, 70, 4, .5), star(860, 170, 46, 4, .5), star(1130, 1050, 44, 4, .5), star(110, 400, 40, 4, .5), star(1500, 640, 42, 4, .5))
picture.add('teal', ellipse(1290, 880, 84))
picture.add('cream', ellipse(1290, 880, 150, 26, -18))


def path(t):
    return 1060 - 1240 * t, 500 + 300 * t + 150 * math.sin(t * 8.2)


def piece(start, end, width=128):
    points = [path(start + (end - start) * i / 8) for i in range(9)]
    return ribbon(points, [width] * 9)


for i in range(13):
    picture.add(('coral', 'cream', 'teal', 'cream')[i % 4], piece(i / 13, (i + 1.05) / 13))
head = Drawing()
head.add('gold', soften(grow(star(0, 0, 340, 5, .62), 36), 50))
for s in (-1, 1):
    head.add('night', grow(ribbon([(s * 90 - 52, -50), (s * 90 - 28, -22), (s * 90, -12), (s * 90 + 28, -22), (s * 90 + 52, -50)], [4, 10, 14, 10, 4]), 8))
head.add('coral', ellipse(0, 62, 26, 20))
scarf = ribbon([(-300, 90), (-150, 176), (0, 200), (150, 176), (300, 90)], [110, 116, 118, 116, 110])
for i, x in enumerate(range(-320, 320, 80)):
    head.add(('coral', 'cream', 'teal', 'cream')[i % 4], scarf & rectangle(x, -100, 81, 500))
picture.place(head, 1130, 440, 1, -14)
