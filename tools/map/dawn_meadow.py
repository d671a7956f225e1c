"""Dawn Meadow, the first map: from a beach through a village and over a river up to the gate of the dunes.

Units are metres, x goes to the east, z to the north. The player looks north, so the land climbs that way.
"""

import math

from fields import noise, smooth

NAME = "World_01_Biome_01"
BIOME = 1
UNDERFOOT = "Dirt", "GreenGrass"  # on ways, and where there is no way, rock or shore: a GroundType
MODELS = "dawn_meadow"  # below content/meshes
PARTS = [("South", -45), ("Middle", 20), ("North", 200)]  # scenes of their own, up to that z
ATMOSPHERE = "dawn_meadow"
GROUND = "ground"  # the template of its pieces
MIDDLE = 0  # how far north in the world; all other places are counted from there
AREA = (-120, -120, 120, 120)
SEED = 11
SEA = 0.0  # its level; None where there is no sea
BEACH = -84  # the land ends south of it

# ---- heights ----

# The land from south to north.
PROFILE = [(-125, -3.2), (-108, -1.6), (-99, 0.0), (-93, 0.9), (-84, 1.7), (-60, 2.4), (-30, 3.0), (0, 3.4), (60, 4.6), (110, 6.0)]
# Steps in the land, from west to east: how far north, and how high.
LEDGES = [
    {"rise": 2.8, "line": [(-115, 8), (-62, 13), (-30, 14), (-8, 15), (8, 8), (24, 5), (40, -4), (58, -8), (78, -5), (115, 0)]},
    {"rise": 3.2, "line": [(-115, 58), (-60, 67), (-24, 72), (0, 66), (22, 71), (60, 64), (115, 58)]},
]
HILLS = [  # x, z, radius, height
    (27, -77, 13, 2.4),   # the mill's
    (-70, -78, 22, 4.5), (70, -66, 24, 5), (-84, -30, 14, 3), (16, -14, 12, 1.1), (80, 38, 20, 4), (-76, 44, 18, 3.5),
    (-4, 30, 15, 1.0), (0, 107, 17, -1.8), (-52, 84, 20, 3.5), (52, 88, 20, 3.5),
]
# Where one can walk: a soft line. Hills close it all around but for the beach and the way through the gate.
BORDER = [(-82, -112), (-93, -88), (-88, -60), (-96, -34), (-90, -8), (-96, 20), (-91, 46), (-86, 68), (-66, 84), (-40, 92), (-20, 97),
          (-6, 100), (-4.2, 104), (-4.2, 130), (4.2, 130), (4.2, 104), (6, 100), (20, 97), (42, 92), (68, 86), (88, 70), (94, 44),
          (90, 14), (97, -14), (91, -42), (96, -70), (86, -92), (80, -112)]


def relief(x, z, inside):
    """What the land has beside all that: a steep foot outside the border, then wooded heights."""
    if inside > 2:
        return 0
    heights = (5 + 5 * smooth(z, 60, 100)) * (1 + 0.35 * noise(x, z, 15, 5))
    return smooth(z, -110, -98) * (2.8 * smooth(-inside, -0.6, 1.8) + heights * smooth(-inside, 2, 20))


# ---- water: lines of x, z, half the width ----

WATERS = {
    "River": {"line": [(-37, -20, 7), (-27, -22, 10), (-16, -24, 6), (-6, -29, 2.6), (5, -31, 2.3), (20, -34, 2.4), (33, -42, 2.4),
                       (41, -57, 2.6), (40, -76, 2.6), (46, -92, 3.2), (48, -108, 5)], "levels": {"start": 2.15, "end": 0.0}},
    "Brook": {"line": [(-16, 29, 4), (-15, 25, 4.4), (-17, 20, 1.6), (-20, 14, 1.3), (-22, 8, 1.5), (-23, -2, 1.4), (-24.6, -12.5, 1.8), (-26, -18, 2)],
              "every": 1},
}

# ---- ways: lines of x, z, half the width ----

