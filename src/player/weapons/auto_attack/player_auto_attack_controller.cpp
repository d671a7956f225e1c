#include "player/weapons/auto_attack/player_auto_attack_controller.h"

#include <algorithm>

#include "combat/hits/combat_shared_attributes.h"
#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "player/parts.h"
#include "player/player_instance.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/targeting/player_targeting_system.h"

COMPONENT(game::PlayerAutoAttackController)

namespace game {

void PlayerAutoAttackController::OnCreated() {
  if (!ThisPlayer) ThisPlayer = Get<PlayerInstance>();
  if (ThisPlayer && ThisPlayer->Loadout)
    ThisPlayer->Loadout->LoadoutChanged.Add(this, &PlayerAutoAttackController::Rebuild);
}

void PlayerAutoAttackController::Rebuild() {
  runtimeEntries_.clear();
  const auto weapon = ThisPlayer->Loadout->CurrentMainWeapon;
  float range = 0;
  for (const auto& attack : weapon ? weapon->ActiveAttackDefinition : WeaponRuntimeData::Attacks{}) {
    if (!attack->Active || !CombatSharedAttributes::IsMeleeAttack(*attack)) continue;
    range = std::max(range, attack->Range);
    runtimeEntries_.push_back(std::make_shared<RuntimeAttackEntry>(RuntimeAttackEntry{
        static_cast<int>(runtimeEntries_.size()), attack, weapon->Instance, WeaponRuntimeGroup::MainWeapon}));
  }
  if (ThisPlayer->TargetingSystem) ThisPlayer->TargetingSystem->SetDetectionRadius(range);
}

void PlayerAutoAttackController::ResetAutoAttackRuntimeState() {
  for (const Entry& entry : runtimeEntries_) entry->NextFireTime = 0;
}

void PlayerAutoAttackController::OnUpdate() {
  if (!autoCombatEnabled || !ThisPlayer || !ThisPlayer->IsActive() || !ThisPlayer->TargetingSystem) return;
  const auto combat = ThisPlayer->CombatController;
  if (!combat || !combat->CanBeginAttack()) return;
  const float speed = ThisPlayer->Stats ? std::max(ThisPlayer->Stats->GetStat(StatType::AttackSpeed), 1.0f) : 1;
  for (const Entry& entry : runtimeEntries_) {
    if (Time::Now() < entry->NextFireTime || !combat->IsCurrentMainComboAttack(entry->Attack)) continue;
    if (!ThisPlayer->TargetingSystem->HasAnyTargetInRange(entry->Attack->Range)) continue;
    if (!combat->TryBeginAutoAttack(entry)) continue;
    entry->NextFireTime = Time::Now() + std::max(entry->Attack->Cooldown / speed, 0.01f);
    return NotifyWeaponAttackStartTriggered(entry);
  }
}

void PlayerAutoAttackController::NotifyWeaponAttackStartTriggered(const Entry& entry) {
  if (ThisPlayer->AttackRangeVisualizer) ThisPlayer->AttackRangeVisualizer->NotifyAttackActivity();
  if (entry && entry->Attack && entry->WeaponInstance)
    entry->WeaponInstance->NotifyAttackStarted(entry->AttackIndex, entry->Attack->WeaponAttackType, entry->IsSkill);
}
void PlayerAutoAttackController::NotifyWeaponAttackExecuteTriggered(const Entry& entry) {
  if (ThisPlayer->AttackRangeVisualizer) ThisPlayer->AttackRangeVisualizer->NotifyAttackActivity();
  if (entry && entry->Attack && entry->WeaponInstance)
    entry->WeaponInstance->NotifyAttackExecuted(entry->AttackIndex, entry->Attack->WeaponAttackType, entry->IsSkill);
}

}  // namespace game
