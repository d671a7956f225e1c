// Marks its object on the minimap, with a picture or with a widget of its own.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/sprite.h"

namespace game {

class StaticMinimapItem : public Component {
 public:
  Ref<Sprite> IconSprite;
  Color IconColor;
  float IconScale = 1;
  int OrderInLayer = 0;
  bool RotateWithObject = false;
  float RotationOffsetY = 0;         // degrees
  bool IsTarget = false;             // the player: the map keeps it in the middle
  Ref<SceneObject> TargetTransform;  // whose place is shown; none: its own
  Ref<SceneObject> CustomUIPrefab;   // instead of the picture
  bool IsStatic = false;             // it never moves
  DESCRIBE(StaticMinimapItem, IconSprite, IconColor, IconScale, OrderInLayer, RotateWithObject, RotationOffsetY,
           IsTarget, TargetTransform, CustomUIPrefab, IsStatic)

  // The controller's:
  Ref<SceneObject> InstantiatedUI;  // what stands for it on the map; none while it is not shown there
  Vector3 BaseScale = Vector3::One();
  bool IsInit = false;  // it was placed since it is shown

  void Register();
  void ReloadCustomPrefab();  // after a change of any of the authored fields

  void OnCreated() override {
    if (!TargetTransform) TargetTransform = Owner();
  }
  void OnEnabled() override { Register(); }
  void OnStarted() override { Register(); }
  void OnDisabled() override;

 private:
  bool isRegisteredWithController_ = false;
};

}  // namespace game
