/*
 * Runs small powers that share one gate: a key press or a call to TryExecute passes the cooldown
 * and the power's own CanExecute, then the power acts and onExecute fires. The base class also
 * tints a graphic for as long as the cooldown lasts. Dash and heal are done in one call, while
 * sprint and invincibility run as tasks that undo their effect after a wait.
 */
#include "devtools/yards/cheat_abilities.h"

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/screen/button.h"
#include "engine/screen/input.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"

COMPONENT(game::DashCheat)
COMPONENT(game::FastSprintCheat)
COMPONENT(game::InvincibilityCheat)
COMPONENT(game::QuickHealCheat)

namespace game {

bool CheatAbilityBase::IsOnCooldown() const { return Time::Now() < lastUse_ + cooldownTime; }

void CheatAbilityBase::TryExecute() {
  // A refused attempt leaves lastUse_ alone, so it does not lengthen the wait.
  if (IsOnCooldown() || !CanExecute()) return;
  lastUse_ = Time::Now();
  ExecuteAbility();
  onExecute();
}

void CheatAbilityBase::OnUpdate() {
  UpdateVisuals();
  if (!shortcutKey.empty() && Input::WasPressed(shortcutKey)) TryExecute();
}

void CheatAbilityBase::AutoFindTargetGraphic() {
  if (!targetGraphic) targetGraphic = Get<Graphic>();
  if (const auto button = targetGraphic ? nullptr : Get<Button>()) targetGraphic = button->TargetGraphic();
}

void CheatAbilityBase::UpdateVisuals() {
  AutoFindTargetGraphic();
  if (targetGraphic) targetGraphic->SetColor(IsOnCooldown() ? CooldownColor : NormalColor);
}

// ---- what they do ----

// A push fades evenly, so that it takes the character half as far as it would at its full speed.
void DashCheat::ExecuteAbility() {
  // With 10 units in 0.2 seconds the push starts at 2 * 10 / 0.2 = 100; fading evenly it averages
  // 50, and 50 * 0.2 is 10 again.
  movementController->ApplyPushback(2 * dashDistance / dashDuration, dashDuration,
                                    movementController->Owner().Forward());
}

Task<> FastSprintCheat::Sprint() {
  // Blocks a second sprint while this one runs, as the cooldown may be shorter. Otherwise a speed
  // of 4 raised to 6 would be saved as 6 and stay so.
  isBusy_ = true;
  const float speed = movementController->MoveSpeed();
  movementController->SetMoveSpeed(speed * sprintSpeedMultiplier);
  co_await Seconds(sprintDuration);
  // The character may have gone during the wait, hence the second look at the reference.
  if (movementController) movementController->SetMoveSpeed(speed);
  isBusy_ = false;
}

Task<> InvincibilityCheat::Protect() {
  isBusy_ = true;
  playerHealth->BeginInvincibility();
  co_await Seconds(invincibleDuration);
  if (playerHealth) playerHealth->EndInvincibility();
  isBusy_ = false;
}

void QuickHealCheat::ExecuteAbility() { playerHealth->Heal(playerHealth->GetMaxHealth() * healPercentage); }

}  // namespace game
