from draw import *

picture = Drawing('The North Pole, Behind the Butter', {
    'night': '#1F2A5C', 'sky': '#2F4A8F', 'aurora': '#4FC3B0', 'light aurora': '#A8E6C1', 'ice': '#DDF0FA', 'deep ice': '#A9CDEB', 'snow': '#FFFDF9', 'butter': '#FFD65C', 'dark butter': '#E8A92E', 'red': '#E5566E', 'orange': '#F58B4C', 'black': '#26203F', 'glass': '#7FB2DE'})

picture.add('sky', ground((-50, 330), (400, 280), (900, 340), (1650, 260)))

# what the lamp does when nobody looks
for line, tone in (([(-60, 330), (250, 190), (560, 300), (900, 150), (1250, 260), (1660, 90)], 'aurora'), ([(-60, 420), (260, 300), (600, 400), (940, 260), (1280, 360), (1660, 210)], 'light aurora')):
    picture.add(tone, ribbon(line, [60, 110, 80, 120, 90, 60]))
for x, y in ((120, 90), (420, 70), (700, 110), (1060, 70), (1400, 60), (1180, 150)):
    picture.add('snow', star(x, y, 32, 4, .36))

# a shelf, then the rest of the world
picture.add('deep ice', ground((-50, 720), (300, 670), (800, 700), (1300, 660), (1650, 700)))
bottle = soften(join(rectangle(1290, 300, 110, 130, 16), blob((1290, 400), (1400, 400), (1480, 540), (1480, 800), (1210, 800), (1210, 540))), 16)
picture.add('glass', bottle)
picture.add('snow', bottle & ground((-50, 560), (1300, 540), (1400, 560), (1650, 540)))
picture.add('red', rectangle(1274, 270, 142, 56, 14))
for x, top, tone in ((130, 470, 'red'), (290, 530, 'orange')):
    picture.add(tone, rectangle(x - 66, top, 132, 300, 26))
    picture.add('snow', rectangle(x - 66, top + 90, 132, 110))
    picture.add(tone, ellipse(x, top + 145, 32))
    picture.add('butter', rectangle(x - 56, top - 40, 112, 62, 12))

picture.add('ice', ground((-50, 800), (400, 760), (800, 800), (1200, 760), (1650, 810)))

# the hut: half a pound
front = polygon((520, 560), (1000, 540), (1000, 850), (520, 880))
picture.add('deep ice', blob((430, 880), (800, 840), (1290, 830), (1250, 920), (800, 950), (470, 940)))
picture.add('butter', front)
picture.add('dark butter', polygon((1000, 540), (1190, 500), (1190, 800), (1000, 850)))
picture.add('snow', polygon((520, 560), (700, 490), (1190, 500), (1000, 545)))
picture.add('snow', blob((500, 550), (760, 530), (1020, 530), (1016, 590), (930, 640), (860, 596), (780, 660), (690, 600), (610, 650), (520, 610)))
picture.add('black', join(ellipse(720, 770, 86), rectangle(634, 770, 172, 104)))
picture.add('orange', join(ellipse(720, 780, 56), rectangle(664, 780, 112, 92)))
picture.add('sky', rectangle(1060, 610, 80, 90, 10))
picture.add('red', rectangle(880, 430, 20, 110), polygon((898, 430), (1000, 456), (898, 486)))

# it stands in the light, as long as the door is open
def penguin(x, y, size, angle, flip, scarf):
    bird = Drawing()
    bird.add('orange', ellipse(-44, 150, 46, 22), ellipse(44, 150, 46, 22))
    bird.add('black', blob((0, -170), (80, -130), (100, 0), (110, 100), (60, 156), (-60, 156), (-110, 100), (-100, 0), (-80, -130)))
    bird.add('black', blob((-90, -40), (-150, 40), (-150, 90), (-90, 50)), blob((90, -40), (160, 10), (170, 60), (96, 40)))
    bird.add('snow', blob((0, -130), (56, -130), (64, -60), (76, 60), (40, 136), (-40, 136), (-76, 60), (-64, -60), (-56, -130)))
    bird.add('black', ellipse(-30, -96, 17), ellipse(32, -96, 17))
    bird.add('orange', polygon((-30, -72), (34, -72), (4, -34)))
    bird.add(scarf, ribbon([(-84, -30), (0, -10), (84, -30)], [34, 38, 34]), polygon((30, -20), (72, -26), (84, 70), (40, 74)))
    picture.place(bird, x, y, size, angle, flip)

penguin(330, 930, 1.15, -4, False, 'red')
penguin(1330, 960, 1.05, 5, True, 'aurora')
penguin(1150, 1030, .72, -8, False, 'butter')
picture.add('snow', ground((-50, 1110), (300, 1080), (700, 1120), (1100, 1090), (1650, 1120)))
