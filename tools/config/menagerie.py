"""Pets: their bodies, and the pictures that the game takes of them."""

from modelling import photo
from pets import common, grand, wild
from pets.eggshell import HALVES
from pets.shapes import SHAPES

BODIES = {  # how each is made, how large it is, how it calls, and how its blow sounds
    "pup": (common.pup, 1, "bark", "bite"),
    "cat": (common.cat, 1, "meow", "bite"),
    "hare": (common.hare, 1, "snuffle", "bite"),
    "fox": (wild.fox, 1, "yip", "ember"),
    "otter": (wild.otter, 1, "chirrup", "bubble"),
    "bear": (wild.bear, 0.95, "grumble", "paw"),
    "owl": (wild.owl, 1, "hoot", "twinkle"),
    "wolf": (grand.wolf, 0.88, "howl", "crackle"),
    "turtle": (grand.turtle, 0.88, "gurgle", "whirl"),
    "lion": (grand.lion, 0.85, "sun_roar", "paw"),
    "drake": (grand.drake, 0.88, "trill", "prism"),
    "duck": (wild.duck, 1, "quack", "peck")}

STRIKES = {  # what is seen of it: an effect, where it shows, how large it is, its colours, and the pictures of its sparks
    "pup": ("claws", (0, 0.35, 0.3), 1, "#dfe9f4", "#ffffff", "Sparkle"),
    "cat": ("claws", (0, 0.35, 0.3), 1, "#ffc070", "#ffffff", "Sparkle"),
    "hare": ("claws", (0, 0.35, 0.3), 1, "#a8ec70", "#7fd65a", "Leaf"), "fox": ("breath", (0, 0.55, 0.7), 1, "#ffb03a", None, None),
    "otter": ("breath", (0, 0.5, 0.7), 1, "#a8e6ff", None, None), "bear": ("paws", (0, 0.05, 0.9), 1, "#c8e88a", "#86c84a", "Leaf"),
    "owl": ("breath", (0, 0.9, 0.5), 1.2, "#ffe9a0", None, None), "wolf": ("claws", (0, 0.5, 0.5), 1.5, "#6fe0ff", "#ffe45a", "Bolt"),
    "turtle": ("paws", (0, 0.05, 0.3), 1.25, "#a8e6ff", "#5ac0ff", "Drop"),
    "lion": ("paws", (0, 0.05, 0.9), 1.3, "#ffd84a", "#ff9a2a", "Sparkle"),
    "drake": ("breath", (0, 0.85, 0.9), 1.8, "#ffb0e4", None, None), "duck": ("claws", (0, 0.5, 0.35), 1, "#ffd35a", "#ffffff", "Sparkle")}


def strike(name):
    effect, place, size, color, sparks, picture = STRIKES[name]
    shown = {"name": "Strike", "from": f"pets/effects/{effect}", "position": list(place), "scale": size,
             "components": {"ParticleEffect": {"color": color}}}
    if sparks:
        shown["children"] = [{"name": "Sparks", "components": {"ParticleEffect": {
            "color": sparks, "picture": picture, "size": [0.05, 0.11] if picture == "Sparkle" else [0.12, 0.22]}}}]
    return shown


def look(name, pet, size, call, blow):
    content = pet.content()
    return {**content, "scale": size, "children": [*content["children"], strike(name)], "components": {
        "Animator": {"controller": f"pet_{name}"}, "AudioSource": {"reach": 16}, "PetAnimationEventBridge": {},
        "PetVoice": {"callAudioClip": f"pets/{call}", "strikeAudioClip": f"pets/{blow}", "strikeEffects": ["#Strike"]}}}


def pictured(name, pet):
    """In small pictures the head is larger still, and what is wide keeps out of the way."""
    poses = {"Body/Head": {"scale": 1.2}}
    if name == "owl":
        poses["Body/RightWing"] = {"rotation": (-50, 30, -30)}
    if name == "duck":
        poses = {"Body/Toy/Head": {"scale": 1.1}}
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
    for name, shape in HALVES.items():
        yield f"meshes/figures/{name}", shape
    for name, (make, *rest) in BODIES.items():
        pet = make()
        yield f"templates/pets/looks/{name}", look(name, pet, *rest)
        yield f"templates/photos/pets/{name}", pictured(name, pet)
