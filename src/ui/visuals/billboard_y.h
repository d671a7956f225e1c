// Faces the camera, and if wanted keeps its size on the screen at any distance.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "ui/update_manager.h"

namespace game {

class BillboardY : public Component, public ILateTickable {
 public:
  void LateTick() override;
  void OnCreated() override { BaseScale = Owner().LocalScale(); }
  void OnEnabled() override;
  void OnDisabled() override;

  Vector3 BaseScale = Vector3::One();  // its scale at a distance factor of 1

 private:
  bool isReverse = false;  // faces away
  bool isFakeOrthographic = false;
  float orthoScaleMultiplier = 0.05f;
  DESCRIBE(BillboardY, isReverse, isFakeOrthographic, orthoScaleMultiplier)
};

}  // namespace game
