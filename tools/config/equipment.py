"""Weapons and armours: chains of six rarities, each merged from three of the one below."""

from armory import armor_photo
from balance import ATTACK, DEFENSE, HITS_A_SECOND, LEVEL_RATIO, RARITY_RATIO, WEAPON_DAMAGE
from writing import term

RARITIES = ["Common", "Uncommon", "Rare", "Epic", "Legendary", "Prismatic"]
ELEMENTS = ["Slash", "Pierce", "Magic", "Strike"]  # the first digit of an identifier, from 1


class Weapon:
    def __init__(self, kind, element, speed, reach, picture, names, held, floating, skill):
        self.kind, self.element, self.speed, self.reach, self.picture = kind, element, speed, reach, picture
        self.names, self.held, self.floating, self.skill = names, held, floating, skill


MELEE = {"WeaponAttackType": "Melee", "KnockBackForce": 0.6, "Cooldown": 0.3}  # the clips set the pace
SHOT = {"WeaponAttackType": "Projectile", "KnockBackForce": 0.3, "ProjectilePierce": 1, "ProjectileSpeed": 16, "ProjectileLifetime": 2}
ZONE = {"WeaponAttackType": "AreaDamageSpawner", "KnockBackForce": 0.2, "AreaRadius": 2, "ProjectilePierce": 1, "ProjectileLifetime": 0.6}

WEAPONS = [
    Weapon("Sword", "Slash", 1.0, 2.6, "🗡", ["Oaken Sword", "Iron Sword", "River Blade", "Moonsteel Sword", "Sunforged Blade", "Prism Edge"],
           [MELEE, MELEE, {**MELEE, "KnockBackForce": 1.2}], {"WeaponAttackType": "RemoteMelee", "Range": 8, "OverrideRange": True},
           {"WeaponAttackType": "WindSlash", "ProjectilePierce": 20, "ProjectileSpeed": 10, "ProjectileLifetime": 1.2, "Range": 7}),
    Weapon("Bow", "Pierce", 0.95, 9, "🏹", ["Hunter's Bow", "Horn Bow", "Whisper Bow", "Gale Bow", "Phoenix Bow", "Prism Bow"],
           [SHOT, SHOT], SHOT,
           {"WeaponAttackType": "RainArrows", "AreaRadius": 3.5, "ProjectilePierce": 5, "DamageDealInterval": 0.3, "Range": 9}),
    Weapon("Staff", "Magic", 0.85, 8, "🪄", ["Willow Staff", "Ember Staff", "Tide Staff", "Storm Staff", "Starfall Staff", "Prism Staff"],
           [ZONE, ZONE], ZONE,
           {"WeaponAttackType": "StaffLightningRing", "AreaRadius": 1.6, "ProjectileCount": 6, "ProjectilePierce": 1, "AreaSpawnInterval": 0.12, "Range": 6}),
    Weapon("Hammer", "Strike", 0.8, 2.8, "🔨", ["Mallet", "Stone Hammer", "Quake Hammer", "Thunder Maul", "Titan's Maul", "Prism Hammer"],
           [{**MELEE, "KnockBackForce": 1.2}, {**MELEE, "KnockBackForce": 1.6}], {"WeaponAttackType": "RemoteMelee", "Range": 8, "OverrideRange": True},
           {"WeaponAttackType": "HammerDrop", "AreaRadius": 3.2, "ProjectilePierce": 1, "Range": 7}),
]

# What rarity adds to a weapon's own hits, and to the wearer of an armour: (stat, how, first value, from which rarity on).
WEAPON_BONUSES = [("CritChance", "Flat", 0.03, 1), ("{element}Attack", "PercentAdd", 0.1, 2), ("SkillDamage", "PercentAdd", 0.15, 3), ("CritDamage", "Flat", 0.25, 4)]
ARMOR_BONUSES = [("MaxHealth", "PercentAdd", 0.02, 1), ("HealthRegen", "PercentAdd", 0.05, 2), ("{element}Defense", "PercentAdd", 0.04, 3), ("MaxHealth", "PercentAdd", 0.03, 4)]

ARMORS = [("Helmet", 0.8), ("Chestplate", 1.2)]  # the second digit of an identifier, from 1
ARMOR_STUFF = {"Strike": "Padded", "Pierce": "Scaled", "Slash": "Ringed", "Magic": "Warded"}
ARMOR_QUALITY = ["Worn", "Sturdy", "Fine", "Noble", "Royal", "Prismatic"]

# How long a kind's blows last on average (content/clips/biped), with the moment for which a blade stops in what it meets.
# What is left of the time between two is a pause.
BLOWS = {"Sword": 0.57, "Bow": 0.5, "Staff": 0.8, "Hammer": 0.6}


