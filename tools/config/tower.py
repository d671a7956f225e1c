"""The tower: who waits on which floor, how strong, and what that pays. It opens with the guardian of the third map."""

from balance import FIRST_MAP_MINUTES, STONES, neat, v_at
from creatures import GROWN, TOWER, numbered
from hero import START
from modes import TICKETS
from writing import reward

# One each fifth floor, the simplest first. The floor tells how strong they are; their might makes them equal, as all fought the same
# players on one floor.
FLOOR_BOSSES = [numbered(name) for name in (
    "Shako", "Rekaton", "Drowned Captain", "Boneking", "Paladin", "Heartstone", "Kharvok", "Karik", "Brock", "Bomba", "Shaman",
    "Archangle", "Ribbelly", "Rocketshell", "Lanternback", "Warboom", "Cryogor", "Queen Spider", "Sagittarius", "Geode Titan",
    "Skarnfrost", "Frost Dragon", "Pitcherlurk", "Aegor", "Overlord")]
FLOORS = 5 * len(FLOOR_BOSSES)
LOOP_START = FLOORS - 19  # the last twenty come again

# How much stronger the enemies become: health and attack on some floors, even growth in between. The first five are for the hour in which
# the tower opens. The others keep up with those who climb three a day, as tickets allow, with pets, relics and what all modes pay: so whoever
# stands on a floor has some before him that he can win and lose. tests/config/tower_climb_test.cpp lets others try, too.
STRENGTH = {1: (1.5, 1), 5: (2.5, 1.6), 6: (8, 5), 8: (16, 13), 11: (42, 31), 20: (88, 63), 31: (150, 110), 54: (255, 190),
            78: (340, 250), 130: (575, 425)}
STAR = 8  # the place in the middle of the hall, where a boss is seen as it comes; the others lie around it

(DEWDROP, SLIME, SPORECAP, TUSKER, GREAT_SLIME, ELDER_SPORECAP, SNAKE, SCORPION, CACTUS, WRAPPED_ONE, SAPLING, BEETLE, GOBLIN,
 ROOTLING, WITCH, *_) = range(70, 70 + len(GROWN))
# Those who come together: many, quick ones, ones that shoot, and the strong.
TRIBES = [
    (DEWDROP, TUSKER, SPORECAP, GREAT_SLIME), (SNAKE, SCORPION, CACTUS, WRAPPED_ONE), (SAPLING, BEETLE, GOBLIN, ROOTLING),
    (SLIME, TUSKER, SPORECAP, ELDER_SPORECAP), (BEETLE, SNAKE, GOBLIN, WITCH)]


# ---- floors: waves of (enemy, how many, places, seconds until they come) ----

def swarm(tribe, more):
    """Weak ones from everywhere."""
    many, quick, _, _ = tribe
    return [[(many, 6 + more, (0, 3, 5), 0)], [(many, 8 + more, (1, 2, 6, 7), 0), (quick, 2, (4,), 5)]]


