from draw import *

picture = Drawing('The Last Tram', {
    'night': '#262A5E', 'dusk': '#4A62B4', 'cream': '#FFEFCB', 'red': '#E8574E', 'lamp': '#FFC637'})
RAILS = 850

picture.add('dusk', ellipse(940, 290, 425))
picture.add('cream', ellipse(940, 290, 260), star(112, 170, 84, depth=.55), star(1480, 190, 84, depth=.55))

# the bridge, and in its arch the light of the one window on the water
picture.add('dusk', rectangle(0, RAILS - 62, WIDTH, 500))
picture.add('night', *(ellipse(x, 1240, 340, 290) for x in (0, 800, 1600)))
picture.add('lamp', rectangle(740, 1050, 270, 92, 46))

tram = Drawing()        # (0, 0) is on the rails
pole = ribbon([(0, -480), (-130, -550), (-290, -616), (-450, -664)], [70, 54, 40, 32]) | ellipse(-450, -664, 34)
tram.add('cream', polygon((-530, -500), (530, -500), (562, -190), (-562, -190)))
roof = grow(polygon((-430, -546), (430, -546), (556, -500), (-556, -500)), 26)
tram.add('red', soften(roof | pole & rectangle(-600, -800, 1200, 280), 12), rectangle(-596, -216, 1192, 170, 56))
for i in range(4):
    x = -396 + 264 * i
    tram.add('lamp' if i == 2 else 'night', ellipse(x, -342, 108, 96) | rectangle(x - 108, -342, 216, 98))
tram.add('night', (ellipse(132, -320, 42) | ellipse(132, -226, 60, 64)) & rectangle(0, -442, 300, 198))
tram.add('night', *(ellipse(x, -74, 88) for x in (-330, 330)))
tram.add('lamp', ellipse(566, -136, 58))
picture.place(tram, 790, RAILS, 1.1)