def identifier(element, kind, rarity):
    return 100 * (ELEMENTS.index(element) + 1) + 10 * kind + rarity + 1


def bonuses(rules, element, rarity):
    rows = []
    for stat, how, first, begins in rules:
        if rarity >= begins:
            value = round(first * (1 + 0.5 * (rarity - begins)), 3)
            rows.append({"StatType": stat.format(element=element), "ModifierType": how, "Value": value})
    return rows


def weapon_configs():
    for weapon in WEAPONS:
        for rarity, name in enumerate(weapon.names):
            own = identifier(weapon.element, 1, rarity)
            speed = round(HITS_A_SECOND * weapon.speed, 2)
            yield {
                "Name": term(f"weapon_{own}", name), "Id": own, "WeaponType": weapon.kind, "Rarity": RARITIES[rarity],
                "LevelBonusRatio": LEVEL_RATIO, "StatBonuses": bonuses(WEAPON_BONUSES, weapon.element, rarity),
                "WeaponStat": {"BaseDamage": round(WEAPON_DAMAGE * RARITY_RATIO**rarity / weapon.speed), "AttackSpeed": speed,
                               "AttackRange": weapon.reach, "LifeSteal": 0.01 if rarity == 5 else 0},
                "DamageType": weapon.element, "NextRarityWeaponID": own + 1 if rarity < 5 else 0,
                "DamageRadius": weapon.skill.get("AreaRadius", 2), "Duration": weapon.skill.get("ProjectileLifetime", 1.5),
                "SkillCooldown": 8, "SkillDamage": round(1.8 + 0.2 * rarity, 1)}


def weapon_definitions():
    """How each weapon strikes; the skill comes with the fourth rarity."""
    for weapon in WEAPONS:
        for rarity in range(6):
            yield {
                "WeaponId": identifier(weapon.element, 1, rarity), "WeaponInstance": f"weapons/{weapon.kind.lower()}",
                "AttackRate": round(max(1 - BLOWS[weapon.kind] * HITS_A_SECOND * weapon.speed, 0), 2),
                "EquippedAttacks": weapon.held, "FloatingAttacks": [weapon.floating],
                "SkillAttack": weapon.skill if rarity >= 3 else {}}


def armor_configs():
    for element in ELEMENTS:
        for kind, (armor, part) in enumerate(ARMORS, 1):
            for rarity in range(6):
                own = identifier(element, kind, rarity)
                name = f"{ARMOR_QUALITY[rarity]} {ARMOR_STUFF[element]} {armor}"
                yield {
                    "Name": term(f"armor_{own}", name), "Id": own, "ArmorType": armor, "Rarity": RARITIES[rarity],
                    "LevelBonusRatio": LEVEL_RATIO, "NextRarityArmorID": own + 1 if rarity < 5 else 0,
                    "DefenseBonus": {"StatType": f"{element}Defense", "ModifierType": "Flat",
                                     "Value": round(DEFENSE * part * RARITY_RATIO**rarity)},
                    "StatBonuses": bonuses(ARMOR_BONUSES, element, rarity)}


def photo_of(element, kind, rarity):
    return f"photos/armor/{ARMOR_STUFF[element]}_{ARMORS[kind - 1][0]}_{RARITIES[rarity]}".lower()


def templates():
    """What the game photographs for the pictures of armours."""
    for element in ELEMENTS:
        for kind in range(1, len(ARMORS) + 1):
            for rarity in range(6):
                yield photo_of(element, kind, rarity), armor_photo(ARMOR_STUFF[element], kind - 1, rarity)


def icons():
    """A weapon's picture on the colour of its rarity."""
    for weapon in WEAPONS:
        for rarity in range(6):
            yield {"ItemId": identifier(weapon.element, 1, rarity), "RewardType": "Weapon", "Icon": weapon.picture}
    for element in ELEMENTS:
        for kind in range(1, len(ARMORS) + 1):
            for rarity in range(6):
                yield {"ItemId": identifier(element, kind, rarity), "RewardType": "Armor", "Icon": f"{photo_of(element, kind, rarity)} 160x160"}


def tables():
    return {
        "equipment": {"WeaponConfigs": list(weapon_configs()), "ArmorConfigs": list(armor_configs()),
                      "WeaponDefinitionSO": {"WeaponDefinitions": list(weapon_definitions())},
                      "RewardEquipmentModelSO": {"RewardEquipmentModels": [
                          {"EquipmentID": identifier(w.element, 1, r), "ModelPrefab": f"weapons/{w.kind.lower()}_model"}
                          for w in WEAPONS for r in range(6)]}}}
