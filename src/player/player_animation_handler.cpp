/*
 * Passes what the character's other parts report on to the animator: movement and attack speed in
 * each update, but hits, death, revival and a change of weapon when they are told. The same update
 * counts idle time and puts the character to sleep, which also makes the player's state Inactive;
 * moving, attacking or being hurt leads back through WakeUp. A dead character gets no such
 * updates. The softening of steps is separate: it runs after the animation and moves only the
 * figure.
 */
#include "player/player_animation_handler.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "combat/hits/combat_shared_attributes.h"
#include "combat/stats/character_stats.h"
#include "core/game_mode.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/screen/input.h"
#include "player/effects/player_effect_handler.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"

COMPONENT(game::PlayerAnimationHandler)

namespace game {
namespace {

using Names = PlayerAnimationHash;
constexpr AnimatorParameter Velocity = Names::MoveSpeed, AttackSpeed = Names::AttackSpeed, Sleep = Names::Sleep,
                            Hit = Names::Hit, Pace = "pace", Way = "way";
constexpr float LeastMove = 0.01f;

}  // namespace

void PlayerAnimationHandler::OnStarted() {
  if (!PlayerAnimator) PlayerAnimator = Get<Animator>();
  if (!ThisPlayer) ThisPlayer = Get<PlayerInstance>();
  if (PlayerAnimator) PlayerAnimator->rootMotion = false;
  // Needs the animator and the player found above, since the weapon in the player's loadout
  // decides on the controller.
  RefreshAnimatorController();
  // Called here as well, because the refresh returns before its own call when there is no
  // controller to apply.
  ShowAttackSpeed();
  GameplayEventManager::OnPlayerDeath.Add(this, &PlayerAnimationHandler::Die);
  GameplayEventManager::OnPlayerRevive.Add(this, &PlayerAnimationHandler::Revive);
  GameplayEventManager::OnAutoFarmModeChanged.Add(this, &PlayerAnimationHandler::HandleAutoFarm);
  if (!ThisPlayer) return;
  if (ThisPlayer->Health) ThisPlayer->Health->OnTakeDamage.Add(this, &PlayerAnimationHandler::WakeUp);
  if (ThisPlayer->Loadout)
    ThisPlayer->Loadout->LoadoutChanged.Add(this, &PlayerAnimationHandler::RefreshAnimatorController);
}

void PlayerAnimationHandler::OnDestroyed() {
  GameplayEventManager::OnPlayerDeath.Remove(this, &PlayerAnimationHandler::Die);
  GameplayEventManager::OnPlayerRevive.Remove(this, &PlayerAnimationHandler::Revive);
  GameplayEventManager::OnAutoFarmModeChanged.Remove(this, &PlayerAnimationHandler::HandleAutoFarm);
}

// ---- the controller of each weapon ----

Ref<AnimatorController> PlayerAnimationHandler::ControllerOfWeapon() const {
  const auto weapon = ThisPlayer && ThisPlayer->Loadout ? ThisPlayer->Loadout->CurrentMainWeapon : nullptr;
  const WeaponType type = weapon ? weapon->ThisWeaponType() : WeaponType::None;
  // The binding of the weapon's type comes first, then the default, then what the animator already
  // has. A binding without a controller yields null, and RefreshAnimatorController then changes
  // nothing. The last fallback needs an animator, which the caller has checked.
  const auto binding = std::ranges::find(weaponAnimatorControllers, type, &WeaponAnimatorControllerBinding::WeaponType);
  if (binding != weaponAnimatorControllers.end()) return binding->Controller;
  return defaultAnimatorController ? defaultAnimatorController : PlayerAnimator->controller;
}

void PlayerAnimationHandler::RefreshAnimatorController() {
  if (!PlayerAnimator) return;
  const auto controller = ControllerOfWeapon();
  // Two weapons that share a controller don't cause a rebind, so the running animation goes on.
  if (!controller || controller == appliedController_) return;
  PlayerAnimator->controller = appliedController_ = controller;
  Rebind();
  const auto weapon = ThisPlayer && ThisPlayer->Loadout ? ThisPlayer->Loadout->CurrentMainWeapon : nullptr;
  const WeaponType type = weapon ? weapon->ThisWeaponType() : WeaponType::None;
  AnimatorReady = type != WeaponType::Book && type != WeaponType::Stick;
  if (!AnimatorReady) Start(SettleController());
}

// Books and sticks bring parts of their own, which are there in the next frame. Not a routine: a character that is
// switched off meanwhile could never attack again.
Task<> PlayerAnimationHandler::SettleController() {
  co_await NextFrame(EndOf(*this));
  Rebind();
  AnimatorReady = true;
}

void PlayerAnimationHandler::Rebind() {
  PlayerAnimator->Rebind();
  PlayerAnimator->Update(0);
  // Root motion and attack speed are set anew after each rebind, so nothing depends on what the
  // rebind leaves of them.
  PlayerAnimator->rootMotion = false;
  ShowAttackSpeed();
}

// ---- every frame ----

void PlayerAnimationHandler::OnUpdate() {
  if (ThisPlayer && ThisPlayer->IsDead()) return;
  ShowSteps();
  ShowAttackSpeed();
  WatchSleep();
}

float PlayerAnimationHandler::MoveAmount() const {
  if (ThisPlayer && ThisPlayer->MovementController) return ThisPlayer->MovementController->CurrentMoveAmount();
  return Vector2{Input::Axis("Horizontal"), Input::Axis("Vertical")}.Length();
}
bool PlayerAnimationHandler::IsCurrentlyMoving() const { return MoveAmount() > LeastMove; }

bool PlayerAnimationHandler::IsRunning() const {
  constexpr float LeastRun = 0.75f;
  const auto movement = ThisPlayer ? ThisPlayer->MovementController : nullptr;
  // Three ways to tell: with a binary move state every movement is a run; outside input, or no
  // movement controller, goes by the amount; else the shift keys decide.
  if (movement && movement->UseBinaryMoveState()) return true;
  if (!movement || movement->UsingExternalInput()) return MoveAmount() > LeastRun;
  return Input::IsHeld("Left Shift") || Input::IsHeld("Right Shift");
}

void PlayerAnimationHandler::ShowSteps() {
  if (!PlayerAnimator) return;
  // Standing is 0, walking 0.5 and running 1. A joystick at 0.6 thus walks, and one at 0.8 runs.
  const float steps = !IsCurrentlyMoving() ? 0 : IsRunning() ? 1 : 0.5f;
  PlayerAnimator->SetFloat(Velocity, steps, transitionSpeed, Time::Delta());
  const auto movement = ThisPlayer ? ThisPlayer->MovementController : nullptr;
  if (!movement) return;
  PlayerAnimator->SetFloat(Pace, movement->StridePace(), transitionSpeed / 3, Time::Delta());
  PlayerAnimator->SetFloat(Way, movement->StrideWay());
}

// Hides sudden changes of height by shifting the figure the opposite way and letting the shift
// fade. If the character rises 0.3 while going 0.1 forward, 0.07 counts as slope and 0.23 as step:
// the figure is set 0.23 lower, which at 60 frames a second has already shrunk to about 0.18 in
// that frame. Changes of 0.5 or more beyond the slope, such as a teleport upwards, are not
// softened.
void PlayerAnimationHandler::OnAfterAnimation() {
  constexpr float Highest = 0.5f, UsualSlope = 0.7f, Sharpness = 14;
  const Vector3 way = Position() - std::exchange(lastPlace_, Position());
  const float step = std::abs(way.y) - way.Flat().Length() * UsualSlope;
  if (step > 0 && step < Highest) stepLeft_ -= std::copysign(step, way.y);
  stepLeft_ *= std::exp(-Sharpness * Time::Delta());
  // Added to the local position found here, so something must set that position anew before each
  // call; otherwise the shifts would pile up.
  if (figure && std::abs(stepLeft_) > 0.001f)
    figure->SetLocalPosition(figure->LocalPosition() + Vector3::Up() * stepLeft_);
}

void PlayerAnimationHandler::ShowAttackSpeed() {
  constexpr float Slowest = 0.01f, Held = 0.05f;
  if (!PlayerAnimator) return;
  const auto stats = ThisPlayer ? ThisPlayer->Stats : nullptr;
  const auto combat = ThisPlayer ? ThisPlayer->CombatController : nullptr;
  const float speed = stats ? std::max(stats->GetStat(StatType::AttackSpeed), Slowest) : 1;
  // A held blade overrules the stat and all but stops the attack animation. Without stats the
  // speed is 1.
  PlayerAnimator->SetFloat(AttackSpeed, combat && combat->IsBladeHeld() ? Held : speed);
}

// ---- sleep ----

void PlayerAnimationHandler::WatchSleep() {
  const auto combat = ThisPlayer ? ThisPlayer->CombatController : nullptr;
  // Runs in every frame of a movement or attack. That is cheap, as ResetIdleTimer and ChangeState
  // return early when nothing changes, but it also ends an Inactive state that something other
  // than sleep has set.
  if (IsCurrentlyMoving() || (combat && combat->IsPerformingAttack())) return WakeUp();
  if (!allowToSleep || GameMode::IsInGameMode()) return;  // auto play that ends there allows it anew
  idleTimer_ += Time::Delta();
  // If FallAsleep declines, for instance because the player isn't active, the timer stays above
  // the limit and the next update tries again.
  if (idleTimer_ >= idleDurationToSleep && !sleepAnimationOn_) FallAsleep();
}

void PlayerAnimationHandler::FallAsleep() {
  if (!PlayerAnimator || !ThisPlayer || !ThisPlayer->IsActive()) return;
  // Must be set before the announcement: a listener that wakes the character at once would
  // otherwise find nothing to end in ResetIdleTimer.
  sleepAnimationOn_ = true;
  PlayerAnimator->SetBool(Sleep, true);
  AnnounceSleep(true);
}

void PlayerAnimationHandler::AnnounceSleep(bool isSleeping) {
  // The flag changes before the event goes out, so the same news isn't told twice, and a listener
  // that calls WakeUp reaches this method again with false. The check after the event then sees
  // that the sleep is over.
  if (std::exchange(isSleeping_, isSleeping) == isSleeping) return;
  GameplayEventManager::OnPlayerSleepStateChanged(isSleeping);
  if (isSleeping && isSleeping_) ThisPlayer->ChangeState(PlayerCharacterState::Inactive);  // else it was woken at once
}

void PlayerAnimationHandler::ResetIdleTimer() {
  idleTimer_ = 0;
  if (!std::exchange(sleepAnimationOn_, false)) return;
  // No null checks for animator and player: sleepAnimationOn_ is set only in FallAsleep, which has
  // tested both.
  PlayerAnimator->SetBool(Sleep, false);
  if (ThisPlayer->EffectHandler) ThisPlayer->EffectHandler->StopSleepEffect();
  AnnounceSleep(false);
}

void PlayerAnimationHandler::WakeUp() {
  ResetIdleTimer();
  // The blow that wakes a character may also have killed it, and the dead must not become Active.
  if (ThisPlayer && ThisPlayer->CurrentState() != PlayerCharacterState::Dead)
    ThisPlayer->ChangeState(PlayerCharacterState::Active);
}

void PlayerAnimationHandler::EnableSleep(bool enable) {
  allowToSleep = enable;
  if (!enable) WakeUp();
}

void PlayerAnimationHandler::HandleAutoFarm(bool isOn) { EnableSleep(!isOn); }

// ---- hits, death and life ----

void PlayerAnimationHandler::TriggerHitReaction() {
  if (PlayerAnimator) PlayerAnimator->SetTrigger(Hit);
}

void PlayerAnimationHandler::Die(Ref<PlayerInstance> player) {
  // The event tells of any player, so each handler picks out its own.
  if (!PlayerAnimator || player != ThisPlayer) return;
  PlayerAnimator->Rebind();
  PlayerAnimator->SetTrigger(Names::Die);
}

void PlayerAnimationHandler::Revive(Ref<PlayerInstance> player) {
  if (PlayerAnimator && player == ThisPlayer) PlayerAnimator->SetTrigger(Names::Revive);
}

}  // namespace game
