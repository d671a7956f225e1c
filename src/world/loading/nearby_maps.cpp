/*
 * Loads and unloads scenes as the player moves across the maps. OnUpdate remembers his last place
 * on a map, raises the loading priority when ground close to him is missing, and stops his
 * movement while there is none for the strip he is in. FollowPlayer awaits Improve again and
 * again, and each time Improve starts at most one load or unload. Keep makes other places count
 * like the player's own, which Bring uses to have a map loaded before he arrives.
 */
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

COMPONENT(game::NearbyMaps)

namespace game {
namespace {

const std::vector<MapSceneEntry>& Maps() {
  static const std::vector<MapSceneEntry> none;
  const auto loader = MapSceneLoadManager::Instance();
  return loader ? loader->Maps() : none;
}

bool HasGround(const MapSceneEntry& map) { return MapSceneLoadManager::IsLoaded(map.SceneNames.front()); }

const MapSceneEntry* FindMapAt(Vector3 place) {
  const auto loader = MapSceneLoadManager::Instance();
  return loader ? loader->MapAt(place) : nullptr;
}

float DistanceBetween(const MapSceneEntry& map, Vector3 place) {
  // Only z counts. For a map from 100 to 200, z = 70 and z = 230 are both 30 away, and z = 150
  // gives 0.
  return std::max({map.South - place.z, place.z - map.North, 0.0f});
}

Task<> KeepFor(KeptLand land, float seconds) {
  // The coroutine owns the land until the wait is over, which keeps its weak entry in kept_ alive.
  const KeptLand kept = std::move(land);
  co_await Seconds(seconds);
}

}  // namespace

// ---- which maps are near ----

int NearbyMaps::BiomeOfPlayer() const {
  constexpr float Edge = 10;
  const MapSceneEntry* const map = place_ ? FindMapAt(*place_) : nullptr;
  // Near a border there is no biome: on a map from 0 to 100, only z between 10 and 90 counts, and
  // elsewhere the answer is 0.
  const bool isWithin = map && map->South + Edge < place_->z && place_->z < map->North - Edge;
  return isWithin ? map->BiomeID : 0;
}

float NearbyMaps::DistanceTo(const MapSceneEntry& map) {
  float distance = place_ ? DistanceBetween(map, *place_) : 0;  // before he comes, nothing goes
  // Land goes when its last owner lets go of it. The expired entries are removed first, because
  // the loop below uses lock() without a check.
  std::erase_if(kept_, [](const auto& land) { return land.expired(); });
  for (const auto& land : kept_) distance = std::min(distance, DistanceBetween(map, *land.lock()));
  return distance;
}

KeptLand NearbyMaps::Keep(Vector3 place) {
  const auto land = std::make_shared<const Vector3>(place);
  kept_.push_back(land);
  return land;
}

Task<> NearbyMaps::Bring(int biomeID) {
  constexpr float Patience = 20, UntilSomebodyComes = 10;
  const auto map = std::ranges::find(Maps(), biomeID, &MapSceneEntry::BiomeID);
  if (map == Maps().end()) co_return;
  const std::string ground = map->SceneNames.front();
  // The middle of the strip is at distance 0 from the map, so Improve will want its scenes loaded.
  const KeptLand land = Keep({0, 0, (map->South + map->North) / 2});
  const Ref<NearbyMaps> self(this);
  const double end = Time::Now() + Patience;
  // Nothing is loaded here; the loop waits for Improve to do it, for 20 seconds at most. The
  // priority is set in every frame because Improve lowers it whenever it starts a load.
  while (self && !MapSceneLoadManager::IsLoaded(ground) && Time::Now() < end) {
    Scenes::SetPriority(LoadingPriority::High);
    co_await NextFrame();
  }
  Scenes::SetPriority(LoadingPriority::Low);
  // Keeps the land for 10 more seconds, so that the map is not let go before somebody gets there.
  Start(KeepFor(land, UntilSomebodyComes));
}

Vector3 NearbyMaps::VisiblePartOfWayTo(Vector3 place) const {
  constexpr float BorderToGate = 16;
  float south = INFINITY, north = -INFINITY;
  for (const MapSceneEntry& map : Maps())
    if (HasGround(map)) south = std::min(south, map.South), north = std::max(north, map.North);
  // With no ground loaded, south is still above north, and the place is returned as it is.
  if (south > north || (south <= place.z && place.z <= north)) return place;
  // With ground from 0 to 200, a place at z = 500 gives 184 and one at -50 gives 16. The clamp
  // needs a loaded strip at least 32 deep.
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
  if (!loader || loader->IsLoadingMap() || !place_) return {};
  const MapSceneEntry* const here = FindMapAt(*place_);
  // The map under the player comes before its neighbours, and goes through the full loading of a
  // map.
  if (here && here->MapName != loader->CurrentMapName()) return loader->LoadMapAsync(here->MapName);
  for (const MapSceneEntry& map : Maps()) {
    const float distance = DistanceTo(map);
    for (const std::string& scene : map.SceneNames) {
      const bool isLoaded = MapSceneLoadManager::IsLoaded(scene);
      // Between the two distances nothing happens, so small steps to and fro do not load and
      // unload a scene in turn, as long as unloadDistance is the larger.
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
  const bool isOnMaps = player && FindMapAt(player->Position());
  // Off the maps or in a game mode the last place stays, so the land around it is still kept.
  if (isOnMaps) place_ = player->Position();
  bool isInTheAir = false;
  for (const MapSceneEntry& map : Maps()) {
    // Away from the maps each distance equals Close, so the loop skips every map and a held player
    // is released.
    const float distance = isOnMaps ? DistanceBetween(map, *place_) : Close;
    if (distance >= Close || HasGround(map)) continue;
    isInTheAir = isInTheAir || distance <= 0;
    Scenes::SetPriority(isInTheAir ? LoadingPriority::High : LoadingPriority::BelowNormal);
  }
  if (isInTheAir != static_cast<bool>(held_)) SetHeld(isInTheAir);
}

void NearbyMaps::SetHeld(bool held) {
  // Release goes to the player stored in held_, who is the one that was stopped, and empties held_
  // in the same step.
  const auto player = held ? PlayerInstance::Instance() : std::exchange(held_, nullptr);
  if (player && player->MovementController) player->MovementController->SetActiveMovement(!held);
  if (held)
    held_ = player, waiting_.emplace();
  else
    waiting_.reset();
}

}  // namespace game
