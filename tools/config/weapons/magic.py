"""Staffs, orbs, books and lyres."""

from modelling import DARK, ROPE, WOOD, corners, gem, mix
from weapons.forging import limb
from weapons.parts import bolt, halo, moon, shaft, shards, sun, wave


def staff(m, look):
    r = look.rarity
    top = 0.5
    shaft(m, look, -0.54, top)
    head = len(m.parts)
    if r == 0:  # a branch that still has leaves
        thick = [0.08, 0.09, 0.08, 0.07, 0.06, 0.04]
        m.add(limb("crook", [(0, 0), (0.04, 0.14), (0.0, 0.3), (-0.16, 0.32), (-0.2, 0.18), (-0.1, 0.13)], thick, thick),
              WOOD, (0, top - 0.03, 0), (1, 1, 1))
        for x, y, turn in ((0.1, 0.74, -50), (0.12, 0.58, -80), (-0.26, 0.78, 60)):
            m.add("egg 0.6", "figure #8fbf4e", (x, y, 0), (0.1, 0.24, 0.04), (0, 0, turn))
        m.add("sphere 10", "glow #d8f08a", (-0.11, top + 0.12, 0), (0.13, 0.13, 0.13))
    elif r == 1:  # a basket of embers
        m.add("cylinder 8 1.3", look.metal, (0, top + 0.04, 0), (0.17, 0.1, 0.17))
        m.pair("horn 120 0.2 0.3", look.metal, (0.11, top + 0.18, 0), (0.1, 0.3, 0.07), (0, 0, 0))
        m.add("egg 0.6", "glow #ff7a2e", (0, top + 0.21, 0), (0.2, 0.32, 0.2))
        m.add("egg 0.6", "glow #ffd34a", (0, top + 0.18, 0.05), (0.12, 0.2, 0.13))
    elif r == 2:  # a wave that never breaks
        m.add(wave(), "figure #3f9be0", (0, top, 0), (1, 1, 1))
        m.add(wave(), "figure #d6f2ff", (-0.02, top + 0.02, 0), (0.8, 0.94, 1.2))
        m.add("sphere 10", look.core, (0.1, top + 0.16, 0), (0.16, 0.16, 0.16))
        m.add("hoop 0.2", look.metal, (0, top - 0.06, 0), (0.16, 0.15, 0.16))
    elif r == 3:  # a cloud and its lightning
        for x, y, size in ((-0.17, 0.2, 0.26), (0.17, 0.2, 0.26), (0, 0.28, 0.34), (0.02, 0.17, 0.26)):
            m.add("sphere 16", "figure #8d84b8" if y < 0.25 else "figure #b5abdc", (x, top + y, 0), (size, size * 0.86, size))
        for x, size in ((-0.16, 0.26), (0.13, 0.3)):
            bolt(m, "glow #ffe45a", (x, top - 0.01, 0.06), size)
        m.add("hoop 0.2", look.metal, (0, top + 0.02, 0), (0.18, 0.16, 0.18))
    elif r == 4:  # a star, caught by the moon
        moon(m, look.metal, (0, top + 0.2, 0), 0.66, thick=0.14)
        m.add("star 5 0.52", "glow #ffe45a", (0, top + 0.36, 0), (0.4, 0.4, 0.16))
        m.add("star 5 0.52", look.core, (0, top + 0.36, 0), (0.22, 0.22, 0.2))
        for x, y, size in ((0.3, 0.56, 0.12), (-0.3, 0.6, 0.09), (-0.2, 0.78, 0.07)):
            m.add("star 4 0.6", "glow #fff0a0", (x, top + y, 0), (size, size, 0.04))
    else:
        m.add("sphere 4", look.core, (0, top + 0.3, 0), (0.3, 0.66, 0.3))
        m.pair("horn 110 0.2 0", look.metal, (0.2, top + 0.18, 0), (0.26, 0.46, 0.11), (0, 0, -14))
        m.pair("sphere 4", look.steel, (0.16, top + 0.03, 0), (0.12, 0.3, 0.12), (0, 0, -50))
        halo(m, (0, top + 0.3, -0.05), 0.76)
        shards(m, look, [(0.32, top + 0.62, 0.1), (-0.32, top + 0.58, 0.1)])
    m.grow(head, 1.3, (0, top, 0))


