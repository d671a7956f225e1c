"""Where players can go: the screens behind the buttons, and the modes."""

from things.drawing import BLUE, CREAM, DARK_WOOD, GOLD, GREEN, INK, IRON, LEATHER, RED, WHITE, WOOD, icon, mirrored, ring, smooth
from things.purse import helmet

CHECK = [(-0.5, 0.04), (-0.34, 0.2), (-0.12, -0.04), (0.34, 0.42), (0.5, 0.26), (-0.12, -0.36)]
CROSS = [(-0.5, 0.32), (-0.32, 0.5), (0, 0.18), (0.32, 0.5), (0.5, 0.32), (0.18, 0), (0.5, -0.32), (0.32, -0.5), (0, -0.18),
         (-0.32, -0.5), (-0.5, -0.32),
         (-0.18, 0)]
STAR = [place for a, b in zip(ring(5, 0.5), ring(5, 0.25, first=36)) for place in (a, b)]


# ---- screens ----

@icon
def shop(m):
    """A market stall."""
    m.add("roundBox 0.08", WOOD, (0, -0.34, 0), (1.06, 0.44, 0.5))
    m.add("roundBox 0.1", "figure #dba86c", (0, -0.1, 0.04), (1.2, 0.1, 0.64))
    m.pair("cylinder 8 1", DARK_WOOD, (0.5, 0.16, 0.1), (0.08, 0.5, 0.08))
    for i in range(5):
        paint = (RED, WHITE)[i % 2]
        x = 0.26 * (i - 2)
        m.add("roundBox 0.1", paint, (x, 0.44, 0.1), (0.27, 0.36, 0.56), (-24, 0, 0))
        m.add("sphere 12", paint, (x, 0.26, 0.36), (0.27, 0.26, 0.12))
    for x, color in ((-0.3, "#ff8a24"), (0, "#6cc84a"), (0.3, "#f5d040")):
        m.add("sphere 10", f"figure {color}", (x, 0.02, 0.2), (0.26, 0.22, 0.22))


@icon
def bag(m):
    """What the hero carries."""
    m.add("roundBox 0.3", "figure #2f9a8c", (0, -0.08, 0), (0.96, 1.0, 0.62))
    m.add("roundBox 0.3", "figure #2f9a8c", (0, 0.3, 0.04), (0.9, 0.5, 0.66))
    m.add("roundBox 0.3", LEATHER, (0, 0.22, 0.28), (0.96, 0.42, 0.2))
    m.add("roundBox 0.25", "figure #1f7468", (0, -0.32, 0.32), (0.66, 0.4, 0.22))
    m.add("roundBox 0.2", GOLD, (0, 0.0, 0.4), (0.2, 0.24, 0.1))
    m.add("cylinder 12", "figure #ffd98a", (0, 0.64, 0), (0.3, 0.96, 0.3), (0, 0, 90))
    m.pair("hoop 0.3", RED, (0.28, 0.64, 0), (0.36, 0.36, 0.36), (0, 0, 90))


@icon
def story(m):
    """The map on which a cross marks where it goes on."""
    m.lean = 6
    for x, color, turn in ((-0.42, "#f6dfa8", 14), (0, "#ffefc8", -14), (0.42, "#f6dfa8", 14)):
        m.add("roundBox 0.05", f"figure {color}", (x, 0, 0), (0.45, 0.96, 0.05), (0, turn, 0))
    m.plate("cross", CROSS, RED, 0.12, 0.1, 0.02, (0.38, 0.2), 0.44)
    for x, y in ((-0.46, -0.3), (-0.26, -0.14), (-0.04, -0.18), (0.14, -0.02)):
        m.add("sphere 8", "solid #8a4a2c", (x, y, 0.08), (0.13, 0.13, 0.08))
    m.plate("hill", [(-0.22, -0.1), (-0.06, 0.14), (0.06, 0.0), (0.12, 0.08), (0.24, -0.1)], "solid #58a844", 0.08, 0.05, 0.01,
            (-0.36, 0.2), 1.1)


@icon
def quests(m):
    """A board with what is to be done today."""
    m.add("roundBox 0.08", DARK_WOOD, (0, -0.02, -0.04), (0.92, 1.14, 0.12))
    m.add("roundBox 0.04", CREAM, (0, -0.06, 0.04), (0.74, 0.94, 0.06))
    m.add("roundBox 0.25", IRON, (0, 0.52, 0.06), (0.4, 0.2, 0.16))
    for y, paint in ((0.2, GREEN), (-0.1, GREEN), (-0.4, "figure #c9b08a")):
        m.plate("check", CHECK, paint, 0.1, 0.06, 0.02, (-0.2, y), 0.27)
        m.add("roundBox 0.3", "solid #b08a66", (0.14, y, 0.07), (0.3, 0.08, 0.04))


