from draw import *

picture = Drawing('The Man Who Waves at Every Train', {
    'panel': '#3C3357', 'frame': '#C8925B', 'sky': '#FBD7A4', 'glow': '#F5A36C', 'hill': '#B98BA6', 'field': '#7FA36B', 'light field': '#BFC678', 'coat': '#2F5D73', 'white': '#FFF8E8'})

window = rectangle(110, 70, 1380, 860, 110)
picture.add('frame', grow(window, 34))
picture.add('sky', window)
picture.add('white', window & cloud(620, 190, 330), window & cloud(1250, 330, 300))
picture.add('glow', window & ground((0, 430), (500, 400), (1000, 440), (1600, 400)))
picture.add('hill', window & ground((0, 500), (300, 440), (700, 520), (1100, 450), (1600, 500)))
# furrows that turn past the window
field = window & ground((0, 560), (800, 540), (1600, 560))
picture.add('field', field)
for a, b in ((-2200, -1500), (-900, -420), (0, 420), (840, 1320), (1900, 2600), (3300, 4300)):
    picture.add('light field', field & polygon((620 + a * .06, 530), (620 + b * .06, 530), (b, 1000), (a, 1000)))

# poles along the line
for x, y, size in ((200, 900, 1.3), (400, 760, .9), (520, 670, .62)):
    picture.add('panel', window & rectangle(x - 15 * size, y - 420 * size, 30 * size, 420 * size), *(window & rectangle(x - 70 * size, y - top * size, 140 * size, 30 * size) for top in (400, 330)))
# he has put on his good scarf
man = Drawing()
man.add('panel', polygon((-54, -150), (-4, -150), (-14, 0), (-60, 0)), polygon((54, -150), (0, -150), (20, 0), (66, 0)))
man.add('coat', grow(ribbon([(-50, -306), (-98, -226), (-112, -146)], [36, 34, 30]), 8))
man.add('coat', blob((-70, -330), (0, -350), (70, -330), (88, -220), (92, -110), (0, -100), (-92, -110), (-84, -220)))
man.add('coat', grow(ribbon([(50, -312), (130, -370), (150, -470)], [36, 34, 28]), 8))
man.add('glow', ellipse(156, -506, 34, 38), ellipse(-116, -118, 26))
man.add('glow', ellipse(0, -404, 56, 62))
man.add('white', blob((-48, -396), (0, -386), (48, -396), (40, -344), (0, -326), (-40, -344)))
man.add('panel', join(rectangle(-84, -446, 168, 26, 12), rectangle(-54, -496, 108, 64, 24)))
man.add('frame', rectangle(-62, -346, 124, 38, 18), turn(rectangle(-52, -330, 38, 110, 8), 8, -30, -330))
picture.place(man, 980, 850, 1.06)
dog = Drawing()
dog.add('white', join(ellipse(0, -66, 62, 40), rectangle(-52, -60, 26, 62), rectangle(30, -60, 26, 62), grow(ribbon([(50, -80), (86, -110), (92, -140)], [14, 10, 4]), 7)))
dog.add('white', ellipse(-66, -112, 44, 38), ellipse(-100, -98, 28, 20))
dog.add('frame', petal(-56, -136, 66, 40, 70, .6))
picture.place(dog, 710, 856, 1.05, 0, True)

# our side of the glass
picture.add('frame', rectangle(-20, 1010, 1640, 60))
picture.add('white', rectangle(250, 890, 170, 130, 40), ellipse(430, 950, 50, 44) - ellipse(430, 950, 20, 16))
picture.add('coat', rectangle(250, 930, 170, 36))