def orb(m, look):
    """It hangs over the hand."""
    r = look.rarity
    y, size = 0.2, (0.34, 0.38, 0.42, 0.44, 0.48, 0.46)[r]
    ball = ("metal #8fc9c0", "glow #ff8a3c", "metal #3f9be0", "metal #b9a4f4", "glow #ffc43a", "glow #ff86d2")[r]
    m.add("sphere 16", ball, (0, y, 0), (size, size, size))
    if r == 0:
        for turn, paint in ((30, "figure #ff9a5a"), (62, "figure #fff2c8"), (94, "figure #4f9fd8")):
            m.add("hoop 0.1", paint, (0, y, 0), (size * 1.05, size * 0.8, size * 1.05), (60, 0, turn))
        return
    if r == 1:
        for turn in (0, 60, 120):
            m.add("hoop 0.1", "metal #7a6a60", (0, y, 0), (size * 1.1, size, size * 1.1), (90, turn, 0))
        m.add("egg 0.6", "glow #ffd34a", (0, y + 0.24, 0), (0.16, 0.24, 0.16))
        return
    if r == 2:  # a piece of the sea, with somebody in it
        m.add(wave(), "figure #e4f7ff", (0.01, y - 0.17, 0.17), (0.84, 0.84, 0.7))
        m.add("egg 0.35", "figure #ff9a3c", (-0.14, y + 0.25, 0.06), (0.11, 0.2, 0.08), (0, 0, -60))
        m.add("cone 8", "figure #ff9a3c", (-0.04, y + 0.31, 0.06), (0.12, 0.1, 0.04), (0, 0, 120))
        for x, yy, s in ((0.28, 0.42, 0.11), (-0.3, 0.34, 0.07), (0.32, 0.2, 0.07)):
            m.add("sphere 10", look.core, (x, yy, 0), (s, s, s))
        return
    if r == 3:  # with craters, and a ring
        for x, yy, s in ((0.08, 0.1, 0.11), (-0.1, 0.02, 0.13), (0.05, -0.1, 0.08)):
            m.add("sphere 10", "figure #9580dc", (x, y + yy, size * 0.42), (s, s, 0.06))
        m.add("hoop 0.1", look.metal, (0, y, 0), (0.86, 0.8, 0.86), (24, 0, 24))
        m.add("sphere 10", look.core, (0.36, y + 0.2, 0.1), (0.1, 0.1, 0.1))
        return
    if r == 4:
        m.rays("egg 0.6", look.core, 10, 0.33, (0, y, -0.04), (0.12, 0.24, 0.1))
        m.rays("egg 0.6", look.metal, 10, 0.31, (0, y, -0.06), (0.1, 0.2, 0.08), 18)
        m.add("sphere 16", "glow #fff2a8", (-0.03, y + 0.04, 0.1), (size * 0.6, size * 0.6, size * 0.6))
        return
    m.add("sphere 4", "glow #ffffff", (0, y, 0.16), (0.2, 0.3, 0.2))
    m.add("hoop 0.1", look.metal, (0, y, 0), (0.8, 0.8, 0.8), (20, 0, 30))
    m.add("hoop 0.1", look.metal, (0, y, 0), (0.7, 0.7, 0.7), (-24, 0, -40))
    halo(m, (0, y, -0.1), 0.94)
    shards(m, look, [(0.42, 0.5, 0.12), (-0.42, 0.5, 0.12), (0.0, 0.72, 0.12), (0.36, -0.1, 0.09), (-0.36, -0.1, 0.09)])


def book(m, look):
    r = look.rarity
    y = 0.18
    cover = ("figure #a3743f", "figure #5f9a4a", "figure #2f7fd0", "figure #5a3aa8", "figure #e0562e", "metal #9ff2ea")[r]
    dark = mix(cover.split()[1], "#1c1420", 0.35)
    m.add("roundBox 0.06", cover, (0, y, 0.075), (0.46, 0.58, 0.04))
    m.add("roundBox 0.06", cover, (0, y, -0.075), (0.46, 0.58, 0.04))
    m.add("cylinder 8 1", f"figure {dark}", (-0.22, y, 0), (0.08, 0.58, 0.19))
    m.add("box", "figure #fff4d8", (0.015, y, 0), (0.41, 0.53, 0.13))
    if r:  # corners and clasp
        for x in (0.2, -0.16):
            for dy in (0.25, -0.25):
                m.add("roundBox 0.3", look.metal, (x, y + dy, 0.085), (0.11, 0.11, 0.05))
        m.add("roundBox 0.3", look.metal, (0.24, y, 0), (0.05, 0.12, 0.2))
    if r == 0:
        m.add("roundBox 0.1", "figure #f0dcae", (0.03, y + 0.08, 0.1), (0.26, 0.16, 0.01))
        m.add("roundBox 0.1", "figure #c8463c", (0.1, y - 0.32, 0.0), (0.07, 0.14, 0.02))
        m.add("hoop 0.1", ROPE, (0, y - 0.1, 0), (0.56, 0.5, 0.26))
    if r == 1:
        for turn in (-50, 0, 50):
            m.add("egg 0.6", "figure #c9ea8c", (0.03 - 0.0016 * turn, y + 0.03 - abs(turn) * 0.0008, 0.1), (0.1, 0.26, 0.03), (0, 0, turn))
    if r == 2:
        m.add(wave(), "figure #d6f2ff", (0.03, y - 0.12, 0.1), (0.7, 0.7, 0.4))
        m.add("sphere 10", look.core, (0.09, y, 0.1), (0.11, 0.11, 0.06))
    if r == 3:
        moon(m, look.metal, (0.02, y, 0.1), 0.38, 60, 0.05)
        for x, dy, s in ((0.12, 0.1, 0.12), (0.13, -0.08, 0.08)):
            m.add("star 4 0.6", "glow #ffe45a", (x, y + dy, 0.1), (s, s, 0.03))
    if r == 4:
        sun(m, look, (0.02, y, 0.1), 0.42)
        for i in range(3):
            m.add("egg 0.6", look.core, (-0.1 + 0.11 * i, y + 0.36 + 0.05 * (i == 1), 0), (0.11, 0.26, 0.1), (0, 0, 12 - 12 * i))
    if r == 5:
        m.add("sphere 4", look.core, (0.02, y, 0.1), (0.22, 0.34, 0.12))
        m.rays("sphere 4", look.stone, 4, 0.2, (0.02, y, 0.1), (0.06, 0.16, 0.05), 45)
        halo(m, (0, y, -0.14), 0.95)
        shards(m, look, [(0.4, 0.56, 0.1), (-0.4, 0.56, 0.1), (0.42, -0.1, 0.08), (-0.42, -0.1, 0.08)])


