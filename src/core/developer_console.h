// The last lines of the log on top of the running game: for a device whose log nobody can read.
// Nothing in the game calls DeveloperConsoleVisible and ClearDeveloperConsole yet.
#pragma once
#include "core/prelude.h"

namespace game {

struct DeveloperConsole {
  static bool& DeveloperConsoleVisible();  // false at first
  static void ClearDeveloperConsole();
};

}  // namespace game
