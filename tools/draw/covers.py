#!/usr/bin/env python3
"""Makes the covers of packs: the best picture painted, two more fanned behind it, a ribbon in its colours.

    tools/draw/covers.py            all of them, then their solids are drawn with everything else

A pack is a line here; cards and windows know its cover as "Items/PackWetShoes".
"""
import pathlib
import re
import subprocess

CONTENT = pathlib.Path(__file__).resolve().parents[2] / "content"
WIDTH, HEIGHT = 448, 336

COVERS = {  # the picture in front comes first; colours from the edge inwards
    "WetShoes": ("PuddleKeepsTheSky UmbrellaInsideOut DucksDelighted", "#FFD45E #3F9BD6 #E2402F #83CBEA #2E3353"),
    "LateTrains": ("EightFourteen SandwichWaits ClockLooksAway", "#E8B04A #3E967E #CC3B36 #F3A2A4 #2A2433"),
    "KitchenNoises": ("DancingLid OnionsLaughing FridgeWaltz", "#F8C13E #7CBFAE #D93E30 #EDA55F #3A2638"),
    "SmallSeas": ("TeacupForceTwo PoolAtLowTide BathWithWeather", "#F8C13E #2F8CA3 #E2574C #9ADBD3 #1F5F78"),
    "UpstairsNeighbours": ("PigeonsMovingIn CelloAgain RoofGardenOneTomato", "#FFC94D #3F9A94 #E2574C #F2A07E #4B3A6B"),
    "SlowSundays": ("PancakesAgain DogBeforeMonday NewspaperWithFeet", "#F7D37E #44797A #C8463C #F2B84B #6B3F3A"),
    "Housewarming": ("NeighboursWithOpinions BoxesByAChild BreadSaltCactus", "#EFB45E #3F8A62 #DB6A4C #7FB9C4 #4A2A3C"),
    "RoomByRoom": ("PianoUnderASheet LandingWithMoon RoomFullOfChairs", "#F9CE4E #5C8DB8 #D6453C #86C4A4 #4B3A6B"),
    "OneOfTwo": ("TheOtherHalf HalfAnOrange TheHare", "#FFD04A #2C64A8 #F07C1E #8FC3E2 #1E3F78"),
    "SundayPages": ("SundayInPyjamas SaturdayNoShoes FridayUnbuttoned", "#FFC94A #4A7FB5 #D84A4E #B4D089 #7C4C86"),
    "MoreSundayPages": ("CatDoingNothing CornerAndBack ToastButteredSideUp", "#FBCB54 #3D78AC #DA4340 #A9DBE0 #2F5F66"),
}

DOORS = "HallWithCoats LandingWithMoon PianoUnderASheet"  # pictures that stand painted on parts of a pack


def inner(name, index):
    text = (CONTENT / "pictures/Packs" / f"{name}.svg").read_text()
    shapes = text[text.index(">", text.index("<svg ")) + 1 : text.rindex("</svg>")]
    shapes = re.sub(r"<title>.*?</title>", "", shapes)
    return f'<svg x="{index * WIDTH}" width="{WIDTH}" height="{HEIGHT}" viewBox="0 0 1600 1200">{shapes}</svg>'


def draw(pictures, name):
    row = "".join(inner(picture, i) for i, picture in enumerate(pictures))
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH * len(pictures)}" height="{HEIGHT}">{row}</svg>'
    png = CONTENT / "textures/packs" / f"{name}.png"
    subprocess.run(["rsvg-convert", "--output", png], input=svg.encode(), check=True)


for door in DOORS.split():
    draw([door], door)

for pack, (pictures, colours) in COVERS.items():
    draw(pictures.split(), pack)
    ribbon = " ".join(f'{name}="{colour}"' for name, colour in zip("ABCDE", colours.split()))
    (CONTENT / "props/stage" / f"Pack{pack}.xml").write_text(
        f'<Use Template="Props/stage/PackCover" Pictures="Textures/packs/{pack}" {ribbon}/>\n')
