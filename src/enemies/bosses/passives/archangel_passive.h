// A boss that strikes the harder the more health the player has lost, and the softer the more it has lost itself.
#pragma once
#include "core/prelude.h"
#include "enemies/mind/enemy_state.h"
#include "engine/base/component.h"

namespace game {

class EnemyBase;
class PlayerHealth;

class ArchangelPassive final : public Component {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnUpdate() override;
  void OnDestroyed() override;

 private:
  void HandleHealthChanged(float) { Recalculate(); }
  void HandleStateChanged(EnemyState state);
  void Recalculate();
  void Apply(float change);

  Ref<EnemyBase> enemyBase;  // none: that of its object
  float damageBonusPerPlayerHPLostPercent = 0.005f, damagePenaltyPerEnemyHPLostPercent = 0.005f;
  DESCRIBE(ArchangelPassive, enemyBase, damageBonusPerPlayerHPLostPercent, damagePenaltyPerEnemyHPLostPercent)

  Ref<PlayerHealth> playerHealth_;  // of whom it fights
};

}  // namespace game
