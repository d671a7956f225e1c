"""What relics look like, those that still lie in the earth, and the earth itself. A relic fills a cube of side 1."""

import math

from armory import halo
from modelling import BONE, DARK, LEATHER, ROPE, WOOD, Look, Model, corners, gem, mix, photo

CLAY, COPPER, STONE = "figure #c9794a", "metal #d98648", "figure #9a96a4"
SILVER, GOLD, EMBER = "metal #dfe9f4", "metal #f6bd42", "glow #ff8a3a"


def flame(model, foot, size):
    x, y, z = foot
    for color, part in (("glow #ff6a2a", 1), ("glow #ffb43a", 0.7), ("glow #fff0a0", 0.42)):
        model.add("egg 0.8", color, (x, y + size * part * 0.5, z + size * 0.3 * (1 - part)),
                  (size * 0.55 * part, size * part, size * 0.4 * part))


# ---- the hearth ----

def clay_lamp(model):
    model.add("egg 0.2", CLAY, (0, -0.16, 0), (0.74, 0.38, 0.6))
    model.add("cylinder 14 0.8", "figure #a85f38", (0, -0.35, 0), (0.4, 0.08, 0.36))
    model.add("hoop 0.16", "figure #a85f38", (0, 0.02, 0), (0.34, 0.3, 0.3))
    model.add("cylinder 10 0.7", CLAY, (-0.42, -0.06, 0), (0.22, 0.34, 0.22), (0, 0, 62))
    model.add("hoop 0.16", CLAY, (0.42, -0.08, 0), (0.34, 0.5, 0.34), (90, 0, 0))
    for x in (-0.18, 0, 0.18):
        model.add("sphere 8", "figure #f0c9a0", (x, -0.16 - abs(x) * 0.1, 0.29 - abs(x) * 0.2), (0.09, 0.09, 0.05))
    flame(model, (-0.56, 0.02, 0), 0.42)


def copper_kettle(model):
    model.add("sphere 16", COPPER, (0, -0.12, 0), (0.78, 0.64, 0.74))
    model.add("cylinder 16 0.9", "metal #a85c30", (0, -0.42, 0), (0.56, 0.08, 0.54))
    model.add("hoop 0.08", "metal #f0b070", (0, 0.1, 0), (0.56, 0.7, 0.54))
    model.add("sphere 12", COPPER, (0, 0.14, 0), (0.46, 0.2, 0.44))
    model.add("sphere 8", DARK, (0, 0.28, 0), (0.12, 0.12, 0.12))
    model.add("cylinder 10 0.5", COPPER, (-0.46, 0.02, 0), (0.2, 0.42, 0.2), (0, 0, 48))
    model.add("horn 180 0.08 1", DARK, (0, 0.3, 0), (0.72, 0.4, 0.07))
    for x in (-0.34, 0.34):
        model.add("sphere 8", "metal #f0b070", (x, 0.1, 0), (0.1, 0.1, 0.1))


def eternal_ember(model):
    model.add("cylinder 14 1.7", GOLD, (0, -0.2, 0), (0.52, 0.26, 0.52))
    model.add("hoop 0.09", "metal #ffe08a", (0, -0.06, 0), (0.92, 0.8, 0.92))
    model.add("cylinder 10 0.6", GOLD, (0, -0.38, 0), (0.3, 0.16, 0.3))
    model.add("cylinder 12 0.7", "metal #b87a2a", (0, -0.48, 0), (0.54, 0.08, 0.54))
    model.add("rock 4", "figure #4a2a2a", (0, 0.0, 0), (0.62, 0.28, 0.56))
    for x, y, size in ((-0.17, 0.02, 0.16), (0.16, 0.05, 0.18), (0.0, 0.08, 0.14)):
        model.add("sphere 8", EMBER, (x, y, 0.18), (size, size * 0.8, size))
    flame(model, (0, 0.04, 0), 0.7)
    flame(model, (0.22, 0.02, 0.02), 0.42)
    flame(model, (-0.22, 0.02, 0.02), 0.46)
    for x in (-0.3, 0, 0.3):
        gem(model, Look(3, "#b87a2a", "#f6bd42"), (x, -0.16, 0.36 - abs(x) * 0.5), 0.1)


