"""Writes a map's scenes: an object a line."""

import copy
import functools
import json
import math
import pathlib
from collections import Counter

from fields import STEP, Field, mix, smooth
from land import SHEET_EDGE, blend, rgb
from outlines import outlines, simplify

CONTENT = pathlib.Path(__file__).resolve().parents[2] / "content"
WAYS = CONTENT.parent / "tests/content/ways"  # for the test that walks them
CELLS = 32  # of a piece of ground, on a side
GROUP = 25  # units, on a side
GROUND_TYPES = ["Default", "Dirt", "GreenGrass", "Rock", "Sand", "Water", "BrownDirt", "BeachSand", "Ice", "Mud"]  # GroundType in the game
LETTERS = [chr(code) for code in range(ord("A"), ord("~") + 1)]


def compact(value):
    return json.dumps(value, separators=(",", ":"))


def short(number, digits=2):
    number = round(number, digits)
    return int(number) if number == int(number) else number


def write(folder, name, kind, members):
    path = CONTENT / folder / f"{name}.json"
    path.parent.mkdir(parents=True, exist_ok=True)
    text = f'// Made by tools/make_map.\n{{"{kind}": [\n' + ",\n".join(compact(member) for member in members) + "\n]}\n"
    path.write_text(text, encoding="utf-8")
    print(f"{path.relative_to(CONTENT.parent)}: {len(text) // 1024 + 1} KiB")


def write_model(name, shape):
    path = CONTENT / "meshes" / f"{name}.json"
    path.parent.mkdir(parents=True, exist_ok=True)
    text = f'// Made by tools/make_map.\n{{"shape": {compact(shape)}}}\n'
    path.write_text(text, encoding="utf-8")
    print(f"{path.relative_to(CONTENT.parent)}: {len(text) // 1024 + 1} KiB")


def hexadecimal(color):
    return "#" + "".join(f"{round(part * 255):02x}" for part in color)


def rounded(color):
    return tuple(round(part * 40) / 40 for part in color)


def palette_of(colors, given):
    """As many shades as there are letters, and the letter of each colour. Those that are `given` stay as they are."""
    counts = Counter(map(rounded, colors))
    shades = given or [counts.most_common(1)[0][0]]
    missing = {color: min(math.dist(color, shade) for shade in shades) for color in counts}
    while len(shades) < len(LETTERS):  # what is unlike all others needs its own, also where it is rare
        worst = max(missing, key=lambda color: missing[color] ** 2 * math.sqrt(counts[color]))
        shades = [*shades, worst]
        missing = {color: min(far, math.dist(color, worst)) for color, far in missing.items()}
    for _ in range(8):  # each shade moves to the middle of the colours that are nearest to it
        nearest = {color: min(range(len(shades)), key=lambda k: math.dist(shades[k], color)) for color in counts}
        sums = [[0, 0, 0, 0] for _ in shades]
        for color, k in nearest.items():
            sums[k] = [total + counts[color] * part for total, part in zip(sums[k], (*color, 1))]
        shades = given + [tuple(part / total[3] for part in total[:3]) if total[3] else shade
                          for total, shade in zip(sums[len(given):], shades[len(given):])]
    return shades, [nearest[rounded(color)] for color in colors]


@functools.cache
def shades_of(land):
    """The palette of a map, and which of its shades each corner has. On the way over its southern border it has those of its
    neighbour, so that nobody sees a line there."""
    way = [i for i in range(land.height.columns) if abs(land.height.place(i, 0)[0]) < 8] if land.south else []
    taken = []
    if way:
        palette, corners = shades_of(land.south)
        taken = [palette[corners[i, -1]] for i in way]
    corners = Field(land.area)
    palette, corners.values = palette_of(land.colors.values, sorted(set(taken)))
    for i, shade in zip(way, taken):
        corners[i, 0] = palette.index(shade)
    return palette, corners


def ground_pieces(land):
    palette, corners = shades_of(land)
    palette = [hexadecimal(color) for color in palette]
    letters = Field(land.area)
    letters.values = [LETTERS[shade] for shade in corners.values]
    types = types_of(palette, letters, land)
    height = land.height
    for j in range(0, height.rows - 1, CELLS):
        for i in range(0, height.columns - 1, CELLS):
            yield ground_piece(land, palette, types, letters, i, j)


def types_of(palette, letters, land):
    """What the ground of each colour mostly is: a digit each."""
    found = [Counter() for _ in palette]
    for i, j, x, z in letters.corners():
        found[LETTERS.index(letters[i, j])][land.stuff(i, j, x, z)] += 1
    return "".join(str(GROUND_TYPES.index(types.most_common(1)[0][0]) if types else 0) for types in found)


