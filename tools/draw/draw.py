#!/usr/bin/python3
"""Draws pictures to colour by numbers: coloured shapes in layers become regions that fit without a gap.

    draw.py examples/*.py --to out

Each script builds a Drawing and calls it `picture`; README.md shows how.
"""
import argparse
import math
import runpy
import sys
import warnings
from collections import Counter, defaultdict
from concurrent.futures import ProcessPoolExecutor
from itertools import combinations
from pathlib import Path
from typing import NamedTuple
from xml.sax.saxutils import escape

from shapely import affinity, wkt
from shapely.geometry import MultiLineString, Point, Polygon, box
from shapely.geometry.polygon import orient
from shapely.ops import linemerge, polygonize, unary_union
from shapely.prepared import prep
from shapely.strtree import STRtree

warnings.filterwarnings('ignore', 'STRtree')     # shapely 1.8 announces a change that within_reach() knows

WIDTH, HEIGHT = 1600, 1200
CANVAS = box(0, 0, WIDTH, HEIGHT)

SMALLEST_RADIUS, SMALLEST_AREA = 8, 420     # anything smaller goes to a neighbour
OFFCUT_RADIUS, OFFCUT_SHARE = 10.5, .005    # so does what two shapes leave of a large one below them: nobody finds it
SLIVER = 2                                  # and so does any part of a region narrower than this
THINNEST = 18
FINGERTIP = 16                              # radius
CLOSE_NEIGHBOURS, CLOSE_PAINTS = .06, .04   # see contrast()


# ---- shapes; angles are in degrees, 0 points right and 90 down ----

def smooth(points, closed):
    """A dense line that runs softly through the points (centripetal Catmull-Rom)."""
    knots = [complex(*point) for point in points]
    if closed:
        knots = [knots[-1], *knots, *knots[:2]]
    else:
        knots = [2 * knots[0] - knots[1], *knots, 2 * knots[-1] - knots[-2]]
    line = []
    for before, start, end, after in zip(knots, knots[1:], knots[2:], knots[3:]):
        a, b, c = (math.sqrt(abs(q - p)) for p, q in ((before, start), (start, end), (end, after)))
        leave = (start - before) * b / a - (end - before) * b / (a + b) + end - start
        arrive = end - start - (after - start) * b / (b + c) + (after - end) * b / c
        steps = math.ceil(1.2 * b) + 1
        for t in (step / steps for step in range(steps)):
            line.append(start + leave * t + (3 * (end - start) - 2 * leave - arrive) * t ** 2
                        + (2 * (start - end) + leave + arrive) * t ** 3)
    if not closed:
        line.append(knots[-2])
    return [(point.real, point.imag) for point in line]


def polygon(*points):
    shape = Polygon(points)
    return shape if shape.is_valid else shape.buffer(0)


def blob(*points):
    """A soft closed shape through the points."""
    return polygon(*smooth(points, closed=True))


def ground(*points):
    """Everything below a soft line from the left edge to the right one."""
    line = smooth(points, closed=False)
    return polygon(*line, (line[-1][0], HEIGHT + 99), (line[0][0], HEIGHT + 99))


def ellipse(x, y, rx, ry=None, angle=0):
    ry = ry or rx
    corners = math.ceil(8 * math.sqrt(max(rx, ry)))
    turns = (2 * math.pi * corner / corners for corner in range(corners))
    return turn(polygon(*((x + rx * math.cos(a), y + ry * math.sin(a)) for a in turns)), angle, x, y)


def rectangle(x, y, width, height, rounding=0):
    shape = box(x, y, x + width, y + height)
    rounding = min(rounding, width / 2 - .1, height / 2 - .1)
    return grow(grow(shape, -rounding), rounding) if rounding else shape


def ribbon(points, widths):
    """A soft stroke through the points; its width runs through `widths` from end to end."""
    line = [complex(*point) for point in smooth(points, closed=False)]
    left, right = [], []
    for i, point in enumerate(line):
        along = line[min(i + 1, len(line) - 1)] - line[max(i - 1, 0)]
        place = i / (len(line) - 1) * (len(widths) - 1)
        k = min(int(place), len(widths) - 2)
        width = widths[k] + (widths[k + 1] - widths[k]) * (place - k)
        side = along / abs(along) * 1j * width / 2
        left.append(point + side)
        right.append(point - side)
    return polygon(*((point.real, point.imag) for point in left + right[::-1]))


