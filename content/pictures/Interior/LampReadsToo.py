from draw import *

picture = Drawing('The Lamp Is Reading, Too', {
    'dark': '#2B2A5C', 'wall': '#413F80', 'light': '#FFE08A', 'glow': '#FFF3C4', 'lamp': '#E5553F', 'dark lamp': '#A8363C', 'brass': '#E0A338', 'chair': '#2F8F8A', 'dark chair': '#1E6268', 'page': '#FFFDF5', 'cover': '#8F4FA0', 'skin': '#D99A72', 'hair': '#3A2230', 'shirt': '#F58BA2', 'floor': '#6B3F4A', 'cat': '#F5A34A'})

for x in range(60, 1700, 260):
    picture.add('wall', rectangle(x, 0, 130, 1000))
picture.add('floor', ground((-50, 1010), (1650, 1010)))
picture.add('light', polygon((900, 330), (1180, 500), (1010, 1220), (120, 1220)))

# the chair, and who lives in it
picture.add('dark chair', blob((260, 1120), (250, 620), (330, 420), (560, 370), (790, 430), (860, 640), (860, 1120)))
picture.add('chair', blob((330, 1000), (340, 640), (420, 500), (560, 470), (710, 510), (780, 640), (780, 1000)))
picture.add('hair', ellipse(560, 560, 128, 130), ellipse(560, 430, 50))
picture.add('skin', ellipse(566, 590, 98, 100))
picture.add('hair', blob((456, 580), (480, 490), (570, 470), (660, 500), (672, 570), (570, 520)))
picture.add('dark', ribbon([(510, 606), (532, 616), (554, 606)], [18, 18, 18]), ribbon([(590, 606), (612, 616), (634, 606)], [18, 18, 18]))
picture.add('shirt', blob((420, 960), (440, 760), (560, 690), (690, 760), (720, 960)))
picture.add('chair', blob((210, 1130), (220, 850), (330, 800), (400, 880), (390, 1130)), blob((730, 1130), (730, 880), (800, 800), (910, 850), (910, 1130)), rectangle(340, 980, 450, 150))
picture.add('cover', polygon((390, 770), (570, 830), (750, 770), (760, 980), (570, 1030), (380, 980)))
picture.add('page', polygon((414, 750), (570, 806), (570, 990), (404, 950)))
picture.add('glow', polygon((726, 750), (570, 806), (570, 990), (736, 950)))
picture.add('skin', ellipse(396, 900, 40, 46), ellipse(746, 900, 40, 46))

# it always wants to know how it ends
picture.add('brass', ribbon([(1330, 1130), (1350, 760), (1290, 400), (1130, 250), (1000, 260)], [34, 32, 30, 28, 28]))
picture.add('dark lamp', ellipse(1330, 1130, 150, 44))
picture.add('glow', ellipse(980, 450, 120, 84, 30))
picture.add('lamp', blob((890, 200), (1020, 150), (1140, 220), (1200, 400), (1170, 520), (1030, 460), (860, 370), (800, 330)))
picture.add('page', ellipse(930, 290, 42), ellipse(1040, 330, 42))
picture.add('dark', ellipse(916, 306, 20), ellipse(1026, 346, 20))
picture.add('brass', ellipse(1050, 196, 36))

cat = Drawing()
cat.add('cat', ribbon([(130, 60), (230, 50), (220, -30)], [40, 36, 28]))
cat.add('cat', blob((-150, 90), (-130, -10), (0, -50), (130, 0), (150, 90)), polygon((-130, -20), (-140, -130), (-60, -80)), polygon((0, -30), (20, -130), (-70, -80)), ellipse(-66, -20, 84, 72))
cat.add('dark', ribbon([(-116, -20), (-96, -10), (-78, -20)], [18, 18, 18]), ribbon([(-50, -20), (-32, -10), (-14, -20)], [18, 18, 18]))
picture.place(cat, 1080, 1050, 1)
