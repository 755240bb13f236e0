from draw import *

picture = Drawing('Mending the Moon', {
    'night': '#1B2F45', 'dusk': '#2F5D73', 'cloud': '#6E9FAE', 'pale': '#B9D6D6', 'moon': '#FBEEC4', 'honey': '#F0CB78', 'amber': '#E0A347', 'coat': '#D0524A'})

X, Y, R = 1010, 520, 440
picture.add('dusk', blob((-200, 300), (400, 90), (1000, -80), (1800, -100), (1800, 1300), (-200, 1300)))
picture.add('moon', *(star(x, y, r, 4, .38) for x, y, r in ((120, 130, 50), (420, 190, 38), (200, 470, 44), (1530, 80, 40), (90, 760, 36), (620, 90, 40), (1530, 560, 42), (268, 900, 40), (1490, 300, 40), (1420, 940, 42))))

# patch by patch
moon = ellipse(X, Y, R)
picture.add('moon', moon)
cuts = [(X - 460, Y - 460), (X - 130, Y - 460), (X + 170, Y - 460), (X + 460, Y - 460)]
tones = [['honey', 'moon', 'amber'], ['moon', 'amber', 'honey'], ['amber', 'honey', 'moon']]
rows = [-460, -190, 90, 460]
for row in range(3):
    for column in range(3):
        def corner(r, c):
            return X + (-460, -150, 160, 460)[c] + (0, 40, -30, 20)[r], Y + rows[r] + (0, -30, 30, -10)[c]
        picture.add(tones[row][column], moon & polygon(corner(row, column), corner(row, column + 1), corner(row + 1, column + 1), corner(row + 1, column)))
# the hole that is left
hole = moon & blob((X - 460, Y - 60), (X - 330, Y - 110), (X - 190, Y - 60), (X - 170, Y + 70), (X - 250, Y + 180), (X - 460, Y + 200))
picture.add('night', hole)
picture.add('moon', star(X - 240, Y + 80, 36, 4, .4))
# stitches
for x, y, angle in [(X + 10, Y - 200, 0), (X + 300, Y - 176, 0), (X + 10, Y + 94, 0), (X + 300, Y + 96, 0), (X - 130, Y - 320, 90), (X + 176, Y - 310, 90), (X + 160, Y - 50, 90), (X - 160, Y + 270, 90), (X + 150, Y + 250, 90)]:
    picture.add('coat', turn(rectangle(x - 24, y - 70, 48, 140, 22), angle, x, y))

# the ladder
for side in (0, 130):
    picture.add('night', polygon((300 + side, 1200), (330 + side, 1200), (502 + side, 735), (470 + side, 735)))
for k in range(5):
    x, y = 330 + k * 36, 1120 - k * 100
    picture.add('night', rectangle(x, y, 140, 24))

# who does such things? somebody who had a bucket left
him = Drawing()
him.add('night', ribbon([(-30, 120), (-36, 200)], [44, 40]), ribbon([(34, 120), (40, 170)], [44, 40]))
him.add('coat', blob((0, -110), (70, -70), (100, 130), (0, 150), (-100, 130), (-70, -70)))
him.add('coat', ribbon([(40, -50), (110, -70), (170, -130)], [54, 48, 42]), ribbon([(-50, -40), (-120, 10), (-150, 60)], [54, 48, 42]))
him.add('amber', ribbon([(150, -110), (210, -180)], [22, 22]))
him.add('honey', ellipse(222, -192, 36, 24, -50))
him.add('amber', rectangle(-34, 16, 70, 70, 8))        # he has been mended, too
him.add('honey', ellipse(0, -160, 72))
him.add('coat', blob((-76, -170), (-50, -236), (0, -300), (50, -236), (76, -170), (0, -186)))
him.add('moon', ellipse(0, -300, 28))
him.add('pale', polygon((-210, 70), (-90, 70), (-106, 180), (-194, 180)))
him.add('honey', ellipse(-150, 70, 62, 24))
picture.place(him, 520, 640, 1.05, 6)

picture.add('cloud', ground((-100, 1080), (160, 1010), (420, 1090), (700, 1040), (1000, 1090), (1300, 1000), (1700, 1080)))
picture.add('pale', ground((-100, 1150), (260, 1120), (560, 1160), (860, 1110), (1200, 1160), (1700, 1120)))
