"""Scythes, javelins and fighting sticks."""

from modelling import ROPE, WOOD, gem
from weapons.forging import blade
from weapons.parts import edged, halo, moon, point, shaft, shards, sun


def scythe(m, look):
    r = look.rarity
    top, size = 0.74, (0.66, 0.72, 0.82, 0.92, 1.0, 1.0)[r]
    shaft(m, look, -0.5, top + 0.04)
    cut = [(0.05, -0.12), (-0.42, -0.1), (-0.78, -0.28), (-0.98, -0.62)]
    back = [(0.05, 0.16), (-0.42, 0.2), (-0.84, -0.04), (-0.98, -0.62)]
    if r == 4:  # flames run along its back
        back = [(0.05, 0.16), (-0.18, 0.36), (-0.34, 0.18), (-0.56, 0.3), (-0.7, 0.06), (-0.9, 0.0), (-0.98, -0.62)]
    shape = blade("scythe_flames" if r == 4 else "scythe", cut, back, 0.14, 18 if r == 4 else 12, 0.6, 0.05)
    m.add(shape, look.edge, (0, top, 0), (size, size, size))
    if r:
        m.add(shape, look.core, (-0.05, top + 0.005, 0), (size * 0.82, size * 0.4, size * 1.25))
    m.add("roundBox 0.3", look.metal if r else ROPE, (0, top, 0), (0.19, 0.28, 0.19))
    if r == 0:
        m.add("cylinder 8 1", WOOD, (0.1, 0.22, 0), (0.06, 0.2, 0.06), (0, 0, 90))
    if r == 2:  # cut reeds
        for x, y, turn in ((0.1, 0.94, -14), (0.19, 0.88, -40), (0.2, 0.74, -70)):
            m.add("egg 0.6", "figure #7fc08a", (x, y, 0), (0.09, 0.34, 0.06), (0, 0, turn))
    if r >= 2:
        gem(m, look, (0, top, 0.09), 0.15)
    if r == 3:
        moon(m, look.metal, (0.14, top + 0.1, 0), 0.5, -50, 0.13)
    if r >= 3:
        m.add("cone 8", look.metal, (0, -0.62, 0), (0.13, 0.22, 0.13), (180, 0, 0))
    if r == 4:
        sun(m, look, (0, top, 0.03), 0.52)
    if r == 5:
        for x, y, turn in ((0.02, 0.28, 0), (-0.26, 0.3, 16), (-0.5, 0.2, 40)):
            m.add("sphere 4", look.core, (x, top + y, 0), (0.15, 0.36, 0.13), (0, 0, turn))
        halo(m, (0, top, 0), 0.7)
        shards(m, look, [(-0.46, 0.36, 0.13), (-0.26, 0.2, 0.1), (0.3, 0.44, 0.11)])


SPEARS = [
    [(0.07, 0), (0.06, 0.12), (0, 0.36)], [(0.06, 0), (0.16, 0.1), (0.11, 0.28), (0, 0.5)],
    [(0.06, 0), (0.16, 0.16), (0.09, 0.34), (0, 0.64)],
    [(0.06, 0), (0.2, 0.12), (0.12, 0.3), (0.16, 0.42), (0, 0.72)],
    [(0.07, 0), (0.22, 0.14), (0.13, 0.27), (0.18, 0.4), (0.1, 0.55), (0, 0.82)],
    [(0.06, 0), (0.24, 0.24), (0, 0.86)]]


def javelin(m, look):
    r = look.rarity
    top = 0.6
    shaft(m, look, -0.56, top + 0.02, 0.085)
    edged(m, point(f"javelin_{r}", SPEARS[r], 0.13, 2 if r == 5 else 12), look, center=(0, top, 0))
    if r == 0:
        m.add("hoop 0.2", ROPE, (0, 0.5, 0), (0.17, 0.2, 0.17))
        m.add("egg 0.6", "figure #7da04a", (0.11, 0.4, 0), (0.1, 0.26, 0.04), (0, 0, -60))
        return
    m.add("cylinder 8 1.3", look.metal, (0, top - 0.04, 0), (0.14, 0.18, 0.14))
    if r == 1:
        m.add("roundBox 0.1", "figure #d0503f", (-0.19, 0.4, 0), (0.34, 0.24, 0.03), (0, 0, 12))
    if r == 2:
        for i in range(3):
            m.pair("egg 0.6", "figure #ffffff" if i % 2 == 0 else look.shine(), (0.12, 0.5 - 0.1 * i, 0), (0.12, 0.38, 0.06), (0, 0, -150))
    if r == 3:
        moon(m, look.metal, (0, top + 0.04, 0), 0.62, thick=0.14)
        for i in range(3):  # it trails light, as comets do
            m.add("egg 0.6", look.core, (-0.11 + 0.11 * i, 0.34 - 0.08 * (i == 1), 0), (0.09, 0.4, 0.08), (0, 0, 180))
    if r == 4:
        sun(m, look, (0, top + 0.02, 0), 0.54)
        m.pair("egg 0.6", look.metal, (0.2, top + 0.2, 0), (0.11, 0.42, 0.09), (0, 0, -28))
    if r == 5:
        m.pair("sphere 4", look.metal, (0.21, top + 0.08, 0), (0.15, 0.42, 0.12), (0, 0, -35))
        gem(m, look, (0, top, 0.08), 0.15)
        halo(m, (0, top + 0.02, -0.04), 0.72)
        shards(m, look, [(0.32, 1.1, 0.12), (-0.32, 1.2, 0.12)])


