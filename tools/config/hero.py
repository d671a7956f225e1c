"""A new hero: what every account begins with, and the limits of each stat."""

from balance import ARMOR_K, ATTACK, DEFENSE, HEALTH
from equipment import ELEMENTS

FROM_0_TO_1 = {"MaxValue": 1, "IsPercentage": True}

# The stat, its name on the screens (ui_stat_...), its first value, and what else its definition says.
STATS = [
    ("MaxHealth", "max_health", HEALTH, {"MinValue": 1}), ("HealthRegen", "health_regen", 5, {}),
    ("AttackSpeed", "attack_speed", 1, {"MinValue": 0.1, "MaxValue": 5}), ("CritChance", "crit_chance", 0.05, FROM_0_TO_1),
    ("CritDamage", "crit_damage", 1.5, {"MinValue": 1, "IsPercentage": True}), ("AttackRange", "attack_range", 1, {}),
    ("MoveSpeed", "move_speed", 1, {}), ("LifeSteal", "life_steal", 0, FROM_0_TO_1),
    ("SkillDamage", "skill_damage", 1, {"IsPercentage": True}),
    ("CooldownReduction", "cooldown_reduction", 0, {"MaxValue": 0.8, "IsPercentage": True}), ("SkillCooldown", "skill_cooldown", 0, {}),
    ("Attack", "dmg", 0, {}), ("Defense", "defense", 0, {}),
    *((f"{element}Attack", f"{element.lower()}_dmg", ATTACK, {}) for element in ELEMENTS),
    *((f"{element}Defense", f"{element.lower()}_def", DEFENSE, {}) for element in ELEMENTS),
    *((f"{element}Resistance", f"{element.lower()}_resistance", 0, {"IsPercentage": True}) for element in ELEMENTS),
    ("XpMultiplier", "xp_multiplier", 1, {"IsPercentage": True}), ("DropRate", "drop_rate", 1, {"IsPercentage": True}),
]
START = {stat: first for stat, _, first, _ in STATS}


def definitions():
    """What a hero has without a save, as those of the tests."""
    return [{"StatType": stat, "DisplayName": f"ui_stat_{name}", "BaseValue": first, **more} for stat, name, first, more in STATS]


def tables():
    return {"hero": {"PlayerStatsConfig": {"BaseStats": [{"StatType": stat, "Value": first} for stat, first in START.items()]},
                     "CombatGlobalAttribute": {"K": ARMOR_K}}}
