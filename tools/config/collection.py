"""Pets and relics."""

from antiques import RELICS
from equipment import RARITIES
from writing import reward, term

PETS = [  # rarity, name, and what it gives: a stat and its share at level 1
    ("Common", "Pebble Pup", [("MaxHealth", 0.04)]), ("Common", "Meadow Cat", [("SlashAttack", 0.04)]),
    ("Common", "Clover Hare", [("PierceAttack", 0.04)]), ("Uncommon", "Ember Fox", [("MagicAttack", 0.06)]),
    ("Uncommon", "River Otter", [("HealthRegen", 0.08), ("MaxHealth", 0.03)]),
    ("Rare", "Moss Bear", [("StrikeAttack", 0.09), ("MaxHealth", 0.05)]),
    ("Rare", "Dusk Owl", [("PierceAttack", 0.09), ("MagicAttack", 0.05)]),
    ("Epic", "Storm Wolf", [("SlashAttack", 0.13), ("PierceAttack", 0.08)]),
    ("Epic", "Tide Turtle", [("MaxHealth", 0.13), ("StrikeDefense", 0.1)]),
    ("Legendary", "Sun Lion", [("StrikeAttack", 0.18), ("SlashAttack", 0.12), ("MaxHealth", 0.1)]),
    ("Prismatic", "Prism Drake", [("MagicAttack", 0.25), ("SlashAttack", 0.2), ("MaxHealth", 0.15)]),
    ("Uncommon", "Timber Duck", [("StrikeAttack", 0.06)])]

SETS = [  # three relics each, by rising rarity, and the stat that they carry
    ("Hearth", "MaxHealth", ["Clay Lamp", "Copper Kettle", "Eternal Ember"], 0),
    ("Wayfarer", "HealthRegen", ["Worn Boots", "Water Skin", "Star Compass"], 0),
    ("Swordmaster", "SlashAttack", ["Whetstone", "Duelling Glove", "Crown of Blades"], 1),
    ("Hunter", "PierceAttack", ["Bone Whistle", "Hawk Feather", "Golden Quiver"], 1),
    ("Sage", "MagicAttack", ["Ink Stone", "Moon Mirror", "Book of Tides"], 2),
    ("Giant", "StrikeAttack", ["Iron Tooth", "Stone Fist", "Heart of the Hill"], 2)]

UPGRADES = [{"LevelMin": low, "LevelMax": high, "FragmentCount": cost} for low, high, cost in
            ((2, 5, 2), (6, 10, 4), (11, 20, 8), (21, 35, 15), (36, 50, 25))]
SHOVELS = {"GemCostPerTicket": 5, "MaxRewardAdsPerDay": 3, "RewardCountPerAds": 2, "MaxRewardBuyGemX5PerDay": 3,
           "MaxRewardBuyGemX10PerDay": 2}


def rates(level):
    """Fractions of 1, shifting towards the rare ones with each level."""
    weights = [60 - 5 * level, 28, 9 + 2 * level, 2.4 + level, 0.5 + 0.4 * level, 0.1 + 0.1 * level]
    parts = [round(weight / sum(weights), 4) for weight in weights]
    parts[0] = round(1 - sum(parts[1:]), 4)
    return [{"Rarity": rarity, "Rate": part} for rarity, part in zip(RARITIES, parts)]


def bonus(stat, share):
    return {"StatType": stat, "ModifierType": "PercentAdd", "Value": round(share, 3)}


def level_bonuses(stat):
    """These multiply the bonus that they belong to."""
    return [{"Level": level, "StatBonus": bonus(stat, part)} for level, part in ((5, 0.1), (15, 0.2), (30, 0.4))]


def template_of(pet):
    return f"pets/{pet.split()[-1].lower()}"


def pets():
    return {
        "PetConfigs": [{"Name": term(name), "Id": own, "Rarity": rarity, "StatBonuses": [bonus(*gift) for gift in gifts],
                        "LevelStatBonuses": level_bonuses(gifts[0][0])} for own, (rarity, name, gifts) in enumerate(PETS, 1)],
        "GachaConfigs": [{"Level": level, "GachaCount": 0 if level == 1 else 20 * (level - 1), "RarityRates": rates(level)}
                         for level in range(1, 9)],
        "LevelUpgrades": UPGRADES, "StoneUpgradeConfig": {}, "StatScaleConfig": {"LevelBonusRatio": 0.03, "BalanceParamA": 0},
        "UnlockCondition": {}, "MaxAdsRewardPerDay": 3, "GachaCostPerOne": 10, "DuplicatePetFragmentReward": 2, "BossIdUnlock": 7}


def relics():
    configs, sets = [], []
    for number, (name, stat, names, lowest) in enumerate(SETS, 1):
        sets.append({"Name": term(f"relic_set_{number}", f"{name}'s Set"), "Id": number, "RelicSetBonusConfigs": [
            {"Count": count, "Level": level, "StatsBonus": [bonus(stat, share)]}
            for count, level, share in ((2, 0, 0.2), (3, 0, 0.3), (3, 10, 0.5))]})
        for place, relic in enumerate(names):
            own, rarity = 10 * number + place + 1, lowest + place + (place == 2)
            share = 0.03 * (1 + rarity)
            configs.append({"Name": term(f"relic_{own}", relic), "Id": own, "Rarity": RARITIES[rarity], "RelicSetId": number,
                            "StatBonuses": [bonus(stat, share)], "LevelStatBonuses": level_bonuses(stat)})
    shapes = [[(0, 0), (1, 0), (0, 1), (1, 1)], [(0, 0), (0, 1), (0, 2)], [(0, 0), (1, 0), (0, 1)], [(0, 0), (0, 1)], [(0, 0)]]
    return {
        "RelicConfigs": configs, "LevelUpgrades": UPGRADES, "RelicSetConfigs": sets,
        "RelicGachaConfigs": [{"Level": level, "DigCount": 0 if level == 1 else 60 * (level - 1), "RarityRates": rates(level)}
                              for level in range(1, 9)],
        "RelicDustUpgradeConfig": {}, "RelicStatScaleConfig": {"LevelBonusRatio": 0.03, "DuplicateRelicFragmentReward": 2},
        "RelicMinigameConfig": {
            "RelicCount": 4, "Shapes": [{"Offsets": [{"x": x, "y": y} for x, y in shape]} for shape in shapes],
            "RewardsDigging": [reward("RelicDust", 15), reward("RelicDust", 25), reward("UpgradeStone", 100), reward("Gem", 5),
                               reward("DiggingShovel", 2)]},
        "DiggingShovelConfig": SHOVELS, "BossIdUnlockFeature": 11}


def tables():
    return {"collection": {
        "PetSystemConfig": pets(), "RelicSystemConfig": relics(),
        "PetMappingSO": {"PetMappings": [{"Id": own, "PetController": template_of(name)} for own, (_, name, _) in enumerate(PETS, 1)]}}}


def icons():
    for own, (_, name, _) in enumerate(PETS, 1):
        yield {"ItemId": own, "RewardType": "Pet", "Icon": f"photos/{template_of(name)} 160x160"}
    for i, make in enumerate(RELICS):  # in the order of SETS
        yield {"ItemId": 10 * (i // 3 + 1) + i % 3 + 1, "RewardType": "Relic", "Icon": f"photos/relics/{make.__name__} 160x160"}