@icon
def modes(m):
    """A signpost."""
    m.add("cylinder 10 0.9", DARK_WOOD, (0, -0.06, -0.1), (0.17, 1.3, 0.17))
    m.add("sphere 10", GOLD, (0, 0.62, -0.1), (0.2, 0.2, 0.2))
    board = [(-0.46, 0.15), (0.3, 0.15), (0.52, 0), (0.3, -0.15), (-0.46, -0.15)]
    m.plate("board", board, RED, 0.04, 0.14, 0.02, (0.1, 0.38))
    m.plate("board", board, "figure #ffd04a", 0.04, 0.14, 0.02, (-0.1, 0.04), 1, 180)
    m.plate("board", board, BLUE, 0.04, 0.14, 0.02, (0.08, -0.3), 0.94)
    m.add("rock 5", "figure #8f8a9a", (0, -0.64, 0), (0.6, 0.2, 0.44))


@icon
def battle_pass(m):
    """The season's colours."""
    m.add("cylinder 10 1", GOLD, (0, 0.5, 0.02), (0.12, 1.1, 0.12), (0, 0, 90))
    m.pair("sphere 10", GOLD, (0.55, 0.5, 0.02), (0.2, 0.2, 0.2))
    m.plate("pennant", mirrored([(0, 0.5), (0.44, 0.5), (0.44, -0.6), (0, -0.32)]), "figure #7a2ed0", 0, 0.1, 0.02)
    m.plate("pennant_inner", mirrored([(0, 0.38), (0.34, 0.38), (0.34, -0.42), (0, -0.2)]), "figure #a866f4", 0.05, 0.05, 0.01)
    m.plate("star", STAR, GOLD, 0.1, 0.14, 0.03, (0, 0.1), 0.64)


@icon
def letter(m):
    m.lean = 5
    m.plate("envelope", [(-0.6, 0.4), (0.6, 0.4), (0.6, -0.4), (-0.6, -0.4)], "figure #fff0cc", 0, 0.12, 0.03)
    m.plate("envelope_flap", [(-0.57, 0.39), (0.57, 0.39), (0.06, -0.06), (-0.06, -0.06)], "figure #ffd98a", 0.07, 0.08, 0.02)
    m.add("cylinder 16 0.9", RED, (0, -0.02, 0.14), (0.34, 0.12, 0.34), (90, 0, 0))
    m.plate("star", STAR, "figure #ff9a8a", 0.21, 0.04, 0.03, (0, -0.02), 0.2)


@icon
def no_letters(m):
    """An open box, and nothing in it."""
    m.add("cylinder 10 0.9", DARK_WOOD, (0, -0.42, -0.1), (0.18, 0.7, 0.18))
    m.add("cylinder 20 1", "figure #3f8ad8", (0, 0.22, 0), (0.6, 0.8, 0.6), (90, 0, 0))
    m.add("roundBox 0.08", "figure #3f8ad8", (0, 0.06, 0), (0.6, 0.36, 0.8))
    m.add("cylinder 20 1", "solid #2a2440", (0, 0.22, 0.4), (0.46, 0.04, 0.46), (90, 0, 0))
    m.add("roundBox 0.05", "solid #2a2440", (0, 0.08, 0.4), (0.46, 0.24, 0.04))
    m.add("roundBox 0.1", "figure #5aa4ee", (0, -0.2, 0.62), (0.58, 0.07, 0.46), (20, 0, 0))
    m.add("cylinder 8 1", IRON, (0.36, 0.3, 0.1), (0.07, 0.4, 0.07))
    m.plate("flag", [(0, 0.12), (0.26, 0.12), (0.26, -0.12), (0, -0.12)], RED, 0.1, 0.06, 0.01, (0.36, 0.44))


@icon
def settings(m):
    """A wheel of the mill."""
    teeth = []
    for i in range(8):
        teeth += [place for far, turn in ((0.44, -14), (0.6, -9), (0.6, 9), (0.44, 14)) for place in ring(1, far, first=45 * i + turn)]
    m.plate("wheel", teeth, "metal #7f93b4", 0, 0.24, 0.04)
    m.add("hoop 0.2", "metal #b9c8de", (0, 0, 0.12), (0.78, 0.3, 0.78), (90, 0, 0))
    m.add("cylinder 16 1", "solid #37405a", (0, 0, 0.1), (0.36, 0.1, 0.36), (90, 0, 0))


