"""What makes a hero stronger, and the four ways to hurt. These are known by their outlines alone, also on shields, and their colours
stand out from green and orange: so are the signs over enemies that fear or resist them."""

import math

from things.drawing import (BLUE, BRASS, CREAM, DARK_WOOD, GOLD, GREEN, LEATHER, ORANGE, RED, VIOLET, WHITE, icon, mirrored, moved,
                            ring, smooth)
from things.places import STAR

HEART = list(smooth(mirrored([(0, 0.3), (0.24, 0.46), (0.48, 0.36), (0.54, 0.1), (0.36, -0.18), (0, -0.5)]), 3))
DROP = list(smooth(mirrored([(0, 0.62), (0.14, 0.32), (0.34, 0.02), (0.36, -0.26), (0.2, -0.46), (0, -0.52)]), 3))


# ---- four ways to hurt: drawn upright, and leaning as weapons do ----

def hammer(m, at=(0, 0), size=1.0, z=0.0):
    """Strikes."""
    m.plate("hammer_grip", [(-0.08, 0.3), (0.08, 0.3), (0.08, -0.62), (-0.08, -0.62)], "figure #b06a30", z - 0.02, 0.14, 0.02, at,
            size, -32)
    m.plate("hammer_head", [(-0.44, 0.6), (0.44, 0.6), (0.5, 0.54), (0.5, 0.18), (0.44, 0.12), (-0.44, 0.12), (-0.5, 0.18), (-0.5, 0.54)],
            "figure #e04a38", z, 0.24, 0.04, at, size, -32)
    m.plate("hammer_band", [(-0.14, 0.62), (0.14, 0.62), (0.14, 0.1), (-0.14, 0.1)], "figure #ffe08a", z + 0.04 * size, 0.24, 0.02,
            at, size, -32)


def arrow(m, at=(0, 0), size=1.0, z=0.0):
    """Pierces."""
    m.plate("arrow_shaft", [(-0.055, 0.3), (0.055, 0.3), (0.055, -0.56), (-0.055, -0.56)], "figure #b87a3e", z - 0.02, 0.1, 0.01,
            at, size, -45)
    m.plate("arrow_head", [(0, 0.72), (0.3, 0.2), (0.08, 0.28), (-0.08, 0.28), (-0.3, 0.2)], "figure #ffe04a", z, 0.16, 0.03, at, size, -45)
    for y in (-0.36, -0.54):
        m.plate("arrow_feather", [(0, 0.1), (0.24, -0.06), (0.24, -0.2), (0, -0.06), (-0.24, -0.2), (-0.24, -0.06)], RED, z + 0.01,
                0.12, 0.01,
                (at[0] + size * -y * -math.sin(math.radians(45)), at[1] + size * y * math.cos(math.radians(45))), size, -45)


def sword(m, at=(0, 0), size=1.0, z=0.0, turn=-38, blade="figure #cfeaff", guard=BLUE):
    """Cuts."""
    m.plate("sword_blade", [(-0.15, -0.12), (0.15, -0.12), (0.17, 0.5), (0, 0.76), (-0.17, 0.5)], blade, z, 0.14, 0.05, at, size, turn)
    m.plate("sword_guard", [(-0.34, -0.08), (0.34, -0.08), (0.34, -0.24), (-0.34, -0.24)], guard, z + 0.02, 0.2, 0.03, at, size, turn)
    m.plate("sword_grip", [(-0.08, -0.2), (0.08, -0.2), (0.08, -0.5), (0.13, -0.58), (0, -0.66), (-0.13, -0.58), (-0.08, -0.5)],
            "figure #7a3f2a", z, 0.14,
            0.02, at, size, turn)


def wand(m, at=(0, 0), size=1.0, z=0.0):
    """Enchants."""
    m.plate("wand", [(-0.07, 0.2), (0.07, 0.2), (0.05, -0.7), (-0.05, -0.7)], "figure #6a3a9c", z - 0.02, 0.12, 0.01, at, size, -38)
    x, y = moved([(0, 0.32)], *at, size, -38)[0]
    m.plate("star", STAR, "figure #c46aff", z, 0.2, 0.03, (x, y), 0.86 * size, -12)
    m.plate("star", STAR, "figure #f4d0ff", z + 0.07, 0.14, 0.03, (x, y), 0.42 * size, -12)


WAYS = {"strike": hammer, "pierce": arrow, "slash": sword, "magic": wand}


def shield(m, color, inner):
    outline = list(smooth(mirrored([(0, 0.62), (0.34, 0.56), (0.54, 0.5), (0.54, 0.1), (0.4, -0.3), (0, -0.62)]), 2))
    m.plate("shield", outline, "metal #dfe8f2", 0, 0.14, 0.04)
    m.plate("shield_face", [(x * 0.82, y * 0.82) for x, y in outline], color, 0.06, 0.1, 0.03)
    return inner


