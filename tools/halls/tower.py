"""The top of the tower, above the clouds: eight runes around a golden star, from which the enemies come. The higher it has been climbed,
the later the hour; at the top it snows."""

import math

from hall import Hall
from shape import Shape, around, at, shade

HIGH = 20.0  # how far the open ground reaches
RUNES = 12.5  # from the middle
MARBLE = "#f2e6d2", "#e9dac4", "#f6eddd"
BLUE = "#b9cbe0", "#c6d5e6"
GOLD, DEEP, JOINTS = "#f3b63f", "#3f5f9c", "#a58f86"


def floor():
    shape = Shape()
    shape.disc(HIGH + 1.4, JOINTS, -0.04)
    for inner, outer, count, colors, first in (
            (4.6, 6.6, 24, MARBLE, 0), (6.6, 8.8, 32, BLUE, 0), (8.8, 11, 32, MARBLE, 5.6), (11, 14, 40, MARBLE, 0), (14, 16, 48, BLUE, 0),
            (16, 18.2, 48, MARBLE, 3.75)):
        shape.tiles(inner, outer, count, colors, first=first)
    shape.tiles(18.2, 19, 64, (DEEP,), worn=0.03)
    shape.tiles(19, HIGH + 1.4, 40, MARBLE)
    # the star in the middle, and its light on the way to the runes
    shape.disc(4.6, DEEP)
    shape.ring(4.3, 4.6, GOLD, 0.01)
    shape.star(8, 3.2, 1.2, ("#6f8cc0", "#5877b0"), 0.01, first=22.5)
    shape.star(8, 4.2, 1.1, ("#c9a662", "#a98a58"), 0.02)
    shape.disc(0.7, "#fff3cf", 0.03, sides=24)
    for degrees in around(8):
        for inner, outer, wide in ((4.8, 7.4, 0.16), (7.8, 8.3, 0.3), (8.7, RUNES - 2.1, 0.16)):
            (ax, az), (bx, bz), (sx, sz) = at(degrees, inner), at(degrees, outer), at(degrees + 90, wide / 2)
            shape.flat(GOLD, 0.012, (ax - sx, az - sz), (bx - sx, bz - sz), (bx + sx, bz + sz), (ax + sx, az + sz))
        middle = at(degrees, RUNES)
        shape.disc(2.1, GOLD, 0.01, middle, 32)
        shape.disc(1.95, DEEP, 0.015, middle, 32)
        shape.ring(1.45, 1.55, "#8fd4f4", 0.02, middle, 32)
        shape.star(4, 1.4, 0.35, ("#c9f0ff", "#6fb6e8"), 0.02, first=degrees, middle=middle)
    return shape


def parapet():
    shape = Shape()
    shape.wall(HIGH + 0.6, HIGH + 1.4, -0.04, 0.45, "#f6eddd", "#dcc9b4", 64)
    shape.wall(HIGH + 0.5, HIGH + 1.5, 0.45, 0.95, "#fbf4e6", "#e6d4bd", 64, parts=range(0, 64, 2))
    # the tower itself, seen from the south
    for low, high, far, color in ((-1.4, -0.04, 1.4, "#e6d4bd"), (-2, -1.4, 1.9, "#f3b63f"), (-16, -2, 1.5, "#d6c3b8")):
        shape.wall(HIGH + 0.5, HIGH + far, low, high, color, shade(color, 0.94), 64, parts=range(16, 48))
    return shape


# ---- what each height adds: the lower the light, the more there is on the floor ----

def scattered(chance, count, nearest, farthest, apart=0.0):
    """Places that leave the star and the runes free."""
    found = []
    while len(found) < count:
        place = at(chance.uniform(0, 360), chance.uniform(nearest ** 2, farthest ** 2) ** 0.5)
        if all(math.dist(place, at(degrees, RUNES)) > 2.7 for degrees in around(8)) and all(math.dist(place, other) > apart
                                                                                            for other in found):
            found.append(place)
    return found


def spots(shape, places, layers):
    """Round ones that run into one another: `places` with their widths, and from below (wider by, colour, height)."""
    for wider, color, y in layers:
        for i, ((x, z), wide) in enumerate(places):
            edge = [at(degrees, (wide + wider) * (1 + 0.09 * math.sin(math.radians(degrees * 3 + 80 * i)))) for degrees in around(13)]
            shape.flat(color, y, *((x + dx, z + dz) for dx, dz in edge))


def blossoms():
    """What grows between the stones where the sun is warm."""
    shape = Shape(3)
    places = [(place, shape.chance.uniform(0.3, 0.8)) for middle in scattered(shape.chance, 24, 5.6, 18.2, 2.6) for place in
              [(middle[0] + shape.chance.uniform(-1, 1), middle[1] + shape.chance.uniform(-0.8, 0.8)) for _ in range(3)]]
    spots(shape, places, ((0.07, "#5f9a50", 0.012), (0, "#8cc468", 0.016)))
    for (x, z), wide in places:
        for _ in range(round(wide * 5)):
            dx, dz = at(shape.chance.uniform(0, 360), wide * shape.chance.uniform(0.1, 0.85))
            color = shape.chance.choice((("#ffffff", "#efe6ff"), ("#ff96bc", "#ee74a4"), ("#ffe27a", "#f7c548")))
            shape.star(5, 0.2, 0.1, color, 0.024, shape.chance.uniform(0, 70), (x + dx, z + dz))
    return shape


