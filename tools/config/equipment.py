"""Weapons and armours: chains of six rarities, each merged from three of the one below."""

from armory import armor_photo
from balance import ATTACK, DEFENSE, HITS_A_SECOND, LEVEL_RATIO, RARITY_RATIO, WEAPON_DAMAGE
from weapons import blows, looks
from writing import term

RARITIES = ["Common", "Uncommon", "Rare", "Epic", "Legendary", "Prismatic"]
ELEMENTS = ["Slash", "Pierce", "Magic", "Strike"]  # the first digit of an identifier, from 1


class Weapon:
    """One kind. `line`: the second digit of its identifiers, from 1. `speed`: faster attacks hurt as much less. `held`: the steps of
    its combo. `skills`: for the fourth rarity, and another from the fifth on where there are two."""

    def __init__(self, kind, element, line, speed, reach, names, held, floating, *skills):
        self.kind, self.element, self.line, self.speed, self.reach = kind, element, line, speed, reach
        self.names, self.held, self.floating, self.skills = names, held, floating, skills
        for attack in [*held, floating]:
            if "Range" in attack and not attack.get("OverrideRange"):
                raise ValueError(f"{kind}: {attack['WeaponAttackType']} would reach as far as the weapon, whatever its Range: "
                                 "write far(...)")

    def skill(self, rarity):
        """Asleep in the lower rarities, where players only see what will come."""
        skill = self.skills[min(max(rarity - 3, 0), len(self.skills) - 1)]
        return skill if rarity >= 3 else {**skill, "Active": False}


def strike(kind, push, **more):
    return {"WeaponAttackType": kind, "KnockBackForce": push, **more}


def blow(push=0.6):
    return strike("Melee", push)


def shot(kind="Projectile", speed=16, **more):
    return strike(kind, 0.3, **{"ProjectilePierce": 1, "ProjectileSpeed": speed, "ProjectileLifetime": 2, **more})


def zone(kind="AreaDamageSpawner", radius=2, ticks=1, **more):
    """Where the target stands; hurts some times."""
    lifetime = round(0.6 + (ticks - 1) * more.get("DamageDealInterval", 0), 2)
    return strike(kind, 0.2, **{"AreaRadius": radius, "ProjectilePierce": ticks, "ProjectileLifetime": lifetime, **more})


def far(reach, attack):
    """Reaches farther, or less far, than the weapon's blows."""
    return {**attack, "Range": reach, "OverrideRange": True}


def times(hits, skill):
    """Hits one enemy so often, each time for less: together a little more than a single blow would be worth."""
    return {**skill, "hits": hits}


SORTIE = far(8, strike("RemoteMelee", 0.6))  # flies there, strikes, and comes back
SORTIE_TIME = 0.5  # seconds, when somebody is near

