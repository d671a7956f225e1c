// The world grows dark as a fallen hero is carried home, and light again as he wakes up there. Whoever reads a screen
// meanwhile reads on.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class CanvasGroup;
}

namespace game {

class Eyelids final : public Component {
 public:
  static void Close(float seconds);
  static void Open();

  void OnCreated() override;
  void OnUpdate() override;

 private:
  Ref<CanvasGroup> group_;
  float goal_ = 0, seconds_ = 0;
};

}  // namespace game
