// The damage zones of one attack of one weapon.
#pragma once
#include "combat/launched/attack_pool.h"

namespace game {

class PlayerAreaDamageZone;

class PlayerAreaDamageZonePool : public AttackPool<PlayerAreaDamageZone> {
 public:
  static constexpr auto Fields() { return FieldsWith("zoneTemplate"); }
};

}  // namespace game
