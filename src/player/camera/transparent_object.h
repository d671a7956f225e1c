// What turns transparent while it hides the character. Scenery changes its material: its colliders stand on the same
// object or below it, and what it draws there or above it. So a tree is solid at its trunk and hides with its crown, and
// a gate with its lintel.
// Nothing in the game calls IsTransparent yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/renderer.h"

namespace game {

class TransparentObject : public Component {
 public:
  bool IsTransparent() const { return isTransparent_; }
  virtual void SetTransparent() { Change(true, transparentMaterial); }
  virtual void SetNormal() { Change(false, normalMaterial); }

  void OnCreated() override { objectRenderer_ = GetInParents<Renderer>(); }

 private:
  void Change(bool isTransparent, const Ref<Material>& material) {
    if (isTransparent_ == isTransparent || !objectRenderer_ || !material) return;
    isTransparent_ = isTransparent;
    objectRenderer_->SetMaterial(material);
  }

  Ref<Material> normalMaterial, transparentMaterial;
  DESCRIBE(TransparentObject, normalMaterial, transparentMaterial)
  Ref<Renderer> objectRenderer_;
  bool isTransparent_ = false;
};

}  // namespace game
