"""What stands beside words: time, locks, honours, and the settings."""

import math

from things.drawing import BLUE, BRASS, CREAM, DARK_WOOD, GOLD, GREEN, INK, ORANGE, PAPER, PINK, RED, WHITE, WOOD, icon, mirrored, ring, smooth
from things.places import CROSS, STAR
from things.stats import HEART, sword


# ---- time ----

@icon
def time_left(m):
    """An hourglass."""
    for y in (-0.56, 0.56):
        m.add("cylinder 16 1", "figure #b8702e", (0, y, 0), (0.86, 0.16, 0.7))
    m.add("cone 14", "figure #c8ecff", (0, -0.22, 0), (0.66, 0.56, 0.56))
    m.add("cone 14", "figure #c8ecff", (0, 0.22, 0), (0.66, 0.56, 0.56), (180, 0, 0))
    m.add("cone 14", "figure #ffb52e", (0, -0.34, 0.07), (0.5, 0.3, 0.5))
    m.add("cone 14", "figure #ffb52e", (0, 0.2, 0.07), (0.44, 0.36, 0.5), (180, 0, 0))
    m.pair("cylinder 8 1", GOLD, (0.38, 0, 0), (0.08, 1.0, 0.08))


@icon
def watch(m):
    """Counts how long a fight lasts."""
    m.add("cylinder 24 1", "figure #e0483c", (0, -0.08, 0), (1.12, 0.2, 1.12), (90, 0, 0))
    m.add("cylinder 24 1", WHITE, (0, -0.08, 0.08), (0.84, 0.1, 0.84), (90, 0, 0))
    m.add("roundBox 0.2", "figure #b83030", (0, 0.58, 0), (0.24, 0.2, 0.18))
    m.add("roundBox 0.2", "figure #b83030", (0.46, 0.4, 0), (0.18, 0.16, 0.16), (0, 0, -45))
    m.add("roundBox 0.3", INK, (0, 0.06, 0.15), (0.09, 0.34, 0.05))
    m.add("roundBox 0.3", INK, (0.1, -0.08, 0.15), (0.28, 0.09, 0.05))


# ---- shut, found, done ----

@icon
def lock(m):
    m.add("horn 180 0.2 1", "metal #a9b7cc", (0, 0.26, 0), (0.74, 0.52, 0.16))
    m.pair("cylinder 10 1", "metal #a9b7cc", (0.3, 0.0, 0), (0.14, 0.3, 0.14))
    m.add("roundBox 0.14", "figure #ffb726", (0, -0.26, 0), (0.96, 0.72, 0.36))
    m.add("sphere 10", INK, (0, -0.2, 0.17), (0.22, 0.22, 0.08))
    m.add("roundBox 0.2", INK, (0, -0.34, 0.18), (0.1, 0.24, 0.05))


@icon
def way_out(m):
    """A door that stands open, and an arrow."""
    m.add("roundBox 0.06", "figure #8a5230", (-0.14, 0, -0.1), (0.9, 1.2, 0.14))
    m.add("roundBox 0.04", "glow #fff0a8", (-0.14, -0.03, -0.04), (0.68, 1.04, 0.1))
    m.add("roundBox 0.05", "figure #c8843e", (-0.42, -0.05, 0.2), (0.1, 1.08, 0.5))
    m.plate("arrow_out", [(-0.4, 0.1), (0.04, 0.1), (0.04, 0.3), (0.46, 0), (0.04, -0.3), (0.04, -0.1), (-0.4, -0.1)], GREEN, 0.3,
            0.14, 0.02, (0.28, -0.04),
            0.96)


@icon
def broom(m):
    """Sweeps floors that were cleared before."""
    m.lean = -36
    m.add("cylinder 10 1", "figure #8a5230", (0, 0.3, 0), (0.11, 1.0, 0.11))
    m.add("cylinder 12 0.4", "figure #f0b83e", (0, -0.46, 0), (0.76, 0.6, 0.36))
    m.add("hoop 0.3", RED, (0, -0.2, 0), (0.42, 0.5, 0.34))
    for x in (-0.2, 0, 0.2):
        m.add("roundBox 0.3", "figure #b87a1e", (x, -0.58, 0.14), (0.04, 0.36, 0.05), (0, 0, x * 40))


@icon
def search(m):
    m.lean = 42
    m.add("cylinder 10 0.9", "figure #8a5230", (0, -0.5, 0), (0.18, 0.66, 0.18))
    m.add("cylinder 24 1", "figure #bfeaff", (0, 0.2, 0), (0.76, 0.08, 0.76), (90, 0, 0))
    m.add("hoop 0.16", GOLD, (0, 0.2, 0), (0.98, 0.9, 0.98), (90, 0, 0))
    m.add("horn 70 0.16 0.5", WHITE, (-0.12, 0.36, 0.07), (0.24, 0.2, 0.04), (0, 0, 60))