PATHS = {
    "Landing": [(4.3, -97, 1.1), (4.9, -91, 1.0), (4.6, -84, 1.5)],
    "Main": [(4.6, -82, 1.8), (4.3, -75, 1.3), (5.2, -67, 1.0), (4, -58, 1.2), (4.2, -47, 1.0), (5, -36, 1.1), (5, -26, 1.1),
             (7.5, -18, 1.0), (4, -8, 1.5), (0, 1, 1.0), (4, 11, 1.0), (11, 21, 1.0), (12, 32, 1.0), (6, 42, 1.2), (6.5, 53, 1.0),
             (1.5, 61, 1.0), (0, 71, 1.2), (0, 84, 1.8), (0, 96, 1.4), (0, 132, 1.6)],
    "West": [(3, -55, 1), (-16, -50, 0.8), (-32, -43, 0.8), (-46, -40, 1.2), (-57, -26, 0.8), (-62, -6, 1.2), (-60, 8, 0.8),
             (-54, 21, 0.8), (-38, 30, 1.2), (-24, 40, 0.8), (-8, 43, 0.8), (6, 42, 1)],
    "East": [(3, -58, 1), (12, -55, 0.8), (22, -52, 1.2), (29.1, -45.7, 0.9), (36.6, -38.9, 0.9), (50, -28, 1.2), (60, -18, 0.8), (63, -6, 0.9),
             (58, 12, 1.4), (48, 27, 0.8), (34, 38, 1.2), (20, 41, 0.8), (6, 42, 1)],
    "Mill": [(4, -81, 1), (13, -80, 0.7), (20, -78.5, 0.7), (26.4, -80, 0.8)],
    "Shrine": [(-62, -6, 0.8), (-76, -2, 0.6), (-83, 10, 0.7)],
    "Wreck": [(45, -29, 0.8), (62, -38, 0.7), (70, -52, 0.7), (66, -70, 0.6), (62, -88, 0.7), (66, -93, 0.7)],
}

# Level ground: x, z, radius, and what covers it.
PLACES = {
    "Village": (4, -81, 6.2, "cobbles"), "Dewdrops": (-14, -62, 7, None), "Slimes": (22, -52, 7, None), "Lakeside": (-46, -40, 7, None),
    "Sporecaps": (50, -28, 7, None), "Mushrooms": (-62, -6, 7, None), "Tuskers": (4, -8, 7, None), "Throne": (58, 12, 8.5, "flags"),
    "Marsh": (-38, 30, 7, None), "Pasture": (34, 38, 7, None), "Grove": (-8, 52, 7, None), "Arena": (0, 84, 10, "dust"),
    "Shrine": (-83, 10, 4, "flags"), "Gate": (0, 103.5, 4, "dust"), "Mill": (27, -76.5, 3.4, None),
    "Portal": (10.6, -61, 3.6, None),
}

# Where trees stand close: x, z, radius. Between them there are smaller groups, closer with a higher number.
GROVES = 1
WOODS = [(-66, -10, 30), (55, -33, 27), (-10, 58, 20), (-74, 56, 24), (74, 62, 24), (-62, -74, 24), (78, -62, 20), (-20, -4, 9),
         (26, -14, 13), (30, 18, 14), (-30, 60, 12), (26, 62, 12), (-38, -62, 12), (14, -42, 5), (-10, 22, 6)]

# ---- colours ----

SHADES = ["#86b84a", "#9cc653", "#b4d062"]  # shade to sun
PAINTS = {
    "path": "#e3c48c", "sand": "#f0dcae", "mud": "#a89a62", "rock": "#c4ad8e", "cliff": "#a18a78", "cobbles": "#cdb795", "flags": "#bdb3a4",
    "dust": "#dcc08a", "woods": "#6c9f49", "verge": "#7fae48", "bed": "#7fa58a", "deep": "#4d8288", "dunes": "#eec07c",
}
WATER = ["#9fe6d8", "#3f9fc0"]  # shallow, deep
# Another green: x, z, radius, colour.
TINTS = [
    (-64, -8, 26, "#5f9a4c"), (-38, 30, 20, "#94a24a"), (-8, 53, 17, "#5d9160"), (34, 40, 18, "#c2cc62"),
    (0, 86, 24, "#a9b95c"), (0, 118, 20, "#dfc28e"), (58, 12, 15, "#a3b75a"),
]


