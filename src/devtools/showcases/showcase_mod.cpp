/*
 * What showcase mods share: finding the hero's parts, moving the hero by hand, borrowing the
 * steering and making blows from the hero's stats. TakeOver and GiveBack are a pair around isLed_,
 * so that either may be called again without harm to the setting they keep. Parts may be missing,
 * and several methods do less then, but the two that read the movement need the controller to be
 * there.
 */
#include "devtools/showcases/showcase_mod.h"

#include <algorithm>

#include "combat/stats/character_stats.h"
#include "core/missing_parts.h"
#include "engine/motion/animator.h"
#include "engine/space/character_mover.h"
#include "player/camera/gameplay_camera.h"
#include "player/gameplay_event_manager.h"
#include "player/movement/player_character_joystick_input_bridge.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/player_blow.h"

namespace game {

void ShowcaseMod::OnCreated() {
  // Looks for the hero's parts first; the camera is sought on its own, and only where none was
  // set.
  FindMissingAbove(*this, player, movementController, animator, characterCollider);
  if (!gameplayCamera) gameplayCamera = FindFirst<GameplayCamera>();
}

void ShowcaseMod::ApplyMoveSpeed(float speed) {
  if (!movementController) return;
  movementController->SetMoveSpeed(speed);
  // Sent after the controller has the new speed, so a listener that asks it finds them alike.
  GameplayEventManager::OnPlayerMoveSpeedChanged(speed);
}

float ShowcaseMod::MoveAmount() const { return movementController->CurrentMoveAmount(); }
Vector3 ShowcaseMod::MoveDirection() const { return movementController->CurrentMoveDirection().Flat().Normalized(); }

// The collider is off while the position is written and on afterwards, whatever it was before.
// With no player it is the mod's own object that moves.
void ShowcaseMod::PutAt(Vector3 place) {
  if (characterCollider) characterCollider->SetEnabled(false);
  (player ? player->Owner() : Owner()).SetPosition(place);
  if (characterCollider) characterCollider->SetEnabled(true);
}

void ShowcaseMod::ShowPace(float pace) {
  constexpr AnimatorParameter MoveSpeed = PlayerAnimationHash::MoveSpeed;
  if (animator) animator->SetFloat(MoveSpeed, pace);
}

void ShowcaseMod::TakeOver() {
  // Only the first call saves the old preference. A second would save the true set below, and the
  // hero would never get its own steering back.
  if (std::exchange(isLed_, true)) return;
  wasExternal_ = movementController->UsingExternalInput();
  movementController->SetExternalInputPreference(true);
  movementController->ResetExternalMoveDirection();
}

void ShowcaseMod::GiveBack() {
  // Does nothing unless the steering was taken, so Settle can call it after any flight.
  if (!std::exchange(isLed_, false) || !movementController) return;
  movementController->ResetExternalMoveDirection();
  movementController->SetExternalInputPreference(wasExternal_);
  movementController->UnlockFacingDirection();
  if (const auto thumb = PlayerCharacterJoystickInputBridge::Instance()) thumb->SteerOn();
}

// Without a player or its stats the fallbacks count: a damage stat of 1 and a factor of 2 make a
// base damage of 2. Base damage never falls below 1, nor the skill share below 0.01, so a stat of
// zero doesn't wipe out the blow.
PlayerBlow ShowcaseMod::MakeBlow(DamageType type, float factor, AttackType kind, float knockBack,
                                 const Ref<PlayerWeaponInstance>& weapon) const {
  constexpr float LeastSkill = 0.01f;
  const auto stat = [&](StatType which, float otherwise) {
    return player && player->Stats ? player->Stats->GetStat(which) : otherwise;
  };
  const auto held = player && player->Loadout ? player->Loadout->CurrentMainWeapon : nullptr;
  return {.attacker = player,
          .payload = {.BaseDamage = std::max(stat(CombatSharedAttributes::GetDamageStat(type), 1) * factor, 1.0f),
                      .CritChance = stat(StatType::CritChance, 0),
                      .CritDamagePercentage = stat(StatType::CritDamage, 0),
                      .SkillDamagePercentage = std::max(stat(StatType::SkillDamage, 1), LeastSkill),
                      .DamageType = type,
                      .IsSkill = true,
                      .LifestealRate = stat(StatType::LifeSteal, 0)},
          .from = Position(),
          .knockBackForce = knockBack,
          .weapon = weapon || !held ? weapon : held->Instance,
          .attackType = kind};
}

}  // namespace game
