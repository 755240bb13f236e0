from draw import *

picture = Drawing('Up Before the Moon', {
    'night': '#242C66', 'wall': '#E8A05F', 'light wall': '#F7C58A', 'brick': '#B8553F', 'fire': '#FF9F3D', 'flame': '#FFE07A', 'white': '#FFFDF8', 'shade': '#DFD9EA', 'skin': '#8F5A40', 'black': '#2B2038', 'bread': '#D98F45', 'crust': '#A8622F', 'moon': '#FFF0C0', 'blue': '#3F7FB8', 'red': '#D9433F'})

picture.add('wall', rectangle(0, 0, 1600, 1200))
picture.add('light wall', *(rectangle(x, 0, 110, 1200) for x in range(60, 1600, 270)))
picture.add('white', rectangle(90, 110, 430, 400, 24))
picture.add('night', rectangle(120, 140, 370, 340, 12))
picture.add('moon', ellipse(300, 350, 110))
picture.add('black', ribbon([(246, 340), (270, 354), (294, 340)], [18, 18, 18]), ribbon([(318, 340), (342, 354), (366, 340)], [18, 18, 18]))
picture.add('white', star(180, 200, 30, 4, .36), star(430, 210, 30, 4, .36), rectangle(292, 110, 26, 400))

oven = join(ellipse(1270, 420, 290), rectangle(980, 420, 580, 800))
picture.add('brick', oven)
picture.add('black', join(ellipse(1270, 560, 180), rectangle(1090, 560, 360, 170)))
picture.add('fire', blob((1120, 730), (1150, 600), (1210, 660), (1260, 500), (1320, 640), (1380, 580), (1420, 730)))
picture.add('flame', blob((1200, 730), (1230, 660), (1270, 600), (1310, 670), (1340, 730)))
for y in (810, 920, 1030):
    picture.add('wall', *(rectangle(x, y, 130, 60, 8) for x in range(1000 + (y % 200) // 4, 1480, 190)))

picture.add('white', blob((500, 1240), (520, 880), (640, 740), (860, 740), (980, 880), (1000, 1240)))
picture.add('blue', polygon((610, 900), (890, 900), (930, 1240), (570, 1240)))
picture.add('skin', ellipse(750, 600, 150, 150))
picture.add('black', ribbon([(670, 590), (700, 606), (730, 590)], [18, 20, 18]), ribbon([(780, 590), (810, 606), (840, 590)], [18, 20, 18]), blob((680, 656), (750, 640), (820, 656), (800, 690), (750, 670), (700, 690)))
hat = join(ellipse(650, 380, 110, 96), ellipse(760, 340, 130, 110), ellipse(870, 390, 100, 90), rectangle(610, 400, 280, 110))
picture.add('white', hat)
picture.add('shade', hat & rectangle(560, 470, 400, 60))
picture.add('red', ribbon([(630, 750), (750, 790), (870, 750)], [46, 52, 46]))

# the first one is for whoever is awake
picture.add('crust', rectangle(-20, 1050, 640, 40))
for x in (110, 300, 490):
    loaf = ellipse(x, 1000, 108, 74)
    picture.add('bread', loaf)
    picture.add('crust', *(turn(rectangle(x + d - 12, 930, 24, 90, 10), 24, x + d, 975) for d in (-46, 6, 56)))
picture.add('skin', ribbon([(560, 900), (500, 960), (430, 940)], [80, 70, 56]))
