"""The ground of a map: how high it is, what covers it, and where one can go."""

import functools
import math

from fields import STEP, Field, along, clamp, curve, distance_inside, mix, noise, smooth, stamp

SHEET_EDGE = 1.8  # so far below the banks reach the sheets of water
COVERS = {"cobbles": "Rock", "flags": "Rock"}
WADING = 0.35  # so deep one goes into the water
DRY = -100.0  # the level of the sea where there is none
MEETING = 20  # so many points a way has to come to the height of another that it meets
JOINT = 20  # so far into a map reaches what is taken over from its neighbour


def rgb(text):
    return tuple(int(text[i:i + 2], 16) / 255 for i in (1, 3, 5))


def blend(a, b, t):
    return tuple(mix(x, y, clamp(t)) for x, y in zip(a, b))


class Land:
    """`south`: the land of the map that this one goes on from."""

    def __init__(self, layout, south=None):
        self.layout = layout
        self.area = layout.AREA
        self.sea = DRY if layout.SEA is None else layout.SEA
        self.height = Field(self.area)
        border = [point[:2] for point in curve(layout.BORDER + layout.BORDER[:1], 4)][:-1]
        self.inside = Field(self.area)  # how far from the border
        for i, j, x, z in self.inside.corners():
            self.inside[i, j] = distance_inside(border, x, z)
        self._raise()
        self._level_places()
        self._level_paths()
        self._carve_waters()
        self.south, self.north = south, None
        if south:
            south.north = self
            self._go_on()
        self._find_open()
        self._find_woods()

    # ---- heights ----

    def _raise(self):
        layout = self.layout
        for i, j, x, z in self.height.corners():
            y = along(layout.PROFILE, z + 3 * noise(x, 0, 24, 1))
            dry = smooth(y - self.sea, 0, 1.5)
            y += dry * (0.5 * noise(x, z, 26, 2) + 0.22 * noise(x, z, 9, 3))
            for ledge in layout.LEDGES:
                line = along(ledge["line"], x) + 2.2 * noise(x, z, 11, 4)
                y += ledge["rise"] * smooth(z - line, 0, 1.9)
            for hx, hz, radius, rise in layout.HILLS:
                y += rise * smooth(1 - math.hypot(x - hx, z - hz) / radius)
            self.height[i, j] = y + layout.relief(x, z, self.inside[i, j])

    def _level_places(self):
        for x, z, radius, _ in self.layout.PLACES.values():
            level = sum(self.height.at(x + a * radius / 2, z + b * radius / 2) for a in (-1, 0, 1) for b in (-1, 0, 1)) / 9
            for i, j, cx, cz in self.height.near(x, z, radius + 5):
                weight = 1 - smooth(math.hypot(cx - x, cz - z), radius * 0.6, radius + 5)
                self.height[i, j] = mix(self.height[i, j], level, weight)

    def _level_paths(self):
        """Ways climb evenly, also where the land has steps, and meet at one height."""
        self.paths = {name: curve(points) for name, points in self.layout.PATHS.items()}
        line, levels = [], []
        for points in self.paths.values():
            own = [self.height.at(x, z) for x, z, _ in points]
            for _ in range(3):
                own = [sum(part) / len(part) for part in (own[max(k - 9, 0):k + 10] for k in range(len(own)))]
            self._join(points, own, line, levels)
            line += points
            levels += own
        self.path, level = stamp(self.area, line, 8, levels)
        for i, j, x, z in self.height.corners():
            weight = 1 - smooth(self.path[i, j], 0, 4)
            if weight > 0:
                self.height[i, j] = mix(self.height[i, j], level[i, j], weight)

    @staticmethod
    def _join(points, own, line, levels):
        """Turns a way's ends to the height of another that they touch."""
        for inwards in (range(len(own)), range(-1, -1 - len(own), -1)):
            end = points[inwards[0]][:2]
            far, level = min(((math.dist(end, other[:2]), level) for other, level in zip(line, levels)), default=(9, 0))
            step = level - own[inwards[0]]
            for steps, k in enumerate(inwards[:MEETING] if far < 2 else ()):
                own[k] += step * (1 - smooth(steps / MEETING))

    # ---- water ----

    def _carve_waters(self):
        self.waters = {}
        self.shore = Field(self.area, 9.0)  # how far from the nearest water
        self.level = Field(self.area, self.sea)
        self.before = Field(self.area)  # the height without its waters
        self.before.values = list(self.height.values)
        for name, water in self.layout.WATERS.items():
            line = curve(water["line"])
            levels = self._levels(line, **water["levels"]) if "levels" in water else self._levels_on_land(line)
            far, level = stamp(self.area, line, 8, levels)
            self.waters[name] = (far, level)
            for i, j, *_ in far.corners():
                if far[i, j] >= 8:
                    continue
                bank = level[i, j] + clamp(0.3 * far[i, j], -1.3, 0.8)
                flows_on = self.height[i, j] < self.sea + 0.3 or self.shore[i, j] < 0  # into the sea or an earlier water
                if flows_on:
                    bank = min(bank, self.height[i, j])
                self.height[i, j] = mix(bank, self.height[i, j], smooth(far[i, j], 0.5, 4))
                if not flows_on and 0.5 < far[i, j] < SHEET_EDGE + 2:  # banks hold the water
                    self.height[i, j] = max(self.height[i, j], level[i, j] + 0.15)
                self.shore[i, j] = min(self.shore[i, j], far[i, j])
                if far[i, j] < 1.5:
                    self.level[i, j] = level[i, j]

    @staticmethod
    def _levels(line, start, end):
        return [mix(start, end, k / len(line)) for k in range(len(line))]

    def _levels_on_land(self, line):
        """As high as the ground around allows, and never uphill: it falls where the land has steps."""
        levels, level = [], 1e9
        for x, z, half in line:
            reach = half + 2.5
            around = [(x + a * reach, z + b * reach) for a in (-1, 0, 1) for b in (-1, 0, 1)]
            level = min(level, *(max(self.height.at(*place) - 0.35, self.level.at(*place)) for place in around))
            levels.append(level)
        return levels

    def depth(self, i, j):
        """Of the water above a corner; negative on land."""
        return self.level[i, j] - self.height[i, j]

    # ---- the map in the south ----

    def _go_on(self):
        """The land begins as high and as steep as the other ends."""
        for i in range(self.height.columns):
            edge, before = self.south.height[i, -1], self.south.height[i, -2]
            for j in range(int(JOINT / STEP)):
                way = j * STEP / JOINT
                goes_on = edge + (edge - before) * j * (1 - way) ** 2
                self.height[i, j] = mix(goes_on, self.height[i, j], smooth(way))

    def height_beside(self, i, j):
        """Of a corner that may lie on a neighbour."""
        i = clamp(i, 0, self.height.columns - 1)
        if j < 0 and self.south:
            return self.south.height[i, j - 1]
        if j >= self.height.rows and self.north:
            return self.north.height[i, j - self.height.rows + 1]
        return self.height[i, clamp(j, 0, self.height.rows - 1)]

    # ---- where one can go ----

    def _find_open(self):
        """Above 0 where one can walk, and falling softly towards its edge."""
        self.open = Field(self.area)
        for i, j, *_ in self.open.corners():
            self.open[i, j] = min(self.inside[i, j], (WADING - self.depth(i, j)) * 3)

    def close(self):
        """Nobody walks over the edges of the world; over those between two maps leads a way."""
        last = self.open.columns - 1, self.open.rows - 1
        for i, j, *_ in self.open.corners():
            if i in (0, last[0]) or j == 0 and not self.south or j == last[1] and not self.north:
                self.open[i, j] = -1
        for x, z, radius in self.layout.CLOSED:
            for i, j, cx, cz in self.open.near(x, z, radius):
                self.open[i, j] = min(self.open[i, j], math.hypot(cx - x, cz - z) - radius)
        if self.south:  # its walls begin where the other's end: nobody slips through between them
            for i in range(self.open.columns):
                self.open[i, 0] = self.south.open[i, -1]

    def _find_woods(self):
        """How close the trees stand, up to 1."""
        self.woods = Field(self.area)
        for i, j, x, z in self.woods.corners():
            edge = 0.3 * noise(x, z, 9, 31)
            thick = max((1 - smooth(math.hypot(x - wx, z - wz) / radius + edge, 0.75, 1) for wx, wz, radius in self.layout.WOODS),
                        default=0)
            thick = max(thick, self.layout.GROVES * smooth(noise(x, z, 15, 32), 0.35, 0.6))
            free = min(self.path[i, j] / 2.5, self.shore[i, j] / 3, (self.height[i, j] - self.sea - 1.6) * 2,
                       *((math.hypot(x - px, z - pz) - radius) / 2 for px, pz, radius, _ in self.layout.PLACES.values()))
            self.woods[i, j] = thick * smooth(free)

    # ---- colours ----

    @functools.cached_property
    def colors(self):
        """Of each corner."""
        colors = self._paint()
        if self.south:
            for i in range(colors.columns):
                for j in range(int(JOINT / STEP)):
                    own = smooth(j * STEP / JOINT + 0.3 * noise(i * STEP, j * STEP, 6, 28) * min(j, 1))
                    colors[i, j] = blend(self.south.colors[i, -1], colors[i, j], own)
        return colors

    def _paint(self):
        layout = self.layout
        colors = Field(self.area)
        shades = [rgb(color) for color in layout.SHADES]
        paints = {name: rgb(color) for name, color in layout.PAINTS.items()}
        tints = [(x, z, radius, rgb(color)) for x, z, radius, color in layout.TINTS]
        for i, j, x, z in colors.corners():
            sun = 1 + 0.8 * noise(x, z, 17, 21) + 0.4 * noise(x, z, 6, 22)
            color = blend(blend(shades[0], shades[1], sun), shades[2], sun - 1)
            for tx, tz, radius, tint in tints:
                color = blend(color, tint, 0.85 * (1 - smooth(math.hypot(x - tx, z - tz) + 4 * noise(x, z, 7, 23), radius * 0.5, radius)))
            color = layout.cover(self, i, j, color)
            east, north = self.height.slope(x, z)
            steep = math.hypot(east, north)
            color = blend(color, paints["woods"], 0.7 * self.woods[i, j])
            color = blend(color, paints["verge"], 0.6 * (1 - smooth(self.path[i, j], 0.6, 2)))
            color = blend(color, blend(paints["rock"], paints["cliff"], 0.5 + 0.7 * noise(x, z, 5, 24)), smooth(steep, 0.65, 1.0))
            color = blend(color, paints["path"], 1 - smooth(self.path[i, j] + 0.35 * noise(x, z, 3, 25), -0.3, 0.7))
            for px, pz, radius, cover in layout.PLACES.values():
                if cover and math.hypot(x - px, z - pz) < radius + 3:
                    edge = math.hypot(x - px, z - pz) + 1.2 * noise(x, z, 4, 26)
                    color = blend(color, paints[cover], 0.9 * (1 - smooth(edge, radius - 1.5, radius + 0.5)))
            depth = self.depth(i, j)
            beach = smooth(-z, -layout.BEACH, 6 - layout.BEACH)
            if beach or self.shore[i, j] < 4:
                color = blend(color, paints["sand"], smooth(depth + 0.12 * noise(x, z, 4, 27), -0.4 - 0.8 * beach, -0.2 - 0.5 * beach))
            color = blend(color, paints["bed"], smooth(depth, 0.1, 0.6))
            color = blend(color, paints["deep"], smooth(depth, 0.5, 1.5))
            colors[i, j] = color
        return colors

    # ---- what steps sound like ----

    def stuff(self, i, j, x, z):
        """The kind of ground at a corner."""
        east, north = self.height.slope(x, z)
        if self.depth(i, j) > 0.02:
            return "Water"
        if self.depth(i, j) > -0.3 - 0.9 * smooth(-z, -self.layout.BEACH, 6 - self.layout.BEACH):
            return "BeachSand"
        if math.hypot(east, north) > 0.85:
            return "Rock"
        for px, pz, radius, cover in self.layout.PLACES.values():
            if cover and math.hypot(x - px, z - pz) < radius - 0.5:
                return COVERS.get(cover, "Dirt")
        return self.layout.UNDERFOOT[0 if self.path[i, j] < 0.2 else 1]
