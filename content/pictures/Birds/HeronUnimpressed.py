from draw import *

picture = Drawing('Heron, Unimpressed', {
    'night': '#12404B', 'dusk': '#1E5F66', 'halo': '#3A8580', 'moon': '#F9E9AE', 'water': '#0E2F40', 'glint': '#2B7480',
    'heron': '#9DB8CC', 'white': '#F4F8F7', 'slate': '#5F7FA3', 'navy': '#26325C', 'beak': '#FF9A3C', 'dark beak': '#D9632F',
    'reed': '#7FA650', 'dark reed': '#4B7B48', 'brown': '#8A4F35', 'frog': '#A6DA4F', 'rose': '#F08FA0'}, 'Rare')


def stroke(points, width):
    return grow(MultiLineString([smooth(points, closed=False)]), width / 2)


picture.add('dusk', ellipse(760, 470, 640))
picture.add('halo', ellipse(760, 470, 480))
picture.add('moon', ellipse(760, 470, 350))
picture.add('dark reed', ground((-100, 840), (200, 800), (500, 850), (900, 840), (1300, 790), (1700, 840)))
picture.add('water', rectangle(0, 880, 1600, 400))
for x, y, length, colour in [(760, 930, 460, 'moon'), (820, 1000, 300, 'moon'), (230, 960, 240, 'glint'), (1330, 930, 280, 'glint'), (420, 1040, 200, 'glint'),
                             (700, 1130, 340, 'moon'), (180, 1110, 260, 'glint'), (1010, 1090, 180, 'glint')]:
    picture.add(colour, rectangle(x - length / 2, y, length, 32, 16))

# reeds on the left, cut off by the frame
for x, y, lean in [(60, 330, -10), (190, 480, 26), (1490, 330, 20), (1380, 500, -24)]:
    picture.add('reed', ribbon([(x, 1230), (x + lean * .3, 800), (x + lean, y)], [24, 22, 20]))
    picture.add('brown', turn(rectangle(x + lean - 24, y - 60, 48, 190, 24), lean * .25, x + lean, y))
for x, length, angle, colours in [(120, 620, -98, 'dr'), (20, 520, -70, 'rd'), (230, 480, -66, 'dr'), (1560, 640, -96, 'rd'), (1440, 520, -110, 'dr'), (1590, 460, -122, 'rd')]:
    tones = ('reed', 'dark reed') if colours == 'rd' else ('dark reed', 'reed')
    picture.add_leaf(*tones, x, 1210, length, 74, angle, .4)

heron = Drawing()
for x, lean in ((-40, 0), (70, 12)):
    heron.add('dark beak', ribbon([(x, 180), (x + lean - 14, 330), (x + lean, 520)], [30, 20, 22]), ellipse(x + lean - 13, 330, 20))
heron.add('navy', petal(-110, 130, 420, 110, 157, .4), petal(-110, 160, 350, 100, 148, .4))
neck = ribbon([(60, 90), (180, 20), (222, -90), (130, -190), (96, -300), (150, -400)], [230, 160, 104, 84, 78, 84])
body = blob((190, -60), (236, 40), (180, 160), (40, 226), (-120, 220), (-260, 180), (-200, 60), (-80, -40), (60, -100))
heron.add('heron', soften(neck | body, 50))
heron.add('white', soften(neck | body, 50) & ribbon([(120, 220), (236, 80), (262, -70), (180, -190), (134, -300), (190, -390)], [10, 90, 80, 46, 40, 40]))
for i, (x, y, length, width, angle, colour) in enumerate([
        (-40, 100, 350, 92, 163, 'slate'), (-20, 60, 350, 92, 170, 'white'), (10, 130, 330, 92, 158, 'slate'), (20, 20, 330, 96, 174, 'slate'), (60, 90, 300, 92, 164, 'white'),
        (70, 30, 270, 96, 168, 'slate')]):
    heron.add(colour, petal(x, y, length, width, angle, .42))
heron.add('navy', petal(96, -4, 190, 120, 158, .45))
# head: the plume, the beak, and the look
heron.add('navy', leaf(170, -428, 290, 54, 152, .35), leaf(180, -440, 250, 50, 172, .35))
heron.add('beak', grow(polygon((240, -436), (560, -362), (240, -392)), 6))
heron.add('dark beak', grow(polygon((240, -388), (500, -362), (240, -352)), 6))
head = blob((86, -420), (130, -500), (214, -516), (280, -470), (292, -400), (240, -346), (150, -332), (100, -366))
heron.add('white', head)
heron.add('navy', head & polygon((40, -540), (320, -540), (320, -486), (140, -462), (40, -420)))
heron.add('moon', ellipse(212, -412, 48))
heron.add('navy', ellipse(226, -402, 25))
heron.add('slate', ellipse(212, -412, 50) & rectangle(140, -480, 150, 66))
picture.place(heron, 640, 640, 1.06)
picture.add('glint', ellipse(604, 1190, 90, 24), ellipse(730, 1196, 90, 24))

# the frog has practised for weeks
pad = ellipse(1200, 1090, 200, 62) - polygon((1200, 1090), (1460, 1060), (1420, 1170))
picture.add('dark reed', pad)
frog = Drawing()
frog.add('frog', *(stroke([(s * 50, 0), (s * 120, -60), (s * 130, -150)], 34) for s in (1, -1)), *(ellipse(s * 62, 84, 58, 26) for s in (1, -1)))
frog.add('frog', blob((0, -110), (80, -90), (96, -20), (90, 60), (0, 96), (-90, 60), (-96, -20), (-80, -90)))
frog.add('white', blob((0, 0), (56, 10), (54, 66), (0, 86), (-54, 66), (-56, 10)))
frog.add('frog', ellipse(-50, -112, 36), ellipse(50, -112, 36))
frog.add('white', ellipse(-50, -116, 25), ellipse(50, -116, 25))
frog.add('navy', ellipse(-56, -120, 14), ellipse(44, -120, 14))
frog.add('dark beak', blob((-44, -56), (0, -50), (44, -56), (24, -18), (-24, -18)))
frog.add('rose', ellipse(-74, -44, 17), ellipse(74, -44, 17))
picture.place(frog, 1180, 1000, .95, 4)
