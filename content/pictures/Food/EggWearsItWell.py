from draw import *

picture = Drawing('The Egg Wears It Well', {
    'wall': '#F2A6A0', 'light wall': '#F9C9BE', 'cloth': '#FFFDF5', 'blue': '#4F86C6', 'egg': '#FBE3C6', 'shade': '#EBC49C', 'hat': '#2F8F8A', 'light hat': '#7FCFBF', 'dark hat': '#1F666B', 'cup': '#FFC93C', 'dark cup': '#DB9626', 'bread': '#D98F45', 'crumb': '#FFE2AD', 'red': '#D9433F', 'night': '#3A2545'})

for i, x in enumerate(range(0, 1700, 130)):
    if i % 2:
        picture.add('light wall', rectangle(x, 0, 130, 900))
picture.add('cloth', ground((-50, 880), (1650, 880)))
for x in range(-100, 1700, 240):
    picture.add('blue', rectangle(x, 880, 110, 400))

picture.add('dark cup', ellipse(800, 1080, 260, 54))
picture.add('cup', ellipse(800, 1060, 240, 44), polygon((740, 900), (860, 900), (880, 1060), (720, 1060)))
egg = blob((800, 220), (990, 380), (1050, 620), (960, 830), (800, 890), (640, 830), (550, 620), (610, 380))
picture.add('egg', egg)
picture.add('shade', egg & blob((1000, 300), (1200, 600), (1000, 950), (800, 950), (940, 780), (980, 560)))
bowl = blob((540, 720), (800, 760), (1060, 720), (1010, 900), (880, 960), (720, 960), (590, 900))
picture.add('cup', bowl)
picture.add('dark cup', bowl & polygon((900, 600), (1200, 600), (1200, 1000), (860, 1000)))
for x in (716, 884):
    picture.add('night', ellipse(x, 560, 24))
picture.add('red', ellipse(660, 620, 44, 30), ellipse(940, 620, 44, 30), ribbon([(760, 630), (800, 648), (842, 630)], [18, 22, 18]))

# from Thursday, hand-knitted
hat = blob((570, 420), (620, 240), (800, 130), (980, 240), (1030, 420), (800, 380))
picture.add('hat', hat)
for x in (640, 760, 880):
    picture.add('light hat', hat & polygon((x, 300), (x + 40, 230), (x + 80, 300), (x + 40, 370)))
band = blob((556, 440), (800, 360), (1044, 440), (1036, 510), (800, 440), (564, 510))
picture.add('dark hat', band)
picture.add('light hat', *(band & rectangle(x, 340, 34, 200) for x in range(590, 1040, 84)))
picture.add('red', ellipse(800, 120, 74))

# soldiers, off duty
for x, a in ((250, -10), (390, 8), (1230, -6), (1370, 12)):
    picture.add('bread', turn(rectangle(x - 54, 720, 108, 330, 24), a, x, 900))
    picture.add('crumb', turn(rectangle(x - 28, 750, 56, 270, 14), a, x, 900))
