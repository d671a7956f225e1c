"""What players have and spend: gems, food for pets, tickets and the coins of the modes."""

import math

from things.drawing import GOLD, INK, RED, icon, icons, mirrored, ring, smooth

# ---- emblems, which the modes' tickets and coins share ----

TOWER = mirrored([(0, 0.5), (0.07, 0.5), (0.07, 0.4), (0.15, 0.4), (0.15, 0.5), (0.27, 0.5), (0.27, 0.24), (0.19, 0.17),
                  (0.19, -0.32), (0.27, -0.4), (0.27, -0.5), (0, -0.5)])
KING = mirrored([(0, 0.56), (0.06, 0.56), (0.06, 0.46), (0.16, 0.46), (0.16, 0.35), (0.06, 0.35), (0.06, 0.27), (0.28, 0.2),
                 (0.15, -0.06), (0.15, -0.24), (0.27, -0.36), (0.27, -0.5), (0, -0.5)])
HELMET = [(-0.3, 0.22), (-0.1, 0.38), (0.16, 0.36), (0.32, 0.18), (0.34, -0.06), (0.1, -0.06), (0.1, -0.18), (0.26, -0.22),
          (0.2, -0.46), (-0.02, -0.44), (-0.28, -0.5), (-0.36, -0.14)]
CREST = [(-0.52, -0.28), (-0.5, 0.14), (-0.34, 0.42), (-0.04, 0.58), (0.26, 0.54), (0.2, 0.4), (-0.06, 0.4), (-0.3, 0.2), (-0.38, -0.3)]


def blossom(m, at, size, z=0.1):
    for x, y in ring(5, 0.24 * size, at):
        m.add("sphere 12", "figure #ff8ac0", (x, y, z), (0.36 * size, 0.36 * size, 0.16))
    m.add("sphere 10", GOLD, (*at, z + 0.06), (0.24 * size, 0.24 * size, 0.16))


def tower(m, at, size, z=0.1):
    m.plate("tower", TOWER, "figure #fff4dc", z, 0.14, 0.02, at, size)
    m.plate("tower_door", mirrored([(0, -0.12), (0.08, -0.18), (0.08, -0.44), (0, -0.44)]), INK, z + 0.08, 0.04, 0.005, at, size)


def king(m, at, size, z=0.1):
    m.plate("king", KING, "figure #f4e6ff", z, 0.14, 0.02, at, size)


def helmet(m, at, size, z=0.1):
    m.plate("crest", list(smooth(CREST, 2)), RED, z - 0.03, 0.12, 0.02, at, size)
    m.plate("helmet", list(smooth(HELMET, 2)), "metal #f4d28a", z, 0.16, 0.03, at, size)


# ---- tickets: one form, in the colour of the mode, whose sign stands out of it ----

TICKET = [(-0.62, 0.36), (0.62, 0.36), (0.62, 0.13), (0.53, 0.08), (0.53, -0.08), (0.62, -0.13), (0.62, -0.36), (-0.62, -0.36),
          (-0.62, -0.13), (-0.53, -0.08), (-0.53, 0.08), (-0.62, 0.13)]


def ticket(m, color, inner):
    m.lean = 12
    m.plate("ticket", TICKET, color, 0, 0.12, 0.03)
    m.plate("ticket_inner", [(x * 0.8, y * 0.74) for x, y in TICKET], inner, 0.05, 0.06, 0.02)


def mode_ticket(name, color, inner, sign, at, size):
    def draw(m):
        ticket(m, f"figure {color}", f"figure {inner}")
        sign(m, at, size)

    icons[name] = draw


mode_ticket("tower_ticket", "#f08a1e", "#c25a12", tower, (0, 0.06), 1.12)
mode_ticket("hunt_ticket", "#58b840", "#2f7f34", blossom, (0, 0.02), 1.1)
mode_ticket("raid_ticket", "#9a58ea", "#5c2aa0", king, (0, 0.04), 1.12)
mode_ticket("arena_ticket", "#3a8eee", "#1f56a8", helmet, (0.02, 0.02), 1.02)


