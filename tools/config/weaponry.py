"""What weapons look like. Each stands upright in the plane of x and y, its grip at the origin, as large as it is in a hand.

Rarity tells a story that is the same for all kinds: wood, iron, water, moon, sun, and at last crystal. Solids that others in the
world use as well ("sphere 10", "cone 8" ...) cost no draw call of their own: prefer them.
"""

import forging
from forging import blade, limb
from modelling import Look, Model, corners, gem, mix, photo, place_of, turned

STEEL = ["figure #b07a4a", "metal #a7b2be", "metal #c9e8fb", "metal #dcd2ff", "metal #ffe691", "metal #b6fff4"]
CORE = ["figure #d6a46a", "metal #dbe3ea", "glow #4db6ff", "glow #a661ff", "glow #ff7a2e", "glow #ff86d2"]
WOOD, LEATHER, ROPE, BONE, DARK = "figure #8f5f3c", "figure #6b4230", "figure #e8d3a4", "figure #fff0d0", "figure #3b3447"


class Make(Look):
    def __init__(self, rarity, dull, rich):
        super().__init__(rarity, dull, rich)
        self.steel, self.core = STEEL[rarity], CORE[rarity]
        self.edge = self.steel if rarity else "metal #a89a8c"  # of tools: never of wood
        self.wood = WOOD if rarity < 2 else self.shade()


def point(name, half, thick=0.07, steps=10):
    """A blade that is the same on both sides: half its width at some heights."""
    return blade(name, [(-w, y) for w, y in half], [(w, y) for w, y in half], thick, steps)


def edged(m, shape, look, core=(0.38, 0.86), center=(0, 0, 0)):
    """A blade, and what runs along its middle."""
    m.add(shape, look.steel, center, (1, 1, 1))
    m.add(shape, look.core, center, (*core, 1.35))


def hilt(m, look, low=-0.16, high=0.12, thick=0.08):
    long = high - low
    m.add("cylinder 10 0.8", LEATHER if look.rarity < 2 else look.shade(), (0, (low + high) / 2, 0), (thick, long, thick))
    for i in range(3):
        m.add("hoop 0.2", look.shine() if look.rarity > 1 else WOOD, (0, low + long * (0.25 + 0.25 * i), 0), (thick * 1.25, thick * 1.2, thick * 1.25), (0, 0, 12))
    if look.rarity < 3:
        m.add("sphere 10", look.metal, (0, low, 0), (thick * 1.5, thick * 1.4, thick * 1.5))
    else:
        m.add("sphere 10", look.metal, (0, low, 0), (thick * 1.7, thick * 1.1, thick * 1.7))
        m.add("sphere 10", look.stone, (0, low - 0.05, 0), (thick * 1.2, thick * 1.4, thick * 1.2))


def shards(m, look, places):
    """Splinters of crystal that float beside it."""
    for x, y, size in places:
        m.add("sphere 4", look.stone, (x, y, 0), (size * 0.55, size * 1.5, size * 0.55), (0, 0, -20 * x))


def halo(m, center, size):
    """Only in pictures: in a hand it would be in the way."""
    m.halo.add("hoop 0.1", "glow #ffe27a", center, (size, size, size), (90, 0, 0))


def sun(m, look, center, size, rays=12):
    m.add(f"star {rays} 0.4", look.metal, center, (size, size, 0.09))
    m.add("sphere 10", look.stone, center, (size * 0.4, size * 0.4, 0.13))


def moon(m, paint, center, size, turn=0, thick=0.07):
    """A crescent that opens upwards."""
    m.add(blade("crescent", [(-0.5, 0.3), (-0.42, -0.16), (0, -0.4), (0.42, -0.16), (0.5, 0.3)],
                [(-0.5, 0.3), (-0.3, 0.0), (0, -0.14), (0.3, 0.0), (0.5, 0.3)], 1, 12), paint, center, (size, size, thick), (0, 0, turn))


# ---- blades ----

