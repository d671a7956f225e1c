// Keeps only those regions in the world that the player or the camera is near to. However large the maps, few enemies
// live at a time; who was away stays away until its time has come.
#pragma once
#include "enemies/spawning/enemies_monitor.h"

namespace game {

class EnemiesMonitorNew : public EnemiesMonitor {
 protected:
  void TickDeferredSpawns() override;

 private:
  float despawnDeactivationRadiusBuffer = 5;  // how much farther than where it came to life a region is emptied
  DESCRIBE_MORE(EnemiesMonitorNew, EnemiesMonitor, despawnDeactivationRadiusBuffer)
};

}  // namespace game
