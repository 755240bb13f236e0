from draw import *

picture = Drawing('Fireworks, Seen From a Blanket', {
    'night': '#171D45', 'dusk': '#27326B', 'haze': '#3E4A8C', 'hill': '#10142E', 'red': '#E5484D', 'rose': '#F58CA6', 'orange': '#F98F3C', 'gold': '#FFC94A', 'cream': '#FFF3CF', 'mint': '#8EDCC0', 'teal': '#2FA39B',
    'sky': '#7FC1F2', 'violet': '#9A6AD6', 'lilac': '#D0AEF0'})

picture.add('dusk', ground((-100, 560), (400, 420), (900, 520), (1700, 380)))
picture.add('haze', ground((-100, 860), (500, 760), (1000, 840), (1700, 740)))


def burst(x, y, size, count, outer, other, inner, heart, dots):
    one = Drawing()
    for k in range(count):
        a = 360 / count * k - 90
        one.add((outer, other)[k % 2], leaf(120 * math.cos(math.radians(a)), 120 * math.sin(math.radians(a)), 190 if k % 2 else 150, 50, a, .7))
        if k % 2 == 0:
            one.add(dots, ellipse(308 * math.cos(math.radians(a)), 308 * math.sin(math.radians(a)), 19))
    for k in range(count // 2):
        one.add((inner, heart)[k % 2], petal(26 * math.cos(math.tau / count * 2 * k), 26 * math.sin(math.tau / count * 2 * k), 84, 46, 720 / count * k, .66))
    one.add(dots, ellipse(0, 0, 28))
    picture.place(one, x, y, size)


burst(800, 325, .95, 20, 'gold', 'orange', 'red', 'rose', 'cream')
burst(225, 330, .74, 16, 'sky', 'mint', 'teal', 'cream', 'lilac')
burst(1385, 350, .74, 16, 'rose', 'violet', 'lilac', 'red', 'gold')
burst(1400, 800, .6, 8, 'mint', 'teal', 'cream', 'gold', 'mint')
burst(210, 790, .6, 8, 'lilac', 'violet', 'rose', 'cream', 'orange')

# three who came early
picture.add('hill', ground((-100, 1010), (300, 960), (800, 940), (1300, 960), (1700, 1020)))
blanket = polygon((350, 1040), (1250, 1040), (1400, 1220), (200, 1220))
for i in range(8):
    for row in range(2):
        a, b = (1040, 1110) if row == 0 else (1110, 1220)
        def at(k, y):
            return 800 + (k - 4) * (112 + (y - 1040) * .21), y
        picture.add(('red', 'cream')[(i + row) % 2], polygon(at(i, a), at(i + 1, a), at(i + 1, b), at(i, b)))
one = Drawing()
one.add('teal', blob((0, -110), (90, -80), (136, 60), (140, 190), (-140, 190), (-136, 60), (-90, -80)))
one.add('hill', blob((0, -310), (80, -280), (104, -190), (70, -90), (0, -70), (-70, -90), (-104, -190), (-80, -280)))
one.add('hill', ellipse(0, -320, 46))
one.add('orange', rectangle(-60, -322, 120, 30, 14))
picture.place(one, 600, 1010, 1, 8)
two = Drawing()
two.add('orange', blob((0, -110), (100, -80), (150, 60), (156, 190), (-156, 190), (-150, 60), (-100, -80)))
two.add('cream', ellipse(0, -110, 66, 40))
two.add('violet', blob((0, -300), (90, -270), (112, -180), (80, -110), (-80, -110), (-112, -180), (-90, -270)))
two.add('lilac', ellipse(0, -306, 36), rectangle(-112, -176, 224, 56, 26))
picture.place(two, 820, 1010, 1, -8)
dog = Drawing()
dog.add('gold', blob((0, -60), (70, -30), (100, 90), (90, 150), (-90, 150), (-100, 90), (-70, -30)))
dog.add('gold', ribbon([(70, 130), (150, 120), (190, 60)], [40, 36, 26]), ellipse(0, -110, 84, 76))
for s in (-1, 1):
    dog.add('orange', blob((s * 50, -180), (s * 104, -160), (s * 124, -70), (s * 90, -40), (s * 66, -100)))
dog.add('red', rectangle(-70, -50, 140, 34, 16))
picture.place(dog, 1080, 1050, 1, -4)
