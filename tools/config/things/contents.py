"""All icons, and the flat shapes in them."""

from things import places, purse, signs, skills, stats  # noqa: F401: each adds its own
from things.drawing import drawn, icons, plates


def contents():
    for name, draw in icons.items():
        yield f"templates/photos/things/{name}", drawn(draw)
    for name, shape in plates.items():
        yield f"meshes/things/{name}", shape
