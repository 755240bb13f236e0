from draw import *

picture = Drawing('A Lion on Sunday', {
    'wall': '#2F6B63', 'leaf': '#4B9180', 'rust': '#A8432B', 'orange': '#DD7030', 'honey': '#F0A544', 'coat': '#F6C877', 'pale': '#FFF1D0', 'ink': '#33202B'})

for x, y, angle in [(40, 220, 10), (60, 700, -20), (160, 1130, -50), (1560, 220, 170), (1540, 700, 200), (1440, 1130, 230)]:
    for k in (-1, 0, 1):
        picture.add('leaf', leaf(x, y, 260, 100, angle + 46 * k, .5))

# combed, petal by petal
X, Y = 800, 590
for count, start, length, width, tones, shift in [(18, 330, 270, 190, ('rust', 'orange'), 0), (16, 260, 210, 170, ('honey', 'orange'), .5)]:
    for k in [*range(0, count, 2), *range(1, count, 2)]:
        a = 360 / count * (k + shift) - 90
        picture.add(tones[k % 2], petal(X + (start - 60) * math.cos(math.radians(a)), Y + (start - 60) * math.sin(math.radians(a)), length + 60, width, a, .6))
for s in (-1, 1):
    picture.add('coat', ellipse(X + s * 232, Y - 220, 84))
    picture.add('rust', ellipse(X + s * 226, Y - 212, 48))
picture.add('coat', blob((800, 320), (980, 350), (1070, 480), (1060, 640), (980, 800), (860, 900), (740, 900), (620, 800), (540, 640), (530, 480), (620, 350)))
picture.add('honey', blob((800, 380), (850, 440), (870, 620), (890, 720), (800, 740), (710, 720), (730, 620), (750, 440)))
for s in (-1, 1):
    picture.add('pale', blob((X, 720), (X + s * 70, 700), (X + s * 170, 750), (X + s * 160, 840), (X + s * 70, 870), (X, 840)))
    picture.add('ink', ribbon([(X + s * 216, 566), (X + s * 160, 600), (X + s * 100, 570)], [20, 32, 20]))
    picture.add('pale', blob((X + s * 100, 500), (X + s * 150, 450), (X + s * 214, 480), (X + s * 200, 520), (X + s * 140, 526)))
picture.add('pale', blob((800, 830), (860, 850), (850, 910), (800, 934), (750, 910), (740, 850)))
picture.add('ink', ribbon([(690, 826), (750, 852), (800, 800), (850, 852), (910, 826)], [18, 26, 30, 26, 18]))
picture.add('rust', blob((716, 690), (800, 672), (884, 690), (850, 756), (800, 790), (750, 756)))
# it's Sunday, after all
picture.add('pale', join(*(petal(1166, 268, 100, 80, 60 * k - 80, .66) for k in range(6))))
picture.add('honey', ellipse(1166, 268, 36))
