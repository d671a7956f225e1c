"""What armours look like. Each stuff has a form and a colour of its own; each rarity adds to both. A model fills a cube of side 1."""

import math

from modelling import Look, Model, corners, gem, mix, photo


def crystals(model, look, place, count):
    """They float beside it."""
    for i in range(count):
        x, y, z = place[0], place[1] + 0.28 * i, place[2]
        model.pair("cylinder 4 0", look.stone.replace("metal", "glow"), (x, y + 0.07, z), (0.1, 0.14, 0.1))
        model.pair("cylinder 4 0", look.stone.replace("metal", "glow"), (x, y - 0.05, z), (0.1, 0.1, 0.1), (180, 0, 0))


def halo(model):
    """Only the rarest have one."""
    model.add("hoop 0.07", "glow #ffe27a", (0, 0.04, -0.3), (1.1, 1.1, 1.1), (90, 0, 0))
    for i in range(8):
        angle = math.radians(45 * i)
        model.add("cone 4", "glow #ff9ac8" if i % 2 else "glow #8ff4ff", (math.sin(angle) * 0.58, 0.04 + math.cos(angle) * 0.58, -0.3),
                  (0.12, 0.17, 0.05), (0, 0, -45 * i))


# ---- padded: a warm cap and a thick jacket, with the horns of a ram ----

def padded_helmet(model, look):
    fur = f"figure {mix('#8d7358', '#fff0d6', min(look.rarity, 3) / 3)}"
    model.add("sphere 16", look.body(), (0, 0.1, 0), (0.84, 0.84, 0.84))
    for turn in (-40, 0, 40):
        model.add("hoop 0.035", look.shade(), (0, 0.1, 0), (0.88, 0.88, 0.88), (0, turn, 90))
    model.add("sphere 12", "solid #1a1420", (0, -0.2, 0.05), (0.7, 0.4, 0.66))
    model.add("roundBox 0.3", look.shade(), (0, -0.34, -0.28), (0.76, 0.48, 0.16))
    model.pair("roundBox 0.4", look.body(), (0.36, -0.28, -0.04), (0.14, 0.46, 0.46), (0, 0, 5))
    model.pair("roundBox 0.4", fur, (0.33, -0.26, 0.12), (0.14, 0.44, 0.2), (0, 0, 5))
    model.around("sphere 8", fur, 14, 0.4, -0.06, (0.24, 0.24, 0.2))
    if look.rarity == 0:
        model.add("roundBox 0.1", "figure #c2a268", (0.14, 0.26, 0.37), (0.2, 0.18, 0.04), (-28, 20, 10))
    if look.rarity >= 1:
        model.around("sphere 8", look.metal, 5, 0.4, 0.14, (0.09, 0.09, 0.09), 150)
    if look.rarity >= 2:
        gem(model, look, (0, 0.12, 0.44), 0.16)
    if look.rarity >= 3:
        size = 0.46 + 0.05 * (look.rarity - 3)
        model.pair("horn 250 0.34 0.2", look.metal if look.rarity > 3 else "figure #f2e2c0", (0.5, 0.14, 0.02), (size, size, 0.22),
                   (0, -25, -80))
    if look.rarity == 5:
        halo(model)


def padded_chest(model, look):
    for y, wide in ((-0.32, 0.78), (-0.1, 0.8), (0.12, 0.76)):
        model.add("roundBox 0.42", look.body(), (0, y, 0), (wide, 0.28, 0.54))
    for y in (-0.21, 0.01):
        for x in (-0.24, 0, 0.24):
            model.add("sphere 8", look.metal, (x, y, 0.25), (0.07, 0.07, 0.05))
    model.pair("sphere 12", look.body(), (0.42, 0.2, 0), (0.34, 0.34, 0.4))
    model.pair("sphere 12", look.body(), (0.5, 0.0, 0), (0.26, 0.3, 0.32))
    model.add("hoop 0.34", f"figure {mix('#8d7358', '#fff0d6', min(look.rarity, 3) / 3)}", (0, 0.32, 0), (0.62, 0.7, 0.56))
    if look.rarity == 0:
        model.add("roundBox 0.1", "figure #c2a268", (0.14, -0.1, 0.27), (0.2, 0.18, 0.04), (0, 0, 12))
    if look.rarity >= 1:
        model.add("hoop 0.09", "figure #5a3a2a", (0, -0.21, 0), (0.86, 1.3, 0.62))
        model.add("roundBox 0.2", look.metal, (0, -0.21, 0.3), (0.2, 0.16, 0.06))
    if look.rarity >= 2:
        gem(model, look, (0, 0.1, 0.28), 0.16)
    if look.rarity >= 3:
        model.pair("sphere 12", look.metal, (0.43, 0.23, 0), (0.4, 0.4, 0.46))
        size = 0.3 + 0.05 * (look.rarity - 3)
        model.pair("horn 80 0.3 0", look.metal if look.rarity > 3 else "figure #f2e2c0", (0.56, 0.46, 0), (size * 0.7, size, 0.14),
                   (0, 0, -8))
    if look.rarity == 5:
        halo(model)


