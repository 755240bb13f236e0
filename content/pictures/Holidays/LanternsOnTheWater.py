from draw import *

picture = Drawing('Lanterns on the Hill', {
    'sky': '#F6BE8A', 'dusk': '#EE9477', 'rose': '#D76F74', 'far hill': '#9C5678', 'hill': '#4E3360', 'path': '#B98BAE', 'dark': '#2A1C3E', 'moon': '#FFF3D0', 'gold': '#FBC24C', 'red': '#E4503F', 'mint': '#7CC9B0', 'house': '#6E4470', 'skin': '#F2B79A'})

picture.add('dusk', ground((-80, 380), (400, 330), (900, 400), (1680, 300)))
picture.add('rose', ground((-80, 520), (400, 480), (900, 540), (1680, 440)))
picture.add('far hill', ground((-80, 640), (350, 560), (800, 660), (1250, 540), (1680, 600)))
picture.add('moon', ellipse(420, 200, 96))
hill = ground((-80, 1010), (260, 930), (640, 800), (1000, 690), (1300, 640), (1680, 660))

# where they are going
picture.add('house', rectangle(1330, 430, 220, 260))
picture.add('dark', polygon((1290, 450), (1440, 300), (1590, 450)))
picture.add('gold', rectangle(1366, 490, 62, 74, 8), rectangle(1456, 490, 62, 74, 8), rectangle(1404, 594, 74, 120, 8))
picture.add('hill', hill)
picture.add('path', ribbon([(-60, 1180), (300, 1070), (700, 930), (1080, 800), (1420, 700)], [190, 150, 110, 80, 60]))


def child(coat, hat, lamp, look=1):
    """Feet at (0, 0); the lantern hangs from a stick, ahead."""
    one = Drawing()
    one.add('path', ribbon([(10, -120), (120, -210), (190, -260)], [36, 34, 32]))
    if lamp == 'moon':
        one.add('moon', ellipse(190, -170, 74) - ellipse(226, -190, 56))
    elif lamp == 'star':
        one.add('gold', star(190, -170, 88, 5, .55))
    elif lamp == 'sun':
        one.add('red', star(190, -170, 88, 10, .78))
        one.add('gold', ellipse(190, -170, 50))
    elif lamp == 'fish':
        one.add('mint', petal(110, -170, 130, 90, 0, .45), polygon((220, -170), (270, -214), (270, -126)))
        one.add('dark', ellipse(148, -176, 16))
    else:
        one.add('red', ellipse(190, -170, 62, 76))
        one.add('gold', rectangle(128, -192, 124, 44))
    one.add('dark', rectangle(-40, -40, 34, 50, 12), rectangle(8, -40, 34, 50, 12))
    one.add(coat, blob((-64, -20), (-50, -130), (0, -170), (50, -130), (64, -20), (0, -8)))
    one.add('skin', ellipse(8, -200, 50))
    one.add('dark', ellipse(32, -200, 15))
    one.add(hat, blob((-50, -200), (-44, -256), (4, -278), (56, -252), (62, -212), (10, -226)))
    one.add(hat if hat != 'dark' else 'red', ellipse(0, -286, 24))
    return one


picture.place(child('red', 'mint', 'moon'), 130, 1130, 1.15, -6)
picture.place(child('mint', 'gold', 'sun'), 540, 1004, .98, -8)
picture.place(child('gold', 'red', 'fish'), 850, 890, .82, -8)
picture.place(child('moon', 'mint', 'star'), 1100, 804, .7, -6)

# the smallest one brings what there was
dog = Drawing()
dog.add('moon', blob((-100, -20), (-90, -110), (0, -130), (80, -110), (90, -20), (60, 10), (-70, 10)), ribbon([(-80, -100), (-130, -150), (-110, -210)], [40, 32, 26]))
dog.add('moon', blob((40, -120), (60, -200), (130, -220), (190, -170), (180, -120), (110, -90)))
dog.add('dark', petal(84, -200, 110, 54, 100, .6), ellipse(150, -172, 16), ellipse(190, -146, 20))
dog.add('gold', rectangle(140, -110, 76, 96, 16))
dog.add('red', rectangle(130, -124, 96, 30, 10))
picture.place(dog, 820, 1160, 1, 0)
picture.add('dark', *(leaf(1330 + 90 * i, 1230, 210 + 30 * (i % 2), 76, -90 + 12 * (i - 1), .5) for i in range(4)))
