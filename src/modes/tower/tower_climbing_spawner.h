// Puts the enemies of a wave of the tower on the field, one after another.
//
//   spawner->StartWave(wave, floor);
//   spawner->Advance(Time::Delta());             // each frame in which the wave goes on
//   if (spawner->AllEnemiesDefeated()) ...
#pragma once
#include "config/records/tower.h"
#include "config/tower_growth.h"
#include "modes/match/match_spawner.h"

namespace game {

class TowerClimbingSpawner final : public MatchSpawner {
 public:
  TowerClimbingSpawner() : MatchSpawner(-3) {}

  void StartWave(const WaveData& wave, int floor);  // the player's counter: his enemies grow with it
  void Advance(float seconds);
  void ApplyWaveTimeoutBuff();  // it took too long: all of the wave grow stronger, also those who are still to come
  void StopAllSpawning() { schedule_.clear(); }

  int TotalEnemiesInWave() const { return total_; }
  int DeadCount() const { return dead_; }  // with those who left
  bool AllEnemiesSpawned() const { return spawned_ >= total_; }
  bool AllEnemiesDefeated() const { return AllEnemiesSpawned() && AliveEnemyCount() == 0; }
  bool AllEnemiesFell() const;  // though they may still be seen to fall

  void HandleEnemyDeath(Ref<EnemyBase>) override { ++dead_; }  // seen at once, though the wave waits until it is gone
  void OnCreated() override;

 protected:
  void OnEnemyGone(EnemyBase& enemy) override;

 private:
  struct PendingSpawn {
    float SpawnTime;  // seconds into the wave
    int EnemyId, SpawnPointId;
  };
  void Bring(const PendingSpawn& next);
  void Enrage(EnemyBase& enemy) const;

  InfinityHelper::PowerMultiplierCache health_, attack_;  // by floor
  Strength strength_;                                     // of the wave
  std::vector<PendingSpawn> schedule_;                    // the last comes first
  float clock_ = 0, lastSpawn_ = 0;
  int total_ = 0, spawned_ = 0, dead_ = 0;
  float rage_ = 1;  // how many times stronger they grow when the time is over
  bool isTimeOver_ = false;
};

}  // namespace game
