"""What is heard in scenes, named as plays name it: `> sound TramBell`."""
from synth import *


# Line 9

@sound(ANSWER)
def TramBell():
    """A foot on a brass gong, twice."""
    gong = coin('C5', .7, 3) + ring('C4', ((1, .5, 1.1), (2.4, .3, .6), (3.9, .16, .35))) + tap(900, .02) * .3
    return (gong + gong.at(.24) * .8).low(4200).room(.2, .7)


def rails(seconds, joints):
    """Iron on iron, far enough away to be friendly."""
    rumble = air(seconds, 90, 900).band(260, 1.5) * 1.2 + bristles(seconds, 300, 1600) * .25
    clicks = sum((wood('F3', .4) + tap(500, .03) * .5).at(time) * .5 + wood('C4', .3).at(time + .11) * .35 for time in joints)
    return rumble + clicks


@sound(ANSWER - 2)
def TramComes():
    """Rolls in, brakes with a sigh, and stands."""
    brake = ring('A5', ((1, .12, 1.2), (1.01, .1, 1.1))).fade(.3, .5).low(2400)
    roll = rails(2.5, (.15, .62, 1.2, 1.95)).shape((0, .1), (.8, 1), (1.9, .6), (2.5, 0))
    return (roll + brake.at(1.5) * .5 + air(.7, 400, 2500).sweep((0, 1600), (.7, 500)).fade(.03, .5).at(2.3) * .6).room(.2, .6)


@sound(ANSWER - 2)
def TramLeaves():
    hum_up = (bass('F2', .3, 2.2) + bass('A2', .3, 1.8).at(.4) + bass('C3', .3, 1.6).at(.8)) * .5
    return (rails(2.8, (.5, 1.25, 1.8, 2.2)).shape((0, 0), (.5, .7), (1.4, 1), (2.8, 0)) + hum_up).room(.2, .6)


@sound(ANSWER)
def TramDoors():
    fold = wood('F4', .5) + wood('C4', .5).at(.12) + wood('F3', .6).at(.42)
    return (air(.45, 400, 3000).sweep((0, 2000), (.45, 600)).fade(.02, .25) * .8 + fold * .7).room(.15, .4)


# The house

@sound(ANSWER)
def DoorBell():
    """On a spring, above the door."""
    return sum((coin(note, .4, 1.4).at(time) * volume for note, time, volume in
                (('F5', 0, 1), ('A5', .07, .6), ('F5', .16, .7), ('A5', .26, .4), ('F5', .38, .3))), silence(.1)).low(4500).room(.2, .5)


@sound(ANSWER)
def DeskBell():
    return (coin('A5', .7, 2.2) + ring('A4', ((1, .4, .8), (2.76, .2, .4))) + tap(1300, .01) * .3).low(5000).room(.2, .5)


@sound(ANSWER)
def DoorOpens():
    latch = wood('C5', .4) * .6 + tap(1500, .012) * .3
    hinge = hum('F4 F4 F4', 'uou', .5, breath=.05).low(1500) * .3
    return (latch + hinge.at(.1) + air(.5, 250, 1800).sweep((0, 400), (.5, 1100)).fade(.15, .3).at(.08) * .5).room(.2, .4)


@sound(ANSWER)
def DoorShuts():
    return (air(.25, 250, 1800).sweep((0, 1000), (.25, 350)).fade(.1, .1) * .5
            + (marimba('F3', .7, .7) + tap(180, .06) + tap(700, .03) * .5).at(.2) + wood('C5', .4).at(.29) * .4).room(.25, .5)


@sound(ANSWER)
def Knock():
    """Three times."""
    knuckle = wood('F3', .7) + tap(420, .03) * .8 + wood('C4', .3) * .4
    return (knuckle + knuckle.at(.26) * .9 + knuckle.at(.54)).low(2600).warm(2.2).room(.25, .5)


@sound(ANSWER)
def Key():
    """Turns as if it were oiled every week."""
    clicks = sum((tap(1500, .01) * .4 + wood('A5', .2) * .3).at(time) for time in (0, .06, .13))
    return (clicks + (wood('F4', .6) + tap(700, .02) * .5).at(.3) + wood('C5', .4).at(.36) * .5).low(4000).room(.2, .4)


@sound(ANSWER)
def Creak():
    """Somebody is coming home."""
    low, high = hertz('F3'), hertz('C4')
    grains = sum((ring(low * (high / low) ** (i / 34), ((1, .5, .05), (2.1, .4, .03), (3.7, .25, .02)))
                  * random.uniform(.4, 1)).at(i * .017 + random.uniform(0, .004)) for i in range(35))
    return grains.shape((0, .3), (.2, 1), (.45, .8), (.7, 0)).low(2600).high(120).room(.2, .4)


@sound(ANSWER)
def Crack():
    """Something gives way."""
    split = sum((wood(note, .8) + tap(900, .02)).at(time) for note, time in (('C4', 0), ('A4', .035), ('F4', .06)))
    return (split + (marimba('F3', .7, .6) + bristles(.3, 400, 2400).fade(.01, .25) * .5).at(.12)).room(.2, .4)


# By hand

@sound(ANSWER)
def Stamp():
    """Granted."""
    return ((tap(200, .07) * 1.2 + wood('F3', .8) + marimba('F3', .6, .4)) + bristles(.12, 500, 2200).fade(.005, .1).at(.02) * .4
            + pop('C4', .06).at(.2) * .3).room(.18, .35)


