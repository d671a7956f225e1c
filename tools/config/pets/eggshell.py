"""The egg that pets hatch from: two halves of a shell, with a jagged crack between them and round spots all over."""

import math

LOW, HIGH, WIDEST = 0, 1.1, 0.445
RADIUS, THICKNESS = 0.415, 0.03
LIP, RELIEF = 0.003, 0.002  # the upper half covers the crack, and spots lie on top
COLUMNS, ROWS, TEETH = 28, 9, 7
CRACK = (0.445, 0.595)
SHELL, INSIDE, SPOT = "#fff3dc", "#f2d9b4", "#ff9a76"
SPOTS = [  # turn in degrees, height, size: below the teeth of the crack, and above its gaps
    (26, 0.33, 0.105), (77, 0.37, 0.09), (129, 0.22, 0.08), (180, 0.37, 0.115), (231, 0.26, 0.085), (283, 0.36, 0.1), (334, 0.28, 0.09),
    (0, 0.67, 0.1), (51, 0.76, 0.085), (103, 0.64, 0.095), (154, 0.82, 0.08), (206, 0.66, 0.11), (257, 0.85, 0.075), (309, 0.65, 0.1),
    (20, 0.93, 0.05), (100, 0.93, 0.06), (200, 0.95, 0.05), (315, 0.9, 0.055)]


def radius(y):
    half = WIDEST - LOW if y < WIDEST else HIGH - WIDEST
    return RADIUS * math.sqrt(max(0, 1 - ((y - WIDEST) / half) ** 2))


def rim(turn):
    """The height of the crack."""
    tooth = turn / math.tau * TEETH % 1
    return CRACK[0] + (CRACK[1] - CRACK[0]) * (1 - abs(2 * tooth - 1))


class Half:
    def __init__(self, is_top):
        self.is_top = is_top
        self.points, self.colors, self.triangles = [], [], []
        self.wall(SHELL, -LIP if is_top else 0)
        self.wall(INSIDE, THICKNESS)
        if not is_top:  # the other flies off, and shows its outside
            self.edge()
        for spot in SPOTS:
            self.spot(*spot)

    def point(self, turn, y, color, depth=0):
        away = max(radius(y) - depth, 0.001)
        self.points.append([round(away * math.cos(turn), 4), round(y, 4), round(away * math.sin(turn), 4)])
        self.colors.append(color)

    def triangle(self, *corners):
        """`corners` run clockwise, seen from outside, in the lower half."""
        self.triangles += corners[::-1] if self.is_top else corners

    def wall(self, color, depth):
        first, pole = len(self.points), HIGH if self.is_top else LOW
        lip = LIP * 2 if depth < 0 else 0
        for row in range(ROWS + 1):
            part = math.sin(row / ROWS * math.pi / 2) if row < ROWS else 1  # closer together towards the crack, where it bends less
            for column in range(COLUMNS):
                turn = column / COLUMNS * math.tau
                self.point(turn, pole + (rim(turn) - lip - pole) * (1 - math.sqrt(1 - part**2) if row < ROWS else 1), color, depth)
        for row in range(ROWS):
            for column in range(COLUMNS):
                a, b = first + row * COLUMNS + column, first + row * COLUMNS + (column + 1) % COLUMNS
                for corners in ((a, a + COLUMNS, b), (b, a + COLUMNS, b + COLUMNS)):
                    self.triangle(*(corners if depth <= 0 else corners[::-1]))

    def edge(self):
        """Between the two walls, along the crack; a little deeper, so that it does not show while the egg is whole."""
        first, sunk = len(self.points), 0.007
        for depth in (sunk, THICKNESS):
            for column in range(COLUMNS):
                turn = column / COLUMNS * math.tau
                self.point(turn, rim(turn) - sunk, INSIDE, depth)
        for column in range(COLUMNS):
            a, b = first + column, first + (column + 1) % COLUMNS
            self.triangle(a, a + COLUMNS, b)
            self.triangle(b, a + COLUMNS, b + COLUMNS)

    def spot(self, degrees, height, size):
        middle, corners, first = math.radians(degrees), 20, len(self.points)
        if (height > rim(middle)) != self.is_top:
            return
        depth = -RELIEF - (LIP if self.is_top else 0)
        self.point(middle, height, SPOT, depth)
        for share in (0.5, 1):  # so that it bends with the shell
            for way in (corner / corners * math.tau for corner in range(corners)):
                self.point(middle + size * share * math.cos(way) / radius(height), height + size * share * math.sin(way), SPOT, depth)
        for corner in range(corners):
            near, far = first + 1 + corner, first + 1 + (corner + 1) % corners
            self.triangles += [first, far, near, near, far, near + corners, near + corners, far, far + corners]

    def shape(self):
        return {"shape": {"points": self.points, "triangles": self.triangles, "colors": self.colors}}


HALVES = {"egg": Half(False).shape(), "egg_top": Half(True).shape()}
