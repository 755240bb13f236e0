from draw import *

picture = Drawing('The Lighthouse Wanted to See the Sea', {
    'sky': '#F7B79A', 'glow': '#FFDDB0', 'sea': '#2F7FA3', 'dark sea': '#1F5F86', 'light sea': '#6CB8CC', 'whale': '#3B4A8F', 'light whale': '#5F73BC', 'belly': '#E6ECF7', 'red': '#E0453F', 'white': '#FFFDF5', 'gold': '#FFD45C', 'rock': '#8A6A7A', 'green': '#5FA05A', 'black': '#241F40'})

picture.add('glow', ellipse(560, 560, 720, 480))
picture.add('white', cloud(40, 290, 280), cloud(1180, 200, 340))
picture.add('dark sea', ground((-50, 800), (1650, 800)))

# it has never been further than the rocks
picture.add('gold', polygon((760, 190), (1660, 60), (1660, 330)), polygon((560, 190), (-60, 90), (-60, 330)))
tower = polygon((570, 300), (750, 300), (800, 760), (520, 760))
picture.add('white', tower)
picture.add('red', *(tower & rectangle(400, y, 600, 90) for y in (390, 570)))
picture.add('black', rectangle(546, 270, 228, 40, 10))
picture.add('gold', rectangle(590, 150, 140, 124))
picture.add('red', polygon((560, 160), (660, 60), (760, 160)))
picture.add('black', rectangle(624, 650, 72, 110, 30))
picture.add('white', ellipse(626, 206, 24), ellipse(694, 206, 24))
picture.add('black', ellipse(632, 210, 16), ellipse(700, 210, 16))
picture.add('rock', blob((430, 790), (500, 720), (660, 740), (820, 720), (890, 790)))
picture.add('green', ellipse(500, 740, 40, 28), ellipse(840, 744, 34, 24))

body = blob((150, 900), (260, 780), (600, 740), (980, 780), (1180, 900), (1330, 840), (1400, 700), (1500, 660), (1520, 760), (1460, 900), (1300, 1060), (980, 1140), (500, 1140), (230, 1060))
picture.add('whale', body)
picture.add('whale', blob((1390, 720), (1290, 640), (1260, 560), (1360, 570), (1440, 660)), blob((1440, 700), (1480, 590), (1570, 540), (1590, 630), (1520, 740)))
picture.add('light whale', body & blob((200, 860), (300, 790), (600, 750), (900, 790), (700, 840), (380, 860)))
under = body & blob((100, 990), (400, 1010), (800, 1040), (1250, 1010), (1200, 1250), (100, 1250))
picture.add('belly', under)
picture.add('light whale', *(under & ribbon([(x, 1000), (x + 10, 1160)], [20, 20]) for x in (420, 540, 660, 780)))
picture.add('white', ellipse(330, 920, 40))
picture.add('black', ellipse(322, 924, 22), ribbon([(170, 970), (240, 1000), (330, 996)], [18, 22, 18]))
picture.add('sea', ground((-50, 1070), (300, 1110), (700, 1060), (1100, 1110), (1650, 1060)))
picture.add('light sea', ribbon([(80, 1150), (220, 1134), (360, 1156)], [18, 28, 18]), ribbon([(980, 1160), (1140, 1140), (1300, 1160)], [18, 28, 18]))
picture.add('white', *(ellipse(x, y, r) for x, y, r in ((1180, 1080, 36), (1240, 1090, 44), (1310, 1080, 34))))