# ---- the wayfarer ----

def worn_boots(model):
    for x, z, turn in ((0.22, 0.06, -14), (-0.24, -0.08, 12)):
        model.add("cylinder 12 1.12", "figure #9c6a42", (x, 0.06, z - 0.08), (0.32, 0.62, 0.34), (0, turn, 0))
        model.add("hoop 0.18", "figure #d8b48a", (x, 0.36, z - 0.08), (0.4, 0.5, 0.42))
        model.add("sphere 12", "figure #8a5a36", (x, -0.24, z + 0.14), (0.33, 0.28, 0.5), (0, turn, 0))
        model.add("roundBox 0.3", "figure #4a3226", (x, -0.37, z + 0.06), (0.36, 0.1, 0.62), (0, turn, 0))
        for y in (-0.06, 0.08, 0.22):
            model.add("capsule 4", ROPE, (x, y, z + 0.12), (0.05, 0.22, 0.05), (0, 0, 70 if y else 110))
        model.add("roundBox 0.2", "figure #c2a268", (x + 0.09, -0.22, z + 0.33), (0.12, 0.1, 0.06), (-30, turn, 12))


def water_skin(model):
    model.add("egg 0.5", LEATHER, (0, -0.14, 0), (0.7, 0.72, 0.46))
    model.add("egg 0.5", "figure #8a5840", (0.02, -0.16, 0.06), (0.56, 0.56, 0.4))
    model.add("cylinder 10 1.2", "figure #4a2c22", (0.04, 0.26, 0), (0.2, 0.16, 0.2), (0, 0, -8))
    model.add("hoop 0.2", SILVER, (0.05, 0.32, 0), (0.28, 0.4, 0.28), (0, 0, -8))
    model.add("cylinder 10 0.9", "figure #d8b080", (0.06, 0.41, 0), (0.16, 0.14, 0.16), (0, 0, -8))
    model.add("horn 200 0.07 1", ROPE, (-0.04, 0.2, -0.08), (0.86, 0.66, 0.06), (0, 0, 6))
    model.add("egg 0.8", "glow #6fd0ff", (0.0, -0.1, 0.27), (0.2, 0.3, 0.06))
    for angle in range(0, 360, 30):
        x, y = math.sin(math.radians(angle)), math.cos(math.radians(angle))
        model.add("sphere 6", ROPE, (0.02 + x * 0.25, -0.16 + y * 0.26, 0.2), (0.05, 0.05, 0.05))


def star_compass(model):
    model.add("cylinder 24 1", GOLD, (0, -0.06, 0), (0.92, 0.16, 0.92), (90, 0, 0))
    model.add("cylinder 24 1", "figure #27366e", (0, -0.06, 0.06), (0.74, 0.1, 0.74), (90, 0, 0))
    model.add("hoop 0.07", "metal #ffe08a", (0, -0.06, 0.1), (0.88, 0.8, 0.88), (90, 0, 0))
    model.add("star 8 0.6", "metal #c9d8ff", (0, -0.06, 0.13), (0.62, 0.62, 0.04))
    model.add("star 4 0.76", "glow #fff0a0", (0, -0.06, 0.16), (0.72, 0.72, 0.06), (0, 0, 18))
    model.add("sphere 8", "metal #c47dff", (0, -0.06, 0.19), (0.13, 0.13, 0.09))
    model.add("sphere 8", GOLD, (0, 0.44, 0), (0.14, 0.14, 0.12))
    model.add("hoop 0.2", GOLD, (0, 0.55, 0), (0.2, 0.4, 0.2), (90, 0, 0))
    for angle in range(0, 360, 90):
        x, y = math.sin(math.radians(angle)), math.cos(math.radians(angle))
        model.add("sphere 6", "glow #8fd0ff", (x * 0.31, y * 0.31 - 0.06, 0.13), (0.06, 0.06, 0.05))


