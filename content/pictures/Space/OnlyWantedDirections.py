from draw import *

picture = Drawing('The Visitor Only Wanted Directions', {
    'night': '#1C2A52', 'sky': '#2F4780', 'beam': '#F7E79A', 'light beam': '#FFF6CF', 'grass': '#3F8A5E', 'dark grass': '#28604C', 'ship': '#A9B4D6', 'light ship': '#DCE2F2', 'dome': '#7FD6CF', 'red': '#E5514E', 'green': '#8CCF5C', 'white': '#FFFDF5', 'black': '#2B2140', 'pink': '#F59AA8', 'gold': '#FFC53D'})

picture.add('sky', ground((-50, 420), (500, 340), (1100, 420), (1650, 350)))
for x, y in ((120, 110), (330, 260), (1290, 90), (1480, 260), (1180, 300), (90, 470), (1530, 520)):
    picture.add('white', star(x, y, 32, 4, .36))
picture.add('dark grass', ground((-50, 850), (400, 800), (1000, 850), (1650, 790)))
cone = polygon((600, 420), (1000, 420), (1330, 1090), (270, 1090))
picture.add('beam', cone)
picture.add('light beam', polygon((700, 420), (900, 420), (1060, 1090), (540, 1090)))
picture.add('grass', ground((-50, 1040), (500, 1000), (1100, 1050), (1650, 990)))

picture.add('dome', ellipse(800, 250, 190, 180))
picture.add('green', ellipse(800, 250, 92, 100), ellipse(740, 140, 20), ellipse(860, 140, 20))
picture.add('white', ellipse(764, 236, 36, 42), ellipse(840, 236, 36, 42))
picture.add('black', ellipse(768, 250, 18), ellipse(836, 250, 18))
picture.add('ship', ellipse(800, 370, 420, 110))
picture.add('light ship', ellipse(800, 336, 360, 70))
picture.add('red', *(ellipse(x, y, 32) for x, y in ((500, 380), (650, 420), (950, 420), (1100, 380))))
picture.add('gold', ellipse(800, 434, 34))

# a cow, who knows the way but not to there
cow = Drawing()
for x in (-170, -90, 90, 170):
    cow.add('white', rectangle(x - 32, 80, 64, 160, 10))
    cow.add('black', rectangle(x - 32, 206, 64, 40, 8))
body = blob((-250, -20), (-200, -110), (0, -120), (200, -110), (260, -10), (240, 120), (0, 150), (-230, 120))
cow.add('white', body)
cow.add('black', body & ellipse(-120, -50, 90, 80), body & ellipse(120, 50, 100, 70))
cow.add('pink', ellipse(60, 142, 70, 36))
cow.add('white', blob((-360, -190), (-220, -200), (-190, -80), (-240, 10), (-340, 10), (-390, -80)))
cow.add('pink', ellipse(-300, -10, 90, 56))
cow.add('black', ellipse(-330, -100, 19), ellipse(-256, -100, 19), ellipse(-328, -6, 16), ellipse(-270, -6, 16), blob((-220, -190), (-130, -230), (-120, -160), (-200, -140)))
cow.add('gold', ribbon([(-350, -190), (-380, -250)], [24, 20]), ribbon([(-240, -200), (-220, -260)], [24, 20]))
picture.place(cow, 890, 880, .9)

# the map, the wrong way up
picture.add('white', polygon((360, 850), (470, 830), (470, 1010), (360, 1030)), polygon((580, 850), (690, 830), (690, 1010), (580, 1030)))
picture.add('light ship', polygon((470, 830), (580, 850), (580, 1030), (470, 1010)))
picture.add('red', ellipse(630, 900, 24), ellipse(416, 960, 20))
picture.add('dome', ellipse(526, 930, 34, 50))