SWORDS = [
    [(0.12, 0.1), (0.125, 0.5), (0.12, 0.78), (0.0, 0.92)], [(0.12, 0.1), (0.12, 0.5), (0.11, 0.8), (0, 1.02)],
    [(0.1, 0.1), (0.165, 0.32), (0.11, 0.58), (0.165, 0.84), (0, 1.1)], [(0.12, 0.1), (0.12, 0.42), (0.21, 0.82), (0, 1.16)],
    [(0.12, 0.1), (0.18, 0.27), (0.13, 0.41), (0.2, 0.58), (0.14, 0.72), (0.19, 0.9), (0, 1.22)], [(0.1, 0.1), (0.23, 0.38), (0.17, 0.94), (0, 1.25)]]


def sword(m, look):
    r = look.rarity
    edged(m, point(f"sword_{r}", SWORDS[r], 0.1, 3 if r == 5 else 14), look, (0.34, 0.84))
    hilt(m, look)
    if r == 0:
        m.add("roundBox 0.3", WOOD, (0, 0.14, 0), (0.42, 0.1, 0.13))
        m.add("hoop 0.2", ROPE, (0, 0.14, 0), (0.17, 0.26, 0.18), (0, 0, 40))
    elif r == 1:
        m.add("roundBox 0.3", look.metal, (0, 0.14, 0), (0.46, 0.09, 0.14))
        m.pair("sphere 10", look.metal, (0.23, 0.14, 0), (0.13, 0.13, 0.14))
    elif r == 2:
        m.pair("horn 130 0.24 0.1", look.metal, (0.18, 0.17, 0), (0.3, 0.23, 0.12), (0, 0, -60))
        gem(m, look, (0, 0.14, 0.05), 0.12)
    elif r == 3:
        moon(m, look.metal, (0, 0.22, 0), 0.66, thick=0.13)
        gem(m, look, (0, 0.08, 0.05), 0.13)
    elif r == 4:
        sun(m, look, (0, 0.16, 0), 0.56)
        m.pair("egg 0.6", look.metal, (0.25, 0.24, 0), (0.12, 0.36, 0.1), (0, 0, -50))
    else:
        m.pair("horn 90 0.3 0", look.metal, (0.22, 0.2, 0), (0.38, 0.3, 0.13), (0, 0, -80))
        gem(m, look, (0, 0.14, 0.06), 0.15)
        halo(m, (0, 0.4, 0), 0.66)
        shards(m, look, [(0.36, 0.72, 0.12), (-0.36, 0.84, 0.12), (0.29, 1.04, 0.09), (-0.3, 0.52, 0.09)])


DAGGERS = [  # cutting edge, back
    ([(-0.1, 0.08), (-0.15, 0.3), (-0.09, 0.55), (0.07, 0.72)], [(0.07, 0.08), (0.07, 0.3), (0.07, 0.52), (0.07, 0.72)]),
    ([(-0.1, 0.08), (-0.09, 0.4), (0, 0.72)], [(0.1, 0.08), (0.09, 0.4), (0, 0.72)]),
    ([(-0.08, 0.08), (-0.15, 0.34), (-0.02, 0.6), (0.12, 0.82)], [(0.08, 0.08), (0.03, 0.34), (0.1, 0.58), (0.12, 0.82)]),
    ([(-0.06, 0.08), (-0.26, 0.36), (-0.12, 0.7), (0.18, 0.84)], [(0.08, 0.08), (-0.06, 0.34), (0, 0.6), (0.18, 0.84)]),
    ([(-0.08, 0.08), (-0.2, 0.26), (-0.11, 0.4), (-0.19, 0.58), (-0.08, 0.72), (0.1, 0.96)], [(0.1, 0.08), (0.06, 0.26), (0.1, 0.42), (0.04, 0.58), (0.07, 0.74), (0.1, 0.96)]),
    ([(-0.08, 0.08), (-0.24, 0.34), (0.02, 0.94)], [(0.09, 0.08), (0.12, 0.44), (0.02, 0.94)])]


