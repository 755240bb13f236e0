from draw import *

picture = Drawing('The Triangle Lies Down for a Moment', {
    'sand': '#F7DDB0', 'rust': '#C9583F', 'orange': '#F2923C', 'gold': '#FFCB52', 'navy': '#26355F', 'blue': '#3F74A8', 'light blue': '#9CC9DC', 'cream': '#FFF8E8', 'sage': '#7FA88A', 'dark sage': '#3F6E62', 'rose': '#E89A94'})

picture.add('light blue', ellipse(1130, 340, 330))
picture.add('gold', ellipse(1130, 340, 220))
picture.add('navy', polygon((0, 0), (520, 0), (0, 620)))
picture.add('blue', polygon((0, 0), (330, 0), (0, 400)))
picture.add('cream', *(ellipse(x, y, 26) for x, y in ((90, 90), (190, 90), (90, 190))))
for i in range(6):
    picture.add('sage' if i % 2 else 'dark sage', ellipse(1600, 1200, 560 - i * 90))

# it has been pointing at things since Monday
tired = polygon((180, 960), (1160, 960), (1330, 560))
picture.add('rust', tired)
picture.add('orange', tired & polygon((180, 960), (760, 960), (1330, 560)))
picture.add('gold', tired & polygon((180, 960), (460, 960), (1330, 560)))
picture.add('navy', ribbon([(1010, 770), (1040, 790), (1072, 770)], [18, 20, 18]), ribbon([(1110, 730), (1140, 750), (1172, 730)], [18, 20, 18]))
picture.add('cream', rectangle(120, 960, 1120, 56, 28))
picture.add('navy', *(rectangle(x, 1010, 44, 150, 10) for x in (210, 1110)))

# those who can still stand
for x, w, h, tone, dark in ((430, 130, 300, 'rose', 'rust'), (600, 110, 230, 'blue', 'navy'), (740, 90, 170, 'gold', 'orange')):
    shape = polygon((x - w, 720 + 0 * h), (x, 720 - h), (x + w, 720))
    picture.add(tone, shape)
    picture.add(dark, shape & rectangle(x, 0, 400, 900))
picture.add('navy', rectangle(250, 716, 600, 26, 12))