@icon
def die(m):
    """Rolls again."""
    m.add("roundBox 0.16", "figure #fff4dc", (0, 0, 0), (0.86, 0.86, 0.86))
    for u, v in ((-0.24, 0.24), (0.24, -0.24), (0, 0), (0.24, 0.24), (-0.24, -0.24)):
        m.add("sphere 10", "solid #d8322e", (u, v, 0.43), (0.19, 0.19, 0.05))
    for v in (-0.2, 0.2):
        m.add("sphere 10", "solid #d8322e", (0.43, v, -v), (0.05, 0.19, 0.19))


@icon
def odds(m):
    """How likely what is: a wheel, in the colours of what is common and rare."""
    first = 0
    for name, part, color in (("widest", 150, "#f4ead8"), ("wide", 105, "#3f9cf2"), ("narrow", 65, "#a25cf4"),
                              ("narrowest", 40, "#ffb52e")):
        arc = [next(ring(1, 0.6, first=first + part * step / 12)) for step in range(13)]
        m.plate(f"sector_{name}", [(0, 0), *arc], f"figure {color}", 0, 0.2, 0.01)
        first += part
    m.add("hoop 0.1", "figure #8a4a26", (0, 0, 0.02), (1.34, 1.5, 1.34), (90, 0, 0))
    m.add("sphere 12", "figure #8a4a26", (0, 0, 0.1), (0.24, 0.24, 0.16))
    m.plate("pointer", [(-0.2, 0.2), (0.2, 0.2), (0, -0.28)], RED, 0.22, 0.14, 0.03, (0, 0.62))


@icon
def quill(m):
    """Writes another name."""
    m.lean = -34
    vane = list(smooth([(0.02, 0.7), (0.22, 0.46), (0.24, 0.06), (0.08, -0.22), (-0.1, -0.2), (-0.24, 0.1), (-0.16, 0.5)], 3))
    m.plate("vane", vane, "figure #58a8f4", 0, 0.1, 0.03)
    m.add("cylinder 8 1", CREAM, (0, -0.06, 0.06), (0.07, 1.2, 0.05))
    m.plate("nib", [(-0.08, 0.1), (0.08, 0.1), (0, -0.24)], INK, 0.04, 0.1, 0.01, (0, -0.62))


@icon
def hand(m):
    """Shows where to touch: the glove of a hero."""
    m.lean = 14
    m.add("roundBox 0.3", WHITE, (0.06, -0.16, 0), (0.66, 0.54, 0.34))
    m.add("capsule 3", WHITE, (-0.16, 0.3, 0.02), (0.25, 0.8, 0.26))
    for x, y in ((0.08, 0.12), (0.26, 0.08), (0.4, 0.0)):
        m.add("capsule 2", WHITE, (x, y, 0.06), (0.22, 0.34, 0.24))
    m.add("capsule 2", WHITE, (-0.34, -0.06, 0.06), (0.22, 0.5, 0.24), (0, 0, 40))
    m.add("cylinder 14 1.1", RED, (0.06, -0.52, 0), (0.56, 0.26, 0.4))
    m.add("hoop 0.14", GOLD, (0.06, -0.4, 0), (0.66, 0.8, 0.46))


@icon
def alarm(m):
    """Somebody has seen the hero."""
    m.plate("alarm", mirrored([(0, 0.64), (0.2, 0.6), (0.12, -0.2), (0, -0.2)]), "figure #ff4a2e", 0, 0.26, 0.03)
    m.add("sphere 12", "figure #ff4a2e", (0, -0.46, 0), (0.32, 0.32, 0.26))


@icon
def here(m):
    """A pin on a map."""
    m.plate("pin", list(smooth(mirrored([(0, 0.66), (0.32, 0.54), (0.42, 0.22), (0.24, -0.16), (0, -0.62)]), 3)), RED, 0, 0.24, 0.05)
    m.add("sphere 14", WHITE, (0, 0.24, 0.12), (0.34, 0.34, 0.16))


# ---- honours ----

@icon
def cup(m):
    """The arena's points."""
    m.add("egg 0", GOLD, (0, 0.16, 0), (0.82, 0.86, 0.7))
    m.add("cylinder 16 1", "metal #ffe08a", (0, 0.42, 0), (0.92, 0.3, 0.78))
    m.add("cylinder 16 1", "figure #9a5a14", (0, 0.58, 0), (0.72, 0.03, 0.6))
    m.pair("hoop 0.2", GOLD, (0.46, 0.26, 0), (0.5, 0.4, 0.5), (90, 0, 0))
    m.add("cylinder 10 1", BRASS, (0, -0.32, 0), (0.16, 0.24, 0.16))
    m.add("cylinder 14 0.8", "figure #7a3f24", (0, -0.5, 0), (0.62, 0.2, 0.54))
    m.plate("star", STAR, "figure #fff6d0", 0.38, 0.1, 0.03, (0, 0.18), 0.4)


