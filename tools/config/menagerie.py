"""Pets: their bodies, and the pictures that the game takes of them."""

from pets import common, grand, wild

BODIES = {
    "pup": common.pup, "cat": common.cat, "hare": common.hare, "fox": wild.fox, "otter": wild.otter,
    "bear": wild.bear, "owl": wild.owl, "wolf": grand.wolf, "turtle": grand.turtle, "lion": grand.lion, "drake": grand.drake}


def templates():
    for name, make in BODIES.items():
        yield f"pets/looks/{name}", {**make().content(), "components": {"Animator": {"controller": "pet"}}}
