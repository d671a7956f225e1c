// Brings the quarry of the essence hunt: wave after wave, or the boss that guards a chest. Whoever begins one of them
// clears the field of the other first.
//
//   spawner->StartSpawningForStage(phase, 1.8f);    // nearly twice as strong as of their kind
//   spawner->SpawnBoss(4, 3, 1.8f);                 // in three seconds
#pragma once
#include "config/records/essence_hunt.h"
#include "engine/base/event.h"
#include "engine/base/task.h"
#include "modes/match/match_spawner.h"

namespace game {

class EssenceHuntSpawner final : public MatchSpawner {
 public:
  EssenceHuntSpawner() : MatchSpawner(-4) {}

  void StartSpawningForStage(const EssenceHuntSpawnPhaseConfig& phase, float strength);
  void SpawnBoss(int bossId, float waitTime, float strength);
  void StopAndClear();

  bool IsBossFalling() const;  // it is defeated, and still to be seen

  Event<int> OnQuarryTaken;  // its kind: as it falls, or leaves
  Event<> OnBossGone;        // some time after it fell

  void HandleEnemyDeath(Ref<EnemyBase> enemy) override;
  void OnDestroyed() override { running_.Cancel(); }

 protected:
  void OnEnemyGone(EnemyBase& enemy) override;

 private:
  static constexpr int MostAtOnce = 15;
  Task<> SpawnRoutine(EssenceHuntSpawnPhaseConfig phase, CancelToken token);
  Task<> SpawnBossRoutine(int bossId, float waitTime, CancelToken token);
  Ref<EnemyBase> SpawnEnemy(int enemyId, int pointId);
  int AnyPoint() const;

  CancelSource running_;
  float strength_ = 1;
  Ref<EnemyBase> boss_;
};

}  // namespace game
