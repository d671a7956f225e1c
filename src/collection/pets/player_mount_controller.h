// Lets a character ride: it mounts the nearest pet that carries somebody, and steps down again.
// Nothing in the game calls MountedPet and MountDetectionRange yet.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PetController;
class PlayerInstance;

class PlayerMountController : public Component {
 public:
  void TryMountNearestPet();
  void DismountCurrentPet();
  bool IsAnyMountablePetNearby() const { return NearestMountablePet() != nullptr; }
  bool IsMounted() const;
  Ref<PetController> MountedPet() const { return mountedPet_; }
  float MountDetectionRange() const { return mountDetectionRange; }

  void OnCreated() override;
  void OnUpdate() override;

 private:
  Ref<PetController> NearestMountablePet() const;

  std::string mountHotkey = "G";
  float mountDetectionRange = 3.5f;
  DESCRIBE(PlayerMountController, mountHotkey, mountDetectionRange)

  Ref<PlayerInstance> player_;
  Ref<PetController> mountedPet_;
};

}  // namespace game
