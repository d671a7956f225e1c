// Brings the quarry of the essence hunt: wave after wave, or the boss that guards a chest. Whenever one of them
// begins, those who are left of the other vanish.
//
//   spawner->Begin();                               // all are a match for the hero as he is now
//   spawner->StartSpawningForStage(phase, 1.8f);    // these nearly twice as much
//   spawner->SpawnBoss(4, 3, 1.8f);                 // in three seconds
#pragma once
#include "config/records/essence_hunt.h"
#include "core/pooled_effect_helper.h"
#include "engine/base/event.h"
#include "engine/base/task.h"
#include "modes/match/match_clock.h"
#include "modes/match/match_spawner.h"

namespace game {

class EssenceHuntSpawner final : public MatchSpawner {
 public:
  EssenceHuntSpawner() : MatchSpawner(-4) {}

  void Begin();  // another hunt
  void StartSpawningForStage(const EssenceHuntSpawnPhaseConfig& phase, float strength);
  void SpawnBoss(int bossId, float waitTime, float strength);
  void StopAndClear();  // the field is empty at once
  void LetStay();       // nobody comes any more, and who is there has won
  void Pause(bool isPaused);

  bool IsBossFalling() const;  // it is defeated, and still to be seen

  Event<int> OnQuarryTaken;  // its kind: as it falls, or leaves
  Event<> OnBossGone;        // some time after it fell

  void HandleEnemyDeath(Ref<EnemyBase> enemy) override;
  void OnDestroyed() override { running_.Cancel(); }

 protected:
  void OnEnemyGone(EnemyBase& enemy) override;

 private:
  static constexpr int MostAtOnce = 15;
  void SendAway();
  Task<> SpawnRoutine(EssenceHuntSpawnPhaseConfig phase, CancelToken token);
  Task<> SpawnBossRoutine(int bossId, float waitTime, CancelToken token);
  Ref<EnemyBase> SpawnEnemy(int enemyId, int pointId);
  int AnyPoint() const;

  Ref<PooledEffectHelper> vanishEffect;
  DESCRIBE_MORE(EssenceHuntSpawner, MatchSpawner, vanishEffect)
  CancelSource running_;
  MatchClock clock_;  // of whatever runs; held during a pause
  float strength_ = 1;
  Ref<EnemyBase> boss_;
};

}  // namespace game
