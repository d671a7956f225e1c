// Also brings back the enemies that stand below it in the scene, some seconds after they fell. Nothing in the game uses
// it yet.
#pragma once
#include "enemies/spawning/enemies_monitor.h"

namespace game {

class PlacedEnemyRespawnMonitor : public EnemiesMonitor {
 public:
  void OnStarted() override;
  void HandleEnemyDeath(Ref<EnemyBase> enemy) override;
  void DespawnEnemy(Ref<EnemyBase> enemy) override;

 private:
  Task<> BringBack(Ref<EnemyBase> enemy);

  bool autoRegisterChildren = true, includeInactiveChildren = false;
  float defaultDelayRespawm = 5;
  DESCRIBE_MORE(PlacedEnemyRespawnMonitor, EnemiesMonitor, autoRegisterChildren, includeInactiveChildren,
                defaultDelayRespawm)

  std::vector<Ref<EnemyBase>> placed_;
};

}  // namespace game
