// The Knight storms at whom he fights, throws one spear after another at every place where that one was, and comes down from
// the sky with a rain of them. He never stays where he has struck.
#pragma once
#include "enemies/bosses/raid/raid_boss_animation_events.h"

namespace game {

class BossRaidKnightAnimationEvents final : public RaidBossAnimationEvents {
 public:
  void OnAttackStartEvent() override;
  // ---- a series of spears: one for each of these, until he has thrown them all ----
  void OnSpearAttackStart();
  void OnSpearAttackHit();
  // ---- the rain of spears, and he with it ----
  void OnSkillStart();
  void OnSlamDown();
  // ---- a leap to anywhere near ----
  void OnPrepareToJump();
  void OnJump();

 private:
  void GiveUp() override;
  void StopThrowing();
  float ChargeLength() const override { return chargeLength_; }

  int spearThrowPhase1 = 7, spearThrowPhase2 = 10;
  std::string stopThrowingTrigger = "StopThrowing";
  int holySpearAttackIndex_Aoe_Phase01 = 0, holySpearAttackIndex_Aoe_Phase02 = 1;  // among its areas
  float jumpDistance = 4, jumpDuration = 0.4f;
  DESCRIBE_MORE(BossRaidKnightAnimationEvents, RaidBossAnimationEvents, spearThrowPhase1, spearThrowPhase2,
                stopThrowingTrigger, holySpearAttackIndex_Aoe_Phase01, holySpearAttackIndex_Aoe_Phase02, jumpDistance,
                jumpDuration)
  CALLABLE_MORE(BossRaidKnightAnimationEvents, RaidBossAnimationEvents, OnSpearAttackStart, OnSpearAttackHit,
                OnSkillStart, OnSlamDown, OnPrepareToJump, OnJump)

  float chargeLength_ = 0;
  bool isThrowing_ = false;
  int throws_ = 0;
  int rain_ = 0;  // that is under way, whatever phase begins meanwhile
};

}  // namespace game
