"""A board for giants: the bosses of the raid are chess pieces, and their hall is as large as they are."""

from hall import Hall
from shape import Shape, shade

SQUARE, HALF = 6.0, 24.0
IVORY, VIOLET, GOLD = "#efe4d2", "#5d4c80", "#e3a94a"


def board():
    shape = Shape()
    shape.flat("#2c2450", -0.05, (-60, -40), (-60, 50), (60, 50), (60, -40))
    edge = HALF + 1.2
    shape.flat("#7a62b4", -0.02, (-edge, -edge), (-edge, edge), (edge, edge), (edge, -edge))
    shape.flat(GOLD, -0.01, (-HALF - 0.3, -HALF - 0.3), (-HALF - 0.3, HALF + 0.3), (HALF + 0.3, HALF + 0.3), (HALF + 0.3, -HALF - 0.3))
    for i in range(8):
        for j in range(8):
            x, z, gap = -HALF + i * SQUARE, -HALF + j * SQUARE, 0.05
            is_light = (i + j) % 2
            color = shade(IVORY if is_light else VIOLET, 1 + shape.chance.uniform(-0.05, 0.05))
            a, b, c, d = x + gap, x + SQUARE - gap, z + gap, z + SQUARE - gap
            shape.flat(color, 0, (a, c), (a, d), (b, d), (b, c))
            middle = x + SQUARE / 2, z + SQUARE / 2
            far = 2.35  # an inlay, a diamond within a frame
            corners = [(middle[0] + far * k, middle[1] + far * m) for k, m in ((-1, 0), (0, 1), (1, 0), (0, -1))]
            shape.flat(shade(color, 0.9 if is_light else 1.18), 0.01, *corners)
            corners = [(middle[0] + (far - 0.16) * k, middle[1] + (far - 0.16) * m) for k, m in ((-1, 0), (0, 1), (1, 0), (0, -1))]
            shape.flat(color, 0.014, *corners)
    return shape


def walls():
    """Dark stone with tall windows, on three sides."""
    shape = Shape()
    far, high = HALF + 8, 14
    for wall in range(3):
        def place(along, up, out=0.0, wall=wall):
            return [(-far + out, up, along), (along, up, far - out), (far - out, up, -along)][wall]
        shape.face("#3d3268", place(-far, -0.1), place(-far, high), place(far, high), place(far, -0.1))
        for k in range(-3, 4):
            x = k * 8
            shape.face("#6a59a6", *(place(x + a, b, 0.3) for a, b in ((-2.1, 0.8), (-2.1, 8.6), (0, 11.2), (2.1, 8.6), (2.1, 0.8))))
            shape.face("#574a92", *(place(x + 4 + a, b, 0.8) for a, b in ((-0.8, 0), (-0.8, high), (0.8, high), (0.8, 0))))
    return shape


def windows():
    """Moonlight through coloured glass."""
    shape = Shape()
    far = HALF + 8
    colors = ("#8fd8ff", "#b8a2ff", "#ff9fd0", "#b8a2ff")
    for wall in range(3):
        def place(along, up, wall=wall):
            return [(-far + 0.4, up, along), (along, up, far - 0.4), (far - 0.4, up, -along)][wall]
        for k in range(-3, 4):
            for row in range(6):
                for side in (-1, 1):
                    a, b = sorted((side * 0.08, side * 1.75))
                    low, high = 1.2 + row * 1.3, 2.35 + row * 1.3
                    color = shade(colors[(row + side + k) % 4], shape.chance.uniform(0.75, 1))
                    shape.face(color, *(place(k * 8 + x, y) for x, y in ((a, low), (a, high), (b, high), (b, low))))
            shape.face("#fff3c4", *(place(k * 8 + x, y) for x, y in ((-1.7, 9.1), (0, 10.6), (1.7, 9.1))))
    return shape


def moonlight():
    """What falls through the northern windows onto the board."""
    shape = Shape()
    for k in range(-3, 4):
        for row in range(4):
            for side in (-1, 1):
                a, b = (k * 8 + side * part + 2.4 for part in (0.15, 1.9))
                near, far = 17.5 - row * 2.6, 17.5 - row * 2.6 - 2.3
                slope = 0.32  # it falls a little aside
                corners = [(a - slope * (HALF - z), z) for z in (far, near)] + [(b - slope * (HALF - z), z) for z in (near, far)]
                shape.flat(("#a8dcff", "#d0c0ff", "#ffc4e4")[(row + side + k) % 3], 0.02, *(corners if side > 0 else corners[::-1]))
    return shape


def make():
    cut = 3.0  # no corners to be driven into
    outline = [(-HALF, cut - HALF), (-HALF, HALF - cut), (cut - HALF, HALF), (HALF - cut, HALF), (HALF, HALF - cut), (HALF, cut - HALF),
               (HALF - cut, -HALF), (cut - HALF, -HALF)]
    # The bosses know where its middle is: CombatSharedAttributes::ChessCenterPoint.
    hall = Hall("Mode_BossRaid", "chess_hall", [1000, 0, 0], outline, "Rock")
    hall.model("raid_board", board())
    hall.model("raid_walls", walls())
    hall.model("raid_windows", windows(), "glow #ffffff")
    hall.model("raid_moonlight", moonlight(), "glow #ffffff30")
    for i, kind in enumerate(("rook", "bishop", "queen", "king", "bishop", "rook")):  # those who were taken look on
        hall.piece(f"chess_{kind}", 6 * i - 15, HALF + 3.6, turn=180)
    for i in range(7):
        hall.piece("chess_pawn", -HALF - 3.4, -15 + 6 * i, turn=90)
        hall.piece("chess_pawn", HALF + 3.4, -15 + 6 * i, turn=-90)
    for x in (-1, 1):
        for z in (-22, 22):
            hall.piece("moon_candles", x * (HALF - 0.4), z, turn=x * -90)
    hall.points([(0, 1)])
    hall.thing("Centre", 0, -6)
    hall.thing("Spawner", BossRaidSpawner={"spawnPointManager": "#Points"})
    hall.thing("Raid", BossRaidMode={"spawner": "#Spawner", "arenaCenter": "#Centre", "offersSecondChance": False})
    return hall
