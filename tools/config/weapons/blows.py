"""How fast heroes strike, read from their clips: a weapon's pauses follow from it, so that it hits as often as it promises."""

import json
import re

from writing import ROOT

KINDS = ["None", "Sword", "Bow", "Staff", "DualBlades", "Axe", "Gun", "Hammer", "Book", "Scythe", "Gauntlet", "Javelin", "Orb", "Katana",
         "Shuriken", "Stick", "Lyre"]  # by their number
RETURNS = 2  # a star hits on its way out and back
WINDOW = 0.35  # seconds without a blow, besides its pause, and a combo begins anew
LOST = 0.02  # at the start of each blow,
HELD = 0.06  # and for which a blade stops in what it meets
AGAIN = 0.24  # the least pause before a combo begins anew, before the weapon's attack speed divides it


def read(address):
    text = (ROOT / "content" / address).read_text(encoding="utf-8")
    return json.loads(re.sub(r"^\s*//.*$", "", text, flags=re.M))


def clips():
    """By trigger."""
    states = read("animators/hero.json")["states"].values()
    return {trigger: state["clip"] for state in states if isinstance(state.get("on"), list) for trigger in state["on"]}


def events_of(clip):
    content = read(f"clips/{clip}.json")
    return content["events"] if "events" in content else events_of(content["from"])


def blow(clip):
    """Seconds, and how often it hits."""
    events = events_of(clip)
    return (next(time for time, name in events if name == "OnAttackEndEvent"),
            sum(name in ("OnAttackHitEvent", "OnCheckHitboxCollide") for _, name in events))


def pause(kind, attacks, reach, hits_a_second):
    """Between two blows of a combo, before the weapon's attack speed divides it. Whoever stands farther off than one of them reaches is
    met by those before it alone, over and over: then it is the mean of what both ask for."""
    short = next((step for step, attack in enumerate(attacks) if attack.get("Range", reach) < reach), None)
    combos = [(attacks, 0)] if short is None else [(attacks, 0), (attacks[:short], WINDOW)]
    return round(sum(fitting_pause(kind, *combo, hits_a_second) for combo in combos) / len(combos), 2)


def fitting_pause(kind, attacks, seconds, hits_a_second):
    """For a combo that waits so many seconds before it begins anew."""
    found, hits = clips(), 0
    for step, attack in enumerate(attacks):
        trigger = f"Attack_{KINDS.index(kind)}_{step}"
        if trigger not in found:
            raise ValueError(f"{kind}: no state of content/animators/hero.json is on {trigger}")
        lasts, strikes = blow(found[trigger])
        seconds += lasts + LOST
        if attack["WeaponAttackType"] == "Melee":
            seconds += HELD * strikes
        else:
            strikes = RETURNS if kind == "Shuriken" and attack["WeaponAttackType"] == "Projectile" else 1
        hits += strikes
    pauses = max(hits - seconds * hits_a_second, 0)
    return max(pauses / len(attacks) if pauses >= AGAIN * len(attacks) else (pauses - AGAIN) / (len(attacks) - 1), 0)
