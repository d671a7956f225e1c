// Puts the enemies of a wave of the tower on the field, one after another.
#pragma once
#include "engine/base/component.h"

namespace game {

class TowerClimbingSpawner : public Component {
 public:
  int TotalEnemiesInWave() const { return 0; }
  int DeadCount() const { return 0; }
  int AliveEnemyCount() const { return 0; }
  bool AllEnemiesSpawned() const { return false; }
};

}  // namespace game
