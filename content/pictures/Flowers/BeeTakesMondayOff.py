from draw import *

picture = Drawing('The Bee Is Taking Monday Off', {
    'sky': '#7FC6C0', 'light sky': '#B5E0D2', 'petal': '#F2709A', 'light petal': '#FFA3BC', 'heart': '#FFC53D', 'dark heart': '#E08F2A', 'stem': '#3F8F55', 'leaf': '#6CB85C', 'bee': '#FFD84F', 'black': '#33203F', 'wing': '#F2FAFF', 'cap': '#4F6FC0', 'white': '#FFFDF5', 'red': '#D9433F'})

picture.add('light sky', ellipse(800, 480, 720, 560))
picture.add('stem', ribbon([(800, 700), (780, 950), (820, 1260)], [56, 52, 50]))
picture.add_leaf('leaf', 'stem', 800, 1130, 420, 150, -160, .5)
picture.add_leaf('leaf', 'stem', 810, 1150, 440, 150, -24, .5)
for i in range(12):
    picture.add('petal' if i % 2 else 'light petal', petal(800, 560, 520, 230, i * 30 + 15, .65))
picture.add('dark heart', ellipse(800, 560, 270))
picture.add('heart', ellipse(800, 548, 244))

# the alarm has been told
bee = Drawing()
bee.add('wing', petal(20, -70, 240, 150, -110, .65), petal(60, -60, 230, 140, -62, .65))
body = ellipse(0, 0, 210, 130)
bee.add('bee', body)
bee.add('black', *(body & rectangle(x, -200, 56, 400) for x in (-30, 80)))
bee.add('bee', ellipse(-170, 10, 110, 104))
bee.add('black', ribbon([(-230, 10), (-206, 24), (-182, 10)], [18, 20, 18]), ribbon([(-150, 10), (-126, 24), (-102, 10)], [18, 20, 18]))
bee.add('red', ellipse(-170, 66, 22, 16))
bee.add('cap', blob((-270, -40), (-240, -130), (-130, -160), (-60, -80), (-90, -40), (-180, -60)), ribbon([(-140, -140), (-20, -200), (60, -150)], [60, 46, 30]))
bee.add('white', ellipse(70, -130, 32))
picture.place(bee, 830, 560, .95, -4)
for x, y, s in ((490, 300, 1), (400, 200, .8), (330, 110, .62)):
    picture.add('white', polygon((x - 44 * s, y - 44 * s), (x + 44 * s, y - 44 * s), (x - 4 * s, y + 20 * s), (x + 44 * s, y + 20 * s), (x + 44 * s, y + 54 * s), (x - 50 * s, y + 54 * s), (x - 4 * s, y - 10 * s), (x - 44 * s, y - 10 * s)))

# a colleague, with the post
other = Drawing()
other.add('wing', petal(10, -40, 130, 84, -120, .65), petal(30, -40, 130, 84, -60, .65))
small = ellipse(0, 0, 104, 70)
other.add('bee', small)
other.add('black', small & rectangle(-10, -100, 40, 200), ellipse(-70, -14, 17))
other.add('white', rectangle(-90, 64, 120, 84, 6))
other.add('red', polygon((-90, 64), (30, 64), (-30, 110)))
picture.place(other, 1370, 240, 1, -8)
