// Knows the portals of the world and takes the player from one to another. Their maps may be far away and not loaded.
#pragma once
#include <map>

#include "core/mono_singleton.h"
#include "engine/base/task.h"

namespace game {

class TeleportTrigger;

class TeleportManager : public MonoSingleton<TeleportManager> {
 public:
  static constexpr int CreationOrder = -50;        // portals sign up with it
  static constexpr float TeleportCooldown = 1.5f;  // seconds for which portals leave the player alone after a journey

  static bool IsOpen(int biomeID);  // one can travel there; the first biome's always is

  void RegisterTeleportTrigger(int biomeID, Ref<TeleportTrigger> trigger);
  // Brings in the map of that biome, so that its portal is there; false when it has none.
  Task<bool> Prepare(int biomeID);
  bool TeleportTo(int biomeID);    // false when nobody arrived: there is no portal, or the player is dead
  void TeleportFree(int biomeID);  // for developers: makes it the current biome as well
  bool IsInCooldown() const;
  bool HasTravelled() const { return hasTravelled_; }  // in this run; before, portals only wait for their first second

  int CurrentTriggerBiomeID() const { return currentTriggerBiomeID_; }  // whose portal opened the screen; -1: none yet
  void ActiveTeleportUI(int biomeID);
  void ActiveTeleportContainer();  // all of them show themselves

  void OnStarted() override;

 private:
  Ref<TeleportTrigger> FindTrigger(int biomeID) const;

  std::map<int, Ref<TeleportTrigger>> triggersByBiome_;
  double lastTeleportTime_ = -999;
  bool hasTravelled_ = false;
  int currentTriggerBiomeID_ = -1;
};

}  // namespace game
