// Holds the arrow that tutorials show over the character.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PlayerTutorialController : public Component {
 public:
  Ref<SceneObject> TutorialArrowIndicator;
  DESCRIBE(PlayerTutorialController, TutorialArrowIndicator)
};

}  // namespace game
