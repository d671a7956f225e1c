// Spares drawing the world while a screen covers it.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Camera;
}

namespace game {

class CameraManager : public Component {
 public:
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void OnActiveGameplayCamera(bool isActive);

  Ref<Camera> gameplayCam;
  DESCRIBE(CameraManager, gameplayCam)
};

}  // namespace game