@icon
def skip_ad_ticket(m):
    ticket(m, "figure #ffd23e", "figure #ffe99a")
    for x in (-0.2, 0.14):
        m.plate("play", [(-0.17, 0.24), (0.2, 0), (-0.17, -0.24)], INK, 0.1, 0.1, 0.02, (x, 0), 1)


# ---- coins ----

@icon
def raid_token(m):
    """Six corners, so that it isn't taken for the arena's."""
    m.plate("token_rim", list(ring(6, 0.6, first=30)), "metal #b07af0", 0, 0.16, 0.05)
    m.plate("token_face", list(ring(6, 0.46, first=30)), "figure #4a2280", 0.08, 0.06, 0.02)
    king(m, (0, -0.02), 0.76, 0.14)


@icon
def arena_token(m):
    m.add("cylinder 26 0.94", "metal #d8843a", (0, 0, 0), (1.16, 0.16, 1.16), (90, 0, 0))
    m.add("cylinder 26 0.96", "figure #8c3a1e", (0, 0, 0.08), (0.9, 0.06, 0.9), (90, 0, 0))
    helmet(m, (0.03, -0.01), 0.74, 0.14)


# ---- gems, dust, food ----

@icon
def gem(m):
    """Cut, and pink: the stones for slots are blue and grow from a rock."""
    girdle, table = [(-0.6, 0.14), (0.6, 0.14)], [(-0.34, 0.46), (0.34, 0.46)]
    m.plate("gem", [table[0], table[1], girdle[1], (0, -0.54), girdle[0]], "figure #f0287e", 0, 0.4, 0.04)
    m.plate("gem_crown", [(-0.3, 0.4), (-0.03, 0.4), (-0.2, 0.18), (-0.46, 0.18)], "figure #ffa6cf", 0.2, 0.06, 0.01)
    m.plate("gem_crown_2", [(0.05, 0.4), (0.3, 0.4), (0.46, 0.18), (0.24, 0.18)], "figure #ff7ab4", 0.2, 0.06, 0.01)
    m.plate("gem_crown_3", [(0.01, 0.37), (0.19, 0.18), (-0.15, 0.18)], "figure #ffd9ea", 0.2, 0.07, 0.01)
    m.plate("gem_side", [(-0.45, 0.1), (-0.2, 0.1), (-0.05, -0.4)], "figure #ff62a6", 0.2, 0.06, 0.01)
    m.plate("gem_middle", [(-0.13, 0.1), (0.18, 0.1), (0.02, -0.4)], "figure #ff92c2", 0.2, 0.06, 0.01)


@icon
def relic_dust(m):
    """A pouch that glows."""
    m.add("egg 0.45", "figure #c98d52", (0, -0.2, 0), (1.0, 0.82, 0.7))
    m.add("hoop 0.2", "figure #7a3f24", (0, 0.14, 0), (0.6, 0.5, 0.5))
    m.add("cylinder 12 1.5", "figure #d9a468", (0, 0.25, 0), (0.5, 0.16, 0.42))
    m.add("sphere 12", "glow #8f5cff", (0, 0.34, 0), (0.64, 0.26, 0.5))
    m.add("sphere 10", "glow #d8b8ff", (-0.04, 0.42, 0.06), (0.34, 0.16, 0.3))
    m.plate("twinkle", [(0, 0.5), (0.12, 0.12), (0.5, 0), (0.12, -0.12), (0, -0.5), (-0.12, -0.12), (-0.5, 0), (-0.12, 0.12)],
            "figure #c79aff",
            0.1, 0.1, 0.01, (0.42, 0.56), 0.42)
    m.again("twinkle", "figure #c79aff", 0.1, 0.1, (-0.4, 0.5), 0.28)
    m.again("twinkle", "figure #8f5cff", 0.38, 0.1, (0, -0.22), 0.44)