# ---- scaled: the skin of a dragon, and in time its head ----

def scales(model, look, rows, deep=1):
    for row, (height, radius, count, span) in enumerate(rows):
        model.around("egg 0.5", look.body() if row % 2 else look.shine(), count, radius, height, (0.22, 0.28, 0.09), span, 192, deep)


def scaled_helmet(model, look):
    model.add("sphere 14", look.shade(), (0, 0.08, -0.02), (0.8, 0.84, 0.84))
    model.add("cylinder 12 0.9", look.shade(), (0, -0.32, -0.08), (0.78, 0.3, 0.66))
    scales(model, look, [(0.02, 0.41, 9, 300), (0.17, 0.385, 9, 300), (0.3, 0.31, 8, 300), (0.41, 0.19, 6, 300)])
    model.around("egg 0.5", look.body(), 9, 0.39, -0.16, (0.24, 0.32, 0.09), 360, 186)
    model.around("egg 0.5", look.shine(), 8, 0.38, -0.32, (0.25, 0.3, 0.09), 360, 186)
    model.add("roundBox 0.4", "solid #1a1420", (0, -0.26, 0.26), (0.46, 0.42, 0.36))
    model.add("roundBox 0.4", look.body(), (0, 0.06, 0.4), (0.44, 0.2, 0.3), (14, 0, 0))
    model.pair("sphere 8", look.shade(), (0.09, 0.08, 0.55), (0.06, 0.05, 0.05))
    model.pair("sphere 10", look.metal if look.rarity < 4 else look.stone, (0.2, 0.2, 0.36), (0.15, 0.17, 0.12))
    model.pair("sphere 8", "solid #1a1420", (0.215, 0.2, 0.42), (0.05, 0.12, 0.05))
    if look.rarity >= 1:
        for x in (0.08, 0.18):
            model.pair("cone 5", "figure #fff6e0", (x, -0.07, 0.5 - x * 0.4), (0.07, 0.13, 0.06), (180, 0, 0))
    for i in range(3 + look.rarity // 2):
        angle = math.radians(8 + 34 * i)
        long = 0.2 + 0.035 * look.rarity - 0.03 * i
        model.add("cone 4", look.metal if look.rarity > 1 else look.shine(),
                  (0, 0.08 + 0.48 * math.cos(angle), -0.48 * math.sin(angle)), (0.08, long, 0.2), (-math.degrees(angle), 0, 0))
    if look.rarity >= 3:
        size = 0.4 + 0.06 * (look.rarity - 3)
        model.pair("horn 80 0.2 0", look.metal if look.rarity > 3 else "figure #f2e2c0", (0.44, 0.36, -0.08),
                   (size * 0.7, size, 0.13), (0, 20, -26))
    if look.rarity >= 4:
        for i in range(3):
            model.pair("cone 4", look.metal, (0.48, -0.02 - 0.14 * i, -0.1), (0.07, 0.34 - 0.06 * i, 0.18), (-16, 0, -80 - 18 * i))
    if look.rarity == 5:
        halo(model)


def scaled_chest(model, look):
    model.add("roundBox 0.3", look.shade(), (0, -0.04, 0), (0.7, 0.84, 0.46))
    scales(model, look, [(-0.34, 0.4, 9, 240), (-0.17, 0.41, 9, 240), (0.0, 0.41, 9, 240), (0.16, 0.39, 9, 240)], 0.68)
    model.add("hoop 0.2", look.metal, (0, 0.34, 0), (0.54, 0.8, 0.48))
    for y, x, wide in ((0.0, 0.5, 0.24), (0.12, 0.47, 0.3), (0.24, 0.42, 0.34)):
        model.pair("egg 0.4", look.shine() if y == 0.12 else look.body(), (x, y, 0), (wide, 0.26, 0.42), (0, 0, 160))
    if look.rarity >= 1:
        model.add("hoop 0.08", look.metal, (0, -0.26, 0), (0.92, 1.3, 0.68))
    if look.rarity >= 2:
        gem(model, look, (0, 0.16, 0.32), 0.17)
    if look.rarity >= 3:
        for i in range(look.rarity - 1):
            model.pair("cone 4", look.metal, (0.42 + 0.09 * i, 0.42 - 0.1 * i, -0.02), (0.09, 0.32 - 0.02 * i, 0.2), (0, 0, -8 - 24 * i))
    if look.rarity == 5:
        halo(model)


# ---- ringed: mail below steel, with a plume and the wings of a swan ----

def steel_of(look):
    steel = mix("#6f7886", "#c9d9ec", min(look.rarity, 4) / 4)
    return f"metal {steel}", f"metal {mix(steel, '#1c1420', 0.4)}"


def wings(model, look, place, count, lean):
    x, y, z = place
    for i in range(count):
        model.pair("egg 0.4", look.metal if i == count - 1 else "figure #ffffff", (x + 0.035 * i, y - 0.085 * i, z),
                   (0.13, 0.5 - 0.07 * i, 0.1), (-16, 0, -lean - 15 * i))


def ringed_helmet(model, look):
    steel, mail = steel_of(look)
    model.add("cylinder 14 0.84", mail, (0, -0.3, 0), (0.9, 0.3, 0.9))
    for i in range(4):
        model.add("hoop 0.05", steel, (0, -0.42 + 0.08 * i, 0), (0.95 - 0.03 * i, 0.9, 0.95 - 0.03 * i))
    model.add("egg 0.2", steel, (0, 0.08, 0), (0.84, 0.78, 0.84))
    model.add("hoop 0.09", look.metal, (0, -0.11, 0), (0.94, 1.3, 0.94))
    model.add("hoop 0.05", look.metal, (0, 0.08, 0), (0.86, 0.9, 0.86), (0, 0, 90))
    model.add("roundBox 0.3", "solid #1a1420", (0, 0.0, 0.36), (0.56, 0.11, 0.16))
    model.add("roundBox 0.3", look.metal, (0, -0.06, 0.43), (0.11, 0.44, 0.1))
    if look.rarity >= 1:
        for i in range(3 + look.rarity):
            angle = math.radians(-24 + 25 * i)
            model.add("egg 0.2", look.body() if i % 2 else look.shine(), (0, 0.1 + 0.46 * math.cos(angle), -0.46 * math.sin(angle)),
                      (0.16, 0.26 + 0.02 * look.rarity, 0.24), (-math.degrees(angle), 0, 0))
    if look.rarity >= 2:
        model.pair("sphere 10", look.metal, (0.42, 0.04, 0.05), (0.12, 0.24, 0.24))
    if look.rarity >= 3:
        wings(model, look, (0.5, 0.26, -0.02), look.rarity, 8)
    if look.rarity >= 4:
        model.add("roundBox 0.3", look.stone, (0, 0.0, 0.39), (0.5, 0.06, 0.14))
    if look.rarity == 5:
        halo(model)


def ringed_chest(model, look):
    steel, mail = steel_of(look)
    model.add("roundBox 0.25", mail, (0, -0.08, 0), (0.74, 0.8, 0.48))
    for i in range(4):
        model.add("roundBox 0.3", steel, (0, -0.46 + 0.09 * i, 0), (0.78, 0.05, 0.52))
    model.add("egg 0.1", steel, (0, 0.12, 0.03), (0.78, 0.56, 0.56))
    model.add("roundBox 0.15", look.body(), (0, -0.24, 0.25), (0.28, 0.5, 0.1))
    model.add("roundBox 0.4", "figure #5a3a2a", (0, -0.14, 0), (0.84, 0.11, 0.6))
    model.add("roundBox 0.2", look.metal, (0, -0.14, 0.31), (0.18, 0.15, 0.06))
    model.add("hoop 0.22", look.metal, (0, 0.36, 0), (0.48, 0.7, 0.44))
    model.pair("sphere 12", mail, (0.5, 0.06, 0), (0.26, 0.32, 0.32))
    model.pair("sphere 12", steel, (0.43, 0.22, 0), (0.38, 0.32, 0.44), (0, 0, -24))
    if look.rarity >= 1:
        model.pair("sphere 12", look.metal, (0.46, 0.36, 0), (0.22, 0.18, 0.28), (0, 0, -24))
    if look.rarity >= 2:
        gem(model, look, (0, 0.14, 0.31), 0.17)
    if look.rarity >= 3:
        wings(model, look, (0.5, 0.42, -0.1), look.rarity - 1, 16)
    if look.rarity == 5:
        halo(model)


# ---- warded: a hood with something in it, and signs that glow ----

EYES = ["#fff0b0", "#fff0b0", "#8fe0ff", "#eab4ff", "#ffc04a", "#ff8ad0"]


def warded_helmet(model, look):
    model.add("egg 0.55", look.body(), (0, 0.1, -0.04), (0.88, 0.96, 0.88), (-12, 0, 0))
    model.add("sphere 16", look.shine(), (0, -0.04, 0.12), (0.76, 0.74, 0.72))
    model.add("sphere 16", "solid #1a1226", (0, -0.05, 0.2), (0.64, 0.62, 0.62))
    model.pair("sphere 8", f"glow {EYES[look.rarity]}", (0.12, -0.06, 0.48), (0.11, 0.15, 0.06))
    model.add("cylinder 14 0.8", look.body(), (0, -0.41, 0), (0.94, 0.16, 0.86))
    model.add("hoop 0.07", look.metal, (0, -0.33, 0), (0.9, 1.2, 0.84))
    if look.rarity >= 1:
        model.add("hoop 0.07", look.metal, (0, 0.2, 0.02), (0.88, 1.2, 0.88), (6, 0, 0))
        model.around("cone 4", look.metal, 5, 0.4, 0.29, (0.1, 0.14 + 0.02 * look.rarity, 0.05), 120)
    if look.rarity >= 2:
        gem(model, look, (0, 0.2, 0.46), 0.16)
    if look.rarity >= 3:
        crystals(model, look, (0.56, 0.0, 0), look.rarity - 2)
    if look.rarity == 5:
        halo(model)


def warded_chest(model, look):
    model.add("cylinder 14 0.6", look.body(), (0, -0.1, 0), (0.9, 0.76, 0.7))
    model.add("cylinder 14 0.94", look.metal if look.rarity else look.shade(), (0, -0.44, 0), (0.94, 0.08, 0.74))
    model.add("cylinder 14 1.5", look.shine(), (0, 0.34, -0.02), (0.38, 0.2, 0.34))
    model.add("cylinder 14 1.5", "solid #1a1226", (0, 0.36, -0.02), (0.33, 0.19, 0.29))
    model.add("roundBox 0.2", look.shine(), (0, -0.12, 0.26), (0.24, 0.66, 0.08), (-10.5, 0, 0))
    model.add("hoop 0.1", look.metal, (0, 0.0, 0), (0.8, 1.2, 0.64))
    for y, x, wide in ((-0.02, 0.46, 0.3), (0.16, 0.36, 0.38)):
        model.pair("egg 0.2", look.body(), (x, y, 0), (wide, 0.36, 0.4), (0, 0, 32))
    if look.rarity >= 1:
        for i, y in enumerate((-0.36, -0.2)):
            model.add("star 4 0.55", f"glow {EYES[look.rarity]}", (0, y, 0.39 - 0.03 * i), (0.17, 0.17, 0.04), (-10, 0, 0))
    if look.rarity >= 2:
        gem(model, look, (0, 0.02, 0.33), 0.17)
    if look.rarity >= 3:
        model.pair("cone 4", look.metal, (0.42, 0.4, 0), (0.14, 0.3, 0.22), (0, 0, -24))
        crystals(model, look, (0.6, -0.3, 0.1), 1)
    if look.rarity >= 4:
        model.pair("cone 4", look.metal, (0.54, 0.28, 0), (0.12, 0.3, 0.2), (0, 0, -50))
    if look.rarity == 5:
        halo(model)


FORMS = {  # by stuff: dull and rich colour, helmet, chestplate
    "Padded": ("#a58a68", "#d8433a", padded_helmet, padded_chest),
    "Scaled": ("#7f9474", "#2fb06a", scaled_helmet, scaled_chest),
    "Ringed": ("#7c90a8", "#2f7fe8", ringed_helmet, ringed_chest),
    "Warded": ("#8a7f9c", "#8a45d8", warded_helmet, warded_chest)}


def armor_photo(stuff, kind, rarity):
    dull, rich, *makers = FORMS[stuff]
    model = Model()
    makers[kind](model, Look(rarity, dull, rich))
    return photo({"components": model.renderers()}, [point for part in model.parts for point in corners(part)])
