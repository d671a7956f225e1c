"""Pets: their bodies, and the pictures that the game takes of them."""

from pets import common

BODIES = {"cat": common.cat}


def templates():
    for name, make in BODIES.items():
        yield f"pets/looks/{name}", {**make().content(), "components": {"Animator": {"controller": "pet"}}}
