// M changes the hero of the showcase from one that flies to one that runs like the wind, and back.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class CharacterModsSwitcher final : public Component {
 public:
  void OnUpdate() override;

 private:
  Ref<SceneObject> speedMod, flightMod;  // one of them is on; at first the second
  DESCRIBE(CharacterModsSwitcher, speedMod, flightMod)
  bool isSpeedy_ = false;
};

}  // namespace game
