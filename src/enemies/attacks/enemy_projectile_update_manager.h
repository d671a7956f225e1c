// Lets all projectiles that ask for it (useSharedUpdateManager) fly in one pass a frame.
#pragma once
#include "core/prelude.h"
#include "engine/base/reference.h"

namespace game {

class EnemyProjectile;

class EnemyProjectileUpdateManager {
 public:
  static bool Register(Ref<EnemyProjectile> projectile);  // projectiles do both themselves; twice is once
  static void Unregister(Ref<EnemyProjectile> projectile);
};

}  // namespace game
