from draw import *

picture = Drawing('Somebody Has Been at the Moon', {
    'space': '#1E1B4B', 'violet': '#3B2F7A', 'cheese': '#FFD65C', 'light cheese': '#FFE99A', 'hole': '#E0A02F', 'star': '#FFF6D8', 'mouse': '#B9B4D0', 'light mouse': '#E9E4F2', 'pink': '#F59AB0', 'red': '#E0503F', 'dark red': '#A8303F', 'teal': '#4FC0B5', 'night': '#17122F'})

picture.add('violet', ellipse(760, 560, 760, 620))
for x, y, s in ((120, 140, 44), (1440, 130, 50), (1520, 620, 36), (90, 700, 36), (260, 1060, 44), (1330, 1090, 40), (960, 60, 32)):
    picture.add('star', star(x, y, s, 4, .36))

moon = ellipse(680, 560, 450)
bites = join(ellipse(1110, 340, 130), ellipse(1160, 500, 120), ellipse(1120, 660, 120), ellipse(1030, 240, 90))
rest = moon - bites
picture.add('cheese', rest)
picture.add('light cheese', rest & ellipse(610, 500, 400))
for x, y, r in ((520, 380, 74), (760, 300, 46), (460, 640, 56), (700, 620, 90), (850, 800, 60), (600, 850, 40), (330, 520, 40), (890, 480, 40)):
    picture.add('hole', ellipse(x, y, r))

# crumbs, and an alibi
for x, y, r in ((1090, 830, 28), (1180, 900, 22), (1040, 930, 20)):
    picture.add('cheese', ellipse(x, y, r))
rocket = Drawing()
rocket.add('red', polygon((-90, 70), (-200, 190), (-80, 160)), polygon((90, 70), (200, 190), (80, 160)))
rocket.add('light mouse', blob((0, -300), (100, -160), (116, 40), (80, 160), (-80, 160), (-116, 40), (-100, -160)))
rocket.add('red', blob((0, -310), (84, -196), (0, -180), (-84, -196)))
rocket.add('teal', ellipse(0, -60, 86))
rocket.add('mouse', ellipse(-48, -110, 38), ellipse(48, -110, 38), ellipse(0, -50, 62, 56))
rocket.add('pink', ellipse(0, -24, 20))
rocket.add('night', ellipse(-24, -58, 16), ellipse(26, -58, 16))
rocket.add('dark red', rectangle(-80, 110, 160, 50, 16))
rocket.add('cheese', blob((-54, 160), (54, 160), (30, 250), (0, 330), (-30, 250)))
picture.place(rocket, 1330, 420, .92, 24)
