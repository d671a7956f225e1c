// Heals an enemy that nobody strikes. It waits after each hit, less long when the enemy has given up a chase.
#pragma once
#include "core/prelude.h"
#include "enemies/mind/enemy_state.h"
#include "engine/base/component.h"

namespace game {

class CharacterStats;
class EnemyBase;

class EnemyRegen final : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override { cooldown_ = pendingHeal_ = 0; }
  void OnUpdate() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void OnTakeDamage();
  void HandleStateChange(EnemyState state);
  void IgnoreCooldown() { cooldown_ = 0; }
  void UpdateHealthRegenStat(float value) { _healthRegen = value; }
  void RegenerateHealth();

  Ref<CharacterStats> _characterStats;
  Ref<EnemyBase> _enemyBase;
  float _healthRegen = 5;  // a second; as its stats say, if it has any
  float _regenAfterHitDelay = 3;
  DESCRIBE(EnemyRegen, _characterStats, _enemyBase, _healthRegen, _regenAfterHitDelay)

  float cooldown_ = 0, pendingHeal_ = 0;  // it heals whole points
  bool wasHitWhileReturning_ = false;
};

}  // namespace game
