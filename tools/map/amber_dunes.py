"""Amber Dunes, the second map: out of a canyon, through a caravan's camp and the bones of a giant, past an oasis, up to the temple
of the Sun King.

Units are metres, x goes to the east, z to the north. The player looks north.
"""

import math

from fields import noise, smooth

NAME = "World_01_Biome_02"
MODELS = "amber_dunes"  # below content/meshes
PARTS = [("South", -45), ("Middle", 20), ("North", 200)]  # scenes of their own, up to that z
ATMOSPHERE = "amber_dunes"
MIDDLE = 240  # how far north in the world; all other places are counted from there
AREA = (-120, -120, 120, 120)
SEED = 23
SEA = None
BEACH = -1000

# ---- heights ----

# The land from south to north.
PROFILE = [(-125, 10.9), (-108, 10.9), (-94, 8.6), (-84, 8), (-50, 7.2), (-10, 6.4), (20, 7), (50, 8.4), (110, 10.4), (125, 10.6)]
# Steps in the land, from west to east: how far north, and how high.
LEDGES = [
    {"rise": 3.4, "line": [(-115, 66), (-60, 68), (-24, 66), (0, 64), (24, 66), (60, 68), (115, 64)]},
]
HILLS = [  # x, z, radius, height
    (-64, 8, 21, -4.2),  # the antlion's
    (32, 8, 26, -1.2),
]
# Where one can walk: a soft line. Cliffs close it all around but for the ways through the gates.
BORDER = [(-4.2, -130), (-4.2, -112), (-9, -104), (-34, -98), (-62, -92), (-84, -78), (-92, -52), (-88, -26), (-94, 2), (-90, 28), (-84, 50),
          (-70, 70), (-44, 84), (-20, 95), (-6, 100), (-4.2, 104), (-4.2, 130), (4.2, 130), (4.2, 104), (6, 100), (20, 95), (44, 84), (68, 72),
          (86, 52), (92, 26), (88, -2), (94, -30), (90, -56), (82, -78), (58, -92), (30, -99), (9, -104), (4.2, -112), (4.2, -130)]


def dune(x, z):
    """How far up its dune a place lies: the wind from the south-west piles it up slowly and lets it fall steeply."""
    way = (0.5 * x + 0.87 * z + 9 * noise(x, z, 34, 41) + 2 * noise(x, z, 11, 42)) / 25
    way -= math.floor(way)
    return (way / 0.72) ** 1.25 if way < 0.72 else 1 - smooth(way, 0.72, 1)


def relief(x, z, inside):
    """What the land has beside all that: dunes, and cliffs in steps outside the border."""
    sand = 2.5 * smooth(noise(x, z, 48, 43), -0.7, 0.3) * smooth(inside, 0, 9) * (1 - smooth(z, 56, 66)) * dune(x, z)
    far = -inside + 1.2 * noise(x, z, 9, 44)
    return sand + 4.2 * smooth(far, -0.5, 1.8) + 4.4 * smooth(far, 6, 8.4) + 5 * smooth(far, 13, 16) * (1 + 0.5 * noise(x, z, 20, 45))


# ---- water: lines of x, z, half the width ----

WATERS = {"Oasis": {"line": [(25, 3, 3.5), (30, 6, 6), (36, 9, 6.5), (41, 14, 3.5)], "every": 1}}

# ---- ways: lines of x, z, half the width ----

PATHS = {
    "Main": [(0, -132, 1.6), (0, -112, 1.5), (0.5, -100, 1.5), (3, -90, 1.6), (4, -82, 1.8), (5, -72, 1.3), (10, -60, 1.2), (12, -47, 1.2),
             (8, -34, 1.1), (10, -20, 1.2), (14, -8, 1.1), (15, 6, 1.2), (8, 18, 1.1), (2, 28, 1.1), (4, 42, 1.1), (1, 54, 1.3), (0, 64, 1.6),
             (0, 84, 1.8), (0, 96, 1.5), (0, 132, 1.6)],
    "West": [(4, -76, 1), (-8, -71, 0.8), (-20, -66, 1.2), (-34, -52, 0.8), (-48, -36, 1.2), (-54, -18, 0.8), (-50, 4, 0.9), (-48, 22, 0.8),
             (-42, 40, 0.8), (-36, 54, 1.2), (-18, 57, 0.8), (1, 54, 1)],
    "Pit": [(-50, 4, 0.8), (-57, 6, 0.8), (-64, 8, 0.8)],
    "East": [(9, -62, 1), (20, -57, 0.8), (30, -54, 1.2), (50, -47, 0.8), (70, -40, 1.2), (72, -20, 0.8), (60, 4, 1.2), (54, 22, 0.8), (42, 40, 1.2),
             (22, 50, 0.8), (1, 54, 1)],
    "Shore": [(12, -15, 0.9), (26, -12, 0.8), (44, -4, 0.8), (60, 4, 1)],
}

# Level ground: x, z, radius, and what covers it.
PLACES = {
    "Camp": (4, -82, 6.5, None), "Portal": (-10, -88, 5, None), "Snakes": (-20, -66, 7, None), "Skull": (30, -54, 7, None), "Hideout": (70, -40, 7, None),
    "Burrows": (-48, -36, 7, None), "Wreck": (12, -18, 7, None), "Cacti": (60, 4, 7, None), "Pit": (-64, 8, 8.5, None),
    "Well": (-10, 26, 7, None), "Tombs": (42, 40, 7, "flags"), "Valley": (-36, 54, 7, "flags"), "Arena": (0, 84, 10, "flags"),
    "Gate": (0, 103.5, 4, "flags"),
}

WOODS, GROVES = [], 0

# ---- colours ----

SHADES = ["#e2a860", "#efbf78", "#f8d698"]  # shade to sun
PAINTS = {
    "path": "#f7dcae", "sand": "#f0dcae", "rock": "#d08a5c", "cliff": "#a8604c", "flags": "#d9b98c",
    "woods": "#9fb45a", "verge": "#ecc084", "bed": "#7fa58a", "deep": "#4d8288",
}
WATER = ["#9fe6d8", "#3f9fc0"]  # shallow, deep
# Another colour: x, z, radius, colour.
TINTS = [(32, 8, 17, "#9cc653")]


def cover(land, i, j, color):
    """The ground's colour below ways, rocks and shores."""
    return color


# ---- what stands there: kind, x, z, turn, size; without a turn it looks to the south, where the player comes from ----

KINDS = {}  # that stand on this map alone
LANDMARKS = [("bonfire", 0.9, -82.4)]

# ---- what grows by itself ----

PLANTS = [{"where": "ledge", "gap": 2.7, "kinds": {"boulder": 2}, "part": 0.6}]
WAYSIDE = ["stones"]  # along the ways
