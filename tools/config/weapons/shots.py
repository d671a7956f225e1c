"""What flies out of weapons, or is thrown, by kind and rarity: on top of content/templates/projectiles, with a body of its own and a
wake in the colour of its rarity. It flies along z."""

from modelling import BONE, CORE, DARK, STEEL, WOOD, Model
from weapons.forging import solids

TRAILS = [("#ffffff", 0.5), ("#ffffff", 0.6), ("#6fc8ff", 0.8), ("#b98aff", 0.9), ("#ff9a3c", 1), ("#ff9adf", 1)]  # colour, strength


def arrow(m, r):
    m.add("cylinder 6 1", WOOD if r < 4 else "metal #ffcf3a", (0, 0, 0), (0.045, 0.7, 0.045), (90, 0, 0))
    m.add("sphere 4", DARK if r == 0 else STEEL[r], (0, 0, 0.4), (0.12, 0.28, 0.12), (90, 0, 0))
    feathers = (BONE, "figure #d0503f", "figure #5fb8f4", "figure #ffffff", "figure #ff6a2a", "figure #8ff4ff")[r]
    for turn in (0, 120, 240):
        m.add("box", feathers, (0, 0, -0.3), (0.16, 0.02, 0.16), (0, 0, turn))


def bullet(m, r):
    if r == 0:
        m.add("cylinder 8 0.8", "figure #ecd2a0", (0, 0, 0), (0.16, 0.2, 0.16), (90, 0, 0))
    elif r == 2:  # bubbles
        for x, y, z, size in ((0, 0, 0, 0.26), (0.12, 0.08, -0.2, 0.14), (-0.1, -0.04, -0.3, 0.1)):
            m.add("sphere 10", "metal #8fd4ff", (x, y, z), (size, size, size))
    else:
        m.add("egg 0.5", ("", "metal #8f99a6", "", *CORE[3:])[r], (0, 0, 0), (0.17, 0.4 if r > 1 else 0.24, 0.17), (90, 0, 0))


def ball(m, r):
    if r == 0:
        m.add("sphere 12", "metal #8fc9c0", (0, 0, 0), (0.24, 0.24, 0.24))
        return
    m.add("sphere 12", ("", "glow #ff8a3c", "metal #3f9be0", "glow #b98aff", "glow #ffc43a", "glow #ff86d2")[r], (0, 0, 0), (0.3, 0.3, 0.3))
    m.add("egg 0.7", ("", "glow #ffd34a", "figure #d6f2ff", "glow #e6d4ff", "glow #ff7a2e", "glow #8ff4ff")[r], (0, 0, -0.2),
          (0.24, 0.5, 0.24), (-90, 0, 0))


def page(m, r):
    for turn, x, z in ((20, 0, 0.08), (-30, 0.1, -0.1), (70, -0.08, -0.26)):
        m.add("box", "figure #fff4d8", (x, 0, z), (0.24, 0.015, 0.3), (8, turn, turn / 3))
    if r:
        m.add("star 5 0.5", CORE[max(r, 2)], (0, 0.02, 0.08), (0.18, 0.18, 0.06), (90, 0, 0))


BODIES = {"Bow": arrow, "Gun": bullet, "Orb": ball, "Book": page}  # others are thrown themselves
FLYING = {  # out of which pool of the kind's template, and as what
    "Bow": {"Shots": "arrow"}, "Gun": {"Shots": "bullet"}, "Orb": {"Shots": "orb"}, "Book": {"Shots": "page"},
    "Javelin": {"Shots": "javelin", "Skill": "great_javelin"}, "Shuriken": {"Shots": "shuriken", "Stars": "star", "Skill": "star"}}
SECOND_SKILLS = {"Sword": "energy_slash", "Shuriken": "whirling_star"}  # from the fifth rarity on


def flying(kind, rarity, name):
    """Templates by pool, where they are not the same for all rarities."""
    found = FLYING.get(kind, {}) | ({"Skill": SECOND_SKILLS[kind]} if rarity > 3 and kind in SECOND_SKILLS else {})
    return {pool: f"weapons/shots/{name}_{base}" if kind in FLYING else f"projectiles/{base}" for pool, base in found.items()}


def pools(kind, rarity, name):
    """What changes of those in the kind's own template."""
    found = [{"name": pool, "components": {"PlayerProjectilePool": {"projectileTemplate": template}}}
             for pool, template in flying(kind, rarity, name).items()]
    if kind == "Hammer":
        found.append({"name": "Skill", "components": {"PlayerAreaDamageZonePool": {"zoneTemplate": f"weapons/shots/{name}_hammer_drop"}}})
    return found


def templates(kind, rarity, name, weapon):
    """One mesh each, since many fly at once. What glows, glows whole."""
    if kind == "Hammer":
        yield f"weapons/shots/{name}_hammer_drop", falling(name, weapon)
    if kind not in FLYING:
        return
    if kind in BODIES:
        model = Model()
        BODIES[kind](model, rarity)
        material = "glow #ffffff" if model.parts[0]["material"].startswith("glow") else "figure"
        body = {"MeshRenderer#2": None, "MeshRenderer": {"mesh": solids(f"shot_{name}", model), "material": material, "size": [1, 1, 1]}}
    else:
        body = {"MeshRenderer": {"mesh": solids(f"shot_{name}", weapon, lying=True)}}
    color, glow = TRAILS[rarity]
    wake = {"startWidth": round(0.12 + 0.03 * rarity, 2), "glow": round(glow / 2, 2),
            "color": [[0, f"{color}{round(220 * glow):02x}"], [1, f"{color}00"]]}
    for address in sorted(set(flying(kind, rarity, name).values())):
        base = address.removeprefix(f"weapons/shots/{name}_")
        yield address, {"from": f"projectiles/{base}", "children": [
            {"name": "Look", "components": body}, {"name": "Wake", "components": {"Trail": wake}}]}


def falling(name, weapon):
    """The same hammer, as large as a house, head first."""
    body = {"mesh": solids(f"shot_{name}", weapon), "material": "figure", "center": [0, 1.15, 0], "size": [1.3, 1.3, 1.3],
            "turn": [180, 0, 0]}
    return {"from": "zones/hammer_drop", "children": [
        {"name": "Look/Hammer", "components": {"MeshRenderer#3": None, "MeshRenderer#2": None, "MeshRenderer": body}}]}
