"""Pets: their bodies, and the pictures that the game takes of them."""

from pets import common, grand, wild
from pets.shapes import SHAPES

BODIES = {  # how each is made, how large it is, and how it moves
    "pup": (common.pup, 1, "pet"), "cat": (common.cat, 1, "pet"), "hare": (common.hare, 1, "pet_hare"),
    "fox": (wild.fox, 1, "pet_spitter"), "otter": (wild.otter, 1, "pet_spitter"),
    "bear": (wild.bear, 0.95, "pet_heavy"), "owl": (wild.owl, 1, "pet_owl"),
    "wolf": (grand.wolf, 1, "pet"), "turtle": (grand.turtle, 1.05, "pet_turtle"),
    "lion": (grand.lion, 1, "pet_heavy"), "drake": (grand.drake, 1, "pet_spitter")}


def contents():
    for name, shape in SHAPES.items():
        yield f"meshes/pets/{name}", shape
    for name, (make, size, moves) in BODIES.items():
        yield f"templates/pets/looks/{name}", {**make().content(), "scale": size, "components": {"Animator": {"controller": moves}}}
