"""The few ratios from which the game's tables follow. docs/balance.md explains them.

Power grows with the square of the time played: v is 1 when the game begins, 2 at the end of the first map, 4 at the end of
the second, 8 at the end of the third. A value that is S at the beginning is S * v * v later.
"""

FIRST_MAP_MINUTES = 20  # each next map takes twice as long

# A new player, before any growth.
HEALTH = 300
ATTACK = 25  # the stat of an element; a weapon adds its own damage
WEAPON_DAMAGE = 50
DEFENSE = 25
ARMOR_K = 50  # defence / (defence + K) of a hit is absorbed
ARMOR_K_GROWTH = 3  # a map

HITS_A_SECOND = 1.4
DAMAGE = 190  # a second, with a bow beside the sword; measured by tests/config/balance_test.cpp, like its growth
DAMAGE_GROWTH = 2.35
HEALTH_GROWTH = 1.85
SECONDS_A_KILL = 2.2  # of an ordinary enemy, when the player first meets it
SECONDS_BETWEEN = 1.8  # to walk to the next one
SECONDS_TO_RETURN = (5, 5, 8)  # by map, until a killed enemy is back: the first of a group before the player is done with the last
MINI_BOSS_SECONDS = 48
BOSS_SECONDS = 76

# Of the player's health, before armour.
HIT_SHARE = 0.1
BOSS_HIT_SHARE = (0.4, 0.19, 0.19)  # by map; tried by tests/config/boss_fights_test.cpp

RARITY_RATIO = 1.6  # of one rarity to the one below
LEVEL_RATIO = 0.05  # growth of equipment a slot level
SHARE_FROM_KILLS = 0.85  # of the stats' growth; shop, quests, pets and relics give the rest

STONES = 4.5  # that a kill leaves as the game begins

MAPS = 3


def v_at(map_id, part):
    """Growth at a part (0 to 1) of the way through a map."""
    return 2 ** (map_id - 1) * (1 + part)


def player_damage(map_id, part):
    """A second, of all weapons: slot levels, merged weapons and new slots lift it faster than the stats alone."""
    return DAMAGE * v_at(map_id, part) ** DAMAGE_GROWTH


def player_health(map_id, part):
    return HEALTH * v_at(map_id, part) ** HEALTH_GROWTH


def kills_a_minute():
    return 60 * 0.85 / (SECONDS_A_KILL + SECONDS_BETWEEN)


def reward_of_kill(start, map_id, part, chance):
    """What one kill adds to a stat that every `chance`-th reward raises, so that it keeps up with the curve."""
    growth_a_minute = start * 2 * v_at(map_id, part) / FIRST_MAP_MINUTES
    return SHARE_FROM_KILLS * growth_a_minute / (kills_a_minute() * chance)


def neat(value):
    """Two leading digits, so that players read round numbers."""
    if value == 0:
        return 0
    digits = 0
    scaled = abs(value)
    while scaled >= 100:
        scaled, digits = scaled / 10, digits + 1
    while scaled < 10:
        scaled, digits = scaled * 10, digits - 1
    result = round(value / 10**digits) * 10**digits
    return int(result) if digits >= 0 else round(result, -digits)
