/*
 * Keeps one portal per biome, as they sign up when enabled, and sends the player to them. A
 * journey across maps needs Prepare first, which awaits the map, and then TeleportTo, which finds
 * the portal by its biome. The time of the last journey is shared with the portals, which ask for
 * the cooldown before they charge.
 */
#include "world/teleports/teleport_manager.h"

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "playerdata/data_manager_teleports.h"
#include "ui/layer_manager.h"
#include "world/biomes/biome_manager.h"
#include "world/loading/nearby_maps.h"
#include "world/teleports/teleport_trigger.h"

COMPONENT(game::TeleportManager)

namespace game {

void TeleportManager::OnStarted() {
  constexpr double UntilThePlayerHasArrived = 4.5;
  // Set in the future, so the cooldown lasts longer than usual: started at 10, the time is 14.5
  // and portals stay quiet until 16.
  lastTeleportTime_ = Time::Now() + UntilThePlayerHasArrived;
}

bool TeleportManager::IsOpen(int biomeID) { return biomeID == 1 || DataManager::IsTeleportBiomeActivated(biomeID); }

void TeleportManager::RegisterTeleportTrigger(int biomeID, Ref<TeleportTrigger> trigger) {
  Ref<TeleportTrigger>& known = triggersByBiome_[biomeID];
  // The first portal to sign up for a biome is kept; a later one doesn't replace it while it is
  // there.
  if (!known) known = trigger;
}

Ref<TeleportTrigger> TeleportManager::FindTrigger(int biomeID) const {
  const auto found = triggersByBiome_.find(biomeID);
  return found == triggersByBiome_.end() ? nullptr : found->second;
}

Task<bool> TeleportManager::Prepare(int biomeID) {
  const Ref<TeleportManager> self(this);
  if (const auto maps = NearbyMaps::Instance()) {
    Task<> arrival = maps->Bring(biomeID);
    co_await arrival;
  }
  // The manager may have gone while the map was awaited, hence the look at `self` before its
  // portals are searched.
  const bool hasPortal = self && FindTrigger(biomeID);
  co_return hasPortal;
}

bool TeleportManager::TeleportTo(int biomeID) {
  const auto trigger = FindTrigger(biomeID);
  if (!trigger) return false;
  // The cooldown begins before the player is moved, so it already holds when he touches the portal
  // at the other end. If nobody arrived, the former time is put back.
  const double before = std::exchange(lastTeleportTime_, Time::Now());
  if (!trigger->TeleportTo()) return lastTeleportTime_ = before, false;
  hasTravelled_ = true;
  DataManager::ConsumeTeleport();
  return true;
}

void TeleportManager::TeleportFree(int biomeID) {
  const auto trigger = FindTrigger(biomeID);
  if (!trigger) return;
  lastTeleportTime_ = Time::Now();
  hasTravelled_ = true;
  trigger->TeleportTo();
  DataManager::RecordTeleportSuccess();
  if (const auto biomes = BiomeManager::Instance()) biomes->SetCurrentBiome(biomeID);
}

bool TeleportManager::IsInCooldown() const { return Time::Now() - lastTeleportTime_ < TeleportCooldown; }

void TeleportManager::ActiveTeleportUI(int biomeID) {
  // Stored before the screen opens, because the screen reads it to place the player's marker.
  currentTriggerBiomeID_ = biomeID;
  if (const auto layers = LayerManager::Instance()) layers->ShowTeleportLayer();
}

void TeleportManager::ActiveTeleportContainer() {
  for (const auto& [biome, trigger] : triggersByBiome_)
    if (trigger) trigger->ActiveContainer();
}

}  // namespace game
