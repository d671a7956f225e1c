"""How icons are made: content/templates/photos/things. An icon has to be known at 40 pixels, and without its colours: a few large
parts, an outline that no other has, and light from above.

x runs to the right as it is seen, y up and z towards who looks.
"""

import functools
import json
import math
import pathlib

from modelling import Model, corners, framed, place_of, turned
from weapons.forging import cross, curve, minus

MESHES = pathlib.Path(__file__).resolve().parents[3] / "content" / "meshes"

GOLD, BRASS, SILVER, IRON = "metal #ffc93c", "metal #d98f2a", "metal #e4edf7", "metal #76839a"
RED, GREEN, BLUE, VIOLET, PINK, ORANGE = (
    "figure #ea4238", "figure #4fb53c", "figure #2f86ea", "figure #8f4ae0", "figure #ff6fa8", "figure #ff8a24")
WHITE, CREAM, PAPER, INK, WOOD, DARK_WOOD, LEATHER = (
    "figure #ffffff", "figure #fff1d2", "figure #f7e2b4", "solid #40304a", "figure #b8763e", "figure #7a4a2c", "figure #a65a32")

plates = {}  # meshes by name
icons = {}   # what draws each, by name


def icon(draw):
    icons[draw.__name__] = draw
    return draw


def drawn(draw):
    """The content of the photo."""
    model = Thing()
    draw(model)
    return model.photo()


# ---- flat shapes ----

def ring(count, radius, center=(0, 0), first=0.0):
    """Places on a circle, clockwise from the top."""
    for i in range(count):
        angle = math.radians(first + 360 * i / count)
        yield center[0] + radius * math.sin(angle), center[1] + radius * math.cos(angle)


def smooth(places, steps=4):
    """A closed line that is round at all places."""
    count = len(places)
    for i in range(count):
        a, b, c, d = (places[(i + k) % count] for k in (-1, 0, 1, 2))
        yield from list(curve([a, b, c, d], 3 * steps))[steps:2 * steps]


def mirrored(half):
    """The other half of an outline whose first and last places lie in the middle."""
    return [*half, *[(-x, y) for x, y in reversed(half) if abs(x) > 0.001]]


def moved(outline, x=0.0, y=0.0, size=1.0, turn=0.0):
    c, s = math.cos(math.radians(turn)), math.sin(math.radians(turn))
    return [(x + size * (a * c - b * s), y + size * (a * s + b * c)) for a, b in outline]


def area(outline):
    return sum(a[0] * b[1] - b[0] * a[1] for a, b in zip(outline, outline[1:] + outline[:1])) / 2


def inset(outline, depth):
    """The same, smaller all around; it runs against the clock."""
    result = []
    for i, (x, y) in enumerate(outline):
        (ax, ay), (bx, by) = outline[i - 1], outline[(i + 1) % len(outline)]
        sides = []
        for dx, dy in ((x - ax, y - ay), (bx - x, by - y)):
            length = math.hypot(dx, dy) or 1
            sides.append((-dy / length, dx / length))
        nx, ny = sides[0][0] + sides[1][0], sides[0][1] + sides[1][1]
        square = max(nx * nx + ny * ny, 0.9)  # a sharp tip stays near itself
        result.append((x + 2 * nx / square * depth, y + 2 * ny / square * depth))
    return result


def triangles_of(outline):
    """Cuts off one ear after the other."""
    def turn(a, b, c):
        return (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0])

    left, result = list(range(len(outline))), []
    while len(left) > 2:
        best = None
        for at, tip in enumerate(left):
            a, b, c = (outline[i] for i in (left[at - 1], tip, left[(at + 1) % len(left)]))
            if turn(a, b, c) <= 1e-9:
                continue
            if any(turn(a, b, p) >= 0 and turn(b, c, p) >= 0 and turn(c, a, p) >= 0
                   for p in (outline[i] for i in left) if p not in (a, b, c)):
                continue
            best = at
            break
        if best is None:  # what is left is flat
            break
        result.append((left[best - 1], left[best], left[(best + 1) % len(left)]))
        left.pop(best)
    return result


