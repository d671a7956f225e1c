"""What stands on the ground: hand-placed pieces, and plants that are strewn by rules."""

import math

from fields import chance, noise, smooth
from kinds import KINDS


class Piece:
    def __init__(self, kind, x, y, z, turn, size, tilt, far):
        self.kind, self.x, self.y, self.z, self.turn, self.size, self.tilt, self.far = kind, x, y, z, turn, size, tilt, far


class Furniture:
    def __init__(self, land):
        self.land, self.layout = land, land.layout
        self.kinds = KINDS | self.layout.KINDS
        self.pieces = []
        self.cells = {}
        for kind, x, z, *rest in self.layout.LANDMARKS:
            self.put(kind, x, z, *rest)
        for index, rule in enumerate(self.layout.PLANTS):
            self.strew(rule, self.layout.SEED * 100 + index)
        self.edge_paths()

    # ---- putting ----

    def put(self, kind, x, z, turn=0, size=1, rise=None):
        """On the ground; `rise` puts it at a height of its own, on water."""
        own = self.kinds[kind]
        tilt = (0.0, 0.0)
        if rise is not None:
            y = rise
        elif kind.endswith("bridge"):  # from bank to bank
            ahead = math.sin(math.radians(turn)) * 4.6, math.cos(math.radians(turn)) * 4.6
            y = max(self.land.height.at(x + ahead[0], z + ahead[1]), self.land.height.at(x - ahead[0], z - ahead[1]))
        elif own.flat:
            y, tilt = self.land.height.at(x, z), self.lean(x, z, turn)
        else:  # its foot touches the lowest ground below it
            foot = own.foot * size
            y = min(self.land.height.at(x + a * foot, z + b * foot) for a in (-1, 0, 1) for b in (-1, 0, 1))
            if self.land.height.at(x, z) - y > own.deep * size:
                return
        piece = Piece(kind, x, y, z, turn, size, tilt, own.far)
        self.pieces.append(piece)
        self.cells.setdefault((int(x // 4), int(z // 4)), []).append((piece, own.room * size))

    def lean(self, x, z, turn):
        """The turns about x and z that lay a piece on the slope."""
        east, north = self.land.height.slope(x, z, 0.6)
        angle = math.radians(turn)
        length = math.sqrt(east * east + north * north + 1)
        right = -(east * math.cos(angle) - north * math.sin(angle)) / length
        ahead = -(east * math.sin(angle) + north * math.cos(angle)) / length
        return math.degrees(math.atan2(ahead, 1 / length)), -math.degrees(math.asin(right))

    def is_free(self, kind, x, z, size):
        room = self.kinds[kind].room * size
        i, j = int(x // 4), int(z // 4)
        for cell in ((i + a, j + b) for a in (-1, 0, 1) for b in (-1, 0, 1)):
            for other, other_room in self.cells.get(cell, ()):
                if math.hypot(other.x - x, other.z - z) < (room + other_room) * (0.8 if room < 0.5 else 1):
                    return False
        return True

    def leaves_way(self, kind, x, z, size):
        """Ways and places where people fight stay free, and whoever walks there is not hidden by something tall."""
        own, path = self.kinds[kind], self.land.path
        room = own.room * size
        if kind.endswith("paving"):
            return True
        if path.at(x, z) < (0.15 if own.soft else room + 0.3):
            return False
        wide, far = own.hides
        if own.tall and any(path.at(x, z + 1.5 * k) < wide for k in range(1, int(far / 1.5) + 1)):
            return False
        if own.soft:
            return True
        south = 4 if own.tall else 0
        return all(math.hypot(x - px, z - pz) > radius + room and not (abs(x - px) < radius and pz - radius - south < z < pz)
                   for px, pz, radius, _ in self.layout.PLACES.values())

    # ---- strewing ----

    def strew(self, rule, seed):
        """Pieces of some kinds over discs, over the whole land, or over the heights beyond the border."""
        gap = rule["gap"]
        kinds = [kind for kind, weight in rule["kinds"].items() for _ in range(weight)]
        west, south, east, north = self.layout.AREA
        for j in range(int((north - south) / gap)):
            for i in range(int((east - west) / gap)):
                x, z = west + (i + chance(i, j, seed)) * gap, south + (j + chance(i, j, seed + 1)) * gap
                if chance(i, j, seed + 2) > self.density(rule, x, z, seed):
                    continue
                kind = kinds[int(chance(i, j, seed + 3) * len(kinds) * 0.9999)]
                size = rule.get("size", 1) * (0.8 + 0.45 * chance(i, j, seed + 4))
                if rule.get("where") == "ledge":
                    x, z = self.foot_of_ledge(x, z)
                if self.grows(rule, x, z) and self.is_free(kind, x, z, size) and self.leaves_way(kind, x, z, size):
                    floats = self.land.level.at(x, z) if rule.get("where") == "water" else None
                    self.put(kind, x, z, 360 * chance(i, j, seed + 5), size, floats)

    def density(self, rule, x, z, seed):
        if "at" in rule:
            return max(1 - smooth(math.hypot(x - cx, z - cz), radius * 0.7, radius) for cx, cz, radius in rule["at"])
        part = rule.get("part", 1)
        if rule.get("where") == "woods":
            return part * self.land.woods.at(x, z)
        if rule.get("where") == "wayside":
            return part if 1.2 < self.land.path.at(x, z) < 4.5 else 0
        if "drifts" in rule:  # close together, in a few places
            return smooth(noise(x, z, rule["drifts"], seed), 0.74, 0.86)
        if "clumps" in rule:  # thick here, none there
            part *= smooth(noise(x, z, rule["clumps"], seed), 0, 0.45)
        return part

    def grows(self, rule, x, z):
        land = self.land
        if not self.layout.AREA[1] + 2 < z < self.layout.AREA[3] - 2:  # nothing stands over a border
            return False
        if any(math.hypot(x - bx, z - bz) < radius for bx, bz, radius in self.layout.BARE):
            return False
        if any(math.dist((x, z), pit) < 0.5 for pit in self.layout.PITS):
            return False
        inside, depth = land.inside.at(x, z), land.level.at(x, z) - land.height.at(x, z)
        where = rule.get("where", "land")
        if where == "beyond":
            return -rule.get("deep", 12) < inside < -1.5 and depth < -0.8
        if where == "shallow":
            return inside > 0 and -0.05 < depth < 0.3
        if where == "water":
            return inside > 0 and 0.45 < depth and land.level.at(x, z) > land.sea + 1
        steep = math.hypot(*land.height.slope(x, z))
        beach = land.height.at(x, z) < land.sea + 1 and z < self.layout.BEACH
        if where == "ledge":
            return inside > 1 and steep < 0.8
        return inside > 0.5 and depth < -0.3 and steep < 0.6 and beach == (where == "beach")

    def foot_of_ledge(self, x, z):
        """From a place on its face down to its foot; nowhere from elsewhere."""
        east, north = self.land.height.slope(x, z)
        steep = math.hypot(east, north)
        return (x - 1.7 * east / steep, z - 1.7 * north / steep) if steep > 0.8 else self.layout.AREA[:2]

    def edge_paths(self):
        """Small things along the ways."""
        kinds = self.layout.WAYSIDE
        for number, (name, line) in enumerate(self.land.paths.items()):
            for k in range(4, len(line) - 1, 4):
                (ax, az, half), (bx, bz, _) = line[k][:3], line[k + 1][:3]
                length = math.hypot(bx - ax, bz - az) or 1
                side = 1 if chance(k, number) < 0.5 else -1
                far = side * (half + 0.35 + 0.5 * chance(k, number, 1))
                x, z = ax + (bz - az) / length * far, az - (bx - ax) / length * far
                kind = kinds[int(chance(k, number, 2) * (len(kinds) - 0.01))]
                if self.grows({}, x, z) and self.is_free(kind, x, z, 1) and self.land.path.at(x, z) > 0.1:
                    self.put(kind, x, z, 360 * chance(k, number, 3), 0.8 + 0.4 * chance(k, number, 4))
