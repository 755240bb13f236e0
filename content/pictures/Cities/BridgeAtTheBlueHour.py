from draw import *

picture = Drawing('Bridge at the Blue Hour', {
    'sky': '#8CA6DC', 'glow': '#F6CDB8', 'town': '#6076B8', 'river': '#3D4F97', 'night': '#232D62', 'lamp': '#FFD872'})

picture.add('glow', ground((-80, 300), (500, 330), (1000, 290), (1680, 320)))
for x, width, height, tip in ((-30, 200, 260, 80), (170, 130, 390, 170), (300, 190, 280, 70), (1090, 180, 300, 70), (1270, 140, 430, 190), (1410, 230, 270, 80)):
    picture.add('town', polygon((x, 720), (x, 720 - height), (x + width / 2, 720 - height - tip), (x + width, 720 - height), (x + width, 720)))
picture.add('river', rectangle(-20, 700, 1700, 600))

arches = [ellipse(x, 700, r) for x, r in ((800, 225), (310, 150), (1290, 150))]
deck = polygon((-80, 560), (300, 480), (800, 420), (1300, 480), (1680, 560), (1680, 700), (-80, 700))
picture.add('night', deck)
picture.add('town', stretch(deck, 1, -.82, 800, 700))
picture.add('glow', *arches)
picture.add('sky', *(arch & rectangle(0, 700, 1600, 400) for arch in arches))
for x, y in ((310, 486), (555, 456), (800, 426), (1045, 456), (1290, 486)):
    picture.add('night', rectangle(x - 11, y - 120, 22, 140))
    picture.add('lamp', ellipse(x, y - 134, 36))
for x, y in ((310, 990), (555, 1030), (800, 1060), (1045, 1030), (1290, 990)):
    picture.add('lamp', rectangle(x - 60, y, 120, 34, 17), rectangle(x - 34, y + 62, 68, 32, 16))
# one boat, going home
picture.add('night', blob((660, 712), (800, 728), (940, 712), (890, 780), (710, 780)))
picture.add('night', rectangle(786, 600, 24, 130))
picture.add('lamp', ellipse(798, 596, 34))
