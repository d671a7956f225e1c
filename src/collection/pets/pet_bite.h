// How hard a pet hits. Its character gets the credit: what it kills counts, and pays, like any other. Numbers and sparks
// are for its character's own blows.
#pragma once
#include "enemies/enemy_base.h"
#include "player/player_instance.h"

namespace game {

inline void Bite(EnemyBase& enemy, const Ref<PlayerInstance>& player, float damage, DamageType type, Vector3 from) {
  constexpr float KnockBack = 1;
  if (enemy.ReceiveAttack({.BaseDamage = damage, .DamageType = type}, player).FinalDamage > 0)
    enemy.ApplyKnockBack(from, KnockBack);
}

}  // namespace game
