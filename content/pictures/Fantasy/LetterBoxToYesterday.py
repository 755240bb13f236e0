from draw import *

picture = Drawing('Letter Box to Yesterday', {
    'night': '#27305C', 'hill': '#46589A', 'red': '#D9473F', 'light': '#FFE9A8', 'gold': '#F6A93B'})

picture.add('light', ellipse(250, 210, 90) - ellipse(300, 180, 84))
picture.add('light', *(star(x, y, 40, 4, .4) for x, y in ((130, 470), (440, 120), (1240, 130), (1450, 330))))
picture.add('hill', ground((-100, 820), (250, 720), (600, 800), (1000, 830), (1350, 690), (1700, 760)))
picture.add('night', ground((-100, 1040), (400, 990), (800, 1030), (1300, 980), (1700, 1030)))

# its light falls on today's path
picture.add('gold', polygon((560, 1010), (1040, 1010), (1290, 1250), (310, 1250)))

box = rectangle(470, 160, 660, 900, 40) | ellipse(800, 250, 330, 190)
picture.add('red', box)
picture.add('hill', rectangle(430, 250, 740, 56, 28))
picture.add('night', rectangle(590, 350, 420, 60, 24))
picture.add('light', polygon((640, 378), (660, 200), (960, 220), (950, 378)))
picture.add('gold', polygon((660, 200), (960, 220), (800, 310)))

# the open door: it's still yesterday, and fine
door = rectangle(560, 470, 480, 500, 30) | ellipse(800, 500, 240, 60)
picture.add('night', grow(door, 24))
picture.add('light', door)
picture.add('gold', ellipse(890, 600, 72))
picture.add('gold', door & ground((400, 800), (640, 730), (850, 800), (1100, 750)))
picture.add('red', polygon((620, 660), (700, 590), (780, 660)))
picture.add('hill', rectangle(640, 660, 120, 90))
picture.add('light', door & ribbon([(700, 750), (760, 840), (700, 900), (780, 1000)], [36, 60, 90, 130]))
picture.add('red', rectangle(430, 1010, 740, 70, 24))
