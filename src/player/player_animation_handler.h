// Lets the character's figure do what the character does: walk, be hit, die, and fall asleep when nothing happens. A
// sleeping character is inactive: enemies leave it alone.
#pragma once
#include <vector>

#include "config/records/equipment_kinds.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Animator;
class AnimatorController;
}  // namespace engine

namespace game {

class PlayerInstance;

struct WeaponAnimatorControllerBinding {
  game::WeaponType WeaponType = game::WeaponType::None;
  Ref<AnimatorController> Controller;
  DESCRIBE(WeaponAnimatorControllerBinding, WeaponType, Controller)
};

class PlayerAnimationHandler : public Component {
 public:
  void RefreshAnimatorController();  // to that of the main weapon
  void TriggerHitReaction();
  void EnableSleep(bool enable);  // false also wakes it
  void WakeUp();
  bool IsCurrentlyMoving() const;

  void OnStarted() override;
  void OnUpdate() override;
  void OnAfterAnimation() override;
  void OnDestroyed() override;

  bool AnimatorReady = true;  // false while another controller settles
  Ref<Animator> PlayerAnimator;
  Ref<PlayerInstance> ThisPlayer;

 private:
  float MoveAmount() const;
  bool IsRunning() const;
  void ShowSteps();
  void ShowAttackSpeed();
  void WatchSleep();
  void FallAsleep();
  void ResetIdleTimer();
  void AnnounceSleep(bool isSleeping);

  Ref<AnimatorController> ControllerOfWeapon() const;
  Task<> SettleController();
  void Rebind();

  void Die(Ref<PlayerInstance> player);
  void Revive(Ref<PlayerInstance> player);
  void HandleAutoFarm(bool isOn);

  Ref<SceneObject> figure;        // what is lifted softly over steps that the character takes at once
  float transitionSpeed = 0.15f;  // seconds
  Ref<AnimatorController> defaultAnimatorController;
  std::vector<WeaponAnimatorControllerBinding> weaponAnimatorControllers;
  bool allowToSleep = true;
  float idleDurationToSleep = 3;  // seconds
  DESCRIBE(PlayerAnimationHandler, PlayerAnimator, ThisPlayer, figure, transitionSpeed, defaultAnimatorController,
           weaponAnimatorControllers, allowToSleep, idleDurationToSleep)

  Ref<AnimatorController> appliedController_;
  Vector3 lastPlace_;
  float stepLeft_ = 0;  // how far the figure still is from its height
  float idleTimer_ = 0;
  bool sleepAnimationOn_ = false, isSleeping_ = false;
};

}  // namespace game
