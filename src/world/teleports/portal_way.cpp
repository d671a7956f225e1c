#include "world/teleports/portal_way.h"

#include <algorithm>

#include "playerdata/data_manager_progress.h"
#include "world/loading/map_scene_load_manager.h"
#include "world/teleports/teleport_manager.h"

namespace game {

// A beginner's portals don't react.
std::optional<PortalWay> PortalWay::Find(Vector3 here, Vector3 goal) {
  constexpr float Journey = 50;  // so far one would have walked meanwhile
  constexpr float Near = 45;
  const auto loader = MapSceneLoadManager::Instance();
  const MapSceneEntry* const own = loader ? loader->MapAt(here) : nullptr;
  if (!own || own->Portals.empty() || !loader->MapAt(goal) || DataManager::GetCurrentLevel() <= 1) return {};
  const auto farFromHere = [here](Vector3 portal) { return Distance(here, portal); };
  const Vector3 portal = *std::ranges::min_element(own->Portals, {}, farFromHere);
  const float toPortal = farFromHere(portal);
  int to = 0;
  float least = Distance(here, goal) - toPortal - Journey;  // beyond the portal
  for (const MapSceneEntry& map : loader->Maps()) {
    if (&map == own || map.Portals.empty() || !TeleportManager::IsOpen(map.BiomeID)) continue;
    const float left = Distance(map.Portals.front(), goal);
    if (left < least) to = map.BiomeID, least = left;
  }
  if (to == 0 && (TeleportManager::IsOpen(own->BiomeID) || toPortal > Near)) return {};
  return PortalWay{portal, to};
}

}  // namespace game
