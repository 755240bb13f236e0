from draw import *

picture = Drawing("The Tree That Didn't Fit", {
    'wall': '#B8405A', 'stripe': '#9C2C4A', 'ceiling': '#FFE9C9', 'beam': '#D9AE86', 'floor': '#D98F52', 'dark floor': '#B86E40', 'night': '#27336B', 'white': '#FFFDF6',
    'fir': '#26785A', 'dark fir': '#17564A', 'mid fir': '#46A56E', 'light fir': '#7BC47F', 'gold': '#FFC93C', 'orange': '#F58A3C', 'teal': '#39B0AE', 'light teal': '#A5E0D5', 'pink': '#F9A5AE', 'wood': '#7A4538',
    'skin': '#FFD2B0', 'hair': '#4A2B3A', 'violet': '#7A5BB8'})

picture.add('stripe', *(rectangle(x, 100, 90, 900) for x in range(40, WIDTH, 180)))
picture.add('floor', rectangle(0, 960, WIDTH, 300))
for x in range(-200, 1800, 260):
    picture.add('dark floor', polygon((x, 960), (x + 130, 960), (x + 130 + (x - 735) * .3, 1200), (x + (x - 735) * .3, 1200)))
picture.add('ceiling', rectangle(0, 920, WIDTH, 50))

# snow outside
picture.add('white', rectangle(50, 280, 250, 360, 12))
picture.add('night', rectangle(78, 308, 90, 140), rectangle(184, 308, 90, 140), rectangle(78, 466, 90, 146), rectangle(184, 466, 90, 146))

picture.add('teal', rectangle(30, 250, 50, 420, 12), rectangle(270, 250, 50, 420, 12), rectangle(20, 240, 310, 40, 16))

picture.add('white', *(ellipse(x, y, 17) for x, y in [(116, 350), (216, 410), (130, 520), (228, 560), (222, 500)]))
picture.add('gold', turn(rectangle(950, 560, 150, 190), 7, 1025, 655))
picture.add('light teal', turn(rectangle(978, 588, 94, 134), 7, 1025, 655))
picture.add('violet', turn(polygon((978, 722), (1018, 640), (1072, 722)), 7, 1025, 655))

# the tree, tier upon tier, until the ceiling had other plans
picture.add('violet', ellipse(700, 1096, 560, 78))
picture.add('pink', ellipse(700, 1096, 480, 48))
picture.add('teal', polygon((530, 1020), (760, 1020), (735, 1130), (555, 1130)))
# its tip has to bend along the ceiling: one ribbon with teeth
spine = smooth([(650, 480), (690, 330), (800, 232), (950, 206), (1080, 240), (1160, 340)], closed=False)
tip = ribbon([(650, 480), (690, 330), (800, 232), (950, 206), (1080, 240), (1160, 340)], [200, 170, 140, 110, 80, 40])
teeth = []
for k in range(5):
    (x, y), (to_x, to_y) = (spine[int((k + e) / 5.6 * (len(spine) - 1))] for e in (.5, .75))
    angle, size = math.degrees(math.atan2(to_y - y, to_x - x)), 220 - 28 * k
    teeth += [leaf(x, y, size, size * .6, angle + s * 125, .4) for s in (-1, 1)]
picture.add('fir', join(tip, *teeth))
picture.add('light fir', ribbon([(650, 480), (690, 330), (800, 232), (950, 206), (1080, 240), (1160, 340)], [70, 64, 56, 46, 36, 24]))
skirt = blob((0, -190), (50, -100), (130, -20), (220, 40), (150, 52), (110, 90), (55, 60), (0, 100), (-55, 60), (-110, 90), (-150, 52), (-220, 40), (-130, -20), (-50, -100))
for i, (x, y, size, angle) in enumerate([(645, 900, 1.75, 0), (642, 740, 1.5, -1), (645, 590, 1.28, 2), (660, 450, 1.08, 10)]):
    tier = Drawing()
    tier.add_halves(*(('fir', 'light fir') if i % 2 else ('dark fir', 'mid fir')), skirt, 0, 0)
    picture.place(tier, x, y, size, angle)
    for k, dx in enumerate((-118, 0, 118) if i < 4 else (-60, 60) if i < 6 else ()):
        dx, dy = dx * size, (44 if dx else 60) * size
        a = math.radians(angle)
        picture.add(('gold', 'pink', 'orange', 'light teal', 'white')[(2 * i + k) % 5], ellipse(x + dx * math.cos(a) - dy * math.sin(a), y + dx * math.sin(a) + dy * math.cos(a), 30))
picture.add('ceiling', rectangle(0, 0, WIDTH, 110))
picture.add('beam', *(polygon((x, 0), (x + 80, 0), (x + 80 + (x - 760) * .05, 110), (x + (x - 760) * .05, 110)) for x in range(60, WIDTH, 290)))


def present(x, y, width, height, paper, bow):
    picture.add(paper, rectangle(x - width / 2, y - height, width, height, 6))
    picture.add(bow, rectangle(x - 20, y - height, 40, height), rectangle(x - width / 2, y - height * .62, width, 36))
    picture.add(bow, leaf(x, y - height + 6, 84, 56, -28, .6), leaf(x, y - height + 6, 84, 56, 208, .6))


present(330, 1130, 190, 130, 'gold', 'violet')
present(180, 1160, 150, 190, 'teal', 'white')
present(920, 1140, 150, 110, 'orange', 'light teal')

# who reaches the star for the first time
present(1320, 1120, 330, 190, 'light teal', 'orange')
present(1330, 930, 240, 130, 'pink', 'teal')
child = Drawing()
child.add('wood', ellipse(-44, -4, 44, 22), ellipse(44, -4, 44, 22))
body = blob((0, -270), (60, -240), (92, -110), (116, -20), (70, -4), (-70, -4), (-116, -20), (-92, -110), (-60, -240))
child.add('violet', body)
child.add('white', body & rectangle(-200, -76, 400, 34))
child.add('hair', ellipse(-96, -430, 46), ellipse(96, -430, 46), ellipse(0, -350, 122))
child.add('skin', ellipse(-8, -336, 102, 98))
child.add('hair', (ellipse(-8, -350, 118, 112) & rectangle(-200, -500, 400, 112)) - ellipse(-80, -360, 70, 44))
child.add('hair', ellipse(-50, -334, 16, 22), ellipse(20, -334, 16, 22))
child.add('pink', ellipse(-78, -300, 24, 18), ellipse(48, -300, 24, 18))
picture.place(child, 1336, 806, 1, -3)
picture.add('violet', ribbon([(1266, 610), (1196, 530), (1180, 440)], [56, 48, 40]), ribbon([(1380, 620), (1470, 530), (1470, 440)], [56, 48, 40]))
picture.add('skin', ellipse(1180, 430, 28), ellipse(1470, 430, 28))
picture.add('gold', star(1166, 350, 84, 5, .5))
