"""How strong the enemies are, and how they strike."""

from balance import BOSS_HIT_SHARE, BOSS_SECONDS, HIT_SHARE, MINI_BOSS_SECONDS, SECONDS_A_KILL, neat, player_damage, player_health
from creatures import ENEMIES
from maps import MAPS, templates
from writing import term

# What players read where it isn't the figure's own name.
ENGLISH = {"Archangle": "Archangel"}
SECONDS = {"Normal": SECONDS_A_KILL, "Elite": SECONDS_A_KILL * 1.3, "MiniBoss": MINI_BOSS_SECONDS, "Boss": BOSS_SECONDS}
RECOVERY = 0.05  # of its health, in each second that nobody strikes it; the raid's bosses keep their wounds
RESISTANCE = {"boost": -0.15, "usual": 0, "weaken": 0.35}


def attack_config(attack, index, enemy):
    is_skill = "skill" in attack
    config = {
        "TriggerName": "Attack" if index == 0 else f"Attack{index + 1}", "AttackCastDelay": attack["warning"],
        "CombatFacingMode": "DuringAttackUntilHitEvent", "Cooldown": attack["rest"], "MaxRange": attack["reach"],
        "DamageSize": attack.get("size", 1)}
    if attack["kind"] == "melee":  # one steps aside, and it strikes where one was
        config["CombatFacingMode"] = "AttackStartOnly"
    if is_skill:
        config |= {"IsSkill": True, "Priority": 1}
    if "size" in attack and attack["kind"] != "area":  # as large as its warning
        config |= {"AdaptiveHitbox": True, "AdaptiveVfx": True}
    if enemy.is_boss:
        config |= {"ApplyKnockback": True, "KnockbackForce": attack.get("push", 12 if is_skill else 6), "StaggerDuration": 0.4
                   if is_skill else 0.25}
    return config


def area(attack, enemy):
    """Zones at the player's feet; with a `pause` one after another, wherever he goes. `zone`: how long each stays, and after which
    time it hurts, again and again. Bosses warn of them as the attack begins, so theirs come where the player was then."""
    duration, interval = attack.get("zone", (0.9, 0.7))
    entry = {"Duration": duration, "TickInterval": interval, "SpawnCount": attack.get("zones", 1)}
    if "pause" in attack:
        entry |= {"SpawnPattern": "OneByOne", "SpawnInterval": attack["pause"]}
    elif entry["SpawnCount"] > 1:
        entry |= {"SpawnPattern": "RandomAllAtOnce", "RandomRadius": attack["radius"]}
    elif enemy.is_boss:
        entry["LockTargetPositionOnStart"] = True
    return entry


def enemy_row(enemy):
    there = MAPS[enemy.map_id - 1]
    share = BOSS_HIT_SHARE[enemy.map_id - 1] if enemy.is_boss else HIT_SHARE
    share *= enemy.might
    seconds = enemy.bears or SECONDS[enemy.rank]
    if enemy.is_boss and enemy.fears:  # those of the tower come after their heralds, and their time is limited
        share, seconds = share * 0.75, enemy.bears or 30
    health = player_damage(enemy.map_id, enemy.part) * seconds
    stats = {
        "MaxHealth": neat(health), "HealthRegen": 0 if enemy.bears else neat(health * RECOVERY),
        "Attack": neat(player_health(enemy.map_id, enemy.part) * share),
        "MoveSpeed": enemy.pace, "SkillDamage": 2, "LifeSteal": 0}
    boost, weaken = ([enemy.fears], [enemy.element]) if enemy.fears else (there.boost, there.weaken)
    for element in ("Strike", "Pierce", "Slash", "Magic"):
        how = "boost" if element in boost else "weaken" if element in weaken else "usual"
        stats[f"{element}Resistance"] = RESISTANCE[how]
    row = {"EnemyName": term(enemy.name, ENGLISH.get(enemy.name)), "ID": enemy.number, "EnemyDamageType": enemy.element,
           "EnemyType": enemy.rank, "BaseStats": [{"StatType": stat, "Value": value} for stat, value in stats.items()]}
    lists = {"melee": "MeleeAttackDefinitions", "shot": "ProjectileAttackDefinitions", "area": "AreaAttackDefinitions"}
    for index, attack in enumerate(enemy.attacks):
        config = attack_config(attack, index, enemy)
        entry = {"Name": attack.get("name", config["TriggerName"]), "Attack" if attack["kind"] == "area" else "AttackConfig": config}
        if attack["kind"] == "shot":
            entry |= {"ProjectileCount": attack.get("shots", 1), "ProjectileSpeed": attack.get("speed", 9), "ProjectileLifetime": 2.5}
            if entry["ProjectileCount"] > 1:
                entry["ProjectileFireRate"] = 0.25
            if "homing" in attack:
                entry |= {"IsHoming": True, "HomingTurnRate": attack["homing"]}
        if attack["kind"] == "area":
            entry |= area(attack, enemy)
        if "chase" in attack:
            entry |= {"ChasingTarget": True, "ChasingDuration": attack["chase"]}
        row.setdefault(lists[attack["kind"]], []).append(entry)
    return row


def tables():
    return {"enemies": {"EnemyDatas": [enemy_row(enemy) for enemy in ENEMIES],
                        "EnemyMappingGameMode": {"EnemyPrefabMappings": templates([enemy.number for enemy in ENEMIES], come=True)},
                        "EnemyIconConfig": {"EnemyIconMappings": [{"EnemyID": e.number, "Icon": e.picture} for e in ENEMIES]}}}
