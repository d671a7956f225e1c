#undef ENABLE_LOG  // as in a shipped game
#include "core/debug.h"

#include <gtest/gtest.h>

#include "tests/support/stepped_engine.h"

using namespace game;

TEST(Debug, ComputesAndSaysNothingInAShippedGame) {
  SteppedEngine engine;
  int computed = 0;
  DEBUG_LOG("{0}", ++computed);
  DEBUG_LOG_WARNING("{0}", ++computed);
  DEBUG_LOG_ERROR("{0}", ++computed);
  EXPECT_EQ(computed, 0);
}
