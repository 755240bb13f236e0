from draw import *

picture = Drawing('Blue Arguing With Yellow', {
    'paper': '#FBF3E0', 'blue': '#2459A6', 'pale blue': '#8FBEE3', 'yellow': '#F6BE2E', 'green': '#2F8F6B'})

# each says the same thing again, a little louder; where they overlap, something new is said
blues = [ellipse(520, 640, r) for r in (560, 440, 320, 200, 90)]
yellows = [ellipse(1080, 560, r) for r in (560, 440, 320, 200, 90)]
for i, (left, right) in enumerate(zip(blues, yellows)):
    picture.add('pale blue' if i % 2 else 'blue', left)
    picture.add('paper' if i % 2 else 'yellow', right - blues[0])


def ring(circles, i):
    return circles[i] - circles[i + 1] if i + 1 < len(circles) else circles[i]


for i in range(5):
    for k in range(5):
        colour = (('green', 'paper'), ('pale blue', 'green'))[i % 2][k % 2]
        picture.add(colour, ring(blues, i) & ring(yellows, k))
