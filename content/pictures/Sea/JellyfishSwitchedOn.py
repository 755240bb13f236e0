from draw import *

picture = Drawing('Jellyfish, Switched On', {
    'deep': '#151C4F', 'blue': '#22347F', 'glow': '#35509E', 'yellow': '#FFD65C', 'light yellow': '#FFF0B0', 'pink': '#F27FA5', 'light pink': '#FFB8CC', 'mint': '#5FCFB5', 'light mint': '#B5EED9', 'white': '#FFFDF8', 'sand': '#5A4A8F', 'fish': '#F5853F', 'black': '#0F1236', 'red': '#D9433F'})

picture.add('blue', ground((-50, 520), (500, 440), (1100, 540), (1650, 460)))
picture.add('sand', ground((-50, 1060), (500, 1020), (1100, 1080), (1650, 1010)))

def lamp(x, y, size, tone, light):
    one = Drawing()
    one.add('glow', ellipse(0, 40, 270))
    for i, d in enumerate((-120, -40, 40, 120)):
        one.add(light if i % 2 else tone, ribbon([(d, 60), (d + 34 * (-1) ** i, 190), (d - 26 * (-1) ** i, 310), (d + 20, 420)], [40, 36, 30, 20]))
    bell = blob((-210, 70), (-190, -90), (0, -200), (190, -90), (210, 70), (140, 50), (70, 96), (0, 50), (-70, 96), (-140, 50))
    one.add(tone, bell)
    one.add(light, bell & blob((-170, 10), (-150, -90), (-20, -170), (60, -140), (-30, -60), (-60, 30)))
    one.add('black', ellipse(-60, 0, 20), ellipse(60, 0, 20), ribbon([(-26, 30), (0, 42), (28, 30)], [18, 20, 18]))
    picture.place(one, x, y, size)

lamp(360, 370, .95, 'yellow', 'light yellow')
lamp(1230, 320, 1.05, 'pink', 'light pink')
lamp(800, 560, 1.08, 'mint', 'light mint')

# the switch is on the left, as everywhere
picture.add('white', rectangle(80, 840, 120, 170, 20))
picture.add('red', rectangle(112, 870, 56, 60, 10))
fish = Drawing()
fish.add('fish', polygon((90, 0), (190, -70), (170, 70)), ellipse(0, 0, 120, 76))
fish.add('white', ellipse(-60, -16, 30), *(ellipse(0, 0, 120, 76) & rectangle(x, -90, 30, 180) for x in (0, 56)))
fish.add('black', ellipse(-66, -14, 17))
picture.place(fish, 330, 920, 1)
for x, y, s in ((1400, 830, .7), (1280, 980, .6)):
    picture.place(fish, x, y, s, 0, True)
picture.add('mint', *(ribbon([(x, 1110), (x + 24, 990), (x - 14, 880), (x + 20, 780)], [40, 36, 30, 20]) for x in (560, 1510)))