WEAPONS = [
    Weapon("Sword", "Slash", 1, 1.0, 2.6, ["Oaken Sword", "Iron Sword", "River Blade", "Moonsteel Sword", "Sunforged Blade", "Prism Edge"],
           [blow(), blow(), blow(1.2)], SORTIE,
           shot("WindSlash", 10, ProjectilePierce=20, ProjectileLifetime=1.2, Range=7),
           times(3, shot("EnergySlash", 13, ProjectilePierce=30, ProjectileLifetime=1.2, ProjectileCount=3, ProjectileRate=0.2, Range=9))),
    Weapon("DualBlades", "Slash", 2, 1.2, 2.2,
           ["Kitchen Knives", "Iron Daggers", "Heron Daggers", "Moon Sickles", "Ember Wings", "Prism Twins"],
           [blow(0.3), blow(0.3), blow(0.5), blow(0.8)], SORTIE, times(2, strike("TornadoSlashes", 0.3, Range=3))),
    Weapon("Scythe", "Slash", 3, 0.8, 2.9, ["Hay Scythe", "Iron Scythe", "Reed Reaper", "Night Reaper", "Harvest Sun", "Prism Reaper"],
           [blow(0.8), blow(0.8), blow(1.4)], SORTIE, times(2, strike("ScytheSpinning", 0.8, Range=3.5))),
    Weapon("Katana", "Slash", 4, 1.15, 2.8,
           ["Bamboo Sword", "Iron Katana", "Rain Katana", "Moonlit Katana", "Dragon Katana", "Prism Katana"],
           [blow(0.4), blow(0.4), blow(0.6), blow(1.2)], SORTIE, times(4, zone("KatanaClones", 2.6, 4, DamageDealInterval=0.25, Range=7))),
    Weapon("Bow", "Pierce", 1, 0.95, 9, ["Hunter's Bow", "Horn Bow", "Whisper Bow", "Gale Bow", "Phoenix Bow", "Prism Bow"],
           [shot(ProjectilePierce=2), shot(ProjectilePierce=2)], shot(ProjectilePierce=2),
           times(5, zone("RainArrows", 3.5, 5, DamageDealInterval=0.3, Range=9))),
    Weapon("Javelin", "Pierce", 2, 0.9, 2.9, ["Pointed Stick", "Iron Javelin", "Heron Spear", "Comet Spear", "Sunbeam", "Prism Spear"],
           [blow(), blow(), far(7, shot(speed=18, ProjectilePierce=3))], SORTIE,
           shot("EpicJavelinThrow", 20, ProjectilePierce=20, ProjectileLifetime=1, Range=10)),
    Weapon("Gun", "Pierce", 3, 1.2, 7.5, ["Cork Pistols", "Iron Pistols", "Bubble Blasters", "Moon Blasters", "Dragon Pistols",
                                          "Prism Blasters"],
           [shot(speed=20, ProjectilePierce=2), shot(speed=20, ProjectilePierce=2)], shot(speed=20, ProjectilePierce=2),
           times(4, shot("SuperBlasters", 22, ProjectilePierce=10, ProjectileCount=4, ProjectileRate=0.12, Range=9))),
    Weapon("Shuriken", "Pierce", 4, 1.3, 6.5, ["Tin Star", "Iron Star", "Frost Star", "Moon Wheel", "Sun Wheel", "Prism Star"],
           [shot(speed=14, ProjectilePierce=3), shot(speed=14, ProjectilePierce=3),
            far(2.4, shot("ShootProjectileRadial", 12, ProjectileCount=8))],
           shot(speed=14, ProjectilePierce=3),
           shot("RandomTargetsProjectile", 14, ProjectileCount=8, ProjectileRate=0.08, ProjectilePierce=2, Range=8),
           times(4, shot("RandomTargetsProjectile", 12, ProjectileCount=6, ProjectileRate=0.08, ProjectilePierce=20, Range=8))),
    Weapon("Staff", "Magic", 1, 0.75, 8, ["Willow Staff", "Ember Staff", "Tide Staff", "Storm Staff", "Starfall Staff", "Prism Staff"],
           [zone(), zone()], zone(),
           times(2, zone("StaffLightningRing", 1.6, ProjectileCount=6, AreaSpawnInterval=0.12, Range=6)),
           shot("LightningBall", 9, ProjectilePierce=6, ProjectileLifetime=3, Range=8)),
    Weapon("Orb", "Magic", 2, 0.75, 7.5, ["Glass Marble", "Ember Orb", "Tide Orb", "Moon Orb", "Sun Orb", "Prism Orb"],
           [shot(speed=10), shot(speed=10)], shot("RemoteProjectile", 10),
           times(6, zone("OrbFireRitual", 3, 6, DamageDealInterval=0.4, Range=8))),
    Weapon("Book", "Magic", 3, 1.0, 8, ["Old Almanac", "Book of Herbs", "Book of Rivers", "Book of Night", "Book of Dawn", "Prism Codex"],
           [shot(speed=12, ProjectilePierce=2), shot(speed=12, ProjectilePierce=2)], shot("RemoteProjectile", 12, ProjectilePierce=2),
           times(6, shot("BookTornado", 4, ProjectilePierce=40, ProjectileLifetime=2.5, DamageDealInterval=0.4, Range=9))),
    Weapon("Lyre", "Magic", 4, 0.85, 6.5, ["Shepherd's Lyre", "Iron Lyre", "River Lyre", "Swan Lyre", "Dawn Lyre", "Prism Lyre"],
           [zone(), zone()], zone(), times(2, zone("RandomTargetsAoE", 1.5, ProjectileCount=5, Range=8))),
    Weapon("Hammer", "Strike", 1, 0.8, 2.8, ["Mallet", "Stone Hammer", "Quake Hammer", "Thunder Maul", "Titan's Maul", "Prism Hammer"],
           [blow(1.2), blow(0.8), blow(1.6), blow(0.8)], SORTIE, zone("HammerDrop", 3.2, Range=7)),
    Weapon("Axe", "Strike", 2, 0.9, 2.7, ["Wood Axe", "Iron Axe", "Glacier Axe", "Night Axe", "Volcano Axe", "Prism Axe"],
           [blow(0.8), blow(0.8), blow(1.4)], SORTIE, strike("AxeSmash", 2, Range=3.2)),
    Weapon("Gauntlet", "Strike", 3, 1.15, 2.0, ["Padded Mitts", "Iron Fists", "Crab Claws", "Thunder Fists", "Lion Fists", "Prism Fists"],
           [blow(0.3), blow(0.3), far(2.6, blow(1.2)), blow(0.6)], SORTIE, strike("EpicSmashGauntlet", 2, Range=3)),
    Weapon("Stick", "Strike", 4, 1.05, 2.8, ["Broomstick", "Shod Staff", "Jade Staff", "Moonlit Pole", "Golden Pillar", "Prism Pole"],
           [blow(), blow(), blow(0.8), blow(1.4)], SORTIE, times(2, strike("BigStickSmash", 1.6, Range=3.6))),
]

# What rarity adds to a weapon's own hits, and to the wearer of an armour: (stat, how, first value, from which rarity on).
WEAPON_BONUSES = [("CritChance", "Flat", 0.03, 1), ("{element}Attack", "PercentAdd", 0.1, 2),
                  ("SkillDamage", "PercentAdd", 0.15, 3), ("CritDamage", "Flat", 0.25, 4)]