def cover(land, i, j, color):
    """The ground's colour below ways, rocks and shores."""
    return color


# ---- what stands there: kind, x, z, turn, size; without a turn it looks to the south, where the player comes from ----

KINDS = {}  # that stand on this map alone
LANDMARKS = [
    # the village
    ("bonfire", 0.9, -81.4), ("bench", -1.5, -80, -60), ("bench", 1.2, -78.6, 8), ("hall", -3.8, -71.6, -14), ("cottage", 12.4, -73.2, 18),
    ("hut", 13.8, -83.6, 46), ("cottage", -7.6, -83.8, -46), ("well", 8.6, -82.6), ("stall_fruit", 9.6, -78.2, 32),
    ("stall_potions", 10.4, -87.6, 60),
    ("lantern", 1.9, -74.6), ("lantern", 7.1, -74.2, 180), ("lantern", 1.7, -88.4), ("lantern", 7.4, -88.6, 180),
    ("crates", 0.4, -75.4, 15), ("barrels", -6.9, -75.6, -20), ("barrels", 14.8, -77), ("crates", -0.8, -88, 40),
    ("signpost", 1.7, -59.6),
    ("blossom", 1.6, -66, 30, 1.1), ("blossom", 16.6, -69.4, 140, 1.2), ("blossom", 18, -77, 10), ("blossom", -9.4, -78.6, 200, 1.1),
    ("mill", 27, -76, 12), ("hay", 21.4, -73.4), ("hay", 23.2, -71.6, 40, 0.8), ("cart", 20.8, -80.6, 24),
    *[("wheat", 14 + 1.5 * i, -66 + 1.5 * j, 7 * i) for i in range(6) for j in range(3)],
    *[("pumpkins", -13 + 2 * i, -76 + 2.2 * j, 50 * i + 20 * j) for i in range(2) for j in range(2)],
    *[("cabbages", -18.6 + 2 * i, -76 + 1.7 * j, 10 * j) for i in range(3) for j in range(3)],
    *[("fence", -18.6 + 2.4 * i, -78, 0) for i in range(4)], *[("fence", -18.6 + 2.4 * i, -71.4, 0) for i in range(4)],
    ("fence", -19.9, -76.7, 90), ("fence", -19.9, -74.4, 90), ("fence", -19.9, -72.6, 90),
    # the beach
    ("jetty", 4.2, -100.6, 0, 1, 0.5), ("moored_boat", 6.6, -101.6, 12, 1, -0.12), ("boat", -2.4, -96, 130), ("crates", 0.6, -94.6, 20),
    ("barrels", 8.8, -94.8, 30),
    ("wreck", 68, -96, -30), ("crates", 63, -93, 70),
    # the river
    ("bridge", 5, -31), ("bridge", 32.8, -42.3, 48), ("lantern", 2.9, -36.4), ("lantern", 7.1, -25.4, 180), ("signpost", 1.9, -48.5, 20),
    ("jetty", -33, -32.4, 180, 1, 2.75), ("moored_boat", -30.4, -30, 60, 1, 2.05),
    # small finds by the way
    ("picnic", -3.2, -45, 20), ("blossom", -4.8, -43, 70, 1.2), ("tent", 16.6, 31.5, 25), ("bonfire", 15.4, 28.2, 0, 0.55),
    ("log", 17.8, 27, 60, 0.7),
    ("arch", 6.8, 15.4, 34), ("column", 0.8, 9.6, 20), ("broken_column", 9.4, 9.2, 200), ("lantern", 9.4, 40), ("crates", 8.8, 44.6, 30),
    ("cart", 10.6, 58, 200),
    *[("mushrooms", 2 + 2 * math.sin(k * 0.785), 24 + 2 * math.cos(k * 0.785), 40 * k) for k in range(8)], ("bluebells", 2, 24),
    ("stump", 2.6, 34.6),
    ("lantern", -2.2, 66), ("lantern", 2.4, 66, 180), ("statue", -5.6, 70.6, 0, 0.8), ("broken_column", 7, 74.5, 40),
    ("spray", -17.9, 18, -20, 1, 3.4), ("crag", -21.4, 17.6, 30, 0.8), ("crag", -14.4, 18.4, 200, 0.7),
    ("portal_meadow", 10.6, -61),
    # what flies over it
    ("birds_gulls", 4, -92), ("birds_gulls", -34, -34), ("birds_songbirds", 2, -52), ("birds_songbirds", 6, 20),
    ("birds_songbirds", 40, 36),
    # the crossing
    ("old_oak", -5.2, -0.5), ("bench", 9.2, -18.4, 30), ("signpost", 10.6, 16.8, -30),
    # where the king of the slimes sits
    ("statue", 58, 22.6), ("column", 51.5, 20, 10), ("column", 64.5, 20, 40), ("broken_column", 47.8, 13, 80), ("column", 68.2, 13, 15),
    ("broken_column", 66.6, 4.4, 130),
    ("ruin_wall", 70, 18, 70), ("ruin_wall", 46.5, 18.5, -60), ("arch", 62.8, -4.6, 8), ("broken_column", 50.4, 3.4, 200),
    # the woods in the west
    ("arch", -78.4, 1.2, -50), ("statue", -83, 15), ("lantern", -79.6, 12.4), ("lantern", -86.4, 12.4, 180), ("log", -54, -12, 30),
    ("stump", -69, -14),
    *[("giant_mushroom", x, z, turn, size) for x, z, turn, size in
      [(-71, -2, 0, 1.2), (-67, 4, 80, 0.9), (-55, 3, 30, 1), (-72, -10, 200, 0.8), (46, -18, 60, 0.9), (59, -22, 10, 1.1),
      (42, -24, 120, 0.8)]],
    # pasture
    ("hay", 42, 43, 30), ("hay", 27, 45.5, 0, 1.1), ("cart", 40.5, 47, -20),
    *[("poplar", 24 + 4 * i, 50 + 0.6 * i, 40 * i) for i in range(6)],
    *[("wall", 25 + 2.45 * i, 47.6 + 0.2 * i, -4) for i in range(8)],
    # the grove of old mushrooms
    *[("giant_mushroom", x, z, turn, size) for x, z, turn, size in
      [(-16.5, 55, 0, 1.5), (-12, 61, 80, 1.2), (-3, 61.5, 30, 1), (-18, 49, 200, 0.9), (-7, 63.5, 120, 1.6)]],
    # the arena and the gate
    *[("paving", 8 * math.sin(k * 0.262), 84 + 8 * math.cos(k * 0.262), 15 * k) for k in range(24)],
    *[("paving", 2.2 * math.sin(k * 1.257), 84 + 2.2 * math.cos(k * 1.257), 72 * k) for k in range(5)],
    *[("standing_stone", x, z, turn, size) for x, z, turn, size in
      [(-12.5, 82, 0, 1.2), (-11, 89, 60, 1), (-6.5, 94.5, 130, 1.25), (6.5, 94.5, 200, 1.25), (11, 89, 10, 1), (12.5, 82, 80, 1.2)]],
    ("banner", -3.6, 73.5), ("banner", 3.6, 73.5), ("banner", -3.4, 97.5), ("banner", 3.4, 97.5), ("gate_to_dunes", 0, 103.5, 0, 0.85),
    ("biome_meadow", 0, 112),
    ("lantern", -4.6, 99.6), ("lantern", 4.6, 99.6, 180), ("broken_column", -10, 76.5, 30), ("broken_column", 10, 76, 160),
]

