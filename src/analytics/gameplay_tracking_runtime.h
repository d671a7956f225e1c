// Tells analytics how battles go and how long is played. Nobody listens yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/reference.h"

namespace game {

class EnemyBase;

struct GameplayTrackingRuntime {
  static void StartGameplay() {}
  static void StopGameplay() {}
  static void Tick(float /*seconds*/) {}
  static void SetApplicationActive(bool /*isForeground*/) {}
  static void TryStartBattleSession(Ref<EnemyBase>) {}
  static void TrackBattleEndForMonsterKilled(Ref<EnemyBase>) {}
  static void TrackKilledByNormal(Ref<EnemyBase>) {}
  static void TrackBattleEndForUserKilled(Ref<EnemyBase>) {}
};

}  // namespace game
