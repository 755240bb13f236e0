from draw import *

picture = Drawing('Eggs Too Good to Eat', {
    'box': '#7FA6A0', 'hollow': '#5B7F7D', 'cream': '#FFFDFB', 'rose': '#E3B3BF', 'pink': '#C9758F', 'plum': '#6A3F5E', 'gold': '#E8B23E', 'yellow': '#F9DC7B', 'mint': '#B5D9C6', 'green': '#4F9A7A',
    'blue': '#4C7FB8', 'sky': '#A9CBE6', 'coral': '#E0624F'})

EGG = blob((0, -168), (78, -126), (124, -10), (110, 90), (56, 146), (0, 158), (-56, 146), (-110, 90), (-124, -10), (-78, -126))


def band(low, high):
    return EGG & rectangle(-200, low, 400, high - low)


def zigzag(y, size, height):
    points = [(-200 + size * k, y + (height if k % 2 else 0)) for k in range(int(400 / size) + 1)]
    return EGG & polygon(*points, *((x, v + 44) for x, v in points[::-1]))


def flower(egg, x, y, size, petals, heart, count=6):
    egg.add(petals, *(petal(x, y, size, size * .92, 360 / count * k - 90, .66) for k in range(count)))
    egg.add(heart, ellipse(x, y, size * .36))


def egg(base):
    one = Drawing()
    one.add('hollow', ellipse(0, 0, 164, 186))
    one.add(base, EGG)
    return one


eggs = []
e = egg('coral'); e.add('cream', band(-60, -16), band(44, 88)); e.add('plum', *(ellipse(56 * k, 14, 19) for k in (-1, 0, 1))); e.add('gold', *(ellipse(50 * k, -96, 17) for k in (-.5, .5))); eggs.append(e)
e = egg('sky')
for k in range(8):
    e.add('cream' if k % 2 else 'blue', petal(0, 0, 96, 66, 45 * k, .7))
e.add('gold', ellipse(0, 0, 30)); eggs.append(e)
e = egg('yellow'); e.add('green', zigzag(-90, 50, 40)); e.add('coral', zigzag(14, 50, 40)); eggs.append(e)
e = egg('plum'); e.add('rose', *(ellipse(x, y, 26) for x, y in ((0, -110), (-56, -50), (56, -50), (0, 6), (-66, 54), (66, 54), (0, 110)))); eggs.append(e)
e = egg('mint'); e.add('green', ribbon([(0, 150), (0, 20)], [22, 20]), leaf(0, 110, 90, 46, -30, .5), leaf(0, 110, 90, 46, -150, .5)); e.add('pink', petal(0, 30, 130, 76, -122, .6), petal(0, 30, 130, 76, -58, .6)); e.add('coral', petal(0, 34, 144, 76, -90, .6)); eggs.append(e)
# this one had other plans
e = Drawing(); e.add('hollow', ellipse(0, 0, 164, 186)); e.add('yellow', blob((0, -150), (80, -110), (106, -10), (90, 90), (-90, 90), (-106, -10), (-80, -110)))
e.add('plum', ellipse(-40, -56, 17, 20), ellipse(40, -56, 17, 20)); e.add('coral', grow(polygon((-24, -30), (24, -30), (0, 4)), 7))
e.add('cream', EGG & polygon((-200, 10), (-124, 6), (-84, 44), (-40, 4), (0, 44), (40, 4), (84, 44), (124, 6), (200, 10), (200, 200), (-200, 200))); eggs.append(e)
e = egg('blue'); e.add('cream', star(0, -6, 104, 8, .5)); e.add('coral', star(0, -6, 60, 8, .55)); e.add('yellow', ellipse(0, 112, 20), ellipse(0, -136, 17)); eggs.append(e)
e = egg('rose'); e.add('cream', band(-50, 60)); flower(e, 0, 4, 50, 'coral', 'gold'); e.add('pink', *(ellipse(x, 4, 18) for x in (-84, 84)), ellipse(0, -100, 22), ellipse(0, 106, 22)); eggs.append(e)
e = egg('gold'); e.add('pink', *(EGG & turn(rectangle(x, -300, w, 600), 32, 0, 0) for x, w in ((-200, 128), (-24, 48), (72, 128)))); e.add('cream', *(EGG & turn(rectangle(x, -300, 49, 600), 32, 0, 0) for x in (-72, 24))); eggs.append(e)
e = egg('cream'); e.add('blue', blob((-84, 20), (-30, -40), (20, -70), (66, -60), (70, -10), (40, 50), (-30, 60))); e.add('sky', petal(20, 0, 90, 50, 160, .4)); e.add('gold', polygon((66, -50), (100, -30), (68, -18))); e.add('coral', ellipse(-50, -100, 18), ellipse(0, 110, 20), ellipse(50, -112, 17)); e.add('green', leaf(-70, 90, 70, 40, 10, .5), leaf(70, 90, 70, 40, 170, .5)); eggs.append(e)
e = egg('green'); e.add('mint', band(-100, -62), band(62, 100))
for k in (-1, 0, 1):
    e.add('yellow' if k else 'cream', polygon((70 * k, -50), (70 * k + 36, 0), (70 * k, 50), (70 * k - 36, 0)))
eggs.append(e)
e = egg('pink'); flower(e, -8, -76, 46, 'cream', 'gold', 5); flower(e, 44, 22, 46, 'yellow', 'coral', 5); flower(e, -50, 60, 42, 'sky', 'plum', 5); eggs.append(e)

for i, one in enumerate(eggs):
    picture.place(one, 200 + 400 * (i % 4), 200 + 400 * (i // 4), .98, (-5, 4, 0, 6, -3)[i % 5])
for row in (0, 1, 2, 3):
    for column in range(5):
        picture.add('mint', ellipse(400 * column, 400 * row, 54))