# ---- the swordmaster ----

def whetstone(model):
    model.add("roundBox 0.16", "figure #8b93a4", (0, -0.1, 0), (0.96, 0.3, 0.42), (0, 0, 14))
    model.add("roundBox 0.2", "figure #b4bccb", (-0.02, 0.0, 0.02), (0.8, 0.16, 0.34), (0, 0, 14))
    model.add("roundBox 0.2", LEATHER, (0.24, -0.04, 0), (0.2, 0.36, 0.48), (0, 0, 14))
    model.add("sphere 8", SILVER, (0.24, -0.04, 0.26), (0.1, 0.1, 0.06))
    for x, y, size in ((-0.36, 0.22, 0.3), (-0.14, 0.36, 0.2), (-0.5, 0.36, 0.14)):
        model.add("star 4 0.7", "glow #ffe08a", (x, y, 0.1), (size, size, 0.05), (0, 0, 12))


def duelling_glove(model):
    glove, seam = "figure #b8324a", "figure #7c1e36"
    model.add("roundBox 0.34", glove, (0, 0.0, 0), (0.5, 0.46, 0.26))
    for i, (x, long) in enumerate(((-0.19, 0.3), (-0.065, 0.38), (0.065, 0.36), (0.19, 0.28))):
        model.add("capsule 2.6", glove, (x * 1.08, 0.2 + long * 0.42, 0), (0.135, long, 0.15), (0, 0, -x * 30))
        model.add("sphere 6", SILVER, (x, 0.18, 0.13), (0.09, 0.09, 0.06))
    model.add("capsule 2", glove, (-0.34, 0.06, 0.02), (0.15, 0.34, 0.16), (0, 0, 42))
    model.add("cylinder 14 0.72", glove, (0, -0.34, 0), (0.7, 0.34, 0.44))
    model.add("hoop 0.09", GOLD, (0, -0.5, 0), (0.76, 0.9, 0.5))
    model.add("hoop 0.1", seam, (0, -0.19, 0), (0.52, 0.9, 0.34))
    gem(model, Look(2, "#7c1e36", "#b8324a"), (0, 0.0, 0.14), 0.17)


def crown_of_blades(model):
    model.add("hoop 0.16", GOLD, (0, -0.3, 0), (0.92, 0.9, 0.92))
    model.add("cylinder 20 1.06", "metal #e09a2a", (0, -0.2, 0), (0.8, 0.14, 0.8))
    model.add("cylinder 20 1", "solid #3a1a1c", (0, -0.12, 0), (0.72, 0.05, 0.72))
    model.around("blade 0.3", "metal #dfeaf6", 9, 0.41, 0.12, (0.17, 0.6, 0.07), 360, 10)
    model.around("sphere 8", GOLD, 9, 0.42, -0.13, (0.14, 0.1, 0.1))
    model.around("sphere 6", "glow #ff6a3a", 9, 0.46, -0.28, (0.1, 0.12, 0.08))
    model.add("blade 0.3", "metal #ffe9a0", (0, 0.2, 0.42), (0.24, 0.76, 0.1), (8, 0, 0))
    gem(model, Look(4, "#e09a2a", "#f6bd42"), (0, -0.14, 0.46), 0.19)


# ---- the hunter ----

def bone_whistle(model):
    turn = (0, 0, 58)
    model.add("cylinder 12 0.86", BONE, (0, 0, 0), (0.24, 0.9, 0.24), turn)
    for side in (-1, 1):
        x, y = 0.41 * side * math.sin(math.radians(-58)), 0.41 * side * math.cos(math.radians(58))
        for across in (-0.09, 0.09):
            model.add("sphere 10", BONE, (x + across * 0.53, y + across * 0.85, 0), (0.24, 0.24, 0.24))
    for along in (-0.14, 0.02, 0.18):
        model.add("sphere 8", "solid #4a2e26", (-along * 0.85, along * 0.53, 0.11), (0.09, 0.09, 0.06))
    model.add("hoop 0.16", "figure #c8483a", (0.23, -0.14, 0), (0.3, 0.5, 0.3), turn)
    model.add("horn 170 0.06 1", "figure #c8483a", (0.12, -0.34, 0), (0.46, 0.36, 0.05), (0, 0, 190))
    model.add("sphere 8", "metal #58b6ff", (-0.1, -0.4, 0.02), (0.12, 0.12, 0.12))


