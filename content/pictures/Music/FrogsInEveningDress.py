from draw import *

picture = Drawing('Frogs in Evening Dress', {
    'night': '#17324F', 'haze': '#1F4A67', 'glow': '#2F6E84', 'moon': '#FFF1C2', 'reeds': '#0F2540', 'water': '#255C78', 'shine': '#F4D58A', 'pad': '#3C8C5A', 'light pad': '#6CB35A',
    'frog': '#8CCB4E', 'dark frog': '#559B43', 'white': '#FFFBF0', 'coat': '#2B2140', 'red': '#E4475B', 'pink': '#F79AAE', 'wood': '#C4763C', 'gown': '#8E5BC0'})

picture.add('haze', ellipse(800, 420, 640))
picture.add('glow', ellipse(800, 400, 480))
picture.add('moon', ellipse(800, 380, 330))
picture.add('reeds', ground((-100, 660), (200, 600), (500, 660), (1000, 670), (1350, 600), (1700, 650)))
picture.add('water', rectangle(0, 720, WIDTH, 500))
for x, y, length in [(800, 775, 420), (690, 830, 200), (1010, 836, 170), (120, 800, 200), (1500, 810, 220), (800, 1150, 300), (330, 1160, 180), (1270, 1165, 200)]:
    picture.add('shine' if 600 < x < 1100 else 'glow', rectangle(x - length / 2, y - 15, length, 30, 15))


def reed(x, height, lean):
    picture.add('reeds', ribbon([(x, 1230), (x + lean * .4, 1200 - height * .5), (x + lean, 1200 - height)], [30, 24, 20]))
    picture.add('wood', turn(rectangle(x + lean - 22, 1100 - height, 44, 150, 22), lean * .3, x + lean, 1200 - height))


def pad(x, y, rx):
    whole = ellipse(x, y, rx, rx * .3)
    notch = polygon((x, y), (x + rx * 1.2, y - rx * .04), (x + rx * 1.2, y + rx * .16))
    picture.add('pad', move(whole, 0, 26) - notch)
    picture.add('light pad', whole - notch)


def arm(*points):
    return ribbon(points, [44, 40, 36]) | ellipse(*points[0], 22)


def frog(mouth, dress, look=0):
    """Sits upright, (0, 0) is between its feet; `dress` draws what it wears below the head."""
    drawing = Drawing()
    drawing.add('dark frog', ellipse(-120, -60, 76, 66), ellipse(120, -60, 76, 66))
    drawing.add('frog', ellipse(-110, -10, 86, 26), ellipse(110, -10, 86, 26))
    body = blob((0, -330), (84, -300), (120, -170), (110, -40), (50, -4), (-50, -4), (-110, -40), (-120, -170), (-84, -300))
    dress(drawing, body)
    for side in (-1, 1):
        drawing.add('frog', ellipse(92 * side, -508, 66))
    head = blob((0, -490), (110, -480), (180, -400), (130, -320), (0, -296), (-130, -320), (-180, -400), (-110, -480))
    drawing.add('frog', head)
    for side in (-1, 1):
        drawing.add('white', ellipse(92 * side, -508, 44))
        drawing.add('coat', ellipse(92 * side + look, -506, 23, 26))
        drawing.add('pink', ellipse(132 * side, -392, 28, 20))
    drawing.add('coat', *mouth)
    return drawing


def tails(drawing, body):
    drawing.add('coat', body)
    drawing.add('white', body & polygon((-74, -340), (74, -340), (0, -70)))
    drawing.add('red', grow(polygon((0, -268), (-62, -304), (-62, -232)), 6), grow(polygon((0, -268), (62, -304), (62, -232)), 6))
    drawing.add('shine', ellipse(0, -190, 16), ellipse(0, -140, 16))


def gown(drawing, body):
    drawing.add('gown', body | blob((0, -200), (120, -120), (190, 10), (0, 20), (-190, 10), (-120, -120)))
    drawing.add('white', *(ellipse(x, y, 20) for x, y in [(-84, -282), (-46, -262), (0, -254), (46, -262), (84, -282)]))


smile = ellipse(0, -376, 90, 44) & rectangle(-100, -372, 200, 60)
aria = ellipse(0, -362, 44, 40)

for x, height, lean in [(70, 660, -20), (40, 380, -10), (1540, 700, 20), (1560, 420, 10)]:
    reed(x, height, lean)
pad(330, 1010, 280)
pad(1270, 1010, 290)

singer = frog([aria], gown, 14)
singer.add('frog', arm((-96, -250), (-130, -170), (-30, -180)), arm((96, -250), (130, -170), (30, -180)), ellipse(0, -184, 34))
picture.place(singer, 320, 1000, .95, -5)

cellist = frog([smile], tails, -14)
cellist.add('reeds', rectangle(-14, -280, 28, 280, 10))
cellist.add('wood', blob((0, -214), (50, -196), (56, -150), (40, -120), (74, -70), (60, -10), (0, 6), (-60, -10), (-74, -70), (-40, -120), (-56, -150), (-50, -196)))
cellist.add('reeds', rectangle(-13, -288, 26, 200, 8))
cellist.add('coat', arm((-100, -260), (-160, -210), (-120, -120)))
cellist.add('shine', turn(rectangle(-150, -104, 280, 20, 10), -8, 0, -94))
cellist.add('frog', ellipse(-124, -100, 30), ellipse(16, -262, 30))
picture.place(cellist, 1280, 1000, .95, 5)

pad(800, 1095, 350)
conductor = frog([smile], tails)
conductor.add('coat', arm((96, -250), (180, -250), (230, -330)), arm((-96, -250), (-180, -220), (-220, -290)))
conductor.add('shine', turn(rectangle(222, -470, 20, 150, 10), 18, 232, -340))
conductor.add('frog', ellipse(232, -346, 32), ellipse(-224, -306, 32))
hat = Drawing()
hat.add('coat', rectangle(-74, -780, 148, 200, 12), rectangle(-120, -606, 240, 40, 18))
hat.add('dark frog', rectangle(-60, -570, 120, 110))
hat.add('red', rectangle(-74, -652, 148, 46))
picture.place(hat, 800, 1080, 1.14)
picture.place(conductor, 800, 1080, 1.14)
lily = Drawing()
for angle in (-150, -30, -120, -60, -90):
    lily.add('white' if angle in (-120, -60) else 'pink', petal(0, 0, 84, 50, angle, .55))
picture.place(lily, 520, 1090)
picture.place(lily, 1440, 1080, .9)
for x, y in [(300, 250), (190, 380), (1330, 200), (1440, 350), (520, 90), (1120, 110)]:
    picture.add('shine', ellipse(x, y, 19))