def dagger(m, look):
    r = look.rarity
    shape = blade(f"dagger_{r}", *DAGGERS[r], 0.09, 2 if r == 5 else 12)
    m.add(shape, look.edge, (0, 0, 0), (1, 1, 1))
    if r:
        m.add(shape, look.core, (0, 0, 0), (0.4, 0.84, 1.35))
    hilt(m, look, -0.14, 0.08, 0.085)
    if r == 0:
        m.add("roundBox 0.3", look.metal, (0, 0.07, 0), (0.16, 0.06, 0.12))
    elif r < 3:
        m.add("roundBox 0.3", look.metal, (0, 0.08, 0), (0.32, 0.08, 0.13))
        if r == 2:
            m.pair("egg 0.6", BONE, (0.17, 0.0, 0), (0.08, 0.24, 0.06), (0, 0, 160))
            gem(m, look, (0, 0.08, 0.05), 0.1)
    else:
        m.pair("horn 100 0.3 0", look.metal, (0.14, 0.1, 0), (0.26, 0.2, 0.12), (0, 0, -80))
        gem(m, look, (0, 0.07, 0.06), 0.12)
        m.add("hoop 0.2", look.metal, (0, -0.24, 0), (0.2, 0.2, 0.2), (90, 0, 0))
    if r == 5:
        halo(m, (0, 0.3, 0), 0.52)
        shards(m, look, [(0.28, 0.56, 0.1), (-0.24, 0.72, 0.08)])


def katana(m, look):
    r = look.rarity
    wide, long = (0.12, 0.13, 0.16, 0.18, 0.2, 0.2)[r], (0.9, 0.98, 1.02, 1.06, 1.12, 1.14)[r]
    bend = 0.02 if r == 0 else 0.14
    spine = [(wide / 2 + 0.01, 0.1), (wide / 2, 0.1 + long * 0.35), (wide / 2 - bend * 0.4, 0.1 + long * 0.7), (-bend - 0.05, long + 0.02)]
    cut = [(-wide / 2 - 0.04, 0.1), (-wide / 2 - 0.05, 0.1 + long * 0.35), (-wide / 2 - 0.05 - bend * 0.4, 0.1 + long * 0.7), (-bend - 0.05, long + 0.02)]
    shape = blade(f"katana_{r}", cut, spine, 0.085, 12, 0.62, 0.05)
    m.add(shape, look.steel, (0, 0, 0), (1, 1, 1))
    if r:
        m.add(shape, look.core, (-0.045, 0.02, 0), (0.3, 0.94, 1.2))  # the line of its tempering
    grip = LEATHER if r == 0 else look.shade()
    m.add("cylinder 8 1", grip, (0, -0.05, 0), (0.12, 0.36, 0.1))
    for i in range(4):
        m.add("sphere 4", look.shine() if r else ROPE, (0, -0.17 + 0.08 * i, 0), (0.09, 0.09, 0.14))
    m.add("sphere 10", look.metal, (0, -0.24, 0), (0.12, 0.09, 0.11))
    if r == 0:
        for y in (0.3, 0.55, 0.8):
            m.add("hoop 0.2", "figure #7da04a", (-0.03, y, 0), (0.19, 0.3, 0.13))
        m.add("hoop 0.2", ROPE, (0, 0.12, 0), (0.24, 0.2, 0.18))
        return
    m.add("cylinder 8 1", look.metal, (0, 0.13, 0), (0.3, 0.05, 0.24))
    m.add("cylinder 8 1", DARK, (0, 0.17, 0), (0.2, 0.05, 0.16))
    if r == 2:  # a tassel
        m.add("cylinder 8 1", look.shine(), (0.06, -0.27, 0), (0.03, 0.12, 0.03), (0, 0, 50))
        m.add("egg 0.6", look.shine(), (0.12, -0.34, 0), (0.11, 0.2, 0.09), (0, 0, 20))
    if r == 3:
        moon(m, look.metal, (0, 0.18, 0), 0.44, thick=0.12)
    if r == 4:  # the head of a dragon holds the blade
        m.pair("horn 80 0.3 0", look.metal, (0.19, 0.14, 0), (0.26, 0.2, 0.11), (0, 0, -150))
        m.add("egg 0.35", look.metal, (0, 0.24, 0), (0.22, 0.26, 0.18))
        m.pair("sphere 10", look.stone, (0.07, 0.25, 0.07), (0.06, 0.06, 0.05))
        m.pair("cone 8", BONE, (0.07, 0.38, 0.03), (0.04, 0.1, 0.04))
    if r == 5:
        gem(m, look, (0, 0.14, 0.11), 0.12)
        halo(m, (0, 0.42, 0), 0.56)
        shards(m, look, [(0.24, 0.6, 0.11), (-0.32, 0.72, 0.11), (0.2, 0.96, 0.09)])


