// The queen calls her children, and they live no longer than the fight does.
// Nothing in the game calls Creeps yet.
#pragma once
#include "enemies/bosses/boss_animation_events.h"
#include "enemies/spawning/enemy_spawner.h"

namespace game {

class DistanceCullableObject;

class QueenSpiderAnimationEvent final : public BossAnimationEvents, public IEnemySpawner {
 public:
  void OnSummonerWebSkillHit();  // event of her clips
  void SummonCreeps();           // all of a batch, or none when there are enough
  void DestroyAllCreeps();
  const std::vector<Ref<EnemyBase>>& Creeps() const { return creeps_; }

  // ---- told by them ----
  void DespawnEnemy(Ref<EnemyBase> enemy) override;
  void HandleEnemyDisappear(Ref<EnemyBase> enemy) override { DespawnEnemy(enemy); }
  void UpdateEnemySavedState(Ref<EnemyBase>) override {}

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void Leave() override { DestroyAllCreeps(); }
  void HandleSimulationStateChanged(bool isSimulated);
  void HandlePlayerDeath(Ref<PlayerInstance>) { DestroyAllCreeps(); }
  bool CanSummon() const;
  void SummonAt(const SceneObject& place);

  std::vector<Ref<EnemyBase>> creepsToSummon;  // any of these kinds
  int creepNumbers = 0;
  float creepHP = 0, creepDamage = 0;          // parts of her own health and attack
  std::vector<Ref<SceneObject>> SummonPoints;  // in turn; none: where she stands
  int maxSummonedCreeps = 10;
  DESCRIBE_MORE(QueenSpiderAnimationEvent, BossAnimationEvents, creepsToSummon, creepNumbers, creepHP, creepDamage,
                SummonPoints, maxSummonedCreeps)
  CALLABLE_MORE(QueenSpiderAnimationEvent, BossAnimationEvents, OnSummonerWebSkillHit)

  std::vector<Ref<EnemyBase>> creeps_;
  Ref<DistanceCullableObject> cullable_;
};

}  // namespace game
