"""Whispering Woods, the third map: below giants whose crowns close above the way, over a dark brook, past goblins and through the
witches' bog, up to the lair of the chimera.

Units are metres, x goes to the east, z to the north. The player looks north.
"""

import math

from fields import noise, smooth
from kinds import Kind
from land import blend, rgb

NAME = "World_01_Biome_03"
BIOME = 3
UNDERFOOT = "BrownDirt", "GreenGrass"  # on ways, and where there is no way, rock or shore: a GroundType
MODELS = "whispering_woods"  # below content/meshes
PARTS = [("South", -45), ("Middle", 20), ("North", 200)]  # scenes of their own, up to that z
ATMOSPHERE = "whispering_woods"
GROUND = "sand"  # the template of its pieces; beyond the border the lines of the wind end with the sand
MIDDLE = 480  # how far north in the world; all other places are counted from there
AREA = (-120, -120, 120, 120)
SEED = 37
SEA = None
BEACH = -1000

# ---- heights ----

# The land from south to north: down into a hollow with a brook, and up again.
PROFILE = [(-125, 10.6), (-112, 10.5), (-94, 9.2), (-70, 8.2), (-42, 7.6), (-12, 8.4), (20, 8.8), (50, 9), (66, 9.4), (112, 10.6)]
# Steps in the land, from west to east: how far north, and how high.
LEDGES = [
    {"rise": 2.3, "line": [(-115, 16), (-80, 14), (-44, 12), (-14, 2), (10, -2), (30, 4), (52, 8), (115, 12)]},
    {"rise": 2.8, "line": [(-115, 76), (-60, 78), (-24, 72), (0, 68), (24, 72), (60, 68), (115, 64)]},
]
HILLS = [  # x, z, radius, height
    (-62, -72, 26, -2), (66, 2, 17, 2), (-16, -16, 15, 2.2), (24, -70, 17, 2.4), (-40, -6, 18, 2), (84, 20, 18, 3), (-84, 40, 18, 3),
    (4, 55, 16, -0.5), (-57, 60, 15, -0.5),
]
# Where one can walk: a soft line. Wooded banks close it all around but for the ways through the gates.
BORDER = [(-4.2, -130), (-4.2, -113), (-8, -105), (-26, -98), (-50, -88), (-78, -82), (-88, -60), (-84, -34), (-92, -8), (-88, 20),
          (-92, 46), (-80, 70), (-58, 79), (-34, 80), (-18, 92), (-7, 99), (-4.2, 103), (-4.2, 130), (4.2, 130), (4.2, 103),
          (7, 99), (18, 92), (30, 78), (56, 68), (82, 58), (90, 34), (86, 8), (90, -20), (82, -44), (66, -64), (44, -74), (26, -92),
          (9, -103), (4.2, -113), (4.2, -130)]


def relief(x, z, inside):
    """What the land has beside all that: soft humps below the trees, and steep banks outside the border."""
    hump = 0.35 * noise(x, z, 5, 51) * smooth(inside, 2, 8)
    return hump + 3.4 * smooth(-inside, -0.8, 3) + 7 * smooth(-inside, 3, 20) * (1 + 0.4 * noise(x, z, 13, 52))


# ---- water: lines of x, z, half the width ----

WATERS = {
    "Brook": {"line": [(13, 45, 4), (21, 39.5, 3), (37, 34.5, 1.6), (42, 26, 1.6), (47, 17.5, 1.5), (45, 4, 1.4), (38, -11, 1.5),
                       (30, -25, 1.6), (20, -37, 1.8), (7, -42, 2), (-12, -43, 1.8), (-27, -42, 1.7), (-35, -51, 1.9),
                       (-43, -61, 2.2), (-56, -70, 6), (-70, -72, 7)], "every": 1},
    # The bog: pools, and dry land between them where the line is narrower than nothing.
    "Bog": {"line": [(-11, 48, 1.6), (-12.5, 50.5, 2.2), (-12, 54, -3), (-9, 57, -1), (-6.8, 58.4, 2), (-5, 60.4, -3), (2, 56, -3),
                     (5, 51, 1.8), (5.6, 48, 2.3),
                     (4, 45, 1.4)], "every": 1},
    "Coven": {"line": [(-50, 55, 1.8), (-48.6, 57.4, 2.3), (-50, 61, -3), (-58, 64.5, -3), (-62.5, 63.4, 2.2), (-64.4, 61, 1.6),
                       (-65, 57, -3), (-63, 52, -1), (-60.5, 50, 2.2)], "every": 1},
    "Pool": {"line": [(-16, 55, 2.5), (-20, 58, 3.4), (-25, 57, 2)], "every": 1},
    "Mere": {"line": [(-67, 60, 2.5), (-70, 54, 4), (-74, 49, 3)], "every": 1},
}

