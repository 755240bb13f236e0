from draw import *

picture = Drawing('Sofa Canyon, Where the Coins Go', {
    'sky': '#FFD9A0', 'sun': '#FF9F5E', 'coral': '#F26B4E', 'light coral': '#FF9A76', 'dark coral': '#C2453F', 'deep': '#8E2F45', 'plum': '#5A2450', 'gold': '#FFC53D', 'dark gold': '#D98A1E', 'cream': '#FFF3E2', 'teal': '#2F8F8F', 'mint': '#9BD6C3', 'wood': '#D9A066', 'night': '#2E1B3A'})

picture.add('sun', ellipse(800, 350, 230))
picture.add('gold', ellipse(800, 350, 160))

def wall(points, tone, light, dark):
    cliff = blob(*points)
    picture.add(tone, cliff)
    return cliff

far = ground((-50, 520), (200, 440), (420, 480), (560, 600), (1040, 600), (1180, 470), (1420, 430), (1650, 520))
picture.add('light coral', far)
picture.add('coral', far & ground((-50, 600), (400, 560), (800, 660), (1200, 560), (1650, 610)))

# the cushions, on both sides of the gorge
left = blob((-120, 430), (260, 360), (500, 470), (590, 720), (560, 1000), (600, 1300), (-120, 1300))
right = blob((1720, 400), (1330, 330), (1110, 450), (1010, 700), (1050, 980), (1000, 1300), (1720, 1300))
for cliff, x in ((left, 500), (right, 1110)):
    picture.add('dark coral', cliff)
    picture.add('coral', cliff & move(cliff, -70 if x < 800 else 70, -60))
    picture.add('light coral', cliff & move(cliff, -150 if x < 800 else 150, -250) & ground((-50, 560), (300, 620), (800, 560), (1300, 600), (1650, 560)))
for x, y, tone in ((200, 560, 'gold'), (1390, 540, 'gold'), (260, 880, 'gold'), (1340, 870, 'gold')):
    for a in range(0, 360, 60):
        picture.add('dark coral', petal(x, y, 150, 34, a + 10, .5))
    picture.add(tone, ellipse(x, y, 46))
    picture.add('dark gold', ellipse(x - 2, y + 4, 20))

# down there, what went missing
gorge = polygon((560, 760), (1040, 740), (1080, 1300), (520, 1300))
picture.add('deep', gorge - left - right)
floor = ground((-50, 1080), (600, 1060), (800, 1090), (1000, 1060), (1650, 1090)) - left - right
picture.add('plum', floor)
for x, y, r in ((700, 1090, 66), (880, 1120, 76)):
    picture.add('dark gold', ellipse(x, y + 14, r, r * .6))
    picture.add('gold', ellipse(x, y, r, r * .6))
    picture.add('cream', star(x, y, 26, 5, .5))

# a bridge, of pencil
picture.add('night', ribbon([(420, 730), (1200, 690)], [70, 70]))
pencil = polygon((400, 680), (1130, 640), (1134, 700), (404, 742))
picture.add('gold', pencil)
picture.add('dark gold', pencil & polygon((300, 716), (1200, 668), (1200, 760), (300, 800)))
picture.add('wood', polygon((1128, 640), (1230, 664), (1132, 702)))
picture.add('night', polygon((1186, 652), (1240, 664), (1188, 684)))
picture.add('mint', polygon((404, 680), (340, 684), (344, 746), (408, 742)))
picture.add('teal', ellipse(342, 714, 34, 34))

# an expedition
mouse = Drawing()
mouse.add('teal', ellipse(-70, 10, 66, 86))
mouse.add('mint', ellipse(-78, -78, 60, 30))
mouse.add('cream', ellipse(0, 20, 74, 92))
mouse.add('wood', ellipse(-36, -150, 46), ellipse(52, -160, 46))
mouse.add('cream', blob((-70, -110), (0, -160), (80, -130), (124, -70), (60, -40), (-40, -44)))
mouse.add('night', ellipse(30, -102, 18), ellipse(122, -74, 20))
mouse.add('dark coral', ribbon([(-50, -36), (10, -24), (66, -38)], [28, 30, 28]))
mouse.add('night', rectangle(-50, 96, 40, 34, 12), rectangle(20, 96, 40, 34, 12))
mouse.add('wood', ribbon([(96, -30), (104, 120)], [20, 20]))
picture.place(mouse, 760, 540, .95, -3)