# ---- with long shafts ----

def shaft(m, look, low, high, thick=0.095):
    long = high - low
    m.add("cylinder 10 0.8", look.wood if look.rarity < 4 else look.shade(), (0, (low + high) / 2, 0), (thick, long, thick))
    m.add("cylinder 8 1", LEATHER if look.rarity < 2 else look.shine(), (0, 0, 0), (thick * 1.25, 0.2, thick * 1.25))
    m.add("sphere 10", look.metal, (0, low, 0), (thick * 1.6, thick * 1.8, thick * 1.6))
    if look.rarity > 1:
        for y in (0.12, -0.12):
            m.add("hoop 0.2", look.metal, (0, y, 0), (thick * 1.8, thick * 1.4, thick * 1.8))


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
    [(0.07, 0), (0.06, 0.12), (0, 0.36)], [(0.06, 0), (0.16, 0.1), (0.11, 0.28), (0, 0.5)], [(0.06, 0), (0.16, 0.16), (0.09, 0.34), (0, 0.64)],
    [(0.06, 0), (0.2, 0.12), (0.12, 0.3), (0.16, 0.42), (0, 0.72)], [(0.07, 0), (0.22, 0.14), (0.13, 0.27), (0.18, 0.4), (0.1, 0.55), (0, 0.82)],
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
            m.add("cone 8", "figure #c99a42" if i % 2 else "figure #ecc878", (-0.17 + 0.085 * i, 0.96 - 0.02 * abs(i - 2), 0), (0.12, 0.3, 0.18), (0, 0, 14 - 7 * i))
        m.add("hoop 0.2", "figure #b8443c", (0, 0.56, 0), (0.38, 0.4, 0.28))
        return
    low, high = -0.58, 0.66
    thick = (0, 0.1, 0.11, 0.11, 0.16, 0.13)[r]
    m.add("cylinder 8 1", ("", WOOD, "figure #3fae7c", look.body(), look.body(), look.steel)[r], (0, (low + high) / 2, 0), (thick, high - low, thick))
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


# ---- heavy ----