# ---- ways: lines of x, z, half the width ----

PATHS = {
    "Main": [(0, -132, 1.6), (0, -112, 1.5), (0.5, -102, 1.4), (2.8, -92, 1.5), (4, -82, 1.8), (2.5, -73, 1.2), (2, -64, 1.1),
             (5.5, -55, 1.1), (7, -48, 1.1), (7, -42, 1.1), (7.2, -36, 1.1), (8, -24, 1.4), (5, -12, 1.1), (0, -1, 1), (1.5, 10, 1),
             (6, 20, 1), (4, 31, 1), (-2, 41, 1.1), (-4, 52, 1.3), (-0.5, 61, 1.1), (0, 71, 1.4), (0, 86, 1.8), (0, 97, 1.5),
             (0, 132, 1.6)],
    "West": [(2.5, -72, 1), (-7, -67, 0.8), (-18, -64, 1.2), (-27, -57, 0.8), (-35, -51, 0.9), (-43, -45, 0.8), (-52, -38, 1.2),
             (-61, -22, 0.8), (-66, 2, 1.2), (-60, 17, 0.8), (-46, 27, 0.8), (-30, 30, 1.2), (-16, 37, 0.8), (-3, 42, 1)],
    "Coven": [(-44, 28, 0.8), (-52, 42, 0.8), (-56, 58, 1.2), (-42, 66, 0.8), (-22, 68.5, 0.8), (-8, 69, 0.8), (0, 68, 1)],
    "East": [(6.5, -51, 1), (20, -53, 0.8), (34, -52, 1.2), (48, -42, 0.8), (59, -28, 0.8), (66, -12, 1.2), (74, 4, 0.8),
             (70, 22, 0.8), (60, 36, 1.2), (45, 48, 0.8), (26, 56, 0.8), (8, 56, 0.8), (-3, 54, 1)],
    "Heart": [(1.5, 10, 0.9), (-1, 11, 0.8), (-3.5, 12, 1)],
    "Ford": [(5, 16, 1), (14, 15, 0.8), (24, 16, 1.2), (33, 21, 0.8), (42, 26, 0.9), (51, 31, 0.8), (60, 36, 1)],
}

# Level ground: x, z, radius, and what covers it.
PLACES = {
    "Camp": (4, -83, 5.5, None), "Portal": (-3.4, -91, 5, None), "Heart": (-3.5, 15, 5, None),
    "Nursery": (-18, -64, 7, None), "Sapwood": (34, -52, 7, None),
    "Fallen": (-52, -38, 7, None), "Toll": (8, -24, 7, "earth"), "Tower": (66, -12, 8, "flags"), "Village": (-66, 2, 7, "earth"),
    "Tangle": (24, 16, 7, None), "Circle": (-30, 30, 7, None), "Clearing": (60, 36, 9, None), "Bog": (-4, 52, 7, None),
    "Coven": (-56, 58, 7, None), "Lair": (0, 86, 10, "flags"), "Gate": (0, 103, 4, "flags"),
}

# Where trees stand close: x, z, radius. Between them there are smaller groups, closer with a higher number.
GROVES = 1
WOODS = [(x, z, 30) for x in (-70, -35, 0, 35, 70) for z in (-80, -45, -10, 25, 60)]

# ---- colours ----

SHADES = ["#3f8560", "#569c5c", "#7fb862"]  # shade to sun
PAINTS = {
    "path": "#aa9a7f", "sand": "#8f9a6a", "rock": "#93a098", "cliff": "#5d6d72", "flags": "#8a9c90", "earth": "#94866e",
    "woods": "#3f8060", "verge": "#5c9c58", "bed": "#4a7f74", "deep": "#2f5a66",
}
WATER = ["#6cc4ac", "#2a7a84"]  # shallow, deep
# Another colour: x, z, radius, colour.
TINTS = [
    (60, 38, 18, "#a9d468"), (34, -52, 15, "#a3a258"), (-52, -38, 15, "#a3a258"), (-18, -64, 13, "#93c85e"), (-30, 30, 14, "#5fb394"),
    (2, 54, 20, "#7f9a58"), (-58, 58, 18, "#7f8f6a"), (24, 16, 13, "#6f9468"),
]


MUD = "#54684c"


