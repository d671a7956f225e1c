"""Amber Dunes, the second map: out of a canyon, through a caravan's camp and the bones of a giant, past an oasis, up to the temple
of the Sun King.

Units are metres, x goes to the east, z to the north. The player looks north.
"""

import math

from fields import clamp, noise, smooth
from kinds import Kind
from land import blend, rgb

NAME = "World_01_Biome_02"
BIOME = 2
UNDERFOOT = "Sand", "Sand"  # on ways, and where there is no way, rock or shore: a GroundType
MODELS = "amber_dunes"  # below content/meshes
PARTS = [("South", -45), ("Middle", 20), ("North", 200)]  # scenes of their own, up to that z
ATMOSPHERE = "amber_dunes"
GROUND = "sand"  # the template of its pieces
MIDDLE = 240  # how far north in the world; all other places are counted from there
AREA = (-120, -120, 120, 120)
SEED = 23
SEA = None  # there is none
BEACH = -1000

# ---- heights ----

# The land from south to north.
PROFILE = [(-125, 10.9), (-108, 10.9), (-94, 8.6), (-84, 8), (-50, 7.2), (-10, 6.4), (20, 7), (50, 8.4), (110, 10.4), (125, 10.6)]
# Steps in the land, from west to east: how far north, and how high.
LEDGES = [
    {"rise": 3.4, "line": [(-115, 66), (-60, 68), (-24, 66), (0, 64), (24, 66), (60, 68), (115, 64)]},
]
PIT = -64, 8  # the antlion's
CALM = [(*PIT, 15, 27), (28, 8, 16, 28)]  # no dune comes nearer than that: x, z, and from where to where they rise
HILLS = [  # x, z, radius, height
    (*PIT, 22, -5.5),
    (28, 8, 30, -1),
]
# Where one can walk: a soft line. Cliffs close it all around but for the ways through the gates.
BORDER = [(-4.2, -130), (-4.2, -112), (-9, -104), (-34, -98), (-62, -92), (-84, -78), (-92, -52), (-88, -26), (-94, 2), (-90, 28),
          (-84, 50), (-70, 70), (-44, 84), (-20, 95), (-6, 100), (-4.2, 104), (-4.2, 130), (4.2, 130), (4.2, 104), (6, 100),
          (20, 95), (44, 84), (68, 72), (86, 52), (92, 26), (88, -2), (94, -30), (90, -56), (82, -78), (58, -92), (30, -99),
          (9, -104), (4.2, -112), (4.2, -130)]


def dune(x, z):
    """How far up its dune a place lies: the wind from the east piles it up slowly and lets it fall steeply."""
    way = (0.5 * z - 0.87 * x + 9 * noise(x, z, 34, 41) + 2 * noise(x, z, 11, 42)) / 27
    way -= math.floor(way)
    return (way / 0.72) ** 1.25 if way < 0.72 else 1 - smooth(way, 0.72, 1)


def relief(x, z, inside):
    """What the land has beside all that: dunes, and cliffs in steps outside the border."""
    sand = 3.2 * smooth(noise(x, z, 48, 43), -0.7, 0.3) * smooth(inside, 0, 9) * (1 - smooth(z, 56, 66)) * dune(x, z)
    for cx, cz, low, high in CALM:
        sand *= smooth(math.hypot(x - cx, z - cz), low, high)
    far = -inside + 1.2 * noise(x, z, 9, 44)
    return sand + 4.2 * smooth(far, -0.5, 1.8) + 4.4 * smooth(far, 6, 8.4) + 5 * smooth(far, 13, 16) * (1 + 0.5 * noise(x, z, 20, 45))


# ---- water: lines of x, z, half the width ----

WATERS = {"Oasis": {"line": [(20, 5.4, 4.2), (27, 7.5, 6.2), (34, 10, 6.5), (41, 14, 3.5)], "every": 1}}

# ---- ways: lines of x, z, half the width ----

