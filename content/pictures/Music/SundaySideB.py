from draw import *

picture = Drawing('Sunday, Side B', {
    'table': '#F0A868', 'cream': '#FFF3DD', 'night': '#2E2A4A', 'groove': '#51497A', 'red': '#D9483F', 'teal': '#3E9C93'})

picture.add('cream', polygon((-40, -40), (420, -40), (-40, 420)))
picture.add('teal', rectangle(150, 70, 1270, 1230, 90))
x, y = 700, 680
picture.add('cream', ellipse(x, y, 500))
for radius, colour in ((462, 'night'), (390, 'groove'), (340, 'night'), (270, 'groove'), (224, 'night')):
    picture.add(colour, ellipse(x, y, radius))
shine = polygon((x, y), (x - 560, y - 300), (x - 420, y - 480)) | polygon((x, y), (x + 560, y + 300), (x + 420, y + 480))
picture.add('cream', shine & (ellipse(x, y, 390) - ellipse(x, y, 340)), shine & (ellipse(x, y, 270) - ellipse(x, y, 224)))
picture.add_halves('red', 'table', ellipse(x, y, 170), x, y, 20)
picture.add('cream', ellipse(x, y, 36))

picture.add('night', ellipse(1270, 240, 104))
picture.add('cream', ribbon([(1270, 220), (1310, 560), (1180, 800), (1040, 900)], [46, 42, 40, 44]))
picture.add('red', turn(rectangle(960, 858, 130, 82, 16), -38, 1025, 900))
picture.add('table', ellipse(1270, 240, 46))
picture.add('red', ellipse(1290, 1070, 62))

# tea within reach
picture.add('red', rectangle(1430, 560, 240, 60, 30))
picture.add('cream', ellipse(1600, 590, 130))
picture.add('night', ellipse(1600, 590, 92))