def cover(land, i, j, color):
    """The ground's colour below ways, rocks and shores: mud in the bog."""
    x, z = land.height.place(i, j)
    wet = max(1 - smooth(math.hypot(x - bx, z - bz), 9, 17) for bx, bz in ((-4, 52), (-56, 58)))
    return blend(color, rgb(MUD), 0.75 * wet * smooth(noise(x, z, 4.5, 53), -0.3, 0.3))


# ---- what stands there: kind, x, z, turn, size; without a turn it looks to the south, where the player comes from ----

SMALL = ("great_fern", "foxgloves", "seedlings", "glowcaps")
KINDS = {name: Kind(0.35, flat=True, soft=True) for name in SMALL} | {  # that stand on this map alone
    "giant": Kind(2.7, 1.2, tall=True, hides=(1.6, 13.5)), "giant_hollow": Kind(2.8, 1.3, tall=True, hides=(1.8, 13.5)),
    "twisted": Kind(1.3, 0.4, tall=True, hides=(1.9, 6)), "bent": Kind(1.3, 0.4, tall=True, hides=(1.9, 6)),
    "willow": Kind(1.6, 0.5, tall=True, hides=(2, 6)), "bare": Kind(1.0, 0.4, tall=True), "moon_mushroom": Kind(1.3, tall=True),
    "mossy": Kind(1.2, 1.0, deep=0.6), "mossy_crag": Kind(1.9, 2.3, deep=1.6, tall=True), "roots": Kind(1.5, 1.2, deep=0.25),
    "fallen": Kind(2.8, 1.2),
    "beetle_stump": Kind(1.9, 1.0), "root_arch": Kind(3.2, 2.6), "first_stump": Kind(4.2, 2, far=True),
    "witch_hut": Kind(3.4, 1.6, far=True),
    "cauldron": Kind(1.1), "watch_tower": Kind(3.9, 2.2, far=True), "goblin_house": Kind(2.8, 1, far=True), "totem": Kind(0.5),
    "palisade": Kind(1.3, 0.5), "rune_stone": Kind(0.9), "firefly_lamp": Kind(0.4), "beast": Kind(1.7, 1, far=True),
    "bones": Kind(1.2, flat=True),
    "ivy_column": Kind(0.9), "log_bridge": Kind(3, far=True), "fireflies": Kind(0.1, soft=True), "mist": Kind(0.1, soft=True),
    "light_shafts": Kind(0.1, soft=True),
    "rune_circle": Kind(0.1), "old_paving": Kind(0.9, flat=True, soft=True),
}


def ring(kind, x, z, radius, count, size=1, start=0, end=360):
    """Pieces around a place, from one heading to another; 0 is north."""
    for k in range(count):
        heading = start + (end - start) * k / (count - (end - start < 360))
        angle = math.radians(heading)
        yield kind, x + radius * math.sin(angle), z + radius * math.cos(angle), heading, size


