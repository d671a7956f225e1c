// Brings the enemies of the survival mode: every few seconds some of one kind, from anywhere around the hero, and as strong
// as the run is old. Whoever lives on the maps that the player has reached may come.
#pragma once
#include "engine/base/task.h"
#include "modes/match/match_spawner.h"

namespace game {

class SurvivalSpawner final : public MatchSpawner {
 public:
  SurvivalSpawner() : MatchSpawner(-2) {}

  void StartContinuousSpawning();
  void StopAllSpawning() { running_.Cancel(); }

  void OnDestroyed() override { StopAllSpawning(); }

 private:
  Task<> KeepSpawning(CancelToken run);
  void SpawnEnemy(int enemyId);

  float minSpawnRadius = 10, maxSpawnRadius = 25;  // from the hero
  DESCRIBE(SurvivalSpawner, minSpawnRadius, maxSpawnRadius)
  CancelSource running_;
};

}  // namespace game
