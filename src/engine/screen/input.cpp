/*
 * Collects key events into sets that can be asked at any time in a frame. OnKey fills them;
 * EndFrame clears pressed and released at the Free stage, while held lasts until the key goes up.
 */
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
};
PerRun<Present> present;

void OnKey(const KeyEvent& key) {
  // Repeated events of a key that is already held fail to insert and don't count as pressed again.
  if (key.pressed && !Window::IsTyping() && present->held.insert(key.key).second) present->pressed.insert(key.key);
  // Releases count even while typing, or a key held when typing began would stay held.
  if (!key.pressed && present->held.erase(key.key)) present->released.insert(key.key);
}

void EndFrame() { present->pressed.clear(), present->released.clear(); }
const Loop::Joined ending(Stage::Free, 0, &EndFrame);

const bool listening = (Window::KeyChanged().Add(&OnKey), true);

}  // namespace

bool Input::WasPressed(std::string_view key) { return present->pressed.contains(key); }
bool Input::IsHeld(std::string_view key) { return !Window::IsTyping() && present->held.contains(key); }
bool Input::WasReleased(std::string_view key) { return present->released.contains(key); }

float Input::Axis(std::string_view name) {
  const auto either = [](std::string_view a, std::string_view b) { return IsHeld(a) || IsHeld(b) ? 1.0f : 0.0f; };
  // Opposite keys cancel out to 0.
  if (name == "Horizontal") return either("Right", "D") - either("Left", "A");
  if (name == "Vertical") return either("Up", "W") - either("Down", "S");
  return 0;
}

}  // namespace engine
