"""Quests and the battle pass. The main chain leads to every kind of enemy of a map, as often as it has regions there."""

import itertools

from balance import FIRST_MAP_MINUTES, kills_a_minute, neat, v_at
from creatures import BY_NUMBER
from hero import START
from maps import MAPS
from modes import DAY, START_OF_TIME
from writing import reward, term

KILL = term("quest_kill", "Defeat {0}")
STAT = term("quest_stat", "Raise {0}")
LAST = 1000  # later than any other
LEGENDS = 100  # the chapter after all maps; new maps come before it
GROWN = 1.2  # so much faster are enemies beaten when one comes back to them


def quest(own, kind, count, text, rewards, **more):
    return {"ID": own, "Des": text, "QuestType": kind, "TargetCount": count, "NormalRewards": rewards, **more}


def first_regions(there):
    """Up to the map's boss. What came later stands behind him and has no quest of its own: it would move all others, and saves know them
    by their places."""
    boss = next(index for index, (number, *_) in enumerate(there.regions) if BY_NUMBER[number].rank == "Boss")
    return there.regions[: boss + 1]


def kill_quests(there):
    """Each region for about as long as the player needs to outgrow it. On the longer maps that takes several visits, with others
    in between: no enemy is all that there is for more than some minutes."""
    visits = there.number
    regions = first_regions(there)
    ordinary = [stat for *_, stat in regions if stat]
    minutes = FIRST_MAP_MINUTES * 2 ** (there.number - 1) * 0.89 / len(ordinary) / visits
    until_next = 2.5 / max(visits - 1, 1)  # in new regions
    quests = []
    for index, (number, *_, stat) in enumerate(regions):
        if stat:
            quests += [(index + visit * until_next, index, neat(minutes * kills_a_minute() * GROWN**visit)) for visit in range(visits)]
        elif BY_NUMBER[number].rank in ("MiniBoss", "Boss"):
            is_last = index == len(regions) - 1
            quests.append((LAST if is_last else index + until_next * (visits - 1) / 2, index, 1))
    return varied([(region, count) for _, region, count in sorted(quests)], there)


def varied(kills, there):
    """Not the same enemy twice in a row, as long as the player can come back to an easier one instead. Found from the end, where
    few kinds are left."""
    enemy = lambda kill: there.regions[kill[0]][0]  # noqa: E731
    waiting, told = list(kills), []
    while waiting:
        regions = [region for region, _ in waiting]
        returns = [place for place, region in enumerate(regions) if region in regions[:place]]
        others = [place for place in returns if told and enemy(waiting[place]) != enemy(told[0])]
        isAgain = told and enemy(waiting[-1]) == enemy(told[0])
        told.insert(0, waiting.pop(others[-1] if isAgain and others else -1))
    return told


def homes_of(there, enemy):
    """It counts wherever it falls."""
    return [region for region, (number, *_) in enumerate(there.regions) if number == enemy]


# What has just opened is asked for once: by map and place in its chapter. Each takes the place of a hunt that comes again later, and its
# rewards: saves know quests by their places. The quest before brings what it takes.
NEWS = {
    2: {2: ("OpenPetEgg", 1, "quest_egg", reward("EggPet", 1)),
        3: ("PlayPetEvent", 1, term("quest_hunt", "Go on the essence hunt"), reward("EssenceHuntTicket", 1)),
        6: ("PlayTimeMinutes", 3, term("quest_auto_play", "Play or auto play: {0} minutes"), None),
        15: ("DigTreasure", 3, term("quest_dig", "Dig for relics"), reward("DiggingShovel", 5))},
    3: {17: ("PlayTower", 1, term("quest_tower", "Climb the tower"), reward("TowerTicket", 1))}}


def ask_for_news(quests, news):
    for place, (kind, count, text, needed) in news.items():
        hunt = quests[place - 1]
        assert hunt["QuestType"] == "KillEnemy" and hunt["TargetCount"] > 1, f"quest {place} is no hunt"
        quests[place - 1] = quest(0, kind, count, text, hunt["NormalRewards"])
        if needed:
            quests[place - 2]["NormalRewards"].append(needed)


