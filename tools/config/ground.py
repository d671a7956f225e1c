"""How high the ground of a map is, from its scene."""

import functools
import itertools
import json
import pathlib

SCENES = pathlib.Path(__file__).resolve().parents[2] / "content" / "scenes"


@functools.cache
def pieces(number):
    path = SCENES / f"World_01_Biome_{number:02}.json"
    if not path.exists():
        return []
    text = path.read_text(encoding="utf-8")
    objects = json.loads(text[text.index("{"):])["objects"]
    return [(item["position"], item["components"]["Ground"]) for item in objects if "Ground" in item.get("components", {})]


def height(number, x, z):
    """0 where there is no ground yet."""
    for (west, _, south), ground in pieces(number):
        step, row = ground["step"], len(ground["paint"]) + 2
        i, j = round((x - west) / step) + 1, round((z - south) / step) + 1
        if 0 < i < row and 0 < j < row:
            return round(list(itertools.accumulate(ground["rises"][j * row:(j + 1) * row]))[i] / 100, 1)
    return 0
