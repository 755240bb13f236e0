from draw import *

picture = Drawing('Dancing Shoes at Seven in the Morning', {
    'step': '#E9D2C0', 'sun': '#FFF0CC', 'mat': '#8E5A3C', 'stripe': '#C98D55', 'red': '#C62F45', 'light red': '#EC6A66', 'inside': '#F9D3C2', 'teal': '#2F7F83', 'gold': '#F2B632'})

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
picture.place(shoe, 376, 640, 1.16, -16, True)
picture.place(shoe, 784, 620, 1.16, 22)

# the flower from somebody's hair
for angle in (20, 140, 255):
    picture.add('teal', petal(1310, 650, 270, 130, angle))
for count, length, colour in ((8, 200, 'red'), (8, 136, 'light red')):
    for i in range(count):
        picture.add(colour if i % 2 else 'gold' if colour == 'red' else 'inside', petal(1310, 650, length, length * .74, 360 / count * i))
picture.add('red', ellipse(1310, 650, 44))
for i, (x, y, angle) in enumerate([(120, 130, 20), (1130, 240, 70), (1500, 300, -30), (60, 1090, 50), (480, 1120, 10), (800, 1110, -50), (1130, 1050, 30), (1440, 1030, 80), (620, 110, 40), (940, 90, -20), (370, 110, 0), (1330, 120, 10)]):
    picture.add(('teal', 'light red', 'gold')[i % 3], turn(rectangle(x - 36, y - 22, 72, 44, 8), angle, x, y))