def petal(x, y, length, width, angle, widest=.6, bluntness=.5):
    """A petal from (x, y) outwards, widest at that share of its length."""
    bend = math.log(.5) / math.log(widest)
    count = math.ceil(2 * math.sqrt(length)) + 4
    steps = [(1 - math.cos(math.pi * k / count)) / 2 for k in range(count + 1)]
    edge = [(x + length * t, width / 2 * math.sin(math.pi * t ** bend) ** bluntness) for t in steps]
    return turn(polygon(*((px, y + py) for px, py in edge), *((px, y - py) for px, py in edge[-2:0:-1])), angle, x, y)


def leaf(x, y, length, width, angle, widest=.45):
    """Like a petal, but with pointed ends."""
    return petal(x, y, length, width, angle, widest, bluntness=.95)


def star(x, y, radius, points=5, depth=.5):
    tips = [(radius * (depth if k % 2 else 1), math.pi * k / points) for k in range(2 * points)]
    return polygon(*((x + r * math.sin(a), y - r * math.cos(a)) for r, a in tips))


def cloud(x, y, width):
    """Two puffs on a flat base; (x, y) is the middle."""
    base = rectangle(x - width / 2, y - width * .02, width, width * .18, width * .09)
    above = box(x - width, y - width, x + width, y + width * .1)
    large = ellipse(x - width * .1, y - width * .03, width * .18)
    small = ellipse(x + width * .17, y + width * .02, width * .13)
    return soften(base | (large | small) & above, width * .03)


# ---- changing shapes; besides, a | b joins, a - b cuts away and a & b keeps what both cover ----

def join(*shapes):
    return unary_union(shapes)


def grow(shape, by):
    """Wider by that much on all sides, with round corners; narrower if negative."""
    return shape.buffer(by, max(4, math.ceil(2 * math.sqrt(abs(by)))))


def soften(shape, radius):
    """Rounds the inner corners."""
    return grow(grow(shape, radius), -radius)


def move(shape, right, down):
    return affinity.translate(shape, right, down)


def stretch(shape, across, down, x=WIDTH / 2, y=HEIGHT / 2):
    """Scales by two factors; (x, y) stays where it is, and negative factors turn over."""
    return affinity.scale(shape, across, down, origin=(x, y))


def turn(shape, angle, x=WIDTH / 2, y=HEIGHT / 2):
    return affinity.rotate(shape, angle, origin=(x, y)) if angle else shape


def mirror(shape, x=WIDTH / 2):
    """The other side of an upright mirror at x."""
    return stretch(shape, -1, 1, x)


def halves(shape, x, y, angle=90):
    """The two parts of a shape on either side of the line through (x, y)."""
    side = turn(box(x - 4000, y, x + 4000, y + 4000), angle, x, y)
    return shape & side, shape - side


# ---- layers ----

class Drawing:
    """Coloured shapes from back to front.

    A picture has a title, a palette, whose first colour fills the canvas, a rarity (Common, Rare or Legendary), and
    the radius below which regions are given to a neighbour. Colours that dry while they are painted have a time in
    seconds, and a longer one for beginners. A drawing without all that, made around (0, 0), can be placed in others many
    times.
    """

    def __init__(self, title='', palette=None, rarity='Common', smallest=SMALLEST_RADIUS, dry=None):
        self.title, self.palette, self.rarity, self.smallest = title, palette, rarity, smallest
        self.dry = dry or {}
        self.layers = [(next(iter(palette)), CANVAS)] if palette else []

    def add(self, colour, *shapes):
        self.layers += [(colour, shape) for shape in shapes]

    def add_halves(self, colour, other_colour, shape, x, y, angle=90):
        """Light and dark halves: seen along the angle, the first colour lies to the right."""
        for half, its_colour in zip(halves(shape, x, y, angle), (colour, other_colour)):
            self.add(its_colour, half)

    def add_leaf(self, colour, other_colour, x, y, length, width, angle, widest=.45):
        self.add_halves(colour, other_colour, leaf(x, y, length, width, angle, widest), x, y, angle)

    def place(self, drawing, x, y, scale=1, angle=0, flip=False):
        """Adds another drawing with its (0, 0) at (x, y)."""
        for colour, shape in drawing.layers:
            shape = stretch(shape, -scale if flip else scale, scale, 0, 0)
            self.add(colour, move(turn(shape, angle, 0, 0), x, y))


