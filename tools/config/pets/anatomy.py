"""What pets are put together from: parts that clips move by their names, with solids on them. A pet looks along z, its right is x.

Pets are small, round and all eyes: a head as large as the body, short legs, and one thing that nobody else has.
"""

import math

from modelling import Model, corners, turned

INK, WHITE = "solid #2e2233", "glow #ffffff"


class Part(Model):
    """A joint with solids, and further joints below it."""

    def __init__(self, name, place=(0, 0, 0), turn=(0, 0, 0)):
        super().__init__()
        self.name, self.place, self.turn, self.size = name, place, turn, 1
        self.children, self.others, self.is_paired = [], {}, False

    def part(self, name, place=(0, 0, 0), turn=(0, 0, 0)):
        self.children.append(Part(name, place, turn))
        return self.children[-1]

    def both(self, name, place, turn=(0, 0, 0)):
        """The right one of a pair. The left one is made in its image when the pet is written."""
        right = self.part(f"Right{name}", place, turn)
        right.is_paired = True
        return right

    def mirrored(self):
        twin = Part(self.name.replace("Right", "Left"), (-self.place[0], *self.place[1:]), (self.turn[0], -self.turn[1], -self.turn[2]))
        twin.parts = [{**part, "center": list(part["center"])} for part in self.parts]
        twin.mirror()
        for part in twin.parts:
            if not any(part["turn"]):
                del part["turn"]
        twin.children = [child.mirrored() for child in self.children]
        return twin

    def below(self):
        for child in self.children:
            if child.is_paired:
                yield child.mirrored()
            yield child

    def corners(self):
        """Of all solids, as the whole pet rests."""
        if not self.size:
            return
        for point in (*(corner for part in self.parts for corner in corners(part)),
                      *(corner for child in self.below() for corner in child.corners())):
            yield [a + self.size * b for a, b in zip(self.place, turned(*point, self.turn))]

    def find(self, path):
        name, _, rest = path.partition("/")
        part = next(child for child in self.children if child.name == name)
        return part.find(rest) if rest else part

    def content(self):
        node = {"name": self.name}
        if any(self.place):
            node["position"] = [round(x, 3) for x in self.place]
        if any(self.turn):
            node["rotation"] = [round(x, 1) for x in self.turn]
        if self.parts or self.others:
            node["components"] = {**self.renderers(), **self.others}
        children = [child.content() for child in self.below()]
        return {**node, "children": children} if children else node


class Ball:
    """A round solid that others sit on: told by where they are seen from its middle, to the right and up, in degrees."""

    def __init__(self, part, paint, center, size, mesh="sphere 16"):
        self.part, self.center, self.size = part, center, size
        if paint:
            part.add(mesh, paint, center, size)

    def at(self, right, up, out=0):
        """The place there, and how what points outwards from it is turned."""
        a, b = math.radians(right), math.radians(up)
        half = [size / 2 for size in self.size]
        place = [half[0] * math.sin(a) * math.cos(b), half[1] * math.sin(b), half[2] * math.cos(a) * math.cos(b)]
        normal = [x / (h * h) for x, h in zip(place, half)]
        length = math.hypot(*normal)
        normal = [x / length for x in normal]
        turn = (-math.degrees(math.asin(normal[1])), math.degrees(math.atan2(normal[0], normal[2])), 0)
        return [c + p + out * n for c, p, n in zip(self.center, place, normal)], turn

    def stick(self, mesh, paint, right, up, size, roll=0, out=0):
        """Flat things: their depth points outwards."""
        place, turn = self.at(right, up, out)
        self.part.add(mesh, paint, place, size, (turn[0], turn[1], roll))

    def stick_pair(self, mesh, paint, right, up, size, roll=0, out=0):
        self.stick(mesh, paint, right, up, size, roll, out)
        self.stick(mesh, paint, -right, up, size, -roll, out)

    def grow(self, mesh, paint, right, up, size, lean=0, out=0):
        """Upright things: their top points outwards."""
        place, turn = self.at(right, up, out + size[1] * 0.4)
        self.part.add(mesh, paint, place, size, (turn[0] + 90 + lean, turn[1], 0))

    def grow_pair(self, mesh, paint, right, up, size, lean=0, out=0):
        self.grow(mesh, paint, right, up, size, lean, out)
        self.grow(mesh, paint, -right, up, size, lean, out)


