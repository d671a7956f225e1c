#include <gtest/gtest.h>

#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/motion/movers.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

// The scene's objects carry meshes too, which this program does not know: the movers are built by hand here, and the
// whole scene is loaded by the tests of the app.
TEST(Movers, TurnFollowAndEnd) {
  SteppedEngine engine;
  const auto wheel = SceneObject::Make("wheel"), leader = SceneObject::Make("leader", wheel);
  wheel->Add<Turner>();
  leader->SetLocalPosition({0, 0, 5});
  const auto follower = SceneObject::Make("follower")->Add<Follower>();
  follower->target = leader;
  const auto guest = SceneObject::Make("guest");
  guest->Add<EndsAfter>();
  engine.Run(0.98);
  EXPECT_TRUE(guest);
  EXPECT_GT(leader->Position().x, 4.9f);
  engine.Run(0.1);
  EXPECT_FALSE(guest);
  engine.Run(10);
  EXPECT_LT(Distance(follower->Position(), leader->Position()), 6);
}
