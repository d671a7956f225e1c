// Rekaton runs after whom he has chosen, until he is near enough to strike or has run long enough.
#pragma once
#include "enemies/bosses/boss_animation_events.h"

namespace game {

class RekatonAnimationEvents final : public BossAnimationEvents {
 public:
  // ---- events of his clips ----
  void OnNormalAttack2StartEvent();
  void OnStopChasing();
  void OnLockTargetJumpSkill();
  void OnAttackStartEvent() override;

  void OnDestroyed() override;

 private:
  void GiveUp() override;
  bool HasReached() const;
  Task<> Chase();

  float chaseReachOffset = 2;
  float chasePlayerSpeedMultiplier = 1.5f;
  std::string stopChasingTrigger = "StopChasing";           // of the clip that strikes then
  float maxChaseTime = 5;                                   // in steps of every other frame: he runs twice as long
  Ref<EnemyAttackIndicatorObject> LandingSmashAlertEffect;  // of the claws that reach on from where he lands
  DESCRIBE_MORE(RekatonAnimationEvents, BossAnimationEvents, chaseReachOffset, chasePlayerSpeedMultiplier,
                stopChasingTrigger, maxChaseTime, LandingSmashAlertEffect)
  CALLABLE_MORE(RekatonAnimationEvents, BossAnimationEvents, OnNormalAttack2StartEvent, OnStopChasing,
                OnLockTargetJumpSkill)

  Routine chase_;
  bool isChasing_ = false;
};

}  // namespace game
