"""The content of all kinds of weapons but their numbers: models, what flies out of them, and their pictures."""

from modelling import Model, corners, photo, place_of, turned
from weapons import forging, shots
from weapons.blades import dagger, katana, sword
from weapons.heavy import axe, gauntlet, hammer
from weapons.magic import book, lyre, orb, staff
from weapons.parts import Make
from weapons.shafts import javelin, scythe, stick
from weapons.shooters import bow, gun, shuriken

LEANS, FACES = (0, 0, 42), (0, 0, 10)
KINDS = {  # by kind: dull and rich colour, maker, and how it is turned in its picture
    "Sword": ("#8a6a58", "#c0343c", sword, [LEANS]), "DualBlades": ("#8a6a58", "#c0343c", dagger, [LEANS, (0, 180, 42)]),
    "Scythe": ("#6a6a78", "#4a3a78", scythe, [(0, 0, 26)]), "Katana": ("#6a6a78", "#2f3f8f", katana, [LEANS]),
    "Bow": ("#8a6a48", "#2f9a68", bow, [(0, 0, 40)]), "Javelin": ("#8a6a48", "#2f8aa8", javelin, [LEANS]),
    "Gun": ("#8a6a48", "#b8483c", gun, [(0, 0, -16)]), "Shuriken": ("#6a6a78", "#3a3a68", shuriken, [FACES]),
    "Staff": ("#8a6a58", "#6a4ac0", staff, [LEANS]), "Orb": ("#6a6a78", "#6a4ac0", orb, [(0, 0, 0)]),
    "Book": ("#8a6a58", "#6a4ac0", book, [FACES]), "Lyre": ("#8a6a48", "#3f7ad0", lyre, [FACES]),
    "Hammer": ("#8a6a48", "#a8502e", hammer, [LEANS]), "Axe": ("#8a6a48", "#a8382e", axe, [LEANS]),
    "Gauntlet": ("#8a6a58", "#3f5ac0", gauntlet, [FACES]), "Stick": ("#8a6a48", "#b8302e", stick, [LEANS])}

AURAS = ["epic", "legendary", "prismatic"]
PAIRS = ["DualBlades", "Gun", "Gauntlet"]  # one in each hand
SHOOT = ["Bow", "Gun"]  # drawn from the side, held to the front


# ---- templates ----

def model_of(kind, rarity):
    dull, rich, maker, _ = KINDS[kind]
    model = Model()
    model.halo = Model()
    maker(model, Make(rarity, dull, rich))
    return model


def points_of(part):
    if not part["mesh"].startswith("weapons/"):
        return corners(part)
    return [place_of(part, [x * size for x, size in zip(corner, part["size"])]) for corner in forging.points_of(part["mesh"])]


def name_of(*words):
    """DualBlades, Common: dual_blades_common"""
    return "".join(f"_{letter.lower()}" if letter.isupper() else letter for word in words for letter in word).strip("_")


def templates(kind, rarity, name):
    """A weapon's model, and its picture."""
    model = model_of(kind, rarity)
    yield f"weapons/models/{name}", {"name": "Look", "components": model.renderers()}
    points = [point for part in model.parts + model.halo.parts for point in points_of(part)]
    heart = [(min(p[axis] for p in points) + max(p[axis] for p in points)) / 2 for axis in range(3)]
    seen, copies = [], []
    for depth, turn in enumerate(KINDS[kind][3]):
        place = [round(-x, 3) for x in turned(*heart, turn)]
        place[2] += 0.12 * depth
        seen += [[a + b for a, b in zip(place, turned(*point, turn))] for point in points]
        copies.append({"from": f"weapons/models/{name}", "position": place, "rotation": list(turn)})
        if model.halo.parts:
            copies.append({"position": place, "rotation": list(turn), "components": model.halo.renderers()})
    yield f"photos/weapons/{name}", photo({"children": copies}, seen)
    yield from shots.templates(kind, rarity, name, model)
    yield f"weapons/{name}", instance(kind, rarity, name, max(y for _, y, _ in points))


def instance(kind, rarity, name, top):
    """What the loadout puts into the world: the kind's own template with this look, which shimmers from the fourth rarity on."""
    look = {"from": f"weapons/models/{name}", **({"rotation": [0, 90, 0]} if kind in SHOOT else {})}
    children = [{"name": hand, "children": [look]} for hand in (["Model", "LeftModel"] if kind in PAIRS else ["Model"])]
    children += shots.pools(kind, rarity, name)
    content = {"from": f"weapons/{name_of(kind)}", "children": children}
    if rarity < 3:
        return content
    children[0]["children"].append({"from": f"effects/aura_{AURAS[rarity - 3]}", "position": [0, round(0.6 * top, 2), 0]})
    return content | {"components": {"PlayerWeaponInstance": {"weaponAura": "#Aura"}}}
