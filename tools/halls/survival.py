"""Black rock in a lake of fire: open ground, and nowhere to hide."""

import math

from hall import Hall
from shape import Shape, around, at, blend, patches, shade

HIGH = 28.0


def heat(x, z):
    """Where the rock glows: towards the lake, and in some places further in."""
    return min(max((math.hypot(x, z) - 17) / 12, patches(x, z, 13) * 2.4 - 1.5, 0), 1)


def stone():
    """Six-sided, as fire leaves it when it cools; each stone of the ground is a copy of its own size and colour."""
    shape = Shape()
    shape.disc(1, "#eaeaea", 0, sides=6)
    shape.disc(0.8, "#ffffff", 0.008, sides=6)
    return shape


def rock():
    """Where it is hot the stones stand apart."""
    chance = Shape().chance
    wide, columns = 1.15, 16
    for row in range(-columns, columns + 1):
        for column in range(-columns, columns + 1):
            x, z = (column + row % 2 / 2) * wide * 3 ** 0.5, row * wide * 1.5
            if math.hypot(x, z) > HIGH + 1:
                continue
            hot = heat(x, z)
            color = blend(blend("#69728c", "#4d5470", patches(x, z, 9) * 1.3), "#7a5058", hot * 0.8)
            yield x, z, wide - 0.03 - 0.13 * hot, shade(color, chance.uniform(1, 1.22))


def fire():
    """The lake, and what shines up between the stones."""
    shape = Shape()
    shape.field(110, lambda x, z: blend("#ff8a2a", "#d8401c", patches(x, z, 14) * 1.4), step=7, sides=48, y=-3.2)
    shape.field(HIGH + 1, lambda x, z: blend("#3a1c20", "#ff7a24", heat(x, z) * 1.2), step=1.8, sides=48, y=-0.05)
    return shape


def shore():
    shape = Shape()
    shape.wall(HIGH + 0.4, HIGH + 2, -4, -0.3, "#55303a", "#3c2430", 56)
    return shape


def make():
    hall = Hall("Mode_Survival", "fire_lake", [1500, 0, 1200], [at(degrees, HIGH) for degrees in around(48)], "Rock")
    hall.copies("survival_rock", "stone", stone(), rock())
    hall.model("survival_shore", shore())
    hall.model("survival_fire", fire(), "glow #ffffff")
    hall.thing("Centre")
    hall.thing("Spawner", SurvivalSpawner={"maxSpawnRadius": 17})
    hall.thing("Survival", SurvivalMode={"spawner": "#Spawner", "arenaCenter": "#Centre"})
    chance = Shape(9).chance
    for degrees in around(40):
        is_north = math.cos(math.radians(degrees)) > -0.3
        hall.piece("basalt", *at(degrees + chance.uniform(-3, 3), HIGH + 1.6), turn=chance.uniform(0, 360), y=-3.6,
                   size=chance.uniform(1.2, 1.9) if is_north else 1.15)
    for _ in range(26):
        x, z = at(chance.uniform(-75, 75), HIGH + chance.uniform(10, 55))
        hall.piece("basalt", x, z, turn=chance.uniform(0, 360), y=-5, size=chance.uniform(1.5, 3.4))
    return hall
