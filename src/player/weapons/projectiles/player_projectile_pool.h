// The projectiles of one attack of one weapon.
#pragma once
#include "combat/launched/attack_pool.h"

namespace game {

class PlayerProjectile;

class PlayerProjectilePool : public AttackPool<PlayerProjectile> {
 public:
  static constexpr auto Fields() { return FieldsWith("projectileTemplate"); }
};

}  // namespace game
