from draw import *

picture = Drawing('Astronaut Watering a Plant', {
    'space': '#1C2452', 'haze': '#2F3C7E', 'glow': '#4A5BA8', 'ground': '#EBCBA8', 'crater': '#CBA08E', 'earth': '#43B0D9', 'land': '#B5DE7A',
    'white': '#FFFAF0', 'suit': '#D5DCEE', 'orange': '#FF8A3C', 'visor': '#F7B9A0', 'ink': '#33264F', 'can': '#F4C430', 'water': '#8FE3F2',
    'leaf': '#2F9B6B', 'light leaf': '#8FD36A', 'pot': '#D9536B'})

picture.add('haze', ellipse(800, 700, 800))
picture.add('glow', ellipse(800, 760, 560))
for x, y, size in [(130, 150, 34), (420, 90, 26), (700, 130, 34), (1130, 70, 28), (1500, 420, 32), (90, 560, 28), (300, 330, 28)]:
    picture.add('white', star(x, y, size, 4, .45))
picture.add('earth', ellipse(1330, 230, 150))
picture.add('land', ellipse(1330, 230, 150) & join(blob((1230, 110), (1330, 100), (1360, 180), (1290, 260), (1210, 230)), blob((1380, 270), (1480, 230), (1480, 350), (1390, 350))))
picture.add('ground', ellipse(800, 1800, 960))
for x, y, r in [(250, 1110, 90), (690, 1050, 110), (1000, 1130, 90), (1440, 1150, 80)]:
    picture.add('crater', ellipse(x, y, r, r * .36))

# a flower that waits, in a pot with a belt
picture.add('leaf', ribbon([(1190, 960), (1230, 820), (1170, 700), (1180, 600)], [30, 28, 26, 24]))
picture.add_leaf('light leaf', 'leaf', 1218, 850, 180, 90, -28, .55)
picture.add_leaf('leaf', 'light leaf', 1200, 770, 170, 84, 200, .55)
for i in range(10):
    picture.add('can' if i % 2 else 'orange', petal(1180, 560, 130, 74, 36 * i, .64))
picture.add('ink', ellipse(1180, 560, 62))
picture.add('pot', polygon((1080, 920), (1300, 920), (1268, 1090), (1112, 1090)))
picture.add('visor', rectangle(1060, 890, 260, 56, 14))

person = Drawing()
person.add('suit', rectangle(-210, -450, 150, 330, 50))
person.add('ink', ellipse(-74, -2, 72, 38), ellipse(66, -2, 72, 38))
body = blob((0, -470), (100, -420), (140, -240), (176, -40), (100, -6), (-100, -6), (-176, -40), (-140, -240), (-100, -420))
person.add('white', body)
person.add('orange', body & rectangle(-300, -130, 600, 44))
person.add('suit', rectangle(-74, -330, 148, 110, 20))
person.add('pot', ellipse(-32, -274, 22))
person.add('can', ellipse(32, -274, 22))
person.add('white', ellipse(0, -560, 190))
person.add('suit', ellipse(-196, -560, 34, 56), ellipse(196, -560, 34, 56))
person.add('ink', blob((0, -700), (130, -670), (158, -560), (120, -460), (0, -436), (-120, -460), (-158, -560), (-130, -670)))
person.add('visor', ellipse(0, -545, 112, 100))
person.add('ink', ellipse(-36, -556, 17, 24), ellipse(56, -556, 17, 24), blob((-112, -560), (-100, -650), (0, -680), (100, -650), (112, -560), (60, -610), (-20, -590)))
person.add('pot', ellipse(-66, -508, 26, 19), ellipse(78, -508, 22, 19))
picture.place(person, 560, 1080, 1, -4)

# the can, and water that has other plans
picture.add('suit', ellipse(845, 540, 92) - ellipse(845, 540, 62))
picture.add('can', polygon((930, 620), (1002, 470), (1044, 492), (930, 720)), turn(rectangle(980, 440, 90, 50, 12), 30, 1025, 465))
picture.add('can', rectangle(740, 540, 210, 190, 30))
picture.add('orange', rectangle(740, 610, 210, 44))
picture.add('white', ellipse(690, 756, 44) | ribbon([(690, 756), (730, 790), (790, 760)], [88, 78, 66]))
picture.add('orange', ellipse(800, 752, 48))
for x, y, rx, ry, angle in [(1075, 380, 40, 30, -40), (1010, 320, 30, 24, 20), (1110, 290, 46, 38, 10), (960, 210, 38, 32, 0), (1060, 180, 26, 26, 0), (900, 330, 26, 24, 0), (860, 130, 44, 34, 30), (1140, 400, 24, 24, 0), (990, 90, 30, 28, 0)]:
    picture.add('water', ellipse(x, y, rx, ry, angle))