def lamplight():
    """Warm pools below the lanterns."""
    shape = Shape()
    for degrees in LANTERNS:
        for step, far in enumerate((3.4, 2.5, 1.6)):
            shape.disc(far, "#ffb85c", 0.014 + 0.002 * step, at(degrees, HIGH - 1.2), 24)
    return shape


def runelight():
    """At night the gold in the floor shines."""
    shape = Shape()
    shape.ring(4.3, 4.6, "#ffe08a", 0.03, sides=64)
    shape.ring(18.2, 18.32, "#8fd8ff", 0.03, sides=64)
    for degrees in around(8):
        (ax, az), (bx, bz), (sx, sz) = at(degrees, 4.8), at(degrees, RUNES - 2.1), at(degrees + 90, 0.06)
        shape.flat("#ffe08a", 0.03, (ax - sx, az - sz), (bx - sx, bz - sz), (bx + sx, bz + sz), (ax + sx, az + sz))
        middle = at(degrees, RUNES)
        shape.ring(1.95, 2.1, "#ffe08a", 0.03, middle, 32)
        shape.ring(1.42, 1.55, "#8fe4ff", 0.03, middle, 32)
        shape.star(4, 1.4, 0.35, ("#d8f6ff", "#7cc8ff"), 0.03, first=degrees, middle=middle)
    return shape


def snow():
    """Drifts on the floor, thicker towards the edge, and a cap on each stone of the parapet."""
    shape = Shape(5)
    places = [(place, shape.chance.uniform(0.4, 1)) for place in scattered(shape.chance, 40, 2.6, 15, 1.2)]
    places += [(place, shape.chance.uniform(1.2, 2)) for place in scattered(shape.chance, 46, 15.4, 20, 1.5)]
    spots(shape, places, ((0.16, "#b4c8e2", 0.012), (0.06, "#dce8f6", 0.016), (-0.16, "#fbfdff", 0.02)))
    shape.wall(HIGH + 0.45, HIGH + 1.55, 0.95, 1.1, "#ffffff", "#d6e4f4", 64, parts=range(0, 64, 2))
    shape.wall(HIGH + 0.55, HIGH + 1.45, 0.45, 0.52, "#ffffff", "#d6e4f4", 64, parts=range(1, 64, 2))
    return shape


LANTERNS = [degrees for degrees in around(12, 15) if math.cos(math.radians(degrees)) > -0.3]


def skies(hall):
    """From the lowest floors on; how many each has, the mode knows."""
    yield hall.sky("tower_top")
    yield hall.sky("tower_noon", hall.made("tower_blossoms", blossoms()))
    yield hall.sky("tower_dusk", hall.made("tower_lamplight", lamplight(), "glow #ffffff38"), *(
        hall.at_place("lantern", *at(degrees, HIGH - 0.6), degrees + 180) for degrees in LANTERNS))
    yield hall.sky("tower_night", hall.made("tower_runelight", runelight(), "glow #ffffff"))
    yield hall.sky("tower_snow", hall.made("tower_snow", snow()))


def make():
    hall = Hall("Mode_Tower", None, [1500, 0, 0], [at(degrees, HIGH) for degrees in around(40)], "Rock")
    hall.model("tower_floor", floor())
    hall.model("tower_parapet", parapet())
    hall.pieces_around("sky_pillar", 8, HIGH + 1.2, first=22.5, north_only=True)
    hall.points([*(at(degrees, RUNES) for degrees in around(8)), (0, 0)])
    hall.thing("Centre")
    hall.thing("Spawner", TowerClimbingSpawner={"spawnPointManager": "#Points"})
    hall.thing("Tower", TowerClimbingMode={"spawner": "#Spawner", "arenaCenter": "#Centre", "skies": list(skies(hall))})
    # Clouds as far as one sees, and what else is so high.
    chance = Shape(7).chance
    for degrees, far in ((-32, 52), (9, 70), (38, 58), (-64, 64), (70, 46)):
        hall.piece("sky_spire", *at(degrees, far), turn=degrees * 7, size=chance.uniform(0.8, 1.2), y=-19)
    for far, count in ((30, 12), (42, 16), (58, 20), (78, 24), (100, 24)):
        for degrees in around(count, far):
            if (degrees + 110) % 360 < 220:
                x, z = at(degrees + chance.uniform(-6, 6), far + chance.uniform(-4, 4))
                hall.piece("cloud", x, z, turn=chance.uniform(0, 360), size=far ** 0.5 * chance.uniform(0.8, 1.3),
                           y=-19 - chance.uniform(0, 3))
    return hall
