"""What gems buy, and the pictures of everything that can be won."""

import collection
import equipment
from balance import neat
from hero import START
from maps import MAPS
from weapons.looks import name_of
from writing import reward

PRICES = [(49, 0.13, False), (99, 0.28, True), (249, 0.75, False)]  # gems, share of a new player's stat, partly free once a day
HEALTH = 0.165  # of that share: it counts against each blow, while an attack is one of four and only a part of what its weapons deal
STONES = [40, 90, 240]
# A second. It heals in fights, too: what a pack restores in a minute is twice the health of another. So none is free, and on the first
# map, where it would be less than one, none is sold.
RECOVERY = [0.26, 0.52, 1.3]

STATS = ["MaxHealth", "HealthRegen", "AttackSpeed", "CritChance", "CritDamage", "AttackRange", "MoveSpeed", "LifeSteal",
         "SkillDamage", "CooldownReduction", "SkillCooldown", "Attack", "StrikeAttack", "PierceAttack", "SlashAttack",
         "MagicAttack", "Defense", "StrikeResistance", "PierceResistance", "SlashResistance", "MagicResistance", "StrikeDefense",
         "PierceDefense", "SlashDefense", "MagicDefense", "XpMultiplier", "DropRate"]
KINDS = ["Gem", "Weapon", "Armor", "UpgradeStone", "Chest", "TeleportTicket", "MainQuestVipUnlock", "TowerTicket", "EggPet", "Pet",
         "PetStone", "EssenceHuntTicket", "Relic", "RelicDust", "DiggingShovel", "SkipAdsTicket", "BossRaidTicket", "BossRaidToken",
         "ArenaTicket", "ArenaToken"]
# Others are called as their icon is: things/crit_chance.
CALLED = {
    "MaxHealth": "health", "HealthRegen": "regeneration", "StrikeAttack": "strike", "PierceAttack": "pierce",
    "SlashAttack": "slash", "MagicAttack": "magic",
    "Defense": "defence", "StrikeDefense": "strike_defence", "PierceDefense": "pierce_defence", "SlashDefense": "slash_defence",
    "MagicDefense": "magic_defence", "XpMultiplier": "experience", "Chest": "chest_gold", "MainQuestVipUnlock": "story_pass",
    "EggPet": "egg", "Pet": "pets",
    "PetStone": "pet_treat", "EssenceHuntTicket": "hunt_ticket", "DiggingShovel": "pick", "SkipAdsTicket": "skip_ad_ticket",
    "BossRaidTicket": "raid_ticket",
    "BossRaidToken": "raid_token"}
SOME = {"Weapon": "photos/weapons/sword_rare 160x160", "Armor": "photos/armor/ringed_chestplate_rare 160x160"}  # for any of them


def icon(kind):
    return SOME.get(kind) or f"things/{CALLED.get(kind) or name_of(kind)}"


BUNDLES = ["TowerTicket", "EssenceHuntTicket", "BossRaidTicket", "ArenaTicket", "DiggingShovel", "TeleportTicket"]  # with slots 1 to 3


def products():
    stats = MAPS[-1].stats()
    rows = []
    for place, stat in enumerate(stats):
        first = START[stat] * (HEALTH if stat == "MaxHealth" else 1)
        heals = stat == "HealthRegen"
        for step, (price, share, free) in enumerate(PRICES):
            boost = RECOVERY[step] if heals else round(neat(first * share))
            rows.append({"PackID": 1000 + 10 * place + step + 1, "Reward": reward(stat, boost), "RealPrice": price,
                         "IsDailyFree": free and not heals})
    for step, (price, _, free) in enumerate(PRICES):
        rows.append({"PackID": 2001 + step, "Reward": reward("UpgradeStone", STONES[step]), "RealPrice": price, "IsDailyFree": free})
    return rows


def icons():
    for kind in KINDS + STATS:
        yield {"ItemId": 0, "RewardType": kind, "Icon": icon(kind)}
    for kind in BUNDLES:
        for slot in (1, 2, 3):
            yield {"ItemId": slot, "RewardType": kind, "Icon": icon(kind)}
    yield {"ItemId": 1, "RewardType": "UpgradeStone", "Icon": icon("UpgradeStone")}
    yield {"ItemId": 1, "RewardType": "Chest", "Icon": "things/chest_silver"}
    yield {"ItemId": 2, "RewardType": "Chest", "Icon": icon("Chest")}
    yield from equipment.icons()
    yield from collection.icons()


def tables():
    return {"shop": {"StatProductList": products()},
            "icons": {"RewardItemSO": {"rewardItems": list(icons())}, "EquipmentRewardIconSO": {"rewardItems": list(equipment.icons())},
                      "RewardStatPopupIconSO": {"rewardItems": [{"ItemId": 0, "RewardType": stat, "Icon": icon(stat)} for stat in STATS]}}}