PATHS = {
    "Main": [(0, -132, 1.6), (0, -112, 1.5), (0.5, -100, 1.5), (3, -90, 1.6), (4, -82, 1.8), (5, -72, 1.3), (10, -60, 1.2), (12, -47, 1.2),
             (8, -34, 1.1), (10, -20, 1.2), (15.5, -9, 1.1), (13, 3, 1.2), (11.5, 12, 1.2), (7, 21, 1.1), (2, 28, 1.1), (4, 42, 1.1),
             (1, 54, 1.3), (0, 64, 1.6), (0, 84, 1.8), (0, 96, 1.5), (0, 132, 1.6)],
    "West": [(4, -76, 1), (-8, -71, 0.8), (-20, -66, 1.2), (-34, -52, 0.8), (-48, -36, 1.2), (-50, -18, 0.8), (-43, 2, 0.9), (-43, 22, 0.8),
             (-42, 40, 0.8), (-36, 54, 1.2), (-18, 57, 0.8), (1, 54, 1)],
    "Portal": [(3, -89, 1), (0, -90.2, 0.9), (-3.5, -91, 0.8)],
    "Spring": [(14.5, -3, 0.9), (8, 0.5, 0.8), (3, 5, 0.8)],
    "Pit": [(-43, 2, 0.8), (-50, 7, 0.8), (-57, 8, 0.8)],
    "East": [(9, -62, 1), (20, -57, 0.8), (30, -54, 1.2), (50, -47, 0.8), (70, -40, 1.2), (72, -20, 0.8), (60, 4, 1.2), (54, 22, 0.8),
             (42, 40, 1.2), (22, 50, 0.8), (1, 54, 1)],
    "Shore": [(12, -15, 0.9), (26, -12, 0.8), (44, -4, 0.8), (60, 4, 1)],
}

# Level ground: x, z, radius, and what covers it.
PLACES = {
    "Camp": (4, -82, 6.5, None), "Portal": (-10, -88, 5, None), "Spring": (1, 15, 5, None), "Snakes": (-20, -66, 7, None),
    "Ruins": (30, -54, 7, None),
    "Hideout": (70, -40, 7, None), "Burrows": (-48, -36, 7, None), "Wreck": (12, -18, 7, None), "Cacti": (60, 4, 7, None),
    "Pit": (-64, 8, 8.5, None), "Well": (-10, 26, 7, None),
    "Tombs": (42, 40, 7, "flags"), "Valley": (-36, 54, 7, "flags"), "Arena": (0, 84, 10, "flags"), "Gate": (0, 103.5, 4, "flags"),
}

WOODS, GROVES = [], 0

# ---- colours ----

SHADES = ["#e6a85f", "#f0bd75", "#f8d293"]  # shade to sun
PAINTS = {
    "path": "#f9dfb2", "sand": "#f0dcae", "rock": "#d08a5c", "cliff": "#a8604c", "flags": "#cdbba6",
    "woods": "#9fb45a", "verge": "#efc688", "bed": "#7fa58a", "deep": "#4d8288",
}
WATER = ["#9fe6d8", "#2fa0b8"]  # shallow, deep
# Another colour: x, z, radius, colour.
TINTS = [(28, 8, 25, "#a3c95a"), (-48, -36, 20, "#dd9460"), (70, -40, 20, "#dd9460"), (42, 40, 18, "#e9cfa0"), (-36, 54, 18, "#e9cfa0")]


def cover(land, i, j, color):
    """The ground's colour below ways, rocks and shores: dunes are dark on the side that the wind does not see, and sand runs down
    into the antlion's pit along a spiral."""
    x, z = land.height.place(i, j)
    east, north = land.height.slope(x, z)
    shade = clamp(1.7 * east - 0.5 * north - 0.1)
    color = blend(color, rgb("#b9714a"), 0.75 * shade)
    color = blend(color, rgb("#ffe6b4"), clamp(-2.2 * east - 0.2, 0, 0.6))
    far, around = math.hypot(x - PIT[0], z - PIT[1]), math.atan2(x - PIT[0], z - PIT[1])
    arm = smooth(math.sin(3 * around + 0.42 * far), -0.2, 0.7) * smooth(far, 2, 5) * (1 - smooth(far, 15, 21))
    return blend(color, rgb("#c68550"), 0.75 * arm)


# ---- what stands there: kind, x, z, turn, size; without a turn it looks to the south, where the player comes from ----

