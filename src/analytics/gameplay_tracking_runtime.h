// Tells analytics how play in the open world goes: fights with bosses, deaths, and each half minute of play, with what
// the hero is good at and wears. Nothing of it is told from game modes.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/reference.h"

namespace game {

class EnemyBase;
struct ArenaOpponentData;
struct CachedFloatParameter;

struct GameplayTrackingRuntime {
  static void StartGameplay();
  static void StopGameplay();
  static void Tick(float seconds);  // of the device's time, each frame
  static void SetApplicationActive(bool isForeground);

  // A fight begins with the first blow, before its damage, at a boss who is still whole.
  static void TryStartBattleSession(Ref<EnemyBase> enemy);
  static void TrackBattleEndForMonsterKilled(Ref<EnemyBase> enemy);
  // The hero was killed. Call both, in this order: only one has something to tell.
  static void TrackKilledByNormal(Ref<EnemyBase> source);
  static void TrackBattleEndForUserKilled(Ref<EnemyBase> enemy);

  // For reports of the arena: the hero's stats, and those of the other one.
  static std::vector<CachedFloatParameter> GetCachedStatParameters();
  static std::vector<CachedFloatParameter> CreateCompetitorCachedStatParameters(const ArenaOpponentData& opponent);
};

}  // namespace game
