// Keys as they stand in this frame. Keys that go into an input field are none of these. Touches on screen
// elements come by touch.h.
#pragma once
#include <string_view>

namespace engine {

class Input {
 public:
  // Keys as in window.h: "A", "1", "Space", "Left".
  static bool WasPressed(std::string_view key);
  static bool IsHeld(std::string_view key);
  static bool WasReleased(std::string_view key);
  static float Axis(std::string_view name);  // "Horizontal" or "Vertical": -1, 0 or 1, by arrows or WASD
};

}  // namespace engine
