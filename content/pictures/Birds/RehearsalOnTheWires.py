from draw import *

picture = Drawing('Rehearsal on the Wires', {
    'sky': '#F7B46B', 'glow': '#FFD98F', 'sun': '#FFF2C0', 'wire': '#4A2F4F', 'pole': '#6B4038', 'blue': '#3F74B5', 'light blue': '#8FBDE6', 'red': '#D9453F', 'light red': '#F59A86', 'green': '#3F8F6B', 'light green': '#A3D39C', 'beak': '#F2902F', 'white': '#FFFDF5', 'black': '#2B1F38', 'hill': '#B5614F'})

picture.add('glow', ellipse(1080, 720, 620, 480))
picture.add('sun', ellipse(1080, 760, 230))
picture.add('hill', ground((-50, 1010), (500, 940), (1000, 1020), (1650, 950)))
for y in (300, 440, 580, 720, 860):
    picture.add('wire', ribbon([(-60, y - 20), (500, y + 16), (1100, y + 16), (1660, y - 20)], [18] * 4))
picture.add('pole', rectangle(100, 120, 60, 1100), rectangle(40, 200, 180, 40, 10))

def bird(x, y, tone, light, flip=False, loud=False):
    one = Drawing()
    one.add(tone, polygon((90, -20), (200, 40), (190, 90), (70, 40)))
    one.add('beak', ellipse(-20, 90, 20, 18), ellipse(30, 90, 20, 18))
    one.add(tone, ellipse(0, 0, 106, 92))
    one.add(light, blob((-90, 10), (-40, 0), (10, 40), (0, 86), (-60, 76)))
    one.add(tone, ellipse(-56, -66, 70, 64))
    if loud:
        one.add('beak', polygon((-110, -90), (-190, -120), (-116, -56)), polygon((-116, -60), (-176, -20), (-100, -30)))
    else:
        one.add('beak', polygon((-114, -86), (-186, -60), (-112, -40)))
    one.add('white', ellipse(-70, -84, 28))
    one.add('black', ellipse(-74, -82, 17))
    picture.place(one, x, y, 1, 0, flip)

bird(430, 216, 'blue', 'light blue')
bird(700, 640, 'red', 'light red', loud=True)
bird(930, 360, 'green', 'light green')
bird(1180, 500, 'blue', 'light blue', loud=True)
bird(1420, 776, 'red', 'light red')
bird(420, 776, 'green', 'light green')

# the conductor has brought a worm
picture.add('black', ellipse(830, 1060, 120, 110), polygon((930, 1040), (1060, 1110), (920, 1130)), ellipse(770, 960, 76))
picture.add('beak', polygon((710, 930), (630, 960), (714, 990)))
picture.add('white', ellipse(758, 944, 30), blob((740, 1060), (800, 1040), (820, 1130), (760, 1150)))
picture.add('black', ellipse(752, 946, 17))
picture.add('light red', ribbon([(640, 960), (560, 900), (500, 940), (440, 890)], [22, 24, 24, 20]))
