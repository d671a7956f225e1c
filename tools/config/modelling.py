"""Models put together from solids: what armours and weapons look like, and the pictures that the game takes of them.

Forward is z, and y is up. Rarity shows in the metal of the trims and in the stones.
"""

import math


def mix(low, high, part):
    """A colour between two, as "#rrggbb"."""
    ends = [[int(color[i:i + 2], 16) for i in (1, 3, 5)] for color in (low, high)]
    return "#" + "".join(f"{round(a + (b - a) * part):02x}" for a, b in zip(*ends))


def across(mesh, turn):
    """How a part is turned on the other side. Horns and blades look to one side of their own."""
    bends = mesh.startswith(("horn", "weapons/"))
    return (-turn[0], 180 - turn[1], turn[2]) if bends else (turn[0], -turn[1], -turn[2])


class Model:
    def __init__(self):
        self.parts = []

    def add(self, mesh, paint, center, size, turn=(0, 0, 0)):
        part = {"mesh": mesh, "material": paint, "center": [round(x, 3) for x in center], "size": [round(x, 3) for x in size]}
        if any(turn):
            part["turn"] = [round(x, 1) for x in turn]
        self.parts.append(part)

    def pair(self, mesh, paint, center, size, turn=(0, 0, 0)):
        """On both sides."""
        self.add(mesh, paint, center, size, turn)
        self.add(mesh, paint, (-center[0], *center[1:]), size, across(mesh, turn))

    def mirror(self):
        for part in self.parts:
            part["center"][0] *= -1
            part["turn"] = list(across(part["mesh"], part.get("turn", (0, 0, 0))))

    def around(self, mesh, paint, count, radius, height, size, span=360, lean=0, deep=1):
        """A row around the upright axis, its middle in front; `lean` tips each outwards."""
        step = span / count if span == 360 else span / (count - 1)
        for i in range(count):
            angle = (i - (count - 1) / 2) * step
            x, z = radius * math.sin(math.radians(angle)), radius * deep * math.cos(math.radians(angle))
            self.add(mesh, paint, (x, height, z), size, (lean, angle, 0))

    def rays(self, mesh, paint, count, radius, center, size, first=0):
        """A star of them in the plane of the picture, each pointing outwards."""
        for i in range(count):
            angle = first + 360 * i / count
            x, y = radius * math.sin(math.radians(angle)), radius * math.cos(math.radians(angle))
            self.add(mesh, paint, (center[0] + x, center[1] + y, center[2]), size, (0, 0, -angle))

    def grow(self, first, factor, foot):
        """All parts from one on, away from a place."""
        for part in self.parts[first:]:
            part["center"] = [round(a + (b - a) * factor, 3) for a, b in zip(foot, part["center"])]
            part["size"] = [round(x * factor, 3) for x in part["size"]]

    def renderers(self):
        return {f"MeshRenderer#{i}" if i > 1 else "MeshRenderer": part for i, part in enumerate(self.parts, 1)}


# ---- what rarity changes ----

METALS = ["metal #8f7a66", "metal #a9b4c0", "metal #dfe9f4", "metal #f2b844", "metal #ffcf3a", "metal #9ff2ea"]
STONES = ["", "#9fb4c8", "#58b6ff", "#c47dff", "#ff6a3a", "#ff8ad0"]
# of blades, and what runs along their middle
STEEL = ["figure #b07a4a", "metal #a7b2be", "metal #c9e8fb", "metal #dcd2ff", "metal #ffe691", "metal #b6fff4"]
CORE = ["figure #d6a46a", "metal #dbe3ea", "glow #4db6ff", "glow #a661ff", "glow #ff7a2e", "glow #ff86d2"]
WOOD, LEATHER, ROPE, BONE, DARK = "figure #8f5f3c", "figure #6b4230", "figure #e8d3a4", "figure #fff0d0", "figure #3b3447"


class Look:
    def __init__(self, rarity, dull, rich):
        self.rarity, self.cloth = rarity, mix(dull, rich, (0, 0.35, 0.6, 0.8, 1, 1)[rarity])
        self.metal, self.stone = METALS[rarity], f"glow {STONES[rarity]}" if rarity > 3 else f"metal {STONES[rarity]}"
        self.dark, self.light = mix(self.cloth, "#1c1420", 0.45), mix(self.cloth, "#ffffff", 0.3)

    def body(self):
        return f"figure {self.cloth}"

    def shade(self):
        return f"figure {self.dark}"

    def shine(self):
        return f"figure {self.light}"


def gem(model, look, center, size):
    model.add("sphere 8", look.metal, center, (size * 1.5, size * 1.5, size * 0.7))
    model.add("sphere 6", look.stone, (center[0], center[1], center[2] + size * 0.3), (size, size, size * 0.7))


# ---- the pictures ----

YAW, PITCH, ROOM = 158, 11, 0.61  # how photos/item looks at a thing, and how far from its middle it sees


def turned(x, y, z, degrees):
    (ax, ay, az) = (math.radians(angle) for angle in degrees)
    x, y = x * math.cos(az) - y * math.sin(az), x * math.sin(az) + y * math.cos(az)
    y, z = y * math.cos(ax) - z * math.sin(ax), y * math.sin(ax) + z * math.cos(ax)
    return x * math.cos(ay) + z * math.sin(ay), y, z * math.cos(ay) - x * math.sin(ay)


def place_of(part, offset):
    return [a + b for a, b in zip(part["center"], turned(*offset, part.get("turn", (0, 0, 0))))]


def corners(part):
    """Of the box around a part: a little less than its size, since most solids are round."""
    half = [0.45 * size for size in part["size"]]
    if part["mesh"].startswith("hoop"):  # flat in its box
        thick = float(part["mesh"].split()[1])
        half[1] *= thick / (1 + thick)
    for corner in range(8):
        yield place_of(part, [length if corner >> axis & 1 else -length for axis, length in enumerate(half)])


def framed(points):
    """Where a thing of these points stands, and its scale, so that it fills the picture."""
    seen = [turned(*turned(*point, (0, YAW, 0)), (-PITCH, 0, 0)) for point in points]
    low, high = ([pick(p[axis] for p in seen) for axis in (0, 1)] for pick in (min, max))
    scale = round(2 * ROOM / max(b - a for a, b in zip(low, high)), 3)
    return {"position": [*(round(-scale * (a + b) / 2, 3) for a, b in zip(low, high)), 0], "scale": scale}


def photo(thing, points):
    """The content of a photo's template."""
    return {"name": "Photo", "from": "photos/item", "children": [{"name": "Thing", **framed(points), **thing}]}
