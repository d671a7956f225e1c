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

class NumberPlaces;

class DamageNumber : public Component {
 public:
  void Show(Vector3 place, NumberPlaces& places, std::string_view text, Color top, Color bottom, float scale);

  void OnUpdate() override;

 private:
  Ref<Text> label;
  Ref<CanvasGroup> group;
  float duration = 0.7f;  // seconds
  float rise = 1;         // units
  DESCRIBE(DamageNumber, label, group, duration, rise)

  Vector3 start_, way_;
  float age_ = 0, scale_ = 1;
};

}  // namespace game