KINDS = {name: Kind(0.35, flat=True, soft=True) for name in ("dry_grass", "desert_blooms", "red_stones", "pale_bones")} | {
    "palm": Kind(1.2, 0.4, tall=True), "tall_palm": Kind(1.2, 0.4, tall=True), "young_palm": Kind(1.0, 0.4),
    "saguaro": Kind(1.2, 0.5, tall=True), "barrel_cactus": Kind(1.0, flat=True), "prickly_pear": Kind(0.9, 0.3),
    "agave": Kind(0.8, flat=True, soft=True), "dead_tree": Kind(1.2, 0.4, tall=True), "red_crag": Kind(1.7, 2.3, deep=1.8, tall=True),
    "red_boulder": Kind(1.4, 1.2, deep=0.6), "hoodoo": Kind(1.6, 1.3, deep=1, tall=True), "stone_arch": Kind(7, 6.5, far=True),
    "ribs": Kind(0.35), "spine": Kind(2.2, flat=True), "giant_skull": Kind(3.6, 2.2), "sun_column": Kind(0.9),
    "sunken_column": Kind(1.6, flat=True), "obelisk": Kind(1.2), "sphinx": Kind(2.2, 1), "colossus": Kind(3, 1.4),
    "sarcophagus": Kind(1.5), "tomb": Kind(3.2), "sand_wall": Kind(2, flat=True), "temple_wall": Kind(3.4, far=True), "throne": Kind(2.4),
    "sun_floor": Kind(0.35, soft=True), "sand_paving": Kind(0.9, flat=True, soft=True), "caravan_tent": Kind(2.7),
    "merchant_tent": Kind(2.7), "awning": Kind(2), "carpet": Kind(0.35, flat=True, soft=True), "camel": Kind(1.4, 1.1),
    "resting_camel": Kind(1.5, 1.2), "wagon_wreck": Kind(2, 1.5), "jars": Kind(0.8, flat=True), "brazier": Kind(0.6),
    "loot": Kind(1.2, flat=True), "desert_sign": Kind(0.4), "quicksand": Kind(0.35), "rag_tent": Kind(1.7),
}


def ring(kind, x, z, far, count, first=0, size=1.0):
    """Pieces that look towards their middle."""
    turns = [first + 360 * k / count for k in range(count)]
    return [(kind, x + far * math.sin(math.radians(turn)), z + far * math.cos(math.radians(turn)), turn, size) for turn in turns]


