/*
 * Passes animation events on to the combat controller, which knows the attack they belong to. The
 * spinning attack has extra events, which play effects and choose between two hitboxes before the
 * usual hitbox check starts. Effects, hitboxes and controllers that aren't set are skipped.
 */
#include "player/weapons/combo/player_animation_event_bridge.h"

#include "combat/hits/attack_vfx.h"
#include "core/missing_parts.h"
#include "engine/base/register.h"
#include "player/player_instance.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/player_hitbox.h"

COMPONENT(game::PlayerAnimationEventBridge)

namespace game {

static void Play(const Ref<PlayerAttackVFX>& effect) {
  if (effect) effect->Play();
}

void PlayerAnimationEventBridge::OnCreated() { FindMissingAbove(*this, ThisPlayer, combatController); }

void PlayerAnimationEventBridge::OnAttackStartEvent() {
  if (combatController) combatController->OnAttackStartEvent();
}
void PlayerAnimationEventBridge::OnAttackHitEvent() {
  if (combatController) combatController->OnAttackHitEvent();
}
void PlayerAnimationEventBridge::OnAttackEndEvent() {
  if (combatController) combatController->OnAttackEndEvent();
}
void PlayerAnimationEventBridge::OnCheckHitboxCollide() {
  if (combatController) combatController->OnCurrentMeleeAttackCheckHitbox();
}
void PlayerAnimationEventBridge::OnStopCheckHitboxCollide() {
  if (combatController) combatController->OnCurrentMeleeAttackStopCheckHitbox();
}

void PlayerAnimationEventBridge::OnStartSpiningOnAir() { Play(spinningOnAirStartVfx); }
void PlayerAnimationEventBridge::OnHitSpiningOnAir() {
  Play(spinningOnAirStartVfx);
  StrikeWith(spinningOnAirHitbox, spinningSmashHitbox);
}
void PlayerAnimationEventBridge::OnFinishSpiningStart() { Play(spinningSmashStartVfx); }
void PlayerAnimationEventBridge::OnFinishSpiningHit() {
  Play(spinningSmashHitVfx);
  StrikeWith(spinningSmashHitbox, spinningOnAirHitbox);
}

// The objects are switched before the check begins. That check empties the list of who was struck,
// so the smash can hurt those whom the whirl has hurt already.
void PlayerAnimationEventBridge::StrikeWith(const Ref<PlayerHitbox>& hitbox, const Ref<PlayerHitbox>& other) {
  if (hitbox) hitbox->Owner().SetActive(true);
  if (other) other->Owner().SetActive(false);
  OnCheckHitboxCollide();
}

// A late event, after the attack was dropped, must not hide the weapon: Forget in the combat
// controller has already shown it again, and nothing would bring it back until the next attack is
// over.
void PlayerAnimationEventBridge::HideJavelin() {
  if (combatController && combatController->IsPerformingAttack()) ShowWeapon(false);
}

void PlayerAnimationEventBridge::ShowWeapon(bool show) {
  if (ThisPlayer && ThisPlayer->Loadout) ThisPlayer->Loadout->SetCurrentMainWeaponRenderer(show);
}

}  // namespace game
