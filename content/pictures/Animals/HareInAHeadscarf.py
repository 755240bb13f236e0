from draw import *

picture = Drawing('Hare in a Headscarf', {
    'sky': '#FFD9A6', 'light': '#FFF1D2', 'field': '#E7A94A', 'barley': '#B9762F', 'husk': '#84471F', 'fur': '#A98A78', 'red': '#B3202F', 'rose': '#F28C78', 'green': '#1E6B5C', 'ink': '#2B2036'})

picture.add('light', ground((-100, 420), (400, 330), (900, 400), (1700, 300)))
picture.add('field', ground((-100, 640), (400, 600), (1000, 650), (1700, 590)))


def ear_of_barley(x, y, size, angle):
    one = Drawing()
    one.add('green', ribbon([(0, 0), (6, 300), (0, 700)], [22, 22, 22]))
    for k in range(3):
        for s in (-1, 1):
            one.add('barley' if k % 2 else 'husk', leaf(0, 60 - 74 * k, 130, 62, -90 + s * 34, .5))
    one.add('barley', leaf(0, -140, 130, 60, -90, .5))
    picture.place(one, x, y, size, angle)


for x, y, size, angle in [(90, 560, 1.1, -8), (270, 720, 1, 6), (1330, 700, 1, -7), (1510, 540, 1.15, 8)]:
    ear_of_barley(x, y, size, angle)

hare = Drawing()
for s in (-1, 1):
    hare.add('fur', petal(s * 80, -150, 430, 140, -90 + s * 13, .62))
    hare.add('sky', petal(s * 92, -210, 300, 66, -90 + s * 13, .62))
hare.add('green', blob((0, 130), (200, 190), (330, 380), (380, 800), (-380, 800), (-330, 380), (-200, 190)))
scarf = blob((0, -250), (170, -210), (272, -60), (262, 110), (150, 240), (0, 290), (-150, 240), (-262, 110), (-272, -60), (-170, -210))
hare.add('red', scarf)
for x, y in ((-206, -90), (206, -90), (-100, -196), (100, -196), (0, -206)):
    hare.add('rose', ellipse(x, y, 26))
face = blob((0, -150), (130, -110), (190, 10), (150, 130), (60, 200), (-60, 200), (-150, 130), (-190, 10), (-130, -110))
hare.add('fur', face)
hare.add('light', rectangle(-36, 110, 72, 78, 14))
hare.add('sky', ellipse(-54, 98, 72, 56) | ellipse(54, 98, 72, 56))
for s in (-1, 1):
    hare.add('ink', ellipse(s * 110, -20, 32, 44))
    hare.add('light', ellipse(s * 106, -36, 18))
hare.add('ink', blob((-36, 56), (0, 46), (36, 56), (0, 96)))
hare.add('red', petal(0, 268, 200, 120, 50, .7), petal(0, 268, 200, 120, 130, .7))
hare.add('rose', ellipse(0, 268, 46))
picture.place(hare, 800, 590, 1.0, 5)
for x, y, size, angle in [(400, 960, 1, -6), (1230, 950, 1, 7)]:
    ear_of_barley(x, y, size, angle)
