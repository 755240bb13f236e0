from draw import *

picture = Drawing('Sushi, Tucked In', {
    'night': '#2A3868', 'light night': '#3C4E88', 'moon': '#FFE9A8', 'board': '#C98A52', 'dark board': '#9A5F3A', 'rice': '#FFFDF8', 'shade': '#DDE2F0', 'salmon': '#F5854F', 'light salmon': '#FFB68C', 'nori': '#27403F', 'shrimp': '#F2A07A', 'stripe': '#E0604F', 'egg': '#FFCF4A', 'black': '#2B2140', 'green': '#7CBF5A'})

for x in range(0, 1700, 320):
    picture.add('light night', rectangle(x, 0, 160, 800))
picture.add('moon', ellipse(1330, 220, 120))
picture.add('night', ellipse(1390, 180, 100))
picture.add('dark board', rectangle(-20, 960, 1640, 300))
picture.add('board', rectangle(-20, 900, 1640, 110))

def roll(x, tone, stripe, blanket):
    body = blob((x - 190, 780), (x - 160, 560), (x, 500), (x + 160, 560), (x + 190, 780), (x + 170, 920), (x - 170, 920))
    picture.add('rice', body)
    picture.add('shade', body & rectangle(x + 90, 400, 300, 700))
    cover = blob((x - 220, 700), (x - 190, 500), (x, 420), (x + 190, 500), (x + 220, 700), (x + 100, 660), (x, 690), (x - 100, 660))
    if blanket == 'over':
        low = blob((x - 224, 930), (x - 216, 750), (x - 100, 720), (x, 750), (x + 100, 720), (x + 216, 750), (x + 224, 930), (x, 950))
        picture.add(tone, low)
        picture.add(stripe, *(low & ribbon([(x + d, 700), (x + d * 1.2, 960)], [34, 34]) for d in (-130, 0, 130)))
    else:
        picture.add('nori', body & rectangle(x - 300, 790, 600, 90))
        picture.add(tone, cover)
        picture.add(stripe, *(cover & ribbon([(x + d, 400), (x + d * 1.3, 720)], [34, 34]) for d in (-120, 0, 120)))
    y = 630 if blanket == 'over' else 740
    picture.add('black', ribbon([(x - 84, y), (x - 56, y + 16), (x - 28, y)], [18, 20, 18]), ribbon([(x + 28, y), (x + 56, y + 16), (x + 84, y)], [18, 20, 18]))

roll(330, 'salmon', 'light salmon', 'over')
roll(800, 'egg', 'rice', 'cap')
roll(1270, 'shrimp', 'stripe', 'over')

# a good pillow, and somebody who reads aloud
picture.add('green', blob((560, 920), (580, 840), (640, 860), (640, 930)), blob((980, 930), (1000, 850), (1060, 830), (1060, 930)))
for x, y, s in ((420, 420, 1), (520, 320, .8), (600, 230, .6)):
    picture.add('moon', polygon((x - 40 * s, y - 40 * s), (x + 40 * s, y - 40 * s), (x - 4 * s, y + 20 * s), (x + 40 * s, y + 20 * s), (x + 40 * s, y + 52 * s), (x - 46 * s, y + 52 * s), (x - 4 * s, y - 10 * s), (x - 40 * s, y - 10 * s)))
picture.add('stripe', polygon((300, 1060), (1280, 1030), (1284, 1064), (302, 1096)), polygon((300, 1120), (1280, 1110), (1280, 1146), (300, 1156)))
