// Keeps two fighters in one picture: the camera looks between them, and from farther away when they are far apart.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class DuelView final : public Component {
 public:
  static constexpr int CreationOrder = 90;  // before the camera looks

  void Show(Ref<SceneObject> hero, Ref<SceneObject> rival);
  void End();  // the camera follows the hero again

  void OnLateUpdate() override;
  void OnDisabled() override { End(); }

 private:
  void Follow();

  DESCRIBE(DuelView)

  Ref<SceneObject> hero_, rival_;
  Vector3 usualOffset_;
};

}  // namespace game
