from draw import *

picture = Drawing('Savanna at Dusk, Mind the Fringe', {
    'high sky': '#C23F5A', 'sky': '#F26B4E', 'glow': '#FF9F4E', 'sun': '#FFD65C', 'rug': '#D98A2E', 'light rug': '#F0B04A', 'dark rug': '#A85A26', 'green': '#4F7F4A', 'dark green': '#2B5340', 'trunk': '#5B2E33', 'cat': '#F58B3C', 'light cat': '#FFE0B5', 'mane': '#9C3F2E', 'night': '#33203A'})

picture.add('sky', ground((-50, 200), (500, 240), (1100, 190), (1650, 240)))
picture.add('glow', ellipse(1060, 640, 480, 400))
picture.add('sun', ellipse(1060, 600, 250))

# trees with one leg; from the shop
for x, top, w, base in ((250, 330, 430, 900), (1420, 420, 330, 880)):
    picture.add('trunk', polygon((x - w * .05, top), (x + w * .05, top), (x + w * .09, base), (x - w * .09, base)))
    picture.add('dark green', blob((x - w / 2, top + 20), (x - w * .3, top - 70), (x, top - 110), (x + w * .3, top - 70), (x + w / 2, top + 20), (x, top + 54)))
    picture.add('green', blob((x - w * .44, top - 6), (x - w * .27, top - 80), (x, top - 120), (x + w * .3, top - 80), (x + w * .4, top - 20), (x, top + 4)))

# the plain, hand-knotted
plain = ground((-50, 810), (400, 780), (800, 820), (1200, 780), (1650, 820))
picture.add('rug', plain)
picture.add('dark rug', plain & ground((-50, 880), (400, 850), (800, 890), (1200, 850), (1650, 890)))
for i, x in enumerate(range(-40, 1700, 160)):
    y = 950 + 8 * (i % 2)
    picture.add('light rug' if i % 2 else 'mane', polygon((x - 64, y), (x, y - 56), (x + 64, y), (x, y + 56)))
picture.add('light rug', ground((-50, 1030), (400, 1010), (800, 1040), (1200, 1010), (1650, 1030)))
for i, x in enumerate(range(-30, 1660, 92)):
    picture.add('sun' if i % 2 else 'dark rug', polygon((x, 1100), (x + 52, 1096), (x + 58 + 8 * (i % 3), 1260), (x + 4, 1260)))

# the king is at home
lion = Drawing()
lion.add('cat', ribbon([(260, 190), (430, 180), (470, 40), (420, -40)], [60, 56, 46, 40]))
lion.add('mane', ellipse(414, -60, 52, 66, -20))
lion.add('cat', blob((-190, 40), (0, -20), (220, 20), (340, 140), (320, 250), (-240, 250), (-260, 130)))
lion.add('mane', blob((150, 40), (190, 20), (214, 110), (180, 130)), blob((240, 70), (284, 90), (280, 170), (244, 170)))
lion.add('light cat', ellipse(-230, 236, 86, 36), ellipse(-70, 240, 86, 36))
for a in range(0, 360, 30):
    lion.add('mane', petal(-150 + 90 * math.cos(math.radians(a)), -30 + 84 * math.sin(math.radians(a)), 150, 110, a, .5))
lion.add('mane', ellipse(-150, -30, 170))
lion.add('cat', polygon((-270, -60), (-276, -200), (-180, -140)), polygon((-30, -60), (-24, -200), (-120, -140)))
lion.add('cat', ellipse(-150, -24, 136, 122))
lion.add('light cat', blob((-150, -10), (-90, 20), (-80, 70), (-150, 100), (-220, 70), (-210, 20)))
lion.add('night', blob((-240, -40), (-206, -66), (-172, -40), (-206, -22)), blob((-128, -40), (-94, -66), (-60, -40), (-94, -22)), ellipse(-150, 18, 26, 18), ribbon([(-184, 60), (-150, 70), (-116, 60)], [18, 18, 18]))
picture.place(lion, 860, 830, 1.05, 0)
