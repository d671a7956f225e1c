// Finds the bonfire that helps the character most, and lets it heal faster there.
#pragma once
#include <memory>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class BonfireRegenZone;
class CharacterStats;
struct StatModifier;

class BonfireRegenDetector : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnUpdate() override;
  void OnDisabled() override { Leave(); }

 private:
  void Refresh();
  Ref<BonfireRegenZone> FindBestZone() const;
  void Enter(Ref<BonfireRegenZone> zone);
  void Leave();
  void CompleteTutorial();

  float checkInterval = 0.15f;  // seconds
  Ref<CharacterStats> stats;
  DESCRIBE(BonfireRegenDetector, checkInterval, stats)

  Ref<BonfireRegenZone> activeZone_;
  std::shared_ptr<StatModifier> activeModifier_;
  double nextCheckTime_ = 0;
  bool tutorialHandled_ = false;
};

}  // namespace game