# ---- what grows by itself ----

BARE = []  # nothing does there: x, z, radius
CLOSED = [(-27, -17.5, 2)]  # nobody walks there, where the border meets a steep slope: x, z, radius
# Nor a rock there: whoever slid down behind it would not get out again.
PITS = [(69.9, -8.2), (72.5, -6.2), (75.6, -5.7), (78.5, -4.8), (33.7, -2.9), (32, -2.6), (25.6, 4.7), (-92.5, 11.8), (-54.2, 11.8),
        (-85.6, 62.3), (-75.6, 63), (-73.1, 63.6), (-62.8, 66.4), (-8.5, 67.4), (37, 69),
        (32.3, 70.1), (-33.4, 11.1), (-37.8, 12.3), (-78.8, 62), (7.1, 66.7), (4.4, 66.2), (72.6, 62.4),
        (67.5, 64), (70, 63.6), (43.8, -3.9), (14.5, 4.6), (13.8, 5.4), (-53.3, 65.9), (-87.3, -63.9), (21.6, 94.9), (71.3, 82.9)]
PLANTS = [
    {"at": [(4, -81, 7.5), (58, 12, 9), (-83, 10, 4.5)], "gap": 1.9, "kinds": {"paving": 1}, "part": 0.8},
    {"where": "beyond", "gap": 4, "kinds": {"oak": 3, "pine": 5, "birch": 1, "crag": 1}, "size": 1.15, "deep": 13},
    {"where": "ledge", "gap": 2.7, "kinds": {"crag": 5, "boulder": 2, "bush": 1}, "part": 0.85, "size": 0.8},
    {"at": [(-66, -10, 30), (-10, 58, 20)], "gap": 3.9, "kinds": {"oak": 3, "pine": 4}, "size": 1.1},
    {"at": [(55, -33, 27)], "gap": 3.9, "kinds": {"birch": 5, "oak": 1}, "size": 1.1},
    {"where": "wayside", "gap": 3.2, "kinds": {"oak": 4, "birch": 3, "pine": 2, "blossom": 1, "bush": 2, "boulder": 1}, "part": 0.75},
    {"where": "woods", "gap": 4.5, "kinds": {"oak": 5, "pine": 2, "birch": 2}},
    {"gap": 9, "kinds": {"oak": 2, "birch": 1, "blossom": 2}, "part": 0.4},
    {"gap": 4, "kinds": {"bush": 5, "berries": 2, "boulder": 2, "stump": 1, "log": 1}, "clumps": 9, "part": 0.6},
    {"where": "wayside", "gap": 2.1, "kinds": {"daisies": 7, "buttercups": 7, "poppies": 6, "stones": 1, "stump": 1},
     "part": 0.7},
    {"where": "woods", "gap": 2.6, "kinds": {"fern": 5, "mushrooms": 1, "bush": 1}, "part": 0.4},
    {"at": [(-62, -6, 18), (50, -28, 16), (-8, 52, 14)], "gap": 2.6, "kinds": {"mushrooms": 1}, "size": 1.2, "part": 0.5},
    {"where": "shallow", "gap": 2, "kinds": {"reeds": 1}, "part": 0.5},
    {"where": "water", "gap": 3.4, "kinds": {"lilies": 1}, "part": 0.35},
    {"where": "beach", "gap": 4.5, "kinds": {"stones": 3, "tufts": 2}, "part": 0.6},
    {"gap": 1.25, "kinds": {"daisies": 1}, "drifts": 9}, {"gap": 1.25, "kinds": {"buttercups": 1}, "drifts": 8},
    {"gap": 1.25, "kinds": {"poppies": 1}, "drifts": 8}, {"gap": 1.25, "kinds": {"bluebells": 1}, "drifts": 8},
    {"gap": 3.4, "kinds": {"tufts": 9, "stones": 1}, "part": 0.45},
]
WAYSIDE = ["tufts", "daisies", "tufts", "poppies", "stones", "tufts", "buttercups", "tufts"]  # along the ways
