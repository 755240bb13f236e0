from draw import *

picture = Drawing('Lanterns on the Water', {
    'sky': '#4C5C8A', 'pale': '#8E93B8', 'hill': '#2E3A66', 'far hill': '#5F6B9B', 'water': '#243056', 'gleam': '#33457A', 'leaf': '#161C38', 'paper': '#FFD98A', 'warm': '#F9A94E', 'glow': '#FFF4CF', 'coral': '#E66A4E', 'wood': '#7A3B48'})

picture.add('pale', ground((-100, 240), (400, 180), (900, 260), (1700, 160)))
picture.add('far hill', ground((-100, 400), (250, 280), (560, 360), (880, 250), (1240, 370), (1700, 290)))
picture.add('hill', ground((-100, 440), (300, 400), (760, 450), (1200, 390), (1700, 430)))
picture.add('water', rectangle(-10, 470, 1700, 800))
for x, y, length in [(300, 540, 300), (1150, 560, 380), (760, 690, 360), (150, 800, 300), (1400, 860, 380), (700, 1000, 420), (220, 1120, 330)]:
    picture.add('gleam', rectangle(x - length / 2, y, length, 34, 17))


def lantern(kind):
    one = Drawing()         # the water line is at 0
    for k, (w, h) in enumerate(((150, 34), (104, 30), (62, 26))):
        one.add('warm' if k % 2 == 0 else 'coral', rectangle(-w / 2, 34 + 46 * k, w, h, 15))
    one.add('wood', polygon((-112, -14), (112, -14), (88, 26), (-88, 26)))
    shape = (polygon((-80, -14), (80, -14), (94, -190), (-94, -190)), blob((-70, -14), (70, -14), (112, -100), (70, -196), (-70, -196), (-112, -100)), polygon((-86, -14), (86, -14), (86, -150), (0, -230), (-86, -150)))[kind]
    one.add_halves('warm', 'paper', shape, 34, 0)
    one.add('glow', petal(0, -30, 120, 70, -90, .4))
    if kind < 2:
        one.add('coral', rectangle(-88, -212, 176, 30, 12))
    return one


kinds = [lantern(k) for k in range(3)]
for i, (x, y, size) in enumerate([(930, 520, .3), (720, 540, .34), (1080, 580, .42), (560, 620, .46), (860, 660, .52), (1300, 670, .56), (330, 720, .6), (1080, 790, .74), (650, 830, .82), (1430, 960, 1), (300, 1010, 1.1), (960, 1070, 1.22)]):
    if size < .5:           # far away they are only lights
        picture.add('paper', rectangle(x - 90 * size, y - 190 * size, 180 * size, 190 * size, 8))
        picture.add('warm', rectangle(x - 70 * size, y + 22, 140 * size, 24, 10))
    else:
        picture.place(kinds[i % 3], x, y, size)

# the willow looks, too
for x, length, bend in [(40, 620, 20), (210, 420, -10), (370, 230, -10), (1560, 520, -10), (1400, 330, 10)]:
    last = 50 + 105 * int(length / 105 - 1)
    picture.add('leaf', ribbon([(x, -40), (x + bend * .4, last / 2), (x, last + 20)], [22, 20, 18]), leaf(x, last, 130, 42, 90, .5))
    for y in range(50, last + 1, 105):
        picture.add('leaf', leaf(x, y, 100, 40, 50, .5), leaf(x, y, 100, 40, 130, .5))
