// A test in which somebody plays the running game.
//
//   struct FirstHunt : PlayTest {
//     FirstHunt() { game.PlayAs(1); }
//   };
//   TEST_F(FirstHunt, WhatFallsPays) { ... game.Keep("pay"); }      // PICTURES/FirstHunt pay.png
#pragma once
#include <gtest/gtest.h>

#include "tests/support/running_game.h"

namespace game {

class PlayTest : public testing::Test {
 protected:
  RunningGame game{testing::UnitTest::GetInstance()->current_test_info()->test_suite_name()};
};

}  // namespace game
