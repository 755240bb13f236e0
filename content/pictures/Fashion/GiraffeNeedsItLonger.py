from draw import *

picture = Drawing('The Giraffe Needs It a Little Longer', {
    'wall': '#F2A08C', 'light wall': '#F9C4AC', 'floor': '#8F4F5F', 'giraffe': '#F7C04A', 'patch': '#B8682F', 'light': '#FFE6B5', 'scarf': '#2F8FA8', 'stripe': '#FFFDF5', 'dark scarf': '#1F6680', 'wood': '#7A4A3F', 'sheep': '#FFF6EA', 'face': '#4A3550', 'black': '#2B2038'})

for x in range(0, 1700, 260):
    picture.add('light wall', rectangle(x, 0, 130, 1000))
picture.add('floor', ground((-50, 1000), (1650, 1000)))

picture.add('giraffe', blob((820, 1260), (840, 980), (940, 860), (1250, 840), (1420, 960), (1450, 1260)))
neck = ribbon([(980, 1000), (940, 700), (960, 400), (930, 230)], [240, 190, 150, 130])
picture.add('giraffe', neck)
picture.add('patch', *(ellipse(x, y, r, r * .8) for x, y, r in ((1150, 960, 62), (1300, 980, 56), (1060, 1080, 50), (1220, 1110, 62), (1370, 1120, 46))))
picture.add('giraffe', blob((760, 230), (820, 120), (960, 110), (1040, 190), (1010, 290), (880, 310), (760, 330), (700, 290)))
picture.add('light', blob((690, 270), (780, 230), (850, 280), (830, 340), (740, 350)))
picture.add('giraffe', petal(1010, 170, 150, 70, -20, .5))
picture.add('patch', ribbon([(900, 130), (890, 50)], [26, 24]), ribbon([(970, 130), (990, 50)], [26, 24]), ellipse(888, 44, 30), ellipse(992, 44, 30))
picture.add('black', ellipse(876, 206, 24), ellipse(734, 286, 16), ribbon([(750, 320), (790, 316), (820, 300)], [18, 18, 18]))

# it reaches to the elbows already
for i, y in enumerate(range(380, 960, 96)):
    picture.add('scarf' if i % 2 else 'stripe', grow(neck, 14) & rectangle(700, y, 500, 100))
    picture.add('dark scarf', grow(neck, 14) & rectangle(700, y + 80, 500, 20))
for i in range(4):
    picture.add('stripe' if i % 2 else 'scarf', polygon((820 - i * 116, 900 + i * 18), (704 - i * 116, 918 + i * 18), (704 - i * 116, 1060 + i * 10), (820 - i * 116, 1046 + i * 10)))

# and she has only just begun
sheep = Drawing()
sheep.add('sheep', join(*(ellipse(150 * math.cos(math.radians(a)), 30 + 130 * math.sin(math.radians(a)), 76) for a in range(0, 360, 45)), ellipse(0, 30, 150)))
sheep.add('face', blob((-70, -190), (0, -230), (70, -190), (64, -60), (0, -20), (-64, -60)), petal(-60, -170, 100, 44, 160, .5), petal(60, -170, 100, 44, 20, .5))
sheep.add('sheep', join(ellipse(-44, -216, 44), ellipse(8, -236, 50), ellipse(54, -212, 42)))
sheep.add('stripe', ellipse(-28, -140, 25), ellipse(30, -140, 25))
sheep.add('black', ellipse(-22, -136, 16), ellipse(34, -136, 16))
picture.place(sheep, 250, 860, .96)
picture.add('wood', polygon((230, 880), (560, 780), (566, 804), (240, 906)), polygon((230, 960), (560, 1010), (556, 1034), (226, 986)))
picture.add('scarf', ellipse(130, 1090, 84))
picture.add('dark scarf', ribbon([(70, 1060), (130, 1090), (190, 1050)], [18, 20, 18]), ribbon([(70, 1120), (130, 1130), (196, 1100)], [18, 20, 18]))