@icon
def broken_heart(m):
    """A fight that was lost."""
    left = [(0, 0.3), (-0.24, 0.46), (-0.48, 0.36), (-0.54, 0.1), (-0.36, -0.18), (0, -0.5), (0.08, -0.26), (-0.1, -0.08), (0.08, 0.1)]
    m.plate("half_heart", left, "figure #a83a5a", 0, 0.26, 0.05, (-0.08, 0), 1, 10)
    m.plate("other_half", [(0, 0.3), (0.24, 0.46), (0.48, 0.36), (0.54, 0.1), (0.36, -0.18), (0.04, -0.46), (0.12, -0.24),
                           (-0.06, -0.06), (0.12, 0.12)],
            "figure #c4506e", 0, 0.26, 0.05, (0.1, -0.02), 1, -10)


@icon
def crown(m):
    """Who is ahead."""
    outline = [(-0.56, -0.34), (-0.64, 0.36), (-0.3, 0.06), (0, 0.56), (0.3, 0.06), (0.64, 0.36), (0.56, -0.34)]
    m.plate("crown", outline, GOLD, 0, 0.26, 0.04)
    m.add("roundBox 0.2", BRASS, (0, -0.32, 0.02), (1.2, 0.18, 0.32))
    for x, y, color in ((-0.64, 0.4, "#ff5a8a"), (0, 0.62, "#58c0ff"), (0.64, 0.4, "#ff5a8a"), (0, -0.06, "#ff5a8a")):
        m.add("sphere 10", f"figure {color}", (x, y, 0.06 if y > 0 else 0.14), (0.2, 0.2, 0.2))


def medal(number, metal, light, cloth):
    def draw(m):
        m.plate("medal_left", [(-0.36, 0.64), (-0.06, 0.64), (0.14, 0.1), (-0.12, 0.06)], cloth, -0.06, 0.06, 0.01)
        m.plate("medal_right", [(0.36, 0.64), (0.06, 0.64), (-0.14, 0.1), (0.12, 0.06)], cloth, -0.03, 0.06, 0.01)
        m.add("cylinder 26 0.94", metal, (0, -0.18, 0), (0.9, 0.18, 0.9), (90, 0, 0))
        m.add("cylinder 26 0.94", light, (0, -0.18, 0.08), (0.66, 0.08, 0.66), (90, 0, 0))
        strokes = {1: ((0, 0, 0.1, 0.4, 0), (-0.08, 0.12, 0.1, 0.2, -45)), 2: ((-0.09, 0, 0.09, 0.4, 0), (0.09, 0, 0.09, 0.4, 0)),
                   3: ((-0.16, 0, 0.08, 0.4, 0), (0, 0, 0.08, 0.4, 0), (0.16, 0, 0.08, 0.4, 0))}[number]
        for x, y, wide, high, turn in strokes:
            m.add("roundBox 0.2", INK, (x, -0.18 + y, 0.13), (wide, high, 0.06), (0, 0, turn))
    draw.__name__ = f"medal_{number}"
    icon(draw)


medal(1, "metal #ffc21e", "figure #ffe27a", RED)
medal(2, "metal #a8b8cc", "figure #e8f0f8", BLUE)
medal(3, "metal #b8703a", "figure #eaa870", GREEN)


@icon
def points(m):
    """For quests and the pass."""
    m.plate("star", STAR, "figure #ffc21e", 0, 0.3, 0.03, (0, 0), 1.2)
    m.plate("star", STAR, "figure #fff0a0", 0.11, 0.16, 0.03, (0, 0), 0.66)


@icon
def floors(m):
    """How high he has climbed."""
    m.add("cylinder 8 1", DARK_WOOD, (-0.34, 0, 0), (0.11, 1.3, 0.11))
    m.add("sphere 8", GOLD, (-0.34, 0.68, 0), (0.17, 0.17, 0.17))
    m.plate("big_flag", [(0, 0.34), (0.86, 0.26), (0.62, 0.02), (0.86, -0.22), (0, -0.3)], RED, 0, 0.1, 0.02, (-0.3, 0.28))
    for x, y, high in ((0.02, -0.54, 0.18), (0.28, -0.46, 0.34), (0.54, -0.38, 0.5)):
        m.add("roundBox 0.1", "figure #a39cae", (x, y, 0), (0.26, high, 0.3))


