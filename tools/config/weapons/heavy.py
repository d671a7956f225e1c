"""Axes, hammers and gauntlets."""

from modelling import BONE, DARK, LEATHER, ROPE, gem
from weapons.forging import blade
from weapons.parts import bolt, halo, moon, shaft, shards, sun

BITS = [  # an axe's edge from above to below, and where it leaves the shaft
    ([(0.36, 0.24), (0.42, 0.02), (0.36, -0.2)], [(0.04, 0.14), (0.04, 0), (0.04, -0.14)]),
    ([(0.38, 0.27), (0.5, 0.0), (0.36, -0.42)], [(0.04, 0.15), (0.04, 0), (0.04, -0.13)]),
    ([(0.32, 0.42), (0.54, 0.18), (0.54, -0.12), (0.3, -0.44)], [(0.04, 0.17), (0.04, 0.06), (0.04, -0.06), (0.04, -0.17)]),
    ([(0.3, 0.56), (0.5, 0.3), (0.56, 0.0), (0.5, -0.3), (0.3, -0.56)],
     [(0.04, 0.15), (0.04, 0.08), (0.04, 0), (0.04, -0.08), (0.04, -0.15)]),
    ([(0.4, 0.64), (0.5, 0.4), (0.46, 0.24), (0.66, 0.04), (0.5, -0.16), (0.52, -0.34), (0.36, -0.58)],
     [(0.04, 0.17), (0.04, 0.12), (0.04, 0.06), (0.04, 0), (0.04, -0.06), (0.04, -0.12), (0.04, -0.17)]),
    ([(0.34, 0.66), (0.62, 0.12), (0.62, -0.12), (0.34, -0.6)], [(0.04, 0.15), (0.04, 0.05), (0.04, -0.05), (0.04, -0.15)])]


def axe(m, look):
    r = look.rarity
    top = 0.58
    shaft(m, look, -0.36, top + (0.2 if r < 3 else 0.28), 0.11)
    shape = blade(f"axe_{r}", *BITS[r], 0.17, 3 if r == 5 else 18 if r == 4 else 10, 0.6, 0.15)
    m.add(shape, look.edge, (0, top, 0), (1, 1, 1), (0, 180, 0))
    if r:
        m.add(shape, look.core, (0, top, 0), (0.62, 0.6, 1.2), (0, 180, 0))
    if r >= 3:
        m.add(shape, look.steel, (0, top, 0), (1, 1, 1))
        m.add(shape, look.core, (0, top, 0), (0.62, 0.6, 1.2))
    elif r:
        m.add("cone 8", look.metal, (0.18, top, 0), (0.2, 0.26, 0.15), (0, 0, -90))
    m.add("roundBox 0.3", look.metal if r else DARK, (0, top, 0), (0.21, 0.38, 0.24))
    if r == 0:
        m.add("wedge", "figure #e8c894", (0, top + 0.23, 0), (0.08, 0.08, 0.08))
    if r >= 2:
        gem(m, look, (0, top, 0.12), 0.17)
    if r == 2:  # ice grows on it
        for x, y, turn in ((-0.1, 0.9, 10), (0.08, 0.92, -14), (0.22, 0.74, -60)):
            m.add("sphere 4", look.core, (x, y, 0), (0.13, 0.38, 0.13), (0, 0, turn))
    if r == 3:
        moon(m, look.metal, (0, 0.94, 0), 0.44, thick=0.14)
    if r == 4:
        for x in (-0.13, 0, 0.13):
            m.add("egg 0.6", look.core, (x, 0.95 + 0.07 * (x == 0), 0), (0.17, 0.4, 0.15), (0, 0, -90 * x))
    if r == 5:
        m.add("sphere 4", look.core, (0, 0.98, 0), (0.2, 0.5, 0.2))
        halo(m, (0, top, -0.04), 1.0)
        shards(m, look, [(-0.46, 1.16, 0.13), (0.46, 1.16, 0.13), (0.34, 0.0, 0.1), (-0.34, 0.0, 0.1)])


