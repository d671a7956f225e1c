// Brings enemies of one kind around its place, and new ones for those that fell, wherever there is no map with regions:
//   ./play --content tests/content --scene Hunt
#pragma once
#include "enemies/spawning/enemy_spawner.h"
#include "engine/base/component.h"

namespace game {

class EnemyCamp final : public Component, public IEnemySpawner {
 public:
  void OnStarted() override;
  void DespawnEnemy(Ref<EnemyBase> enemy) override;
  void HandleEnemyDisappear(Ref<EnemyBase>) override {}
  void UpdateEnemySavedState(Ref<EnemyBase>) override {}

 private:
  void BringOne();

  Ref<SceneObject> enemy;
  int enemyId = 1;  // whose numbers it has
  int count = 3;
  float radius = 3, respawnSeconds = 5;
  DESCRIBE(EnemyCamp, enemy, enemyId, count, radius, respawnSeconds)
};

}  // namespace game
