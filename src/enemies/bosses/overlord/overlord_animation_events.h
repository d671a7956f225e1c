// The Overlord is a suit of armour: head, arms and body. Each piece breaks for itself, and what still stands decides how it
// fights. It dies with the last one. Its pieces hang in the air, so it smashes whoever it wants to without leaving its
// place; once the body is broken, the arms carry the rest of it after the player.
#pragma once
#include <array>

#include "enemies/bosses/boss_animation_events.h"
#include "enemies/mind/enemy_state.h"

namespace game {

class OneShotHitbox;
class OverlordBodyPart;
class OverlordLasers;
class OverlordReach;

class OverlordAnimationEvents final : public BossAnimationEvents {
 public:
  // ---- events of its clips ----
  void OnShowUpDone();  // it does not strike before
  // Which pieces can be struck, until the attack ends.
  void OpenHead() { Open(HeadPart); }
  void OpenArms() { Open(ArmsPart); }
  void OpenBody() { Open(BodyPart); }
  void CloseParts();
  // A fist, or the head, comes down on the player.
  void OnRightArmAttackStart() { ReachOut(RightArm); }
  void OnLeftArmAttackStart() { ReachOut(LeftArm); }
  void OnHeadDropStart() { ReachOut(Head); }
  void OnArmAttackHit();
  void OnHeadDropHit();
  // After the player, smashing.
  void OnChaseAndSmashAttackStart();
  void OnStartSmashDownWhileChasingRight() { StartSmash({ChaseHitboxRight}); }
  void OnStartSmashDownWhileChasingLeft() { StartSmash({ChaseHitboxLeft}); }
  void OnStartSmashDownWhileChasingBothArms() { StartSmash({ChaseHitboxRight, ChaseHitboxLeft}); }
  void OnEndSmashDownWhileChasing();
  void OnChaseAndSmashAttackEnd() { slide_ = Slide::Returning; }
  // Light.
  void OnSwipeLaserAttackHit();     // along its lane, wherever in it the player is
  void OnLaserDisperseAttackHit();  // all the way around
  void OnLaserStop();
  void OnBlackHoleAttackHit();
  void OnReleasePulseBeam();

  void OnAttackStartEvent() override;
  void OnCreated() override;
  void OnUpdate() override;

 private:
  // ---- its pieces ----
  struct Piece {
    Ref<OverlordBodyPart> part;
    float health;  // of the Overlord's own
  };
  std::array<Piece, 3> Pieces() const;
  void Open(const Ref<OverlordBodyPart>& part);
  void OnMainEnemySpawn();
  void HandleStateChanged(EnemyState state);
  void OnPartDeath(Ref<PlayerInstance> killer);
  void ShareHealth(float whole);
  void ShowHealth(float);
  void SetActiveAttacksBasedOnBodyStatus();
  void UpdateBodyPartsVisiblity();

  // ---- its attacks ----
  enum class Slide { None, Chasing, Returning };
  void GiveUp() override;
  void ReachOut(const Ref<OverlordReach>& piece);
  void StartSmash(std::vector<Ref<EnemyHitbox>> hitboxes);
  void Chase();
  void CompleteChase();
  void Return();
  bool SlideTo(Vector3 place, float speed);  // one frame further; true: it is there
  void Sweep();
  void Strike(const Ref<OneShotHitbox>& hitbox, const AttackDefinition& attack, const AttackDefinition& onOthers);

  Ref<OverlordBodyPart> HeadPart, ArmsPart, BodyPart;
  float HeadHealthPercentages = 1, ArmsHealthPercentages = 1, BodyHealthPercentages = 1;
  std::string ShowUpTrigger = "ShowUp";
  Effects ShoulderVFXs;  // on which the arms hang when there is no body
  // By their place among the attacks of their kind.
  int SingleArmAttackRightIndex = 0, SingleArmAttackLeftIndex = 1, SwipeLaserAttackIndex = 2;
  int chaseAndSmashAttackIndex = 3, LasersDisperseAttackIndex = 4, attackPulseIndex = 5, HeadDropAttackIndex = 6;
  int BlackHoleAttackIndex = 0;
  Ref<OverlordReach> RightArm, LeftArm, Head;
  Ref<EnemyHitbox> SingleArmAttackHitbox, ChaseHitboxRight, ChaseHitboxLeft;
  Ref<OneShotHitbox> headDropHitbox, pulseBeamHitbox;
  float chaseDuration = 6, chaseSpeed = 4, chaseStopOffset = 2;
  std::string DoneChasingTrigger = "StopChasing";
  Ref<OverlordLasers> Lasers;
  Ref<SceneObject> LasersTargetPoint;                        // of those that go around
  float LaserBeamsDuration = 5, LaserBeamsRotateSpeed = 70;  // seconds, degrees a second
  float LaserBeamsCheckInterval = 0.5f;                      // seconds until they burn the same one again
  std::string LaserDisperseEndTrigger = "StopLaseringDisperse", BlackHoleEndTrigger = "BlackHoleStop";
  DESCRIBE_MORE(OverlordAnimationEvents, BossAnimationEvents, HeadPart, ArmsPart, BodyPart, HeadHealthPercentages,
                ArmsHealthPercentages, BodyHealthPercentages, ShowUpTrigger, ShoulderVFXs, SingleArmAttackRightIndex,
                SingleArmAttackLeftIndex, SwipeLaserAttackIndex, chaseAndSmashAttackIndex, LasersDisperseAttackIndex,
                attackPulseIndex, HeadDropAttackIndex, BlackHoleAttackIndex, RightArm, LeftArm, Head,
                SingleArmAttackHitbox, ChaseHitboxRight, ChaseHitboxLeft, headDropHitbox, pulseBeamHitbox,
                chaseDuration, chaseSpeed, chaseStopOffset, DoneChasingTrigger, Lasers, LasersTargetPoint,
                LaserBeamsDuration, LaserBeamsRotateSpeed, LaserBeamsCheckInterval, LaserDisperseEndTrigger,
                BlackHoleEndTrigger)
  CALLABLE_MORE(OverlordAnimationEvents, BossAnimationEvents, OnShowUpDone, OpenHead, OpenArms, OpenBody, CloseParts,
                OnRightArmAttackStart, OnLeftArmAttackStart, OnHeadDropStart, OnArmAttackHit, OnHeadDropHit,
                OnChaseAndSmashAttackStart, OnStartSmashDownWhileChasingRight, OnStartSmashDownWhileChasingLeft,
                OnStartSmashDownWhileChasingBothArms, OnEndSmashDownWhileChasing, OnChaseAndSmashAttackEnd,
                OnSwipeLaserAttackHit, OnLaserDisperseAttackHit, OnLaserStop, OnBlackHoleAttackHit, OnReleasePulseBeam)

  bool isAsleep_ = false;
  bool isBusy_ = false;  // with an attack
  Slide slide_ = Slide::None;
  bool isHunting_ = false;  // its attack lasts until it is home again
  bool isSmashing_ = false;
  float chased_ = 0;  // seconds
  float sweepsFor_ = 0, untilNextBurn_ = 0, holeStaysFor_ = 0;
};

}  // namespace game
