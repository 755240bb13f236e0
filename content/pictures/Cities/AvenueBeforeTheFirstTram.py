from draw import *

picture = Drawing('The Avenue, Before the First Tram', {
    'mist': '#F2ECE6', 'dawn': '#F7D3BB', 'far': '#CFD3DE', 'pale': '#A9B4C4', 'middle': '#8190A6', 'lilac': '#A98BB8', 'dark': '#55617A', 'road': '#E2D6E2', 'tram': '#DD6A48'})

picture.add('dawn', ellipse(800, 540, 560, 470))
picture.add('mist', ellipse(800, 560, 330, 290))
picture.add('pale', ground((-80, 640), (1680, 640)))
picture.add('road', polygon((740, 630), (860, 630), (1560, 1260), (40, 1260)))
for s in (-1, 1):
    picture.add('middle', polygon((800 + s * 22, 640), (800 + s * 32, 640), (800 + s * 330, 1260), (800 + s * 262, 1260)))

tones = [('far', 'pale', 'middle'), ('pale', 'far', 'middle'), ('middle', 'pale', 'dark'), ('lilac', 'middle', 'dark'), ('dark', 'lilac', 'dark')]
for (crown, light, trunk), s in zip(tones, (.2, .32, .5, .78, 1.2)):
    for side in (-1, 1):
        x, foot = 800 + side * 820 * s, 600 + 400 * s
        tree, top = Drawing(), -560 if s > .4 else -700
        tree.add(trunk, polygon((-44, 0), (-26, top), (26, top), (44, 0)))
        if s > .4:
            tree.add(trunk, ribbon([(0, -460), (-60, -640), (-170, -800)], [40, 34, 26]), ribbon([(0, -460), (60, -640), (170, -800)], [40, 34, 26]))
        tree.add_halves(light, crown, blob((-330, -760), (-250, -1010), (0, -1120), (250, -1010), (330, -760), (190, -590), (0, -640), (-190, -590)), 30, -800, 62)
        picture.place(tree, x, foot, s, 0, side > 0)
# the first one is on time
picture.add('tram', rectangle(738, 520, 124, 140, 26))
picture.add('mist', rectangle(758, 544, 84, 50, 8))
picture.add('dawn', ellipse(770, 626, 18), ellipse(830, 626, 18))
