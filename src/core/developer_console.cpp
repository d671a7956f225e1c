/*
 * Draws the last log lines as full-width rows from the top of the window, on every late update
 * while the visibility flag is set.
 */
#include "core/developer_console.h"

#include "engine/base/log_lines.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/picture/window.h"
#include "engine/screen/overlay.h"

namespace game {

static PerRun<bool> isVisible;

bool& DeveloperConsole::DeveloperConsoleVisible() { return *isVisible; }
void DeveloperConsole::ClearDeveloperConsole() { LogLines::Clear(); }

static void Draw() {
  if (!*isVisible) return;
  // Sizes are hundredths of the window's height: at 1080 a row is 21.6 high and its text 14.
  const float width = static_cast<float>(Window::Size().x), unit = static_cast<float>(Window::Size().y) / 100;
  float y = unit;
  for (const std::string& line : LogLines::Last()) {
    Overlay::Box({0, y, width, 2 * unit}, line, {.size = static_cast<int>(1.3f * unit)});
    y += 2 * unit;
  }
}
static const Loop::Joined drawing(Stage::LateUpdate, 100, &Draw);

}  // namespace game
