from draw import *

picture = Drawing('Socks, Looking for a Partner', {
    'wall': '#6B4A8F', 'light wall': '#8462A8', 'cloth': '#FFF3E2', 'shade': '#E5D0D5', 'red': '#E0453F', 'pink': '#F7A6B8', 'teal': '#2F9C95', 'mint': '#A3DCC6', 'yellow': '#FFC93C', 'orange': '#EE8A35', 'blue': '#3F6FB5', 'black': '#2B2040', 'green': '#5FA860'})

for x in range(40, 1700, 200):
    picture.add('light wall', *(ellipse(x + 100 * (k % 2), 110 + k * 190, 32) for k in range(5)))

def sock(x, y, tone, stripe, flip, shy):
    one = Drawing()
    leg = soften(join(rectangle(-90, -280, 180, 430, 30), blob((-90, 40), (90, 20), (240, 100), (250, 200), (120, 240), (-60, 230))), 20)
    one.add(tone, leg)
    one.add(stripe, leg & rectangle(-120, -300, 300, 74), leg & blob((150, 40), (300, 80), (280, 260), (160, 260)), leg & blob((-120, 110), (-30, 120), (10, 240), (-120, 260)))
    for d in (-40, 44):
        one.add('cloth', ellipse(d, -120, 36, 40))
        one.add('black', ellipse(d + 10, -112 + 8 * shy, 18))
    one.add('black', ribbon([(-26, -40), (4, -26 if not shy else -34), (34, -40)], [18, 22, 18]))
    if shy:
        one.add(stripe, ellipse(-60, -66, 26, 18), ellipse(66, -66, 26, 18))
    picture.place(one, x, y, 1, 0, flip)

sock(330, 560, 'red', 'pink', False, False)
sock(1260, 560, 'blue', 'yellow', True, True)
picture.add('shade', ellipse(800, 900, 700, 110))
picture.add('cloth', ellipse(800, 870, 700, 110))
picture.add('shade', polygon((100, 890), (1500, 890), (1580, 1260), (20, 1260)) - ellipse(800, 870, 700, 110))
picture.add('cloth', *(polygon((x, 960), (x + 110, 960), (x + 130, 1260), (x - 20, 1260)) for x in (250, 570, 890, 1210)))

# one candle, so that nobody sees the holes
picture.add('yellow', rectangle(764, 560, 72, 270, 14))
picture.add('orange', blob((800, 400), (846, 490), (836, 560), (800, 580), (764, 560), (754, 490)))
picture.add('cloth', ellipse(800, 530, 20, 32))
picture.add('teal', ellipse(800, 840, 100, 34))
for x in (560, 1040):
    picture.add('mint', polygon((x - 50, 670), (x + 50, 670), (x + 26, 780), (x - 26, 780)), rectangle(x - 12, 770, 24, 70), ellipse(x, 846, 50, 18))
picture.add('green', ribbon([(690, 830), (670, 720), (640, 640)], [20, 20, 18]))
picture.add('pink', ellipse(636, 620, 46))
picture.add('red', ellipse(636, 620, 24))
