from draw import *

picture = Drawing('Eight, and One Who Shouts', {
    'water': '#2E7F93', 'light water': '#57A3AE', 'ripple': '#A8D5D2', 'foam': '#F6FBF4', 'wood': '#D9904A', 'dark wood': '#8C4F3A', 'red': '#D8453F', 'cream': '#FFE9C4',
    'yellow': '#F4BE3B', 'navy': '#22305A', 'skin': '#E8AE86', 'reed': '#7FB069'})

for y in (-140, 220, 580, 940, 1300):
    picture.add('light water', ribbon([(-100, y), (300, y - 60), (700, y + 30), (1100, y - 50), (1700, y + 20)], [90, 130, 110, 130, 90]))


def boat(hull, shirt, cap, blade):
    """Seen from above, its bow to the right."""
    one = Drawing()
    for i in range(8):
        x = -560 + 140 * i
        side = 1 if i % 2 else -1
        if side < 0:
            one.add('ripple', ellipse(x - 124, side * 276, 50, 36))
        one.add('cream', polygon((x + 22, side * 20), (x + 54, side * 20), (x + 8, side * 240), (x - 24, side * 240)))
        one.add(blade, turn(rectangle(x - 42, side * 262 - 50, 56, 100, 12), side * 12, x - 14, side * 262))
    one.add(hull, leaf(-830, 0, 1660, 150, 0, .5))
    for i in range(8):
        x = -560 + 140 * i
        one.add(shirt, ellipse(x, 0, 44, 88))
        one.add(cap if i != 3 else 'skin', ellipse(x + 4, 0, 34))
    one.add('navy', ellipse(-680, 0, 34, 46))
    one.add('yellow', polygon((-672, -16), (-610, -44), (-610, 44), (-672, 16)))
    return one


picture.place(boat('wood', 'red', 'foam', 'red'), 730, 330, 1, -13)
picture.place(boat('dark wood', 'navy', 'yellow', 'yellow'), 900, 880, 1, -13)
for x, y, angle in [(1590, 20, 140), (1600, 1190, 225), (10, 1200, -50), (0, 700, 0)]:
    for k in (-1, 0, 1):
        picture.add('reed', leaf(x, y, 200, 70, angle + 40 * k, .5))
