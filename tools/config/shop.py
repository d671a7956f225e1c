"""What gems buy, and the pictures of everything that can be won."""

import collection
import equipment
from balance import neat
from hero import START
from world import MAPS, reward

PRICES = [(49, 0.13, False), (99, 0.28, True), (249, 0.75, False)]  # gems, share of a new player's stat, partly free once a day
STONES = [40, 90, 240]

STAT_ICONS = {
    "MaxHealth": "❤", "HealthRegen": "💗", "AttackSpeed": "💨", "CritChance": "🎯", "CritDamage": "💥", "AttackRange": "📏", "MoveSpeed": "👟",
    "LifeSteal": "🩸", "SkillDamage": "✨", "CooldownReduction": "⏳", "SkillCooldown": "⏱", "Attack": "⚔", "StrikeAttack": "🔨", "PierceAttack": "🏹",
    "SlashAttack": "🗡", "MagicAttack": "🪄", "Defense": "🛡", "StrikeResistance": "🪨", "PierceResistance": "🪡", "SlashResistance": "🧵",
    "MagicResistance": "🧿", "StrikeDefense": "🔨 shield", "PierceDefense": "🏹 shield", "SlashDefense": "🗡 shield", "MagicDefense": "🪄 shield",
    "XpMultiplier": "📈", "DropRate": "🍀"}


def thing(name):
    """What also lies on the ground: a photo of it looks at home there."""
    return f"photos/things/{name} 160x160"


KIND_ICONS = {
    "Gem": "💎", "Weapon": "⚔", "Armor": "🛡", "UpgradeStone": thing("upgrade_stone"), "Chest": thing("chest_gold"), "TeleportTicket": thing("teleport_ticket"), "MainQuestVipUnlock": "📜",
    "TowerTicket": "🗼", "EggPet": "🥚", "Pet": "🐾", "PetStone": "🍖", "EssenceHuntTicket": "🔮", "Relic": "🏺", "RelicDust": "🌟",
    "DiggingShovel": "⛏", "SkipAdsTicket": "🎫", "BossRaidTicket": "💀", "BossRaidToken": "🪙", "ArenaTicket": "🏟", "ArenaToken": "🏅"}
BUNDLES = ["TowerTicket", "EssenceHuntTicket", "BossRaidTicket", "ArenaTicket", "DiggingShovel", "TeleportTicket"]  # with slots 1 to 3


def products():
    stats = MAPS[-1].stats()
    rows = []
    for place, stat in enumerate(stats):
        first = START[stat] * (2 if stat == "HealthRegen" else 1)  # 5: less of it would sell one point for any price
        for step, (price, share, free) in enumerate(PRICES):
            rows.append({"PackID": 1000 + 10 * place + step + 1, "Reward": reward(stat, round(neat(first * share))), "RealPrice": price, "IsDailyFree": free})
    for step, (price, _, free) in enumerate(PRICES):
        rows.append({"PackID": 2001 + step, "Reward": reward("UpgradeStone", STONES[step]), "RealPrice": price, "IsDailyFree": free})
    return rows


def icons():
    for kind, picture in {**KIND_ICONS, **STAT_ICONS}.items():
        yield {"ItemId": 0, "RewardType": kind, "Icon": picture}
    for kind in BUNDLES:
        for slot in (1, 2, 3):
            yield {"ItemId": slot, "RewardType": kind, "Icon": KIND_ICONS[kind]}
    yield {"ItemId": 1, "RewardType": "UpgradeStone", "Icon": KIND_ICONS["UpgradeStone"]}
    yield {"ItemId": 1, "RewardType": "Chest", "Icon": thing("chest_silver")}
    yield {"ItemId": 2, "RewardType": "Chest", "Icon": KIND_ICONS["Chest"]}
    yield from equipment.icons()
    yield from collection.icons()


def tables():
    return {"shop": {"StatProductList": products()},
            "icons": {"RewardItemSO": {"rewardItems": list(icons())}, "EquipmentRewardIconSO": {"rewardItems": list(equipment.icons())},
                      "RewardStatPopupIconSO": {"rewardItems": [{"ItemId": 0, "RewardType": stat, "Icon": icon} for stat, icon in STAT_ICONS.items()]}}}
