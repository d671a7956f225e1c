// Whoever brings enemies into the world and takes them back: the regions of a map, game modes, and bosses that call for
// help.
#pragma once
#include "core/prelude.h"
#include "engine/base/reference.h"

namespace game {

class EnemyBase;

class IEnemySpawner {
 public:
  virtual ~IEnemySpawner() = default;
  virtual void HandleEnemyDeath(Ref<EnemyBase>) {}               // it has fallen; DespawnEnemy follows
  virtual void DespawnEnemy(Ref<EnemyBase> enemy) = 0;           // puts it away, some time after its death
  virtual void HandleEnemyDisappear(Ref<EnemyBase> enemy) = 0;   // it escaped; DespawnEnemy follows
  virtual void UpdateEnemySavedState(Ref<EnemyBase> enemy) = 0;  // it has healed
};

}  // namespace game
