from draw import *

picture = Drawing('Dragon, Wound Up for the Night', {
    'cave': '#2B2145', 'coin': '#F2B632', 'old coin': '#CF8730', 'moss': '#1E6B5C', 'green': '#2F8F74', 'jade': '#5DB592', 'mint': '#9AD6B4', 'cream': '#FFF0CF',
    'teal': '#1C7C93', 'sky': '#5AB0C0', 'red': '#C93A41', 'rose': '#EE7E6C', 'plum': '#7A3C7C', 'lilac': '#B583B8'}, 'Legendary')

# what he lies on
for row in range(11):
    for column in range(15):
        x, y = column * 116 + row % 2 * 58, row * 122
        if ((x - 800) / 700) ** 2 + ((y - 600) / 530) ** 2 > .94:
            picture.add(('coin', 'old coin', 'coin', 'cream', 'old coin')[(row * 2 + column) % 5], ellipse(x, y, 47))


def at(t):
    """Along the dragon: 0 is behind the head, 1 the tip of the tail."""
    a = math.tau * (2.45 * t + .12)
    r = 205 + 400 * t
    return 800 + 1.2 * r * math.cos(a), 600 + .93 * r * math.sin(a)


def width(t):
    a = math.tau * (2.45 * t + .12)
    return (128 + 42 * abs(math.cos(a))) * min(1, (1 - t) * 4.2 + .16)


def beside(t, share):
    (ax, ay), (bx, by) = at(t - .001), at(t + .001)
    x, y = at(t)
    length = math.hypot(bx - ax, by - ay)
    return x - (by - ay) / length * share * width(t) / 2, y + (bx - ax) / length * share * width(t) / 2


steps = [0]
while steps[-1] < .985:
    (ax, ay), (bx, by) = at(steps[-1]), at(steps[-1] + .001)
    steps.append(steps[-1] + .001 * max(40, .4 * width(steps[-1])) / math.hypot(bx - ax, by - ay))
edges = [k / 160 for k in range(161)]
picture.add('cave', grow(polygon(*(beside(t, 1.12) for t in edges), *(beside(t, -1.12) for t in edges[::-1])), 10))

coats = [('moss', 'green', 'jade', 'coin'), ('green', 'jade', 'mint', 'coin'), ('teal', 'sky', 'mint', 'rose'), ('teal', 'green', 'sky', 'rose'), ('plum', 'lilac', 'sky', 'coin'), ('plum', 'red', 'lilac', 'coin')]
for i in range(len(steps) - 2, -1, -1):
    a, b = steps[i], steps[min(i + 1, len(steps) - 1)]
    coat = coats[min(5, int(a * 6))]
    rows = (-1, -.36, .3, 1) if width(a) > 84 else (-1, 0, 1) if width(a) > 56 else (-1, 1)
    for k, (low, high) in enumerate(zip(rows, rows[1:])):
        bulge = beside(b + (b - a) * .42, (low + high) / 2)
        piece = polygon(beside(a, low), beside(b, low), bulge, beside(b, high), beside(a, high))
        picture.add(coat[(k + i) % 3], piece)
    if i % 3 == 1 and width(a) > 70:
        (x, y), (u, v) = beside((a + b) / 2, 0), beside(b + (b - a) * .9, 0)
        picture.add(coat[3], leaf(x - (u - x) * .4, y - (v - y) * .4, 76, 46, math.degrees(math.atan2(v - y, u - x)), .4))

# he has checked the lock twice
head = Drawing()
for s in (-1, 1):
    head.add('cream', ribbon([(-80, s * 66), (-160, s * 110), (-230, s * 96)], [56, 44, 20]))
    head.add('rose', leaf(-60, s * 80, 130, 70, s * 100, .5))
head.add('green', blob((-140, 0), (-110, -96), (0, -118), (90, -76), (190, -66), (236, 0), (190, 66), (90, 76), (0, 118), (-110, 96)))
head.add('jade', blob((-110, 0), (-40, -34), (100, -26), (160, 0), (100, 26), (-40, 34)))
for s in (-1, 1):
    head.add('cave', ribbon([(-20, s * 66), (14, s * 84), (54, s * 62)], [20, 26, 20]), ellipse(194, s * 30, 17))
head.add('coin', *(ellipse(x, 0, 18) for x in (-70, -10)))
picture.place(head, 790, 590, 1.06, 160)
