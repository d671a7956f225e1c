// The damage zones of one attack of an enemy.
#pragma once
#include "combat/launched/attack_pool.h"

namespace game {

class EnemyAreaDamageZone;

class EnemyAreaDamageZonePool : public AttackPool<EnemyAreaDamageZone> {
 public:
  static constexpr auto Fields() { return FieldsWith("zoneTemplate"); }
};

}  // namespace game