@icon
def pet_treat(m):
    """A biscuit like a bone."""
    half = [(-0.3, 0.13), (-0.36, 0.3), (-0.52, 0.35), (-0.65, 0.24), (-0.62, 0.06), (-0.62, -0.06), (-0.65, -0.24), (-0.52, -0.35),
            (-0.36, -0.3), (-0.3, -0.13)]
    outline = list(smooth([*half, *[(-x, y) for x, y in reversed(half)]], 3))
    m.lean = -32
    m.plate("biscuit", outline, "figure #d98a3c", 0, 0.24, 0.05)
    m.plate("biscuit_top", [(x * 0.84, y * 0.72) for x, y in outline], "figure #ffc873", 0.1, 0.1, 0.02)
    for x in (-0.2, 0, 0.2):
        m.add("sphere 8", "figure #9c5424", (x, 0, 0.15), (0.09, 0.09, 0.06))


@icon
def relic(m):
    """An old urn."""
    m.add("egg 0.1", "figure #c8663a", (0, -0.06, 0), (0.86, 0.86, 0.8))
    m.add("cylinder 14 0.8", "figure #8a3c24", (0, -0.5, 0), (0.52, 0.14, 0.5))
    m.add("cylinder 14 1.25", "figure #c8663a", (0, 0.42, 0), (0.4, 0.22, 0.4))
    m.add("hoop 0.2", GOLD, (0, 0.54, 0), (0.66, 0.6, 0.62))
    m.add("hoop 0.09", GOLD, (0, 0.12, 0), (0.92, 1.4, 0.86))
    for x in (-0.3, 0, 0.3):
        m.add("sphere 8", "figure #3fd0c0", (x, -0.12, 0.4 - abs(x) * 0.3), (0.2, 0.2, 0.1))
    m.pair("horn 180 0.16 1", "figure #8a3c24", (0.47, 0.3, 0), (0.4, 0.26, 0.12), (0, 0, -90))


@icon
def story_pass(m):
    """A key to the better rewards of the story."""
    m.lean = 40
    m.add("hoop 0.34", GOLD, (0, 0.42, 0), (0.62, 0.5, 0.62), (90, 0, 0))
    m.add("cylinder 10 1", GOLD, (0, -0.16, 0), (0.16, 0.84, 0.16))
    m.add("sphere 10", "metal #ff5a8a", (0, 0.42, 0), (0.24, 0.24, 0.2))
    for y, long in ((-0.5, 0.32), (-0.28, 0.24)):
        m.add("roundBox 0.2", GOLD, (long / 2, y, 0), (long, 0.15, 0.14))


@icon
def teleport_ticket(m):
    """A scroll with the sign of the teleport stones."""
    m.lean = 12
    m.add("roundBox 0.06", "figure #f3e2b8", (0, 0, 0), (0.66, 0.74, 0.06))
    for y in (-0.4, 0.4):
        m.add("cylinder 12", "figure #dcbf80", (0, y, 0.03), (0.2, 0.76, 0.2), (0, 0, 90))
        m.pair("sphere 10", "metal #f0c04a", (0.43, y, 0.03), (0.16, 0.16, 0.16))
    m.add("hoop 0.24", "solid #2f6cf0", (0, 0, 0.05), (0.54, 0.3, 0.54), (90, 0, 0))
    m.add("sphere 10", "solid #8a5cf6", (0, 0, 0.06), (0.22, 0.22, 0.08))


@icon
def upgrade_stone(m):
    """Crystals that make slots stronger."""
    for x, y, size, turn in ((0, 0.14, 1, 0), (0.3, -0.12, 0.6, -26), (-0.3, -0.14, 0.56, 28)):
        z = 0 if size == 1 else 0.16
        a = math.radians(turn)
        m.add("cone 6", "metal #6cc0ff", (x - 0.3 * size * math.sin(a), y + 0.3 * size * math.cos(a), z),
              (0.5 * size, 0.52 * size, 0.5 * size), (0, 0, turn))
        m.add("cylinder 6 0.7", "metal #2f86f0", (x + 0.2 * size * math.sin(a), y - 0.2 * size * math.cos(a), z),
              (0.5 * size, 0.5 * size, 0.5 * size),
              (180, 0, turn))
    m.add("rock 3", "figure #5d5a6c", (0, -0.46, 0.02), (0.98, 0.3, 0.66))
