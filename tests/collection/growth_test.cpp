/*
 * Checks the fragments a pet needs for its next level: -1 without a config, else the count of the
 * range its level falls in, as 2 for level 4 in 1 to 5.
 */
#include "collection/growth.h"

#include <gtest/gtest.h>

#include "tests/support/stepped_engine.h"
#include "tests/support/test_config.h"

using namespace game;

TEST(Growth, FragmentsForAPetsNextLevel) {
  SteppedEngine engine;
  EXPECT_EQ(InfinityHelper::GetFragmentCountForNextLevel(1), -1);
  MakeConfig(R"({"PetSystemConfig": {"LevelUpgrades": [{"LevelMin": 1, "LevelMax": 5, "FragmentCount": 2}]}})");
  EXPECT_EQ(InfinityHelper::GetFragmentCountForNextLevel(4), 2);
}
