import random

from draw import *

hues = [('red', '#B92D3F', '#EF8078'), ('orange', '#DD6A26', '#F9B070'), ('yellow', '#D9981E', '#FBD873'), ('green', '#3F7F4B', '#A0CB84'), ('teal', '#20767C', '#8CCDC6'), ('blue', '#2F58A5', '#92B7E6'), ('violet', '#6A3F8C', '#C3A0DA')]
picture = Drawing('Buttons, Nearly Sorted', {
    'velvet': '#2B2440', 'pearl': '#FFF9EE', **{name: dark for name, dark, _ in hues}, **{f'light {name}': light for name, _, light in hues}}, 'Legendary')


def holes(button, colour, count, distance, size=17):
    button.add(colour, *(ellipse(distance * math.cos(math.tau * (i + .5) / count), distance * math.sin(math.tau * (i + .5) / count), size) for i in range(count)))


def make(kind, size, dark, light):
    button = Drawing()
    button.add(dark, ellipse(0, 0, size))
    if size > 90:
        if kind == 0:
            button.add(light, ellipse(0, 0, size - 24))
            holes(button, 'velvet', 4, 36)
        elif kind == 1:
            button.add('pearl', ellipse(0, 0, size - 20))
            button.add(light, *(petal(0, 0, size - 26, 44, 60 * i, .66) for i in range(6)))
            button.add(dark, ellipse(0, 0, 26))
        elif kind == 2:
            for i in range(10):
                a, b = (math.tau * (i + k) / 10 for k in (0, 1))
                button.add(light if i % 2 else dark, ellipse(0, 0, size) & polygon((0, 0), (200 * math.cos(a), 200 * math.sin(a)), (200 * math.cos(b), 200 * math.sin(b))))
            button.add('pearl', ellipse(0, 0, 44))
            button.add(dark, ellipse(0, 0, 22))
        else:
            button.add(light, *(turn(ellipse(0, 22 - size + 18, 18), 45 * i, 0, 0) for i in range(8)))
            button.add('pearl', ellipse(0, 0, 42))
            button.add(dark, star(0, 0, 36, 5, .55))
    elif size > 66:
        if kind % 2:
            button.add(light, ellipse(0, 0, size - 19))
            holes(button, 'velvet', 2, 28)
        else:
            button.add('pearl' if kind else light, *(petal(0, 0, size - 16, 42, 72 * i, .66) for i in range(5)))
            button.add(dark, ellipse(0, 0, 19))
    elif size > 50:
        if kind % 2:
            holes(button, 'pearl', 2, 27)
        else:
            button.add(light, ellipse(0, 0, 34))
    else:
        button.add(light if kind % 2 else 'pearl', ellipse(0, 0, size - 20))
    return button


chance, placed = random.Random(4), []
for size in (98, 74, 56, 42):
    while True:     # each as close to its two neighbours as it can be
        free = []
        for _ in range(1500):
            x, y = chance.uniform(size + 19, 1581 - size), chance.uniform(size + 19, 1181 - size)
            gaps = sorted([math.hypot(x - u, y - v) - size - s for u, v, s in placed] + [min(x, 1600 - x) - size, min(y, 1200 - y) - size])
            if gaps[0] > 18:
                free.append((sum(gaps[:2]), x, y))
        if not free:
            break
        _, x, y = min(free)
        placed.append((x, y, size))
for i, (x, y, size) in enumerate(placed):
    step = min(6, max(0, int((x + y * .25 - 100) / 1700 * 7)))
    name = hues[step if i % 23 else (step + 3) % 7][0]       # nearly
    dark, light = (name, f'light {name}') if i % 3 else (f'light {name}', name)
    picture.place(make(i % 4, size, dark, light), x, y, 1, chance.uniform(0, 90))
