// The maps lie one behind the other, and the player walks from each into the next. This brings in those that he comes
// near to, and lets go of those that he has left behind: neither drawn nor simulated, they cost nothing. While he is in
// a game mode, wherever that has its place, the world waits as he left it.
//
//   Task<> arrival = NearbyMaps::Instance()->Bring(3);     // before somebody is put there
//   co_await arrival;
#pragma once
#include <string>

#include "core/mono_singleton.h"
#include "engine/base/task.h"

namespace game {

class PlayerInstance;
struct MapSceneEntry;

class NearbyMaps : public MonoSingleton<NearbyMaps> {
 public:
  // Ends when the ground of that map is there, wherever the player is. It then stays for a while, for him to come.
  Task<> Bring(int biomeID);
  // The player may be put there soon.
  void Expect(Vector3 place);
  // The place itself, or the gate on the way to it while its land isn't there.
  Vector3 VisiblePartOfWayTo(Vector3 place) const;

  void OnStarted() override { StartRoutine(FollowPlayer()); }
  void OnUpdate() override;

 private:
  Task<> FollowPlayer();
  Task<> Improve();  // brings a scene, or lets one go
  float DistanceTo(const MapSceneEntry& map) const;
  const MapSceneEntry* FindMapBelow(Vector3 place) const;
  void Hold(bool held);

  float loadDistance = 75;     // farther than the camera sees
  float unloadDistance = 115;  // so much farther that nobody walks to and fro between the two
  DESCRIBE(NearbyMaps, loadDistance, unloadDistance)

  Vector3 expected_;
  double expectedUntil_ = 0;
  Ref<PlayerInstance> held_;  // hangs in the air until there is ground below
};

}  // namespace game
