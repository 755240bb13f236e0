from draw import *

picture = Drawing('Downhill Without Hands', {
    'sky': '#BFE3EC', 'cloud': '#FFFBEF', 'far': '#8FB4CC', 'lake': '#4F93C4', 'field': '#F3CF6B', 'green': '#8CBF5E', 'meadow': '#5C9E58', 'poplar': '#2F7D5B', 'dark': '#1F4F4A', 'road': '#E9D3B4', 'edge': '#D0AC84',
    'coat': '#D9482F', 'ink': '#2A2440', 'hair': '#7A4630'})

X, Y = 800, 470         # where the road meets the lake
picture.add('cloud', cloud(330, 150, 400), cloud(1260, 110, 330))
picture.add('far', ground((-100, 390), (200, 300), (480, 370), (760, 280), (1100, 370), (1360, 290), (1700, 380)))
picture.add('lake', rectangle(-10, 400, 1700, 200))
picture.add('green', ground((-100, 500), (400, 470), (800, 480), (1200, 470), (1700, 500)))
for s in (-1, 1):
    for k, (near, far) in enumerate(((1700, 1150), (1150, 760), (760, 420))):
        picture.add(('field', 'meadow', 'field')[k] if s > 0 else ('meadow', 'field', 'meadow')[k], polygon((X, Y + 6), (X + s * near, 1210), (X + s * far, 1210)) | (polygon((X, Y + 6), (X + s * 1700, 640), (X + s * 1700, 1210)) if k == 0 else polygon()))
picture.add('edge', polygon((X - 12, Y), (X + 12, Y), (1330, 1210), (270, 1210)))
road = polygon((X - 9, Y), (X + 9, Y), (1260, 1210), (340, 1210))
picture.add('road', road)

# poplars, nearer and nearer
for depth in (.13, .19, .28, .42, .64, 1):
    for s in (-1, 1):
        x, y, size = X + s * 880 * depth, Y + 650 * depth, depth * 1.5
        picture.add('hair', rectangle(x - 22 * max(size, .5), y - 60 * size, 44 * max(size, .5), 70 * size))
        tree = petal(x, y - 30 * size, 760 * size, 210 * size, -90, .42)
        picture.add_halves('dark', 'poplar', tree, x + 14 * size, y)
        # their shadows lie across the road
        if .25 < depth < .7 and s > 0:
            picture.add('edge', road & polygon((X + 720 * depth, y), (X - 720 * depth, y + 30 * depth), (X - 760 * depth, y + 120 * depth), (X + 760 * depth, y + 80 * depth)))

# look!
one = Drawing()
one.add('ink', rectangle(-24, 110, 48, 330, 24))
one.add('coat', rectangle(-34, 150, 68, 60, 12))
for s in (-1, 1):
    one.add('ink', ribbon([(s * 40, 60), (s * 92, 170), (s * 66, 290 - 40 * s)], [84, 70, 52]))
    one.add('cloud', rectangle(s * 66 - 40, 280 - 40 * s, 80, 48, 20))
    one.add('coat', ribbon([(s * 40, -150), (s * 170, -200), (s * 300, -270)], [84, 70, 56]))
    one.add('road', ellipse(s * 318, -280, 34))
one.add('coat', blob((0, -200), (84, -170), (104, 0), (110, 90), (0, 116), (-110, 90), (-104, 0), (-84, -170)))
one.add('field', ribbon([(0, -190), (-90, -180), (-170, -110), (-260, -120)], [50, 54, 50, 30]))
one.add('field', rectangle(-66, -216, 132, 52, 24))
one.add('hair', blob((0, -370), (74, -340), (90, -270), (60, -206), (-60, -206), (-90, -270), (-74, -340)))
picture.place(one, 790, 730, 1, 5)
hat = Drawing()
hat.add('cloud', ellipse(0, 0, 120, 34))
hat.add('cloud', blob((-64, 0), (-54, -70), (0, -90), (54, -70), (64, 0)))
hat.add('coat', rectangle(-64, -34, 128, 30))
picture.place(hat, 1010, 250, .9, 24)
