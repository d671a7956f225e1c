"""What weapons do by themselves from time to time."""

from things.drawing import CREAM, GOLD, INK, ORANGE, RED, WOOD, icon, moved, ring, smooth
from things.places import STAR, flames
from things.stats import BOLT, BURST, sword

CRESCENT = list(smooth([(-0.5, 0.44), (0.02, 0.5), (0.44, 0.22), (0.5, -0.3), (0.28, -0.56), (0.26, -0.16), (0.02, 0.14)], 4))
LEAF = list(smooth([(0, 0.6), (0.26, 0.2), (0.22, -0.24), (0, -0.5), (-0.22, -0.24), (-0.26, 0.2)], 3))


def crescent(m, paint, light, at=(0, 0), size=1.0, turn=0, z=0.0):
    m.plate("slash", CRESCENT, paint, z, 0.14, 0.03, at, size, turn)
    m.again("slash", light, z + 0.06, 0.12, moved([(0.02, 0.0)], *at, size, turn)[0], size * 0.72, turn)


def funnel(m, colors):
    """A storm that turns."""
    for i, (y, wide) in enumerate(((0.5, 1.16), (0.22, 0.88), (-0.04, 0.64), (-0.28, 0.42), (-0.48, 0.22))):
        m.add("sphere 16", colors[i % len(colors)], (0.07 * (-1) ** i, y, 0), (wide, 0.28, wide * 0.6), (0, 0, 8))


@icon
def wind_slash(m):
    """Three gusts."""
    for y, long, paint in ((0.36, 1.0, "figure #7ae0a0"), (0, 1.24, "figure #3fc07a"), (-0.36, 0.8, "figure #7ae0a0")):
        m.add("capsule 6", paint, (0.62 - long / 2 - 0.2, y, 0), (0.15, long, 0.15), (0, 0, 90))
        m.add("horn 230 0.3 0.6", paint, (0.5, y + 0.1, 0), (0.34, 0.34, 0.15), (0, 0, -90))


@icon
def energy_slash(m):
    crescent(m, "figure #2f86ea", "glow #b4f0ff", (-0.1, 0.1), 0.86)
    crescent(m, "figure #6a5af0", "glow #d8d0ff", (0.2, -0.2), 0.86, z=0.12)


@icon
def tornado_slashes(m):
    funnel(m, ("figure #58d0c0", "figure #d0fff4"))
    sword(m, (0.3, -0.24), 0.6, 0.4)


@icon
def scythe_spinning(m):
    """Blades in a circle."""
    for turn in (0, 120, 240):
        crescent(m, "figure #6a3fb0", "figure #c8a8f8", moved([(0.0, 0.34)], 0, 0, 1, turn)[0], 0.62, turn - 30)
    m.add("sphere 12", GOLD, (0, 0, 0.06), (0.26, 0.26, 0.2))


@icon
def katana_clones(m):
    """One, and his shadows."""
    for x, y, size, paint, face, z in ((-0.36, 0.02, 0.8, "figure #5a7ad8", "figure #a8c0ff", 0),
                                       (0.36, 0.02, 0.8, "figure #5a7ad8", "figure #a8c0ff", 0),
                                       (0, -0.06, 1, "figure #e0483c", "figure #ffd8b0", 0.24)):
        m.add("egg 0.3", paint, (x, y - 0.32 * size, z), (0.6 * size, 0.54 * size, 0.3))
        m.add("sphere 14", face, (x, y + 0.14 * size, z), (0.5 * size, 0.48 * size, 0.36))
        m.add("roundBox 0.3", paint, (x, y + 0.24 * size, z + 0.04), (0.54 * size, 0.14 * size, 0.36))


