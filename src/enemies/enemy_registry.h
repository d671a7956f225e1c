// Every enemy in the world. Searches in space find colliders; this finds enemies, however far.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/math.h"
#include "engine/base/reference.h"

namespace game {

class EnemyBase;

class EnemyRegistry {
 public:
  static void Register(Ref<EnemyBase> enemy);  // enemies do both themselves
  static void Unregister(Ref<EnemyBase> enemy);

  static const std::vector<Ref<EnemyBase>>& AllEnemies();   // also those that die or are on their way
  static Ref<EnemyBase> GetNearestEnemy(Vector3 position);  // of those that can be hit
  static bool IsBossHunting();                              // the player has no time for anything else
};

}  // namespace game
