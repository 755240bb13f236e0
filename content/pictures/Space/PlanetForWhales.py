from draw import *

picture = Drawing('A Planet Just for Whales', {
    'space': '#3A2468', 'haze': '#5B3488', 'glow': '#8F4C9C', 'rose': '#D9739E', 'deep': '#136A8A', 'sea': '#1F93AE',
    'shallow': '#58C4C6', 'foam': '#FFF8E8', 'whale': '#3C5FA8', 'dark whale': '#263F7C', 'belly': '#CBE6F2', 'ink': '#1A1C44', 'star': '#FFE58A', 'pink': '#FF9DA6'})

X, Y, R = 800, 800, 335
picture.add('haze', blob((-100, 500), (300, 260), (800, 60), (1300, 40), (1750, -100), (1750, 700), (1300, 1000), (800, 1150), (300, 1250), (-100, 1300)))
picture.add('glow', blob((-100, 800), (350, 460), (800, 230), (1250, 180), (1750, 60), (1750, 420), (1300, 760), (800, 1000), (300, 1040), (-100, 1150)))
for x, y, size in [(90, 120, 38), (330, 90, 28), (190, 330, 32), (1240, 110, 34), (1510, 80, 28), (1500, 500, 34), (1180, 1130, 34), (1470, 1040, 40), (90, 640, 32), (130, 1110, 34), (1330, 1100, 24)]:
    picture.add('star', star(x, y, size + 8, 5, .56))
picture.add('rose', ellipse(1400, 280, 92))
picture.add('pink', ellipse(1400, 280, 92) & ellipse(1360, 250, 80))


def whale():
    """Leaps to the right; (0, 0) is the middle of its belly."""
    drawing = Drawing()
    body = blob((330, -110), (300, -220), (180, -270), (20, -240), (-130, -170), (-250, -130), (-330, -170), (-336, -110), (-220, -30), (-60, 20), (130, 24), (270, -20))
    drawing.add('dark whale', leaf(-300, -130, 190, 100, 206, .55), leaf(-306, -130, 180, 100, -82, .55))
    drawing.add('whale', body)
    drawing.add('belly', body & blob((360, -110), (200, -96), (40, -60), (-120, -50), (-240, -40), (-100, 80), (200, 80), (360, 0)))
    drawing.add('dark whale', leaf(70, -66, 210, 96, 128, .5))
    drawing.add('ink', ellipse(214, -150, 20, 24))
    drawing.add('pink', ellipse(262, -122, 26, 17))
    return drawing


def on_planet(drawing, angle, size, height=0, flip=False, tilt=0):
    """Places something upright on the sea; angle 0 is the top, running clockwise."""
    a = math.radians(angle)
    picture.place(drawing, X + (R + height) * math.sin(a), Y - (R + height) * math.cos(a), size, angle + tilt, flip)


spout = Drawing()
spout.add('foam', ribbon([(0, 0), (-10, -70), (-70, -110), (-100, -60)], [24, 30, 34, 26]), ribbon([(0, 0), (10, -70), (70, -110), (100, -60)], [24, 30, 34, 26]))
spout.add('foam', ellipse(-100, -56, 16), ellipse(100, -56, 16))
splash = Drawing()
splash.add('foam', *(ellipse(x, y, r) for x, y, r in [(-84, 4, 34), (-36, -14, 42), (20, -12, 40), (72, 2, 34)]))

swimmer = whale()
picture.place(spout, 950, 198, 1.1, 6)
on_planet(swimmer, 0, 1.06, 0, tilt=-6)
on_planet(swimmer, 100, .64, -6, tilt=-10)
on_planet(swimmer, 262, .6, -6, tilt=-10)

sea = ellipse(X, Y, R)
picture.add('sea', sea)
picture.add('shallow', sea & ellipse(X - 60, Y - 70, R * .95))
picture.add('deep', sea - ellipse(X - 46, Y - 60, R * 1.05))
for x, y, length in [(620, 620, 150), (900, 560, 210), (540, 850, 130), (830, 735, 130), (960, 850, 130), (720, 985, 230)]:
    picture.add('sea', rectangle(x - length / 2, y + 14, length, 32, 16))
# some are just diving
flukes = Drawing()
flukes.add('whale', blob((-120, -196), (-60, -190), (0, -156), (60, -190), (120, -196), (84, -130), (24, -104), (-24, -104), (-84, -130)) | ribbon([(0, -140), (0, -70), (0, 14)], [40, 56, 110]))
flukes.add('foam', join(*(ellipse(x, y, r) for x, y, r in [(-60, 6, 24), (-20, -2, 28), (24, 0, 26), (62, 8, 22)])))
picture.place(flukes, 690, 850, 1.05, -8)
picture.place(flukes, 920, 740, .8, 8)
for angle, size in [(-40, .95), (41, .9), (75, .66), (126, .66), (236, .66), (290, .66)]:
    on_planet(splash, angle, size, 2)
