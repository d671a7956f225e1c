"""Lines of equal height through a field: where walking ends, and where water meets land."""

import math

# Which sides of a cell the line crosses, by the corners above the level: 1 south-west, 2 south-east, 4 north-east, 8 north-west.
# What is above lies to the left.
S, E, N, W = range(4)
CASES = {1: [(S, W)], 2: [(E, S)], 3: [(E, W)], 4: [(N, E)], 5: [(S, W), (N, E)], 6: [(N, S)], 7: [(N, W)],
         8: [(W, N)], 9: [(S, N)], 10: [(E, S), (W, N)], 11: [(E, N)], 12: [(W, E)], 13: [(S, E)], 14: [(W, S)]}


def outlines(field, height, level=0.0, tolerance=0.2):
    """Lists of places and the `height` there; closed ones end where they began."""
    following = {}
    for j in range(field.rows - 1):
        for i in range(field.columns - 1):
            corners = (i, j), (i + 1, j), (i + 1, j + 1), (i, j + 1)
            kind = sum(1 << k for k, corner in enumerate(corners) if field[corner] > level)
            sides = ((i, j, 0), (i + 1, j, 1), (i, j + 1, 0), (i, j, 1))  # named by a corner and a direction
            for start, end in CASES.get(kind, ()):
                following[sides[start]] = sides[end]

    def crossing(side):
        i, j, upright = side
        a, b = field[i, j], field[i + 1 - upright, j + upright]
        t = (level - a) / (b - a)
        x, z = field.place(i, j)
        step = field.place(1, 0)[0] - field.place(0, 0)[0]
        return (x, z + t * step) if upright else (x + t * step, z)

    lines = []
    starts = [side for side in following if side not in set(following.values())] + list(following)
    for side in starts:
        line = []
        while side in following:
            line.append(crossing(side))
            side = following.pop(side)
        if line:
            lines.append(simplify([(x, height.at(x, z), z) for x, z in (*line, crossing(side))], tolerance))
    return lines


def simplify(line, tolerance):
    """Leaves out what lies on the way between its neighbours."""
    def distance(point, start, end):
        t = sum((p - a) * (b - a) for p, a, b in zip(point, start, end)) / (math.dist(start, end) ** 2 or 1)
        return math.dist(point, [a + t * (b - a) for a, b in zip(start, end)])

    middle, last = len(line) // 2, len(line) - 1
    kept, waiting = {0, middle, last}, [(0, middle), (middle, last)]
    while waiting:
        first, last = waiting.pop()
        far, index = max(((distance(line[k], line[first], line[last]), k) for k in range(first + 1, last)), default=(0, 0))
        if far > tolerance:
            kept.add(index)
            waiting += [(first, index), (index, last)]
    return [line[k] for k in sorted(kept)]
