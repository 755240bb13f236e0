from draw import *

picture = Drawing('The Waterfall Tells It Again', {
    'sky': '#F6E3C5', 'far wood': '#A9C7B4', 'wood': '#6E9C8A', 'rock': '#7C7790', 'light rock': '#A09BB0', 'moss': '#8DB56A', 'dark rock': '#4E4A68', 'foam': '#FBFCF6', 'water': '#A8D8DC',
    'deep': '#4FA0AE', 'pool': '#2B7587', 'fern': '#2E5B46', 'light fern': '#5F9656', 'night': '#1D3440', 'flower': '#F2805F'})


def pine(colour, x, y, height):
    picture.add(colour, grow(join(*(polygon((x - w * height, y - h * height), (x, y - (h + .36) * height), (x + w * height, y - h * height)) for w, h in ((.22, 0), (.18, .22), (.13, .44)))), 3))


for x, height in ((60, 240), (190, 300), (320, 220), (440, 270), (560, 310), (680, 230), (800, 320), (930, 240), (1060, 310), (1180, 230), (1300, 280), (1430, 230), (1550, 290)):
    pine('far wood', x, 340, height)
picture.add('far wood', ground((-80, 330), (300, 300), (800, 330), (1300, 300), (1680, 330)))
for x, height in ((500, 170), (620, 150), (1000, 160), (1120, 190)):
    pine('wood', x, 410, height)

# cliffs: round boulders, piled up, each with its cap of moss
def boulder(x, y, w, h, colour):
    stone = blob((x - w, y + h * .3), (x - w * .8, y - h * .6), (x - w * .1, y - h), (x + w * .75, y - h * .7), (x + w, y + h * .2), (x + w * .6, y + h), (x - w * .6, y + h))
    picture.add(colour, stone)
    picture.add('moss', stone & ellipse(x, y - h * .95, w * 1.25, h * .62))


for s in (-1, 1):
    picture.add('dark rock', blob((800 + s * 190, 400), (800 + s * 500, 370), (800 + s * 940, 360), (800 + s * 940, 1100), (800 + s * 240, 1100)))
    for x, y, w, h, colour in ((700, 470, 210, 150, 'rock'), (350, 500, 176, 130, 'light rock'), (560, 690, 200, 150, 'rock'), (800, 790, 190, 160, 'light rock'), (350, 850, 150, 140, 'light rock'), (620, 940, 200, 130, 'rock')):
        boulder(800 + s * x, y + (16 if s > 0 else 0), w, h, colour)

# the fall, in strands
strands = [(-230, 'water'), (-168, 'foam'), (-104, 'deep'), (-52, 'water'), (16, 'foam'), (76, 'deep'), (124, 'water'), (184, 'foam')]
for (x, colour), (end, _) in zip(strands, strands[1:] + [(236, '')]):
    picture.add(colour, polygon((800 + x * .9, 420), (800 + end * .9, 420), (800 + end * 1.2, 960), (800 + x * 1.2, 960)))
picture.add('foam', blob((570, 440), (600, 396), (800, 376), (1000, 396), (1030, 440), (800, 424)))
picture.add('pool', ground((-80, 980), (400, 950), (800, 940), (1200, 950), (1680, 980)))
for x, y, w in ((420, 1040, 260), (1180, 1050, 300), (800, 1100, 380), (540, 1140, 180), (1120, 1130, 200)):
    picture.add('deep', rectangle(x - w / 2, y, w, 30, 15))
picture.add('foam', soften(join(*(ellipse(500 + 60 * i, 966 - (i % 3) * 16, 52) for i in range(11))), 12))
picture.add('water', soften(join(*(ellipse(560 + 80 * i, 1000 + (i % 2) * 10, 44, 26) for i in range(7))), 12))

# what grows in the spray, cut by the frame
picture.add('night', blob((-60, 1250), (-60, 900), (90, 980), (260, 1090), (380, 1250)), blob((1660, 1250), (1660, 880), (1500, 960), (1340, 1100), (1240, 1250)))
for s, x in ((1, 0), (-1, 1600)):
    for length, width, angle in ((430, 120, -84), (420, 118, -62), (430, 112, -40), (400, 104, -18), (330, 110, -74), (320, 104, -48)):
        picture.add_leaf('fern' if s > 0 else 'light fern', 'light fern' if s > 0 else 'fern', x, 1190, length, width, angle if s > 0 else 180 - angle)
for x, y, size in ((210, 1110, 1), (330, 1160, .8), (1410, 1120, 1), (1290, 1166, .8), (70, 1060, .9), (1540, 1050, .9)):
    for i in range(5):
        picture.add('flower' if i % 2 else 'sky', petal(x, y, 62 * size, 52 * size, 72 * i - 90, .64))
    picture.add('night', ellipse(x, y, 19))