# ---- from layers to regions ----

class Region(NamedTuple):
    colour: str
    shape: Polygon
    x: float        # centre and radius of its widest place
    y: float
    radius: float


def flatten(layers, smallest=SMALLEST_RADIUS):
    """The regions seen from above, and the crumbs that were too small to become one."""
    mosaic = Mosaic(layers, smallest)
    crumbs = mosaic.give_away_crumbs()
    regions = list(mosaic.regions())
    slivers = [part for region in regions for part in narrow_parts(region.shape, SLIVER) if part.length > 12 * SLIVER]
    if slivers:         # on top, in colours of their own, they are crumbs themselves
        mosaic = Mosaic([(region.colour, region.shape) for region in regions]
                        + [(f'sliver {i}', grow(part, .3)) for i, part in enumerate(slivers)], smallest)
        mosaic.give_away_crumbs()
        regions = list(mosaic.regions())
    return regions, crumbs


class Mosaic:
    """The canvas cut along every outline. Its faces share the borders between them point for point."""

    def __init__(self, layers, smallest):
        self.smallest = smallest
        self.faces = cut_canvas([shape for _, shape in layers])
        self.levels = top_layers(self.faces, layers)
        self.colours = [layers[level][0] for level in self.levels]
        self.seen = Counter()               # layer: how much of it
        for face, level in zip(self.faces, self.levels):
            self.seen[level] += face.area
        self.sides = defaultdict(list)      # edge: the faces beside it
        for i, face in enumerate(self.faces):
            for ring in (face.exterior, *face.interiors):
                corners = list(ring.coords)
                for edge in zip(corners, corners[1:]):
                    self.sides[min(edge), max(edge)].append(i)
        self.borders = [Counter() for _ in self.faces]      # face: {neighbour: length of the border}
        for edge, faces in self.sides.items():
            if len(faces) == 2:
                a, b = faces
                self.borders[a][b] += math.dist(*edge)
                self.borders[b][a] += math.dist(*edge)

    def patches(self):
        """For each face the patch it belongs to: touching faces of one colour."""
        patch = [None] * len(self.faces)
        for start in range(len(self.faces)):
            waiting = [start] if patch[start] is None else []
            while waiting:
                face = waiting.pop()
                patch[face] = start
                waiting += [other for other in self.borders[face]
                            if patch[other] is None and self.colours[other] == self.colours[face]]
        return patch

    def give_away_crumbs(self):
        """Repaints patches too small to tap like the neighbour closest to them; returns them."""
        crumbs, sound = [], set()
        while True:
            patch, members, repainted = self.patches(), defaultdict(list), set()
            for face, start in enumerate(patch):
                members[start].append(face)
            for start, faces in members.items():
                if tuple(faces) in sound:
                    continue
                shape = unary_union([self.faces[face] for face in faces])
                if not is_crumb(shape, self.smallest) and not self.is_offcut(faces, shape, patch):
                    sound.add(tuple(faces))
                    continue
                home = self.closest_neighbour(faces, patch)
                if home not in repainted:
                    repainted.add(start)
                    crumbs.append((self.colours[start], shape))
                    for face in faces:
                        self.colours[face] = self.colours[home]
            if not repainted:
                return crumbs

    def is_offcut(self, faces, shape, patch):
        """Nobody drew it: a bit of one layer that shows between shapes above, far from the rest of that layer."""
        level = self.levels[faces[0]]
        beside = {patch[other] for face in faces for other in self.borders[face]} - {patch[faces[0]]}
        return (len(beside) > 1 and all(self.levels[face] == level for face in faces)
                and shape.area < OFFCUT_SHARE * self.seen[level] and shape.buffer(-OFFCUT_RADIUS).is_empty)

    def closest_neighbour(self, faces, patch):
        """The patch with the longest border; those above count less, as their outline was drawn on purpose."""
        lengths = Counter()
        for face in faces:
            for other, length in self.borders[face].items():
                if patch[other] != patch[face]:
                    lengths[patch[other]] += length if self.levels[other] < self.levels[face] else length * .4
        return lengths.most_common(1)[0][0]

    def regions(self):
        patch = self.patches()
        edges = [edge for edge, faces in self.sides.items() if len(faces) == 1 or patch[faces[0]] != patch[faces[1]]]
        lines = linemerge(MultiLineString(edges)).simplify(.15)     # all at once, so that they never cross
        tree = STRtree(self.faces)
        for shape in polygonize(lines):
            x, y, radius = widest_place(shape)
            face = next(i for i in within_reach(tree, Point(x, y)) if self.faces[i].intersects(Point(x, y)))
            yield Region(self.colours[face], shape, x, y, radius)