@icon
def trumpet(m):
    m.lean = 30
    m.add("cylinder 10 1", GOLD, (-0.12, 0, 0), (0.11, 1.0, 0.11), (0, 0, 90))
    m.add("cylinder 16 0.3", GOLD, (0.5, 0, 0), (0.56, 0.46, 0.56), (0, 0, 90))
    m.add("hoop 0.12", "metal #ffe08a", (0.74, 0, 0), (0.66, 0.6, 0.66), (0, 0, 90))
    m.add("cylinder 10 1.6", GOLD, (-0.66, 0, 0), (0.14, 0.12, 0.14), (0, 0, 90))
    m.plate("cloth", mirrored([(0, 0), (0.24, 0), (0.24, -0.5), (0, -0.36)]), RED, 0, 0.06, 0.01, (-0.14, -0.04))


# ---- the account, and the settings ----

@icon
def sound(m):
    """A bell."""
    m.add("egg 0.5", GOLD, (0, 0.12, 0), (0.8, 0.9, 0.7))
    m.add("cylinder 18 0.8", GOLD, (0, -0.26, 0), (1.04, 0.34, 0.86))
    m.add("hoop 0.1", BRASS, (0, -0.42, 0), (1.14, 0.8, 0.94))
    m.add("sphere 10", DARK_WOOD, (0, -0.5, 0.1), (0.28, 0.26, 0.26))
    m.add("hoop 0.3", BRASS, (0, 0.6, 0), (0.26, 0.4, 0.26), (90, 0, 0))


@icon
def music(m):
    m.add("sphere 14", "figure #2f86ea", (-0.14, -0.4, 0), (0.52, 0.4, 0.3), (0, 0, 20))
    m.add("roundBox 0.2", "figure #2f86ea", (0.06, 0.1, 0), (0.12, 1.04, 0.14))
    m.plate("tail", list(smooth([(0, 0.56), (0.2, 0.34), (0.42, 0.2), (0.4, -0.12), (0.28, 0.06), (0.02, 0.2)], 3)),
            "figure #2f86ea", 0, 0.14, 0.02,
            (0.06, 0.06))


@icon
def vibration(m):
    """A phone that trembles."""
    phone_body(m, (0, 0), 0.86)
    for side in (-1, 1):
        for x, high in ((0.46, 0.5), (0.62, 0.3)):
            m.add("capsule 4", ORANGE, (side * x, 0, 0), (0.09, high, 0.09))


def phone_body(m, at, size):
    m.add("roundBox 0.12", "figure #3f4a6e", (*at, 0), (0.66 * size, 1.24 * size, 0.16))
    m.add("roundBox 0.06", "figure #9fe0ff", (at[0], at[1] + 0.04 * size, 0.06), (0.52 * size, 0.94 * size, 0.08))
    m.add("sphere 8", WHITE, (at[0], at[1] - 0.52 * size, 0.08), (0.1, 0.1, 0.04))


@icon
def this_phone(m):
    phone_body(m, (0, 0), 1)


@icon
def cloud(m):
    """What the server keeps."""
    for x, y, size in ((-0.36, -0.1, 0.56), (0.38, -0.08, 0.54), (-0.08, 0.14, 0.74), (0.06, -0.14, 0.56)):
        m.add("sphere 16", "figure #eaf6ff", (x, y, 0), (size, size * 0.9, size * 0.7))
    m.again("merge_arrow", "figure #3a9af0", 0.34, 0.12, (0, -0.28), 0.8)


@icon
def language(m):
    """Two who talk."""
    bubble = list(smooth([(-0.5, 0.3), (0, 0.4), (0.5, 0.3), (0.54, 0), (0.46, -0.26), (0, -0.34), (-0.14, -0.32), (-0.36, -0.56),
                          (-0.36, -0.28),
                          (-0.54, 0)], 2))
    m.plate("bubble", bubble, "figure #3a9af0", -0.06, 0.14, 0.03, (0.18, 0.24), 0.86)
    m.plate("bubble", bubble, "figure #ffd04a", 0.1, 0.14, 0.03, (-0.18, -0.12), 0.86)
    for x in (-0.4, -0.18, 0.04):
        m.add("sphere 8", INK, (x, -0.1, 0.18), (0.12, 0.12, 0.05))


@icon
def save(m):
    """Put away safely: a strongbox."""
    m.add("roundBox 0.1", "metal #6d7f9c", (0, 0, 0), (1.08, 1.0, 0.7))
    m.add("roundBox 0.08", "figure #a8bad2", (0, 0, 0.32), (0.84, 0.78, 0.1))
    m.add("hoop 0.2", GOLD, (0, 0, 0.4), (0.5, 0.4, 0.5), (90, 0, 0))
    for turn in (0, 90):
        m.add("roundBox 0.2", GOLD, (0, 0, 0.4), (0.56, 0.08, 0.07), (0, 0, turn + 45))
    m.pair("roundBox 0.2", "figure #3f4a62", (0.38, -0.54, 0), (0.2, 0.14, 0.5))