LANDMARKS = [
    # the way in
    ("biome_woods", 0, -114), ("portal_woods", -3.5, 15), ("portal_woods", -3.3, -90), ("birds_crows", 0, -70), ("birds_crows", 0, -5),
    ("birds_crows", 0, 60),
    ("root_arch", 0.5, -103.5, -8), ("firefly_lamp", -2.1, -99), ("firefly_lamp", 4.4, -97.5, 180), ("mossy_crag", -6.4, -104),
    ("mossy_crag", 7.4, -102.5, 90),
    ("giant", 8.6, -90.5, 30), ("giant_hollow", -2.8, -62.4, 0), ("giant", 9.6, -73, 200),
    # the last camp of those who go there
    ("bonfire", 0.2, -82.4), ("tent", 8.6, -82.4, -30), ("log", 0.6, -79.4, 80, 0.7), ("crates", 7, -79.6, 20), ("signpost", 5.8, -74.4),
    ("barrels", 9.6, -86.4), ("firefly_lamp", 6.2, -88.6, 180), ("firefly_lamp", 5.2, -69.8, 180),
    # where saplings grow up
    ("giant_hollow", -18.6, -52.8, 0, 1.15), *ring("seedlings", -18, -64, 8.2, 14), *ring("seedlings", -18, -64, 4.5, 6, start=20),
    ("fallen", -27.8, -65.6, 80), ("moon_mushroom", -11.8, -55, 0, 0.9), ("fireflies", -18, -62), ("light_shafts", -17, -60),
    # dead wood, and who eats it
    ("beetle_stump", 31, -42.6, 0, 1.15), ("beetle_stump", 38.6, -42.4, 30, 0.85), ("fallen", 24.2, -46.4, 20), ("fallen", 43.6, -55, 70),
    ("beetle_stump", 27.5, -62, 60, 0.8), ("light_shafts", 36, -49),
    ("beetle_stump", -54.6, -28.2, 0, 1.2), ("fallen", -46, -29, -14), ("fallen", -61.6, -40, 84),
    ("beetle_stump", -44, -46.8, 100, 0.75), ("light_shafts", -51, -36),
    # the brook
    ("log_bridge", 7, -42), ("log_bridge", -35, -51, -52), ("log_bridge", 42, 26, 61), ("firefly_lamp", 4.8, -47.6),
    ("firefly_lamp", 9.3, -36.8, 180),
    ("willow", 1.4, -38, 0, 1.1), ("willow", 13.6, -45.4, 90), ("mist", 7, -42), ("mist", -4, -43), ("mist", 17, -39),
    ("mist", -35, -51), ("mist", 42, 27),
    # goblins take a toll
    ("totem", 5.2, -33.4, 12), ("totem", 10.6, -33.6, -14), *[("palisade", x, z, turn) for x, z, turn in
                                                              [(2.2, -32.2, -20), (13.4, -32.4, 20), (-0.4, -30.8, -44), (16, -30.8, 46)]],
    ("goblin_house", 11.4, -14.6, -8, 0.85), ("goblin_house", 1, -15.4, 14, 0.8), ("crates", 15.8, -20, 30),
    ("barrels", 0.2, -22.6), ("totem", 8.6, -14.4),
    # the goblins' village
    ("goblin_house", -67, 11.4, 0, 0.9), ("goblin_house", -73, 7.6, 30, 0.85), ("goblin_house", -59, 9.4, -26, 0.8),
    ("totem", -63, -6.8), ("totem", -69.4, -6.6),
    ("palisade", -73, -5.6, -30), ("palisade", -59.4, -5.8, 30), ("crates", -73.6, 2), ("barrels", -58.6, 3.4),
    ("cauldron", -70.6, 8.2, 0, 0.8),
    # the tower
    ("watch_tower", 65.4, -0.8, 0), ("ivy_column", 60, -4.4), ("ivy_column", 72.4, -4.8, 40), ("ivy_column", 58, -12.6, 80),
    ("ruin_wall", 74.6, -14, 80),
    ("broken_column", 59.4, -20.4, 30), ("ruin_wall", 57.4, -8, -70, 0.9), ("rune_stone", 58.4, -24, 10, 0.8),
    ("rune_stone", 63.6, -25.2, -10, 0.8),
    # a giant's roots that woke up
    ("giant", 24.6, 27.2, 10, 1.2), *ring("roots", 24, 16, 8.8, 5, 1.2, 84, 241), *ring("roots", 24, 16, 8.8, 4, 1.2, 287, 398), ("moon_mushroom", 17.6, 24.6, 0, 1.1),
    ("moon_mushroom", 31.6, 26, 80, 0.9),
    ("moon_mushroom", 14.8, 9.4, 30, 0.7), ("fireflies", 24, 18),
    # stones that bind them
    *ring("rune_stone", -30, 30, 7.4, 5, 1, 84, 238), *ring("rune_stone", -30, 30, 7.4, 4, 1, 282, 401), ("rune_circle", -30, 30), ("light_shafts", -29, 33), ("fireflies", -30, 32),
    # where the sentinel watches
    ("first_stump", 60, 47.8), ("light_shafts", 61, 41), ("light_shafts", 55, 37), ("light_shafts", 65, 35),
    *ring("bluebells", 60, 47.8, 6, 16), *ring("foxgloves", 60, 36, 10.4, 18), ("bench", 50.4, 34, 90),
    # the witches' bog
    ("witch_hut", -8.4, 61, -10, 0.85), ("cauldron", 2.8, 58.8), ("moon_mushroom", 4.4, 64.6, 0, 1.2), ("moon_mushroom", -8, 44.6, 50, 0.8),
    ("bare", -1.6, 44.4, 40), ("bare", 2.2, 48.6, 100, 1.1), ("bare", -14, 51, 10), ("mist", -4, 52), ("mist", 10, 47),
    ("mist", -18, 57), ("fireflies", -6, 57),
    ("witch_hut", -57, 67.4, 12, 0.85), ("cauldron", -51, 65.4), ("bare", -64.4, 66, 0, 1.2), ("bare", -47, 53.4, 70),
    ("mist", -57, 58), ("mist", -69, 56),
    *ring("moon_mushroom", -56, 58, 9.6, 5, 0.85, 100, 280), ("fireflies", -56, 61),
    # the lair
    ("beast", -3.3, 74.2, 10), ("beast", 3.3, 74.2, -10), ("giant", -14.2, 79, 40), ("giant", 14, 90.6, 130),
    ("giant", -13.4, 95, 250), ("giant_hollow", 14.6, 77, -30), *ring("old_paving", 0, 86, 8, 24), *ring("old_paving", 0, 86, 2.2, 5),
    *ring("ivy_column", 0, 86, 11.4, 5, 1.1, 24, 140), *ring("ivy_column", 0, 86, 11.4, 5, 1.1, 220, 336), ("bones", -7, 93.6, 40),
    ("bones", 8, 92.6, -60, 1.2),
    ("bones", 10.6, 80.4, 100, 0.8), ("bones", -2.4, 97.4, 10, 0.7), ("bonfire", 4.8, 67.6, 0, 0.8), ("firefly_lamp", -3.1, 67),
    ("firefly_lamp", -4.2, 98.6), ("firefly_lamp", 4.2, 98.6, 180),
    ("gate_to_peaks", 0, 103, 0, 0.85), ("light_shafts", 3, 84),
    # by the way
    ("root_arch", 1, 5.2, 10), ("light_shafts", 2, -62), ("light_shafts", 4, -8), ("light_shafts", 2, 32),
    ("giant", -5.2, -5.4, 20), ("giant_hollow", 6.8, 1.2, 0), ("giant", 11.4, 25, 60), ("giant", -5.4, 25.6, 130),
    ("giant", 8.2, 36, 10), ("firefly_lamp", 2.9, 18.2), ("firefly_lamp", 6.3, 30, 180), ("fireflies", 2, 22), ("fireflies", 3, -78),
]