def hammer(m, look):
    r = look.rarity
    top = 0.6
    wide, high, deep = [(0.62, 0.4, 0.4), (0.66, 0.42, 0.42), (0.74, 0.46, 0.46), (0.72, 0.5, 0.5), (0.84, 0.56, 0.54),
                        (0.72, 0.52, 0.52)][r]
    shaft(m, look, -0.36, top + high / 2 + 0.04, 0.11)
    front = deep / 2
    if r == 0:
        m.add("cylinder 8 1", "figure #b98450", (0, top, 0), (high, wide, deep), (0, 0, 90))
        m.pair("cylinder 8 1", "figure #e3bd84", (wide / 2, top, 0), (high * 0.84, 0.02, deep * 0.84), (0, 0, 90))
        m.pair("hoop 0.1", DARK, (wide * 0.32, top, 0), (high * 1.1, high * 1.2, deep * 1.1), (0, 0, 90))
    elif r in (1, 2):
        m.add("rock 4" if r == 1 else "rock 7", "figure #a2aab2" if r == 1 else "figure #7f90ac", (0, top, 0),
              (wide * 1.15, high * 1.2, deep * 1.15))
        m.pair("hoop 0.1", ROPE if r == 1 else look.metal, (0.11, top, 0), (high * 1.24, high * 1.1, deep * 1.2), (0, 0, 90))
        if r == 2:  # it splits the ground, and itself
            for x, y, turn, size in ((0.3, 0.1, 40, 0.36), (-0.28, -0.02, -30, 0.4)):
                bolt(m, look.core, (x, top + y, front * 1.0), size, turn)
            for x, turn in ((0.3, -24), (0.16, -6), (-0.3, 24)):
                m.add("sphere 4", look.core, (x, top + 0.28, 0), (0.16, 0.36, 0.16), (0, 0, turn))
    elif r == 3:
        m.add("roundBox 0.12", look.steel, (0, top, 0), (wide * 0.8, high * 0.84, deep * 0.84))
        m.pair("cylinder 10 0.8", look.metal, (wide * 0.45, top, 0), (high * 1.1, 0.24, deep * 1.1), (0, 0, -90))
        m.pair("cylinder 8 1", look.core, (wide * 0.45 + 0.13, top, 0), (high * 0.6, 0.06, deep * 0.6), (0, 0, 90))
        bolt(m, look.core, (0, top, front * 0.9), 0.42)
        m.add("cone 8", look.metal, (0, top + 0.36, 0), (0.2, 0.26, 0.2))
    elif r == 4:
        m.add("roundBox 0.3", "figure #7a3f36", (0, top, 0), (wide, high, deep))
        m.pair("roundBox 0.3", look.metal, (wide * 0.46, top, 0), (0.2, high * 1.12, deep * 1.12))
        sun(m, look, (0, top, front), 0.56)
        for x in (-0.19, 0, 0.19):
            m.add("egg 0.6", look.core, (x, top + high * (0.74 if x == 0 else 0.64), 0), (0.19, 0.44 if x == 0 else 0.34, 0.17),
                  (0, 0, -80 * x))
    else:
        m.add("cylinder 8 1", look.steel, (0, top, 0), (high, wide * 0.8, deep), (0, 0, 90))
        m.pair("hoop 0.1", look.metal, (wide * 0.36, top, 0), (high * 1.24, high, deep * 1.24), (0, 0, 90))
        m.pair("cone 8", look.core, (wide * 0.52, top, 0), (high * 0.8, 0.26, deep * 0.8), (0, 0, -90))
        gem(m, look, (0, top, front), 0.2)
        m.add("sphere 4", look.core, (0, top + 0.36, 0), (0.18, 0.4, 0.18))
        halo(m, (0, top, -0.1), 1.06)
        shards(m, look, [(0.56, 1.08, 0.12), (-0.56, 1.08, 0.12)])


