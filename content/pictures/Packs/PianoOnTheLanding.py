from draw import *

picture = Drawing('A Piano on the Landing', {
    'wall': '#F2C48D', 'stripe': '#E3A264', 'panel': '#2E8C8A', 'dark panel': '#236F74', 'cream': '#FFF1D8', 'tread': '#F8D49A', 'riser': '#C27A5A', 'carpet': '#C93A41', 'border': '#F5B335', 'piano': '#6B2F45', 'dark piano': '#4A2138', 'night': '#241830',
    'leaf': '#3F8F63', 'light leaf': '#86BD6A', 'skin': '#A8624A', 'blue': '#3D5C99'}, 'Rare')

for x in range(0, 1600, 160):
    picture.add('stripe', rectangle(x, -10, 80, 900))


def carpet(top, foot, half, pattern=True):
    """A length of it, with a rod at its lower edge."""
    picture.add('carpet', rectangle(800 - half - 34, top, 2 * half + 68, foot - top))
    middle, high = (top + foot - 32) / 2, (foot - top - 32) / 2 - 6
    if pattern:
        picture.add('dark piano', polygon((800 - half, middle), (800, middle - high), (800 + half, middle), (800, middle + high)))
    if pattern and high > 50:
        picture.add('border', polygon((800 - half * .5, middle), (800, middle - high * .5), (800 + half * .5, middle), (800, middle + high * .5)))
    picture.add('border', rectangle(800 - half - 60, foot - 32, 2 * half + 120, 32, 14))


# stairs behind, then stairs in front
def flight(top, foot, count, wide_top, wide_foot, runner):
    for k in range(count):
        y0, y1 = (top + (foot - top) * (k + d) / count for d in (0, 1))
        w0, w1 = (wide_top + (wide_foot - wide_top) * (k + d) / count for d in (0, 1))
        edge = y0 + (y1 - y0) * .42
        picture.add('tread', polygon((800 - w0, y0), (800 + w0, y0), (800 + w1, edge), (800 - w1, edge)))
        picture.add('riser', rectangle(800 - w1, edge, 2 * w1, y1 - edge))
        carpet(y0, y1, runner, top > 400)


picture.add('dark panel', rectangle(330, -10, 940, 500))
flight(-60, 430, 5, 430, 430, 92)
for x in (40, 200):
    for y in (60, 440):
        for spot in (x, 1600 - x):
            picture.add('riser', polygon((spot, y - 34), (spot + 26, y), (spot, y + 34), (spot - 26, y)))
# the movers, then and now
for x, hair in ((160, 'night'), (1440, 'cream')):
    picture.add('piano', rectangle(x - 112, 120, 224, 250, 8))
    picture.add('light leaf' if x < 800 else 'panel', rectangle(x - 84, 148, 168, 194))
    picture.add('dark piano', rectangle(x - 54, 262, 108, 80, 6))
    for s in (-1, 1):
        picture.add('skin', ellipse(x + s * 46, 222, 27, 31))
        picture.add(hair, blob((x + s * 46 - 32, 216), (x + s * 46 - 22, 184), (x + s * 46 + 22, 184), (x + s * 46 + 32, 216), (x + s * 46, 206)))
picture.add('panel', rectangle(-10, 520, 1700, 330))
for x in (70, 1310):
    picture.add('dark panel', rectangle(x, 570, 220, 200, 8))
picture.add('tread', rectangle(-10, 800, 1700, 60))
flight(858, 1210, 3, 700, 820, 112)
for s in (-1, 1):       # newels
    picture.add('dark piano', rectangle(800 + s * 752 - 60, 760, 120, 500, 10))
    picture.add('border', ellipse(800 + s * 740, 726, 60))

# the piano
L, R = 360, 1240
picture.add('dark piano', rectangle(L + 20, 560, R - L - 40, 270))
picture.add('piano', rectangle(L, 300, R - L, 250, 12))
picture.add('dark piano', rectangle(L - 24, 276, R - L + 48, 44, 12))
for x in (L + 40, R - 280):
    picture.add('dark piano', rectangle(x, 350, 240, 130, 10))
picture.add('piano', rectangle(L - 34, 620, R - L + 68, 44, 10))
for k in range(12):
    picture.add('cream' if k % 2 else 'tread', rectangle(L + (R - L) / 12 * k, 540, (R - L) / 12, 84))
for k in (0, 1, 3, 7, 8, 10):
    picture.add('night', rectangle(L + (R - L) / 12 * (k + 1) - 18, 540, 36, 50, 5))
for x in (L - 10, R - 50):
    picture.add('piano', rectangle(x, 660, 60, 180, 8))

# the carpet has never gone round it
for y0, y1, runner in ((276, 320, 96), (320, 540, 98), (540, 664, 102), (664, 860, 106)):
    carpet(y0, y1, runner)

# and somebody has just gone over it
for s, y in ((-1, 190), (1, 84)):
    x = 800 + s * 62
    picture.add('blue', rectangle(x - 46, -60, 92, y + 10, 8))
    picture.add('cream', rectangle(x - 40, y - 60, 80, 40))
    picture.add('night', rectangle(x - 54, y - 30, 108, 88, 34))
    picture.add('light leaf', rectangle(x - 54, y + 44, 108, 30, 8))

# post for the third floor has got this far
for x, angle in ((586, -10), (612, 8)):
    picture.add('cream' if angle < 0 else 'tread', turn(rectangle(x - 52, 200, 104, 80, 4), angle, x, 240))
    picture.add('carpet', turn(rectangle(x + 6, 210, 36, 36), angle, x, 240))

# what has settled there since
pot = Drawing()
for length, angle in ((200, -90), (190, -126), (190, -54), (150, -160), (150, -20)):
    pot.add_leaf('light leaf', 'leaf', 0, -90, length, 72, angle)
pot.add('carpet', polygon((-70, -110), (70, -110), (50, 0), (-50, 0)))
pot.add('border', rectangle(-80, -124, 160, 36, 8))
picture.place(pot, 480, 278, 1)
cat = Drawing()
cat.add('border', ribbon([(90, -40), (170, -60), (190, -170)], [40, 36, 30]), ellipse(190, -172, 15))
cat.add('border', blob((-80, -90), (90, -90), (116, 0), (60, 4), (40, -20), (-30, -20), (-50, 4), (-110, 0)))
cat.add('cream', blob((-112, -90), (-50, -90), (-56, -30), (-90, -24)))
cat.add('border', ellipse(-96, -122, 68, 60), polygon((-158, -132), (-154, -218), (-104, -172)), polygon((-34, -132), (-38, -218), (-88, -172)))
cat.add('night', ellipse(-120, -130, 14, 17), ellipse(-70, -130, 14, 17))
picture.place(cat, 1090, 548, .92)
for i, x in enumerate((1080, 1160)):
    picture.add('cream' if i else 'blue', rectangle(x - 26, 150, 52, 130, 12))
    picture.add('border', rectangle(x - 30, 130, 60, 34, 8))
