// Every player character in the world. The primary one is the player's own; others are opponents of the arena.
// Nothing in the game calls GetNearestPlayer yet.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/math.h"
#include "engine/base/reference.h"

namespace game {

class PlayerInstance;

class PlayerRegistry {
 public:
  static void Register(Ref<PlayerInstance> player, bool primary);
  static void Unregister(Ref<PlayerInstance> player);  // the first one left becomes the primary one
  static Ref<PlayerInstance> GetPrimary();
  static Ref<PlayerInstance> GetNearestPlayer(Vector3 position);  // of those that are active
  static const std::vector<Ref<PlayerInstance>>& AllPlayers();
};

}  // namespace game