@icon
def guide(m):
    """A book to look things up in."""
    m.add("roundBox 0.06", CREAM, (0.03, 0, 0), (0.8, 1.02, 0.26))
    for z in (-0.15, 0.15):
        m.add("roundBox 0.06", "figure #2f9a5a", (0, 0, z), (0.9, 1.14, 0.07))
    m.add("cylinder 10 1", "figure #1f6a3c", (-0.43, 0, 0), (0.34, 1.14, 0.34))
    m.add("horn 230 0.34 1", GOLD, (0.06, 0.18, 0.22), (0.36, 0.36, 0.07), (0, 0, -70))
    m.add("roundBox 0.2", GOLD, (0.06, -0.06, 0.22), (0.11, 0.16, 0.07))
    m.add("sphere 8", GOLD, (0.06, -0.26, 0.22), (0.15, 0.15, 0.08))


@icon
def support(m):
    """A bottle with a letter in it goes to those who made the game."""
    m.lean = -30
    m.add("capsule 1.7", "figure #58c4a8", (0, -0.16, 0), (0.6, 0.92, 0.56))
    m.add("cylinder 12 0.8", "figure #58c4a8", (0, 0.36, 0), (0.3, 0.3, 0.3))
    m.add("hoop 0.2", "figure #2f8a74", (0, 0.5, 0), (0.36, 0.5, 0.36))
    m.add("cylinder 10 1", "figure #c88a4a", (0, 0.6, 0), (0.22, 0.2, 0.22))
    m.add("roundBox 0.1", CREAM, (0, -0.18, 0.25), (0.34, 0.5, 0.08))
    m.add("roundBox 0.2", RED, (0, -0.18, 0.3), (0.36, 0.1, 0.04))


@icon
def privacy(m):
    """Nobody looks in: a mask."""
    outline = list(smooth(mirrored([(0, 0.2), (0.34, 0.3), (0.66, 0.34), (0.62, -0.02), (0.36, -0.3), (0.1, -0.12), (0, -0.08)]), 3))
    m.plate("mask", outline, "figure #5a3a9c", 0, 0.16, 0.03)
    m.pair("sphere 12", WHITE, (0.29, 0.04, 0.08), (0.3, 0.18, 0.06), (0, 0, 14))
    m.pair("horn 60 0.2 0.2", GOLD, (0.36, 0.28, 0.1), (0.4, 0.12, 0.05), (0, 0, 14))


@icon
def terms(m):
    """A sealed paper."""
    m.add("roundBox 0.05", CREAM, (0, 0.04, 0), (0.84, 1.12, 0.08))
    for y, long in ((0.4, 0.56), (0.2, 0.56), (0.0, 0.4)):
        m.add("roundBox 0.3", "solid #a8825a", (-0.02 if long > 0.5 else -0.1, y, 0.05), (long, 0.08, 0.04))
    m.plate("seal_band", [(-0.12, 0.1), (0.12, 0.1), (0.16, -0.3), (0, -0.2), (-0.16, -0.3)], "figure #a82a2a", 0.06, 0.05, 0.01,
            (0.2, -0.36))
    m.plate("seal", list(ring(12, 0.24)), RED, 0.1, 0.1, 0.03, (0.2, -0.3))


@icon
def news(m):
    """Somebody calls it out."""
    m.lean = -16
    m.add("cylinder 18 0.34", "figure #ff7a2e", (0.1, 0.08, 0), (0.9, 0.92, 0.9), (0, 0, 90))
    m.add("hoop 0.1", CREAM, (0.56, 0.08, 0), (0.98, 0.7, 0.98), (0, 0, 90))
    m.add("cylinder 12 1", CREAM, (-0.46, 0.08, 0), (0.4, 0.26, 0.4), (0, 0, 90))
    m.add("roundBox 0.2", "figure #7a3f24", (-0.12, -0.42, 0), (0.2, 0.46, 0.2), (0, 0, 12))


@icon
def forum(m):
    """A board on which everybody pins his notes."""
    m.pair("cylinder 8 1", DARK_WOOD, (0.46, -0.1, -0.04), (0.14, 1.3, 0.14))
    m.add("roundBox 0.06", WOOD, (0, 0.14, 0), (1.26, 0.86, 0.14))
    for x, y, wide, high, turn, paint in ((-0.3, 0.24, 0.4, 0.44, 6, CREAM), (0.24, 0.3, 0.42, 0.3, -5, "figure #ffd04a"),
                                          (0.28, -0.06, 0.36, 0.28, 4, "figure #8fd0ff")):
        m.add("roundBox 0.06", paint, (x, y, 0.09), (wide, high, 0.05), (0, 0, turn))
        m.add("sphere 8", RED, (x, y + high * 0.32, 0.14), (0.11, 0.11, 0.08))


