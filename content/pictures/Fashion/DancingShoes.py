import math

from draw import *

picture = Drawing('Dancing Shoes at Seven in the Morning', {
    'step': '#E9D2C0', 'sun': '#FFF0CC', 'mat': '#8E5A3C', 'stripe': '#C98D55', 'red': '#C62F45', 'light red': '#EC6A66', 'inside': '#F9D3C2', 'paper': '#A9D0CC', 'teal': '#2F7F83', 'gold': '#F2B632'})

picture.add('sun', polygon((-50, 200), (1650, -420), (1650, 260), (-50, 880)))
picture.add('mat', turn(rectangle(130, 230, 900, 780, 24), -5))
for i in range(3):
    picture.add('stripe', turn(rectangle(130, 320 + 240 * i, 900, 120), -5))

shoe = Drawing()                # from above, the toe up
shoe.add('red', blob((0, -330), (80, -250), (118, -120), (96, 40), (84, 200), (60, 290), (-60, 290), (-84, 200), (-84, 40), (-100, -120), (-66, -250)))
shoe.add('light red', blob((6, -306), (60, -240), (86, -130), (0, -110), (-70, -130), (-46, -240)))
shoe.add('inside', blob((0, -80), (62, -60), (62, 60), (54, 200), (0, 256), (-54, 200), (-54, 60), (-62, -60)))
shoe.add('red', turn(rectangle(-110, 20, 220, 48, 20), -6, 0, 40))
shoe.add('gold', ellipse(92, 36, 30))
picture.place(shoe, 400, 640, 1.16, -16, True)
picture.place(shoe, 760, 620, 1.16, 22)

# somebody has left breakfast
picture.add('paper', turn(rectangle(1130, 440, 380, 420, 12), 10, 1320, 650))
picture.add('teal', turn(rectangle(1130, 440, 380, 60), 10, 1320, 650))
horn = Drawing()
crescent = soften(ellipse(0, 0, 180, 150) - ellipse(0, 96, 124, 120), 14)
for i in range(7):
    a, b = (math.radians(-214 + 248 / 7 * (i + k)) for k in (0, 1))
    horn.add('stripe' if i % 2 else 'gold', crescent & polygon((0, 50), (400 * math.cos(a), 50 + 400 * math.sin(a)), (400 * math.cos(b), 50 + 400 * math.sin(b))))
picture.place(horn, 1316, 690, 1, 14)
for i, (x, y, angle) in enumerate([(120, 130, 20), (1130, 240, 70), (1500, 300, -30), (60, 1090, 50), (480, 1120, 10), (800, 1110, -50), (1130, 1050, 30), (1440, 1030, 80), (620, 110, 40), (940, 90, -20), (370, 110, 0), (1330, 120, 10)]):
    picture.add(('teal', 'light red', 'gold')[i % 3], turn(rectangle(x - 36, y - 22, 72, 44, 8), angle, x, y))
