/*
 * Checks that the log macros vanish without ENABLE_LOG, while lines logged directly still reach
 * the console on the screen. The symbol has to be gone before the header is included.
 */
#undef ENABLE_LOG  // as in a shipped game
#include "core/debug.h"

#include <gtest/gtest.h>

#include "core/developer_console.h"
#include "engine/base/scene.h"
#include "engine/screen/text.h"
#include "tests/support/stepped_engine.h"

using namespace game;

TEST(Debug, ComputesAndSaysNothingInAShippedGame) {
  SteppedEngine engine;
  int computed = 0;
  // The argument is not even evaluated, so code must not rely on side effects inside a log call.
  DEBUG_LOG("{0}", ++computed);
  DEBUG_LOG_WARNING("{0}", ++computed);
  DEBUG_LOG_ERROR("{0}", ++computed);
  EXPECT_EQ(computed, 0);
}

TEST(Debug, TheLastLinesCanBeReadOnTheDevice) {
  SteppedEngine engine;
  // Runs some frames first, so that the console can draw or remove its lines.
  const auto isSeen = [&] {
    engine.Run(0.1);
    return std::ranges::any_of(FindAll<Text>(), [](const auto& text) { return text->GetText() == "[Debug] hello"; });
  };
  Log::Info("[Debug] hello");
  EXPECT_FALSE(isSeen());
  DeveloperConsole::DeveloperConsoleVisible() = true;
  EXPECT_TRUE(isSeen());
  DeveloperConsole::ClearDeveloperConsole();
  EXPECT_FALSE(isSeen());
}