LANDMARKS = [
    # out of the canyon
    ("stone_arch", 0.3, -102.5, 4), ("desert_sign", 2.7, -109, -10), ("hoodoo", -6.4, -108.5, 30, 0.9), ("hoodoo", 6.2, -112, 200, 0.8),
    ("pale_bones", -2.4, -106.4, 40), ("jars", 3.2, -98.6, 30),
    # the caravan
    ("bonfire", 0.7, -82.6), ("caravan_tent", -3.2, -68.8, -20), ("merchant_tent", 10.8, -77.2, 36), ("awning", 10.2, -85.2, 70),
    ("carpet", 1.6, -79.6, 24), ("carpet", 7.2, -83.2, 76), ("resting_camel", -3.9, -82, -100), ("resting_camel", -4.2, -85.6, -60),
    ("camel", 12.4, -90, 40), ("jars", -0.4, -77.6), ("jars", 8.2, -80.4, 120), ("crates", 7.6, -74.4, 20), ("barrels", -7.4, -79, -20),
    ("crates", -0.4, -87.4, 40), ("stall_fruit", 8.6, -92.4, 60), ("well", -10.4, -80, 0), ("lantern", 0, -92.2),
    ("lantern", 6.9, -87.8, 180), ("lantern", 2.8, -73.2), ("lantern", 7.6, -71.4, 180), ("palm", -8.6, -75.8, 40),
    ("tall_palm", 15.6, -81.8, 120), ("palm", 15.2, -72.8, 200), ("young_palm", -6.8, -87.8), ("young_palm", 9.4, -72.4, 90),
    # who has looked over the way for a thousand years
    ("colossus", 3.4, -61, -24, 1.1), ("sunken_column", 11.4, -68.6, 30), ("sunken_column", 14.6, -63.4, 140),
    ("young_palm", -0.4, -67.4, 30),
    # the giant's bones
    ("giant_skull", 18.2, -52, 38, 1.15),
    *[("ribs", x, z, turn, size) for x, z, turn, size in
      [(12, -53.4, 8, 1.0), (12.2, -50, 0, 1.12), (12, -46.6, -8, 1.18), (11.3, -43.2, -14, 1.12), (10.3, -40, -18, 1.0),
       (9.3, -37, -20, 0.86)]],
    ("spine", 4.6, -33.4, 24), ("spine", 2.8, -29, 20, 0.8), ("pale_bones", 8.4, -47.4, 20),
    # a village that the dunes took: snakes live in its walls
    ("sand_wall", -29.4, -63.4, -50), ("sand_wall", -20.4, -57.4, 4), ("sand_wall", -13, -59.4, 40), ("sunken_column", -29, -68.4, 80),
    ("jars", -24.2, -58.6, 70), ("jars", -12.4, -66.8, 10), ("dead_tree", -29.6, -64.6), ("sand_wall", -14.4, -74, 160),
    ("palm", -23.6, -57, 70), ("sand_wall", 24.6, -47.2, -20), ("sand_wall", 33.6, -46, 14), ("sunken_column", 39.6, -54.8, 60),
    ("sun_column", 29, -45.8), ("jars", 36.8, -57.6, 30), ("sunken_column", 23, -60.8, 200), ("dead_tree", 38.6, -58.6, 70),
    # the sand imps' hoard
    ("loot", 70, -30.6, 0, 1.3), ("rag_tent", 63.4, -33, -40), ("rag_tent", 77.2, -34, 40), ("rag_tent", 61.6, -40.6, -80),
    ("loot", 78.6, -40.6, 80), ("cart", 66, -30.4, 30), ("crates", 75.4, -30.4, 10), ("barrels", 75.6, -45.8, 100),
    ("carpet", 70, -34.4, 12), ("bonfire", 66.4, -44.6, 0, 0.6), ("camel", 62, -47, -60), *ring("hoodoo", 70, -40, 12.4, 5, 62, 1.1),
    # scorpions' stones
    *ring("red_boulder", -48, -36, 9.6, 7, 10, 1.1), ("hoodoo", -57, -30.4, 20), ("hoodoo", -43.6, -25.8, 140, 1.1),
    ("red_crag", -53, -25.2, 60), ("dead_tree", -39, -41, 60), ("pale_bones", -45, -32, 30), ("pale_bones", -52.6, -39.6, 130),
    # what the scorpions left of a wagon
    ("wagon_wreck", 20.4, -17.6, 50), ("crates", 17.4, -19.4, 70), ("barrels", 5.2, -14.6, 20), ("jars", 13.6, -25.4, 40),
    ("carpet", 7.4, -23.2, 50), ("pale_bones", 16.4, -21.4, 70), ("crates", 6.6, -12, 110), ("dead_tree", 3.8, -20.4, 30),
    # the oasis
    ("bonfire", 8.2, 8), ("awning", 15.2, 18.4, 10), ("resting_camel", 18.4, -1.6, -170), ("jars", 7.6, 4.8), ("carpet", 8.4, 11, 20),
    ("lantern", 10.4, 0.6), ("palm", 15.8, 10.6, 30, 1), ("tall_palm", 19.6, 12.6, 200, 1), ("palm", 24.8, 15.4, 100, 1.1),
    ("tall_palm", 33, 17.4, 20, 1), ("palm", 40, 19.4, 300, 1), ("palm", 45.4, 13.6, 60, 1.1), ("tall_palm", 43.2, 6.6, 120, 1),
    ("palm", 36.6, 1.2, 200, 1), ("palm", 27, -1.2, 20, 1), ("tall_palm", 22, -1.2, 260, 0.9), ("young_palm", 17.6, 14.4, 0, 1),
    ("young_palm", 30.6, 16.6, 50, 1.1), ("young_palm", 24.4, -0.8, 90, 1), ("young_palm", 41.6, 3.8, 0, 1.2),
    # where the desert blooms
    *ring("prickly_pear", -10, 26, 8.6, 5, 30, 1.2), ("well", -4.4, 33, 20), ("jars", -2.2, 31.4), ("palm", -5.8, 36, 120),
    ("dead_tree", -18.6, 30.6, 10),
    # the tombs in the east, and in the west
    ("tomb", 42, 50.6), ("tomb", 52, 45, 58, 0.9), ("tomb", 31.4, 38.8, -96, 0.9), ("sarcophagus", 37.2, 49, -16),
    ("sarcophagus", 47, 49.2, 14), ("sarcophagus", 50.4, 37.6, 80), ("obelisk", 35.4, 32.6, 0, 0.8), ("obelisk", 51.4, 33.8, 0, 0.8),
    ("brazier", 39.4, 47), ("brazier", 44.6, 47), ("tomb", -36, 63.6), ("colossus", -46.4, 58.4, -50, 0.9), ("sun_column", -40, 61),
    ("sun_column", -32, 61), ("sarcophagus", -27, 60.4, 50), ("brazier", -39.4, 58.6), ("brazier", -32.6, 58.6),
    ("sunken_column", -45.2, 49.4, 40), ("obelisk", -28.4, 47.6, 0, 0.7), ("sarcophagus", -44, 64, -30),
    # the kings' road
    ("sunken_column", 7.4, 27, 20), ("sun_column", 8.2, 33.6), ("sunken_column", -0.6, 38.4, 100), ("sun_column", 7.8, 42.6, 0, 0.9),
    ("sphinx", -1.2, 49.4, -70), ("sphinx", 6.4, 50.4, 70), ("sphinx", -4, 59.6, -70), ("sphinx", 4, 59.6, 70), ("obelisk", -3.5, 66),
    ("obelisk", 3.5, 66), ("brazier", -3, 70.6), ("brazier", 3, 70.6),
    # the court of the Sun King
    ("sun_floor", 0, 84), *ring("sand_paving", 0, 84, 7.4, 22), *ring("sun_column", 0, 84, 12.6, 10, 18, 1.15),
    ("throne", -8.6, 94.4, -32), ("banner", -3.6, 73.8), ("banner", 3.6, 73.8), ("brazier", -2.9, 98.4), ("brazier", 2.9, 98.4),
    ("obelisk", 9.4, 95.4, 0, 1.1), ("gate_to_woods", 0, 103.5, 0, 0.85), ("temple_wall", -7.8, 103.4), ("temple_wall", 7.8, 103.4),
    # what the game knows by name
    ("portal_dunes", 1, 15), ("portal_dunes", -10, -88), ("biome_dunes", 0, -114), ("biome_dunes", 0, 114), ("birds_vultures", 14, -48),
    ("birds_vultures", -58, 4), ("birds_vultures", 2, 40),
    # the pit
    ("giant_skull", -74, 17.6, -50, 0.7), ("wagon_wreck", -57, 18.4, 110), ("spine", -73.6, -1.6, 60), ("pale_bones", -60, 4.4, 20),
    ("pale_bones", -68, 10.6, 120), ("pale_bones", -63.4, 13.6, 70), ("crates", -56.6, -1.4, 30), ("dead_tree", -50.8, 13, 70),
    ("desert_sign", -45.6, 5.4, 60), ("quicksand", -64, 8),
]

