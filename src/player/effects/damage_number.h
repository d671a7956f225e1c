// A number that jumps out of whoever was hit, rises and fades. It comes from a pool and goes back by itself.
#pragma once
#include <string_view>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

namespace game {

class DamageNumber : public Component {
 public:
  // side: where it flies to, -1 to the left, 1 to the right
  void Show(Vector3 place, float side, std::string_view text, Color top, Color bottom, float scale);

  void OnUpdate() override;

 private:
  Ref<Text> label;
  Ref<CanvasGroup> group;
  float duration = 0.9f;  // seconds
  float rise = 1.2f;      // units
  float spread = 0.9f;    // how far to the sides, so that neighbours can be read
  DESCRIBE(DamageNumber, label, group, duration, rise, spread)

  Vector3 start_, aside_;
  float age_ = 0, scale_ = 1;
};

}  // namespace game
