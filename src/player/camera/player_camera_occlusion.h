// Whatever stands between the camera and the character turns transparent, as far as it can (transparent_object.h).
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/content/layers.h"

namespace game {

class TransparentObject;

class PlayerCameraOcclusion final : public Component {
 public:
  void OnCreated() override;
  void OnStarted() override { FindCamera(); }
  void OnUpdate() override;
  void OnDisabled() override;

 private:
  void FindCamera();
  void CheckOcclusion();

  float checkInterval = 0.2f;  // seconds
  float window = 2;            // how far around him large enemies before him are clear
  LayerMask occluderMask;
  Ref<SceneObject> rayOrigin;  // on the character; by default its feet
  DESCRIBE(PlayerCameraOcclusion, checkInterval, window, occluderMask, rayOrigin)

  Ref<SceneObject> gameplayCameraTransform_;
  double nextCheckTime_ = 0;
  std::vector<Ref<TransparentObject>> currentOccluders_, previousOccluders_;
};

}  // namespace game
