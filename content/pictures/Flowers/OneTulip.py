from draw import *

picture = Drawing('One Tulip, Very Close', {
    'morning': '#FBEBD6', 'wine': '#9C2743', 'red': '#D4475A', 'rose': '#F7B3A3', 'leaf': '#4F7A58'})


def tulip_petal(dark, light, x, length, width, angle):
    picture.add_halves(dark, light, petal(x, 1120, length, width, angle, .5, .62), x, 1120, angle)


picture.add('rose', polygon((-80, 500), (1680, -120), (1680, 420), (-80, 1040)))
picture.add('leaf', ribbon([(800, 1060), (800, 1300)], [110, 110]))
picture.add_leaf('leaf', 'morning', 640, 1400, 1000, 330, -128)
picture.add_leaf('morning', 'leaf', 960, 1400, 1000, 330, -52)
picture.add('red', petal(770, 1120, 1090, 460, -101, .5, .62), petal(830, 1120, 1090, 460, -79, .5, .62))
tulip_petal('wine', 'red', 740, 1030, 580, -111)
tulip_petal('red', 'wine', 860, 1030, 580, -69)
tulip_petal('rose', 'morning', 800, 880, 690, -84)
picture.add('leaf', soften(ribbon([(800, 1130), (800, 1300)], [110, 110]) | ellipse(800, 1120, 110, 44), 20))
# dew
for x, y, size, colour in ((660, 640, 40, 'rose'), (1000, 760, 34, 'morning'), (1280, 620, 34, 'morning'), (455, 560, 30, 'morning')):
    picture.add(colour, petal(x, y - size * 1.6, size * 2.8, size * 1.7, 90, .7))