def plate(outline, bevel):
    """A flat piece of that outline, its z from -0.5 to 0.5, its edges bevelled."""
    outline = [place for i, place in enumerate(outline) if math.dist(place, outline[i - 1]) > 0.002]
    if area(outline) < 0:
        outline.reverse()
    count, face = len(outline), inset(outline, bevel)
    points, triangles = [], []

    def cover(a, b, c, outwards):
        normal = cross(minus(points[b], points[a]), minus(points[c], points[a]))
        triangles.extend((a, b, c) if sum(x * y for x, y in zip(normal, outwards)) > 0 else (a, c, b))

    for z in (0.5, -0.5):
        first = len(points)
        points.extend((x, y, z) for x, y in face)
        for a, b, c in triangles_of(face):
            cover(first + a, first + b, first + c, (0, 0, z))
    for i in range(count):  # bevel, edge and bevel; round where the outline is
        j = (i + 1) % count
        (ax, ay), (bx, by) = outline[i], outline[j]
        outwards = (by - ay, ax - bx, 0)
        first = len(points)
        for place, level in ((face, 0.5), (outline, 0.22), (outline, -0.22), (face, -0.5)):
            points.extend(((*place[i], level), (*place[j], level)))
        for row in range(3):
            a = first + 2 * row
            cover(a, a + 1, a + 3, outwards)
            cover(a, a + 3, a + 2, outwards)
    return {"shape": {"points": [[round(-x, 3), round(y, 3), round(z, 3)] for x, y, z in points],  # seen from the other side
                      "triangles": [corner for i in range(0, len(triangles), 3)
                                    for corner in (triangles[i], triangles[i + 2], triangles[i + 1])]}}


# ---- models ----

@functools.cache
def scenery_corners(mesh):
    """Of a model that stands somewhere in the world."""
    text = (MESHES / f"{mesh}.json").read_text(encoding="utf-8")
    found = []
    for solid in json.loads(text[text.index("{"):])["solids"]:
        part = {"mesh": solid["mesh"], "center": solid.get("place", [0, 0, 0]), "size": solid.get("size", [1, 1, 1]),
                "turn": solid.get("turn", [0, 0, 0])}
        if "/" in solid["mesh"]:
            found += [place_of(part, [x * size for x, size in zip(corner, part["size"])]) for corner in scenery_corners(solid["mesh"])]
        else:
            found += corners(part)
    return found


class Thing(Model):
    def __init__(self):
        super().__init__()
        self.lean = 0  # how far all of it is turned in the picture

    def plate(self, name, outline, paint, z=0.0, thick=0.14, bevel=0.03, at=(0, 0), size=1.0, turn=0):
        plates.setdefault(name, plate(list(outline), bevel))
        self.again(name, paint, z, thick, at, size, turn)

    def again(self, name, paint, z=0.0, thick=0.14, at=(0, 0), size=1.0, turn=0):
        """A plate that another icon has, too."""
        self.add(f"things/{name}", paint, (*at, z), (size, size, thick), (0, 0, turn))

    def points(self):
        for part in self.parts:
            if "/" not in part["mesh"]:
                yield from corners(part)
                continue
            kind, name = part["mesh"].split("/")
            places = plates[name]["shape"]["points"] if kind == "things" else scenery_corners(part["mesh"])
            for place in places:
                yield place_of(part, [x * size for x, size in zip(place, part["size"])])

    def photo(self):
        self.mirror()
        lean = (0, 0, -self.lean)
        seen = framed([turned(*point, lean) for point in self.points()])
        if self.lean:
            return {"name": "Photo", "from": "photos/thing", "children": [
                {"name": "Thing", **seen, "children": [{"name": "Leaning", "rotation": list(lean), "components": self.renderers()}]}]}
        return {"name": "Photo", "from": "photos/thing", "children": [{"name": "Thing", **seen, "components": self.renderers()}]}
