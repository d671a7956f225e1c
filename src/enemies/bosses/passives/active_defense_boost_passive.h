// Hardens a boss against all kinds of damage for a while. Its own attacks call it.
#pragma once
#include "combat/stats/stat_modifier.h"
#include "engine/base/component.h"

namespace game {

class EnemyBase;

class ActiveDefenseBoostPassive final : public Component {
 public:
  void Activate();                                               // anew when it lasts already; it never adds up
  void Activate(float customBoostAmount, float customDuration);  // and so from now on
  bool IsActive() const { return isActive_; }

  void OnCreated() override;
  void OnDisabled() override { End(); }

 private:
  Task<> Boost();
  void End();
  void Apply(float amount);

  Ref<EnemyBase> enemyBase;  // none: that of its object
  float boostAmount = 0.5f;
  float duration = 5;  // seconds
  StatModifierType modifierType = StatModifierType::Flat;
  DESCRIBE(ActiveDefenseBoostPassive, enemyBase, boostAmount, duration, modifierType)

  Routine boost_;
  bool isActive_ = false;
};

}  // namespace game
