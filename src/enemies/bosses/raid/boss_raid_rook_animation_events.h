// The Rook smashes, leaps, and storms straight through whoever stands in his line. Rocks rain where he lands; in his second
// phase wherever he strikes, and the ground burns behind him.
#pragma once
#include "enemies/bosses/raid/raid_boss_animation_events.h"

namespace game {

class RookSkillTrail;

class BossRaidRookAnimationEvents final : public RaidBossAnimationEvents {
 public:
  // ---- events of his clips ----
  void DropMeteorites();  // all around him
  void DropMeteoritesInSecondPhase();
  void OnLockTargetFinalJumpSkill();  // in the middle of the arena
  void RaiseRockSpikes();             // three times, each wider than the last
  void OnThrustSkillStartEvent();
  void OnThrustForward();
  void OnThrustSkillStop();

  void OnDestroyed() override;

 private:
  float ChargeLength() const override { return chargeLength_; }
  void Leave() override;
  Task<> RockSpikes();
  void LeaveFlames();

  // ---- meteorites ----
  int meteoriteSkillIndex = 0, numbersOfMeteorites = 5;  // among what he shoots
  float meteoriteSpawnRadius = 7;
  // ---- spikes ----
  int rockSpikesSkillIndex = 0;  // among his areas
  std::vector<float> rockSpikesSkillRadii{3, 5, 7};
  float rockSpawnInterval = 0.5f;
  // ---- flames ----
  int flameTrailSkillIndex = 1;  // among his areas: how long they burn
  Ref<RookSkillTrail> flameTrail;
  int flameTrailCount = 3;  // used in turn
  DESCRIBE_MORE(BossRaidRookAnimationEvents, RaidBossAnimationEvents, meteoriteSkillIndex, numbersOfMeteorites,
                meteoriteSpawnRadius, rockSpikesSkillIndex, rockSpikesSkillRadii, rockSpawnInterval,
                flameTrailSkillIndex, flameTrail, flameTrailCount)
  CALLABLE_MORE(BossRaidRookAnimationEvents, RaidBossAnimationEvents, DropMeteorites, DropMeteoritesInSecondPhase,
                OnLockTargetFinalJumpSkill, RaiseRockSpikes, OnThrustSkillStartEvent, OnThrustForward,
                OnThrustSkillStop)

  float chargeLength_ = 0;
  std::vector<Ref<RookSkillTrail>> trails_;
  size_t nextTrail_ = 0;
};

}  // namespace game
