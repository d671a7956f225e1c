/*
 * Holds fights, maps, regions, enemies and attacks to their limits. A map checks what concerns its
 * regions together, and each region is checked by itself when the walk comes to it. What would
 * break play goes through Require; what merely can't have been meant goes through Expect, and is
 * told only if oddities are wanted.
 */
#include "config/check/config_rules.h"
#include "config/records/combat.h"
#include "config/records/enemies.h"
#include "config/records/maps.h"

namespace game {

void ConfigRules::Check(const CombatGlobalAttribute& combat) {
  Require(combat.K > 0, "without K, armour absorbs every hit");
  Require(combat.BaseMoveSpeed > 0, "nobody can walk");
}

// ---- maps ----

void ConfigRules::Check(const MapConfigData& world) {
  Require(!world.Maps.empty(), "there is no map");
  // Maps must be numbered from 1 in the order of the list. With 1, 2, 4 the last is reported, as 3
  // was due.
  int next = 1;
  for (const MapSpawnData& map : world.Maps) Require(map.MapId == next++, "map {0} is out of turn", map.MapId);
}

void ConfigRules::Check(const MapSpawnData& map) {
  Require(map.K > 0, "its enemies have no K");
  // 0 or less: no enemy has to be beaten, so none is looked up.
  if (map.UnlockEnemyId > 0) RequireEnemy(map.UnlockEnemyId);
  // Made anew for each map, so two maps may both have a region 1.
  std::set<int> regions;
  for (const SpawnPointData& region : map.SpawnRegions)
    Require(regions.insert(region.regionId).second, "region {0} is there twice", region.regionId);
}

void ConfigRules::Check(const SpawnPointData& region) {
  constexpr double WorldsEnd = 100'000;  // metres
  RequireEnemy(region.enemyId);
  RequireWithin(region.regionId, 0, 9999, "regionId");
  RequireWithin(region.spawnCount, 1, MostAtOnce, "spawnCount");
  RequireWithin(region.dynamicRadius, 0, WorldsEnd, "dynamicRadius");
  // Measures how far the position lies from the origin, so one limit holds for all directions.
  RequireWithin(region.position.Length(), 0, WorldsEnd, "the way from the middle of the world");
}

// ---- enemies ----

struct StatLimits {
  StatType stat;
  double least, most;
};
// Both ends are allowed. A stat that isn't listed here has no limits, and Check passes over it.
constexpr StatLimits LimitsOfEnemies[] = {
    {StatType::MaxHealth, 1, 1e12},
    {StatType::HealthRegen, 0, 1e9},
    {StatType::MoveSpeed, 0, 50},
    {StatType::Attack, 0, 1e7},
    {StatType::SkillDamage, 0, 100},
    {StatType::LifeSteal, 0, 10},
    {StatType::StrikeResistance, -10, 0.95},
    {StatType::PierceResistance, -10, 0.95},
    {StatType::SlashResistance, -10, 0.95},
    {StatType::MagicResistance, -10, 0.95},  // 1: nothing hurts it
};

void ConfigRules::Check(const EnemyData& enemy) {
  Expect(enemy.ID >= 0 && enemy.ID <= 100, "nobody meets enemy {0}, as numbers go from 0 to 100", enemy.ID);
  // The loop below sees only stats that are listed, so an enemy without a MaxHealth row would slip
  // through it. Health of 0.5 passes here, but fails there, where the least is 1.
  Require(enemy.GetBaseStat(StatType::MaxHealth) > 0, "it has no health");
  for (const StatValue& stat : enemy.BaseStats) {
    const auto limits = std::ranges::find(LimitsOfEnemies, stat.StatType, &StatLimits::stat);
    if (limits != std::end(LimitsOfEnemies))
      RequireWithin(stat.Value, limits->least, limits->most, NameOf(stat.StatType));
  }
}

void ConfigRules::Check(const AttackDefinitionConfig& attack) {
  Expect(attack.MinRange <= attack.MaxRange, "no distance is right for it");
  Expect(!attack.IsSkill || attack.AttackCastDelay > 0, "a skill without AttackCastDelay hits without a warning");
  // Both are needed for a push. The force may be negative, as only 0 is odd, but the duration has
  // to be above 0.
  Expect(!attack.ApplyKnockback || (attack.KnockbackForce != 0 && attack.StaggerDuration > 0),
         "its push needs KnockbackForce and, for its length, StaggerDuration");
}

void ConfigRules::Check(const ProjectileAttackDefinitionConfig& attack) {
  RequireWithin(attack.ProjectileCount, 1, MostAtOnce, "ProjectileCount");
  // Speed times lifetime is how far a projectile gets: 10 for 2 seconds reaches 20, enough for a
  // MaxRange of 20 but not of 25.
  Expect(attack.ProjectileSpeed * attack.ProjectileLifetime >= attack.AttackConfig.MaxRange,
         "its projectiles end before MaxRange");
}

void ConfigRules::Check(const AreaAttackDefinitionConfig& attack) {
  RequireWithin(attack.SpawnCount, 1, MostAtOnce, "SpawnCount");
  Expect(attack.Attack.DamageSize > 0, "its zones have no size");
  // A single zone may lock its target; several need it unlocked to lie apart.
  Expect(attack.SpawnCount == 1 || !attack.LockTargetPositionOnStart, "its zones all lie in one place");
  // Equal isn't enough: with a Duration of 3 and a TickInterval of 3 the zone counts as ending too
  // early.
  Expect(attack.Duration > attack.TickInterval, "its zones end before they first hurt, after TickInterval");
}

}  // namespace game
