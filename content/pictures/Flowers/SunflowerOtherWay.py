from draw import *

picture = Drawing('Sunflower Looking the Other Way', {
    'sky': '#BFE0E6', 'cloud': '#FFFBEF', 'hill': '#8DBB8A', 'field': '#4C8C57', 'dark leaf': '#2E6147', 'leaf': '#6DA85C', 'light leaf': '#A9CF78', 'gold': '#F2A51E', 'yellow': '#FCCB3C', 'pale yellow': '#FDE58C', 'seed': '#5A3326', 'brown': '#8C5530'})

picture.add('cloud', cloud(330, 170, 380), cloud(1240, 130, 460))
picture.add('hill', ground((-80, 300), (400, 240), (1000, 320), (1680, 250)))
picture.add('field', ground((-80, 400), (700, 430), (1680, 390)))

good = Drawing()
for colour, first in (('gold', 0), ('yellow', 1)):
    good.add(colour, *(leaf(0, 0, 232, 98, 360 / 14 * i, .62) for i in range(first, 14, 2)))
good.add('brown', ellipse(0, 0, 116))
good.add('seed', ellipse(0, 0, 74))
other = Drawing()
for colour, first in (('yellow', 0), ('pale yellow', 1)):
    other.add(colour, *(leaf(0, 0, 240, 98, 360 / 14 * i, .62) for i in range(first, 14, 2)))
for colour, first in (('dark leaf', 0), ('leaf', 1)):
    other.add(colour, *(leaf(0, 0, 158, 86, 360 / 10 * i, .5) for i in range(first, 10, 2)))
other.add('light leaf', ellipse(0, 0, 56))

plants = [(180, 400, .74, good), (560, 370, .7, good), (960, 400, .72, good), (1370, 380, .76, good), (370, 800, 1.05, good), (1290, 830, 1.08, good), (830, 770, 1.16, other)]
for i, (x, y, size, head) in enumerate(plants):
    picture.add('light leaf' if head is other else 'leaf', ribbon([(x, y), (x + 10, y + 300), (x, 1300)], [34 * size, 40 * size, 46 * size]))
    if y > 600:
        for angle in (-158, -22):
            picture.add_leaf('dark leaf', 'leaf', x, y + 370, 300, 170, angle)
    picture.place(head, x, y, size, 9 * i)