def hawk_feather(model):
    """Its vane of many barbs, darker in bands."""
    lean = 24

    def at(along, across=0.0):
        a = math.radians(lean)
        return (-along * math.sin(a) + across * math.cos(a), along * math.cos(a) + across * math.sin(a), 0)

    for i in range(9):
        along = -0.22 + 0.085 * i
        color = "figure #5a3a2c" if i in (2, 5) else f"figure {mix('#c98a54', '#fff0d8', i / 8)}"
        wide = 0.28 + 0.12 * math.sin(math.pi * (i + 1) / 10)
        for side in (-1, 1):
            x, y, _ = at(along, side * wide * 0.42)
            model.add("egg 0.5", color, (x, y, 0.01 * side), (0.15, wide * 1.2, 0.07), (0, 0, lean - side * 42))
    x, y, _ = at(0.52)
    model.add("egg 0.7", "figure #fff4e0", (x, y, 0), (0.17, 0.3, 0.07), (0, 0, lean))
    x, y, _ = at(0.02)
    model.add("cylinder 8 0.4", BONE, (x, y, 0.04), (0.055, 1.1, 0.055), (0, 0, lean))
    x, y, _ = at(-0.36)
    model.add("hoop 0.3", "metal #3fa8ff", (x, y, 0.03), (0.16, 0.5, 0.16), (0, 0, lean))
    model.add("sphere 8", "metal #ffd84e", (x + 0.02, y - 0.12, 0.05), (0.1, 0.1, 0.1))


def golden_quiver(model):
    lean = (0, 0, -16)
    for x, tip in ((-0.1, "#ff6a5a"), (0.05, "#ffffff"), (0.2, "#6fd0ff")):
        model.add("cylinder 6 1", WOOD, (x + 0.08, 0.32, 0), (0.05, 0.5, 0.05), lean)
        for turn in (0, 90):
            model.add("egg 0.4", f"figure {tip}", (x + 0.13, 0.5, 0), (0.17, 0.26, 0.05), (0, turn, -16))
    model.add("cylinder 16 1.2", GOLD, (-0.05, -0.14, 0), (0.42, 0.76, 0.42), lean)
    model.add("hoop 0.14", "metal #ffe691", (0.05, 0.22, 0), (0.6, 0.8, 0.6), lean)
    model.add("hoop 0.12", "metal #c87a1e", (-0.05, -0.12, 0), (0.54, 0.8, 0.54), lean)
    model.add("sphere 12", "metal #e09a2a", (-0.16, -0.5, 0), (0.42, 0.22, 0.42), lean)
    model.add("star 8 0.5", "glow #ffb03a", (0.0, 0.04, 0.25), (0.24, 0.24, 0.05), (0, 0, -16))
    gem(model, Look(4, "#e09a2a", "#f6bd42"), (-0.08, -0.26, 0.2), 0.13)
    model.add("horn 160 0.08 1", "figure #b8324a", (-0.32, -0.08, -0.1), (0.4, 0.9, 0.07), (0, 0, 74))


# ---- the sage ----

