from draw import *

picture = Drawing('Tulips, Dressed for Rain', {
    'sky': '#BCD3E8', 'cloud': '#93AFCB', 'drop': '#4F86C6', 'puddle': '#7FA9D6', 'ground': '#C9B79A', 'green': '#3E9C5C', 'dark green': '#256B4C', 'red': '#E0453F', 'dark red': '#A8303F', 'yellow': '#FFC93C', 'dark yellow': '#E09A22', 'pink': '#F58BA2', 'dark pink': '#D55E83', 'white': '#FFFDF5'})

picture.add('cloud', cloud(-40, 260, 620), cloud(520, 180, 560), cloud(1040, 270, 640))
for x, y in ((120, 420), (330, 520), (640, 330), (980, 430), (1270, 400), (1500, 540), (60, 720), (1520, 780), (820, 260)):
    picture.add('drop', blob((x, y - 58), (x + 30, y + 6), (x, y + 36), (x - 30, y + 6)))
picture.add('ground', ground((-50, 980), (500, 950), (1100, 990), (1650, 950)))
picture.add('puddle', ellipse(420, 1100, 330, 64), ellipse(1240, 1120, 300, 56))

def tulip(x, top, tone, dark, boot, stripe):
    stem = ribbon([(x, top + 150), (x + 10, 700), (x, 820)], [34, 34, 34])
    picture.add('dark green', stem)
    picture.add_leaf('green', 'dark green', x - 6, 800, 330, 100, -116, .5)
    picture.add_leaf('green', 'dark green', x + 6, 800, 300, 100, -62, .5)
    cup = blob((x - 130, top), (x - 60, top + 50), (x, top - 40), (x + 60, top + 50), (x + 130, top), (x + 140, top + 150), (x, top + 250), (x - 140, top + 150))
    picture.add(dark, cup)
    picture.add(tone, petal(x, top + 246, 290, 150, -90, .45))
    shoe = soften(join(rectangle(x - 74, 780, 148, 250, 20), blob((x - 74, 940), (x + 90, 940), (x + 180, 990), (x + 186, 1060), (x - 74, 1060))), 14)
    picture.add(boot, shoe)
    picture.add(stripe, shoe & rectangle(x - 100, 770, 200, 50), shoe & rectangle(x - 100, 1024, 320, 60))

tulip(300, 330, 'red', 'dark red', 'yellow', 'white')
tulip(780, 250, 'yellow', 'dark yellow', 'red', 'white')
tulip(1230, 360, 'pink', 'dark pink', 'drop', 'white')
