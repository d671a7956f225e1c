"""The arena: sand between a red side and a blue one, and a crowd that has come to see two fighters."""

import math

from hall import Hall
from shape import Shape, around, at, blend, patches, shade

HIGH = 20.0
RED, BLUE, GOLD = "#c8413a", "#3a6fc0", "#f0b94a"
CHALK = {BLUE: "#8fa6c4", RED: "#c98a74"}  # on the sand, where no line may look like a warning


def sand():
    shape = Shape()
    shape.field(HIGH + 1, lambda x, z: blend("#f2dcae", "#dcb67e", patches(x, z, 7) * 0.8 + math.hypot(x, z) / 60))
    for first, side in ((0, RED), (180, BLUE)):  # the far half belongs to the other one
        for inner, outer, color in ((9.6, 10.2, CHALK[side]), (2.6, 2.9, CHALK[side])):
            for degrees in range(first - 84, first + 84, 6):
                shape.flat(color, 0.012, at(degrees, inner), at(degrees, outer), at(degrees + 6, outer), at(degrees + 6, inner))
        x, z = at(first, 6)
        shape.disc(1.25, CHALK[side], 0.012, (x, z), 32)
        shape.disc(1.05, "#eed5a4", 0.016, (x, z), 32)
        shape.star(4, 0.95, 0.28, (CHALK[side], CHALK[side]), 0.02, first, (x, z))
    for ring in range(8):  # an old floor shows where the sand is thin
        far = 11.4 + ring * 1.05
        for degrees in around(round(far * 5.6), ring * 3):
            if patches(*at(degrees, far), 6) > 0.74:
                shape.stone(*at(degrees, far), 0.5, "#ecd3a6", "#c99a68")
    shape.star(8, 2, 0.7, ("#e6bd72", "#d3a15c"), 0.012)
    return shape


def ring():
    """Low before the camera, high behind the fight."""
    shape = Shape()
    north = [i for i in range(48) if not 15 <= i < 33]
    south = range(15, 33)
    for i, color in enumerate((RED, "#f4e3c4", BLUE, "#f4e3c4")):
        shape.wall(HIGH + 0.5, HIGH + 1, -0.1, 1.2, "#b98a5e", color, parts=[k for k in north if k % 4 == i])
    shape.wall(HIGH + 0.5, HIGH + 1, -0.1, 0.5, "#b98a5e", "#a3744c", parts=south)
    for step in range(4):
        inner, high = HIGH + 1 + 1.7 * step, 0.9 + 0.85 * step
        shape.wall(inner, inner + 1.7, -0.1, high, "#d9b78c", "#b08a66", parts=north)
    for i in south:  # whoever sits there sits in the shade of an awning
        color, (a, b) = (RED, "#f6e6c8", BLUE, "#f6e6c8")[i % 4], (7.5 * i, 7.5 * i + 7.5)
        for inner, outer, high, low, light in ((1.2, 4.4, 0.35, -0.5, 1), (4.4, 9, -0.5, -2.6, 0.88)):
            places = [(*at(turn, HIGH + far), y) for turn, far, y in ((a, inner, high), (a, outer, low), (b, outer, low), (b, inner, high))]
            shape.face(shade(color, light), *((x, y, z) for x, z, y in places))
    shape.wall(HIGH + 7.8, HIGH + 8.6, -0.1, 7, "#e7cda4", "#c79c70", parts=north)
    return shape


def make():
    hall = Hall("Mode_Arena", "arena", [1500, 0, 300], [at(degrees, HIGH) for degrees in around(40)], "Sand")
    hall.model("arena_sand", sand(), "ground #ffffff")
    hall.model("arena_ring", ring())
    hall.thing("Hero", *at(180, 6))
    hall.thing("Rival", *at(0, 6), turn=180)
    hall.thing("Places", ArenaSpawn={"playerSpawnPoint": "#Hero", "opponentSpawnPoint": "#Rival"})
    hall.thing("View", DuelView={})
    hall.thing("Spawner", ArenaSpawner={"arenaSpawn": "#Places", "mark": "modes/arena_mark", "view": "#View"})
    hall.thing("Arena", ArenaMode={"arenaSpawn": "#Places", "spawner": "#Spawner"})
    chance = Shape(3).chance
    for row in range(4):
        far = HIGH + 1.9 + 1.7 * row
        for degrees in around(30, 6 * row):
            if not 112 < degrees % 360 < 248 and chance.random() < 0.86:
                hall.piece("crowd", *at(degrees, far), turn=degrees + 180, y=0.9 + 0.85 * row, size=chance.uniform(0.95, 1.1))
    for degrees in (-75, -45, -15, 15, 45, 75):
        hall.piece("arena_banner_red" if degrees > 0 else "arena_banner_blue", *at(degrees, HIGH + 0.8), turn=degrees + 180, y=1.2)
    for degrees in (-60, -30, 0, 30, 60):
        hall.piece("brazier", *at(degrees, HIGH + 0.75), y=1.2, size=0.8)
    return hall