@icon
def chat(m):
    """Others who play, and are glad to talk."""
    m.plate("round_bubble", list(smooth([(-0.5, 0.34), (0, 0.5), (0.5, 0.34), (0.6, 0), (0.5, -0.32), (0.04, -0.44), (-0.16, -0.42),
                                         (-0.5, -0.72), (-0.44, -0.34), (-0.6, 0)], 2)), PINK, 0, 0.2, 0.04)
    m.pair("sphere 10", WHITE, (0.2, 0.2, 0.1), (0.15, 0.2, 0.06))
    m.add("horn 130 0.16 1", WHITE, (0, 0.02, 0.1), (0.5, 0.5, 0.06), (0, 0, 205))


@icon
def account(m):
    """Somebody's head."""
    m.add("egg 0.4", "figure #4a7ab8", (0, -0.5, 0), (1.12, 0.6, 0.6))
    m.add("sphere 16", "figure #ffd8b0", (0, 0.16, 0.02), (0.76, 0.76, 0.66))
    m.add("sphere 16", "figure #8a5230", (0, 0.3, -0.06), (0.86, 0.66, 0.72))


@icon
def play_account(m):
    """The phone's own sign-in for games."""
    m.plate("pad", list(smooth(mirrored([(0, 0.26), (0.3, 0.34), (0.56, 0.26), (0.68, -0.24), (0.5, -0.38), (0.26, -0.14),
                                         (0, -0.14)]), 3)),
            "figure #5a6a9c", 0, 0.24, 0.05)
    for turn in (0, 90):
        m.add("roundBox 0.2", WHITE, (-0.34, 0.08, 0.14), (0.28, 0.1, 0.06), (0, 0, turn))
    for x, y, paint in ((0.26, 0.06, GREEN), (0.42, 0.14, RED)):
        m.add("sphere 10", paint, (x, y, 0.14), (0.14, 0.14, 0.08))


# ---- the hero, his foes and friends ----

@icon
def stats(m):
    """What has grown, and how much."""
    for x, high, color in ((-0.42, 0.46, "#ea4238"), (0, 0.76, "#ffc21e"), (0.42, 1.1, "#4fb53c")):
        m.add("roundBox 0.12", f"figure {color}", (x, high / 2 - 0.5, 0), (0.34, high, 0.36))
    m.add("roundBox 0.2", DARK_WOOD, (0, -0.56, 0), (1.36, 0.14, 0.5))


@icon
def loadouts(m):
    """A stand with another armour."""
    m.add("cylinder 10 1", DARK_WOOD, (0, -0.3, -0.04), (0.14, 0.8, 0.14))
    m.add("cylinder 16 0.8", DARK_WOOD, (0, -0.66, 0), (0.7, 0.12, 0.5))
    m.add("roundBox 0.2", "figure #3a7ad8", (0, 0.02, 0), (0.64, 0.66, 0.4))
    m.pair("sphere 12", "metal #d4e2f0", (0.42, 0.26, 0), (0.36, 0.32, 0.36))
    m.add("roundBox 0.2", GOLD, (0, -0.24, 0.02), (0.68, 0.11, 0.44))
    m.add("sphere 14", "metal #d4e2f0", (0, 0.62, 0), (0.48, 0.46, 0.44))
    m.add("roundBox 0.2", INK, (0, 0.58, 0.2), (0.32, 0.09, 0.08))


@icon
def pets(m):
    """A paw."""
    m.add("egg 0.3", "figure #b4602e", (0, -0.24, 0), (0.78, 0.62, 0.3))
    m.add("egg 0.3", "figure #ff9a7a", (0, -0.25, 0.1), (0.54, 0.4, 0.2))
    for x, y, turn in ((-0.46, 0.1, 24), (-0.17, 0.36, 8), (0.17, 0.36, -8), (0.46, 0.1, -24)):
        m.add("sphere 12", "figure #b4602e", (x, y, 0), (0.3, 0.4, 0.26), (0, 0, turn))
        m.add("sphere 10", "figure #ff9a7a", (x, y - 0.02, 0.08), (0.18, 0.26, 0.16), (0, 0, turn))


def horns(m, paint, at, size):
    """Out to the sides, and up."""
    outline = list(smooth([(-0.5, -0.1), (0.1, -0.16), (0.42, 0.1), (0.5, 0.62), (0.2, 0.3), (-0.1, 0.24), (-0.5, 0.4)], 3))
    m.plate("horn", outline, paint, -0.04, 0.2, 0.04, at, size * 1.2)
    m.plate("other_horn", [(-x, y) for x, y in outline], paint, -0.04, 0.2, 0.04, (-at[0], at[1]), size * 1.2)


