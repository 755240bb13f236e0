from draw import *

picture = Drawing('The Dandelion Hopes Nobody Sneezes', {
    'sky': '#F6A77B', 'glow': '#FFD08E', 'sun': '#FFF1B8', 'hill': '#5E8F5A', 'dark hill': '#3B6B52', 'stem': '#8CBF5C', 'leaf': '#4FA05A', 'fluff': '#FFFDF5', 'shade': '#E6DCEB', 'seed': '#7A4A55', 'rabbit': '#B98A6E', 'light rabbit': '#F0D3B4', 'pink': '#F2879A', 'night': '#33203F'})

picture.add('glow', ellipse(520, 640, 620, 560))
picture.add('sun', ellipse(520, 560, 300))
picture.add('hill', ground((-50, 900), (500, 840), (1100, 920), (1650, 830)))
picture.add('dark hill', ground((-50, 1070), (600, 1030), (1200, 1080), (1650, 1020)))

# every hair is in place
picture.add('stem', ribbon([(520, 1130), (500, 850), (520, 560)], [40, 34, 30]))
for a in (-150, -30, -165, -12):
    picture.add_leaf('leaf', 'stem', 520, 1120, 330, 90, a, .6)
for i in range(20):
    a = math.radians(i * 18)
    x, y = 520 + 262 * math.cos(a), 430 + 262 * math.sin(a)
    picture.add('shade' if i % 2 else 'fluff', ellipse(x, y, 54))
picture.add('fluff', ellipse(520, 430, 236))
for i in range(12):
    a = math.radians(i * 30 + 8)
    picture.add('shade', ellipse(520 + 166 * math.cos(a), 430 + 166 * math.sin(a), 30))
picture.add('seed', ellipse(520, 430, 76))
picture.add('fluff', ellipse(490, 420, 25), ellipse(550, 420, 25))
picture.add('night', ellipse(498, 424, 16), ellipse(558, 424, 16))

# somebody's nose itches
for x, y, a in ((1180, 560, -14), (1310, 560, 12)):
    picture.add('rabbit', petal(x, y, 330, 110, -90 + a, .6))
    picture.add('pink', petal(x, y - 40, 240, 54, -90 + a, .6))
picture.add('rabbit', blob((1120, 1180), (1060, 960), (1130, 820), (1360, 820), (1460, 980), (1440, 1180)))
picture.add('light rabbit', blob((1150, 1200), (1130, 1000), (1210, 900), (1310, 940), (1330, 1200)))
picture.add('rabbit', ellipse(1240, 680, 200, 180))
picture.add('light rabbit', ellipse(1180, 752, 92, 74), ellipse(1280, 756, 84, 70))
picture.add('pink', ellipse(1216, 706, 42, 30))
picture.add('night', ribbon([(1096, 640), (1140, 616), (1180, 646)], [18, 20, 18]), ribbon([(1290, 646), (1334, 616), (1378, 640)], [18, 20, 18]), ellipse(1226, 800, 30, 36))
picture.add('rabbit', ribbon([(1080, 960), (1090, 870), (1180, 800)], [70, 64, 56]))