@sound(ANSWER)
def Clank():
    """Metal that wasn't meant to fall."""
    pan = ring('C4', ((1, .5, .5), (2.32, .4, .35), (3.8, .3, .2), (5.1, .16, .12)))
    return (pan + tap(800, .02) * .4 + pan.at(.15) * .45 + pan.at(.25) * .2).low(4000).room(.2, .45)


@sound(TOUCH)
def Click():
    return (wood('C5', .5) + tap(1400, .01) * .4 + wood('F4', .3).at(.05) * .6).room(.1, .25)


@sound(ANSWER)
def Screw():
    """Wood that takes a thread, a quarter turn at a time."""
    turn = bristles(.16, 500, 2200).sweep((0, 600), (.16, 1200)).fade(.03, .06)
    return sum((turn * .7 + wood(note, .3).at(.13) * .5).at(i * .24) for i, note in enumerate(('F4', 'G4', 'A4', 'C5'))).room(.15, .3)


@sound(ANSWER - 2)
def Sanding():
    stroke = bristles(.3, 700, 3400).sweep((0, 900), (.15, 1900), (.3, 1000)).fade(.08, .12)
    return sum(((stroke * volume).at(time) for time, volume in ((0, .9), (.34, 1), (.7, .9), (1.04, .7))), silence(.1)).room(.12, .3)


@sound(ANSWER - 1)
def Drag():
    """A bag that is larger than the dog."""
    pull = bristles(.42, 250, 1700).sweep((0, 350), (.3, 800), (.42, 500)).fade(.1, .15)
    return sum(((pull + tap(220, .04).at(.36) * .4).at(i * .55) for i in range(3)), silence(.1)).room(.15, .3)


@sound(ANSWER - 1)
def Wheels():
    """Four small ones, none of them round."""
    squeak = sum((hum('C6 D6', 'ii', .09, breath=0).low(2600) * .3).at(time) for time in (.1, .45, .8, 1.12))
    roll = bristles(1.4, 400, 1800).fade(.15, .3) * .35 + sum((wood('A4', .2) * .3).at(i * .12) for i in range(11))
    return (roll + squeak).low(3600).room(.15, .3)


@sound(ANSWER - 1)
def Paper():
    crumple = sum((bristles(random.uniform(.05, .13), 700, 3800).fade(.01, .04) * random.uniform(.4, 1)).at(time)
                  for time in (0, .07, .16, .22, .34, .41, .55))
    return (crumple + tap(600, .02).at(.75) * .2).low(2800).room(.12, .3)


@sound(ANSWER - 2)
def Whoosh():
    return air(.5, 250, 3200).sweep((0, 350), (.22, 1900), (.5, 500)).fade(.12, .25).room(.15, .35)


# The kitchen

@sound(ANSWER)
def Drip():
    return (drip('C5', .16) + drip('A4', .14).at(.62) * .7 + drip('F4', .18).at(1.24) * .9).room(.3, .6)


@sound(ANSWER)
def Flame():
    """A match, and then the stove greets back."""
    strike = bristles(.16, 900, 3600).fade(.02, .08) * .6
    catch = air(.8, 150, 1400).sweep((0, 260), (.15, 900), (.8, 420)).fade(.03, .5)
    return (strike + catch.at(.2) + tap(150, .08).at(.2) * .6 + kalimba('F4', .3).at(.42) * .3).low(3200).room(.2, .4)


@sound(ANSWER - 2)
def Sizzle():
    """Four minutes' worth of onions."""
    fat = bristles(1.7, 700, 2600).shape((0, 0), (.06, 1), (.5, .6), (1.7, 0))
    return (fat * .8 + bubbles(1.4, 46, 'A4', 'F5', .025) * .5).low(5000).room(.15, .35)


def plate(pitch):
    return ring(pitch, ((1, .4, .35), (2.7, .35, .2), (4.9, .12, .1))) + tap(1100, .01) * .25


@sound(ANSWER - 1)
def Plates():
    """One, two, three, four. Five."""
    return sum((plate(note).at(time) for note, time in (('F5', 0), ('G5', .22), ('F5', .45), ('A5', .67), ('C5', 1.1))),
               silence(.1)).low(4200).room(.18, .4)


@sound(ANSWER - 1)
def Spoons():
    return sum((coin(note, .3, .5).at(time) * volume for note, time, volume in
                (('A5', 0, .8), ('C6', .08, .5), ('F5', .3, .9), ('G5', .37, .4), ('A5', .62, .6), ('D6', .7, .3))),
               silence(.1)).low(4200).room(.18, .4)


# Others

@sound(ANSWER)
def Quack():
    """Rubber, from the bath."""
    return (hum('A4 F4', 'ae', .16, .8) + hum('G4 D4', 'ae', .2, .8).at(.22)).warm(2).low(2800).room(.15, .3)


@sound(ANSWER)
def Crowd():
    """All who ever ate soup here."""
    result = silence(2.6)
    for i in range(15):
        notes = ' '.join(random.choice(['F3', 'A3', 'C4', 'D4', 'F4', 'A4'], 3))
        voice = hum(notes, ''.join(random.choice(list('aoue'), 3)), (.4, .6, .8)[i % 3], random.uniform(.85, 1.2))
        result += (voice * random.uniform(.3, .8)).pan(random.uniform(-.7, .7)).at(random.uniform(0, 1.5))
    return result.fade(.2, .6).low(2800).room(.3, .7)
