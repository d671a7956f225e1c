"""A glade at dusk, full of what the hunt is for: six wells of essence under blossoms, from which the phases come."""

import math

from hall import Hall
from shape import Shape, around, at, blend, patches, shade

HIGH = 22.0
WELLS = 13.0


def lawn():
    def color(x, z):
        far = math.hypot(x, z)
        grass = blend(blend("#a9ea8c", "#6cc79a", patches(x, z, 8) * 1.2), "#6f9ccc", (far - 18) / 9)
        well = min(math.hypot(x - wx, z - wz) for wx, wz in (at(turn, WELLS) for turn in around(6)))
        return blend("#f0a8d0", grass, (well - 1.2) / 1.8)  # the ground around them has taken their colour

    shape = Shape()
    shape.field(HIGH + 14, color, step=1.0, sides=72)
    return shape


def steps():
    """Old stones in a ring; some are gone."""
    shape = Shape(2)
    for ring, count in ((6.4, 34), (7.5, 40)):
        for degrees in around(count, ring):
            if patches(*at(degrees, ring), 5) > 0.36:
                shape.stone(*at(degrees, ring + shape.chance.uniform(-0.12, 0.12)), shape.chance.uniform(0.38, 0.52), "#b9b6cc", "#6d8f96")
    return shape


def shrub():
    """In blossom."""
    shape = Shape(7)
    for x, z, wide, high, leaves in ((0, 0, 0.85, 0.95, "#84cc8a"), (0.75, 0.15, 0.6, 0.66, "#62b68c"), (-0.7, -0.2, 0.62, 0.74, "#66b88a"),
                                     (0.15, -0.62, 0.55, 0.52, "#8ed494"), (-0.3, 0.7, 0.6, 0.6, "#58a48e")):
        shape.mound(x, z, wide, high, leaves, sides=7)
        for turn in (60, 200, 310):
            bx, bz = at(turn + 90 * x, wide * 0.5)
            shape.disc(0.09, "#ffd0e4", high * 0.93, (x + bx, z + bz), sides=5)
    return shape


def hedge():
    """Where the camera stands no tree may: there the glade ends before low shrubs."""
    chance = Shape(7).chance
    for degrees in range(108, 253, 4):
        yield (*at(degrees + chance.uniform(-0.8, 0.8), HIGH + chance.uniform(1.3, 1.7)), chance.uniform(0.95, 1.25),
               shade(chance.choice(("#e8f0ff", "#ffffff", "#f4ffe0")), chance.uniform(0.92, 1)))


def make():
    hall = Hall("Mode_EssenceHunt", "blossom_glade", [1500, 0, 900], [at(degrees, HIGH) for degrees in around(40)], "GreenGrass")
    hall.model("hunt_lawn", lawn(), "ground #ffffff")
    hall.model("hunt_steps", steps())
    hall.copies("hunt_hedge", "shrub", shrub(), hedge())
    hall.points([at(degrees, WELLS) for degrees in around(6)])
    hall.thing("Centre")
    hall.thing("Spawner", EssenceHuntSpawner={"spawnPointManager": "#Points", "vanishEffect": "modes/vanish"})
    hall.thing("Hunt", EssenceHuntMode={"spawner": "#Spawner", "arenaCenter": "#Centre", "offersSecondChance": True})
    chance = Shape(5).chance
    for degrees in around(6):
        hall.piece("essence_well", *at(degrees, WELLS), turn=degrees)
    for count, far, kinds in ((26, HIGH + 1.6, ("blossom", "moon_mushroom", "blossom")), (26, HIGH + 5, ("blossom", "willow", "blossom")),
                              (24, HIGH + 9, ("blossom", "oak", "blossom"))):
        for i, degrees in enumerate(around(count, far)):
            if math.cos(math.radians(degrees)) > -0.35:
                x, z = at(degrees + chance.uniform(-3, 3), far + chance.uniform(-0.7, 0.9))
                hall.piece(kinds[i % len(kinds)], x, z, turn=chance.uniform(0, 360), size=chance.uniform(0.9, 1.3))
    for _ in range(210):  # flowers stand in groups
        degrees, far = chance.uniform(0, 360), HIGH * chance.random() ** 0.5
        x, z = at(degrees, far)
        well = min(math.dist((x, z), at(turn, WELLS)) for turn in around(6))
        if abs(far - 7) > 1.4 and well > 2.2 and patches(x, z, 6) > 0.45:
            kinds = "bluebells", "tufts", "tufts", "foxgloves" if far > 17 else "daisies", "glowcaps" if far > 18 else "tufts"
            hall.piece(chance.choice(kinds), x, z, turn=chance.uniform(0, 360), size=chance.uniform(0.8, 1.2))
    for degrees in around(4, 45):
        hall.piece("fireflies", *at(degrees, 11), y=0.5)
    return hall