def of_way(name):
    draw = WAYS[name]

    def attack(m):
        draw(m)

    def defence(m):
        shield(m, BLUE, None)
        draw(m, (0, -0.02), 0.62, 0.2)

    def resistance(m):
        m.add("cylinder 24 0.94", "figure #8a5230", (0, 0, 0), (1.2, 0.14, 1.2), (90, 0, 0))
        m.add("hoop 0.1", GOLD, (0, 0, 0.06), (1.26, 1, 1.26), (90, 0, 0))
        draw(m, (0, 0), 0.66, 0.2)

    for suffix, function in (("", attack), ("_defence", defence), ("_resistance", resistance)):
        function.__name__ = name + suffix
        icon(function)


for way in WAYS:
    of_way(way)


@icon
def defence(m):
    shield(m, BLUE, None)
    m.plate("shield_cross", [(-0.08, 0.4), (0.08, 0.4), (0.08, 0.14), (0.32, 0.14), (0.32, -0.02), (0.08, -0.02), (0.08, -0.4),
                             (-0.08, -0.4), (-0.08, -0.02), (-0.32, -0.02), (-0.32, 0.14), (-0.08, 0.14)], GOLD, 0.13, 0.08, 0.02)


@icon
def attack(m):
    """Two blades crossed: how strong somebody is."""
    sword(m, (0, -0.02), 1, 0.1, -42, "metal #e4edf7", RED)
    sword(m, (0, -0.02), 1, -0.06, 42, "metal #c4d2e2", RED)


@icon
def health(m):
    m.plate("heart", HEART, RED, 0, 0.34, 0.08)
    m.add("sphere 10", "figure #ffb0a4", (-0.26, 0.2, 0.13), (0.2, 0.14, 0.1), (0, 0, 30))


@icon
def regeneration(m):
    m.plate("heart", HEART, "figure #ff7aa2", 0, 0.34, 0.08)
    m.plate("plus", [(-0.1, 0.3), (0.1, 0.3), (0.1, 0.1), (0.3, 0.1), (0.3, -0.1), (0.1, -0.1), (0.1, -0.3), (-0.1, -0.3),
                     (-0.1, -0.1), (-0.3, -0.1), (-0.3, 0.1), (-0.1, 0.1)], "figure #4fc83c", 0.2, 0.14, 0.02, (0.3, -0.26), 0.94)


@icon
def life_steal(m):
    m.plate("drop", DROP, "figure #c01834", 0, 0.32, 0.08)
    for x in (-0.13, 0.13):
        m.plate("fang", [(-0.09, 0.12), (0.09, 0.12), (0, -0.2)], WHITE, 0.2, 0.08, 0.01, (x, -0.12))


@icon
def attack_speed(m):
    sword(m, (0.1, 0), 1, 0, -52, "metal #e4edf7", ORANGE)
    for x, y, long in ((-0.34, 0.36, 0.5), (-0.5, 0.1, 0.42), (0.3, -0.42, 0.5)):
        m.add("capsule 5", "figure #7ad8ff", (x, y, -0.05), (0.1, long, 0.1), (0, 0, -52))


@icon
def crit_chance(m):
    for size, paint, z in ((1.2, WHITE, 0), (0.94, RED, 0.05), (0.62, WHITE, 0.09), (0.32, RED, 0.13)):
        m.add("cylinder 28 0.97", paint, (0, 0, z), (size, 0.12, size), (90, 0, 0))
    m.again("arrow_shaft", DARK_WOOD, 0.3, 0.1, (0.24, 0.24), 0.86, -45)
    m.again("arrow_feather", "figure #ffc93c", 0.31, 0.12, (0.46, 0.46), 1.2, 135)


BURST = [place for i in range(11) for place in (*ring(1, (0.62, 0.5)[i % 2], first=360 * i / 11),
                                                *ring(1, 0.33, first=360 * (i + 0.5) / 11))]


@icon
def crit_damage(m):
    for size, paint, z in ((1, RED, 0), (0.72, ORANGE, 0.07), (0.44, "figure #fff08a", 0.13)):
        m.plate("burst", BURST, paint, z, 0.14, 0.02, (0, 0), size, 11 * z * 10)


