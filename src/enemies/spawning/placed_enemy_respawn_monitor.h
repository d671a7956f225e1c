// Also brings back the enemies that stand below it in the scene, some seconds after they fell. Nothing in the game uses
// it yet.
#pragma once
#include "enemies/spawning/enemies_monitor.h"

namespace game {

class PlacedEnemyRespawnMonitor : public EnemiesMonitor {
 public:
  static constexpr int Endlessly = -1;
  // Also looks after this one: it comes back to where it was put, so many seconds after each death, so many times.
  void RegisterEnemy(const Ref<EnemyBase>& enemy, float respawnDelay, int maxRespawns = Endlessly);
  bool UnregisterEnemy(const Ref<EnemyBase>& enemy);  // false when it wasn't

  void OnStarted() override;
  void HandleEnemyDeath(Ref<EnemyBase> enemy) override;
  void DespawnEnemy(Ref<EnemyBase> enemy) override;

 private:
  struct Placed {
    Ref<EnemyBase> enemy;
    float respawnDelay;
    int respawnsLeft;
  };
  Task<> BringBack(Ref<EnemyBase> enemy, float delay);

  bool autoRegisterChildren = true, includeInactiveChildren = false;
  float defaultDelayRespawm = 5;
  DESCRIBE_MORE(PlacedEnemyRespawnMonitor, EnemiesMonitor, autoRegisterChildren, includeInactiveChildren,
                defaultDelayRespawm)

  std::vector<Placed> placed_;
};

}  // namespace game
