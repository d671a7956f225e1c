"""The top of the tower, above the clouds, at sunrise: eight runes around a golden star, from which the enemies come."""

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


def make():
    hall = Hall("Mode_Tower", "tower_top", [1500, 0, 0], [at(degrees, HIGH) for degrees in around(40)], "Rock")
    hall.model("tower_floor", floor())
    hall.model("tower_parapet", parapet())
    hall.pieces_around("sky_pillar", 8, HIGH + 1.2, first=22.5, north_only=True)
    hall.points([at(degrees, RUNES) for degrees in around(8)])
    hall.thing("Centre")
    hall.thing("Spawner", TowerClimbingSpawner={"spawnPointManager": "#Points"})
    hall.thing("Tower", TowerClimbingMode={"spawner": "#Spawner", "arenaCenter": "#Centre"})
    # Clouds as far as one sees, and what else is so high.
    chance = Shape(7).chance
    for degrees, far in ((-32, 52), (9, 70), (38, 58), (-64, 64), (70, 46)):
        hall.piece("sky_spire", *at(degrees, far), turn=degrees * 7, size=chance.uniform(0.8, 1.2), y=-19)
    for far, count in ((30, 12), (42, 16), (58, 20), (78, 24), (100, 24)):
        for degrees in around(count, far):
            if (degrees + 110) % 360 < 220:
                x, z = at(degrees + chance.uniform(-6, 6), far + chance.uniform(-4, 4))
                hall.piece("cloud", x, z, turn=chance.uniform(0, 360), size=far ** 0.5 * chance.uniform(0.8, 1.3), y=-19 - chance.uniform(0, 3))
    return hall
