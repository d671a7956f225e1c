// Of those who never fight back.
#pragma once
#include "enemies/attacks/enemy_combat.h"

namespace game {

class EnemyPassiveCombat final : public EnemyCombat {
 public:
  void SetCombatData(const EnemyData&) override {}
  int GetAttackCount() const override { return 0; }
  const AttackDefinition* FindAttack(int) const override { return nullptr; }

 private:
  float GetFallbackAttackRange() const override { return 0; }
};

}  // namespace game
