// What turns transparent while it hides the character. Scenery changes its material: its colliders stand on the same
// object or below it, and what it draws there or above it. So a tree is solid at its trunk and hides with its crown, and
// a gate with its lintel. What else is drawn there, as runes, sails or flames, fades with it.
// Nothing in the game calls IsTransparent yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/figure_look.h"
#include "engine/picture/renderer.h"

namespace game {

class TransparentObject : public Component {
 public:
  bool IsTransparent() const { return isTransparent_; }
  virtual void SetTransparent() {
    if (!Change(true, transparentMaterial)) return;
    ornaments_.Take(objectRenderer_->Owner(), objectRenderer_);
    ornaments_.SetAlpha(transparentMaterial->GetLook().color.a);
  }
  virtual void SetNormal() {
    if (Change(false, normalMaterial)) ornaments_.Restore();
  }

  void OnCreated() override { objectRenderer_ = GetInParents<Renderer>(); }

 private:
  bool Change(bool isTransparent, const Ref<Material>& material) {
    if (isTransparent_ == isTransparent || !objectRenderer_ || !material) return false;
    isTransparent_ = isTransparent;
    objectRenderer_->SetMaterial(material);
    return true;
  }

  Ref<Material> normalMaterial, transparentMaterial;
  DESCRIBE(TransparentObject, normalMaterial, transparentMaterial)
  Ref<Renderer> objectRenderer_;
  FigureLook ornaments_;
  bool isTransparent_ = false;
};

}  // namespace game
