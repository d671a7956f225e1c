"""Essence hunt, arena, boss raid and survival. The tower has a module of its own."""

from balance import neat, player_damage
from creatures import ENEMIES, GROWN, grown
from equipment import RARITIES
from maps import MAPS
from writing import reward

DAY = 86400
START_OF_TIME = 1764547200  # 2025-12-01, a Monday, 00:00 UTC
TICKETS = {"GemCostPerTicket": 5, "MaxRewardAdsPerDay": 2, "MaxRewardBuyGemX5PerDay": 2, "MaxRewardBuyGemX10PerDay": 1}


# ---- essence hunt: it opens with the pets ----

# The tower's creatures, who grow with the hero, though less than he does: so each difficulty stays a fight for some days, and the next one
# comes into reach. The last pack has somebody stronger.
HUNT_MATCH = {"HealthByDamage": {"Usual": 34400, "Share": 0.85}, "AttackByHealth": {"Usual": 14500, "Share": 0.75}}
HUNT = [("Normal", 1, ["Dewdrop", "Slime", "Sporecap", "Great Slime"], "King Slime"),
        ("Hard", 1.4, ["Tusker", "Sapling", "Walking Cactus", "Wrapped One"], "Antlion"),
        ("VeryHard", 2.4, ["Sapling", "Bark Beetle", "Wood Goblin", "Bog Witch"], "Pitcherlurk"),
        ("Nightmare", 3.7, ["Wood Goblin", "Rootling", "Tusker", "Bog Witch"], "Frost Dragon")]
EGGS = [(1, 1), (1, 2), (2, 2), (2, 4)]  # in the third chest and the last one
CHESTS = ["Wood", "Iron", "Bronze", "Silver", "Gold", "Diamond"]


