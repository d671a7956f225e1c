// Counts the stages of a fight, by the time since the enemy came or by the health that it has left.
//
//   "EnemyPhasesTracker": {"healthBasedPhases": [{"phase": 2, "valueThreshold": 600}],
//                          "OnPhaseChange": [{"target": "#Figure", "call": "..."}]}
//
// Nothing in the game calls IsPhaseActive yet.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/wired_event.h"

namespace game {

class EnemyBase;

struct EnemyPhase {
  int phase = 1;
  float valueThreshold = 0;  // seconds from which on, or points of health down to which, it is this phase. The latter
                             // are of its kind: where an enemy has more, they grow with it
  bool isActive = false;     // it was reached in this life
  DESCRIBE(EnemyPhase, phase, valueThreshold, isActive)
};

class EnemyPhasesTracker final : public Component {
 public:
  bool IsPhaseActive(int phase) const { return phase == CurrentPhase; }
  void ToNextPhase();  // before its time
  void ResetPhase();   // by itself with each life
  void UpdatePhase();

  int CurrentPhase = 1;
  WiredEvent<int> OnPhaseChange;

  void OnCreated() override;
  void OnUpdate() override;

 private:
  std::vector<EnemyPhase>& Phases() { return timeBased ? timeBasedPhases : healthBasedPhases; }
  bool IsReached(const EnemyPhase& phase) const;
  float Growth() const;
  void Begin(int phase);

  Ref<EnemyBase> thisEnemy;
  bool timeBased = false;
  std::vector<EnemyPhase> timeBasedPhases, healthBasedPhases;
  DESCRIBE(EnemyPhasesTracker, thisEnemy, timeBased, timeBasedPhases, healthBasedPhases, OnPhaseChange)
  CALLABLE(EnemyPhasesTracker, ToNextPhase)

  double phaseStartTime_ = 0;
};

}  // namespace game