def chapter(there):
    """Kills, and between them something to do with what they brought. Who shall merge has just hunted a kind that leaves
    equipment, the same each time: he goes on there until he has three. The first upgrades are so few that the quest before
    pays for them: who has spent his stones already would hunt for minutes without an aim."""
    v = 2 ** (there.number - 1)
    stones = lambda part: reward("UpgradeStone", neat(40 * v**2 * part))  # noqa: E731
    between = iter([
        ("UpgradeSlot", 2, term("quest_upgrade", "Upgrade equipment slots"), [reward("Gem", 20)], {}),
        ("OpenChestShop", 1, term("quest_chest", "Open a chest in the shop"), [stones(1)], {}),
        ("FarmStat", neat(START["SlashAttack"] * v_at(there.number, 0.4) ** 2), STAT, [reward("Gem", 20)], {"TargetIDs": [203]}),
        ("Merge", 1, term("quest_merge", "Merge equipment"), [reward("Chest", 1, 1)], {}),
        ("UpgradeSlot", 8, "quest_upgrade", [reward("Gem", 30)], {})])
    quests, due = [], []
    kills = kill_quests(there)
    in_a_row = len(kills) // 5
    for place, (region, count) in enumerate(kills):
        share = 1 if count == 1 else 1 / there.number  # of what a region pays in all
        rewards = [reward("Gem", round((15 + 5 * there.number) * share)), stones((1 + place / len(kills) * 2.5) * share)]
        quests.append(quest(0, "KillEnemy", count, KILL, rewards, TargetIDs=homes_of(there, there.regions[region][0]), MapID=there.number))
        if place % in_a_row == in_a_row - 1:
            due += itertools.islice(between, 1)
        leaves_equipment = BY_NUMBER[there.regions[region][0]].rank == "Elite"
        if due and place < len(kills) - 1 and (due[0][0] != "Merge" or leaves_equipment):
            kind, count, text, rewards, more = due.pop(0)
            quests.append(quest(0, kind, count, text, rewards, **more))
    ask_for_news(quests, NEWS.get(there.number, {}))
    extras = [("EggPet", 1), ("UpgradeStone", neat(80 * v**2)), ("SkipAdsTicket", 1)]
    for place, row in enumerate(quests, 1):
        row["ID"] = 100 * there.number + place
        row["VipRewards"] = [reward("Gem", round((30 + 10 * there.number) / there.number)), reward(*extras[place % len(extras)])]
    return {"GroupID": there.number, "GroupName": f"biome_{there.number}", "Quests": quests,
            "CompletionBonusRewards": [reward("Gem", 100 * there.number), reward("Chest", there.number, 2)]}


def legends():
    """After the last map, for as long as a month of half an hour a day: something of each mode and page in turn, so that no day
    is like the one before."""
    v = 2**len(MAPS)
    stones = reward("UpgradeStone", neat(300 * v**2))
    deeds = [  # kind, text, how often in the first round, what it brings
        ("PlayTower", "quest_tower", 3, reward("Chest", 1, 2)),
        ("KillAnyEnemy", "quest_kill_any", 1000, stones),
        ("PlayPetEvent", "quest_hunt", 2, reward("EggPet", 2)),
        ("BuyFreeShopStat", "quest_free_stat", 2, reward("DiggingShovel", 10)),
        ("KillAnyBoss", "quest_kill_boss", 5, reward("EggPet", 3)),
        ("Merge", "quest_merge", 20, reward("TowerTicket", 2)),
        ("PlayTimeMinutes", "quest_play_time", 60, reward("DiggingShovel", 10)),
        ("OpenChestShop", "quest_chest", 3, stones),
        ("UpgradeSlot", "quest_upgrade", 2, reward("SkipAdsTicket", 1))]
    rounds = 6
    quests = [quest(100 * LEGENDS + len(deeds) * turn + place, kind, round(neat(count * (1 + turn / 10))), text,
                    [reward("Gem", 150 + 30 * turn), gift],
                    VipRewards=[reward("Gem", 100)])
              for turn in range(rounds) for place, (kind, text, count, gift) in enumerate(deeds, 1)]
    return {"GroupID": LEGENDS, "GroupName": term("quest_legends", "Legends"), "Quests": quests,
            "CompletionBonusRewards": [reward("Gem", 1000), reward("Chest", 5, 2)]}


REPEATED = [  # kind, text, count a day (None: not asked for), count a week
    ("Login", term("quest_login", "Come and play"), 1, 5),
    ("KillAnyEnemy", term("quest_kill_any", "Defeat enemies in the regions"), 100, 1000),
    ("KillAnyBoss", term("quest_kill_boss", "Defeat bosses in the regions"), 2, 15), ("UpgradeSlot", "quest_upgrade", 5, 40),
    ("BuyFreeShopStat", term("quest_free_stat", "Take a free boost in the shop"), 1, 5),
    ("PlayTimeMinutes", term("quest_play_time", "Play for {0} minutes"), 30, 180),
    ("OpenPetEgg", term("quest_egg", "Hatch pet eggs"), 2, 15),
    ("UpgradePet", term("quest_raise_pet", "Level up pets"), None, 5), ("PlayPetEvent", "quest_hunt", None, 6),
    ("DigTreasure", "quest_dig", None, 30), ("PlayTower", "quest_tower", None, 10)]