def hunt():
    difficulties = []
    for index, (name, strength, pack, guard) in enumerate(HUNT):
        enemies, boss = [grown(each) for each in pack], grown(guard)
        scores = [15, 45, 90, 150, 165, 180]
        eggs = dict(zip((2, 5), EGGS[index]))
        difficulties.append({
            "Type": name, "TimeLimit": 180, "StatsScale": strength,
            "SpawnPhases": [
                {"ScoreThreshold": 0, "EnemySpawnIds": enemies[:2], "EnemySpawnCountPerOne": 6, "SpawnCooldown": 4},
                {"ScoreThreshold": 45, "EnemySpawnIds": enemies[:3], "EnemySpawnCountPerOne": 7, "SpawnCooldown": 4},
                {"ScoreThreshold": 150, "EnemySpawnIds": enemies[1:], "EnemySpawnCountPerOne": 8, "SpawnCooldown": 4}],
            "RewardMilestones": [
                {"Type": CHESTS[i], "ScoreThreshold": score, "BossSpawnId": boss if i == 5 else 0,
                 "Rewards": [reward("PetStone", (i + 2) * (1 + (index + 1) // 2))] + ([reward("EggPet", eggs[i])] if i in eggs else [])}
                for i, score in enumerate(scores)]})
    used = sorted({grown(each) for _, _, pack, guard in HUNT for each in [*pack, guard]})
    ranks = {enemy.number: enemy.rank for enemy in ENEMIES}
    points = {"Normal": 1, "Elite": 2, "MiniBoss": 20, "Boss": 20}
    return {"InitialWaitTime": 3, "BossSpawnWaitTime": 3, "DelayBetweenEnemies": 0.2,
            "EssenceHuntTicketConfig": {**TICKETS, "MaxCountPerDay": 3, "GemCostPerTicket": 10}, "DifficultyConfigs": difficulties,
            "EnemyPoints": [{"Id": enemy, "Point": points[ranks[enemy]]} for enemy in used]}


# ---- survival ----

# Whom its creatures are a match for: what he deals a second, his health, and how much of his growth they share. Weapons of the strong
# strike many at once, but hardly heal: so their crowds bear more, and strike less hard. tests/config/survival_balance_test.cpp tells
# how long players of each age last.
MATCH = {"HealthByDamage": {"Usual": 29150, "Share": 1.16}, "AttackByHealth": {"Usual": 28950, "Share": 0.84}}
# Calm and storm take turns, so many seconds each. By how much a storm is stronger, and each calm than the one before, in times of what
# the first ones have.
TIDE = 24
STORM = {"MaxHealth": 0.8, "Attack": 2.7}
GROWTH = {"MaxHealth": 0.2, "Attack": 0.3}


def survival():
    """A pack every few seconds, of creatures that are all of one measure. Those of the first map are always there, the others come
    when the player has reached the last one."""

    def pool(there):
        own = [enemy for enemy in ENEMIES if enemy.number in GROWN and enemy.map_id == there.number]
        ids = lambda rank: [grown(enemy.name) for enemy in own if enemy.rank == rank]  # noqa: E731
        return {"MapLevel": 1 if there is MAPS[0] else len(MAPS), "MapName": there.name,
                "CommonEnemyIds": ids("Normal"), "EliteEnemyIds": ids("Elite"), "BossEnemyIds": ids("MiniBoss")}

    def tides():
        """It adds up: what a storm brings, the next calm takes back."""
        for stat, more in STORM.items():
            yield TIDE, stat, more
            yield 2 * TIDE, stat, round(GROWTH[stat] - 2 * more, 3)

    return {"SpawnInterval": 6, "MaxActiveEnemies": 40, "CommonSetting": {"Weight": 76, "MinCount": 6, "MaxCount": 8},
            "EliteSetting": {"Weight": 22, "MinCount": 2, "MaxCount": 3}, "BossSetting": {"Weight": 2, "MinCount": 1, "MaxCount": 1},
            "Match": MATCH, "MapEnemyPools": [pool(there) for there in MAPS],
            "ScalingRules": [{"PeriodSeconds": seconds, "StatType": stat, "ModifierType": "PercentAdd", "ValueIncrease": more}
                             for seconds, stat, more in tides()],
            "TimeRewards": [{"MilestoneSeconds": seconds, "Rewards": [reward("Gem", gems)]}
                            for seconds, gems in ((60, 15), (120, 15), (240, 30), (360, 30), (480, 30))]}


# ---- arena ----

RANKS = ["Novice", "Veteran", "Elite", "Master", "Grandmaster", "Paragon", "Champion", "Ascendant"]
PLACES = [(1, 1, 5), (2, 3, 4), (4, 10, 3), (11, 50, 2), (51, 0, 1)]


def arena():
    def brackets(rank):
        for first, last, worth in PLACES:
            value = worth * (rank + 2)
            yield {"MinRank": first, "MaxRank": last, "DailyRewards": [reward("ArenaToken", 10 * value), reward("Gem", 2 * value)],
                   "SeasonRewards": [reward("ArenaToken", 60 * value), reward("Gem", 8 * value), reward("Chest", worth, 2)]}

    goods = [(1, "Chest", 1, 1, 80, 10), (2, "Chest", 1, 2, 120, 5), (3, "EggPet", 5, 0, 80, 5), (4, "DiggingShovel", 10, 0, 80, 5),
             (5, "UpgradeStone", 15000, 0, 200, 10), (6, "SkipAdsTicket", 1, 0, 150, 10)]
    return {
        "EnemyIdUnlock": 14,
        # A season of two weeks begins anew. How many points it brings stands in docs/balance.md.
        "RankConfigs": [{"Rank": name, "RequiredPoints": 0 if i == 0 else 1000 + 8 * i * (i + 1), "MaintainPoints": 0 if i == 0
                         else 1000 + 8 * i * i,
                         "LeaderboardRewards": list(brackets(i))} for i, name in enumerate(RANKS)],
        "SeasonConfig": {"FirstSeasonStartEpoch": START_OF_TIME, "Seasons": [
            {"Id": 1, "Name": "Season", "Duration": 14 * DAY - 6 * 3600, "GapToNextSeason": 6 * 3600, "ResetProgressOnStart": True}]},
        "ShopConfig": {"ShopItems": [{"Id": own, "ItemToSell": reward(kind, count, item), "Price": price, "MaxPurchasePerSeason": most}
                                     for own, kind, count, item, price, most in goods]},
        "GeneralConfig": {"StartDelay": 3, "WinTokenRewardCount": 20, "LoseTokenRewardCount": 5, "MatchDuration": 90,
                          "StartRankType": "Novice", "StartScore": 1000},
        # The odds are priced by the place in the list: the first one has the most points, and is the strongest as a rule.
        # The game moves these by how much stronger he is. tests/config/arena_balance_test.cpp tells what each is worth.
        "ArenaCompetitorConfig": {"NumberOfCompetitors": 5, "MinWinPoint": 10, "MaxWinPoint": 90, "MinLosePoint": 1, "MaxLosePoint": 40,
                                  "ArenaCompetitors": [{"Id": i + 1, "WinPoint": win, "LosePoint": lose} for i, (win, lose) in
                                                       enumerate([(62, 12), (38, 16), (26, 20), (18, 24), (12, 28)])]},
        "ArenaTicketConfig": {**TICKETS, "MaxCountPerDay": 5, "GemCostPerTicket": 10}}


# ---- boss raid ----

def raid():
    # What a player at this point of the game would deal if nothing kept him from it.
    a_match = player_damage(3, 0.6) * 180

    def tokens(count):  # of the same sort as those for the match, so that the player sees their sum
        return reward("BossRaidToken", count, rarity="Epic")

    # Millions of damage. Some chests are for the first day, the last one for the second month. The boss strikes as many times harder as it
    # has lost millions: who can deal them has as much more health, and it stays a fight.
    chests = [0.5, 1.2, 3, 8, 20, 45, 90, 150, 240, 380]
    goods = [[(101, "UpgradeStone", 5000, 0, 40, 10), (102, "PetStone", 100, 0, 40, 10), (103, "DiggingShovel", 10, 0, 40, 10)],
             [(201, "Chest", 1, 2, 60, 5), (202, "EggPet", 5, 0, 40, 5), (203, "RelicDust", 50, 0, 20, 5)]]
    # Whoever strikes once and leaves is paid for a match, too: so a match pays little, and what is dealt in them much.
    missions = [(1, "PlayCount", None, 5, 20), (2, "TotalDamage", None, a_match * 20, 60), (3, "DamageByType", "Magic", a_match, 40),
                (4, "SingleMatchDamage", None, a_match * 0.9, 40), (5, "PlayCount", None, 15, 20), (6, "TotalDamage", None, a_match * 80, 80),
                (7, "TotalDamage", None, a_match * 300, 100)]
    titles = {"PlayCount": 1, "TotalDamage": 2}  # others have their own
    return {
        "BossIdUnlock": 19, "BossId": 90, "InitialWaitTime": 2, "BossSpawnWaitTime": 1, "MatchDuration": 180, "RerollCost": 10,
        "BossRaidTokenReward": 5, "BossRaidTicketConfig": {**TICKETS, "MaxCountPerDay": 3},
        "SeasonConfig": {"FirstSeasonStartEpoch": START_OF_TIME, "Seasons": [
            {"Id": i + 1, "Name": name, "Duration": 7 * DAY - 4 * 3600, "GapToNextSeason": 4 * 3600, "BossId": 90 + i}
            for i, name in enumerate(["Pale Bishop", "Iron Knight", "Stone Rook"])]},
        "RewardMilestones": [
            {"Id": i + 1, "DamageThreshold": round(millions * 1e6), "StatEnemyScaleValue": max(millions, 1),
             "Rewards": [reward("Gem", 8 * (i + 1)), tokens(16 * (i + 1))]} for i, millions in enumerate(chests)],
        "TimeMilestoneConfigs": [
            {"TimeThreshold": seconds, "RarityRates": [{"Rarity": RARITIES[r], "Rate": rate} for r, rate in enumerate(rates)]}
            for seconds, rates in ((15, (5, 3, 2, 0)), (60, (3, 4, 2, 1)), (120, (1, 3, 4, 2)))],
        "Missions": [
            {"Id": own, "TitleKey": f"raid_mission_{titles.get(kind, own)}", "MissionType": kind, "TargetValue": neat(target),
             "Rewards": [tokens(count), reward("Gem", 20)]} | ({"TargetDamageType": element} if element else {})
            for own, kind, element, target, count in missions],
        "BossRaidShopConfig": {"SubShops": [
            {"Id": i + 1, "ShopName": name, "RequiredSpendToken": 200 * i, "ShopItems": [
                {"Id": own, "ItemToSell": reward(kind, count, item), "Price": price, "MaxPurchasePerSeason": most}
                for own, kind, count, item, price, most in rows]} for i, (name, rows) in enumerate(zip(["Supplies", "Treasures"], goods))]}}


def tables():
    return {"modes": {"EssenceHuntSystemConfig": hunt(), "EssenceHuntMatch": HUNT_MATCH, "ArenaSystemConfig": arena(),
                      "BossRaidSystemConfig": raid(), "SurvivalConfig": survival()}}
