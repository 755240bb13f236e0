from draw import *

picture = Drawing('Ferry With One Passenger', {
    'sky': '#FFE3B8', 'sun': '#FFC65C', 'far sea': '#8AD3CB', 'sea': '#3FA9B0', 'deep sea': '#1F7A8C', 'foam': '#F4FBF6', 'steel': '#C3DCE0',
    'red': '#E4553F', 'dark red': '#A93641', 'glass': '#28476B', 'dog': '#E9A15C', 'ear': '#8F5136', 'pink': '#F39A93'})


def add_both(colour, *shapes):
    picture.add(colour, *shapes, *map(mirror, shapes))


picture.add('sun', ellipse(800, 400, 400))
picture.add('foam', cloud(210, 230, 300), cloud(1420, 330, 250))
picture.add('far sea', ground((-100, 690), (400, 700), (800, 690), (1200, 700), (1700, 690)))
picture.add('ear', blob((-60, 660), (60, 610), (190, 640), (300, 700), (120, 720), (-60, 720)))
picture.add('foam', polygon((96, 400), (154, 400), (166, 630), (84, 630)))
picture.add('red', rectangle(90, 490, 70, 56) & polygon((96, 400), (154, 400), (166, 630), (84, 630)), polygon((78, 404), (125, 350), (172, 404)))
picture.add('sea', ground((-100, 800), (300, 820), (800, 790), (1300, 820), (1700, 800)))

# wheelhouse, empty seats and funnel stand behind the passenger
picture.add('glass', rectangle(786, 30, 28, 140))
picture.add('red', polygon((814, 34), (960, 76), (814, 118)))
picture.add('foam', polygon((500, 180), (1100, 180), (1140, 740), (460, 740)))
picture.add('red', rectangle(450, 136, 700, 76, 36))
add_both('steel', polygon((545, 250), (790, 250), (790, 470), (530, 470)))
for x in (366, 496):
    add_both('deep sea', rectangle(x, 590, 110, 180, 30))
# the passenger
dog = Drawing()
dog.add('dog', blob((0, 60), (110, 110), (150, 300), (130, 420), (-130, 420), (-150, 300), (-110, 110)))
dog.add('foam', blob((0, 130), (60, 170), (76, 290), (0, 360), (-76, 290), (-60, 170)))
dog.add('red', blob((-96, 96), (0, 124), (96, 96), (112, 150), (0, 186), (-112, 150)))
dog.add('ear', blob((-70, -120), (-170, -150), (-270, -90), (-300, 10), (-220, 0), (-110, -20)), blob((70, -120), (180, -170), (290, -130), (330, -40), (240, -40), (110, -20)))
face = blob((0, -150), (90, -130), (130, -40), (120, 50), (60, 110), (0, 122), (-60, 110), (-120, 50), (-130, -40), (-90, -130))
dog.add('dog', face)
dog.add('foam', blob((0, -160), (24, -80), (40, 0), (90, 50), (56, 106), (0, 122), (-56, 106), (-90, 50), (-40, 0), (-24, -80)) & face)
dog.add('glass', ellipse(-66, -26, 18, 24), ellipse(66, -26, 18, 24))
dog.add('pink', blob((-26, 70), (26, 70), (30, 120), (0, 152), (-30, 120)))
dog.add('glass', blob((-44, 14), (0, 4), (44, 14), (26, 48), (0, 62), (-26, 48)))
picture.place(dog, 800, 420, 1.06, -5)

# the hull comes towards us
hull = blob((240, 690), (520, 724), (800, 736), (1080, 724), (1360, 690), (1270, 880), (1060, 1060), (800, 1180), (540, 1060), (330, 880))
picture.add_halves('dark red', 'red', hull, 800, 0)
picture.add('sun', hull - move(hull, 0, 70))
add_both('foam', ellipse(560, 890, 56))
add_both('glass', ellipse(560, 890, 34))
picture.add('dog', *(turn(ellipse(x, 738, 44, 34), a, x, 738) for x, a in ((712, 8), (884, -8))))

# bow wave
wave = blob((800, 1130), (660, 1040), (480, 960), (300, 940), (150, 990), (60, 1070), (200, 1060), (340, 1120), (520, 1180), (700, 1230))
add_both('foam', wave)
add_both('far sea', wave - grow(move(wave, 30, -64), 4) - ellipse(800, 1200, 280, 130))
picture.add('deep sea', ground((-100, 1100), (150, 1120), (420, 1130), (640, 1180), (800, 1150), (960, 1180), (1180, 1130), (1450, 1120), (1700, 1100)))
add_both('far sea', rectangle(60, 880, 150, 32, 16), rectangle(-30, 960, 110, 32, 16))
