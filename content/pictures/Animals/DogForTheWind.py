from draw import *

picture = Drawing('The Dog Who Rides for the Wind', {
    'sky': '#A9DCCB', 'cream': '#FFF4E0', 'red': '#D8453F', 'dark': '#33264D', 'dog': '#E9A13B'})

picture.add('cream', cloud(1330, 210, 420), cloud(760, 110, 260))
picture.add('cream', ground((500, 900), (900, 830), (1300, 880), (1700, 800)))
picture.add('dog', ground((500, 1010), (900, 960), (1300, 1010), (1700, 950)))
picture.add('dark', rectangle(0, 1120, WIDTH, 100))

# the tram, cut by the frame
picture.add('red', rectangle(-100, -60, 640, 1220, 60))
picture.add('cream', rectangle(-100, 120, 640, 660))
picture.add('dark', rectangle(-100, 180, 560, 540, 40))
picture.add('cream', rectangle(-100, 900, 640, 50))

# one ear is still at the last stop
picture.add('dog', ribbon([(240, 900), (480, 720), (690, 600), (850, 450)], [420, 350, 300, 240]) - rectangle(-100, 720, 640, 600))
picture.add('red', blob((1150, 480), (1060, 510), (990, 560), (920, 640), (960, 690), (1040, 660), (1110, 600), (1160, 520)))
picture.add('dog', blob((740, 360), (810, 270), (930, 250), (1030, 330), (1140, 372), (1220, 420), (1210, 490), (1100, 530), (980, 566), (850, 570), (750, 490)))
picture.add('cream', blob((1010, 420), (1100, 392), (1190, 400), (1216, 450), (1190, 500), (1100, 526), (1010, 520), (970, 470)))
picture.add('dark', blob((1150, 380), (1200, 366), (1252, 396), (1240, 440), (1196, 446), (1160, 420)))
picture.add('dark', ribbon([(910, 390), (950, 358), (1000, 384)], [20, 26, 20]))
picture.add('dark', blob((880, 340), (800, 262), (690, 232), (590, 150), (566, 210), (600, 320), (680, 410), (780, 460), (870, 430)))
# and a scarf
picture.add('red', soften(ribbon([(640, 480), (720, 590), (810, 690)], [90, 96, 90]) | ribbon([(710, 570), (580, 560), (440, 510), (300, 580)], [70, 80, 84, 96]), 40))
