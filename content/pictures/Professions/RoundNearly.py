from draw import *

picture = Drawing('Round. Nearly.', {
    'apron': '#F0DDBB', 'wheel': '#A79BA8', 'ring': '#7F7288', 'light glaze': '#8CC3DA', 'dark glaze': '#1F3F66', 'skin': '#F2C3A0', 'shade': '#D99C7A'})

x, y = 800, 530
picture.add('ring', ellipse(x, y, 560))
picture.add('wheel', ellipse(x, y, 510))
picture.add('ring', ellipse(x, y, 420))
picture.add('wheel', ellipse(x, y, 380))
for radius, colour in ((304, 'light glaze'), (256, 'dark glaze')):
    picture.add(colour, blob(*((x + radius * (1 + .025 * (k % 2)) * math.cos(math.tau * k / 10), y + radius * math.sin(math.tau * k / 10)) for k in range(10))))
# the trace that a finger leaves, from the rim to the bottom
coil = [(x + (196 - 9.4 * k) * math.cos(.52 * k - 1.2), y + (196 - 9.4 * k) * math.sin(.52 * k - 1.2)) for k in range(20)]
picture.add('light glaze', grow(ribbon(coil, [20, 32, 26, 10]), 6))

for s in (-1, 1):
    def at(*points):
        return [(x + s * px, y + py) for px, py in points]
    # sleeve, arm, four fingers outside and a thumb inside
    picture.add('skin', ribbon(at((560, 760), (470, 500), (372, 250)), [230, 190, 150]))
    for k, (a, b, c) in enumerate((((380, 250), (350, 60), (270, -90)), ((372, 240), (318, 90), (232, -20)), ((360, 250), (284, 120), (200, 50)), ((350, 270), (256, 170), (172, 116)))):
        picture.add('skin' if k % 2 else 'shade', grow(ribbon(at(a, b, c), [36, 24, 4]), 22))
    picture.add('skin', soften(join(ellipse(x + s * 362, y + 256, 84, 84), ribbon(at((560, 760), (470, 500), (372, 250)), [228, 190, 156])), 60))
    picture.add('dark glaze', ribbon(at((600, 860), (500, 600)), [330, 270]))
# splashes on the apron
for px, py, r in ((90, 130, 40), (170, 60, 24), (1500, 100, 44), (1430, 190, 22), (800, 1150, 34), (720, 1170, 20)):
    picture.add('light glaze', ellipse(px, py, r))
