from draw import *

picture = Drawing('The Woman Who Reads on Stairs', {
    'wall': '#E9C79B', 'stripe': '#F3DDB8', 'white': '#FFFBF1', 'wood': '#9A5B43', 'dark wood': '#6B3B36', 'carpet': '#2F6F73', 'light carpet': '#58A09B', 'dress': '#B83B4B',
    'light dress': '#DD6A62', 'hair': '#3A2638', 'skin': '#E9AE8A', 'gold': '#E9B044', 'sky': '#A9D3DA'})

for x in range(0, 1600, 200):
    picture.add('stripe', rectangle(x, -20, 100, 1260))

# a window at the landing below, family on the wall
picture.add('white', rectangle(90, 130, 330, 560) | ellipse(255, 150, 165))
for x, y, w, h in ((124, 300, 118, 160), (268, 300, 118, 160), (124, 486, 118, 170), (268, 486, 118, 170)):
    picture.add('sky', rectangle(x, y, w, h))
for s in (0, 1):
    picture.add('sky', halves(ellipse(255, 150, 131) & rectangle(0, 0, 600, 274), 255, 0)[s] - rectangle(242, 0, 26, 400))
for x, y, w, h, colour in ((520, 250, 170, 210, 'gold'), (1330, 60, 190, 150, 'dark wood'), (560, 40, 190, 150, 'dark wood')):
    picture.add(colour, rectangle(x, y, w, h, 8))
    picture.add('white', rectangle(x + 24, y + 24, w - 48, h - 48))
    view = rectangle(x + 24, y + 24, w - 48, h - 48)
    picture.add('light carpet', view & ground((x - 20, y + h * .56), (x + w * .3, y + h * .4), (x + w * .7, y + h * .62), (x + w + 20, y + h * .5)))
    picture.add('light dress', ellipse(x + w * .66, y + h * .36, 18))


def step(i):
    return 170 + 190 * i, 1090 - 128 * i


# steps, each with a piece of carpet
picture.add('dark wood', polygon((100, 1250), *((x, y) for i in range(9) for x, y in (step(i), (step(i)[0] + 190, step(i)[1]))), (1900, 1250)))
for i in range(8):
    x, y = step(i)
    picture.add('wood', rectangle(x + 36, y + 60, 118, 1200))
    picture.add('carpet' if i % 2 else 'light carpet', rectangle(x - 24, y, 214, 34, 14))

# she sits on the fifth step, her feet on the third
dress = blob((1130, 588), (1080, 440), (1000, 430), (930, 500), (800, 500), (716, 570), (650, 760), (640, 812), (720, 826), (850, 806), (880, 690), (960, 640), (1080, 620))
picture.add('skin', ribbon([(700, 780), (676, 826)], [50, 40]), ribbon([(790, 780), (770, 826)], [50, 40]))
for x in (660, 754):
    picture.add('gold', blob((x - 54, 836), (x - 30, 808), (x + 20, 800), (x + 44, 816), (x + 40, 838)))
picture.add('light dress', dress)
picture.add('dress', dress & blob((1150, 660), (1130, 560), (1020, 560), (900, 600), (840, 700), (820, 840), (980, 800)))
picture.add('white', dress & ribbon([(600, 780), (740, 794), (900, 772)], [30, 30, 30]))
picture.add('skin', ribbon([(1010, 300), (1030, 350)], [76, 92]))
picture.add('white', blob((1010, 330), (1080, 336), (1130, 420), (1134, 520), (1100, 560), (1000, 560), (964, 500), (970, 390)))


def arc(x, y, width, depth, size=8):
    """A closed eye, or a smile: a soft arc with round ends."""
    return grow(ribbon([(x + width / 2 * k / 4, y + depth * (1 - (k / 4) ** 2)) for k in range(-4, 5)], [2, 4, 2]), size)


# head, looking down at the page
head = Drawing()
head.add('hair', ellipse(112, -84, 66, 62))
head.add('skin', blob((-96, -60), (-60, -120), (30, -126), (80, -60), (70, 40), (10, 96), (-56, 104), (-92, 74), (-96, 34), (-124, 16), (-102, -20)))
head.add('hair', blob((-90, -96), (-40, -156), (50, -150), (112, -80), (104, 20), (60, 76), (40, 10), (10, -30), (-20, -80)))
head.add('hair', arc(-54, -8, 50, 16))
head.add('dress', ellipse(-82, 58, 19, 12))
head.add('gold', ellipse(34, 44, 17))
picture.place(head, 1000, 226, .98, -14)
# the book, and the arm that holds it
picture.add('carpet', polygon((716, 330), (830, 420), (910, 340), (926, 366), (838, 466), (700, 360)))
picture.add('white', polygon((730, 300), (834, 392), (834, 430), (720, 338)), polygon((834, 392), (900, 310), (912, 344), (834, 430)))
sleeve = grow(ribbon([(1060, 404), (1040, 500), (960, 516), (890, 470)], [60, 60, 50, 40]), 14)
picture.add('sky', sleeve)
picture.add('skin', blob((900, 500), (860, 480), (826, 440), (840, 410), (880, 424), (930, 450)))

# somebody waits for the end of the chapter
cat = Drawing()
cat.add('hair', grow(ribbon([(60, -20), (120, -16), (140, -70), (110, -110)], [16, 16, 14, 8]), 8))
cat.add('hair', blob((0, -176), (52, -130), (76, -40), (66, 0), (-60, 0), (-66, -60), (-46, -140)))
cat.add('hair', *(grow(polygon((-30 + s * 20, -240), (-30 + s * 62, -282), (-30 + s * 60, -210)), 5) for s in (-1, 1)), ellipse(-30, -196, 74, 60))
cat.add('gold', ellipse(-58, -200, 16, 17), ellipse(-4, -200, 16, 17))
cat.add('white', blob((-30, -140), (10, -120), (14, -60), (-20, -30), (-46, -70)))
picture.place(cat, 268, 1090, 1, 0, True)
