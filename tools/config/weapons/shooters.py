"""Bows and pistols, which shoot to the side and hang in the hand turned, and stars to throw."""

from modelling import BONE, DARK, LEATHER, ROPE, WOOD, gem, turned
from weapons.forging import blade, limb
from weapons.parts import halo, moon


def bow(m, look):
    """It shoots to the side, and hangs in the hand turned."""
    r = look.rarity
    tall, deep, thick = (0.5, 0.54, 0.58, 0.62, 0.66, 0.66)[r], 0.3, (0.07, 0.085, 0.09, 0.1, 0.11, 0.11)[r]
    wood = ("figure #a06c40", BONE, look.body(), look.steel, "figure #c83a2e", look.steel)[r]
    line = [(0, 0), (0.03, tall * 0.35), (-0.1, tall * 0.78), (-deep, tall), (-deep - 0.02 + 0.1 * (r > 0), tall + 0.1 * (r > 0) + 0.02)]
    shape = limb(f"bow_{r}", line, [thick * 1.1, thick * 1.2, thick * 0.9, thick * 0.6, thick * 0.25],
                 [thick, thick, thick * 0.8, thick * 0.6, thick * 0.3])
    for sign in (1, -1):
        m.add(shape, wood, (0, 0, 0), (1, 1, 1), (0 if sign > 0 else 180, 0, 0))
        m.add("cylinder 8 1", "solid #fff8e6" if r < 4 else look.core, (-deep, tall * 0.5 * sign, 0), (0.022, tall, 0.022))
        m.add("hoop 0.2", look.metal if r else ROPE, (-0.02, tall * 0.55 * sign, 0), (thick * 1.7, thick * 1.5, thick * 1.7),
              (0, 0, 16 * sign))
        if r == 2:
            m.add("egg 0.6", "figure #ffffff", (0.05, tall * 0.72 * sign, 0), (0.09, 0.28, 0.05), (0, 0, 30 if sign > 0 else 150))
        if r in (3, 4):  # wings
            for i in range(3 + (r == 4)):
                m.add("egg 0.6", ("figure #ffffff", look.metal)[i % 2] if r == 3 else (look.core, look.metal)[i % 2],
                      (0.09 - 0.05 * i, (tall * 0.5 + 0.1 * i) * sign, 0), (0.11, 0.4 - 0.05 * i, 0.07),
                      (0, 0, (-46 + 16 * i) if sign > 0 else (226 - 16 * i)))
        if r == 5:
            m.add("sphere 4", look.core, (0.1, tall * 0.52 * sign, 0), (0.12, 0.4, 0.1), (0, 0, -30 * sign))
            m.add("sphere 4", look.core, (-0.02, tall * 0.86 * sign, 0), (0.09, 0.28, 0.08), (0, 0, -10 * sign))
    m.add("cylinder 8 1", LEATHER if r < 2 else look.shade(), (0.01, 0, 0), (thick * 1.35, 0.22, thick * 1.35))
    if r >= 2:
        gem(m, look, (0.03, 0.0, thick * 0.6), 0.12)
    if r == 4:
        m.add("egg 0.6", look.metal, (0.14, 0, 0), (0.1, 0.22, 0.1), (0, 0, -90))
    # an arrow waits on it
    m.add("cylinder 8 1", WOOD if r < 4 else look.metal, (0.0, 0, 0.0), (0.03, 0.66, 0.03), (0, 0, -90))
    m.add("sphere 4", look.steel if r else DARK, (0.38, 0, 0), (0.08, 0.17, 0.08), (0, 0, -90))
    if r == 5:
        halo(m, (-0.05, 0, -0.08), 0.7)
    m.mirror()
    m.halo.mirror()


