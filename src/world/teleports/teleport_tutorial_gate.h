// Marks a portal to which the tutorial can lead a new player.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class TeleportTutorialGate : public Component {
 public:
  static const std::vector<Ref<TeleportTutorialGate>>& ActiveGates();  // in the order in which they were switched on

  Vector3 WorldPosition() const { return Position(); }
  float Radius() const { return gateReachRadius; }
  float RadiusSqr() const { return gateReachRadius * gateReachRadius; }
  float TriggerRadiusSqr() const { return triggerRadius * triggerRadius; }  // from here on the tutorial points at it
  bool IsPlayerInside() const;
  void ToggleTutorialIndicator(bool on);

  void OnCreated() override { ToggleTutorialIndicator(false); }
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  float triggerRadius = 15, gateReachRadius = 3;
  Ref<SceneObject> tutorialIndicator;
  DESCRIBE(TeleportTutorialGate, triggerRadius, gateReachRadius, tutorialIndicator)
};

}  // namespace game