def ground_piece(land, palette, types, letters, i, j):
    height, side = land.height, CELLS + 1
    x, z = height.place(i, j)

    def high(a, b):
        return round(land.height_beside(i + a, j + b) * 100)

    rises = [high(a, b) - (high(a - 1, b) if a >= 0 else 0) for b in range(-1, side + 1) for a in range(-1, side + 1)]
    ground = {"step": STEP, "rises": rises,
              "palette": palette, "paint": ["".join(letters[i + a, j + b] for a in range(side)) for b in range(side)]}
    is_open = [[any(land.open[i + a + c, j + b + d] > 0 for c in (0, 1) for d in (0, 1)) for a in range(CELLS)] for b in range(CELLS)]
    piece = {"name": "Ground", "from": f"scenery/{land.layout.GROUND}", "position": [x, 0, z + land.layout.MIDDLE], "components": {
        "Ground": ground, "GroundMaterialIdentifier": {"biomeID": land.layout.BIOME, "paintedTypes": types}}}
    if not any(map(any, is_open)):
        piece["components"]["MeshCollider"] = None
    elif not all(map(all, is_open)):
        ground["open"] = ["".join(".#"[cell] for cell in row) for row in is_open]
    return piece


def waters(land):
    """A model for each water: a sheet that ends below its banks, paler where it is shallow."""
    fars = [far for far, _ in land.waters.values()]
    for k, (name, (far, level)) in enumerate(land.waters.items()):
        faded = joints(land, far, fars[:k], fars[k + 1:])
        yield name, water_sheet(land, far, down_to_sea(land, level), land.layout.WATERS[name].get("every", 2), faded)
    if land.layout.SEA is not None:
        yield "Sea", water_sheet(land, None, None, 3, joints(land, None, fars, []))


def down_to_sea(land, level):
    """A river's surface: on the beach it would else stand above the sand."""
    surface = Field(land.area)
    for i, j, *_ in surface.corners():
        surface[i, j] = mix(land.sea, level[i, j], smooth(land.before[i, j] - land.sea, 0, 0.6))
    return surface


def joints(land, far, earlier, later):
    """How much of a sheet has faded: all where it flows into an earlier water or the sea, its edge where a later one flows in,
    and the sea where a river begins."""
    faded = Field(land.area)
    for i, j, *_ in faded.corners():
        above_sea = land.before[i, j] - land.sea
        if far is None:
            faded[i, j] = smooth(above_sea, -0.6, 0.1) * smooth(land.shore[i, j], 0.5, -0.5)
        elif far[i, j] < SHEET_EDGE + 3:
            faded[i, j] = max(smooth(above_sea, 0.1, -0.6), *(smooth(other[i, j], 0.5, -1.5) for other in earlier),
                              *(smooth(far[i, j], 0, 1.5) * smooth(other[i, j], 0.5, -0.5) for other in later), 0)
    return faded


def water_sheet(land, far, level, every, faded):
    points, colors, triangles, numbers = [], [], [], {}
    height, water = land.height, [rgb(color) for color in land.layout.WATER]

    def is_wet(i, j):
        if far is None:
            return land.before[i, j] < land.sea + 0.3 and height.place(i, j)[1] < land.layout.BEACH
        return far[i, j] < SHEET_EDGE

    def number(i, j):
        if (i, j) not in numbers:
            numbers[i, j] = len(points)
            x, z = height.place(i, j)
            y = level[i, j] if far and far[i, j] < 8 else land.sea
            depth = smooth(y - height[i, j], 0, 1.3)
            if far and far[i, j] > 0.5:  # its edge goes into the bank
                y = min(y, height[i, j] - 0.1)
            points.append([short(x), short(y), short(z)])
            colors.append(hexadecimal((*blend(*water, depth), mix(0.45, 0.85, depth) * (1 - faded[i, j]))))
        return numbers[i, j]

    for j in range(0, height.rows - every, every):
        for i in range(0, height.columns - every, every):
            corners = (i, j), (i, j + every), (i + every, j + every), (i + every, j)
            if any(is_wet(*corner) for corner in corners) and any(faded[corner] < 1 for corner in corners):
                a, b, c, d = (number(*corner) for corner in corners)
                triangles += [a, b, c, a, c, d]
    add_foam(land, is_wet, far, level, faded, points, colors, triangles)
    return {"points": points, "triangles": triangles, "colors": colors}


