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
  // turn: how many there were before, so that each takes another way than the last ones.
  void Show(Vector3 place, int turn, std::string_view text, Color top, Color bottom, float scale);

  void OnUpdate() override;

 private:
  Ref<Text> label;
  Ref<CanvasGroup> group;
  float duration = 0.9f;  // seconds
  float rise = 1;         // units
  float spread = 0.9f;    // how far it flies to the sides at most
  DESCRIBE(DamageNumber, label, group, duration, rise, spread)

  Vector3 start_, way_;
  float age_ = 0, scale_ = 1;
};

}  // namespace game
