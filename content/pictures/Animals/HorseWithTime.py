from draw import *

picture = Drawing('A Horse With Time', {
    'sky': '#F3D9C0', 'hill': '#C9B4A6', 'coat': '#9C5A3C', 'shade': '#7A4232', 'mane': '#2E2433', 'light mane': '#5B4658', 'white': '#FFF9EF',
    'red': '#C8413B', 'gold': '#E8AE3C'})

picture.add('white', blob((900, -50), (1700, -50), (1700, 640), (1300, 560), (1000, 330)))
picture.add('hill', ground((-100, 820), (400, 900), (900, 960), (1300, 860), (1700, 900)))
picture.add('gold', ground((-100, 1050), (700, 1090), (1200, 1010), (1700, 1060)))

head = blob((640, 170), (720, 200), (810, 270), (900, 400), (985, 540), (1060, 680), (1120, 790), (1126, 870), (1070, 930), (990, 920), (930, 840), (860, 760), (760, 730), (660, 690), (600, 560), (560, 350))
neck = blob((660, 170), (500, 150), (320, 220), (130, 390), (-60, 640), (-200, 1000), (-200, 1400), (860, 1400), (760, 1180), (690, 960), (680, 700), (740, 420))
picture.add('shade', leaf(735, 235, 210, 96, -62, .4))
picture.add('shade', neck)
picture.add('coat', neck & blob((640, 170), (300, 200), (-100, 500), (-200, 1400), (600, 1400), (540, 1000), (560, 760), (700, 500)))
picture.add('coat', head)
picture.add('white', head & blob((800, 240), (870, 400), (960, 570), (1070, 760), (1180, 760), (1000, 400), (860, 200)))
picture.add('shade', head & blob((1150, 780), (1040, 800), (960, 850), (960, 1000), (1200, 1000)))
picture.add('mane', blob((1046, 826), (1080, 806), (1100, 836), (1076, 866), (1046, 860)))

# a bridle for Sundays
picture.add('red', head & ribbon([(820, 800), (900, 690), (1060, 590)], [56, 56, 56]))
picture.add('red', head & ribbon([(900, 690), (760, 480), (640, 200)], [50, 50, 50]))
picture.add('gold', ellipse(893, 690, 44))
picture.add('red', ellipse(893, 690, 20))
picture.add('gold', *(ellipse(x, y, 17) for x, y in ((776, 506), (722, 400), (826, 590))))
picture.add('mane', ribbon([(806, 436), (850, 462), (896, 436)], [22, 30, 22]))

picture.add('coat', leaf(655, 240, 230, 110, -82, .4))
picture.add('shade', leaf(656, 214, 150, 50, -82, .4))
# it has been combed
crest = [(650, 190), (560, 168), (460, 176), (360, 222), (260, 300), (170, 396), (80, 510), (0, 630)]
for i, (x, y) in enumerate(crest[::-1]):
    drop = 420 + 30 * (i % 3)
    picture.add(('mane', 'light mane')[i % 2], ribbon([(x, y), (x + 16, y + drop * .35), (x - 6, y + drop * .7), (x + 30, y + drop)], [76, 108, 132, 146, 150, 144, 126, 98, 62, 18]))
for points, colour in (([(640, 180), (740, 230), (790, 330), (780, 430)], 'light mane'), ([(640, 176), (760, 200), (850, 290), (880, 390)], 'mane')):
    picture.add(colour, ribbon(points, [50, 74, 60, 20]))
for x, y, size in [(560, 330, 1), (436, 440, .9), (330, 330, .8), (250, 560, 1), (120, 560, .8), (130, 800, .95), (690, 190, .8), (440, 262, .75), (650, 480, .9)]:
    picture.add('white', *(petal(x, y, 62 * size, 52 * size, 72 * k - 90, .66) for k in range(5)))
    picture.add('gold', ellipse(x, y, 21 * size))