def ink_stone(model):
    model.add("roundBox 0.14", "figure #3f3a58", (0, -0.28, 0), (0.94, 0.22, 0.66))
    model.add("roundBox 0.2", "figure #5c5680", (0, -0.17, 0), (0.8, 0.06, 0.54))
    model.add("cylinder 18 1", "glow #4a7dff", (-0.14, -0.13, 0.02), (0.42, 0.04, 0.36))
    model.add("cylinder 18 1", "solid #141838", (-0.14, -0.12, 0.02), (0.35, 0.04, 0.29))
    for x in (-0.36, 0.36):
        model.add("sphere 8", SILVER, (x, -0.26, 0.31), (0.12, 0.12, 0.06))
    model.add("cylinder 8 0.8", "figure #d8483a", (0.22, 0.22, 0.02), (0.08, 0.74, 0.08), (0, 0, -24))
    model.add("hoop 0.3", GOLD, (0.1, -0.04, 0.02), (0.14, 0.4, 0.14), (0, 0, -24))
    model.add("egg 0.8", "figure #1c2048", (0.06, -0.12, 0.02), (0.13, 0.22, 0.13), (0, 0, 156))
    for x, y, size in ((-0.26, 0.12, 0.2), (-0.38, 0.34, 0.14), (-0.12, 0.3, 0.12)):
        model.add("star 4 0.6", "glow #8fb8ff", (x, y, 0.04), (size, size, 0.04))


def moon_mirror(model):
    model.add("cylinder 26 1", "metal #b48cff", (0, 0.14, 0), (0.78, 0.1, 0.78), (90, 0, 0))
    model.add("cylinder 26 1", "glow #dff0ff", (0, 0.14, 0.04), (0.62, 0.06, 0.62), (90, 0, 0))
    model.add("horn 230 0.2 0.1", "glow #fff0a0", (0.02, 0.14, 0.09), (0.44, 0.42, 0.06), (0, 0, 60))
    model.add("hoop 0.08", SILVER, (0, 0.14, 0.05), (0.82, 0.9, 0.82), (90, 0, 0))
    model.add("cylinder 10 0.8", SILVER, (0, -0.42, 0), (0.13, 0.36, 0.13))
    model.add("sphere 10", GOLD, (0, -0.26, 0), (0.2, 0.14, 0.16))
    model.add("sphere 10", "metal #c47dff", (0, -0.62, 0), (0.2, 0.2, 0.18))
    for angle in (50, 110, 250, 310):
        x, y = math.sin(math.radians(angle)), math.cos(math.radians(angle))
        model.add("sphere 8", "metal #c47dff", (x * 0.39, 0.14 + y * 0.39, 0.06), (0.11, 0.11, 0.09))


def book_of_tides(model):
    model.add("roundBox 0.1", "figure #fff4dc", (0.02, 0, 0), (0.64, 0.78, 0.22))
    for z in (-0.13, 0.13):
        model.add("roundBox 0.1", "figure #2a62d8", (0, 0, z), (0.74, 0.9, 0.06))
    model.add("cylinder 10 1", "figure #1c3f9c", (0.36, 0, 0), (0.3, 0.9, 0.3))
    for x, y in ((-0.28, 0.36), (-0.28, -0.36), (0.26, 0.36), (0.26, -0.36)):
        model.add("roundBox 0.3", "metal #9ff2ea", (x, y, 0.15), (0.2, 0.2, 0.07), (0, 0, 45))
    for y, first, color in ((-0.2, -0.2, "#8ff4ff"), (-0.08, -0.13, "#ffffff"), (0.04, -0.2, "#8ff4ff")):
        for i in range(3):
            model.add("horn 180 0.2 0.5", f"glow {color}", (first + 0.15 * i, y, 0.18), (0.16, 0.09, 0.05))
    model.add("sphere 8", "glow #ff8ad0", (0.0, 0.23, 0.18), (0.17, 0.17, 0.08))
    halo(model)


# ---- the giant ----

def iron_tooth(model):
    iron = "metal #8f9cb0"
    model.add("egg 0.2", iron, (0, 0.2, 0), (0.72, 0.5, 0.56), (180, 0, 0))
    for x, z in ((0.19, 0.1), (-0.19, 0.1), (0.17, -0.13), (-0.17, -0.13)):
        model.add("sphere 10", iron, (x, 0.36, z), (0.34, 0.24, 0.3))
    for x in (0.2, -0.2):
        model.add("cone 10", "metal #6f7a90", (x, -0.28, 0), (0.32, 0.62, 0.34), (180, 0, -10 if x > 0 else 10))
    model.add("hoop 0.12", "metal #c98a4a", (0, 0.06, 0), (0.78, 0.9, 0.62))
    for x in (-0.24, 0, 0.24):
        model.add("sphere 8", "metal #ffd08a", (x, 0.06, 0.31 - abs(x) * 0.35), (0.09, 0.09, 0.07))
    model.add("star 4 0.7", "glow #ffffff", (0.22, 0.34, 0.26), (0.2, 0.2, 0.04))


