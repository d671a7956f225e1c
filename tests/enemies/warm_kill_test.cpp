// Hundreds of enemies fall in an hour, so all that they leave comes from pools.
#include <gtest/gtest.h>

#include "tests/enemies/wilderness.h"
#include "tests/support/allocations.h"

using namespace game;

TEST(WarmKill, AllocatesNothing) {
  Wilderness game(R"({"regionId": 1, "enemyId": 1, "spawnCount": 1, "pointCooldown": 8, "Rewards": [
    {"RewardType": "MaxHealth", "Quantity": 8}]})");
  int grants = 0;
  GameEvents::OnPlayerRewardStat.Add(&*game.hero, [&](StatType, float) { ++grants; });
  for (int kills = 1; kills <= 8; ++kills) {
    game.Slay(game.AwaitEnemy());
    game.Run(45);  // all is saved
    ASSERT_EQ(grants, kills);
  }
  const auto enemy = game.AwaitEnemy();
  const Allocations allocations;
  game.Slay(enemy);
  for (int frames = 0; frames < 200; ++frames) game.Frame();
  EXPECT_EQ(allocations.Count(), 0);
  EXPECT_EQ(grants, 9);
}