def lyre(m, look):
    r = look.rarity
    frame = (WOOD, "metal #8f99a6", look.metal, "figure #ffffff", look.metal, look.steel)[r]
    m.add("egg 0.35", frame if r != 3 else look.metal, (0, 0.0, 0), (0.38, 0.3, 0.16), (180, 0, 0))
    arm = limb("lyre", [(0.14, 0.02), (0.28, 0.14), (0.24, 0.36), (0.16, 0.5), (0.26, 0.66)], [0.09, 0.09, 0.075, 0.07, 0.04],
               [0.09, 0.09, 0.075, 0.07, 0.04])
    for sign in (1, -1):
        m.add(arm, frame, (0, 0, 0), (1, 1, 1), (0, 0 if sign > 0 else 180, 0))
    m.add("cylinder 8 1", look.metal if r else "figure #b98450", (0, 0.5, 0), (0.06, 0.5, 0.06), (0, 0, 90))
    for i in range(4):
        m.add("cylinder 8 1", "solid #fff8e6" if r < 3 else look.core, (-0.09 + 0.06 * i, 0.27, 0.03), (0.018, 0.46, 0.018))
    m.add("roundBox 0.3", look.shade(), (0, 0.04, 0.08), (0.24, 0.05, 0.05))
    if r == 0:
        m.add("egg 0.6", "figure #8fbf4e", (0.3, 0.6, 0), (0.09, 0.2, 0.04), (0, 0, -70))
        m.add("sphere 10", "figure #ffd34a", (0.22, 0.52, 0.05), (0.1, 0.1, 0.06))
    if r == 1:
        m.pair("sphere 10", look.metal, (0.26, 0.68, 0), (0.12, 0.12, 0.12))
    if r == 2:
        m.pair("horn 250 0.2 0.1", look.metal, (0.33, 0.68, 0), (0.2, 0.2, 0.09), (0, 0, 100))
        gem(m, look, (0, -0.04, 0.07), 0.13)
    if r == 3:  # two swans look at one another
        m.pair("sphere 10", "figure #ffffff", (0.26, 0.69, 0), (0.15, 0.14, 0.13))
        m.pair("cone 8", "figure #ff9a3c", (0.17, 0.68, 0), (0.06, 0.13, 0.06), (0, 0, 95))
        m.pair("sphere 10", DARK, (0.25, 0.72, 0.055), (0.035, 0.035, 0.03))
        for i in range(3):
            m.pair("egg 0.6", "figure #ffffff" if i % 2 == 0 else "figure #e6e0fa", (0.29 + 0.04 * i, 0.05 + 0.02 * i, -0.02),
                   (0.12, 0.34 - 0.05 * i, 0.08), (0, 0, -30 - 24 * i))
        gem(m, look, (0, -0.04, 0.07), 0.13)
    if r == 4:
        sun(m, look, (0, 0.0, 0.06), 0.34)
        m.add("cylinder 8 1", look.core, (0, 0.66, 0), (0.3, 0.06, 0.3), (90, 0, 0))
        m.rays("cone 8", look.metal, 9, 0.21, (0, 0.66, -0.02), (0.08, 0.16, 0.05), 0)
    if r == 5:
        m.pair("sphere 4", look.core, (0.27, 0.72, 0), (0.13, 0.36, 0.13), (0, 0, -12))
        gem(m, look, (0, -0.03, 0.07), 0.15)
        halo(m, (0, 0.3, -0.08), 0.86)
        shards(m, look, [(0.46, 0.3, 0.1), (-0.46, 0.3, 0.1)])