def repeated(first, weekly):
    points = 15
    scale = 4 if weekly else 1
    # The login is the first that a newcomer claims: stones serve him at once, eggs and pickaxes only when pets and relics are open.
    gifts = {"Login": reward("UpgradeStone", 50 * scale), "OpenPetEgg": reward("PetStone", 20 * scale),
             **dict.fromkeys(("UpgradeSlot", "KillAnyEnemy", "UpgradePet", "PlayPetEvent"), reward("EggPet", scale)),
             **dict.fromkeys(("KillAnyBoss", "PlayTimeMinutes", "DigTreasure"), reward("DiggingShovel", 4 * scale)),
             **dict.fromkeys(("BuyFreeShopStat", "PlayTower"), reward("DiggingShovel", 3 * scale))}
    quests = [quest(first + place, kind, week if weekly else day, text,
                    [reward("Gem", 5 * scale), gifts.get(kind, reward("UpgradeStone", 20 * scale))],
                    VipRewards=[reward("Gem", 10 * scale)], ActivityPointReward=points)
              for place, (kind, text, day, week) in enumerate(REPEATED) if weekly or day]
    steps = [(20, "Iron", 10, 0), (50, "Gold", 15, 1), (80, "Diamond", 25, 2)]  # can be reached before pets are there
    return {"Quests": quests, "MilestoneRewards": [
        {"RequiredPoints": needed, "ChestType": look, "Rewards": [reward("Gem", gems * scale)]
         + ([reward("Chest", 1, chest)] if chest else [])}
        for needed, look, gems, chest in steps]}


# ---- gifts ----

def gifts():
    """Four weeks, each ending with a chest."""
    def week(number):
        days = [reward("Gem", 10 * number), reward("UpgradeStone", 100 * number), reward("EggPet", 1), reward("Gem", 20 * number),
                reward("UpgradeStone", 200 * number), reward("SkipAdsTicket", 1), reward("Chest", 1, 1 + (number > 1))]
        return {"ID": number, "DailyRewards": [{"DayNumber": day, "RewardItems": [gift]} for day, gift in enumerate(days, 1)]}

    return {"weeklyRewards": [week(number) for number in range(1, 5)]}


# ---- battle pass ----

LEVELS = 30


# Players' progress is stored by the number of a task, which is its place in its list: new ones come at the end.
def pass_tasks(first, exp, counts, sought=(), kind="KillAnyEnemy"):
    """Most count wherever he hunts, as nobody goes back to maps that he has outgrown, and the hero himself stays where he is."""
    deeds = [*sought, *({"QuestType": kind, "TargetBiomeID": -1, "TargetCount": count} for count in counts)]
    return [{"TaskID": first + place, "ExpReward": exp, **deed} for place, deed in enumerate(deeds)]


def heroic_tasks():
    """Bosses alone: so the three tasks of a day never ask for the same deed. Others had the numbers up to 3006."""
    return pass_tasks(3001, 100, [2], kind="KillAnyBoss") + pass_tasks(3007, 100, [3, 4, 5, 6], kind="KillAnyBoss")


def kinds_of_the_meadow():
    """Wherever they live on the first map, so that no two tasks at a time read the same."""
    there, homes = MAPS[0], {}
    for region, (enemy, *_, stat) in enumerate(first_regions(there)):
        if stat:
            homes.setdefault(enemy, []).append(region)
    return [{"QuestType": "KillEnemy", "TargetRegionIDs": regions, "TargetBiomeID": there.number, "TargetCount": 40}
            for regions in homes.values()]


# By level, over and over; each fifth is one to look forward to. Worth the same to new and to old players, unlike stones. What a newcomer
# can use first comes first: gems, then pets, then relics. No level brings as many gems as it costs to buy.
FREE_TRACK = [reward("Chest", 1, 1), reward("Gem", 60), reward("EggPet", 1), reward("DiggingShovel", 10), reward("SkipAdsTicket", 1)]
ELITE_TRACK = [reward("Gem", 80), reward("EggPet", 2), reward("PetStone", 60), reward("DiggingShovel", 10), reward("PetStone", 60)]
LAST_LEVEL = reward("Chest", 3, 2), reward("Gem", 300)


def pass_level(number):
    free, elite = LAST_LEVEL if number == LEVELS else (FREE_TRACK[number % 5], ELITE_TRACK[number % 5])
    return {"ExpRequired": 50 + 10 * number, "FreeRewards": [free], "EliteRewards": [elite]}


def season(number, name):
    return {"SeasonGroupID": number, "GroupName": name, "SeasonDuration": 27 * DAY, "GapToNextSeason": DAY, "Tiers": [{
        "Levels": [pass_level(level) for level in range(1, LEVELS + 1)],
        "NoviceTasks": pass_tasks(1001, 20, range(40, 130, 10), kinds_of_the_meadow()),
        "MasterTasks": pass_tasks(2001, 45, range(120, 220, 20)),
        "HeroicTasks": heroic_tasks()}]}


def tables():
    return {
        "quests": {"QuestConfigSO": {"Groups": [*map(chapter, MAPS), legends()]}, "DailyQuestConfigSO": repeated(1001, False),
                   "WeeklyQuestConfigSO": repeated(2001, True), "DailyGiftConfigSO": gifts()},
        "battle_pass": {"BattlePassConfigSO": {"FirstSeasonStartEpoch": START_OF_TIME, "CommonConfig": {"GemCostPerExp": 1, "RenewGemCost": 20},
                                               "SeasonGroups": [season(1, "Season of Embers")]}}}
