"""What weapons are put together from. Each stands upright in the plane of x and y, its grip at the origin, as large as it is in a
hand.

Rarity tells a story that is the same for all kinds: wood, iron, water, moon, sun, and at last crystal. Solids that others in the
world use as well ("sphere 10", "cone 8" ...) cost no draw call of their own: prefer them.
"""

from modelling import CORE, LEATHER, STEEL, WOOD, Look
from weapons.forging import blade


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
        m.add("hoop 0.2", look.shine() if look.rarity > 1 else WOOD, (0, low + long * (0.25 + 0.25 * i), 0),
              (thick * 1.25, thick * 1.2, thick * 1.25), (0, 0, 12))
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


def shaft(m, look, low, high, thick=0.095):
    long = high - low
    m.add("cylinder 10 0.8", look.wood if look.rarity < 4 else look.shade(), (0, (low + high) / 2, 0), (thick, long, thick))
    m.add("cylinder 8 1", LEATHER if look.rarity < 2 else look.shine(), (0, 0, 0), (thick * 1.25, 0.2, thick * 1.25))
    m.add("sphere 10", look.metal, (0, low, 0), (thick * 1.6, thick * 1.8, thick * 1.6))
    if look.rarity > 1:
        for y in (0.12, -0.12):
            m.add("hoop 0.2", look.metal, (0, y, 0), (thick * 1.8, thick * 1.4, thick * 1.8))


def wave():
    return blade("wave", [(0.12, -0.08), (-0.2, 0.04), (-0.2, 0.34), (0.08, 0.42), (0.2, 0.22)],
                 [(0.16, 0.0), (0.02, 0.1), (-0.02, 0.26), (0.09, 0.32), (0.2, 0.22)], 0.16, 14)


def bolt(m, paint, center, size, turn=0):
    m.add(blade("bolt", [(0.1, 0.5), (-0.26, -0.06), (0.0, -0.06), (-0.14, -0.5)],
                [(0.1, 0.5), (0.0, 0.08), (0.26, 0.08), (-0.14, -0.5)], 0.14, 3),
          paint, center, (size, size, size), (0, 0, turn))
