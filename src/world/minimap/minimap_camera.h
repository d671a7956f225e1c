// A map that a camera draws from high above the player, for a RawImage to show. Its object's own place shifts the view.
//
// The fog of MinimapZoneFogManager lies far above the world: a second camera puts it over the picture, as if it lay on
// the ground.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/camera.h"

namespace game {

class MinimapCamera final : public Component {
 public:
  static constexpr int CreationOrder = 110;  // when the player has moved

  float FieldOfView = 25;       // degrees
  float MovementSmoothing = 8;  // how closely it follows; 0: it stays where it is
  float Height = 110;
  Ref<Camera> CaptureCamera, FogCamera;
  DESCRIBE(MinimapCamera, FieldOfView, MovementSmoothing, Height, CaptureCamera, FogCamera)

  void OnLateUpdate() override;

 private:
  bool isThere_ = false;
};

}  // namespace game
