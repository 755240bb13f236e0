from draw import *

picture = Drawing('Thursday: Everybody Is Having Soup', {
    'night': '#27306A', 'wall': '#C9604F', 'dark wall': '#A3483F', 'light': '#FFD978', 'light2': '#FFC08A', 'frame': '#FFF6E3', 'pot': '#3F8FA8', 'soup': '#F2853F', 'skin': '#E8B08A', 'skin2': '#8F5A40', 'hair': '#3A2540', 'green': '#5FA860', 'cat': '#F5A04A', 'moon': '#FFF0C0', 'roof': '#4A3560'})

picture.add('moon', ellipse(1440, 150, 80))
picture.add('wall', rectangle(110, 190, 1260, 1100))
picture.add('roof', polygon((60, 200), (220, 40), (1260, 40), (1420, 200)), rectangle(1050, -20, 90, 100))
for y in range(230, 1200, 110):
    picture.add('dark wall', *(rectangle(x, y, 60, 40, 6) for x in (126, 1296)))

for row in range(3):
    for column in range(3):
        x, y, i = 230 + column * 370, 240 + row * 320, row * 3 + column
        picture.add('frame', rectangle(x - 20, y - 20, 300, 270, 24))
        picture.add('light' if i % 2 else 'light2', rectangle(x, y, 260, 230, 14))
        if i == 4:
            picture.add('cat', blob((x + 60, y + 230), (x + 70, y + 130), (x + 130, y + 100), (x + 190, y + 130), (x + 200, y + 230)), polygon((x + 70, y + 110), (x + 66, y + 30), (x + 120, y + 70)), polygon((x + 190, y + 110), (x + 194, y + 30), (x + 140, y + 70)), ellipse(x + 130, y + 96, 66, 58))
            picture.add('hair', ellipse(x + 106, y + 92, 16), ellipse(x + 154, y + 92, 16))
        else:
            picture.add('skin2' if i % 3 == 0 else 'skin', ellipse(x + 130, y + 92, 60, 62))
            picture.add('hair' if i % 2 else 'dark wall', blob((x + 66, y + 96), (x + 76, y + 30), (x + 130, y + 14), (x + 184, y + 30), (x + 194, y + 96), (x + 130, y + 56)))
            picture.add('hair', ellipse(x + 108, y + 106, 12, 13), ellipse(x + 152, y + 106, 12, 13))
            picture.add('green' if i % 2 else 'roof', blob((x + 40, y + 230), (x + 66, y + 160), (x + 130, y + 146), (x + 194, y + 160), (x + 220, y + 230)))
        bowl = ellipse(x + 130, y + 190, 70, 44) & rectangle(x, y + 190, 260, 60)
        picture.add('pot', bowl)
        picture.add('soup', ellipse(x + 130, y + 188, 66, 18))
picture.add('green', ellipse(60, 1180, 150, 110), ellipse(1460, 1170, 190, 130))