@icon
def gift(m):
    m.add("roundBox 0.06", "figure #e8443c", (0, -0.16, 0), (0.92, 0.7, 0.8))
    m.add("roundBox 0.08", "figure #ff6a58", (0, 0.22, 0), (1.04, 0.24, 0.92))
    m.add("roundBox 0.06", "figure #ffd84a", (0, -0.1, 0), (0.22, 0.86, 0.96))
    m.pair("hoop 0.3", "figure #ffd84a", (0.24, 0.46, 0), (0.46, 0.5, 0.28), (90, 0, 24))
    m.add("sphere 10", "figure #ffb52e", (0, 0.4, 0.02), (0.24, 0.22, 0.24))


@icon
def advert(m):
    """Moving pictures."""
    m.add("roundBox 0.12", "figure #3a3450", (0, -0.1, 0), (1.16, 0.84, 0.2))
    m.add("roundBox 0.1", "figure #58c0ff", (0, -0.1, 0.08), (0.8, 0.62, 0.1))
    m.plate("play", [(-0.17, 0.24), (0.2, 0), (-0.17, -0.24)], WHITE, 0.16, 0.1, 0.02, (0.02, -0.1), 1.1)
    for x in (-0.48, 0.48):
        for y in (-0.36, -0.1, 0.16):
            m.add("roundBox 0.2", "solid #fff1d2", (x, y, 0.1), (0.11, 0.13, 0.04))


# ---- modes ----

@icon
def tower(m):
    stone, light = "figure #b9b4c4", "figure #ece6f0"
    m.add("cylinder 14 0.8", stone, (0, -0.2, 0), (0.84, 0.84, 0.84))
    m.add("cylinder 14 1.25", light, (0, 0.28, 0), (0.78, 0.2, 0.78))
    m.around("roundBox 0.12", light, 7, 0.45, 0.46, (0.24, 0.22, 0.14))
    m.add("cone 12", "figure #e0483c", (0, 0.68, 0), (0.8, 0.5, 0.8))
    m.add("sphere 8", GOLD, (0, 0.95, 0), (0.15, 0.15, 0.15))
    m.add("roundBox 0.3", INK, (0, -0.44, 0.39), (0.28, 0.4, 0.12))
    m.add("roundBox 0.3", "glow #ffd24a", (0, 0.02, 0.35), (0.17, 0.24, 0.1))


@icon
def essence_hunt(m):
    """The glade's tree above its well."""
    m.add("cylinder 16 0.9", "figure #5cae3c", (0, -0.52, 0), (1.16, 0.2, 0.9))
    m.add("cylinder 10 0.6", DARK_WOOD, (0, -0.16, -0.1), (0.28, 0.64, 0.28))
    for x, y, size in ((-0.32, 0.26, 0.62), (0.32, 0.26, 0.62), (0, 0.48, 0.74), (0, 0.2, 0.6)):
        m.add("sphere 14", "figure #ff8ac0" if y != 0.48 else "figure #ffaed4", (x, y, -0.08), (size, size * 0.86, size * 0.8))
    m.add("sphere 14", "glow #4fe8e0", (0, -0.42, 0.32), (0.6, 0.12, 0.3))
    m.add("egg 0.9", "glow #b4fff4", (0, -0.2, 0.42), (0.18, 0.28, 0.14))


@icon
def boss_raid(m):
    """The king of the board on which it is fought."""
    dark = "figure #6a34c0"
    m.add("cylinder 16 0.8", dark, (0, -0.56, 0), (1.0, 0.2, 1.0))
    m.add("cylinder 16 0.6", "figure #8a52e4", (0, -0.26, 0), (0.76, 0.46, 0.76))
    m.add("hoop 0.24", GOLD, (0, -0.02, 0), (0.68, 0.5, 0.68))
    m.add("cylinder 16 1.6", dark, (0, 0.2, 0), (0.54, 0.36, 0.54))
    m.around("cone 6", GOLD, 7, 0.4, 0.46, (0.26, 0.28, 0.16), 360, 8)
    m.add("sphere 10", "figure #b88cff", (0, 0.48, 0), (0.44, 0.34, 0.44))
    m.add("roundBox 0.2", GOLD, (0, 0.76, 0), (0.14, 0.36, 0.12))
    m.add("roundBox 0.2", GOLD, (0, 0.78, 0), (0.36, 0.13, 0.12))
    for x in (-0.15, 0.15):
        m.add("sphere 8", "glow #ff5aa0", (x, 0.2, 0.36), (0.17, 0.12, 0.1), (0, 0, -20 if x < 0 else 20))


