from draw import *

picture = Drawing('The Sea, in Good Order', {
    'white': '#F7FAFA', 'navy': '#16324F', 'blue': '#1F5F99', 'sky': '#4F93C4', 'pale': '#A9D0E6', 'deep': '#2A4A78',
    'cream': '#FFE9B8', 'red': '#D8503F', 'orange': '#F0853F', 'yellow': '#F9BE5A', 'wine': '#8E2F4A', 'rose': '#F2A08A', 'wood': '#5B3444'}, 'Legendary')

# the outermost ring of a wave touches all rings of the row behind it: even and odd rows share no such colour
SEA = (['white', 'blue', 'sky', 'navy'], ['pale', 'navy', 'blue', 'deep'])
SUN = (['cream', 'red', 'orange', 'wine'], ['yellow', 'wine', 'red', 'rose'])
R, STEP = 140, 74

for row in range(-1, 17):
    y = row * STEP + 90
    for column in range(-1, 7):
        x = 800 + (column - 3) * 2 * R + (row % 2) * R
        in_sun = (x - 800) ** 2 + (y - 390) ** 2 < 320 ** 2
        on_water = row in (11, 13, 15) and abs(x - 800) < (300 if row == 13 else 500)
        for ring, colour in enumerate((SUN if in_sun or on_water else SEA)[row % 2]):
            picture.add(colour, ellipse(x, y, R * (1 - ring / 4) + (0 if ring else 1)))
    if row == 7:        # a boat between two rows
        picture.add('wood', blob((1150, 500), (1300, 520), (1460, 490), (1420, 660), (1190, 660)))
        picture.add('wood', rectangle(1286, 110, 34, 420))
        picture.add('red', polygon((1290, 130), (1290, 486), (1156, 486)))
        picture.add('yellow', polygon((1316, 190), (1316, 486), (1450, 486)))
