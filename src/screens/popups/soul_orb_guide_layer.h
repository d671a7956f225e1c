// What soul orbs are: pictures that pop in one after another.
#pragma once
#include <vector>

#include "engine/base/tween.h"
#include "ui/layer_base.h"

namespace game {

class SoulOrbGuideLayer : public LayerBase {
 public:
  void ShowLayer() override;
  void HideLayer() override;

 private:
  std::vector<Ref<RectTransform>> animRects;
  DESCRIBE_MORE(SoulOrbGuideLayer, LayerBase, animRects)
  TweenHandle appearing_;
};

}  // namespace game
