from draw import *

picture = Drawing('The Scarf That Came to Every Wedding', {
    'ground': '#241B38', 'cream': '#FFF4E0', 'blush': '#F8CDBB', 'coral': '#F08A72', 'red': '#D93F42', 'wine': '#96203A', 'gold': '#F0AE2E', 'butter': '#FBDD8A',
    'green': '#1E6B5C', 'mint': '#4FA58C', 'pale mint': '#A6D8C4', 'blue': '#3A62AE', 'sky': '#94BCE8', 'violet': '#8C5AA8', 'lilac': '#CDA9DC'}, 'Legendary')


def rose(*rings, heart='gold', size=26):
    flower = Drawing()
    for count, length, width, below, above, start in rings:
        for colour, first in ((below, 0), (above, 1)):
            flower.add(colour, *(petal(0, 0, length, width, start + 360 / count * i, .68) for i in range(first, count, 2)))
    flower.add(heart, ellipse(0, 0, size))
    return flower


def mirrored(x, y):
    """The same place in all four quarters: x, y, and how its angles turn."""
    places = {}
    for u, across in ((x, 1), (1600 - x, -1)):
        for v, down in ((y, 1), (1200 - y, -1)):
            places.setdefault((u, v), (across, down))
    return places.items()


def leaves(*places, colours=('green', 'mint')):
    for x, y, length, width, angle in places:
        for (u, v), (across, down) in mirrored(x, y):
            a = math.radians(angle)
            picture.add_leaf(*colours, u, v, length, width, math.degrees(math.atan2(down * math.sin(a), across * math.cos(a))))


def flowers(flower, *places):
    for x, y, size in places:
        for (u, v), (across, down) in mirrored(x, y):
            picture.place(flower, u, v, size, 9 * across * down)


# the hem
for k in range(20):
    for y in (0, 1200):
        picture.add(('red', 'gold')[k % 2], ellipse(40 + 80 * k, y, 39, 58))
for k in range(1, 14):
    for x in (0, 1600):
        picture.add(('gold', 'red')[k % 2], ellipse(x, 600 + (k - 7) * 80, 58, 39))

great = rose((14, 236, 112, 'wine', 'red', 0), (12, 182, 98, 'blush', 'coral', 12), (9, 126, 86, 'red', 'wine', 0), (6, 76, 66, 'cream', 'blush', 20), size=24)
corner = rose((12, 178, 96, 'red', 'coral', 0), (9, 128, 86, 'cream', 'blush', 15), (6, 76, 66, 'wine', 'red', 0), size=24)
blue = rose((10, 130, 80, 'blue', 'sky', 0), (7, 82, 66, 'cream', 'lilac', 14), size=25)
violet = rose((10, 124, 78, 'violet', 'lilac', 0), (6, 76, 64, 'butter', 'cream', 14), size=24)
daisy = rose((6, 66, 52, 'butter', 'cream', 30), size=22)
bluet = rose((6, 66, 52, 'sky', 'pale mint', 0), heart='red', size=22)

leaves((800, 600, 370, 130, -90), (800, 600, 370, 120, -56), (800, 600, 390, 120, -25), (800, 600, 400, 130, 0))
leaves((270, 250, 290, 104, 8), (270, 250, 300, 104, 42), (270, 250, 270, 104, 78), (270, 250, 250, 96, 112), (270, 250, 250, 96, -24))
leaves((800, 190, 250, 90, 165), (800, 190, 230, 84, 130), (180, 600, 230, 84, -60), (180, 600, 250, 90, -25), colours=('mint', 'pale mint'))
flowers(great, (800, 600, 1))
flowers(corner, (270, 250, 1))
flowers(blue, (800, 190, .98))
flowers(violet, (180, 600, .98))
flowers(daisy, (560, 130, 1), (462, 600, 1), (110, 420, .9))
flowers(bluet, (570, 320, 1), (400, 480, .9))
