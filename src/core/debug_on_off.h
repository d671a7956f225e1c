// Tells developers when the app is paused or loses focus. Nothing in the game uses it yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class DebugOnOff : public Component {
 public:
  void OnAppPaused(bool paused) override;
  void OnAppFocus(bool focused) override;
};

}  // namespace game
