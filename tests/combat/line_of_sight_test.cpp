/*
 * Checks sight lines between points and to a collider past a wall 2 high, with heights chosen to
 * pass through or over it.
 */
#include "combat/line_of_sight.h"

#include <gtest/gtest.h>

#include "tests/engine/space/space_fixture.h"

using namespace game;
using Sight = CombatLineOfSightUtility;

TEST(LineOfSight, WallsHideWhatStandsBehindThem) {
  engine::SteppedEngine engine;
  const auto wall = engine::MakeBox("wall", {0, 1, 5}, {4, 2, 1});
  const auto giant = engine::MakeBox("giant", {0, 2, 10}, {1, 4, 1}, "Enemy");
  const engine::LayerMask walls = engine::LayerMask::Of("Map");
  const engine::Vector3 eyes{0, 1, 0};
  EXPECT_FALSE(Sight::HasLineOfSightBetweenPoints(eyes, {0, 1, 9}, walls));
  EXPECT_TRUE(Sight::HasLineOfSightBetweenPoints(eyes, eyes, walls));
  EXPECT_FALSE(Sight::HasLineOfSightFromPoint(eyes, giant, walls, 1));
  // From 1 up to the giant's top at 4, the line is 2.35 high where the wall begins.
  EXPECT_TRUE(Sight::HasLineOfSightFromPoint(eyes, giant, walls, 50)) << "its head";
  EXPECT_FALSE(Sight::HasLineOfSight({0, 0, 0}, {0, 0, 9}, walls, 1, 1));
  EXPECT_TRUE(Sight::HasLineOfSight({0, 0, 0}, {0, 0, 9}, walls, 3, 3)) << "over the wall";
  // Taken as it is, -5 would put the eyes at -3, and the line would pass under the wall.
  EXPECT_FALSE(Sight::HasLineOfSight({0, 2, 0}, giant, walls, -5, 0)) << "eyes lie above the feet";
  wall->SetTrigger(true);
  EXPECT_TRUE(Sight::HasLineOfSightFromPoint(eyes, giant, walls, 1));
  EXPECT_FALSE(Sight::HasLineOfSightFromPoint(eyes, nullptr, walls, 1));
}
