"""Flat coloured faces, put together into one model. Angles are degrees from the north, clockwise as seen from above."""

import math
import random


def at(degrees, far):
    """A place on the ground, from the middle."""
    return far * math.sin(math.radians(degrees)), far * math.cos(math.radians(degrees))


def around(count, first=0.0):
    return [first + 360 * i / count for i in range(count)]


def shade(color, light):
    parts = (min(round(int(color[i:i + 2], 16) * light), 255) for i in (1, 3, 5))
    return "#" + "".join(f"{part:02x}" for part in parts)


def blend(one, other, part):
    part = min(max(part, 0), 1)
    return "#" + "".join(f"{round(int(one[i:i + 2], 16) * (1 - part) + int(other[i:i + 2], 16) * part):02x}" for i in (1, 3, 5))


def patches(x, z, wide=5.0):
    """Between 0 and 1, in patches about so wide."""
    x, z = x / wide * 2, z / wide * 2
    return 0.5 + 0.25 * (math.sin(x + 1.7 * math.sin(z * 0.8)) + math.sin(z * 1.3 + 1.4 * math.sin(x * 0.7 + 2)))


class Shape:
    def __init__(self, seed=1):
        self.points, self.triangles, self.colors, self.chance = [], [], [], random.Random(seed)

    def face(self, color, *corners):
        """Corners (x, y, z) of a convex face, clockwise for who looks at it."""
        first = len(self.points)
        self.points += [[round(part, 2) if abs(part) > 0.1 else round(part, 3) for part in corner] for corner in corners]
        self.colors += [color] * len(corners)
        for i in range(1, len(corners) - 1):
            self.triangles += [first, first + i, first + i + 1]

    def flat(self, color, y, *corners):
        self.face(color, *((x, y, z) for x, z in corners))

    def disc(self, far, color, y=0.0, middle=(0, 0), sides=48, first=0.0):
        spots = [at(degrees, far) for degrees in around(sides, first)]
        self.flat(color, y, *((middle[0] + x, middle[1] + z) for x, z in spots))

    def ring(self, inner, outer, color, y=0.0, middle=(0, 0), sides=48):
        for degrees in around(sides):
            ends = [at(degrees, inner), at(degrees, outer), at(degrees + 360 / sides, outer), at(degrees + 360 / sides, inner)]
            self.flat(color, y, *((middle[0] + x, middle[1] + z) for x, z in ends))

    def tiles(self, inner, outer, count, colors, gap=0.07, y=0.0, first=0.0, worn=0.06):
        """A ring of paving; the colours take turns, and each stone is a little lighter or darker than its neighbours."""
        for i, degrees in enumerate(around(count, first)):
            color = shade(colors[i % len(colors)], 1 + self.chance.uniform(-worn, worn))
            low, high = inner + gap / 2, outer - gap / 2
            steps = max(1, math.ceil(360 / count / 8))
            turns = [degrees + 360 / count * k / steps for k in range(steps + 1)]

            def side(far, turn, k, gap=gap, steps=steps):
                aside = math.degrees(gap / 2 / far)  # the gap is as wide within as without
                return at(turn + aside * ((k == 0) - (k == steps)), far)

            self.flat(color, y, side(low, turns[0], 0), *(side(high, turn, k) for k, turn in enumerate(turns)),
                      *(side(low, turn, k) for k, turn in reversed(list(enumerate(turns))) if k > 0))

    def wall(self, inner, outer, low, high, top, side, sides=48, first=0.0, parts=None):
        """A ring that stands: its top and its sides. `parts`: only those sides."""
        for i, degrees in enumerate(around(sides, first)):
            if parts is not None and i not in parts:
                continue
            turns = degrees, degrees + 360 / sides
            (ax, az), (bx, bz), (cx, cz), (dx, dz) = at(turns[0], inner), at(turns[0], outer), at(turns[1], outer), at(turns[1], inner)
            self.face(top, (ax, high, az), (bx, high, bz), (cx, high, cz), (dx, high, dz))
            self.face(side, (ax, low, az), (ax, high, az), (dx, high, dz), (dx, low, dz))
            self.face(side, (cx, low, cz), (cx, high, cz), (bx, high, bz), (bx, low, bz))
            self.face(side, (ax, low, az), (bx, low, bz), (bx, high, bz), (ax, high, az))
            self.face(side, (dx, low, dz), (dx, high, dz), (cx, high, cz), (cx, low, cz))

    def field(self, far, color, step=1.2, sides=56, y=0.0):
        """Open ground; `color` of a place (x, z) runs softly into that of the next one."""
        rings = round(far / step)
        first = len(self.points)
        places = [(0.0, 0.0), *(at(degrees, far * ring / rings) for ring in range(1, rings + 1) for degrees in around(sides))]
        self.points += [[round(x, 2), y, round(z, 2)] for x, z in places]
        self.colors += [color(x, z) for x, z in places]
        for ring in range(rings):
            for i in range(sides):
                a, b = (first + 1 + (ring - 1) * sides + k % sides if ring else first for k in (i, i + 1))
                c, d = (first + 1 + ring * sides + k % sides for k in (i + 1, i))
                self.triangles += [a, d, c] if ring == 0 else [a, d, c, a, c, b]

    def stone(self, x, z, wide, color, joint):
        """An old one, sunk into the ground."""
        first = self.chance.uniform(0, 60)
        self.disc(wide + 0.07, joint, 0.01, (x, z), 7, first)
        self.disc(wide, shade(color, self.chance.uniform(0.88, 1.05)), 0.015, (x, z), 7, first)

    def mound(self, x, z, wide, high, color, sides=8):
        """Round all over, and darker towards its foot."""
        first, turn = len(self.points), self.chance.uniform(0, 90)
        for far, up, light in ((0.94, 0, 0.6), (1, 0.4, 0.85), (0.66, 0.84, 1)):
            self.points += [[round(x + dx, 2), round(high * up, 2), round(z + dz, 2)]
                            for dx, dz in (at(degrees, wide * far) for degrees in around(sides, turn))]
            self.colors += [shade(color, light)] * sides
        self.points.append([round(x, 2), round(high, 2), round(z, 2)])
        self.colors.append(shade(color, 1.06))
        for i in range(sides):
            k = (i + 1) % sides
            for ring in (first, first + sides):
                self.triangles += [ring + i, ring + sides + k, ring + sides + i, ring + i, ring + k, ring + sides + k]
            self.triangles += [first + 2 * sides + i, first + 2 * sides + k, first + 3 * sides]

    def star(self, rays, outer, inner, colors, y=0.0, first=0.0, middle=(0, 0)):
        """Each ray has a light half and a dark one."""
        step = 180 / rays
        for degrees in around(rays, first):
            tip, *notches = at(degrees, outer), at(degrees - step, inner), at(degrees + step, inner)
            for color, corners in zip(colors, (((0, 0), notches[0], tip), ((0, 0), tip, notches[1]))):
                self.flat(color, y, *((middle[0] + x, middle[1] + z) for x, z in corners))