def add_foam(land, is_wet, far, level, faded, points, colors, triangles):
    """White along the shore, fading towards the open water."""
    depth = Field(land.area, -1)
    for i, j, *_ in depth.corners():
        if is_wet(i, j):
            depth[i, j] = (level[i, j] if level else land.sea) - land.height[i, j]
    for line in outlines(depth, land.height, 0.03, 0.15):
        for k, (x, _, z) in enumerate(line):
            (ax, _, az), (bx, _, bz) = line[max(k - 1, 0)], line[min(k + 1, len(line) - 1)]
            length = math.dist((ax, az), (bx, bz)) or 1
            y = (level.at(x, z) if level else land.sea) + 0.02
            if k:
                n = len(points)
                triangles += [n - 2, n - 1, n + 1, n - 2, n + 1, n]
            out = (az - bz) / length, (bx - ax) / length  # to the left lies the water
            points += [[short(x + inwards * out[0]), short(y), short(z + inwards * out[1])] for inwards in (-0.3, 0.7)]
            is_bank = smooth(far.at(x, z), 1.2, 0.6) if far else 1  # or only the sheet's edge, in other water
            colors += [hexadecimal((1, 1, 1, 0.85 * is_bank * (1 - faded.at(x, z)))), "#ffffff00"]


def in_place(layout, thing):
    """What was made around the map's middle, where the world has that."""
    return thing | {"position": [0, 0, layout.MIDDLE]} if layout.MIDDLE else thing


def with_bridges(land, pieces):
    """Where one can walk: on land, and over its waters where a bridge leads. Its rails stand as far apart, and its deck is as long."""
    field = copy.deepcopy(land.open)
    for bridge in (piece for piece in pieces if piece.kind.endswith("bridge")):
        east, north = math.sin(math.radians(bridge.turn)), math.cos(math.radians(bridge.turn))
        for i, j, x, z in field.near(bridge.x, bridge.z, 6):
            along = (x - bridge.x) * east + (z - bridge.z) * north
            aside = (x - bridge.x) * north - (z - bridge.z) * east
            field[i, j] = max(field[i, j], min(1.65 - abs(aside), 4.6 - abs(along)))
    return field


def border(land, pieces):
    """Walls that nobody sees, where walking ends: high enough for whom a boss throws down a slope."""
    points, triangles = [], []
    for line in outlines(with_bridges(land, pieces), land.height, tolerance=0.3):
        for k, (x, y, z) in enumerate(line):
            if k:
                n = len(points)
                triangles += [n - 2, n - 1, n, n - 1, n + 1, n]
            points += [[short(part, 1) for part in (x, y + rise, z)] for rise in (-0.5, 4.1)]
    return {"name": "Border", "layer": "Scenery", "components": {"MeshCollider": {"surface": {"points": points, "triangles": triangles}}}}


# ---- scenes ----

def piece_object(layout, piece):
    turns = [short(angle, 0) for angle in (piece.tilt[0], piece.turn % 360, piece.tilt[1])]
    result = {"from": f"scenery/{piece.kind}", "position": [short(piece.x), short(piece.y), short(piece.z + layout.MIDDLE)]}
    if any(turns):
        result["rotation"] = turns
    if round(piece.size, 2) != 1:
        result["scale"] = short(piece.size)
    return result


def groups(layout, pieces):
    """Neighbours are registered together."""
    cells = {}
    for piece in pieces:
        cells.setdefault((int(piece.x // GROUP), int(piece.z // GROUP)), []).append(piece)
    for (i, j), inside in sorted(cells.items(), key=lambda cell: cell[0][::-1]):
        yield {"name": f"Pieces {i} {j}", "components": {"SceneCullableGroup": {}},
               "children": [piece_object(layout, piece) for piece in inside]}


def ways(land):
    """Each way, as straight walks along its middle, up to the edges of the map."""
    south, north = land.area[1] + 1, land.area[3] - 1
    for name, points in land.paths.items():
        line = simplify([(x, 0, z) for x, z, _ in points if south < z < north], 0.25)
        yield {"name": name, "points": [[short(x, 1), 0, short(z + land.layout.MIDDLE, 1)] for x, _, z in line]}


def write_map(layout, land, pieces):
    models = []
    for name, shape in waters(land):
        path = f"{layout.MODELS}/{name.lower()}"
        write_model(path, shape)
        sheet = {"name": name, "components": {"MeshRenderer": {"mesh": path, "material": "water #ffffff", "shadow": False}}}
        models.append(in_place(layout, sheet))
    write("scenes", layout.NAME, "objects", [
        {"from": f"moods/{layout.ATMOSPHERE}"},
        *ground_pieces(land), *models, in_place(layout, border(land, pieces)),
        *(piece_object(layout, piece) for piece in pieces if piece.far)])
    write(WAYS, layout.NAME, "ways", ways(land))
    south = -200
    for name, north in layout.PARTS:
        inside = [piece for piece in pieces if not piece.far and south <= piece.z < north]
        write("scenes", f"{layout.NAME}_{name}", "objects", groups(layout, inside))
        south = north