def stone_fist(model):
    rock, crack = "figure #8a86a0", "glow #b46aff"
    model.add("roundBox 0.2", rock, (0, 0.08, -0.04), (0.76, 0.56, 0.5))
    for i, x in enumerate((-0.28, -0.095, 0.095, 0.28)):
        model.add("roundBox 0.28", f"figure {('#9d99b4', '#a8a4be')[i % 2]}", (x, 0.16, 0.22), (0.2, 0.3, 0.28))
        model.add("roundBox 0.28", "figure #8f8ba6", (x, -0.08, 0.24), (0.19, 0.24, 0.22))
        model.add("sphere 8", GOLD, (x, 0.3, 0.3), (0.1, 0.08, 0.1))
    model.add("roundBox 0.3", "figure #b0acc6", (-0.1, -0.08, 0.38), (0.42, 0.18, 0.16), (0, 0, -14))
    model.add("cylinder 9 1.1", rock, (0, -0.4, -0.04), (0.54, 0.34, 0.44))
    model.add("hoop 0.14", GOLD, (0, -0.3, -0.04), (0.72, 0.9, 0.58))
    for x, y, turn in ((-0.06, -0.42, 20), (0.08, -0.46, -26)):
        model.add("capsule 3", crack, (x, y, 0.18), (0.05, 0.18, 0.05), (0, 0, turn))
    gem(model, Look(3, "#8a86a0", "#8a86a0"), (0, -0.3, 0.26), 0.13)


def heart_of_the_hill(model):
    earth, glow = "figure #8a6a52", "glow #ff6a9c"
    model.pair("sphere 12", earth, (0.21, 0.14, 0), (0.52, 0.5, 0.42))
    model.add("egg 0.6", earth, (0, -0.12, 0), (0.82, 0.8, 0.44), (180, 0, 0))
    for x, y, long, turn in ((0.0, 0.06, 0.26, 10), (0.07, -0.12, 0.24, -34), (-0.08, -0.1, 0.2, 40), (0.02, -0.3, 0.2, 8),
                             (0.2, 0.1, 0.2, -60), (-0.2, 0.12, 0.2, 62)):
        model.add("capsule 4", glow, (x, y, 0.215), (0.06, long, 0.07), (0, 0, turn))
    for x, turn in ((0.26, -22), (-0.24, 20), (0.05, 0)):
        model.add("sphere 10", "figure #6cc84a", (x, 0.36 if x != 0.05 else 0.27, 0.0), (0.34, 0.16, 0.36), (0, 0, turn))
    for x, y, color in ((0.3, 0.46, "#ff9ac8"), (-0.22, 0.47, "#fff0a0"), (-0.34, 0.4, "#8ff4ff")):
        model.add("star 5 0.4", f"figure {color}", (x, y, 0.1), (0.15, 0.15, 0.06))
    halo(model)


RELICS = [clay_lamp, copper_kettle, eternal_ember, worn_boots, water_skin, star_compass, whetstone, duelling_glove, crown_of_blades,
          bone_whistle, hawk_feather, golden_quiver, ink_stone, moon_mirror, book_of_tides, iron_tooth, stone_fist, heart_of_the_hill]


def relic_photo(make):
    model = Model()
    make(model)
    return photo({"components": model.renderers()}, [point for part in model.parts for point in corners(part)])


# ---- in the earth: one thing for each shape, as many cells wide and high. It hides what exactly it is ----

