from draw import *

picture = Drawing('First on the Ice', {
    'ice': '#9CC9E3', 'track': '#F7FAFA', 'shore': '#D3E1EA', 'fir': '#1F4F66', 'red': '#D8503F'})

# the lake from above, and what somebody wrote on it
picture.add('shore', CANVAS - blob((60, 600), (160, 200), (520, 60), (1000, 50), (1440, 190), (1550, 560), (1450, 980), (1060, 1150), (540, 1150), (170, 990)))
line = []
for k in range(150):
    t = math.pi / 5 + k / 149 * math.pi * 1.8
    r = 270 + 170 * math.cos(5 * t)
    line.append((800 + 1.25 * r * math.cos(t), 600 + r * math.sin(t)))
picture.add('track', ribbon(line[::2], [30, 30]))
picture.add('track', ellipse(800, 600, 78) - ellipse(800, 600, 48))
for x, y, size in [(60, 130, 1.3), (250, 50, .9), (1530, 110, 1.3), (1350, 30, .8), (60, 1110, 1.3), (260, 1180, .9), (1530, 1110, 1.3), (1330, 1190, .8)]:
    picture.add('fir', star(x, y, 135 * size, 9, .62))
    picture.add('track', star(x, y, 70 * size, 9, .62))

x, y = line[-1]
skater = Drawing()
skater.add('fir', ribbon([(-10, 60), (-20, 120), (10, 190)], [44, 38, 34]), ribbon([(0, 60), (-70, 110), (-150, 120)], [44, 38, 30]))
skater.add('red', ribbon([(-30, -60), (-110, -70), (-170, -30), (-240, -60)], [40, 44, 44, 30]))
skater.add('fir', blob((10, -90), (56, -50), (40, 60), (0, 90), (-44, 60), (-40, -50)), ribbon([(0, -40), (80, -20), (150, -60)], [40, 34, 30]))
skater.add('track', ellipse(20, -124, 50))
skater.add('red', ellipse(20, -130, 56) & rectangle(-100, -260, 240, 130))
picture.place(skater, x + 20, y - 196, 1.05, 8)
