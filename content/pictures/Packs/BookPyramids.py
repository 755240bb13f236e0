from draw import *

picture = Drawing('The Pyramids, Overdue Since March', {
    'dusk': '#F59A6B', 'glow': '#FFC98A', 'sun': '#FFF0B8', 'brass': '#E0A030', 'dark brass': '#9C6324', 'sand': '#E8BE7C', 'dark sand': '#CF9A58', 'red': '#C8443F', 'blue': '#33639B', 'green': '#3F8570', 'plum': '#6B3A63', 'page': '#FFF8E8', 'night': '#35233F'})

picture.add('glow', ellipse(1150, 330, 520, 420))

# the sun, on until eleven
picture.add('dark brass', ribbon([(1620, 700), (1530, 400), (1330, 180)], [30, 30, 30]))
picture.add('sun', ellipse(1150, 360, 150))
picture.add('brass', turn(blob((960, 330), (1010, 180), (1150, 110), (1290, 180), (1340, 330), (1150, 356)), 18, 1150, 300))
picture.add('dark brass', ellipse(1326, 172, 44))

def pyramid(x, base, width, rows, tones):
    for i in range(rows):
        w, h = width * (1 - i / rows), 92 if rows > 5 else 84
        y, shift = base - (i + 1) * h, (0, 14, -10, 8, -6, 10, 0, -8)[i]
        tone = tones[i % len(tones)]
        book = rectangle(x - w / 2 + shift, y, w, h + 2, 12)
        picture.add(tone, book)
        if i % 2:
            picture.add('page', rectangle(x - w / 2 + shift + 26, y + 20, w - 26, h - 40))
        else:
            for at in (.16, .84) if w > 260 else (.5,):
                picture.add('brass', rectangle(x - w / 2 + shift + w * at - 13, y, 26, h + 2))

pyramid(330, 900, 520, 5, ('green', 'plum', 'red', 'blue', 'brass'))
pyramid(850, 960, 900, 7, ('red', 'blue', 'plum', 'green', 'red', 'blue', 'plum'))
picture.add('red', polygon((990, 620), (1050, 620), (1050, 740), (1020, 712), (990, 740)))

picture.add('sand', ground((-50, 900), (350, 870), (800, 930), (1250, 880), (1650, 920)))
picture.add('dark sand', ground((-50, 1030), (400, 1070), (900, 1010), (1300, 1060), (1650, 1010)))
picture.add('sand', ground((-50, 1130), (500, 1110), (1000, 1140), (1650, 1110)))

# a camel, made of reading glasses
camel = Drawing()
for x in (-150, -90, 90, 150):
    camel.add('dark brass', rectangle(x - 17, 60, 34, 190, 14))
camel.add('dark brass', ribbon([(-210, -10), (-270, 40), (-280, 110)], [26, 20, 20]))
camel.add('brass', blob((-220, 0), (-160, -80), (-110, -170), (-40, -90), (20, -80), (80, -170), (140, -80), (220, -30), (200, 80), (0, 120), (-190, 90)))
camel.add('brass', ribbon([(180, 10), (290, 0), (310, -120), (330, -190)], [110, 90, 66, 60]))
camel.add('brass', blob((290, -250), (350, -270), (470, -220), (480, -170), (400, -150), (300, -160)))
camel.add('dark brass', ellipse(310, -264, 20, 34, -20))
camel.add('page', ellipse(380, -218, 46), ellipse(300, -222, 36))
camel.add('night', ellipse(384, -216, 22), ellipse(304, -220, 17))
camel.add('red', polygon((-60, -90), (40, -90), (60, 60), (-70, 60)))
camel.add('sun', polygon((-64, -20), (50, -20), (54, 20), (-68, 20)))
picture.place(camel, 1100, 920, .88, 0)
picture.add('green', *(petal(x, y, 130, 46, a, .5) for x, y, a in ((180, 1130, -90), (180, 1130, -130), (180, 1130, -50))))
picture.add('red', ellipse(180, 1010, 24))
