// A boss's clips tell by name how far it has come, and the rows of its template say what comes of it. So most bosses are
// templates. One that does what no row can say derives from this, and lists the operations that its clips call besides.
//
//   "BossAnimationEvents": {"moments": [
//     {"event": "OnAttackSkillStart", "tells": "Start", "sound": "enemies/roar"},
//     {"event": "OnAttackSkillHitEvent", "tells": "Hit", "effects": ["#Impact"], "sound": "fight/bang", "shake": 0.35}]}
//
// Claws warn of their reach by themselves, and the ground of what will burst from it. A blow lands as long after the start
// as its attack says, so whatever is on its way until then knows its time.
#pragma once
#include "enemies/attacks/attack_definition.h"
#include "enemies/bosses/boss_moment.h"
#include "enemies/enemy_animation_event_bridge.h"
#include "engine/motion/clip_listener.h"

namespace game {

class EnemyAttackIndicatorObject;
class EnemyHybridCombat;
class PlayerInstance;

class BossAnimationEvents : public EnemyAnimationEventBridge, public ClipListener {
 public:
  // An event without a row does what it does for every enemy.
  bool Hears(std::string_view event) const final;
  void OnClipEvent(std::string_view event) final;
  void OnAttackStartEvent() override;
  void OnAttackEndEvent() override;

  // Its skills may throw whom they hit, away or out of its way. Its combat's "OnAttackHitTargetEvent" calls it; the blow's
  // own push follows, and is replaced.
  void PushPlayerBack(AttackDefinition attack);

  void OnChecked() override;
  void OnCreated() override;
  void OnUpdate() override;
  void OnDisabled() override { GiveUp(), Leave(); }
  void OnDestroyed() override;

 protected:
  // ---- for those with code of their own ----
  EnemyHybridCombat& Combat() const;
  void Tell(FightStep step);
  void Do(BossMove move);
  static void Shake(float magnitude, float seconds = BossMoment::UsualShake);
  float SecondsToBlow() const;                // from now; 0: it is late
  Ref<SceneObject> LockedPlace();             // a mark that stays where it was put
  void AimAt(Vector3 place);                  // until its attack is over: what it shoots goes there
  void WarnAt(Vector3 place, float seconds);  // of the attack that is under way
  void WarnAt(Vector3 place, float diameter, float seconds);
  virtual float ChargeLength() const;  // as far as its attack reaches
  virtual void GiveUp();               // its attack came to nothing
  virtual void Leave() {}              // it has died, or is gone

  std::vector<BossMoment> moments;
  Ref<EnemyAttackIndicatorObject> groundWarning;  // copied wherever something will come down; none: the usual circle
  float jumpHitPositionOffset = 0;                // so far short of that place it lands: its claws reach there
  float chargeSpeed = 12;
  Effects chargeEffects;  // while it lasts
  std::string stopChargingTrigger = "StopDashing";
  float SkillPushbackForce = 0, SkillPushbackDuration = 0.25f;
  bool pushesAside = false;  // else straight away from it
  DESCRIBE_MORE(BossAnimationEvents, EnemyAnimationEventBridge, moments, groundWarning, jumpHitPositionOffset,
                chargeSpeed, chargeEffects, stopChargingTrigger, SkillPushbackForce, SkillPushbackDuration, pushesAside)
  CALLABLE_MORE(BossAnimationEvents, EnemyAnimationEventBridge, PushPlayerBack)

 private:
  const AttackDefinition& CurrentAttack() const;
  void Play(const BossMoment& moment);
  float SecondsOfFlight(Vector3 place) const;  // of what its present attack shoots
  Vector3 TargetPlace();
  void Lock(Vector3 place);
  void StopAiming();
  void Leap();
  void WarnAgain(float runUp);
  Task<> PushStruck();
  float RoomToCharge() const;
  void Charge();
  void StopCharging();
  void HandleDeath(Ref<PlayerInstance>) { GiveUp(), Leave(); }

  struct Warning {
    Ref<EnemyAttackIndicatorObject> area;
    double end = 0;           // then it is back in its pool
    bool diesWithIt = false;  // what it has shot still lands
  };

  double blowTime_ = 0;
  Ref<SceneObject> lockedPlace_;
  std::vector<Warning> warnings_;  // of the attack that is under way
  bool isAimingAtPlace_ = false, isCharging_ = false;
};

}  // namespace game