def disc(model, look):
    """Two by two."""
    model.add("cylinder 28 1", look.shade(), (0, 0, -0.1), (1.8, 0.2, 1.8), (90, 0, 0))
    model.add("hoop 0.09", look.metal, (0, 0, 0), (1.84, 1.2, 1.84), (90, 0, 0))
    model.rays("cone 4", look.metal, 8, 0.6, (0, 0, 0.02), (0.26, 0.38, 0.1))
    model.add("hoop 0.14", look.metal, (0, 0, 0.04), (0.86, 1, 0.86), (90, 0, 0))
    model.add("sphere 14", look.stone if look.rarity else look.body(), (0, 0, 0.08), (0.52, 0.52, 0.24))


def sceptre(model, look):
    """One by three."""
    model.add("cylinder 12 0.86", look.body(), (0, -0.3, 0), (0.3, 2.0, 0.3))
    for y in (-1.2, -0.72, -0.24, 0.24):
        model.add("hoop 0.2", look.metal, (0, y, 0), (0.5, 0.6, 0.5))
    model.add("sphere 10", look.metal, (0, -1.33, 0), (0.5, 0.3, 0.5))
    model.add("cylinder 10 1.6", look.metal, (0, 0.56, 0), (0.34, 0.3, 0.34))
    model.add("sphere 12", look.stone if look.rarity else look.shine(), (0, 1.0, 0), (0.6, 0.66, 0.5))
    model.pair("horn 130 0.2 0.1", look.metal, (0.34, 0.94, 0), (0.34, 0.94, 0.18), (0, 0, -16))


def horn(model, look):
    """Three cells around a corner, which is the upper left one."""
    ivory = f"figure {mix('#cdb79a', '#fff6e4', min(look.rarity, 4) / 4)}"
    model.add("horn 96 0.3 0.1", ivory, (0.02, 0.06, 0), (1.72, 1.72, 0.46), (0, 0, -6))
    for x, y, size, turn in ((0.44, -0.74, 0.78, 3), (0.36, -0.32, 0.72, -8)):
        model.add("hoop 0.18", look.metal, (x, y, 0.02), (size, 0.7, size), (0, 0, turn))
    model.add("hoop 0.5", look.body(), (0.4, -0.53, 0.0), (0.72, 0.5, 0.7), (0, 0, -3))
    model.add("sphere 10", look.metal, (-0.82, 0.8, 0), (0.2, 0.2, 0.2))


def urn(model, look):
    """One by two."""
    model.add("egg 0.1", look.body(), (0, -0.12, 0), (0.78, 1.12, 0.6))
    model.add("cylinder 14 0.8", look.shade(), (0, -0.74, 0), (0.46, 0.16, 0.4))
    model.add("cylinder 14 1.3", look.body(), (0, 0.56, 0), (0.36, 0.26, 0.34))
    model.add("hoop 0.2", look.metal, (0, 0.7, 0), (0.58, 0.6, 0.5))
    model.add("hoop 0.09", look.metal, (0, 0.12, 0), (0.8, 1, 0.64))
    model.add("hoop 0.09", look.metal, (0, -0.42, 0), (0.74, 1, 0.6))
    model.pair("horn 180 0.14 1", look.metal, (0.36, 0.42, -0.02), (0.42, 0.22, 0.1), (0, 0, -90))
    gem(model, look, (0, -0.14, 0.3), 0.24) if look.rarity else model.add("star 4 0.4", look.shine(), (0, -0.14, 0.3), (0.3, 0.3, 0.06))


def ring(model, look):
    """A single cell."""
    model.add("hoop 0.2", look.metal, (0, -0.1, 0), (0.64, 0.8, 0.64), (90, 0, 0))
    model.add("cylinder 8 1.4", look.metal, (0, 0.2, 0), (0.2, 0.14, 0.2))
    model.add("sphere 6", look.stone if look.rarity else look.body(), (0, 0.3, 0.02), (0.32, 0.28, 0.26))


BURIED = [(disc, (2, 2)), (sceptre, (1, 3)), (horn, (2, 2)), (urn, (1, 2)), (ring, (1, 1))]
CLOTHS = ("#a08468", "#4f9a4a", "#3f7fd8", "#8a4fd0", "#d8602a", "#d84a8a")


