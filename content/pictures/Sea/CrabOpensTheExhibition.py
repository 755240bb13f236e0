from draw import *

picture = Drawing('The Crab Opens the Exhibition', {
    'deep': '#1F5F7F', 'water': '#2F86A3', 'light': '#7FC6D0', 'sand': '#F2D9A0', 'crab': '#F0603F', 'dark crab': '#B83A3F', 'light crab': '#FFA07A', 'white': '#FFFDF8', 'black': '#24203F', 'ribbon': '#FFC53D', 'gold': '#C98A2F', 'pink': '#F59AB0', 'green': '#4FA37A', 'plum': '#6B4A8F'})

picture.add('water', polygon((260, -20), (760, -20), (480, 1200), (-60, 1200)), polygon((1060, -20), (1380, -20), (1600, 900), (1180, 900)))
for x, y, w, h, tone, thing in ((130, 120, 330, 270, 'pink', 'plum'), (640, 80, 320, 260, 'light', 'green'), (1150, 130, 330, 270, 'plum', 'pink')):
    picture.add('gold', rectangle(x, y, w, h, 10))
    picture.add(tone, rectangle(x + 32, y + 32, w - 64, h - 64))
    picture.add(thing, blob((x + 80, y + h - 32), (x + 90, y + 130), (x + w / 2, y + 80), (x + w - 90, y + 130), (x + w - 80, y + h - 32)))
    picture.add('white', ellipse(x + w / 2 - 30, y + 160, 20), ellipse(x + w / 2 + 30, y + 160, 20))
picture.add('sand', ground((-50, 1000), (500, 960), (1100, 1010), (1650, 960)))

for side in (-1, 1):
    for k, y in enumerate((800, 880, 950)):
        picture.add('dark crab', ribbon([(800 + side * 200, y - 40), (800 + side * (400 - k * 20), y - 20 + k * 10), (800 + side * (450 - k * 30), y + 90 + k * 14)], [44, 38, 24]))
    picture.add('crab', ribbon([(800 + side * 240, 760), (800 + side * 400, 700), (800 + side * 420, 590)], [64, 58, 50]))
    claw = ellipse(800 + side * 430, 490, 110, 120) - polygon((800 + side * 430, 500), (800 + side * 380, 320), (800 + side * 500, 330))
    picture.add('crab', claw)
shell = blob((540, 780), (640, 650), (800, 610), (960, 650), (1060, 780), (960, 920), (800, 960), (640, 920))
picture.add('crab', shell)
picture.add('light crab', shell & ellipse(760, 680, 190, 70))
for x in (710, 890):
    picture.add('crab', ribbon([(x, 660), (x, 560)], [30, 28]))
    picture.add('white', ellipse(x, 530, 58))
    picture.add('black', ellipse(x + 8, 540, 27))
picture.add('black', ribbon([(730, 800), (800, 830), (872, 796)], [20, 26, 20]), polygon((770, 880), (800, 900), (770, 924)), polygon((830, 880), (800, 900), (830, 924)))

picture.add('gold', rectangle(60, 760, 40, 340, 14), rectangle(1500, 760, 40, 340, 14), ellipse(80, 750, 36), ellipse(1520, 750, 36))
picture.add('ribbon', ribbon([(80, 820), (400, 1040), (760, 1090)], [56, 60, 56]), ribbon([(840, 1090), (1200, 1040), (1520, 820)], [56, 60, 56]))
for x, y, r in ((520, 430, 28), (580, 360, 22), (1080, 430, 26), (1050, 340, 20)):
    picture.add('light', ellipse(x, y, r))