def cut_canvas(shapes):
    """The faces between all outlines, with their corners on a grid of a tenth."""
    lines = unary_union([CANVAS.boundary] + [shape.boundary & CANVAS for shape in shapes])
    while True:
        on_grid = wkt.loads(wkt.dumps(lines, rounding_precision=1))
        if on_grid.equals_exact(lines, 1e-6):
            return list(polygonize(on_grid))
        lines = unary_union(on_grid)        # moved lines may cross anew


def top_layers(faces, layers):
    """For each face the position of the topmost layer that covers it."""
    levels = [None] * len(faces)
    middles = [face.representative_point() for face in faces]
    tree = STRtree(middles)
    for level in reversed(range(len(layers))):
        shape = layers[level][1]
        covers = prep(shape).intersects
        for i in within_reach(tree, shape):
            if levels[i] is None and covers(middles[i]):
                levels[i] = level
    return levels


def within_reach(tree, shape):
    """Positions of the tree's shapes whose boxes meet the shape's (shapely 1.8 and 2)."""
    return tree.query_items(shape) if hasattr(tree, 'query_items') else tree.query(shape)


def solid_parts(shape):
    return [part for part in getattr(shape, 'geoms', [shape]) if part.geom_type == 'Polygon' and not part.is_empty]


def is_crumb(shape, smallest):
    return shape.area < SMALLEST_AREA or shape.buffer(-smallest).is_empty


def narrow_parts(shape, width):
    """What a disc of that width cannot reach inside the shape."""
    return solid_parts(shape - shape.buffer(-width / 2).buffer(width / 2 + .05))


def widest_place(shape):
    """Centre and radius of the largest inscribed circle: shrinks the shape until nothing is left."""
    centre, radius, limit = shape.representative_point(), 0, math.sqrt(shape.area / math.pi)
    while limit - radius > .2:
        middle = (radius + limit) / 2
        core = shape.buffer(-middle)
        if core.is_empty:
            limit = middle
        else:
            centre, radius = core.representative_point(), middle
    return centre.x, centre.y, radius


# ---- composing rules ----

