"""The hall of a game mode: what a layout puts into it, and how it is written."""

import json
import math
import pathlib

from shape import around, at

CONTENT = pathlib.Path(__file__).resolve().parents[2] / "content"
NOTE = "// Made by tools/make_halls.\n"
BORDER = 3.0  # height of what nobody sees and nobody gets over


def write(path, text):
    path = CONTENT / f"{path}.json"
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(NOTE + text, encoding="utf-8")
    print(f"{path.relative_to(CONTENT.parent)}: {len(text) // 1024 + 1} KiB")


def compact(value):
    return json.dumps(value, separators=(",", ":"))


def surface(points, triangles):
    return {"MeshCollider": {"surface": {"points": [[round(part, 2) for part in point] for point in points], "triangles": triangles}}}


class Hall:
    """`place`: far from the maps, and from all other halls. `outline`: corners (x, z) of the open ground, clockwise. `mood`: none when the
    mode chooses it."""

    def __init__(self, scene, mood, place, outline, ground):
        self.scene, self.mood, self.place = scene, mood, place
        self.children, self.pieces, self.others = [], [], []
        self.add_ground(outline, ground)

    def add_ground(self, outline, ground):
        count = len(outline)
        floor = surface([(0, 0, 0), *((x * 1.03, 0, z * 1.03) for x, z in outline)],
                        [corner for i in range(count) for corner in (0, i + 1, (i + 1) % count + 1)])
        floor["GroundMaterialIdentifier"] = {"ThisGroundType": ground}
        self.children.append({"name": "Ground", "layer": "Map", "components": floor})
        border = surface([(x, y, z) for x, z in outline for y in (-0.5, BORDER)],
                         [2 * corner % (2 * count) + high for i in range(count)
                          for corner, high in ((i, 0), (i, 1), (i + 1, 0), (i, 1), (i + 1, 1), (i + 1, 0))])
        self.children.append({"name": "Border", "layer": "Scenery", "components": border})

    def model(self, name, shape, material="solid"):
        """What is only seen."""
        self.children.append(self.made(name, shape, material))

    def made(self, name, shape, material="solid"):
        self.write_shape(name, shape)
        return self.shown(name, material)

    def sky(self, mood, *children):
        """One of several moods of the hall, with what belongs to it. The mode switches it on by the name that this returns."""
        name = f"Sky{len(self.children)}"
        self.children.append({"name": name, "from": f"moods/{mood}", "active": False} | ({"children": list(children)} if children else {}))
        return f"#{name}"

    def copies(self, name, part, shape, places):
        """The same, of one part many times; `places`: x, z, size and colour of each."""
        self.write_shape(part, shape)
        rows = ",\n".join(compact({"mesh": f"halls/{part}", "place": [round(x, 2), 0, round(z, 2)],
                                   "size": [round(size, 2), 1, round(size, 2)],
                                   "color": color}) for x, z, size, color in places)
        write(f"meshes/halls/{name}", f'{{"solids": [\n{rows}]}}\n')
        self.children.append(self.shown(name, "solid"))

    def write_shape(self, name, shape):
        write(f"meshes/halls/{name}",
              f'{{"shape": {compact({"points": shape.points, "triangles": shape.triangles, "colors": shape.colors})}}}\n')

    @staticmethod
    def shown(name, material):
        return {"name": name.replace("_", " ").title().replace(" ", ""),
                "components": {"MeshRenderer": {"mesh": f"halls/{name}", "material": material, "shadow": False}}}

    def piece(self, *place, **more):
        self.pieces.append(self.at_place(*place, **more))

    @staticmethod
    def at_place(kind, x, z, turn=0.0, size=1.0, y=0.0):
        result = {"from": f"scenery/{kind}", "position": [round(x, 2), round(y, 2), round(z, 2)]}
        if round(turn) % 360:
            result["rotation"] = [0, round(turn) % 360, 0]
        if round(size, 2) != 1:
            result["scale"] = round(size, 2)
        return result

    def pieces_around(self, kind, count, far, first=0.0, north_only=False, **more):
        """They look to the middle. What is high only stands where it hides nobody from the camera, which looks to the north."""
        for degrees in around(count, first):
            if not north_only or math.cos(math.radians(degrees)) > -0.2:
                self.piece(kind, *at(degrees, far), turn=degrees + 180, **more)

    def thing(self, name, x=0.0, z=0.0, turn=0, **components):
        self.children.append({"name": name, "position": [round(x, 2), 0, round(z, 2)]} | ({"rotation": [0, turn, 0]} if turn else {})
                             | ({"components": components} if components else {}))

    def points(self, places):
        """Where enemies come from, by their numbers; and "Points", who answers for them."""
        for number, (x, z) in enumerate(places):
            self.thing(f"Point{number}", x, z, TowerSpawnPoint={"PointId": number})
        self.thing("Points", SpawnPointManager={"spawnPoints": [f"#Point{number}" for number in range(len(places))]})

    def write(self):
        children = [*self.children, {"name": "Pieces", "components": {"SceneCullableGroup": {}}, "children": self.pieces}]
        mood = f'{compact({"from": f"moods/{self.mood}"})},\n' if self.mood else ""
        inside = ",\n".join(compact(child) for child in children)
        write(f"scenes/{self.scene}", f'{{"objects": [\n{mood}'
              f'{{"name":"Hall","position":{compact(self.place)},"children":[\n{inside}\n]}}\n]}}\n')