@icon
def attack_range(m):
    """A spyglass."""
    m.lean = -32
    for x, wide, long, paint in ((-0.4, 0.34, 0.42, LEATHER), (-0.04, 0.42, 0.4, BRASS), (0.34, 0.52, 0.44, LEATHER)):
        m.add("cylinder 16 1", paint, (x, 0, 0), (wide, long, wide), (0, 0, 90))
    for x, wide in ((-0.62, 0.42), (-0.22, 0.46), (0.14, 0.56), (0.56, 0.62)):
        m.add("cylinder 16 1", GOLD, (x, 0, 0), (wide, 0.09, wide), (0, 0, 90))


WING = [(-0.04, -0.14), (0.1, 0.12), (0.3, 0.3), (0.62, 0.4), (0.5, 0.24), (0.56, 0.2), (0.42, 0.08), (0.46, 0.02), (0.3, -0.08),
        (0.3, -0.16)]


@icon
def move_speed(m):
    boot = [(-0.2, 0.52), (0.18, 0.52), (0.16, 0.02), (0.28, -0.12), (0.56, -0.18), (0.62, -0.42), (-0.24, -0.42)]
    m.plate("boot", boot, "figure #3a8aee", 0, 0.32, 0.05)
    m.plate("boot_sole", [(-0.28, -0.38), (0.66, -0.38), (0.66, -0.52), (-0.28, -0.52)], "figure #7a4a2c", 0, 0.36, 0.02)
    m.plate("boot_cuff", [(-0.26, 0.62), (0.24, 0.62), (0.24, 0.44), (-0.26, 0.44)], "figure #ffd04a", 0, 0.38, 0.03)
    m.plate("wing", WING, WHITE, 0.2, 0.1, 0.02, (-0.1, 0.02), 0.95, 0)
    m.parts[-1]["turn"] = [0, 180, 0]


@icon
def skill_damage(m):
    """Power between two hands."""
    m.plate("burst", BURST, VIOLET, 0, 0.14, 0.02)
    m.add("sphere 16", "glow #ff7ae0", (0, 0, 0.1), (0.62, 0.62, 0.3))
    m.add("sphere 12", "glow #ffffff", (0, 0, 0.2), (0.3, 0.3, 0.2))


def swirl(m, paint, size=1.0):
    """An arrow around everything."""
    outer = [place for turn in range(40, 331, 15) for place in ring(1, 0.64, first=turn)]
    inner = [place for turn in range(330, 39, -15) for place in ring(1, 0.47, first=turn)]
    head = [*ring(1, 0.82, first=330), *ring(1, 0.555, first=366), *ring(1, 0.28, first=330)]
    m.plate("swirl", outer + head + inner, paint, 0, 0.14, 0.02, (0, 0), size)


@icon
def cooldown_reduction(m):
    """Skills come back sooner."""
    swirl(m, "figure #48c8f0")
    m.plate("star", STAR, "figure #ff9ae8", 0, 0.2, 0.03, (0, 0), 0.74)


@icon
def skill_cooldown(m):
    swirl(m, "figure #ffb52e")
    m.plate("bolt", BOLT, "figure #fff08a", 0, 0.2, 0.02, (0, 0), 0.66)


BOLT = [(0.1, 0.62), (-0.36, -0.08), (-0.06, -0.08), (-0.14, -0.62), (0.36, 0.12), (0.06, 0.12), (0.26, 0.62)]


@icon
def experience(m):
    """A book that teaches."""
    m.add("roundBox 0.1", "figure #2f6ad0", (0, -0.08, -0.12), (1.36, 0.86, 0.1))
    m.plate("page", [(0, 0.3), (0.3, 0.4), (0.62, 0.32), (0.62, -0.36), (0.3, -0.3), (0, -0.4)], CREAM, 0, 0.16, 0.02)
    m.plate("page_left", [(0, 0.3), (-0.3, 0.4), (-0.62, 0.32), (-0.62, -0.36), (-0.3, -0.3), (0, -0.4)], "figure #ffe6b4", 0, 0.16, 0.02)
    m.plate("merge_arrow", [(-0.16, -0.1), (-0.16, 0.16), (-0.36, 0.16), (0, 0.56), (0.36, 0.16), (0.16, 0.16), (0.16, -0.1)],
            GREEN, 0.16, 0.14, 0.03,
            (0, 0), 1.1)


@icon
def drop_rate(m):
    """Luck."""
    for x, y in ring(4, 0.36, first=45):
        angle = math.degrees(math.atan2(-x, y))
        m.plate("leaf", HEART, "figure #4cb83a", 0, 0.16, 0.04, (x, y), 0.74, angle)
    m.add("capsule 5", "figure #2f8a34", (0.16, -0.5, -0.06), (0.1, 0.66, 0.1), (0, 0, 20))
    m.add("sphere 8", "figure #b8f07a", (0, 0, 0.08), (0.16, 0.16, 0.1))