# ---- what grows by itself ----

BARE = []  # nothing does there: x, z, radius
CLOSED = [(-8.5, -106, 2.5)]  # nobody walks there, where the border meets a steep slope: x, z, radius
# Nor a rock there: whoever slid down behind it would not get out again.
PITS = [(-6.4, -104), (-90.2, -10.6), (54.1, 66.7), (-8.5, 1), (33.5, 72.4), (24.4, -91.3), (-45, 11), (-29, 72.2)]
PLANTS = [
    {"at": [(66, -12, 8), (0, 86, 9)], "gap": 1.9, "kinds": {"old_paving": 1}, "part": 0.5},
    {"where": "beyond", "gap": 3.8, "kinds": {"twisted": 1, "pine": 6, "mossy_crag": 1}, "size": 1.25, "deep": 13},
    {"where": "ledge", "gap": 2.7, "kinds": {"mossy_crag": 4, "mossy": 3, "great_fern": 2}, "part": 0.8, "size": 0.8},
    {"where": "woods", "gap": 10, "kinds": {"giant": 3, "giant_hollow": 1}, "part": 0.8},
    {"where": "wayside", "gap": 3.4, "kinds": {"twisted": 4, "bent": 3, "mossy": 2, "roots": 1}, "part": 0.7},
    {"where": "woods", "gap": 4.2, "kinds": {"twisted": 4, "bent": 3, "pine": 2}, "part": 0.9},
    {"gap": 5, "kinds": {"mossy": 4, "roots": 2, "fallen": 1}, "clumps": 9, "part": 0.5},
    {"where": "woods", "gap": 2.2, "kinds": {"great_fern": 6, "fern": 3, "glowcaps": 1}, "part": 0.45},
    {"where": "wayside", "gap": 2.1, "kinds": {"great_fern": 5, "glowcaps": 1, "fern": 3}, "part": 0.5},
    {"where": "woods", "gap": 9, "kinds": {"light_shafts": 3, "fireflies": 2}, "part": 0.7},
    {"where": "wayside", "gap": 8, "kinds": {"light_shafts": 3, "fireflies": 2}, "part": 0.9},
    {"where": "water", "gap": 7, "kinds": {"mist": 1}, "part": 0.8},
    {"where": "shallow", "gap": 2, "kinds": {"reeds": 1}, "part": 0.5},
    {"where": "water", "gap": 3.4, "kinds": {"lilies": 1}, "part": 0.45},
    {"gap": 1.25, "kinds": {"foxgloves": 1}, "drifts": 8}, {"gap": 1.25, "kinds": {"glowcaps": 1}, "drifts": 9},
    {"gap": 1.25, "kinds": {"bluebells": 1}, "drifts": 8},
    {"gap": 3.6, "kinds": {"tufts": 9, "stones": 1}, "part": 0.5},
]
WAYSIDE = ["tufts", "tufts", "great_fern", "tufts", "stones", "tufts", "fern", "tufts", "glowcaps"]  # along the ways
