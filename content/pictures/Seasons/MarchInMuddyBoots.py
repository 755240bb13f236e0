from draw import *

picture = Drawing('March in Muddy Boots', {
    'sky': '#BFD9DC', 'cloud': '#F4F7EF', 'grass': '#7FA05A', 'dark grass': '#4F7548', 'mud': '#7A5240', 'dark mud': '#4E3434', 'yellow': '#F5BE3C', 'shade': '#D9902F', 'violet': '#8A63A8', 'lilac': '#C3A3D6',
    })

picture.add('cloud', cloud(330, 240, 420), cloud(1290, 190, 380))
picture.add('grass', ground((-80, 640), (300, 590), (800, 630), (1300, 580), (1680, 630)))
picture.add('cloud', blob((60, 700), (200, 660), (380, 690), (400, 740), (200, 760)), blob((1250, 680), (1400, 640), (1580, 670), (1560, 720), (1380, 730)))
picture.add('mud', blob((60, 1010), (300, 880), (800, 840), (1300, 880), (1540, 1010), (1300, 1130), (800, 1170), (300, 1130)))
picture.add('sky', blob((240, 1030), (500, 960), (800, 940), (1180, 970), (1340, 1040), (1100, 1100), (500, 1100)))


def crocus(one, other):
    flower = Drawing()
    for angle in (-124, -56):
        flower.add('dark grass', leaf(0, 0, 170, 38, angle))
    flower.add('cloud', rectangle(-12, -110, 24, 112))
    flower.add(other, petal(0, -80, 130, 62, -112, .6), petal(0, -80, 130, 62, -68, .6))
    flower.add(one, petal(0, -76, 136, 62, -90, .55))
    return flower


boot = Drawing()
shape = soften(join(blob((-130, 330), (-140, 100), (-130, -200), (-120, -330), (110, -330), (116, -100), (136, 80), (260, 120), (345, 190), (352, 280), (330, 330))), 10)
boot.add('yellow', shape)
boot.add('shade', shape & blob((-200, 400), (-200, -400), (-70, -400), (-60, 0), (-40, 200), (-60, 400)))
boot.add('cloud', shape & rectangle(-200, -330, 400, 60))
boot.add('dark mud', shape & ground((-200, 230), (-90, 190), (0, 250), (90, 210), (180, 256), (260, 230), (400, 262)))
boot.add('cloud', soften(grow(shape & rectangle(-160, 300, 560, 120), 8), 12))
boot.add('dark mud', ellipse(-5, -330, 118, 34))
picture.place(boot, 960, 650, 1.02, 5)
picture.place(boot, 570, 690, 1.1, -3)
picture.place(crocus('violet', 'lilac'), 500, 338, 1.15, -14)
picture.place(crocus('shade', 'yellow'), 600, 334, 1.15, 14)

for x, y, colours, size in ((130, 900, ('violet', 'lilac'), 1), (290, 830, ('shade', 'yellow'), .9), (1440, 880, ('violet', 'lilac'), 1.1), (1330, 800, ('lilac', 'violet'), .9), (1550, 960, ('shade', 'yellow'), 1)):
    picture.place(crocus(*colours), x, y, size, (x % 17) - 8)
picture.add('dark grass', ground((-80, 1160), (300, 1130), (800, 1180), (1300, 1130), (1680, 1160)))
