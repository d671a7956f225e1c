"""The maps: who lives where on them, and what its fall leaves."""

import ground
from balance import ARMOR_K, ARMOR_K_GROWTH, SECONDS_TO_RETURN, STONES, neat, reward_of_kill, v_at
from creatures import BY_NUMBER
from equipment import ELEMENTS, RARITIES, WEAPONS, identifier
from hero import START
from writing import reward, term


class Map:
    def __init__(self, number, name, weapons, armors, boost, weaken, opened_by, regions):
        self.number, self.name, self.weapons, self.armors = number, name, weapons, armors
        self.boost, self.weaken, self.opened_by, self.regions = boost, weaken, opened_by, regions

    def found(self):
        """The kinds of weapons up to this map."""
        return [weapon for there in MAPS[: self.number] for weapon in there.weapons]

    def attacks(self):
        return [f"{element}Attack" for element in ELEMENTS if any(weapon.element == element for weapon in self.found())]

    def defenses(self):
        return [f"{element}Defense" for element in self.armors]

    def stats(self):
        return ["MaxHealth", "HealthRegen", *self.attacks(), *self.defenses()]


def kinds(*names):
    return [weapon for weapon in WEAPONS if weapon.kind in names]


# Weapons: the kinds that live there, with a new element on every map. Regions: enemy, how many, x, z from the map's middle, and the
# stat that its kills raise besides health. A region's number is its place: saves name regions by it, so new ones come at the end.
MAPS = [
    Map(1, "Dawn Meadow", kinds("Sword", "DualBlades", "Bow", "Javelin"), ["Strike", "Pierce"], ["Slash"], [], 0, [
        (100, 4, -14, -62, "SlashAttack"), (1, 4, 22, -52, "PierceAttack"), (1, 4, -46, -40, "StrikeDefense"), (4, 1, 58, 12, ""),
        (2, 3, 50, -28, "SlashAttack"), (2, 3, -62, -6, "PierceDefense"), (3, 3, 4, -8, "HealthRegen"),
        (5, 3, -38, 30, "PierceAttack"), (3, 4, 34, 38, "SlashAttack"), (6, 3, -8, 52, "StrikeDefense"), (7, 1, 0, 84, "")]),
    Map(2, "Amber Dunes", kinds("Staff", "Orb", "Book", "Gun", "Scythe"), ["Strike", "Pierce", "Slash"], ["Pierce"], ["Slash"], 7, [
        (9, 4, -20, -66, "PierceAttack"), (9, 4, 30, -54, "MagicAttack"), (8, 1, 70, -40, ""), (10, 4, -48, -36, "SlashDefense"),
        (10, 3, 12, -18, "SlashAttack"), (12, 4, 60, 4, "PierceAttack"), (11, 1, -64, 8, ""), (12, 4, -10, 26, "HealthRegen"),
        (13, 3, 42, 40, "MagicAttack"), (13, 3, -36, 54, "PierceDefense"), (14, 1, 0, 84, "")]),
    Map(3, "Whispering Woods", kinds("Hammer", "Axe", "Gauntlet", "Stick", "Lyre", "Katana", "Shuriken"),
        ["Strike", "Pierce", "Slash", "Magic"], ["Magic"], ["Pierce"], 14, [
        (15, 5, -18, -64, "MagicAttack"), (16, 4, 34, -52, "StrikeAttack"), (16, 4, -52, -38, "MagicDefense"),
        (17, 4, 8, -24, "SlashAttack"), (25, 1, 66, -12, ""), (17, 4, -66, 2, "PierceAttack"), (18, 4, 24, 16, "StrikeDefense"),
        (18, 4, -30, 30, "PierceDefense"), (19, 1, 60, 36, ""), (20, 3, -4, 52, "MagicAttack"), (20, 3, -56, 58, "SlashDefense"),
        (24, 1, 0, 86, "")]),
]
# Treasures at the end of a way that something has grown over: who breaks it has them, once and for all. Enemy, x, z. A hoard's number
# is 100 and its place: saves name it, so new ones come at the end.
HOARDS = {1: [(21, -83, 8.4), (21, 66, -91)]}
MAP_DEPTH = 240  # from the middle of one map to the middle of the next, northwards


# ---- regions ----

def raised_by(there, number):
    """A quest counts an enemy wherever it falls, so each of its regions raises the stats of all."""
    return ["MaxHealth", *dict.fromkeys(own for other, *_, own in there.regions if own and other == number)]


def kill_rewards(there, enemy, stat):
    """One of these at each kill: health, another stat, stones, and a few gems or, from the strongest kinds, a piece of equipment that
    goes with the region's own stat. All stats keep up when the player goes round all kinds of enemies."""
    ordinary = [(v_at(there.number, BY_NUMBER[number].part), raised_by(there, number)) for number, *_, own in there.regions if own]

    def share(kind):  # of all kills on the map; later ones raise more
        return sum(v / (len(raised) + 2) for v, raised in ordinary if kind in raised) / sum(v for v, _ in ordinary)

    raised = raised_by(there, enemy.number)
    stats = [reward(kind, neat(reward_of_kill(START[kind], enemy.map_id, enemy.part, share(kind)))) for kind in raised]
    rare = (len(raised) + 2) / 4  # who raises more stats leaves the rest less often, and more of it
    stones = reward("UpgradeStone", round(neat(STONES * v_at(enemy.map_id, enemy.part) ** 2 * rare)))
    return [*stats, stones, gear_for(stat, there) if enemy.rank == "Elite" else reward("Gem", round((1 + there.number) * rare))]