def flat_photo(model, height):
    """Seen from the front; the picture is as high as so many cells."""
    far = 12
    return {"name": "Photo", "children": [
        {"name": "Thing", "rotation": [0, 180, 0], "components": model.renderers()},
        {"name": "Camera", "position": [0, 0, -far], "components": {"Camera": {
            "fieldOfView": round(math.degrees(2 * math.atan(height / 2 / far)), 3), "atmosphere": "studio", "background": "Clear",
            "shadows": False}}}]}


def buried_photo(shape, rarity):
    make, (_, height) = BURIED[shape]
    model = Model()
    make(model, Look(rarity, CLOTHS[rarity], CLOTHS[rarity]))
    return flat_photo(model, height)


# ---- the earth ----

def clod(kind):
    """A cell's worth of it, each a little different."""
    model = Model()
    model.add("roundBox 0.16", "figure #8f5f3a", (0, 0, -0.3), (0.99, 0.99, 0.6))
    model.add("roundBox 0.24", "solid #a8734a", (0.0, 0.03, -0.02), (0.84, 0.82, 0.08))
    spots = {0: ((-0.22, 0.2, 0.16), (0.24, -0.16, 0.2), (0.1, 0.26, 0.1)), 1: ((0.2, 0.22, 0.2), (-0.2, -0.22, 0.14)),
             2: ((-0.24, -0.06, 0.2), (0.06, -0.28, 0.12)), 3: ((0.26, 0.06, 0.14), (-0.16, 0.26, 0.18))}[kind]
    for x, y, size in spots:
        model.add("sphere 10", "solid #93613a", (x, y, 0.01), (size, size * 0.7, 0.04))
    if kind == 1:
        model.add("rock 3", "figure #a39c9a", (-0.18, 0.08, 0.04), (0.26, 0.2, 0.14))
        model.add("rock 7", "figure #bdb5ae", (0.2, -0.2, 0.04), (0.18, 0.15, 0.12))
    if kind == 2:
        model.add("horn 120 0.1 0.1", "figure #d9b07c", (0.14, 0.12, 0.03), (0.4, 0.36, 0.07), (0, 0, 30))
        model.add("rock 5", "figure #a39c9a", (-0.22, 0.24, 0.04), (0.16, 0.13, 0.1))
    if kind == 3:
        for x, turn in ((-0.08, 24), (0.0, 0), (0.08, -22)):
            model.add("egg 0.8", "figure #6cc84a", (x * 1.6, -0.08 + 0.04 * (x == 0), 0.05), (0.09, 0.3, 0.06), (0, 0, turn))
    return flat_photo(model, 1)


def pick():
    """What digs: its grip to the lower right, one tip down to the left."""
    model = Model()
    model.add("cylinder 10 0.86", "figure #d89a58", (-0.1, -0.1, 0), (0.15, 1.06, 0.15), (0, 0, -45))
    for along in (-0.42, -0.34, -0.26):
        model.add("hoop 0.2", "figure #7a4a34", (along, along, 0), (0.23, 0.5, 0.23), (0, 0, -45))
    for turn in (-147, 57):
        angle = math.radians(turn)
        model.add("cone 8", "metal #9fdcf6", (0.24 - 0.25 * math.sin(angle), 0.24 + 0.25 * math.cos(angle), 0), (0.22, 0.54, 0.2),
                  (0, 0, turn))
    model.add("roundBox 0.25", "metal #6fa8cc", (0.25, 0.25, 0), (0.3, 0.28, 0.28), (0, 0, -45))
    return flat_photo(model, 1.4)


def contents():
    yield "photos/things/pick", pick()
    for make in RELICS:
        yield f"photos/relics/{make.__name__}", relic_photo(make)
    for shape, (make, _) in enumerate(BURIED):
        for rarity in range(6):
            yield buried_address(shape, rarity), buried_photo(shape, rarity)
    for kind in range(4):
        yield f"photos/earth/clod_{kind + 1}", clod(kind)


def buried_address(shape, rarity):
    from equipment import RARITIES
    return f"photos/relics/buried/{BURIED[shape][0].__name__}_{RARITIES[rarity]}".lower()
