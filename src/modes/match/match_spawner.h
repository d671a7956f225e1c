// Base of those who bring enemies into the hall of a mode. It knows who is on the field and puts away who falls; whom to
// bring, when and where, is up to the mode's own spawner.
//
//   if (const auto enemy = Spawn(id, PlaceAround(0), {.health = 2})) ...
//
// Its enemies hunt the player from wherever they are, and leave nothing: the mode pays. They go back to a pool from which
// all modes take: who listens to one of them stops before it is put away.
#pragma once
#include <vector>

#include "enemies/spawning/enemy_spawner.h"
#include "engine/base/component.h"
#include "engine/base/math.h"

namespace game {

class SpawnPointManager;
struct HeroMatch;

class MatchSpawner : public Component, public IEnemySpawner {
 public:
  int AliveEnemyCount() const { return static_cast<int>(enemies_.size()); }  // with those who are falling
  void DespawnAllActiveEnemies();                                            // at once, and nobody is told

  // Theirs: each tells it once when it is gone. Who was put away before may still call it.
  void DespawnEnemy(Ref<EnemyBase> enemy) final;
  void HandleEnemyDisappear(Ref<EnemyBase>) override {}
  void UpdateEnemySavedState(Ref<EnemyBase>) override {}

 protected:
  explicit MatchSpawner(int regionId) : regionId_(regionId) {}  // by which reports name the mode

  struct Strength {  // how many times that of its kind
    float health = 1, attack = 1;
  };
  // As a run begins: whoever comes in it is a match for the hero as he is now. Without it, for nobody in particular.
  void MeasureHero(const HeroMatch& match);
  // Empty when nobody comes: without a player to hunt, or a template for that kind.
  Ref<EnemyBase> Spawn(int enemyId, Vector3 place, Strength strength);
  Vector3 PlaceAround(int pointId, float nearest = 1, float farthest = 3) const;
  virtual void OnEnemyGone(EnemyBase&) {}  // it fell or left, and is on the field no more
  void PutAway(Ref<EnemyBase> enemy);      // at once, and nobody is told

  const std::vector<Ref<EnemyBase>>& Enemies() const { return enemies_; }  // in the order in which they came

  Ref<SpawnPointManager> spawnPointManager;  // none: they come where the spawner is
  DESCRIBE(MatchSpawner, spawnPointManager)

 private:
  const int regionId_;
  Strength match_;
  std::vector<Ref<EnemyBase>> enemies_;
};

}  // namespace game
