import random

from draw import *

picture = Drawing('Soup for Forty', {
    'table': '#3F6F78', 'white': '#FFFAEE', 'copper': '#B8663D', 'light copper': '#DD9360', 'soup': '#F2AE3F', 'broth': '#F9CB6D', 'carrot': '#E86C2B', 'tomato': '#CF3B35', 'pea': '#6FA34A', 'leek': '#CFE08E', 'wood': '#7A4A32', 'light wood': '#9C7A5C'})

# a bowl for everybody who can be seen from here
for i in range(12):
    a = math.tau * i / 12 + .26
    x, y = 800 + 800 * math.cos(a), 600 + 640 * math.sin(a)
    picture.add('white', ellipse(x, y, 150))
    picture.add('tomato' if i % 3 == 0 else 'pea' if i % 3 == 1 else 'copper', ellipse(x, y, 112))
    picture.add('broth', ellipse(x, y, 78))
for side in (-1, 1):
    picture.add('copper', rectangle(800 + side * 500 - 70, 500, 140, 200, 60) - rectangle(800 + side * 515 - 26, 545, 52, 110, 24))
picture.add('copper', ellipse(800, 600, 490))
picture.add('light copper', ellipse(800, 600, 455))
picture.add('soup', ellipse(800, 600, 415))
picture.add('broth', ellipse(800, 600, 290) - ellipse(800, 600, 225))

chance = random.Random(9)
taken = [(x, 600 - (x - 800) * .62, 32) for x in range(560, 1300, 60)] + [(610, 716, 130)]
kinds = ['carrot', 'tomato', 'leek', 'carrot', 'potato']
for attempt in range(6000):
    kind = kinds[attempt % len(kinds)] if attempt < 900 else 'pea'
    size = {'carrot': 58, 'pea': 27, 'leek': 50, 'tomato': 60, 'potato': 56}[kind]
    a, r = chance.random() * math.tau, (415 - size - 20) * math.sqrt(chance.random())
    x, y = 800 + r * math.cos(a), 600 + r * math.sin(a)
    if any(math.hypot(x - u, y - v) < size + s + 18 for u, v, s in taken):
        continue
    taken.append((x, y, size))
    if kind == 'carrot':
        picture.add('carrot', ellipse(x, y, size))
        picture.add('broth', star(x, y, 34, 6, .6))
    elif kind == 'leek':
        picture.add('pea', ellipse(x, y, size))
        picture.add('leek', ellipse(x, y, 29))
    elif kind == 'tomato':
        picture.add_halves('tomato', 'carrot', ellipse(x, y, size), x, y, chance.random() * 180)
    elif kind == 'potato':
        picture.add('white', turn(rectangle(x - 42, y - 38, 84, 76, 20), chance.random() * 90, x, y))
    else:
        picture.add('pea', ellipse(x, y, size))

# the ladle is an oar
oar = Drawing()
oar.add('wood', rectangle(0, -27, 1000, 54, 26))
oar.add_halves('light wood', 'wood', blob((-170, 0), (-120, -84), (10, -90), (110, -30), (110, 30), (10, 90), (-120, 84)), 0, 0, 0)
picture.place(oar, 620, 712, 1, -32)
