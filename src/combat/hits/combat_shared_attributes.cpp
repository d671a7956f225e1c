/*
 * Turns an attacker's stats into a payload, rolls the damage of a hit from it, and finds out whom
 * a touched collider belongs to. The payload comes first; EvaluateDamage then takes it together
 * with the share that armour absorbs. Targets are looked up through a cache that lasts from call
 * to call. Smaller helpers sort attacks and name animation triggers.
 */
#include "combat/hits/combat_shared_attributes.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "combat/hits/damage_calculator.h"
#include "combat/records/combat_runtime.h"
#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "core/game_mode.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_effects_handler.h"
#include "enemies/enemy_hurtbox.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/per_run.h"
#include "engine/space/collider.h"
#include "player/health/player_hurtbox.h"

namespace game {
namespace {

bool HasOwnStats(DamageType type) { return type >= DamageType::Strike && type <= DamageType::Magic; }
// Relies on the numbers of both enums running in step: a type numbered 2 gives attack 202, defence
// 306 and resistance 302. Renumbering either enum breaks these lookups.
StatType StatOf(DamageType type, int firstStat, StatType other) {
  return HasOwnStats(type) ? static_cast<StatType>(firstStat + static_cast<int>(type)) : other;
}

CachedDamageTarget Resolve(Collider& collider) {
  SceneObject& touched = collider.Owner();
  CachedDamageTarget found;
  found.Target = Ref<SceneObject>(touched);
  // A hurtbox names its damageable outright, so hurtboxes are asked first; the climb through the
  // parents is for colliders that have none or whose hurtbox leads to nothing.
  if (const auto hurtbox = touched.Get<EnemyHurtbox>()) {
    found.Damageable = hurtbox->Damageable();
    found.Enemy = hurtbox->enemy;
    found.HitEffects = hurtbox->effectsHandler;
  }
  if (const auto hurtbox = found.Damageable ? nullptr : touched.Get<PlayerHurtbox>())
    found.Damageable = hurtbox->Damageable();
  if (!found.Damageable) {
    found.Damageable = touched.GetInParents<IDamageable>();
    if (!found.Damageable) return found;
    found.Enemy = touched.GetInParents<EnemyBase>();
    found.HitEffects = touched.GetInParents<EnemyEffectsHandler>();
  }
  // With an enemy found, its transform is the target, so several colliders of one enemy lead to
  // the same one.
  found.Target = found.Enemy ? found.Enemy->Transform() : found.Damageable->Transform();
  found.IsResolved = true;
  return found;
}

struct TargetCache {
  static constexpr size_t Size = 256;
  std::array<Identity, Size> colliders{};
  std::array<CachedDamageTarget, Size> targets{};
  // The place to be written next. It runs round, so the 257th collider takes the place of the
  // first.
  size_t next = 0;
};
PerRun<TargetCache> cache;

// Armour is measured by the land, as everybody on it is about as strong. In the hall of a mode it is measured by each blow
// itself, however strong the mode made who strikes, and whoever called him: as on the last land, where 680 meet a K of 450.
float ArmorConstantOf(const EnemyBase& enemy, float attack) {
  constexpr float KPerAttack = 450.0f / 680;
  return GameMode::IsInGameMode() ? KPerAttack * attack : enemy.K;
}

}  // namespace

DamageResult CombatSharedAttributes::EvaluateDamage(const AttackPayload& payload, float targetArmor) {
  // Fractions are cut after each factor: 101 with a skill share of 1.5 gives 151, a critical hit
  // of 2 makes it 302, and armour of 0.25 leaves 226. The order matters, as cutting once at the
  // end would give 227.
  float damage = payload.BaseDamage;
  if (payload.IsSkill) damage = std::trunc(damage * payload.SkillDamagePercentage);
  damage = std::max(damage, 1.0f);
  const bool isCritical = payload.CritChance > 0 && Random::Value() < payload.CritChance;
  if (isCritical) damage = std::trunc(damage * payload.CritDamagePercentage);
  return {std::max(std::trunc((1 - targetArmor) * damage), 1.0f), isCritical};
}

StatType CombatSharedAttributes::GetDamageStat(DamageType type) { return StatOf(type, 200, StatType::SlashAttack); }
StatType CombatSharedAttributes::GetDefenseStat(DamageType type) { return StatOf(type, 304, StatType{}); }
StatType CombatSharedAttributes::GetResistanceStat(DamageType type) { return StatOf(type, 300, StatType{}); }

AttackPayload CombatSharedAttributes::GeneratePlayerAttackPayload(Ref<CharacterStats> player,
                                                                  const WeaponRuntimeData* weapon, bool isSkill) {
  // A weapon without a configuration counts as no weapon at all; its CurrentDamage is not read
  // then.
  const WeaponConfig* config = weapon ? weapon->Config : nullptr;
  const auto withBonuses = [&](float value, StatType stat) {
    return config ? DamageCalculator::ApplyWeaponStatBonuses(value, *config, stat) : value;
  };
  const DamageType type = config ? config->DamageType : DamageType::None;
  const StatType attackStat = GetDamageStat(type);
  AttackPayload payload{.DamageType = type, .IsSkill = isSkill};
  // The weapon's bonuses raise its owner's attack, not the weapon's own damage: a weapon of 50 and
  // an attack of 20 with 50% added make 80.
  payload.BaseDamage =
      (config ? weapon->CurrentDamage : 1) + withBonuses(player ? player->GetStat(attackStat) : 1, attackStat);
  payload.CritChance = withBonuses(player ? player->GetStat(StatType::CritChance) : 0, StatType::CritChance);
  payload.CritDamagePercentage = withBonuses(player ? player->GetStat(StatType::CritDamage) : 0, StatType::CritDamage);
  payload.LifestealRate =
      (config ? config->WeaponStat.LifeSteal : 0) + (player ? player->GetStat(StatType::LifeSteal) : 0);
  payload.SkillDamagePercentage = withBonuses(config ? config->SkillDamage : 1, StatType::SkillDamage);
  if (isSkill && player) {
    // What counts is the growth over the base value: a base of 1 and a stat of 1.2 give 0.2, which
    // a weapon with a SkillDamage of 3 turns into 0.6 more.
    const float base = player->GetBaseValue(StatType::SkillDamage);
    const float bonus = DivideOrZero(player->GetStat(StatType::SkillDamage) - base, base);
    payload.SkillDamagePercentage += config ? bonus * config->SkillDamage : bonus;
  }
  return payload;
}

AttackPayload CombatSharedAttributes::GenerateEnemyAttackPayload(Ref<EnemyBase> enemy, bool isSkill) {
  AttackPayload payload{.BaseDamage = 1, .SkillDamagePercentage = 1, .IsSkill = isSkill};
  if (!enemy) return payload;
  payload.BaseDamage = enemy->GetStat(StatType::Attack);
  payload.SkillDamagePercentage = enemy->GetStat(StatType::SkillDamage);
  payload.DamageType = enemy->EnemyDamageType();
  payload.LifestealRate = enemy->GetStat(StatType::LifeSteal);
  // Comes after BaseDamage is set, since in a game mode K is taken from it.
  payload.K = ArmorConstantOf(*enemy, payload.BaseDamage);
  return payload;
}

CachedDamageTarget CombatSharedAttributes::TryResolveDamageTarget(Ref<Collider> other) {
  if (!other) return {};
  // An answer is kept as first found: hurtboxes or parents that change later are not noticed until
  // the entry is pushed out or the cache is cleared.
  const auto known = std::ranges::find(cache->colliders, other.GetIdentity());
  if (known != cache->colliders.end()) return cache->targets[static_cast<size_t>(known - cache->colliders.begin())];
  const size_t place = cache->next;
  cache->next = (place + 1) % TargetCache::Size;
  cache->colliders[place] = other.GetIdentity();
  return cache->targets[place] = Resolve(*other);
}

void CombatSharedAttributes::ClearDamageTargetCache() { *cache = {}; }

// ---- sorts of attacks ----

static bool IsOneOf(const AutoAttackSettings& attack, std::initializer_list<AttackType> kinds) {
  return std::ranges::find(kinds, attack.WeaponAttackType) != kinds.end();
}
bool CombatSharedAttributes::IsMeleeAttack(const AutoAttackSettings& attack) {
  using enum AttackType;
  // No type stands in two of the three lists. A new AttackType that is entered in none of them
  // answers false to all three questions.
  return IsOneOf(attack,
                 {Melee, RemoteMelee, TornadoSlashes, AxeSmash, ScytheSpinning, EpicSmashGauntlet, BigStickSmash});
}
bool CombatSharedAttributes::IsProjectileAttack(const AutoAttackSettings& attack) {
  using enum AttackType;
  return IsOneOf(attack, {Projectile, ShootProjectileRadial, RemoteProjectile, WindSlash, EnergySlash, LightningBall,
                          BookTornado, SuperBlasters, EpicJavelinThrow, RandomTargetsProjectile});
}
bool CombatSharedAttributes::IsAoESpawnerAttack(const AutoAttackSettings& attack) {
  using enum AttackType;
  return IsOneOf(attack, {AreaDamageSpawner, StaffLightningRing, RainArrows, HammerDrop, OrbFireRitual, KatanaClones,
                          RandomTargetsAoE});
}

std::shared_ptr<AutoAttackDefinition> CombatSharedAttributes::ToAutoAttackDefinition(
    const AutoAttackDefinitionShorten& authored) {
  const auto attack = std::make_shared<AutoAttackDefinition>();
  // Copies the settings part alone; whatever else a definition holds keeps its defaults.
  static_cast<AutoAttackSettings&>(*attack) = authored;
  return attack;
}

std::string CombatSharedAttributes::GetAnimationTriggerForWeapon(WeaponType type, int attackIndex, bool isSkill) {
  return isSkill ? Format("Skill_{0}", type) : Format("Attack_{0}_{1}", type, attackIndex);
}

}  // namespace game