def champions(tribe, more):
    """Few, and each of them is somebody."""
    _, quick, _, strong = tribe
    return [[(strong, 2 + more // 3, (0,), 0)], [(strong, 3 + more // 3, (2, 6), 0), (quick, 2, (4,), 4)]]


def siege(tribe, more):
    """Shots from all sides, and somebody who keeps the hero busy."""
    _, quick, shooter, _ = tribe
    return [[(quick, 4, (0, 4), 0), (shooter, 2, (2, 6), 1)], [(shooter, 3 + more // 2, (1, 3, 5, 7), 0), (quick, 3, (0,), 5)]]


def alliance(tribe, more, others):
    """Two tribes at once: what one fears is little to the other."""
    return [[(tribe[0], 4 + more, (7, 0), 0), (others[1], 3, (3, 4), 2)],
            [(others[0], 5 + more, (1, 2), 0), (tribe[2], 3, (5, 6), 2), (others[3], 1, (0,), 5)]]


def duel(tribe, more, boss):
    """Its heralds, and a boss; higher up it brings helpers."""
    waves = [[(tribe[0], 5 + more, (3, 5), 0)], [(tribe[1], 4 + more // 2, (2, 6), 0)], [(boss, 1, (STAR,), 0)]]
    if more > 2:
        waves[-1].append((tribe[0], 4, (2, 6), 12))
    return waves


def waves(number):
    turn, kind = divmod(number - 1, 5)
    tribe, others = TRIBES[turn % len(TRIBES)], TRIBES[(turn + 2) % len(TRIBES)]
    more = number // 25
    if kind == 4:
        return duel(tribe, more, FLOOR_BOSSES[turn])
    # The four before a boss come in another order each time.
    return ((swarm, champions, siege, alliance)[(kind + turn) % 4])(tribe, more, *([others] if (kind + turn) % 4 == 3 else []))


def spread(enemy, count, places, delay):
    """The same number at each place, and the rest at the first ones."""
    for i, place in enumerate(places):
        here = count // len(places) + (i < count % len(places))
        if here:
            yield {"EnemyId": enemy, "SpawnPointId": place, "Count": here} | ({"SpawnDelay": delay} if delay else {})


def wave(index, groups, is_last_of_boss):
    return {"WaveIndex": index, "TimeLimit": 150 if is_last_of_boss else 60, "Enemies": [row for group in groups for row in spread(*group)]}


# ---- rewards ----

def pay(kind, number, minutes):
    """What so many minutes in the world bring, for who can climb there; players on high floors have left its maps behind."""
    v = v_at(3, TOWER) * (1 + number / 40)
    if kind == "UpgradeStone":
        return reward(kind, neat(STONES * v_at(3, TOWER) ** 2 * (1 + number / 20) * 3 * minutes))
    return reward(kind, neat(START[kind] * 2 * v / FIRST_MAP_MINUTES * minutes))


RAISED = ["SlashAttack", "PierceDefense", "MagicAttack", "StrikeDefense", "PierceAttack", "SlashDefense", "StrikeAttack", "MagicDefense"]


def floor(number):
    is_boss = number % 5 == 0
    rewards = [pay("MaxHealth", number, 4), pay(RAISED[number % len(RAISED)], number, 8), pay("UpgradeStone", number, 5)]
    if is_boss:  # the end screen has room for four
        rewards[1:2] = [reward("Gem", 15 + number // 5), reward("Chest", 1, 1 + (number % 25 == 0))]
    groups = waves(number)
    return {"FloorNumber": number, "Rewards": rewards, "AdsRewards": [pay("UpgradeStone", number, 3), pay("MaxHealth", number, 2)],
            "Waves": [wave(index + 1, each, is_boss and index + 1 == len(groups)) for index, each in enumerate(groups)]}


# ---- the whole ----

def strength(number):
    """Health and attack."""
    steps = list(zip(STRENGTH, list(STRENGTH)[1:]))
    before, after = next((step for step in steps if number < step[1]), steps[-1])  # above the last one it goes on as before
    part = (number - before) / (after - before)
    return [low ** (1 - part) * high ** part for low, high in zip(STRENGTH[before], STRENGTH[after])]


def power_multipliers():
    for number in range(1, FLOORS + 1):
        (health, attack), (next_health, next_attack) = strength(number), strength(number + 1)
        yield {"StartFloor": number, "EndFloor": number, "HpMultiplier": round(health, 2), "DamageMultiplier": round(attack, 2),
               "HpMultiplierStep": round(next_health - health, 3), "DamageMultiplierStep": round(next_attack - attack, 3)}


def tables():
    return {"tower": {"TowerClimbingConfig": {
        # A floor takes half a minute: its enemies come as soon as its name was read.
        "StartDelay": 0.4, "FloorTransitionDelay": 1.6, "WaveTransitionDelay": 1,
        "TicketConfig": {**TICKETS, "MaxTicketFreePerDay": 3}, "LoopConfig": {"StartLoopIndex": LOOP_START},
        "Floors": [floor(number) for number in range(1, FLOORS + 1)], "PowerMultipliers": list(power_multipliers()),
        "MilestoneRewards": [{"MilestoneFloor": number, "Rewards": [reward("Gem", 30 + number), reward("Chest", 1, 1 + (number % 20 == 0))]}
                             for number in range(10, FLOORS + 1, 10)]}}}