BITS = [  # an axe's edge from above to below, and where it leaves the shaft
    ([(0.36, 0.24), (0.42, 0.02), (0.36, -0.2)], [(0.04, 0.14), (0.04, 0), (0.04, -0.14)]),
    ([(0.38, 0.27), (0.5, 0.0), (0.36, -0.42)], [(0.04, 0.15), (0.04, 0), (0.04, -0.13)]),
    ([(0.32, 0.42), (0.54, 0.18), (0.54, -0.12), (0.3, -0.44)], [(0.04, 0.17), (0.04, 0.06), (0.04, -0.06), (0.04, -0.17)]),
    ([(0.3, 0.56), (0.5, 0.3), (0.56, 0.0), (0.5, -0.3), (0.3, -0.56)], [(0.04, 0.15), (0.04, 0.08), (0.04, 0), (0.04, -0.08), (0.04, -0.15)]),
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
    wide, high, deep = [(0.62, 0.4, 0.4), (0.66, 0.42, 0.42), (0.74, 0.46, 0.46), (0.72, 0.5, 0.5), (0.84, 0.56, 0.54), (0.72, 0.52, 0.52)][r]
    shaft(m, look, -0.36, top + high / 2 + 0.04, 0.11)
    front = deep / 2
    if r == 0:
        m.add("cylinder 8 1", "figure #b98450", (0, top, 0), (high, wide, deep), (0, 0, 90))
        m.pair("cylinder 8 1", "figure #e3bd84", (wide / 2, top, 0), (high * 0.84, 0.02, deep * 0.84), (0, 0, 90))
        m.pair("hoop 0.1", DARK, (wide * 0.32, top, 0), (high * 1.1, high * 1.2, deep * 1.1), (0, 0, 90))
    elif r in (1, 2):
        m.add("rock 4" if r == 1 else "rock 7", "figure #a2aab2" if r == 1 else "figure #7f90ac", (0, top, 0), (wide * 1.15, high * 1.2, deep * 1.15))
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
            m.add("egg 0.6", look.core, (x, top + high * (0.74 if x == 0 else 0.64), 0), (0.19, 0.44 if x == 0 else 0.34, 0.17), (0, 0, -80 * x))
    else:
        m.add("cylinder 8 1", look.steel, (0, top, 0), (high, wide * 0.8, deep), (0, 0, 90))
        m.pair("hoop 0.1", look.metal, (wide * 0.36, top, 0), (high * 1.24, high, deep * 1.24), (0, 0, 90))
        m.pair("cone 8", look.core, (wide * 0.52, top, 0), (high * 0.8, 0.26, deep * 0.8), (0, 0, -90))
        gem(m, look, (0, top, front), 0.2)
        m.add("sphere 4", look.core, (0, top + 0.36, 0), (0.18, 0.4, 0.18))
        halo(m, (0, top, -0.1), 1.06)
        shards(m, look, [(0.56, 1.08, 0.12), (-0.56, 1.08, 0.12)])


def wave():
    return blade("wave", [(0.12, -0.08), (-0.2, 0.04), (-0.2, 0.34), (0.08, 0.42), (0.2, 0.22)],
                 [(0.16, 0.0), (0.02, 0.1), (-0.02, 0.26), (0.09, 0.32), (0.2, 0.22)], 0.16, 14)


def bolt(m, paint, center, size, turn=0):
    m.add(blade("bolt", [(0.1, 0.5), (-0.26, -0.06), (0.0, -0.06), (-0.14, -0.5)], [(0.1, 0.5), (0.0, 0.08), (0.26, 0.08), (-0.14, -0.5)], 0.14, 3),
          paint, center, (size, size, size), (0, 0, turn))


def gauntlet(m, look):
    r = look.rarity
    if r == 2:  # from a very large crab
        claw = blade("claw", [(0.02, 0), (0.26, 0.16), (0.24, 0.42), (0.03, 0.62)], [(-0.12, 0.02), (-0.02, 0.2), (0.03, 0.4), (0.03, 0.62)], 0.3, 10)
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
            m.add("cone 8", look.metal if r == 1 else look.core, ((-0.129 + 0.086 * i) * big, 0.31 * big, 0.1), (0.07, 0.13 if r == 1 else 0.2, 0.07))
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


# ---- that shoot ----

def bow(m, look):
    """It shoots to the side, and hangs in the hand turned."""
    r = look.rarity
    tall, deep, thick = (0.5, 0.54, 0.58, 0.62, 0.66, 0.66)[r], 0.3, (0.07, 0.085, 0.09, 0.1, 0.11, 0.11)[r]
    wood = ("figure #a06c40", BONE, look.body(), look.steel, "figure #c83a2e", look.steel)[r]
    line = [(0, 0), (0.03, tall * 0.35), (-0.1, tall * 0.78), (-deep, tall), (-deep - 0.02 + 0.1 * (r > 0), tall + 0.1 * (r > 0) + 0.02)]
    shape = limb(f"bow_{r}", line, [thick * 1.1, thick * 1.2, thick * 0.9, thick * 0.6, thick * 0.25], [thick, thick, thick * 0.8, thick * 0.6, thick * 0.3])
    for sign in (1, -1):
        m.add(shape, wood, (0, 0, 0), (1, 1, 1), (0 if sign > 0 else 180, 0, 0))
        m.add("cylinder 8 1", "solid #fff8e6" if r < 4 else look.core, (-deep, tall * 0.5 * sign, 0), (0.022, tall, 0.022))
        m.add("hoop 0.2", look.metal if r else ROPE, (-0.02, tall * 0.55 * sign, 0), (thick * 1.7, thick * 1.5, thick * 1.7), (0, 0, 16 * sign))
        if r == 2:
            m.add("egg 0.6", "figure #ffffff", (0.05, tall * 0.72 * sign, 0), (0.09, 0.28, 0.05), (0, 0, 30 if sign > 0 else 150))
        if r in (3, 4):  # wings
            for i in range(3 + (r == 4)):
                m.add("egg 0.6", ("figure #ffffff", look.metal)[i % 2] if r == 3 else (look.core, look.metal)[i % 2],
                      (0.09 - 0.05 * i, (tall * 0.5 + 0.1 * i) * sign, 0), (0.11, 0.4 - 0.05 * i, 0.07), (0, 0, (-46 + 16 * i) if sign > 0 else (226 - 16 * i)))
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
        shape = blade("wheel", [(-0.1, 0.06), (-0.2, 0.24), (-0.06, 0.42), (0.2, 0.46)], [(0.1, 0.06), (0.02, 0.22), (0.06, 0.34), (0.2, 0.46)], 0.1, 10)
        for i in range(count):
            m.add(shape, look.steel if i % 2 or r == 3 else look.metal, (0, 0, 0), (1, 1, 1), (0, 0, 360 / count * i))
            m.add(shape, look.core, (0, 0, 0), (0.86, 0.8, 1.3), (0, 0, 360 / count * i - 2))
    else:
        m.add(f"star {(4, 4, 6, 0, 0, 4)[r]} {(0.42, 0.6, 0.62, 0, 0, 0.6)[r]}", look.steel if r else "metal #b59a7c", (0, 0, 0), (0.84, 0.84, 0.15))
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


# ---- magic ----

def staff(m, look):
    r = look.rarity
    top = 0.5
    shaft(m, look, -0.54, top)
    head = len(m.parts)
    if r == 0:  # a branch that still has leaves
        m.add(limb("crook", [(0, 0), (0.04, 0.14), (0.0, 0.3), (-0.16, 0.32), (-0.2, 0.18), (-0.1, 0.13)], [0.08, 0.09, 0.08, 0.07, 0.06, 0.04], [0.08, 0.09, 0.08, 0.07, 0.06, 0.04]),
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
    arm = limb("lyre", [(0.14, 0.02), (0.28, 0.14), (0.24, 0.36), (0.16, 0.5), (0.26, 0.66)], [0.09, 0.09, 0.075, 0.07, 0.04], [0.09, 0.09, 0.075, 0.07, 0.04])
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
            m.pair("egg 0.6", "figure #ffffff" if i % 2 == 0 else "figure #e6e0fa", (0.29 + 0.04 * i, 0.05 + 0.02 * i, -0.02), (0.12, 0.34 - 0.05 * i, 0.08), (0, 0, -30 - 24 * i))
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


LEANS, FACES = (0, 0, 42), (0, 0, 10)
KINDS = {  # by kind: dull and rich colour, maker, and how it is turned in its picture
    "Sword": ("#8a6a58", "#c0343c", sword, [LEANS]), "DualBlades": ("#8a6a58", "#c0343c", dagger, [LEANS, (0, 180, 42)]),
    "Scythe": ("#6a6a78", "#4a3a78", scythe, [(0, 0, 26)]), "Katana": ("#6a6a78", "#2f3f8f", katana, [LEANS]),
    "Bow": ("#8a6a48", "#2f9a68", bow, [(0, 0, 40)]), "Javelin": ("#8a6a48", "#2f8aa8", javelin, [LEANS]),
    "Gun": ("#8a6a48", "#b8483c", gun, [(0, 0, -16)]), "Shuriken": ("#6a6a78", "#3a3a68", shuriken, [FACES]),
    "Staff": ("#8a6a58", "#6a4ac0", staff, [LEANS]), "Orb": ("#6a6a78", "#6a4ac0", orb, [(0, 0, 0)]),
    "Book": ("#8a6a58", "#6a4ac0", book, [FACES]), "Lyre": ("#8a6a48", "#3f7ad0", lyre, [FACES]),
    "Hammer": ("#8a6a48", "#a8502e", hammer, [LEANS]), "Axe": ("#8a6a48", "#a8382e", axe, [LEANS]),
    "Gauntlet": ("#8a6a58", "#3f5ac0", gauntlet, [FACES]), "Stick": ("#8a6a48", "#b8302e", stick, [LEANS])}

AURAS = ["epic", "legendary", "prismatic"]
PAIRS = ["DualBlades", "Gun", "Gauntlet"]  # one in each hand
SHOOT = ["Bow", "Gun"]  # drawn from the side, held to the front


# ---- templates ----

def model_of(kind, rarity):
    dull, rich, maker, _ = KINDS[kind]
    model = Model()
    model.halo = Model()
    maker(model, Make(rarity, dull, rich))
    return model


def points_of(part):
    if not part["mesh"].startswith("weapons/"):
        return corners(part)
    return [place_of(part, [x * size for x, size in zip(corner, part["size"])]) for corner in forging.points_of(part["mesh"])]


def name_of(*words):
    """DualBlades, Common: dual_blades_common"""
    return "".join(f"_{letter.lower()}" if letter.isupper() else letter for word in words for letter in word).strip("_")


def templates(kind, rarity, name):
    """A weapon's model, and its picture."""
    model = model_of(kind, rarity)
    yield f"weapons/models/{name}", {"name": "Look", "components": model.renderers()}
    points = [point for part in model.parts + model.halo.parts for point in points_of(part)]
    heart = [(min(p[axis] for p in points) + max(p[axis] for p in points)) / 2 for axis in range(3)]
    seen, copies = [], []
    for depth, turn in enumerate(KINDS[kind][3]):
        place = [round(-x, 3) for x in turned(*heart, turn)]
        place[2] += 0.12 * depth
        seen += [[a + b for a, b in zip(place, turned(*point, turn))] for point in points]
        copies.append({"from": f"weapons/models/{name}", "position": place, "rotation": list(turn)})
        if model.halo.parts:
            copies.append({"position": place, "rotation": list(turn), "components": model.halo.renderers()})
    yield f"photos/weapons/{name}", photo({"children": copies}, seen)
    yield f"weapons/{name}", instance(kind, rarity, name, max(y for _, y, _ in points))


SECOND_SKILLS = {"Sword": "energy_slash", "Shuriken": "whirling_star"}  # what flies from the fifth rarity on


def instance(kind, rarity, name, top):
    """What the loadout puts into the world: the kind's own template with this look, which shimmers from the fourth rarity on."""
    look = {"from": f"weapons/models/{name}", **({"rotation": [0, 90, 0]} if kind in SHOOT else {})}
    hands = [{"name": hand, "children": [look]} for hand in (["Model", "LeftModel"] if kind in PAIRS else ["Model"])]
    if rarity < 3:
        return {"from": f"weapons/{name_of(kind)}", "children": hands}
    if rarity > 3 and kind in SECOND_SKILLS:
        hands.append({"name": "Skill", "components": {"PlayerProjectilePool": {"projectileTemplate": f"projectiles/{SECOND_SKILLS[kind]}"}}})
    hands[0]["children"].append({"from": f"effects/aura_{AURAS[rarity - 3]}", "position": [0, round(0.6 * top, 2), 0]})
    return {"from": f"weapons/{name_of(kind)}", "components": {"PlayerWeaponInstance": {"weaponAura": "#Aura"}}, "children": hands}
