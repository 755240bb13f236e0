from draw import *

picture = Drawing('The Balloon Is Going Home Early', {
    'sky': '#BFE3EF', 'light sky': '#E4F4F2', 'cloud': '#FFFDFA', 'red': '#E5483F', 'dark red': '#B0303F', 'pink': '#FFB3B3', 'roof': '#D9764F', 'dark roof': '#A84F3F', 'wall': '#FFE3B0', 'wall2': '#F7B8A0', 'wall3': '#A9D3C4', 'window': '#3F5F8F', 'gold': '#FFC53D', 'night': '#33203F', 'green': '#5FA860'})

picture.add('light sky', ellipse(600, 500, 700, 440))
picture.add('cloud', cloud(60, 330, 380), cloud(1080, 210, 420), cloud(1160, 620, 300))

# it has said thank you to everybody
picture.add('night', ribbon([(700, 690), (660, 800), (730, 900), (680, 1010)], [18, 18, 18, 18]))
balloon = blob((700, 90), (900, 160), (970, 350), (890, 550), (710, 670), (520, 550), (430, 350), (500, 160))
picture.add('red', balloon)
picture.add('dark red', balloon & blob((880, 60), (1100, 350), (900, 700), (660, 700), (820, 540), (900, 350)))
picture.add('pink', ellipse(560, 240, 50, 90, 30))
picture.add('dark red', polygon((700, 650), (750, 716), (650, 716)))
for x in (620, 780):
    picture.add('cloud', ellipse(x, 370, 48, 54))
    picture.add('night', ellipse(x + 10, 386, 24))
picture.add('night', ribbon([(650, 490), (700, 510), (754, 490)], [18, 22, 18]))
picture.add('gold', polygon((590, 130), (810, 120), (716, -20)))
picture.add('cloud', ellipse(714, -4, 30), ellipse(660, 100, 20), ellipse(740, 90, 20))

for i, (x, w, top, tone) in enumerate(((-30, 260, 900, 'wall'), (230, 230, 820, 'wall3'), (880, 250, 860, 'wall2'), (1130, 220, 780, 'wall'), (1350, 290, 890, 'wall3'))):
    picture.add(tone, rectangle(x, top, w, 400))
    picture.add('roof' if i % 2 else 'dark roof', polygon((x - 26, top + 10), (x + w / 2, top - 130), (x + w + 26, top + 10)))
    picture.add('window', *(rectangle(x + w * k - 28, top + 60, 56, 74, 8) for k in (.28, .72)))
    picture.add('gold', rectangle(x + w * .28 - 28, top + 200, 56, 74, 8))
picture.add('green', ground((-50, 1130), (500, 1090), (900, 1130), (1650, 1100)))

# the party, still looking for it
for x, tone in ((520, 'gold'), (620, 'dark red'), (800, 'window')):
    picture.add(tone, blob((x - 44, 1160), (x - 30, 1080), (x, 1060), (x + 30, 1080), (x + 44, 1160)))
    picture.add('wall', ellipse(x, 1036, 42))
    picture.add('roof', polygon((x - 32, 1010), (x + 32, 1010), (x, 930)))
