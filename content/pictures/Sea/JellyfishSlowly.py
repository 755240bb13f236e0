import math

from draw import *

picture = Drawing('Jellyfish, Not in a Hurry', {
    'deep': '#1F3358', 'water': '#2F5C84', 'pink': '#EFA7A9', 'coral': '#D96F7E', 'cream': '#FFEBD9', 'violet': '#8E76B8'})

for x in (60, 560, 1060):          # light from above
    picture.add('water', polygon((x + 130, -20), (x + 400, -20), (x + 180, 1220), (x - 260, 1220)))


def jellyfish(arms):
    animal = Drawing()
    for i, x in enumerate(arms):
        sway = [(x + 46 * math.sin(y / 110 + i * .5) + (x * y) / 2600, 60 + y) for y in range(0, 660 - 60 * (i % 3), 50)]
        animal.add(('violet', 'pink', 'coral')[i % 3], grow(ribbon(sway, [46 - 20 * k / len(sway) for k in range(len(sway))]) | ellipse(*sway[-1], 13), 9))
    bell = blob((0, -330), (200, -270), (320, -100), (330, 70), (0, 110), (-330, 70), (-320, -100), (-200, -270))
    animal.add('coral', join(*(ellipse(-264 + 132 * i, 84, 68, 56) for i in range(5))))
    animal.add('pink', bell)
    animal.add('cream', bell & ground((-400, 10), (-200, 46), (0, 56), (200, 46), (400, 10)))
    for i in range(4):
        animal.add('cream', turn(petal(0, -116, 128, 92, -90, .62), 90 * i + 45, 0, -108))
    animal.add('violet', ellipse(0, -108, 34))
    return animal


picture.place(jellyfish((-230, -140, -50, 50, 140, 230)), 980, 440, 1.06, 12)
picture.place(jellyfish((-180, 0, 180)), 300, 300, .56, -12)
picture.place(jellyfish((-180, 0, 180)), 300, 950, .44, 10)