@icon
def arena(m):
    """The helmet of those who fight there."""
    helmet(m, (0, 0), 1.2)
    m.plate("eye_slot", [(0.02, 0.1), (0.34, 0.14), (0.34, 0.02), (0.06, -0.02)], INK, 0.22, 0.04, 0.01, (0, 0), 1.2)


@icon
def portal(m):
    """A stone circle that leads to the others."""
    m.add("hoop 0.2", "figure #8f8aa0", (0, 0, 0), (1.12, 0.9, 1.12), (90, 0, 0))
    m.add("cylinder 20 1", "glow #3f9cff", (0, 0, -0.02), (0.84, 0.06, 0.84), (90, 0, 0))
    m.add("hoop 0.2", "glow #a8f0ff", (0, 0, 0.04), (0.56, 0.3, 0.56), (90, 0, 0))
    m.add("sphere 10", "glow #ffffff", (0, 0, 0.06), (0.2, 0.2, 0.1))
    m.add("roundBox 0.12", "figure #6d687e", (0, -0.56, 0), (0.9, 0.2, 0.5))


@icon
def gate(m):
    """Shut, until the boss before it falls."""
    arch = mirrored([(0, 0.6), (0.3, 0.54), (0.52, 0.34), (0.6, 0.04), (0.6, -0.56), (0, -0.56)])
    m.plate("gate_arch", arch, "figure #a39cae", 0, 0.22, 0.03)
    m.plate("gate_wings", [(x * 0.74, y * 0.76 - 0.08) for x, y in arch], "figure #8a5230", 0.1, 0.1, 0.02)
    m.add("roundBox 0.1", INK, (0, -0.08, 0.16), (0.05, 0.86, 0.03))
    for y in (0.1, -0.3):
        m.add("roundBox 0.2", IRON, (0, y, 0.16), (0.86, 0.1, 0.06))
    m.add("sphere 10", GOLD, (0, -0.1, 0.2), (0.24, 0.24, 0.12))


@icon
def bonfire(m):
    for turn in (24, -24):
        m.add("cylinder 8 1", DARK_WOOD if turn > 0 else WOOD, (0, -0.44, 0.1 if turn > 0 else -0.06), (0.22, 1.1, 0.22), (0, 0, 90 + turn))
    flames(m, (0, -0.42), 1.15)


def flames(m, foot, size):
    outline = list(smooth([(0.02, 1), (0.2, 0.72), (0.4, 0.56), (0.42, 0.26), (0.22, 0.02), (-0.2, 0.02), (-0.42, 0.24),
                           (-0.38, 0.54), (-0.24, 0.5), (-0.14, 0.74)], 3))
    for part, color, z in ((1, "figure #f2481e", 0), (0.7, "glow #ff9a1e", 0.1), (0.4, "glow #fff08a", 0.16)):
        m.plate("flame", outline, color, z, 0.16, 0.03, (foot[0], foot[1] + 0.02 * (1 - part)), size * part)


@icon
def flame(m):
    flames(m, (0, 0), 1)


@icon
def forge(m):
    """Where pickaxes are made: an anvil."""
    body = [(-0.62, 0.3), (0.52, 0.3), (0.52, 0.08), (0.2, 0.0), (0.16, -0.2), (0.36, -0.4), (-0.32, -0.4), (-0.12, -0.2),
            (-0.18, 0.0), (-0.42, 0.1)]
    m.plate("anvil", body, "metal #6d7a94", 0, 0.42, 0.04)
    m.add("roundBox 0.1", "metal #aab8cc", (0.0, 0.3, 0), (1.0, 0.08, 0.42))
    m.add("roundBox 0.12", "glow #ff8a2a", (0.06, 0.38, 0), (0.6, 0.12, 0.16))


@icon
def merge(m):
    """Three become one."""
    m.plate("merge_arrow", [(-0.16, -0.1), (-0.16, 0.16), (-0.36, 0.16), (0, 0.56), (0.36, 0.16), (0.16, 0.16), (0.16, -0.1)], GOLD,
            0.04, 0.2, 0.03, (0, 0.12))
    for x in (-0.44, 0, 0.44):
        m.add("roundBox 0.2", "figure #4a9ff0", (x, -0.3, 0), (0.38, 0.38, 0.24))
        m.add("roundBox 0.2", "figure #a8d8ff", (x, -0.3, 0.1), (0.24, 0.24, 0.08))
