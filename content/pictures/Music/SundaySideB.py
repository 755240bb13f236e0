from draw import *

picture = Drawing('Sunday, Side B', {
    'wall': '#F3C08A', 'cream': '#FFF3DD', 'night': '#2E2A4A', 'groove': '#51497A', 'red': '#D9483F', 'coral': '#EE8465', 'teal': '#3E9C93', 'gold': '#F2B23E', 'wood': '#8B4A3C'})

# sunlight on the wall, a table by the window
picture.add('cream', polygon((-40, 180), (520, -40), (1000, -40), (-40, 640)))
picture.add('teal', ground((-80, 960), (800, 950), (1680, 960)))

# the box with the record on it
picture.add('wood', rectangle(560, 850, 800, 220, 24))
picture.add('gold', rectangle(530, 1040, 860, 60, 20), rectangle(640, 950, 640, 40, 20))
picture.add('night', ellipse(960, 830, 370, 84))
picture.add('groove', ellipse(960, 824, 260, 56))
picture.add('red', ellipse(960, 820, 130, 30))

# a horn like a morning glory
picture.add('gold', ribbon([(1250, 850), (1330, 640), (1180, 480), (900, 430)], [50, 70, 120, 240]))
for first in (0, 1):
    for i in range(first, 10, 2):
        picture.add('coral' if first else 'red', petal(690, 400, 350, 236, 36 * i + 8, .72))
picture.add('gold', ellipse(690, 400, 150))
picture.add('night', ellipse(700, 404, 96))