@icon
def rain_arrows(m):
    for x, y in ((-0.38, 0.1), (0, -0.1), (0.38, 0.1)):
        m.plate("arrow_shaft", [(-0.055, 0.3), (0.055, 0.3), (0.055, -0.56), (-0.055, -0.56)], "figure #e8c890", 0, 0.1, 0.01,
                (x, y), 0.9, 180)
        m.plate("arrow_head", [(0, 0.72), (0.3, 0.2), (0.08, 0.28), (-0.08, 0.28), (-0.3, 0.2)], "figure #ffb52e", 0.02, 0.16, 0.03,
                (x, y), 0.62, 180)
        m.plate("arrow_feather", [(0, 0.1), (0.24, -0.06), (0.24, -0.2), (0, -0.06), (-0.24, -0.2), (-0.24, -0.06)], RED, 0.03,
                0.12, 0.01, (x, y + 0.42),
                0.62, 180)


@icon
def javelin_throw(m):
    """A spear that leaves a trail."""
    m.lean = -45
    m.add("capsule 10", "figure #2f8aa8", (0, -0.2, 0), (0.1, 1.2, 0.1))
    m.plate("spear", [(0, 0.42), (0.2, 0.02), (0.1, -0.16), (-0.1, -0.16), (-0.2, 0.02)], "metal #d8f4ff", 0, 0.16, 0.04, (0, 0.5))
    for x, y in ((-0.2, -0.34), (0.2, -0.34)):
        m.add("capsule 5", "figure #8ff0ff", (x, y, 0), (0.09, 0.5, 0.09))


@icon
def super_blasters(m):
    """Shots that burst."""
    m.plate("burst", BURST, ORANGE, 0, 0.14, 0.02, (0.2, 0.2), 0.8)
    m.add("sphere 14", "glow #fff08a", (0.2, 0.2, 0.1), (0.42, 0.42, 0.2))
    for x, y, long in ((-0.36, -0.14, 0.4), (-0.14, -0.36, 0.4), (-0.4, -0.4, 0.5)):
        m.add("capsule 3", "figure #f2481e", (x, y, 0), (0.13, long, 0.13), (0, 0, -45))


@icon
def star_swarm(m):
    for x, y, size, paint in ((0, 0.26, 0.74, "figure #c8d4e8"), (-0.36, -0.26, 0.6, "figure #9fb4d4"),
                              (0.36, -0.22, 0.66, "figure #b4c4dc")):
        m.plate("shuriken", [place for a, b in zip(ring(4, 0.56), ring(4, 0.2, first=45)) for place in (a, b)], paint, 0, 0.16,
                0.04, (x, y), size, 20)
        m.add("sphere 8", INK, (x, y, 0.06), (0.14, 0.14, 0.08))


@icon
def lightning_ring(m):
    m.add("hoop 0.13", "figure #4a7af0", (0, 0, 0), (1.2, 1, 1.2), (90, 0, 0))
    m.plate("bolt", BOLT, "figure #ffe04a", 0.08, 0.2, 0.02, (0, 0), 0.86)


@icon
def lightning_ball(m):
    """A cloud that strikes."""
    for x, y, size in ((-0.34, 0.24, 0.52), (0.34, 0.24, 0.52), (0, 0.36, 0.68), (0, 0.18, 0.5)):
        m.add("sphere 14", "figure #6a6a9c", (x, y, 0), (size, size * 0.9, size * 0.7))
    m.plate("bolt", BOLT, "figure #ffe04a", 0.2, 0.2, 0.02, (0, -0.2), 0.72)


@icon
def fire_ritual(m):
    """A ring of flames."""
    m.add("hoop 0.16", "figure #6a2a1e", (0, -0.3, 0), (1.2, 0.8, 0.6))
    for x, z, size in ((-0.42, 0, 0.62), (0.42, 0, 0.62), (0, 0.2, 0.92)):
        first = len(m.parts)
        flames(m, (x, -0.3), size)
        for part in m.parts[first:]:
            part["center"][2] += z


@icon
def book_tornado(m):
    funnel(m, ("figure #9a78e8", "figure #e4d8ff"))
    for x, y, turn in ((-0.46, 0.0, 30), (0.4, -0.24, -24), (0.1, 0.28, 10)):
        m.add("roundBox 0.05", CREAM, (x, y, 0.44), (0.22, 0.28, 0.04), (0, 0, turn))


