#include "world/loading/nearby_maps.h"

#include <algorithm>
#include <cmath>

#include "core/game_mode.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "engine/content/scenes.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "world/ground.h"
#include "world/loading/map_scene_load_manager.h"
#include "world/loading/ui_loading_manager.h"

COMPONENT(game::NearbyMaps)

namespace game {
namespace {

const std::vector<MapSceneEntry>& Maps() {
  static const std::vector<MapSceneEntry> none;
  const auto loader = MapSceneLoadManager::Instance();
  return loader ? loader->Maps() : none;
}

bool HasGround(const MapSceneEntry& map) { return MapSceneLoadManager::IsLoaded(map.SceneNames.front()); }

float DistanceBetween(const MapSceneEntry& map, Vector3 place) {
  return std::max({map.South - place.z, place.z - map.North, 0.0f});
}

}  // namespace

// ---- which maps are near ----

float NearbyMaps::DistanceTo(const MapSceneEntry& map) const {
  const auto player = PlayerInstance::Instance();
  const float toPlayer = player ? DistanceBetween(map, player->Position()) : 0;  // before he comes, nothing goes
  return Time::Now() < expectedUntil_ ? std::min(toPlayer, DistanceBetween(map, expected_)) : toPlayer;
}

const MapSceneEntry* NearbyMaps::FindMapBelow(Vector3 place) const {
  const auto isBelow = [place](const MapSceneEntry& map) { return map.South <= place.z && place.z < map.North; };
  const auto found = std::ranges::find_if(Maps(), isBelow);
  return found == Maps().end() ? nullptr : &*found;
}

void NearbyMaps::Expect(Vector3 place) {
  constexpr double Patience = 30;
  expected_ = place;
  expectedUntil_ = Time::Now() + Patience;
}

Task<> NearbyMaps::Bring(int biomeID) {
  constexpr double Patience = 20;
  const auto map = std::ranges::find(Maps(), biomeID, &MapSceneEntry::BiomeID);
  if (map == Maps().end()) co_return;
  const Vector3 middle{0, 0, (map->South + map->North) / 2};
  const std::string ground = map->SceneNames.front();
  const Ref<NearbyMaps> self(this);
  const double end = Time::Now() + Patience;
  Expect(middle);
  while (self && !MapSceneLoadManager::IsLoaded(ground) && Time::Now() < end) {
    Scenes::SetPriority(LoadingPriority::High);
    co_await NextFrame();
  }
  Scenes::SetPriority(LoadingPriority::Low);
}

Vector3 NearbyMaps::VisiblePartOfWayTo(Vector3 place) const {
  constexpr float BorderToGate = 16;
  float south = INFINITY, north = -INFINITY;
  for (const MapSceneEntry& map : Maps())
    if (HasGround(map)) south = std::min(south, map.South), north = std::max(north, map.North);
  if (south > north || (south <= place.z && place.z <= north)) return place;
  Vector3 gate{0, 0, std::clamp(place.z, south + BorderToGate, north - BorderToGate)};
  if (const auto ground = Ground::Below(gate)) gate.y = ground->HeightAt(gate);
  return gate;
}

// ---- bringing and letting go ----

Task<> NearbyMaps::FollowPlayer() {
  constexpr float Interval = 0.2f, PauseAfterFailure = 5;
  for (float pause = Interval;;) {
    co_await Seconds(pause);
    pause = Interval;
    try {
      Task<> step = Improve();
      co_await step;
    } catch (const std::exception& error) {
      Log::Error("[NearbyMaps] the next map did not come and will be tried again: {0}", error.what());
      pause = PauseAfterFailure;
    }
  }
}

Task<> NearbyMaps::Improve() {
  const auto loader = MapSceneLoadManager::Instance();
  const auto player = PlayerInstance::Instance();
  if (!loader || loader->IsLoadingMap() || !player || GameMode::IsInGameMode()) return {};
  const MapSceneEntry* const here = FindMapBelow(player->Position());
  if (here && here->MapName != loader->CurrentMapName()) return loader->LoadMapAsync(here->MapName);
  for (const MapSceneEntry& map : Maps()) {
    const float distance = DistanceTo(map);
    for (const std::string& scene : map.SceneNames) {
      const bool isLoaded = MapSceneLoadManager::IsLoaded(scene);
      if (distance < loadDistance && !isLoaded) {
        Scenes::SetPriority(LoadingPriority::Low);
        return loader->BringNearbyScene(map.MapName, scene);
      }
      if (distance > unloadDistance && isLoaded) return loader->LetSceneGo(scene);
    }
  }
  return {};
}

// ---- haste ----

// On a slow phone a runner may reach the border before the land behind it is there.
void NearbyMaps::OnUpdate() {
  constexpr float Close = 30;
  const auto player = GameMode::IsInGameMode() ? nullptr : PlayerInstance::Instance();
  bool isInTheAir = false;
  for (const MapSceneEntry& map : Maps()) {
    const float distance = player ? DistanceBetween(map, player->Position()) : Close;
    if (distance >= Close || HasGround(map)) continue;
    isInTheAir = isInTheAir || distance <= 0;
    Scenes::SetPriority(isInTheAir ? LoadingPriority::High : LoadingPriority::BelowNormal);
  }
  if (isInTheAir != static_cast<bool>(held_)) Hold(isInTheAir);
}

void NearbyMaps::Hold(bool held) {
  const auto player = held ? PlayerInstance::Instance() : std::exchange(held_, nullptr);
  if (player && player->MovementController) player->MovementController->SetActiveMovement(!held);
  if (held) held_ = player;
  if (const auto panel = UILoadingManager::Instance()) panel->SetShow(held);
}

}  // namespace game
