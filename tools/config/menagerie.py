"""Pets: their bodies, and the pictures that the game takes of them."""

from modelling import photo
from pets import common, grand, wild
from pets.shapes import SHAPES

BODIES = {  # how each is made, how large it is, and how it moves
    "pup": (common.pup, 1, "pet"), "cat": (common.cat, 1, "pet"), "hare": (common.hare, 1, "pet_hare"),
    "fox": (wild.fox, 1, "pet_spitter"), "otter": (wild.otter, 1, "pet_spitter"),
    "bear": (wild.bear, 0.95, "pet_heavy"), "owl": (wild.owl, 1, "pet_owl"),
    "wolf": (grand.wolf, 0.88, "pet"), "turtle": (grand.turtle, 0.88, "pet_turtle"),
    "lion": (grand.lion, 0.85, "pet_heavy"), "drake": (grand.drake, 0.88, "pet_spitter")}


def pictured(name, pet):
    """In small pictures the head is larger still, and what is wide keeps out of the way."""
    poses = {"Body/Head": {"scale": 1.2}}
    if name == "owl":
        poses["Body/RightWing"] = {"rotation": (-50, 30, -30)}
    if name == "lion":
        poses = {"Body/Head": {"scale": 1.3}, "Body/Head/Sun": {"scale": 0.86}}
    if name == "drake":
        poses = {"Body/Head": {"scale": 1.35}, "Body/Wings/RightWing": {"rotation": (-34, -6, 56)}, "Body/Head/Halo": {"active": False}}
    changes = []
    for path, pose in poses.items():
        part = pet.find(path)
        part.size = pose.get("scale", part.size) if pose.get("active", True) else 0
        part.turn = pose.get("rotation", part.turn)
        changes.append((path, pose))
        if "rotation" in pose:  # both wings
            x, y, z = part.turn
            changes.append((path.replace("Right", "Left"), {"rotation": (x, -y, -z)}))
    figure = [{"name": "Pet", "from": f"pets/looks/{name}", "scale": 1}, *({"name": f"Pet/{path}", **change} for path, change in changes)]
    picture = photo({"children": figure}, list(pet.corners()))
    thing = picture["children"][0]
    thing["scale"] = round(thing["scale"] * 0.95, 3)  # what is nearer looks larger
    return picture


def contents():
    for name, shape in SHAPES.items():
        yield f"meshes/pets/{name}", shape
    for name, (make, size, moves) in BODIES.items():
        pet = make()
        yield f"templates/pets/looks/{name}", {**pet.content(), "scale": size, "components": {"Animator": {"controller": moves}}}
        yield f"templates/photos/pets/{name}", pictured(name, pet)