def eyes(head, ball, iris, right=27, up=2, size=0.13, tall=1.35, lid=None, slant=0):
    """Large, dark, with the colour shining from below and the light of the sky above. A lid makes them sleepy or bold."""
    height = ball.at(right, up)[0][1]
    part = Part("Eyes", (0, height, 0))
    head.children.append(part)
    whole = Ball(part, None, (ball.center[0], ball.center[1] - height, ball.center[2]), ball.size)
    wide, high = (math.degrees(2 * size / side) for side in ball.size[:2])  # what one size is, seen from the middle
    for side in (1, -1):
        def spot(paint, x, y, sizes, out, mesh="sphere 10", roll=0):
            whole.stick(mesh, paint, side * right + x * wide, up + y * high, (sizes[0] * size, sizes[1] * size, size * 0.24),
                        side * roll, out * size)
        spot(INK, 0, 0, (1, tall), 0)
        spot(f"glow {iris}", 0, -0.19 * tall, (0.74, tall * 0.5), 0.05)
        spot(INK, 0, -0.08 * tall, (0.42, tall * 0.4), 0.1)
        spot(WHITE, 0.16, 0.22 * tall, (0.36, 0.4), 0.11)
        spot(WHITE, -0.2, -0.24 * tall, (0.18, 0.19), 0.12, "sphere 10")
        if lid:
            spot(lid, 0, 0.5 * tall, (1.35, 0.6), 0.1, roll=-slant)
    return part


def legs(body, height, fore, hind, thick, upper, lower, paw, toes=None, thighs=1.25):
    """Four of them, with the joints that clips know. `fore` and `hind` tell where they begin: to the side, up, ahead."""
    for name, place, wide in (("Fore", fore, 1), ("Hind", hind, thighs)):
        knee, ankle = height * 0.42 + place[1] * 0.5, height * 0.38 + place[1] * 0.5
        leg = body.both(f"{name}leg", place)
        leg.add("capsule 1.5", upper, (0, -knee * 0.4, 0), (thick * 1.15 * wide, knee * 1.6, thick * 1.2 * wide))
        shin = leg.part(f"Right{name}shin", (0, -knee, 0))
        shin.add("capsule 1.5", lower, (0, -ankle * 0.45, 0), (thick, ankle * 1.5, thick))
        foot = shin.part(f"Right{name}paw", (0, -ankle, 0))
        rest = height + place[1] - knee - ankle  # what is left to the ground
        foot.add("sphere 10", paw, (0, 0, thick * 0.18), (thick * 1.25, rest * 2, thick * 1.55))
        if toes:
            for x in (-0.3, 0, 0.3):
                foot.add("sphere 10", toes, (thick * x, -rest * 0.2, thick * (0.88 if x == 0 else 0.8)),
                         (thick * 0.26, rest * 0.7, thick * 0.3))


def muzzle(head, ball, paint, nose, up=-18, size=0.2, nose_size=0.075, mouth=True):
    """Two round cheeks, a nose, and a smile below it."""
    place, _ = ball.at(0, up)
    for side in (1, -1):
        head.add("sphere 10", paint, (side * size * 0.24, place[1], place[2] - size * 0.02), (size * 0.62, size * 0.56, size * 0.5))
    head.add("sphere 10", nose, (0, place[1] + size * 0.24, place[2] + size * 0.2), (nose_size, nose_size * 0.7, nose_size * 0.7))
    jaw = head.part("Jaw", (0, place[1] - size * 0.16, place[2] - size * 0.3))
    jaw.add("sphere 10", paint, (0, -size * 0.06, size * 0.3), (size * 0.5, size * 0.32, size * 0.5))
    if mouth:
        jaw.add("sphere 10", "solid #c8524e", (0, size * 0.04, size * 0.42), (size * 0.26, size * 0.16, size * 0.24))
    return place


def smile(ball, paint, up, size):
    ball.stick("horn 120 0.09 1", paint, 0, up, (size, size * 0.45, 0.02), 210, 0.002)


def blush(ball, paint, right=44, up=-17, size=0.1):
    ball.stick_pair("sphere 10", paint, right, up, (size, size * 0.6, size * 0.2))


def sparks(part, place, colors, picture="Sparkle", rate=6, size=(0.05, 0.11), spread=0.08, rise=-0.5, life=(0.6, 1.1)):
    """Some of its element comes off wherever it goes."""
    effect = part.part("Sparks", place)
    effect.others["ParticleEffect"] = {
        "loops": True, "lifetime": list(life), "speed": [0.05, 0.3], "size": list(size), "rate": rate, "gravity": rise, "turn": [0, 360],
        "shape": {"form": "Sphere", "radius": spread}, "picture": picture, "glow": 1,
        "color": [[i / max(len(colors) - 1, 1), c] for i, c in enumerate(colors)],
        "colorOverLife": [[0, "#ffffff00"], [0.2, "#ffffff"], [1, "#ffffff00"]]}
