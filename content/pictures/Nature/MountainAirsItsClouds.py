from draw import *

picture = Drawing('The Mountain Airs Its Clouds', {
    'sky': '#7FC8E0', 'light sky': '#B5E2EC', 'rock': '#7A6FA8', 'dark rock': '#574F8A', 'snow': '#FFFDFB', 'shade': '#D6E0F0', 'pink': '#F7B8C4', 'wood': '#A8653F', 'grass': '#7CC069', 'dark grass': '#4A9A5F', 'black': '#2B2545', 'gold': '#FFC94F', 'sheep': '#FFF3E2'})

picture.add('light sky', ground((-50, 480), (500, 420), (1100, 500), (1650, 440)))
picture.add('gold', ellipse(1400, 170, 90))
body = polygon((800, 250), (1180, 760), (1420, 1010), (180, 1010), (420, 760))
hill = soften(body, 40)
picture.add('rock', hill)
picture.add('dark rock', hill & polygon((800, 200), (1600, 1100), (980, 1100), (860, 800), (930, 620), (820, 460)))
picture.add('snow', hill & polygon((600, 180), (1000, 180), (980, 510), (900, 440), (850, 530), (790, 450), (720, 520), (660, 440), (600, 520)))
picture.add('black', ribbon([(690, 610), (724, 630), (758, 610)], [18, 22, 18]), ribbon([(846, 610), (880, 630), (914, 610)], [18, 22, 18]), ribbon([(760, 700), (802, 720), (846, 700)], [18, 22, 18]))
picture.add('pink', ellipse(660, 680, 44, 30), ellipse(944, 680, 44, 30))

# Monday is washing day
picture.add('wood', rectangle(90, 260, 36, 800, 12), rectangle(1470, 250, 36, 800, 12))
picture.add('black', ribbon([(108, 300), (450, 350), (800, 340), (1150, 350), (1488, 290)], [18] * 5))
for x, y, w, tone in ((290, 328, 300, 'snow'), (600, 346, 260, 'pink'), (1010, 346, 290, 'shade'), (1320, 320, 270, 'snow')):
    picture.add(tone, cloud(x, y + 58 + w * .19, w))
    for side in (-.2, .16):  # the pegs bite into it
        picture.add('wood', rectangle(x + w * side - 15, y - 20, 30, 112, 6))

picture.add('dark grass', ground((-50, 980), (400, 930), (900, 990), (1650, 940)))
picture.add('grass', ground((-50, 1080), (500, 1040), (1100, 1090), (1650, 1040)))
for x, y, flip in ((340, 1040, False), (1180, 1070, True), (650, 1120, False)):
    sheep = Drawing()
    sheep.add('black', rectangle(-50, 30, 24, 60, 8), rectangle(26, 30, 24, 60, 8))
    sheep.add('sheep', join(ellipse(-40, 0, 54), ellipse(30, -6, 58), ellipse(0, -34, 50)))
    sheep.add('black', ellipse(-92, -20, 36, 42))
    picture.place(sheep, x, y, 1, 0, flip)
