// A bonfire: who stands near it heals faster.
#pragma once
#include <vector>

#include "config/records/stat_bonus.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class BonfireRegenZone : public Component {
 public:
  static const std::vector<Ref<BonfireRegenZone>>& ActiveZones();  // in the order in which they were switched on

  float RegenBonus() const { return regenBonus; }  // to the HealthRegen stat
  StatModifierType ModifierType() const { return modifierType; }
  Vector3 WorldPosition() const { return Position(); }
  float Radius() const { return radius; }
  float RadiusSqr() const { return radius * radius; }

  void ToggleTutorialIndicator(bool isActive);

  void OnCreated() override { ToggleTutorialIndicator(false); }
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  float regenBonus = 5;
  StatModifierType modifierType = StatModifierType::Flat;
  float radius = 4;
  Ref<SceneObject> tutorialIndicator;
  DESCRIBE(BonfireRegenZone, regenBonus, modifierType, radius, tutorialIndicator)
};

}  // namespace game
