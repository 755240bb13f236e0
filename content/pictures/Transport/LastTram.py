from draw import *

picture = Drawing('The Last Tram', {
    'night': '#262A5E', 'dusk': '#4A62B4', 'cream': '#FFEFCB', 'red': '#E8574E', 'lamp': '#FFC637'})
RAILS = 850

picture.add('dusk', ellipse(1010, 290, 440))
picture.add('cream', ellipse(1010, 290, 262))

# the bridge, and in its arches the water with the moon and the one window
picture.add('dusk', rectangle(0, RAILS - 62, WIDTH, 500))
picture.add('night', *(ellipse(x, 1240, 340, 290) for x in (0, 800, 1600)))
picture.add('lamp', rectangle(650, 1008, 290, 70, 35))
picture.add('cream', rectangle(730, 1106, 290, 64, 32))

tram = Drawing()        # (0, 0) is on the rails
tram.add('red', ribbon([(-90, -520), (-280, -600), (-470, -650)], [70, 38, 30]), ellipse(-470, -650, 32))
tram.add('cream', polygon((-530, -480), (530, -480), (560, -190), (-560, -190)))
tram.add('red', grow(polygon((-430, -524), (430, -524), (556, -478), (-556, -478)), 26), rectangle(-596, -226, 1192, 180, 56))
for i in range(5):
    x = -408 + 204 * i
    tram.add('lamp' if i == 2 else 'night', ellipse(x, -338, 82, 80) | rectangle(x - 82, -338, 164, 84))
tram.add('night', (ellipse(0, -330, 40) | ellipse(0, -240, 62, 62)) & rectangle(-82, -420, 164, 166))
tram.add('night', *(ellipse(x, -74, 88) for x in (-330, 330)))
tram.add('lamp', ellipse(566, -142, 58))
picture.place(tram, 790, RAILS, 1.1)
