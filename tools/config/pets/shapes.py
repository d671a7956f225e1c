"""Shapes that no simple solid has: content/meshes/pets."""

import math

from modelling import mix
from weapons.forging import cross, minus

# A breaking wave from the side: up along its back, over the crest to the tip, and home below it. Ahead, up.
BREAKER = [(-0.34, 0), (-0.44, 0.22), (-0.42, 0.46), (-0.28, 0.68), (-0.06, 0.8), (0.18, 0.78), (0.38, 0.64), (0.5, 0.42),
           (0.36, 0.52), (0.18, 0.58), (0.0, 0.52), (-0.1, 0.38), (-0.1, 0.2), (0.04, 0)]
DEEP, CLEAR, FOAM = "#1f74d6", "#5cc4fb", "#ffffff"


def wave(columns=9):
    """Highest in its middle, and white where it breaks."""
    points, colors, triangles = [], [], []
    count = len(BREAKER)
    for column in range(columns):
        x = column / (columns - 1) - 0.5
        size = 0.35 + 0.65 * math.cos(x * math.pi)
        for i, (ahead, up) in enumerate(BREAKER):
            points.append([round(x, 3), round(up * size - 0.4, 3), round(ahead * size, 3)])
            white = {5: 0.5, 6: 1, 7: 1, 8: 0.6}.get(i, 0)
            colors.append(mix(mix(DEEP, CLEAR, min(1, up * 1.3)), FOAM, white))
    for column in range(columns - 1):
        for i in range(count):
            a, b = column * count + i, column * count + (i + 1) % count
            triangles += [a, a + count, b, b, a + count, b + count]
    for first, order in ((0, 1), ((columns - 1) * count, -1)):  # its ends
        for i in range(count // 2 - 1):
            low, high = (first + i, first + i + 1), (first + count - 1 - i, first + count - 2 - i)
            for corners in ((low[0], low[1], high[0]), (low[1], high[1], high[0])):
                triangles += corners[::order]
    a, b, c = (points[corner] for corner in triangles[:3])
    if cross(minus(b, a), minus(c, a))[2] > 0:  # the first one is on its back
        triangles.reverse()
    return {"shape": {"points": points, "triangles": triangles, "colors": colors}}


SHAPES = {"wave": wave()}
