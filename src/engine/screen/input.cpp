#include "engine/screen/input.h"

#include <set>
#include <string>

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/picture/window.h"

namespace engine {
namespace {

using Keys = std::set<std::string, std::less<>>;

struct Present {
  Keys held, pressed, released;
  bool pointerDown = false, pointerWentDown = false;
  int64_t pointer = 0;
  Vector2 position;
};
PerRun<Present> present;

void OnKey(const KeyEvent& key) {
  if (key.pressed && !Window::IsTyping() && present->held.insert(key.key).second) present->pressed.insert(key.key);
  if (!key.pressed && present->held.erase(key.key)) present->released.insert(key.key);
}

void OnTouch(const TouchEvent& touch) {
  if (touch.phase == TouchEvent::Phase::Pressed && !present->pointerDown) {
    present->pointer = touch.finger;
    present->pointerDown = present->pointerWentDown = true;
  }
  if (touch.finger != present->pointer) return;
  present->position = touch.position;
  if (touch.phase == TouchEvent::Phase::Released || touch.phase == TouchEvent::Phase::Cancelled)
    present->pointerDown = false;
}

void EndFrame() {
  present->pressed.clear(), present->released.clear();
  present->pointerWentDown = false;
}
const Loop::Joined ending(Stage::Free, 0, &EndFrame);

const bool listening = [] {
  Window::KeyChanged().Add(&OnKey);
  Window::Touched().Add(&OnTouch);
  return true;
}();

}  // namespace

bool Input::WasPressed(std::string_view key) { return present->pressed.contains(key); }
bool Input::IsHeld(std::string_view key) { return !Window::IsTyping() && present->held.contains(key); }
bool Input::WasReleased(std::string_view key) { return present->released.contains(key); }

float Input::Axis(std::string_view name) {
  const auto either = [](std::string_view a, std::string_view b) { return IsHeld(a) || IsHeld(b) ? 1.0f : 0.0f; };
  if (name == "Horizontal") return either("Right", "D") - either("Left", "A");
  if (name == "Vertical") return either("Up", "W") - either("Down", "S");
  return 0;
}

bool Input::PointerWentDown() { return present->pointerWentDown; }
bool Input::IsPointerDown() { return present->pointerDown; }
Vector2 Input::PointerPosition() { return present->position; }

}  // namespace engine
