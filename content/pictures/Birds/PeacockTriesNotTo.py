from draw import *

picture = Drawing('The Peacock Tries Not to Show Off', {
    'night': '#14213F', 'teal': '#0F5E66', 'sea': '#1B8585', 'green': '#3FA37A', 'leaf': '#7DC081', 'lime': '#BBD77C', 'gold': '#E9B13F', 'amber': '#D07F35', 'blue': '#2456A8', 'sky': '#4F95D6',
    'violet': '#5B3F96', 'lilac': '#9A7FCB', 'white': '#FFF8E6', 'rose': '#D9577B', 'earth': '#6B3A45', 'pale': '#F6D79A'}, 'Legendary')

X, Y = 800, 930


def feather(left, right, ring, eye):
    one = Drawing()
    one.add_halves(right, left, petal(0, 130, 250, 176, -90, .66), 0, 0)
    one.add(ring, ellipse(0, -50, 60, 58))
    one.add(eye, ellipse(0, -42, 32))
    return one


kinds = [feather('green', 'leaf', 'gold', 'blue'), feather('teal', 'sea', 'lime', 'violet'), feather('blue', 'sky', 'pale', 'rose'), feather('green', 'leaf', 'amber', 'sky'),
         feather('violet', 'lilac', 'lime', 'teal')]
for ring, radius in enumerate((1150, 970, 790, 610, 430)):
    step = math.degrees(222 / radius)
    count = int(104 / step)
    for k in range(-count, count + 1):
        if ring % 2:
            k += .5
        a = math.radians(k * step)
        x, y = X + radius * math.sin(a), Y - radius * math.cos(a)
        if -80 < x < 1680 and -80 < y < 1180:
            picture.place(kinds[ring], x, y, 1.4, math.degrees(a))

# the bird himself looks elsewhere
picture.add('earth', ground((-100, 1130), (400, 1100), (800, 1080), (1200, 1100), (1700, 1130)))
for k in range(-4, 5):
    a = 22 * k - 90
    picture.add('amber' if k % 2 else 'earth', petal(X, 960, 260, 110, a, .7))
body = ribbon([(800, 1230), (800, 1000), (780, 800), (830, 660), (800, 560)], [420, 330, 170, 110, 96])
picture.add_halves('blue', 'sky', body, 796, 800, 88)
for row, y in enumerate((900, 980, 1060, 1140)):
    for k in range(-2, 3):
        x = 800 + (k + row % 2 * .5) * 72
        if abs(x - 800) < 60 + row * 36:
            picture.add(('sea', 'leaf', 'violet')[(k + row) % 3], petal(x, y - 40, 84, 62, 90, .6))
picture.add('night', petal(800, 560, 230, 270, -84, .72))
for k in range(-2, 3):
    a = math.radians(20 * k - 84)
    x, y = 800 + 170 * math.cos(a), 540 + 170 * math.sin(a)
    picture.add('gold', ellipse(x, y, 24))
picture.add('blue', ellipse(800, 540, 84, 74))
picture.add('white', ellipse(826, 528, 46, 34))
picture.add('night', ellipse(836, 528, 20, 22))
picture.add('pale', grow(polygon((872, 534), (960, 580), (866, 580)), 8))
