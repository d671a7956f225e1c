// How hard a pet hits. Its character gets the credit: what it kills counts, and pays, like any other.
#pragma once
#include "player/weapons/player_blow.h"

namespace game {

inline PlayerBlow BiteOfPet(Ref<PlayerInstance> player, float damage, DamageType type, Vector3 from) {
  constexpr float KnockBack = 1;
  return {player, {.BaseDamage = damage, .DamageType = type}, from, KnockBack};
}

}  // namespace game
