from draw import *

picture = Drawing('A Planet Just for Whales', {
    'space': '#3A2468', 'haze': '#5B3488', 'glow': '#8F4C9C', 'sea': '#1F93AE', 'shallow': '#58C4C6',
    'foam': '#FFF8E8', 'whale': '#4E78C4', 'dark whale': '#263F7C', 'star': '#FFE58A', 'pink': '#FF9DA6'})

X, Y, R = 800, 640, 250


def on(angle, radius):
    return X + radius * math.cos(math.radians(angle)), Y + radius * math.sin(math.radians(angle))


picture.add('haze', blob((-100, 500), (300, 260), (800, 60), (1300, 40), (1750, -100), (1750, 700), (1300, 1000), (800, 1150), (300, 1250), (-100, 1300)))
picture.add('glow', blob((-100, 800), (350, 460), (800, 230), (1250, 180), (1750, 60), (1750, 420), (1300, 760), (800, 1000), (300, 1040), (-100, 1150)))
for x, y, size in [(90, 120, 46), (330, 90, 34), (170, 350, 38), (1200, 90, 40), (1510, 110, 36), (1500, 500, 40), (1440, 1040, 48), (90, 700, 38), (170, 1080, 42)]:
    picture.add('star', star(x, y, size, 5, .56))

# the planet
sea = ellipse(X, Y, R)
picture.add('sea', sea)
picture.add('shallow', sea & ellipse(X - 50, Y - 60, R * .96))
for x, y, length in [(700, 560, 150), (860, 640, 190), (690, 720, 130)]:
    picture.add('foam', rectangle(x - length / 2, y, length, 32, 16))

# the one whom it belongs to sleeps around it
arc = [on(a, 372) for a in range(-50, 186, 12)]
body = soften(ribbon(arc, [44, 90, 150, 200, 226, 236, 240, 236]) | ellipse(*on(174, 372), 124, 118, 80), 90)
tail = Drawing()
tail.add('dark whale', leaf(0, 20, 190, 92, -142, .5), leaf(0, 20, 190, 92, -38, .5))
picture.place(tail, *on(-52, 366), 1.05, -52)
picture.add('whale', body)
picture.add('foam', body & grow(sea, 74) & polygon((X, Y), *(on(a, 700) for a in range(36, 200, 14))))
for a in (60, 84, 108):
    picture.add('shallow', body & grow(sea, 74) & polygon((X, Y), on(a, 700), on(a + 10, 700)))
picture.add('dark whale', leaf(*on(128, 420), 200, 96, 20, .5))
picture.add('dark whale', ellipse(*on(168, 440), 28))

# and the little one
small = Drawing()
small.add('dark whale', leaf(-300, -130, 190, 100, 206, .55), leaf(-306, -130, 180, 100, -82, .55))
whole = blob((330, -110), (300, -220), (180, -270), (20, -240), (-130, -170), (-250, -130), (-330, -170), (-336, -110), (-220, -30), (-60, 20), (130, 24), (270, -20))
small.add('pink', whole)
small.add('foam', whole & blob((360, -110), (200, -96), (40, -60), (-120, -50), (-240, -40), (-100, 80), (200, 80), (360, 0)))
small.add('dark whale', leaf(70, -66, 210, 96, 128, .5), ellipse(214, -150, 24, 28))
picture.place(small, 700, 262, .62, -14)
for a, r, size in [(-118, 288, 60), (-100, 300, 76), (-82, 290, 60)]:
    picture.add('foam', petal(*on(a, r - 40), size, size * .7, a, .66))