def horned(m, skin, horn, size=1.0):
    horns(m, horn, (0.44 * size, 0.46 * size), 0.44 * size)
    m.add("egg 0.2", skin, (0, 0, 0), (0.98 * size, 0.92 * size, 0.7 * size), (180, 0, 0))


@icon
def foe(m):
    """Any creature of the lands."""
    horned(m, "figure #5cb83c", CREAM)
    for x in (-0.22, 0.22):
        m.add("sphere 12", WHITE, (x, 0.06, 0.3), (0.3, 0.28, 0.14))
        m.add("sphere 8", INK, (x * 0.84, 0.04, 0.37), (0.13, 0.16, 0.07))
        m.add("roundBox 0.3", "figure #2f7a2a", (x, 0.22, 0.34), (0.34, 0.09, 0.1), (0, 0, -24 if x < 0 else 24))
    for x in (-0.14, 0.14):
        m.plate("fang", [(-0.09, 0.12), (0.09, 0.12), (0, -0.2)], WHITE, 0.34, 0.08, 0.01, (x, -0.26), 0.8, 180)


@icon
def boss(m):
    """A skull with horns."""
    bone = "figure #fff0d4"
    horns(m, "figure #b8323e", (0.54, 0.36), 0.56)
    m.add("sphere 16", bone, (0, 0.1, 0), (1.0, 0.86, 0.72))
    m.add("roundBox 0.2", bone, (0, -0.36, 0.06), (0.6, 0.34, 0.5))
    for x in (-0.24, 0.24):
        m.add("sphere 12", "solid #2a1430", (x, 0.06, 0.3), (0.3, 0.3, 0.14), (0, 0, 10))
        m.add("sphere 8", "glow #ff4a3a", (x * 0.94, 0.05, 0.38), (0.11, 0.11, 0.05))
    m.plate("nose", [(0, 0.1), (0.08, -0.08), (-0.08, -0.08)], INK, 0.35, 0.06, 0.01, (0, -0.14))
    for x in (-0.15, 0, 0.15):
        m.add("roundBox 0.2", INK, (x, -0.42, 0.31), (0.045, 0.2, 0.04))


@icon
def legends(m):
    """A blade in a stone."""
    m.add("rock 6", "figure #8a8698", (0, -0.44, 0), (1.14, 0.6, 0.8))
    sword(m, (0, 0.14), 0.9, 0.04, 180, "metal #e4edf7", GOLD)


@icon
def soul_orb(m):
    """What creatures leave: it makes a hero stronger."""
    m.add("sphere 18", "figure #28b8a8", (0, 0, 0), (0.96, 0.96, 0.8))
    m.add("sphere 14", "glow #8ffff0", (0, 0, 0.2), (0.62, 0.62, 0.44))
    m.add("egg 0.9", "glow #ffffff", (0, 0.04, 0.4), (0.24, 0.4, 0.14))
    for x, y, size in ((-0.56, 0.46, 0.36), (0.58, 0.4, 0.28), (0.54, -0.46, 0.3)):
        m.again("twinkle", "figure #d8fff8", 0.1, 0.1, (x, y), size)


@icon
def dawn(m):
    """Another day."""
    for x, y in ring(7, 0.64, (0, -0.16), -77):
        m.add("capsule 3", ORANGE, (x, max(y, -0.1), -0.1), (0.11, 0.3, 0.1), (0, 0, -math.degrees(math.atan2(x, y + 0.16))))
    m.add("sphere 18", "figure #ffc21e", (0, -0.16, -0.1), (0.86, 0.86, 0.3))
    m.plate("hills", [(-0.78, -0.56), (-0.78, -0.24), (-0.4, -0.1), (0, -0.28), (0.36, -0.14), (0.78, -0.3), (0.78, -0.56)], GREEN,
            0.16, 0.2, 0.02)


@icon
def heal(m):
    """A drink that mends at once."""
    m.add("sphere 18", "figure #f04a5a", (0, -0.18, 0), (0.98, 0.9, 0.8))
    m.add("cylinder 14 1", "figure #d8f0f8", (0, 0.34, 0), (0.32, 0.36, 0.32))
    m.add("hoop 0.2", "figure #d8f0f8", (0, 0.5, 0), (0.46, 0.5, 0.46))
    m.add("cylinder 10 1.1", WOOD, (0, 0.62, 0), (0.24, 0.2, 0.24))
    m.plate("heart", HEART, WHITE, 0.42, 0.1, 0.08, (0, -0.2), 0.56)


