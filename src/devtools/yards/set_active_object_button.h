// A button, or a key, that shows and hides something: a panel of the yard.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Button;
}

namespace game {

class SetActiveObjectButton final : public Component {
 public:
  void SetActiveTargetObject();

  void OnCreated() override;
  void OnUpdate() override;

 private:
  Ref<SceneObject> TargetObject;
  Ref<Button> TargetButton;
  bool UseShortcutKey = false;
  std::string ShortcutKey;
  DESCRIBE(SetActiveObjectButton, TargetObject, TargetButton, UseShortcutKey, ShortcutKey)
  CALLABLE(SetActiveObjectButton, SetActiveTargetObject)
};

}  // namespace game