ARMOR_BONUSES = [("MaxHealth", "PercentAdd", 0.02, 1), ("HealthRegen", "PercentAdd", 0.05, 2),
                 ("{element}Defense", "PercentAdd", 0.04, 3), ("MaxHealth", "PercentAdd", 0.03, 4)]

ARMORS = [("Helmet", 0.8), ("Chestplate", 1.2)]  # the second digit of an identifier, from 1
ARMOR_STUFF = {"Strike": "Padded", "Pierce": "Scaled", "Slash": "Ringed", "Magic": "Warded"}
ARMOR_QUALITY = ["Worn", "Sturdy", "Fine", "Noble", "Royal", "Prismatic"]


def identifier(element, line, rarity):
    return 100 * (ELEMENTS.index(element) + 1) + 10 * line + rarity + 1


def bonuses(rules, element, rarity):
    rows = []
    for stat, how, first, begins in rules:
        for step in range(begins, rarity + 1):  # each rarity adds half as much as the first one gave
            value = round(first if step == begins else first / 2, 4)
            rows.append({"StatType": stat.format(element=element), "ModifierType": how, "Value": value})
    return rows


def weapon_configs():
    for weapon in WEAPONS:
        for rarity, name in enumerate(weapon.names):
            own = identifier(weapon.element, weapon.line, rarity)
            skill = weapon.skill(rarity)
            hits = skill.get("hits", 1)
            yield {
                "Name": term(f"weapon_{own}", name), "Id": own, "WeaponType": weapon.kind, "Rarity": RARITIES[rarity],
                "LevelBonusRatio": LEVEL_RATIO, "StatBonuses": bonuses(WEAPON_BONUSES, weapon.element, rarity),
                "WeaponStat": {"BaseDamage": round(WEAPON_DAMAGE * RARITY_RATIO**rarity / weapon.speed),
                               "AttackSpeed": round(HITS_A_SECOND * weapon.speed, 2),
                               "AttackRange": weapon.reach, "LifeSteal": 0.01 if rarity == 5 else 0},
                "DamageType": weapon.element, "NextRarityWeaponID": own + 1 if rarity < 5 else 0,
                "DamageRadius": skill.get("AreaRadius", 2), "Duration": skill.get("ProjectileLifetime", 1.5),
                "SkillCooldown": 8, "SkillDamage": round((1.8 + 0.2 * rarity) * (1 if hits == 1 else 1.5 / hits), 2)}


def floating(weapon):
    """A sortie is a part of the pause after it."""
    pause = {"Cooldown": round(1 - SORTIE_TIME * HITS_A_SECOND * weapon.speed, 2)} if weapon.floating is SORTIE else {}
    return {**weapon.floating, **pause}


def weapon_definitions():
    for weapon in WEAPONS:
        for rarity in range(6):
            yield {
                "WeaponId": identifier(weapon.element, weapon.line, rarity),
                "WeaponInstance": f"weapons/{looks.name_of(weapon.kind, RARITIES[rarity])}",
                "AttackRate": blows.pause(weapon.kind, weapon.held, weapon.reach, HITS_A_SECOND * weapon.speed),
                "EquippedAttacks": [{**attack, "Cooldown": 0.3} for attack in weapon.held],  # the clips set the pace
                "FloatingAttacks": [floating(weapon)],
                "SkillAttack": {name: value for name, value in weapon.skill(rarity).items() if name != "hits"}}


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
    """Models of weapons, and what the game photographs for the pictures of equipment."""
    for weapon in WEAPONS:
        for rarity, name in enumerate(RARITIES):
            yield from looks.templates(weapon.kind, rarity, looks.name_of(weapon.kind, name))
    for element in ELEMENTS:
        for kind in range(1, len(ARMORS) + 1):
            for rarity in range(6):
                yield photo_of(element, kind, rarity), armor_photo(ARMOR_STUFF[element], kind - 1, rarity)


def icons():
    """A weapon's picture on the colour of its rarity."""
    for weapon in WEAPONS:
        for rarity in range(6):
            yield {"ItemId": identifier(weapon.element, weapon.line, rarity), "RewardType": "Weapon",
                   "Icon": f"photos/weapons/{looks.name_of(weapon.kind, RARITIES[rarity])} 160x160"}
    for element in ELEMENTS:
        for kind in range(1, len(ARMORS) + 1):
            for rarity in range(6):
                yield {"ItemId": identifier(element, kind, rarity), "RewardType": "Armor",
                       "Icon": f"{photo_of(element, kind, rarity)} 160x160"}


def tables():
    return {
        "equipment": {"WeaponConfigs": list(weapon_configs()), "ArmorConfigs": list(armor_configs()),
                      "WeaponDefinitionSO": {"WeaponDefinitions": list(weapon_definitions())},
                      "RewardEquipmentModelSO": {"RewardEquipmentModels": [
                          {"EquipmentID": identifier(w.element, w.line, r),
                           "ModelPrefab": f"weapons/models/{looks.name_of(w.kind, RARITIES[r])}"}
                          for w in WEAPONS for r in range(6)]}}}
