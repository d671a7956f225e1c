// Lets all enemies look and think, in one pass a frame. Each knows itself when it is due again: most frames cost an
// enemy one comparison.
#pragma once
#include "core/prelude.h"
#include "engine/base/reference.h"

namespace game {

class EnemyAI;

class EnemyUpdateScheduler {
 public:
  static void Register(Ref<EnemyAI> mind);  // minds do both themselves; twice is once
  static void Unregister(Ref<EnemyAI> mind);
};

}  // namespace game