def gun(m, look):
    """It shoots to the side, and hangs in the hand turned."""
    r = look.rarity
    m.add("roundBox 0.3", LEATHER if r < 2 else look.shade(), (-0.03, -0.04, 0), (0.14, 0.3, 0.12), (0, 0, -16))
    if r == 0:  # it says "plop"
        m.add("cylinder 8 1", "figure #c98e52", (0.16, 0.15, 0), (0.15, 0.4, 0.15), (0, 0, -90))
        m.add("cylinder 8 1.3", "figure #a06c40", (0.38, 0.15, 0), (0.17, 0.08, 0.17), (0, 0, -90))
        m.add("cylinder 10 0.8", "figure #ecd2a0", (0.46, 0.15, 0), (0.13, 0.12, 0.13), (0, 0, -90))
        m.add("hoop 0.2", "figure #c8463c", (0.1, 0.15, 0), (0.19, 0.2, 0.19), (0, 0, 90))
        m.add("hoop 0.2", DARK, (0.07, 0.0, 0), (0.14, 0.14, 0.14), (90, 0, 0))
    else:
        m.add("hoop 0.2", look.metal, (0.09, -0.01, 0), (0.16, 0.16, 0.16), (90, 0, 0))
        m.add("sphere 10", look.metal, (-0.07, -0.19, 0), (0.15, 0.11, 0.14))
    if r == 1:
        m.add("roundBox 0.3", WOOD, (0.1, 0.12, 0), (0.4, 0.12, 0.12))
        m.add("cylinder 8 1.3", look.steel, (0.26, 0.17, 0), (0.12, 0.46, 0.12), (0, 0, -90))
        m.add("horn 100 0.3 0.2", look.metal, (-0.06, 0.24, 0), (0.13, 0.13, 0.07), (0, 0, 60))
    elif r == 2:  # full of bubbles
        m.add("sphere 16", "metal #8fd4ff", (0.08, 0.17, 0), (0.34, 0.28, 0.28))
        m.add("cylinder 8 1.3", look.metal, (0.32, 0.17, 0), (0.14, 0.26, 0.14), (0, 0, -90))
        for x, y, size in ((0.04, 0.2, 0.12), (0.13, 0.12, 0.09), (0.54, 0.2, 0.13), (0.66, 0.28, 0.08), (0.68, 0.12, 0.06)):
            m.add("sphere 10", look.core, (x, y, 0.1 if x < 0.3 else 0), (size, size, size))
        m.add("cone 8", look.metal, (-0.04, 0.33, 0), (0.1, 0.16, 0.08), (0, 0, 30))
    elif r == 3:
        m.add("roundBox 0.3", "figure #5a4ab8", (0.1, 0.15, 0), (0.44, 0.2, 0.18))
        m.add("cylinder 10 0.8", look.steel, (0.4, 0.17, 0), (0.17, 0.3, 0.17), (0, 0, -90))
        for x in (0.32, 0.42, 0.52):
            m.add("hoop 0.2", look.core, (x, 0.17, 0), (0.23, 0.2, 0.23), (0, 0, 90))
        moon(m, look.metal, (0.0, 0.27, 0), 0.34, 20, 0.12)
    elif r == 4:  # the barrel is a dragon's mouth
        m.add("roundBox 0.3", look.body(), (0.08, 0.15, 0), (0.42, 0.22, 0.2))
        m.add("egg 0.35", look.metal, (0.34, 0.22, 0), (0.2, 0.42, 0.24), (0, 0, -82))
        m.add("egg 0.35", look.metal, (0.34, 0.07, 0), (0.1, 0.34, 0.2), (0, 0, -100))
        m.add("sphere 10", look.core, (0.44, 0.14, 0), (0.2, 0.13, 0.14))
        for z in (0.08, -0.08):
            m.add("cone 8", BONE, (0.48, 0.15, z), (0.04, 0.09, 0.04), (180, 0, 0))
            m.add("sphere 10", look.stone, (0.28, 0.29, z * 1.2), (0.07, 0.07, 0.05))
            m.add("horn 70 0.3 0", look.metal, (0.08, 0.37, z), (0.22, 0.26, 0.09), (0, 0, 30))
        m.add("egg 0.6", look.core, (0.66, 0.14, 0), (0.14, 0.28, 0.13), (0, 0, -90))
    elif r == 5:
        m.add("roundBox 0.3", look.steel, (0.08, 0.15, 0), (0.42, 0.2, 0.18))
        m.add("sphere 4", look.core, (0.42, 0.17, 0), (0.2, 0.62, 0.2), (0, 0, -90))
        m.add("hoop 0.2", look.metal, (0.28, 0.17, 0), (0.36, 0.3, 0.36), (0, 0, 90))
        m.add("hoop 0.2", look.metal, (0.42, 0.17, 0), (0.3, 0.3, 0.3), (0, 0, 90))
        m.add("sphere 4", look.metal, (-0.06, 0.34, 0), (0.12, 0.36, 0.1), (0, 0, 40))
        gem(m, look, (0.04, 0.15, 0.09), 0.14)
        halo(m, (0.2, 0.14, -0.12), 0.72)
    m.mirror()
    m.halo.mirror()


def shuriken(m, look):
    r = look.rarity
    if r in (3, 4):  # a wheel of bent blades
        count = 4 if r == 3 else 6
        shape = blade("wheel", [(-0.1, 0.06), (-0.2, 0.24), (-0.06, 0.42), (0.2, 0.46)],
                      [(0.1, 0.06), (0.02, 0.22), (0.06, 0.34), (0.2, 0.46)], 0.1, 10)
        for i in range(count):
            m.add(shape, look.steel if i % 2 or r == 3 else look.metal, (0, 0, 0), (1, 1, 1), (0, 0, 360 / count * i))
            m.add(shape, look.core, (0, 0, 0), (0.86, 0.8, 1.3), (0, 0, 360 / count * i - 2))
    else:
        m.add(f"star {(4, 4, 6, 0, 0, 4)[r]} {(0.42, 0.6, 0.62, 0, 0, 0.6)[r]}", look.steel if r else "metal #b59a7c", (0, 0, 0),
              (0.84, 0.84, 0.15))
        if r == 2:
            m.rays("sphere 4", look.core, 6, 0.28, (0, 0, 0), (0.09, 0.2, 0.12), 30)
        if r == 5:
            m.add("star 4 0.7", look.core, (0, 0, 0), (0.7, 0.7, 0.17), (0, 0, 45))
            m.rays("sphere 4", look.metal, 4, 0.36, (0, 0, 0), (0.1, 0.3, 0.09), 45)
    m.add("hoop 0.2", look.metal if r else DARK, (0, 0, 0), (0.32, 0.72, 0.32), (90, 0, 0))
    if r >= 2:
        m.add("sphere 10", look.stone, (0, 0, 0), (0.2, 0.2, 0.24))
    if r == 4:
        m.add("hoop 0.1", look.core, (0, 0, 0), (0.52, 0.5, 0.52), (90, 0, 0))
    if r == 5:
        halo(m, (0, 0, -0.03), 0.8)
