// A hero with the weapons of a player's record, for screens: one in the hands, the others floating beside. Its camera
// draws it into the picture that the screen shows. The player's own hero changes as soon as the player wears something
// else.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/prelude.h"
#include "core/subscriptions.h"
#include "engine/base/component.h"
#include "player/player_animation_handler.h"

namespace game {

struct PlayerData;
struct WeaponEquipData;

class HandleCharacterPreview : public Component {
 public:
  void LoadPlayerEquipment();  // the player's own
  void LoadPlayerEquipment(const PlayerData& player);

  void OnCreated() override;

 private:
  struct ShownWeapon {
    int slot;
    Ref<SceneObject> weapon;
  };
  void FollowThePlayer();
  void ShowCharacter(int id);
  void Dress(const PlayerData& player);
  void Pose(int weaponId);  // as becomes what is in the hands; 0: nothing
  Ref<SceneObject> PutOn(int weaponId, int slot);

  struct WeaponRotationBinding {
    game::WeaponType WeaponType{};
    Vector3 RotationOffset;
    DESCRIBE(WeaponRotationBinding, WeaponType, RotationOffset)
  };
  std::vector<Ref<SceneObject>> floatingWeaponFollowSlots;  // for the weapons of slot 2, 3, ...
  Ref<SceneObject> stage;                                   // where the hero stands
  std::vector<WeaponRotationBinding> subWeaponRotations;    // so that floating ones show their broad side
  Ref<AnimatorController> defaultAnimatorController;        // with empty hands
  std::vector<WeaponAnimatorControllerBinding> weaponAnimatorControllers;
  DESCRIBE(HandleCharacterPreview, floatingWeaponFollowSlots, stage, subWeaponRotations, defaultAnimatorController,
           weaponAnimatorControllers)

  Ref<SceneObject> figure_;
  int character_ = -1;
  std::map<std::string, ShownWeapon, std::less<>> weapons_;  // by instance
  bool isThePlayer_ = false;
  Subscriptions heard_;
};

}  // namespace game
