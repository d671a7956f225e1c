// Tells analytics how battles go. Nobody listens yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/reference.h"

namespace game {

class EnemyBase;

struct GameplayTrackingRuntime {
  static void TryStartBattleSession(Ref<EnemyBase>) {}
  static void TrackKilledByNormal(Ref<EnemyBase>) {}
  static void TrackBattleEndForUserKilled(Ref<EnemyBase>) {}
};

}  // namespace game