def weapon(own, rarity):
    return reward("Weapon", 1, identifier(own.element, own.line, RARITIES.index(rarity)), rarity)


def gear_for(stat, there):
    """A weapon of the map for who trains an attack, an armour for who trains a defence."""
    rarity = RARITIES[there.number - 1]
    for own in there.weapons:
        if stat == f"{own.element}Attack":
            return weapon(own, rarity)
    return reward("Armor", 1, identifier(stat.removesuffix("Defense"), 1 + there.number % 2, there.number - 1), rarity)


def treasure(there, rarity):
    """What a boss may leave: a weapon or an armour of its map."""
    return [weapon(own, rarity) for own in there.weapons] + [
        reward("Armor", 1, identifier(element, 1 + index % 2, RARITIES.index(rarity)), rarity)
        for index, element in enumerate(there.armors)]


BOSSES = {  # seconds until it is back, what it may leave, gems and more at the first kill
    "MiniBoss": (180, "Uncommon", 40, [reward("Chest", 1, 1)]),
    "Boss": (600, "Rare", 100, [reward("Chest", 1, 2), reward("EggPet", 2)])}


def region_row(there, index, region):
    number, count, x, z, stat = region
    z += MAP_DEPTH * (there.number - 1)
    enemy = BY_NUMBER[number]
    row = {"regionName": f"Map{there.number}_Region{index}_{enemy.template}_x{count}", "regionId": index,
           "position": {"x": x, "y": ground.height(there.number, x, z), "z": z}, "enemyId": number, "spawnCount": count}
    if enemy.rank in BOSSES:
        seconds, rarity, gems, first_bonus = BOSSES[enemy.rank]
        first_weapon = treasure(there, rarity)[-1 if enemy.rank == "Boss" else 0]
        return row | {"pointCooldown": seconds, "Rewards": treasure(there, rarity) + [reward("Gem", gems // 4)],
                      "defaultRotation": {"x": 0, "y": 180, "z": 0}, "FirstBonusRewards": [reward("Gem", gems), first_weapon, *first_bonus]}
    if not stat:  # a rare guest with gems in its sack, a few times a day
        return row | {"pointType": "Dynamic", "dynamicRadius": 12, "pointCooldown": 300, "SpawnMaxPerDay": 5, "IsVip": True,
                      "Rewards": [reward("Gem", 10), reward("Gem", 15), reward("Gem", 25)]}
    return row | {"pointType": "Dynamic", "dynamicRadius": 7, "pointCooldown": SECONDS_TO_RETURN[there.number - 1],
                  "Rewards": kill_rewards(there, enemy, stat)}


def hoard_row(there, index, hoard):
    number, x, z = hoard
    z += MAP_DEPTH * (there.number - 1)
    return {"regionName": f"Map{there.number}_Hoard{index}", "regionId": 100 + index,
            "position": {"x": x, "y": ground.height(there.number, x, z), "z": z},
            "enemyId": number, "spawnCount": 1, "spawnRule": "OneTimeOnly", "IsVip": True, "defaultRotation": {"x": 0, "y": 180, "z": 0},
            "Rewards": [reward("Gem", 50 * there.number), reward("UpgradeStone", 30 * there.number), reward("Chest", 1, there.number)]}


def map_row(there):
    return {
        "MapName": term(f"biome_{there.number}", there.name), "MapId": there.number, "UnlockEnemyId": there.opened_by,
        "K": ARMOR_K * ARMOR_K_GROWTH ** (there.number - 1), "BoostDamageType": there.boost, "WeakenDamageType": there.weaken,
        "StatsUnlocked": there.stats(),
        "EquipmentUnlockData": {
            "UnlockedWeaponTypes": [weapon.kind for weapon in there.found()],
            "UnlockedArmorTypes": [{"Type": armor, "DefenseDamageType": f"{element}Defense"}
                                   for element in there.armors for armor in ("Helmet", "Chestplate")]},
        "SpawnRegions": [region_row(there, index, region) for index, region in enumerate(there.regions)] +
                        [hoard_row(there, index, hoard) for index, hoard in enumerate(HOARDS.get(there.number, []))]}


def templates(numbers, come=False):
    """Of the enemies of a land, or of those that game modes send: these come for the player from anywhere."""
    counts = {number: count for there in MAPS for number, count, *_ in there.regions}
    return [{"enemyId": enemy.number,
             "prefab": f"{'raiders' if come and not (enemy.flees or enemy.stands) else 'enemies'}/{enemy.template}",
             "preloadCount": counts.get(enemy.number, 1)} for enemy in map(BY_NUMBER.get, numbers)]


def monsters(there):
    """Who lives where, for the texts and pictures of quests."""
    found = {}
    for index, (number, *_) in enumerate(there.regions):
        found.setdefault(number, []).append(index)
    return {"biomeId": there.number, "monsters": [
        {"monsterName": BY_NUMBER[number].name, "monsterId": number, "monsterSprite": BY_NUMBER[number].picture, "regionIds": regions}
        for number, regions in found.items()]}


def tables():
    world = sorted({number for there in MAPS for number, *_ in there.regions + HOARDS.get(there.number, [])})
    return {"maps": {"MapConfigData": {"Maps": [map_row(there) for there in MAPS]},
                     "MapConfigDataSO": {"EnemyMapping": {"EnemyPrefabMappings": templates(world)}},
                     "MonsterSpawnConfigSO": {"biomeConfigs": [monsters(there) for there in MAPS]}}}