def stick(m, look):
    r = look.rarity
    if r == 0:  # every house has one
        m.add("cylinder 8 1", WOOD, (0, 0.0, 0), (0.09, 1.1, 0.09))
        m.add("egg 0.35", "figure #dcb45c", (0, 0.7, 0), (0.46, 0.6, 0.3), (180, 0, 0))
        for i in range(5):
            m.add("cone 8", "figure #c99a42" if i % 2 else "figure #ecc878", (-0.17 + 0.085 * i, 0.96 - 0.02 * abs(i - 2), 0),
                  (0.12, 0.3, 0.18), (0, 0, 14 - 7 * i))
        m.add("hoop 0.2", "figure #b8443c", (0, 0.56, 0), (0.38, 0.4, 0.28))
        return
    low, high = -0.58, 0.66
    thick = (0, 0.1, 0.11, 0.11, 0.16, 0.13)[r]
    m.add("cylinder 8 1", ("", WOOD, "figure #3fae7c", look.body(), look.body(), look.steel)[r], (0, (low + high) / 2, 0),
          (thick, high - low, thick))
    if r == 2:
        for y in (-0.26, 0.34):
            m.add("hoop 0.2", "figure #8fe0b0", (0, y, 0), (0.17, 0.2, 0.17))
    for end, sign in ((high, 1), (low, -1)):
        m.add("cylinder 8 1", look.metal, (0, end - 0.1 * sign, 0), (thick * 1.5, 0.28, thick * 1.5))
        m.add("hoop 0.2", look.shade() if r < 4 else look.stone, (0, end - 0.25 * sign, 0), (thick * 1.9, thick * 1.6, thick * 1.9))
        if r == 1:
            m.add("sphere 10", look.metal, (0, end + 0.05 * sign, 0), (0.22, 0.22, 0.22))
        if r == 2:
            m.add("hoop 0.2", look.metal, (0, end + 0.02 * sign, 0), (0.24, 0.3, 0.24))
            m.add("sphere 10", look.stone, (0, end + 0.1 * sign, 0), (0.22, 0.22, 0.22))
        if r == 3:
            moon(m, look.metal, (0, end + 0.12 * sign, 0), 0.5, 0 if sign > 0 else 180, 0.14)
            m.add("sphere 10", look.core, (0, end + 0.17 * sign, 0), (0.17, 0.17, 0.17))
        if r == 4:
            m.add("cylinder 8 1", look.metal, (0, end + 0.06 * sign, 0), (0.34, 0.12, 0.34))
            m.add("egg 0.6", look.core, (0, end + 0.22 * sign, 0), (0.26, 0.32, 0.26), (0 if sign > 0 else 180, 0, 0))
        if r == 5:
            m.add("sphere 4", look.core, (0, end + 0.17 * sign, 0), (0.26, 0.5, 0.26))
            m.pair("sphere 4", look.metal, (0.17, end + 0.04 * sign, 0), (0.13, 0.36, 0.13), (0, 0, -30 * sign))
    if r == 4:
        for i in range(5):  # a dragon winds around it
            m.add("horn 200 0.3 0.9", look.metal, (0, -0.24 + 0.13 * i, 0), (0.25, 0.24, 0.09), (70, 0 if i % 2 else 180, 0))
    if r == 5:
        halo(m, (0, 0.0, -0.06), 0.8)
    m.add("cylinder 8 1", look.shine(), (0, 0, 0), (thick * 1.2, 0.2, thick * 1.2))
