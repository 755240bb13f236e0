from draw import *

picture = Drawing('Every House Wants the View', {
    'sky': '#D8ECEF', 'sea': '#3C94A8', 'light sea': '#8CCBD0', 'rose': '#F2B5A7', 'coral': '#DB8794', 'yellow': '#F8CE7C', 'white': '#FFF4E2', 'peach': '#F6B27F',
    'roof': '#B9533F', 'light roof': '#D97A55', 'shutter': '#2F6E70', 'wood': '#6A4048', 'cypress': '#3F7057', 'olive': '#8FAE74'})

picture.add('white', cloud(260, 200, 380), cloud(1350, 150, 420))
picture.add('olive', blob((-120, 1150), (60, 720), (400, 420), (800, 260), (1200, 420), (1540, 700), (1740, 1150)))
for x, y, size in ((540, 470, 1), (1090, 480, 1.05), (330, 640, .9), (1330, 640, .9), (120, 850, .9), (1500, 850, .95)):
    picture.add('cypress', petal(x, y, 270 * size, 84 * size, -90, .35))

tower = Drawing()
tower.add('white', rectangle(-66, -330, 132, 400))
tower.add('roof', polygon((-88, -320), (0, -440), (88, -320)))
tower.add('shutter', rectangle(-30, -280, 60, 90, 30))
tower.add('yellow', ellipse(0, -130, 34))
picture.place(tower, 800, 440, .9)

walls = ('rose', 'white', 'coral', 'yellow', 'peach')
for row in range(5):
    base, count = 540 + 128 * row, (3, 5, 6, 8, 9)[row]
    width = 176 + 4 * row
    for i in range(count):
        x = 800 + (i - (count - 1) / 2) * width
        y = base + 34 * ((i * 3 + row) % 3 - 1) * .7 + abs(x - 800) * .05
        w = width / 2 - 4
        home = Drawing()
        home.add(walls[(i * 2 + row * 3) % 5], rectangle(-w, -130, 2 * w, 330))
        if (i + row) % 2:
            home.add_halves('light roof', 'roof', polygon((-w - 12, -118), (0, -186), (w + 12, -118)), 0, 0)
        else:
            home.add('roof' if i % 4 else 'light roof', polygon((-w - 12, -118), (-w + 22, -168), (w - 22, -168), (w + 12, -118)))
        if (i + row) % 3:
            home.add('shutter', *(rectangle(s * 40 - 22, -86, 44, 62, 6) for s in (-1, 1)))
        else:
            home.add('wood', rectangle(-28, -90, 56, 74, 28))
        picture.place(home, x, y)

picture.add('white', ground((-80, 1062), (1680, 1062)))
picture.add('sea', ground((-80, 1092), (1680, 1092)))
for x in (120, 420, 1040, 1330):
    picture.add('light sea', rectangle(x, 1142, 170, 26, 13))
for x, colour in ((330, 'coral'), (800, 'yellow'), (1270, 'white')):
    picture.add(colour, blob((x - 120, 1078), (x, 1096), (x + 120, 1078), (x + 80, 1138), (x - 80, 1138)))
