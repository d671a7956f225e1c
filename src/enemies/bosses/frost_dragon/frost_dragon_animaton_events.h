// The frost dragon flies up and out of reach, marks a place beside the player, and comes down on it. While it is in the
// air it moves itself: its legs and its eyes rest.
#pragma once
#include "enemies/bosses/boss_animation_events.h"

namespace game {

class EnemyDetection;
class OneShotHitbox;

class FrostDragonAnimatonEvents final : public BossAnimationEvents {
 public:
  // ---- events of its clips ----
  void OnStartFly();
  void OnSkillEnded();

  void OnCreated() override;
  void OnUpdate() override;

 private:
  enum class Flight { None, Climbing, Hovering, Diving, Falling };  // the last when it has died

  bool FlyTo(Vector3 place, float speed);  // one frame further; true: it is nearly there
  void MarkLandingPoint();
  Vector3 ChooseLandingPoint() const;
  void Land();
  void Fall(Vector3 ground);
  void StandAt(Vector3 place);
  void SetResting(bool rests);
  void GiveUp() override;
  void Leave() override { GiveUp(); }

  int RamDownMeleeAttackIndex = 1;
  float StartFlyheight = 10, StartFlySpeed = 5;
  float DelayRamDown = 2;  // from the mark on the ground until it dives
  float RamDownSpeed = 20, RamDownRotationSpeed = 720;
  float TargetOffsetFromPlayer = 2;  // towards the dragon
  float RammingDownHitboxRadius = 2, RamDownHitboxActiveDuration = 0.1f;
  Ref<OneShotHitbox> RamDownHitbox;
  Effects FlyUpEffect, RamDownEffect;  // in the air, and on its way down
  DESCRIBE_MORE(FrostDragonAnimatonEvents, BossAnimationEvents, RamDownMeleeAttackIndex, StartFlyheight, StartFlySpeed,
                DelayRamDown, RamDownSpeed, RamDownRotationSpeed, TargetOffsetFromPlayer, RammingDownHitboxRadius,
                RamDownHitboxActiveDuration, RamDownHitbox, FlyUpEffect, RamDownEffect)
  CALLABLE_MORE(FrostDragonAnimatonEvents, BossAnimationEvents, OnStartFly, OnSkillEnded)

  Ref<EnemyDetection> detection_;
  Flight flight_ = Flight::None;
  Vector3 takeOff_, landing_;
  float untilDive_ = 0, fallSpeed_ = 0;
  bool isResting_ = false;
};

}  // namespace game