@icon
def thunder_song(m):
    """Notes."""
    for x in (-0.3, 0.34):
        m.add("sphere 14", "figure #7a4ae8", (x, -0.36, 0), (0.4, 0.32, 0.24), (0, 0, 20))
        m.add("roundBox 0.2", "figure #7a4ae8", (x + 0.14, 0.06, 0), (0.1, 0.9, 0.12))
    m.plate("beam", [(-0.21, 0.4), (0.53, 0.56), (0.53, 0.3), (-0.21, 0.14)], "figure #7a4ae8", 0, 0.14, 0.02)
    m.plate("bolt", BOLT, "figure #ffe04a", 0.2, 0.16, 0.02, (0.12, -0.16), 0.5)


@icon
def hammer_drop(m):
    """It comes from the sky."""
    for x in (-0.36, 0.36):
        m.add("capsule 5", "figure #ff9a2e", (x, 0.44, -0.1), (0.13, 0.56, 0.1))
    m.add("cylinder 10 1", WOOD, (0, 0.4, 0), (0.17, 0.8, 0.17))
    m.add("roundBox 0.14", "figure #7a8296", (0, -0.12, 0), (1.0, 0.46, 0.5))
    m.add("roundBox 0.1", "figure #ffd04a", (0, -0.12, 0.02), (0.24, 0.5, 0.54))
    m.plate("ground_burst", [(-0.66, -0.1), (-0.4, 0.02), (-0.3, 0.2), (-0.1, 0.04), (0.1, 0.04), (0.3, 0.2), (0.4, 0.02),
                             (0.66, -0.1)], "figure #c8763a",
            0.2, 0.2, 0.02, (0, -0.46))


@icon
def axe_smash(m):
    """The ground breaks."""
    m.plate("axe_blade", list(smooth([(-0.12, 0.2), (-0.52, 0.44), (-0.6, 0.0), (-0.5, -0.3), (-0.12, -0.1)], 3)), "metal #dfe8f4",
            0, 0.14, 0.04, (0.1, 0.3),
            1)
    m.plate("axe_grip", [(-0.07, 0.6), (0.07, 0.6), (0.07, -0.5), (-0.07, -0.5)], WOOD, 0, 0.14, 0.02, (0.06, 0.2))
    for x, turn in ((-0.36, 30), (0.02, 0), (0.38, -30)):
        m.add("cone 6", "glow #ff6a2a", (x, -0.36, 0.1), (0.2, 0.5, 0.2), (0, 0, turn))
    m.add("rock 4", "figure #6a4a44", (0, -0.58, 0), (1.16, 0.26, 0.7))


@icon
def gauntlet_smash(m):
    """A fist."""
    m.add("roundBox 0.28", "figure #4a6ae0", (0, 0.02, 0), (0.86, 0.66, 0.5))
    for x in (-0.3, -0.1, 0.1, 0.3):
        m.add("roundBox 0.3", "figure #7a96ff", (x, 0.14, 0.24), (0.21, 0.44, 0.3))
        m.add("sphere 8", GOLD, (x, 0.34, 0.36), (0.13, 0.13, 0.1))
    m.add("roundBox 0.32", "figure #a0b4ff", (-0.08, -0.14, 0.42), (0.5, 0.2, 0.2), (0, 0, -12))
    m.add("cylinder 14 1.1", "figure #37408a", (0, -0.46, 0), (0.6, 0.34, 0.46))
    m.add("hoop 0.14", GOLD, (0, -0.36, 0), (0.78, 0.9, 0.62))


@icon
def stick_smash(m):
    """Whoever is hit sees stars."""
    m.add("capsule 9", "figure #b8302e", (-0.06, -0.06, 0), (0.17, 1.4, 0.17), (0, 0, -45))
    for x, y in ((0.44, 0.44), (-0.56, -0.56)):
        m.add("capsule 2", GOLD, (x, y, 0), (0.21, 0.3, 0.21), (0, 0, -45))
    for x, y, size in ((-0.4, 0.4, 0.56), (-0.06, 0.56, 0.34), (-0.56, 0.02, 0.34)):
        m.plate("star", STAR, "figure #ffd23e", 0.1, 0.16, 0.03, (x, y), size, 12)
