// Knows in which biome the player is, and opens maps: each has a guard whose fall opens it. A biome and its map have
// the same number.
#pragma once
#include "core/mono_singleton.h"
#include "engine/base/task.h"

namespace game {

class BiomeManager : public MonoSingleton<BiomeManager> {
 public:
  int CurrentBiomeID() const { return currentBiome_; }  // 0 until it is known
  void SetCurrentBiome(int biomeID);

  void UnlockBiomeByEnemyID(int enemyId);  // opens the map that it guards, if any
  void UnlockMap(int mapId);               // with all before it; nothing happens when it is open

  void OnStarted() override { Start(SettleAfterStart()); }
  void OnUpdate() override;

 private:
  Task<> SettleAfterStart();
  void OpenMapsOfFallenGuards();

  int currentBiome_ = 0;
};

}  // namespace game
