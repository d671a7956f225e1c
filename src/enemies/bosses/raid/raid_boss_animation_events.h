// Bosses whose fight has phases, each with attacks of its own. Rows of the template say which; all others are always there.
//
//   "phases": [{"phase": 2, "melee": [3], "areas": [0], "effects": ["#Embers"]}]
#pragma once
#include <vector>

#include "enemies/bosses/boss_animation_events.h"

namespace game {

class EnemyPhasesTracker;

struct BossPhase {
  int phase = 1;
  std::vector<int> melee, projectiles, areas;  // attacks, by their place among their kind
  Effects effects;                             // as long as it lasts
  DESCRIBE(BossPhase, phase, melee, projectiles, areas, effects)
};

class RaidBossAnimationEvents : public BossAnimationEvents {
 public:
  virtual void OnPhaseChange(int phase);
  // For its greatest attacks it takes the middle of the raid's arena, if it can get there.
  void GoToCentre();

  void OnCreated() override;
  void OnEnabled() override { OnPhaseChange(1); }

 protected:
  bool OnSecondPhase() const { return phase_ >= 2; }
  Vector3 Centre() const;
  Vector3 PlaceWithin(float radius) const;  // anywhere around it that it can get to straight ahead

  std::vector<BossPhase> phases;
  DESCRIBE_MORE(RaidBossAnimationEvents, BossAnimationEvents, phases)
  CALLABLE_MORE(RaidBossAnimationEvents, BossAnimationEvents, GoToCentre)

 private:
  int phase_ = 1;
};

}  // namespace game
