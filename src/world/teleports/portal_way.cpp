/*
 * Suggests the nearest portal of the map one stands on, provided that some other open map has its
 * first portal close enough to the goal. Both ends must lie on known maps, and the answer is empty
 * when walking is as good.
 */
#include "world/teleports/portal_way.h"

#include <algorithm>

#include "playerdata/data_manager_progress.h"
#include "world/loading/map_scene_load_manager.h"
#include "world/teleports/teleport_manager.h"

namespace game {

// A beginner's portals don't react.
std::optional<Vector3> PortalWay::Find(Vector3 here, Vector3 goal) {
  constexpr float Journey = 50;  // so far one would have walked meanwhile
  const auto loader = MapSceneLoadManager::Instance();
  const MapSceneEntry* const own = loader ? loader->MapAt(here) : nullptr;
  if (!own || own->Portals.empty() || !loader->MapAt(goal) || DataManager::GetCurrentLevel() <= 1) return {};
  const auto farFromHere = [here](Vector3 portal) { return Distance(here, portal); };
  const Vector3 portal = *std::ranges::min_element(own->Portals, {}, farFromHere);
  // With the goal 300 away and the portal 40, 300 - 40 - 50 leaves 210: the far portal must lie
  // less than 210 from the goal. A negative result rules out every map.
  const float most = Distance(here, goal) - farFromHere(portal) - Journey;  // beyond the portal
  const auto leadsNearer = [&](const MapSceneEntry& map) {
    return &map != own && !map.Portals.empty() && TeleportManager::IsOpen(map.BiomeID) &&
           Distance(map.Portals.front(), goal) < most;
  };
  return std::ranges::any_of(loader->Maps(), leadsNearer) ? std::optional(portal) : std::nullopt;
}

}  // namespace game
