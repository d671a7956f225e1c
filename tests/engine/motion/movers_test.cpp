#include <gtest/gtest.h>

#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/motion/dangler.h"
#include "engine/motion/idle_motion.h"
#include "engine/motion/movers.h"
#include "tests/support/author.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

// The scene's objects carry meshes too, which this program does not know: the movers are built by hand here, and the
// whole scene is loaded by the tests of the app.
TEST(Movers, TurnFollowAndEnd) {
  SteppedEngine engine;
  const auto wheel = SceneObject::Make("wheel"), leader = SceneObject::Make("leader", wheel);
  Author(*wheel->Add<IdleRotation>(), R"({"rotationAxis": [0, 1, 0], "rotationSpeed": 90})");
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

TEST(Movers, ACapeLagsBehindAndComesToRest) {
  SteppedEngine engine;
  const auto body = SceneObject::Make("body"), cape = SceneObject::Make("cape", body);
  cape->SetLocalPosition({0, 1, 0});
  cape->Add<Dangler>();
  const auto end = [&] { return cape->ToWorld({0, -0.4f, 0}) - cape->Position(); };
  engine.Run(1);
  EXPECT_EQ(end(), (Vector3{0, -0.4f, 0}));
  for (const double frame : {0.01, 0.09}) {  // whatever the frame rate
    for (double time = 0; time < 1; time += frame) {
      body->SetPosition(body->Position() + Vector3{0, 0, static_cast<float>(5 * frame)});
      engine.Frame(frame);
      EXPECT_GT(end().y, -0.401f);
    }
    EXPECT_LT(end().z, -0.15f);
    EXPECT_LT(AngleBetween(end(), {0, -1, 0}), 66);
    engine.Run(2);
    EXPECT_NEAR(end().z, 0, 0.001f);
  }
  body->SetPosition({90, 0, 0});  // elsewhere at once, without a whirl
  engine.Frame();
  EXPECT_NEAR(end().x, 0, 0.001f);
}
