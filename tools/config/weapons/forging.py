"""Shapes that no simple solid has: blades, bits of axes, limbs of bows. They lie in content/meshes/weapons, in units of the
world, and are drawn in the plane of x and y; z is how thick they are."""

import math

forged = {}  # by name, as their files have it


def curve(places, steps):
    """A smooth line through some places."""
    ends = [places[0], *places, places[-1]]
    for step in range(steps + 1):
        at = step / steps * (len(places) - 1)
        i = min(int(at), len(places) - 2)
        t = at - i
        a, b, c, d = ends[i:i + 4]
        yield tuple(0.5 * (2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - s) * t * t + (3 * q - p - 3 * r + s) * t**3)
                    for p, q, r, s in zip(a, b, c, d))


def minus(a, b):
    return [x - y for x, y in zip(a, b)]


def cross(a, b):
    return [a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]]


def middle(places):
    return [sum(place[axis] for place in places) / len(places) for axis in range(3)]


def skin(name, rings):
    """Covers cross-sections, each a round of as many points. Edges along the shape are sharp."""
    points, triangles = [], []

    def cover(corners, inside):
        """Some flat triangles, their fronts away from the inside."""
        first = len(points)
        points.extend(corners)
        for i in range(0, len(corners), 3):
            a, b, c = corners[i:i + 3]
            normal = cross(minus(b, a), minus(c, a))
            if sum(x * x for x in normal) > 1e-14:
                faces_out = sum(x * y for x, y in zip(normal, minus(middle([a, b, c]), inside))) > 0
                triangles.extend([first + i, first + i + (1 if faces_out else 2), first + i + (2 if faces_out else 1)])

    for low, high in zip(rings, rings[1:]):
        inside = middle([*low, *high])
        for i in range(len(low)):
            j = (i + 1) % len(low)
            cover([low[i], low[j], high[j], low[i], high[j], high[i]], inside)
    for end, inside in ((rings[0], middle(rings[1])), (rings[-1], middle(rings[-2]))):
        for i in range(1, len(end) - 1):
            cover([end[0], end[i], end[i + 1]], inside)
    points, triangles = shared(points, triangles)
    forged[name] = {"shape": {"points": points, "triangles": triangles}}
    return f"weapons/{name}"


def shared(points, triangles):
    """Triangles in one plane share their points, so that the file is short and the edges between planes stay sharp."""
    known, kept, result = {}, [], []
    for i in range(0, len(triangles), 3):
        corners = [tuple(round(x, 3) or 0 for x in points[corner]) for corner in triangles[i:i + 3]]
        if len(set(corners)) < 3:
            continue
        normal = cross(minus(corners[1], corners[0]), minus(corners[2], corners[0]))
        length = math.sqrt(sum(x * x for x in normal)) or 1
        plane = tuple(round(4 * x / length) for x in normal)
        for corner in corners:
            if (corner, plane) not in known:
                known[corner, plane] = len(kept)
                kept.append(corner)
            result.append(known[corner, plane])
    return kept, result


# ---- forms ----

def blade(name, left, right, thick, steps=10, ridge=0.5, back=0):
    """Between two lines from its foot to its tip, sharp on both, and thickest at the ridge between. `back`: how thick the
    right one is, where only the left one cuts."""
    rings = []
    for (ax, ay), (bx, by) in zip(curve(left, steps), curve(right, steps)):
        x, y = ax + (bx - ax) * ridge, ay + (by - ay) * ridge
        wide = math.hypot(bx - ax, by - ay)
        half = thick / 2 * min(1, wide / 0.06)  # thins out towards the tip
        spine = back / 2 * min(1, wide / 0.06)
        rings.append([(ax, ay, 0), (x, y, half), (bx, by, spine), (bx, by, -spine), (x, y, -half)] if back else
                     [(ax, ay, 0), (x, y, half), (bx, by, 0), (x, y, -half)])
    return skin(name, rings)


def limb(name, line, wide, deep, steps=12, sides=6):
    """A rod along a line; `wide` and `deep` at its places."""
    places = list(curve(line, steps))
    sizes = list(curve([(w, d) for w, d in zip(wide, deep)], steps))
    rings = []
    for i, (x, y) in enumerate(places):
        (ax, ay), (bx, by) = places[max(i - 1, 0)], places[min(i + 1, steps)]
        length = math.hypot(bx - ax, by - ay) or 1
        side = ((by - ay) / length, (ax - bx) / length)
        w, d = (max(size, 0.002) / 2 for size in sizes[i])
        rings.append([(x + side[0] * w * math.cos(a), y + side[1] * w * math.cos(a), d * math.sin(a))
                      for a in (2 * math.pi * (k + 0.5) / sides for k in range(sides))])
    return skin(name, rings)


def solids(name, model, lying=False):
    """A model that is drawn at once. `lying`: what stood upright points ahead."""
    forged[name] = {"solids": [
        {"mesh": part["mesh"], "place": part["center"], "turn": part.get("turn", [0, 0, 0]), "size": part["size"],
         "color": part["material"].split()[1]}
        for part in model.parts]}
    if not lying:
        return f"weapons/{name}"
    forged[f"{name}_lying"] = {"solids": [{"mesh": f"weapons/{name}", "turn": [90, 0, 0]}]}
    return f"weapons/{name}_lying"


def points_of(name):
    return forged[name.removeprefix("weapons/")]["shape"]["points"]
