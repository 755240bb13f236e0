from draw import *

picture = Drawing('A Tune for Five Wires', {
    'dusk': '#5B4C86', 'violet': '#9A6AA0', 'rose': '#D98596', 'coral': '#F5A386', 'peach': '#FBC99A', 'light': '#FFE9BF', 'ink': '#2B2547', 'breast': '#E4573D', 'white': '#FFF9EE', 'wing': '#43638F'})


def wire(i, x):
    """Height of the wire at x: it hangs through between the poles."""
    t = (x - 800) / 800
    return 250 + 132 * i + 60 * (1 - t * t) - 40 * t


for i, colour in enumerate(('violet', 'rose', 'coral', 'peach', 'light')):
    picture.add(colour, ground(*((x, wire(i, x)) for x in range(-100, 1701, 200))))
for i in range(5):
    picture.add('ink', ribbon([(x, wire(i, x)) for x in range(-100, 1701, 200)], [19, 19]))

picture.add('dusk', ground((-80, 1010), (300, 960), (700, 1030), (1100, 980), (1680, 1040)))
picture.add('ink', ground((-80, 1130), (300, 1100), (800, 1150), (1200, 1090), (1680, 1120)))
for x, y, size in ((300, 1110, 1), (1180, 1100, 1.25)):
    picture.add('ink', rectangle(x - 70 * size, y - 110 * size, 140 * size, 130 * size), grow(polygon((x - 90 * size, y - 100 * size), (x, y - 176 * size), (x + 90 * size, y - 100 * size)), 4))
    picture.add('light', rectangle(x - 26 * size, y - 80 * size, 52 * size, 60 * size))

bird = Drawing()
bird.add('ink', ribbon([(-40, -30), (-96, 14), (-126, 56)], [40, 34, 24]))
bird.add('ink', blob((-66, -20), (-50, -84), (10, -116), (30, -160), (74, -166), (92, -126), (80, -50), (40, -4), (-20, 2)))
bird.add('breast', blob((20, -10), (74, -40), (88, -100), (62, -110), (30, -70), (10, -30)))
bird.add('white', grow(polygon((88, -146), (122, -128), (88, -120)), 5))
bird.add('wing', petal(14, -92, 124, 58, 142, .4))
for x, i, flip in ((170, 3, 0), (330, 1, 0), (520, 3, 1), (610, 0, 0), (760, 2, 0), (1010, 1, 1), (1260, 0, 1), (1270, 3, 0), (1470, 2, 1), (880, 4, 0)):
    picture.place(bird, x, wire(i, x) - 6, 1, 0, bool(flip))
picture.place(bird, 1130, wire(4, 1130) - 6, 1, 0, True)