def broken_rules(palette, regions, crumbs):
    """What to look at again: each rule with the places that break it."""
    lost = [(colour, shape.representative_point()) for colour, shape in crumbs
            if not shape.buffer(-.6 * SMALLEST_RADIUS).is_empty]
    yield f'circle inside below {SMALLEST_RADIUS}, given to a neighbour', places(lost)
    thin = [(region.colour, part.representative_point()) for region in regions
            for part in narrow_parts(region.shape, THINNEST) if part.area > 3 * THINNEST ** 2]
    yield f'thinner than {THINNEST}', places(thin)
    yield 'touches itself', places([(region.colour, neck) for region in regions for neck in necks(region.shape)])
    small = sum(region.radius < FINGERTIP for region in regions) / len(regions)
    yield 'smaller than a fingertip', [f'{small:.0%} of the regions, a quarter is the limit'] if small > .25 else []
    count, most = len({region.colour for region in regions}), max(5, min(18, len(regions) // 6))
    yield 'number of colours', [] if 5 <= count <= most else [f'{count}, not 5 to {most}']
    yield 'paints without a region', sorted(set(palette) - {region.colour for region in regions})
    yield 'neighbours too much alike', [f'{a} and {b}' for a, b in sorted(neighbouring_colours(regions))
                                        if contrast(palette[a], palette[b]) < CLOSE_NEIGHBOURS]
    yield 'paints too much alike', [f'{a} and {b}' for a, b in combinations(palette, 2)
                                    if contrast(palette[a], palette[b]) < CLOSE_PAINTS]


def places(spots):
    return [f'{colour} at {point.x:.0f},{point.y:.0f}' for colour, point in spots]


def necks(shape):
    """Where a region hangs together, or closes around another, by less than a sliver."""
    for part in narrow_parts(shape, SLIVER):
        rest = solid_parts(shape - grow(part, .2))
        if len(rest) != 1 or len(rest[0].interiors) != len(shape.interiors):
            yield part.representative_point()


def neighbouring_colours(regions):
    sides = defaultdict(set)
    for region in regions:
        for ring in (region.shape.exterior, *region.shape.interiors):
            for edge in zip(ring.coords, ring.coords[1:]):
                sides[min(edge), max(edge)].add(region.colour)
    return {tuple(sorted(colours)) for colours in sides.values() if len(colours) == 2}


def contrast(colour, other):
    """Distance of two #RRGGBB colours to the eye: 0.02 is just visible, black and white are 1 apart (OKLab)."""
    return math.dist(oklab(colour), oklab(other))


def oklab(colour):
    red, green, blue = (((v / 255 + .055) / 1.055) ** 2.4 if v > 10 else v / 3295 for v in bytes.fromhex(colour[1:]))
    l, m, s = ((r * red + g * green + b * blue) ** (1 / 3)
               for r, g, b in ((.4122, .5363, .0514), (.2119, .6807, .1074), (.0883, .2817, .63)))
    return .2105 * l + .7936 * m - .0041 * s, 1.978 * l - 2.4286 * m + .4506 * s, .0259 * l + .7828 * m - .8087 * s


# ---- files ----

def svg(title, palette, regions, rarity='Common', dry=None):
    """One group for each colour, numbered from 1 in the palette's order; large regions first."""
    used = [colour for colour in palette if any(region.colour == colour for region in regions)]
    lines = [f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {WIDTH} {HEIGHT}" data-rarity="{rarity}">',
             f'<title>{escape(title)}</title>']
    for number, colour in enumerate(used, 1):
        seconds = ' '.join(map(str, (dry or {}).get(colour, ())))
        lines.append(f'<g fill="{palette[colour]}" data-n="{number}"' + (f' data-dry="{seconds}">' if seconds else '>'))
        for region in sorted(regions, key=lambda region: -region.shape.area):
            if region.colour == colour:
                lines.append(f'<path data-x="{region.x:.0f}" data-y="{region.y:.0f}" data-r="{region.radius:.0f}"'
                             f' d="{path(region.shape)}"/>')
        lines.append('</g>')
    return '\n'.join(lines + ['</svg>\n'])


def path(shape):
    shape = orient(shape)
    return ''.join('M' + 'L'.join(f'{x:g} {y:g}' for x, y in ring.coords[:-1]) + 'Z'
                   for ring in (shape.exterior, *shape.interiors))


def draw_script(script, folder):
    """Runs a picture script, writes its SVG and returns the report."""
    picture = runpy.run_path(str(script))['picture']
    unknown = ({colour for colour, _ in picture.layers} | set(picture.dry)) - set(picture.palette)
    if unknown:
        sys.exit(f'{script}: not in the palette: {", ".join(sorted(unknown))}')
    regions, crumbs = flatten(picture.layers, picture.smallest)
    text = svg(picture.title, picture.palette, regions, picture.rarity, picture.dry)
    (folder / script.with_suffix('.svg').name).write_text(text)
    report = [f'{script.stem}: {len(regions)} regions, {text.count("<g ")} colours, {len(text) // 1000} KB']
    report += [f'  {rule}: {"; ".join(where)}'
               for rule, where in broken_rules(picture.palette, regions, crumbs) if where]
    return '\n'.join(report)


def main():
    arguments = argparse.ArgumentParser(description='Draws picture scripts as SVG and names what to look at again.')
    arguments.add_argument('scripts', nargs='+', type=Path)
    arguments.add_argument('--to', type=Path, metavar='FOLDER', help="otherwise beside each script")
    options = arguments.parse_args()
    if options.to:
        options.to.mkdir(parents=True, exist_ok=True)
    with ProcessPoolExecutor() as workers:
        for report in workers.map(draw_script, options.scripts, [options.to or s.parent for s in options.scripts]):
            print(report)


if __name__ == '__main__':
    main()
