// The maps lie one behind the other, and the player walks from each into the next. This brings in those that he comes
// near to, and lets go of those that he has left behind: neither drawn nor simulated, they cost nothing. While he is in
// a game mode, wherever that has its place, the world waits as he left it.
//
// Who is beside the maps, high above or far from them is in a hall of a game mode, and only away: all stays as it was
// where he left. Outing (outing.h) takes him there and back. Who will be put elsewhere on the maps needs land there:
//
//   Task<> arrival = NearbyMaps::Instance()->Bring(3);                       // there now, and for a while
//   land_ = NearbyMaps::Instance()->Keep(respawnPosition->Position());       // for as long as you hold that
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/task.h"
#include "world/loading/ui_loading_manager.h"

namespace game {

class PlayerInstance;
struct MapSceneEntry;

using KeptLand = std::shared_ptr<const Vector3>;  // the land around that place

class NearbyMaps : public MonoSingleton<NearbyMaps> {
 public:
  // Brings the land around a place, and keeps it until the last copy of the answer is gone.
  [[nodiscard]] KeptLand Keep(Vector3 place);
  // Ends when the ground of that map is there, wherever the player is. It then stays for a while, for him to come.
  Task<> Bring(int biomeID);

  // In whose land the player is, or was when he left for a hall; 0 near its edge, where he is between two.
  int BiomeOfPlayer() const;
  // The place itself, or the gate on the way to it while its land isn't there.
  Vector3 VisiblePartOfWayTo(Vector3 place) const;

  void OnStarted() override { StartRoutine(FollowPlayer()); }
  void OnUpdate() override;

 private:
  Task<> FollowPlayer();
  Task<> Improve();  // brings a scene, or lets one go
  float DistanceTo(const MapSceneEntry& map);
  void SetHeld(bool held);

  float loadDistance = 75;     // farther than the camera sees
  float unloadDistance = 115;  // so much farther that nobody walks to and fro between the two
  DESCRIBE(NearbyMaps, loadDistance, unloadDistance)

  std::optional<Vector3> place_;  // of the player, when he was last on the maps
  std::vector<std::weak_ptr<const Vector3>> kept_;
  Ref<PlayerInstance> held_;  // hangs in the air until there is ground below
  std::optional<WaitingOverlay> waiting_;
};

}  // namespace game