@icon
def blessing(m):
    """A card of those that a raid deals."""
    m.lean = 10
    m.add("roundBox 0.08", GOLD, (0, 0, 0), (0.86, 1.2, 0.1))
    m.add("roundBox 0.06", "figure #6a3a9c", (0, 0, 0.04), (0.7, 1.04, 0.08))
    m.plate("sun", [place for a, b in zip(ring(8, 0.5), ring(8, 0.3, first=22.5)) for place in (a, b)], "figure #ffd23e", 0.1, 0.1,
            0.03, (0, 0), 0.66)


@icon
def battle(m):
    """Two who clash."""
    m.plate("clash", [place for i in range(9) for place in (*ring(1, 0.56, first=40 * i), *ring(1, 0.34, first=40 * i + 20))],
            "figure #ffd23e", -0.1, 0.1,
            0.02, (0, 0.2), 1)
    sword(m, (-0.06, -0.06), 1, 0.12, -38, "metal #cfe0f2", BLUE)
    sword(m, (0.06, -0.06), 1, 0, 38, "metal #cfe0f2", RED)


@icon
def auto_play(m):
    """A sword that swings by itself."""
    m.again("play", GREEN, 0, 0.26, (0.02, 0), 2.4)
    m.again("play", "figure #b4f08a", 0.1, 0.2, (-0.02, 0), 1.3)


@icon
def fights(m):
    """The last ones: won and lost."""
    m.add("roundBox 0.05", PAPER, (0, 0, 0), (0.86, 0.96, 0.08))
    for y in (-0.52, 0.52):
        m.add("cylinder 12 1", "figure #c08a4a", (0, y, 0.02), (0.2, 1.06, 0.2), (0, 0, 90))
    m.again("check", GREEN, 0.08, 0.08, (-0.02, 0.2), 0.42)
    m.plate("cross", CROSS, RED, 0.08, 0.08, 0.02, (0, -0.22), 0.32)


@icon
def boards(m):
    """Who stands where among all players."""
    for x, high, color, number in ((0, 0.8, "#ffc21e", 1), (-0.42, 0.54, "#a8b8cc", 2), (0.42, 0.36, "#c8804a", 3)):
        m.add("roundBox 0.08", f"figure {color}", (x, high / 2 - 0.56, 0), (0.42, high, 0.46))
    m.plate("star", STAR, RED, 0, 0.2, 0.03, (0, 0.5), 0.5)


@icon
def two_sheets(m):
    """Copies."""
    for x, y, z, paint in ((-0.14, 0.14, -0.06, "figure #9cc8f4"), (0.14, -0.14, 0.06, WHITE)):
        m.add("roundBox 0.08", paint, (x, y, z), (0.74, 0.9, 0.08))
    for y in (0.06, -0.14, -0.34):
        m.add("roundBox 0.3", "solid #4a6a9c", (0.14, y, 0.11), (0.46, 0.08, 0.03))


def danger(level, paint):
    """Claws: one for what is easy, four for what hardly anybody survives."""
    def draw(m):
        m.plate("plaque", list(ring(8, 0.66, first=22.5)), "figure #4a2c34", 0, 0.14, 0.04)
        for i in range(level):
            x = 0.25 * (i - (level - 1) / 2)
            m.plate("claw", [(0.05, 0.42), (0.1, 0.1), (0.02, -0.42), (-0.1, 0.02)], paint, 0.1, 0.12, 0.02, (x, 0), 1, -14)
    draw.__name__ = f"danger_{level}"
    icon(draw)


for level, paint in enumerate(("figure #8ee05a", "figure #ffe04a", "figure #ff9a3a", "figure #ff5a6a"), 1):
    danger(level, paint)


@icon
def pass_points(m):
    """What the battle pass counts."""
    m.add("cylinder 24 0.94", "figure #7a2ed0", (0, 0, 0), (1.2, 0.16, 1.2), (90, 0, 0))
    m.again("star", GOLD, 0.12, 0.18, (0, 0), 0.94)


@icon
def read_letter(m):
    """Open, and its seal is broken."""
    m.plate("open_back", [(-0.6, 0.1), (0, 0.56), (0.6, 0.1), (0.6, -0.5), (-0.6, -0.5)], "figure #d8b480", -0.06, 0.08, 0.02)
    m.add("roundBox 0.04", WHITE, (0, 0.12, 0), (0.92, 0.8, 0.06))
    for y in (0.36, 0.2):
        m.add("roundBox 0.3", "solid #a8b4c8", (0, y, 0.04), (0.6, 0.07, 0.03))
    m.plate("open_front", [(-0.6, 0.1), (0, -0.2), (0.6, 0.1), (0.6, -0.5), (-0.6, -0.5)], CREAM, 0.08, 0.08, 0.02)
