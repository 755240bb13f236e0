from draw import *

picture = Drawing('The Last Candle Would Like to Stay', {
    'room': '#3B2F6B', 'light room': '#54458F', 'glow': '#F2A65C', 'light glow': '#FFD08A', 'cake': '#F59AB5', 'dark cake': '#D9668F', 'cream': '#FFF6E6', 'sponge': '#E0A05F', 'blue': '#5FA8D6', 'green': '#6FBF8F', 'red': '#E0453F', 'yellow': '#FFD23F', 'black': '#241C40', 'plate': '#C9D5EE'})

for x in range(0, 1700, 320):
    picture.add('light room', rectangle(x, 0, 160, 1200))
picture.add('glow', ellipse(800, 360, 480, 400))
picture.add('light glow', ellipse(800, 320, 280, 260))

for x, tone in ((70, 'red'), (250, 'yellow'), (430, 'blue'), (1060, 'green'), (1240, 'red'), (1420, 'yellow')):
    picture.add(tone, polygon((x, 60), (x + 130, 60), (x + 65, 190)))
picture.add('cream', rectangle(0, 44, 560, 22), rectangle(1040, 44, 560, 22))

picture.add('plate', ellipse(800, 1080, 640, 80))
picture.add('sponge', rectangle(290, 760, 1020, 320, 50))
picture.add('cream', rectangle(290, 890, 1020, 50))
icing = blob((270, 720), (800, 670), (1330, 720), (1320, 860), (1240, 900), (1170, 810), (1080, 900), (980, 810), (880, 910), (780, 810), (680, 900), (580, 810), (480, 910), (390, 820), (300, 870))
picture.add('cake', icing)
picture.add('dark cake', ellipse(800, 736, 470, 50))
for i, x in enumerate(range(400, 1240, 130)):
    picture.add('red', ellipse(x, 980, 34))

# six have gone out already
for x, tone in ((470, 'blue'), (590, 'green'), (1000, 'yellow'), (1120, 'blue')):
    picture.add(tone, rectangle(x - 22, 560, 44, 180, 10))
    picture.add('black', rectangle(x - 10, 526, 20, 40, 6))
    picture.add('plate', ribbon([(x, 510), (x - 24, 440), (x + 14, 380), (x - 10, 320)], [18, 26, 24, 18]))
picture.add('red', rectangle(746, 470, 108, 280, 24))
picture.add('cream', *(polygon((746, y + 40), (854, y), (854, y + 34), (746, y + 74)) for y in (620, 690)))
picture.add('yellow', blob((800, 170), (880, 310), (890, 410), (800, 480), (710, 410), (720, 310)))
picture.add('cream', blob((800, 300), (842, 380), (800, 450), (758, 380)))
picture.add('black', ellipse(776, 540, 17), ellipse(826, 540, 17), ribbon([(780, 584), (800, 574), (822, 584)], [18, 18, 18]))
picture.add('yellow', ribbon([(760, 590), (690, 620), (650, 580)], [24, 22, 20]), ribbon([(840, 590), (910, 620), (950, 580)], [24, 22, 20]))
