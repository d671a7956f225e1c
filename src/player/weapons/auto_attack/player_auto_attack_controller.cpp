/*
 * Turns the equipped weapons into a flat list of timed entries and tries them in order while
 * combat is on. A change of loadout rebuilds the list; OnUpdate asks CanFire, then Execute, and
 * starts the entry's cooldown when that succeeds. Execute sends the attack to the follower of a
 * floating weapon, to the combat controller when a main weapon needs its clip, or straight to the
 * payload. The combat controller comes back to TryExecuteRuntimeAttackPayload at the hit of that
 * clip. Times are absolute, so combat that is switched off has to push them along.
 */
#include "player/weapons/auto_attack/player_auto_attack_controller.h"

#include <algorithm>

#include "combat/hits/combat_shared_attributes.h"
#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "player/effects/player_attack_range_visualizer.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/floating/attachment_follower.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/projectiles/projectile_volleys.h"
#include "player/weapons/targeting/player_targeting_system.h"
#include "player/weapons/zones/player_area_damage_zone.h"
#include "player/weapons/zones/player_area_damage_zone_pool.h"
#include "player/weapons/zones/player_area_spawn_patterns.h"

COMPONENT(game::PlayerAutoAttackController)

namespace game {
namespace {

bool Floats(const RuntimeAttackEntry& entry) { return entry.Group == WeaponRuntimeGroup::SecondaryFloating; }

// It flies out to strike; until it is back, nobody can tell when it may again.
bool IsSortie(const RuntimeAttackEntry& entry) {
  return Floats(entry) && CombatSharedAttributes::IsMeleeAttack(*entry.Attack);
}

// Takes its arguments by value: it lives on across frames, after the caller's locals are gone.
Task<> PlaceInTurn(Ref<PlayerAreaDamageZonePool> pool, AreaDamageSpawnInfo attack, AreaSpawnPlaces places,
                   float interval) {
  for (size_t i = 0; i < places.count; ++i) {
    // With 5 places and 2 at once it waits before the third and the fifth, so zones come as 2, 2
    // and 1. From the second place on, atOnce must not be zero.
    if (i > 0 && i % places.atOnce == 0 && interval > 0) co_await Seconds(interval);
    const auto zone = pool ? pool->TrySpawn() : nullptr;
    if (!zone) co_return;
    zone->Owner().SetPlace(places.all[i], {});
    zone->Launch(attack);
  }
}

}  // namespace

// ---- the schedule ----

void PlayerAutoAttackController::OnCreated() {
  if (!ThisPlayer) ThisPlayer = Get<PlayerInstance>();
  if (ThisPlayer && ThisPlayer->Loadout)
    ThisPlayer->Loadout->LoadoutChanged.Add(this, &PlayerAutoAttackController::Rebuild);
}

void PlayerAutoAttackController::Rebuild() {
  ResetAutoAttackRuntimeState();
  runtimeEntries_.clear();
  for (const auto& weapon : ThisPlayer->Loadout->EquippedWeapons()) Schedule(*weapon);
  float range = 0;
  // Active attacks of range 3 and 8 give a detection radius of 8; inactive ones don't count, and
  // with no entries it is 0.
  for (const Entry& entry : runtimeEntries_)
    if (entry->Attack->Active) range = std::max(range, entry->Attack->Range);
  if (ThisPlayer->TargetingSystem) ThisPlayer->TargetingSystem->SetDetectionRadius(range);
}

// Its skill comes first. Each sort of attack counts for itself which pool it takes from.
void PlayerAutoAttackController::Schedule(const EquippedWeaponRuntime& weapon) {
  if (!weapon.Instance) return;
  const auto group = weapon.MountMode == WeaponMountMode::MainEquipped ? WeaponRuntimeGroup::MainWeapon
                                                                       : WeaponRuntimeGroup::SecondaryFloating;
  // A negative index marks the skill and goes into the entry as it is. The pools are written into
  // the shared definition, so they have to be set before the attack can fire.
  const auto add = [&](const std::shared_ptr<AutoAttackDefinition>& attack, int index, int shots, int zones) {
    const bool isSkill = index < 0;
    attack->ProjectilePool = weapon.Instance->GetProjectilePool(isSkill, shots);
    attack->AreaDamagePool = weapon.Instance->GetAreaDamagePool(isSkill, zones);
    runtimeEntries_.push_back(
        std::make_shared<RuntimeAttackEntry>(RuntimeAttackEntry{index, attack, weapon.Instance, group, isSkill}));
  };
  if (weapon.ActiveSkillDefinition && weapon.ActiveSkillDefinition->Active) add(weapon.ActiveSkillDefinition, -1, 0, 0);
  int index = 0, shots = 0, zones = 0;
  for (const auto& attack : weapon.ActiveAttackDefinition) {
    // The counters go up after the call, so an attack gets the number of earlier ones of each
    // sort: projectile, area, projectile get shots 0, 1, 1 and zones 0, 0, 1.
    add(attack, index++, shots, zones);
    shots += CombatSharedAttributes::IsProjectileAttack(*attack);
    zones += CombatSharedAttributes::IsAoESpawnerAttack(*attack);
  }
}

void PlayerAutoAttackController::ResetAutoAttackRuntimeState() {
  StopRoutines();
  lastSkillTime_ = -std::numeric_limits<double>::infinity();
  for (const Entry& entry : runtimeEntries_) entry->NextFireTime = 0;
}

void PlayerAutoAttackController::StartCooldown(RuntimeAttackEntry& entry) const {
  constexpr float Least = 0.01f;
  // A speed below 1 doesn't lengthen a cooldown: 2 seconds stay 2 at speed 0.5, and become 1.25 at
  // speed 1.6.
  const float speed = ThisPlayer->Stats ? std::max(ThisPlayer->Stats->GetStat(StatType::AttackSpeed), 1.0f) : 1;
  const bool isInTime = entry.NextFireTime > Time::Now() - Time::Delta();  // then frames don't slow its rhythm down
  // Due at 10.00 and fired at 10.05 in frames of 0.1, a cooldown of 1 ends at 11.00, not 11.05. If
  // it was due longer ago it counts from now, so missed time isn't made up in a burst.
  entry.NextFireTime = (isInTime ? entry.NextFireTime : Time::Now()) + std::max(entry.Attack->Cooldown / speed, Least);
}

// Moves the times along with the clock, so that what was left to wait is still left when combat
// comes on again. Entries that have been ready for a frame or more stay as they are.
void PlayerAutoAttackController::HoldCooldowns() {
  lastSkillTime_ += Time::Delta();
  for (const Entry& entry : runtimeEntries_)
    if (entry->NextFireTime > Time::Now() - Time::Delta()) entry->NextFireTime += Time::Delta();
}

void PlayerAutoAttackController::OnUpdate() {
  if (!autoCombatEnabled) return HoldCooldowns();
  if (!ThisPlayer || !ThisPlayer->IsActive() || !ThisPlayer->TargetingSystem) return;
  for (size_t i = 0; i < runtimeEntries_.size(); ++i) {  // an attack may bring another weapon
    // A change of loadout during the loop empties and refills the list through Rebuild. The copied
    // pointer keeps this entry alive until its turn is over.
    const Entry entry = runtimeEntries_[i];
    // A failed attempt costs nothing: the entry stays due and is tried again next frame.
    if (!CanFire(entry) || !Execute(entry)) continue;
    if (entry->IsSkill) lastSkillTime_ = Time::Now();
    if (!IsSortie(*entry)) StartCooldown(*entry);
  }
}

bool PlayerAutoAttackController::CanFire(const Entry& entry) const {
  if (!entry->Attack->Active || !entry->WeaponInstance) return false;
  if (Floats(*entry)) {
    const auto follower = entry->GetAttachmentFollower();
    if (!follower) return false;
    // This starts a cooldown in the middle of what looks like a mere question. It has to come
    // before the time check at the end, which then already sees the new NextFireTime.
    if (IsSortie(*entry) && follower->TryConsumeRemoteMeleeCooldownRequest(entry)) StartCooldown(*entry);
    if (!follower->IsReadyToAttack()) return false;
  } else {
    const auto combat = ThisPlayer->CombatController;
    if (!combat || combat->IsPerformingAttack()) return false;
    // Of the main weapon's plain attacks, just the one at the chain's current step may go; a skill
    // may come between blows at any step.
    if (!entry->IsSkill && !combat->IsCurrentMainComboAttack(entry->Attack)) return false;
  }
  if (entry->IsSkill && Time::Now() < lastSkillTime_ + skillGlobalCooldown) return false;
  return Time::Now() >= entry->NextFireTime;
}

// ---- attacks ----

bool PlayerAutoAttackController::Execute(const Entry& entry) {
  const AutoAttackDefinition& attack = *entry->Attack;
  const auto target = ThisPlayer->TargetingSystem->TryGetClosestTarget(attack.Range);
  if (!target) return false;
  if (CombatSharedAttributes::IsMeleeAttack(attack)) return Strike(entry, target);
  const bool flies = CombatSharedAttributes::IsProjectileAttack(attack);
  if (!flies && !CombatSharedAttributes::IsAoESpawnerAttack(attack)) return false;  // none, or a kind that nobody makes
  // True here means that the gesture has begun: the cooldown runs from then, and the payload
  // follows at the hit event.
  if (!Floats(*entry) && attack.RequiresAnimation)
    return ThisPlayer->CombatController->TryBeginAnimatedRuntimeAttack(entry, target);
  const bool tellsItself = Floats(*entry) && flies;
  if (!tellsItself) NotifyWeaponAttackStartTriggered(entry);
  return TryExecuteRuntimeAttackPayload(entry, target);
}

bool PlayerAutoAttackController::Strike(const Entry& entry, const Ref<IDamageable>& target) {
  if (Floats(*entry)) return entry->GetAttachmentFollower()->TryStartRemoteMeleeAttack(target, entry);
  if (entry->IsSkill) return ThisPlayer->CombatController->TryBeginAnimatedRuntimeAttack(entry, target);
  if (!ThisPlayer->CombatController->TryBeginAutoAttack(entry)) return false;
  NotifyWeaponAttackStartTriggered(entry);
  return true;
}

bool PlayerAutoAttackController::TryExecuteRuntimeAttackPayload(const Entry& entry, const Ref<IDamageable>& target) {
  if (CombatSharedAttributes::IsAoESpawnerAttack(*entry->Attack)) return PlaceZones(entry);
  if (!CombatSharedAttributes::IsProjectileAttack(*entry->Attack)) return false;
  if (Floats(*entry)) return entry->GetAttachmentFollower()->TryAttackTarget(target, entry);
  if (!ProjectileVolleys{.shooter = ThisPlayer, .entry = entry}.Fire(*this, target)) return false;
  NotifyWeaponAttackExecuteTriggered(entry);
  return true;
}

bool PlayerAutoAttackController::PlaceZones(const Entry& entry) {
  const AutoAttackDefinition& attack = *entry->Attack;
  if (!attack.AreaDamagePool) return false;
  // Made once, so that zones placed later in the same attack carry the payload of this moment.
  const AreaDamageSpawnInfo info{.sourceAttacker = ThisPlayer,
                                 .sourceWeapon = entry->WeaponInstance,
                                 .attackType = attack.WeaponAttackType,
                                 .payload = CombatSharedAttributes::GeneratePlayerAttackPayload(
                                     ThisPlayer->Stats, entry->GetWeaponRuntimeData().get(), entry->IsSkill),
                                 .areaRadius = attack.AreaRadius,
                                 .tickInterval = attack.DamageDealInterval,
                                 .lifetime = attack.ProjectileLifetime,
                                 .knockBackForce = attack.CauseKnockBack ? attack.KnockBackForce : 0,
                                 .maxDealDamageTimes = attack.ProjectilePierce};
  // The places are resolved now, and success is told as soon as the routine starts, whether or not
  // the pool can fill them all.
  StartRoutine(PlaceInTurn(attack.AreaDamagePool, info,
                           PlayerAreaSpawnPatterns::Resolve(attack, Owner(), ThisPlayer->TargetingSystem),
                           attack.AreaSpawnInterval));
  NotifyWeaponAttackExecuteTriggered(entry);
  return true;
}

void PlayerAutoAttackController::NotifyWeaponAttackStartTriggered(const Entry& entry) {
  const auto& figure = ThisPlayer->AnimationHandler;
  if (figure && ThisPlayer->IsActive()) figure->WakeUp();  // nobody falls asleep while its weapons fight
  if (ThisPlayer->AttackRangeVisualizer) ThisPlayer->AttackRangeVisualizer->NotifyAttackActivity();
  if (entry && entry->Attack && entry->WeaponInstance)
    entry->WeaponInstance->NotifyAttackStarted(entry->AttackIndex, entry->Attack->WeaponAttackType, entry->IsSkill);
}
// The entry is null for an attack begun by TryBeginManualAttack: the range visualizer still hears
// of it, the weapon doesn't.
void PlayerAutoAttackController::NotifyWeaponAttackExecuteTriggered(const Entry& entry) {
  if (ThisPlayer->AttackRangeVisualizer) ThisPlayer->AttackRangeVisualizer->NotifyAttackActivity();
  if (entry && entry->Attack && entry->WeaponInstance)
    entry->WeaponInstance->NotifyAttackExecuted(entry->AttackIndex, entry->Attack->WeaponAttackType, entry->IsSkill);
}

}  // namespace game