# ---- what grows by itself ----

BARE = [(-64, 8, 13), (0, 84, 7), (0, 103, 4)]  # nothing does there: x, z, radius
CLOSED = []  # nobody walks there, where the border meets a steep slope: x, z, radius
# Nor a rock there: whoever slid down behind it would not get out again.
PITS = [(41.1, -94.4), (86.2, 1.5), (-7.6, 64), (-28.7, 65.2), (-16.1, 65.6), (-71.4, 66.4), (48.5, 66.8), (48.4, 80.5),
        (75.3, -81.5), (-86.8, -33.7), (21, -98.8), (-6.3, 63.2), (-89.8, -10.8)]
PLANTS = [
    {"where": "beyond", "gap": 4.4, "kinds": {"red_crag": 4, "hoodoo": 2, "saguaro": 2, "dead_tree": 1}, "deep": 13},
    {"where": "ledge", "gap": 2.9, "kinds": {"red_crag": 4, "red_boulder": 3}, "part": 0.85, "size": 0.85},
    {"at": [(60, 4, 19)], "gap": 3, "kinds": {"saguaro": 4, "barrel_cactus": 3, "prickly_pear": 3, "agave": 1}, "size": 1.05},
    {"at": [(-10, 26, 17)], "gap": 3.2, "kinds": {"saguaro": 4, "prickly_pear": 2, "agave": 3}},
    {"at": [(28, 8, 19)], "gap": 1.7, "kinds": {"tufts": 6, "desert_blooms": 3, "fern": 1, "young_palm": 1}},
    {"where": "wayside", "gap": 3.4, "kinds": {"saguaro": 2, "barrel_cactus": 3, "prickly_pear": 2, "agave": 2, "red_boulder": 2,
                                               "dead_tree": 1},
     "part": 0.5},
    {"gap": 8, "kinds": {"saguaro": 3, "palm": 1, "dead_tree": 1, "red_crag": 2, "hoodoo": 1}, "part": 0.45},
    {"gap": 4, "kinds": {"red_boulder": 3, "barrel_cactus": 2, "agave": 2, "prickly_pear": 1}, "clumps": 11, "part": 0.4},
    {"where": "shallow", "gap": 1.8, "kinds": {"reeds": 1}, "part": 0.5},
    {"where": "water", "gap": 3, "kinds": {"lilies": 1}, "part": 0.4},
    {"gap": 1.3, "kinds": {"desert_blooms": 1}, "drifts": 10}, {"gap": 1.2, "kinds": {"dry_grass": 1}, "drifts": 7},
    {"gap": 3, "kinds": {"dry_grass": 6, "red_stones": 3}, "part": 0.5}, {"gap": 16, "kinds": {"pale_bones": 1}, "part": 0.4},
]
WAYSIDE = ["dry_grass", "red_stones", "dry_grass", "desert_blooms", "dry_grass"]  # along the ways
