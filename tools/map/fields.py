"""Numbers over an area, and the curves and noises that shape them."""

import math

STEP = 1.25  # between two corners of the ground


def clamp(x, low=0.0, high=1.0):
    return low if x < low else high if x > high else x


def smooth(x, low=0.0, high=1.0):
    """0 below `low`, 1 above `high`, and a soft way between them."""
    t = clamp((x - low) / (high - low))
    return t * t * (3 - 2 * t)


def mix(a, b, t):
    return a + (b - a) * t


def along(points, x):
    """The height of a line of (x, y) points at x."""
    for (x0, y0), (x1, y1) in zip(points, points[1:]):
        if x < x1:
            return mix(y0, y1, smooth(x, x0, x1))
    return points[-1][1]


def chance(*numbers):
    """Between 0 and 1, and the same for the same whole numbers."""
    x = 0x9E3779B9
    for number in numbers:
        x = (x ^ (number & 0xFFFFFFFF)) * 0x85EBCA6B & 0xFFFFFFFF
        x = (x ^ x >> 13) * 0xC2B2AE35 & 0xFFFFFFFF
        x ^= x >> 16
    return x / 0xFFFFFFFF


def noise(x, z, size, seed=0):
    """Soft hills between -1 and 1, about `size` apart."""
    x, z = x / size, z / size
    i, j = math.floor(x), math.floor(z)
    u, v = smooth(x - i), smooth(z - j)
    low = mix(chance(i, j, seed), chance(i + 1, j, seed), u)
    high = mix(chance(i, j + 1, seed), chance(i + 1, j + 1, seed), u)
    return 2 * mix(low, high, v) - 1


def curve(points, step=0.5):
    """A soft line through points of any numbers, the first two of which are a place; sampled every `step`."""
    line = []
    for i in range(len(points) - 1):
        a, b, c, d = (points[clamp(k, 0, len(points) - 1)] for k in (i - 1, i, i + 1, i + 2))
        count = max(int(math.dist(b[:2], c[:2]) / step), 1)
        for k in range(count):
            t = k / count
            line.append(tuple(
                q + t * ((r - p) / 2 + t * (p - 2.5 * q + 2 * r - s / 2 + t * (1.5 * (q - r) + (s - p) / 2)))
                for p, q, r, s in zip(a, b, c, d)))
    return line + [tuple(points[-1])]


class Field:
    """A number for each corner of the ground."""

    def __init__(self, area, value=0.0):
        self.west, self.south, self.east, self.north = area
        self.columns = round((self.east - self.west) / STEP) + 1
        self.rows = round((self.north - self.south) / STEP) + 1
        self.values = [value] * (self.columns * self.rows)

    def __getitem__(self, place):
        return self.values[place[1] * self.columns + place[0]]

    def __setitem__(self, place, value):
        self.values[place[1] * self.columns + place[0]] = value

    def place(self, i, j):
        return self.west + i * STEP, self.south + j * STEP

    def corners(self):
        """All corners: i, j, x, z."""
        for j in range(self.rows):
            for i in range(self.columns):
                yield i, j, self.west + i * STEP, self.south + j * STEP

    def near(self, x, z, radius):
        """The corners in a square around a place: i, j, x, z."""
        first, last = (clamp(math.ceil((x - radius - self.west) / STEP), 0, self.columns),
                       clamp(math.floor((x + radius - self.west) / STEP) + 1, 0, self.columns))
        for j in range(clamp(math.ceil((z - radius - self.south) / STEP), 0, self.rows),
                       clamp(math.floor((z + radius - self.south) / STEP) + 1, 0, self.rows)):
            for i in range(first, last):
                yield i, j, self.west + i * STEP, self.south + j * STEP

    def at(self, x, z):
        """As the ground's triangles have it: each cell is parted from its south-western to its north-eastern corner."""
        u, v = (x - self.west) / STEP, (z - self.south) / STEP
        i, j = clamp(int(u), 0, self.columns - 2), clamp(int(v), 0, self.rows - 2)
        u, v = u - i, v - j
        low, high = self[i, j], self[i + 1, j + 1]
        side = self[i + 1, j] if u > v else self[i, j + 1]
        return low + (u * (side - low) + v * (high - side) if u > v else v * (side - low) + u * (high - side))

    def slope(self, x, z, reach=STEP):
        """How much it rises to the east and to the north."""
        return ((self.at(x + reach, z) - self.at(x - reach, z)) / (2 * reach),
                (self.at(x, z + reach) - self.at(x, z - reach)) / (2 * reach))


def stamp(area, line, reach, value=None):
    """How far each corner is from a line of (x, z, half width), up to `reach`, and there the `value` of its nearest point."""
    far, values = Field(area, reach), Field(area)
    for index, (x, z, half, *_) in enumerate(line):
        for i, j, cx, cz in far.near(x, z, half + reach):
            distance = math.hypot(cx - x, cz - z) - half
            if distance < far[i, j]:
                far[i, j] = distance
                values[i, j] = value[index] if value else 0
    return far, values


def distance_inside(outline, x, z):
    """How far a place is within a closed outline; negative outside."""
    nearest, inside = 1e9, False
    for (ax, az), (bx, bz) in zip(outline, outline[1:] + outline[:1]):
        dx, dz = bx - ax, bz - az
        t = clamp(((x - ax) * dx + (z - az) * dz) / (dx * dx + dz * dz))
        nearest = min(nearest, (x - ax - t * dx) ** 2 + (z - az - t * dz) ** 2)
        if (az > z) != (bz > z) and x < ax + dx * (z - az) / dz:
            inside = not inside
    return math.sqrt(nearest) if inside else -math.sqrt(nearest)