def gauntlet(m, look):
    r = look.rarity
    if r == 2:  # from a very large crab
        claw = blade("claw", [(0.02, 0), (0.26, 0.16), (0.24, 0.42), (0.03, 0.62)],
                     [(-0.12, 0.02), (-0.02, 0.2), (0.03, 0.4), (0.03, 0.62)], 0.3, 10)
        m.add("cylinder 8 1.3", look.shade(), (0, -0.16, 0), (0.26, 0.2, 0.26))
        m.add("hoop 0.2", look.metal, (0, -0.1, 0), (0.36, 0.34, 0.36))
        m.add("egg 0.35", "figure #3f9be0", (0, 0.08, 0), (0.46, 0.42, 0.38))
        m.add(claw, "figure #5fb8f4", (0.05, 0.14, 0), (1, 1, 1), (0, 0, -12))
        m.add(claw, "figure #5fb8f4", (-0.06, 0.14, 0), (0.8, 0.84, 1), (0, 180, 16))
        for x, y in ((0.07, 0.4), (0.09, 0.54)):
            m.add("cone 8", BONE, (x, y, 0), (0.07, 0.1, 0.07), (0, 0, 90))
        gem(m, look, (0, 0.06, 0.17), 0.15)
        return
    fist = (LEATHER, "metal #a7b2be", "", look.body(), look.body(), look.steel)[r]
    if r == 0:
        m.add("sphere 16", "figure #d0564a", (0, 0.08, 0.01), (0.42, 0.44, 0.42))
        m.add("sphere 10", "figure #d0564a", (-0.19, 0.03, 0.08), (0.17, 0.27, 0.18), (0, 0, 14))
        m.add("cylinder 8 1", BONE, (0, -0.15, 0), (0.31, 0.16, 0.31))
        m.add("hoop 0.1", "figure #a43d34", (0, -0.09, 0), (0.36, 0.3, 0.36))
        m.add("roundBox 0.3", ROPE, (0.08, 0.12, 0.2), (0.13, 0.12, 0.04), (0, 20, 14))
        return
    big = (0, 1, 1, 1.08, 1.16, 1.1)[r]
    m.add("roundBox 0.3", fist, (0, 0.07, 0), (0.36 * big, 0.32 * big, 0.34 * big))
    for i in range(4):
        m.add("roundBox 0.3", look.metal, ((-0.129 + 0.086 * i) * big, 0.17 * big, 0.11 * big), (0.088 * big, 0.19 * big, 0.19 * big))
    m.add("roundBox 0.3", look.metal, (-0.18 * big, 0.03, 0.13), (0.1, 0.18, 0.17), (0, 0, 24))
    m.add("cylinder 8 1.3", fist, (0, -0.16, 0), (0.26 * big, 0.2, 0.26 * big))
    m.add("hoop 0.2", look.metal, (0, -0.24, 0), (0.32 * big, 0.3, 0.32 * big))
    if r in (1, 3):
        for i in range(4):
            m.add("cone 8", look.metal if r == 1 else look.core, ((-0.129 + 0.086 * i) * big, 0.31 * big, 0.1),
                  (0.07, 0.13 if r == 1 else 0.2, 0.07))
    if r == 3:
        bolt(m, look.core, (0, 0.0, 0.2), 0.26)
    if r == 4:  # a lion's mane and face on the back of the hand
        m.rays("egg 0.6", look.metal, 11, 0.27, (0, 0.04, 0.06), (0.13, 0.24, 0.12))
        m.add("sphere 16", "metal #ffe691", (0, 0.04, 0.2), (0.34, 0.34, 0.2))
        m.add("sphere 10", "figure #fff6dc", (0, -0.03, 0.3), (0.17, 0.12, 0.1))
        m.add("sphere 10", DARK, (0, 0.02, 0.35), (0.07, 0.05, 0.04))
        m.pair("sphere 10", look.stone, (0.08, 0.09, 0.28), (0.06, 0.07, 0.05))
    if r == 5:
        for i in range(4):
            m.add("sphere 4", look.core, ((-0.129 + 0.086 * i) * big, 0.36, 0.1), (0.1, 0.32, 0.1), (0, 0, 9 - 6 * i))
        gem(m, look, (0, 0.0, 0.2), 0.17)
        halo(m, (0, 0.08, -0.12), 0.76)
