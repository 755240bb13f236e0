from draw import *

picture = Drawing('The Last Tram', {
    'night': '#262A5E', 'dusk': '#4A62B4', 'stone': '#7C8FD6', 'cream': '#FFEFCB', 'red': '#E8574E', 'lamp': '#FFC637',
    'wine': '#B23A5C', 'sand': '#F5D08C'})
RAILS = 850

picture.add('dusk', ellipse(940, 290, 425))
picture.add('cream', ellipse(940, 290, 260), star(112, 170, 84, depth=.55), star(1480, 190, 84, depth=.55))
picture.add('cream', star(62, 450, 54, depth=.55), star(1536, 470, 54, depth=.55))
picture.add('sand', ellipse(820, 130, 46), ellipse(1040, 150, 56))

# the bridge, and in its arch the light of the one window on the water
picture.add('dusk', rectangle(0, RAILS - 62, WIDTH, 500))
picture.add('night', *(ellipse(x, 1240, 340, 290) for x in (0, 800, 1600)))
for x in (0, 800, 1600):        # keystones
    picture.add('stone', polygon((x - 62, 880), (x + 62, 880), (x + 44, 1000), (x - 44, 1000)))
picture.add('lamp', rectangle(740, 1050, 270, 76, 38))
picture.add('cream', rectangle(610, 1140, 220, 60, 30), rectangle(50, 1070, 150, 60, 30), rectangle(1420, 1100, 130, 60, 30))

tram = Drawing()        # (0, 0) is on the rails
pole = ribbon([(0, -480), (-130, -550), (-290, -616), (-450, -664)], [70, 54, 40, 32]) | ellipse(-450, -664, 34)
tram.add('cream', polygon((-530, -500), (530, -500), (562, -190), (-562, -190)))
roof = grow(polygon((-430, -546), (430, -546), (556, -500), (-556, -500)), 26)
tram.add('red', soften(roof | pole & rectangle(-600, -800, 1200, 280), 12), rectangle(-596, -216, 1192, 170, 56))
for i in range(4):
    x = -396 + 264 * i
    tram.add('lamp' if i == 2 else 'night', ellipse(x, -342, 108, 96) | rectangle(x - 108, -342, 216, 98))
    if i != 2:          # half a blind, and the night below it
        tram.add('stone', (ellipse(x, -342, 108, 96) | rectangle(x - 108, -342, 216, 98)) & rectangle(x - 200, -450, 400, 92))
tram.add('night', (ellipse(132, -320, 42) | ellipse(132, -226, 60, 64)) & rectangle(0, -442, 300, 198))
tram.add('cream', rectangle(-150, -550, 300, 56, 28))
for x in (-504, -144, 0, 144):
    tram.add('wine', rectangle(x - 56, -164, 112, 66, 22))
for x in (-330, 330):
    tram.add('night', ellipse(x, -74, 88))
    tram.add('cream', ellipse(x, -74, 36))
tram.add('lamp', ellipse(566, -136, 58))
picture.place(tram, 790, RAILS, 1.1)
