// Brings the season's boss into the hall of the raid, keeps its blows as strong as the match wants them, and tells what
// it suffers.
#pragma once
#include "combat/hits/damageable.h"
#include "engine/base/event.h"
#include "modes/match/match_spawner.h"

namespace game {

class BossRaidSpawner final : public MatchSpawner {
 public:
  BossRaidSpawner() : MatchSpawner(-5) {}

  void SpawnBoss(int bossId);   // nobody comes when there is none with that number
  void StopAndClear();          // it is gone at once, and nobody is told
  void LetStay() { Forget(); }  // it has won, and what is done to it counts no more
  void PauseBoss(bool isPaused);
  void ScaleAttack(float multiplier);  // never below its own; also for a boss that is still to come

  const Ref<EnemyBase>& SpawnedBoss() const { return boss_; }
  bool IsBossFalling() const;  // it lost its last health, and is still seen

  Event<float, DamageType> OnBossHurt;
  Event<> OnBossGone;  // it fell, or left by itself

 protected:
  void OnEnemyGone(EnemyBase& enemy) override;

 private:
  void HandleBossTakeDamage(float damage, DamageType type);
  void Rage();
  void Forget();

  Ref<EnemyBase> boss_;
  float attack_ = 1;
};

}  // namespace game
