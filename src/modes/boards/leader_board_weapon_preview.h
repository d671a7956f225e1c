// The weapons that somebody fights with, without their hero: for the lobbies of fights against others. Its camera draws
// the picture that the screen shows.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

struct PlayerData;

class LeaderBoardWeaponPreview : public Component {
 public:
  void Setup(const std::vector<int>& weaponIds);  // the held one first
  void SetupPlayer(const PlayerData& player);     // each in the place of its slot
  void ClearAll();

 private:
  void Show(int weaponId, int place);
  void BringToMiddle();

  Ref<SceneObject> mainWeaponSlot;
  std::vector<Ref<SceneObject>> floatingWeaponSlots;
  float room = 1;  // for each, whatever its own size
  DESCRIBE(LeaderBoardWeaponPreview, mainWeaponSlot, floatingWeaponSlots, room)
  std::vector<Ref<SceneObject>> shown_;
};

}  // namespace game
