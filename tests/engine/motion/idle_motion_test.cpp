/*
 * Checks how idle movers shift and turn an object, in frames of a fixed 0.01 seconds so that the
 * expected places can be worked out. Settings reach a component as JSON through Author, then the
 * engine runs and the object's place or rotation is read back. A speed drawn at random is checked
 * by its range, not by its value.
 */
#include "engine/motion/idle_motion.h"

#include <gtest/gtest.h>

#include "tests/support/author.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

TEST(IdlePositioning, SwingsAboutItsRestAndReturnsToIt) {
  SteppedEngine engine;
  struct Case {
    const char* fields;
    Vector3 afterAQuarter;  // of its first round
  };
  // 25 frames make 0.25 seconds, a quarter of a round at the default frequency, where the sine is
  // 1 and the swing 0.5. With a phase of 90 and a frequency of 2 the angle is 90 + 180 = 270
  // degrees, hence -0.5. The custom axis of length 2 still swings by 0.5, so its length does not
  // count, and a zero axis means no motion.
  for (const Case& test : {Case{"{}", {3, 0.5f, 0}}, Case{R"({"motionAxis": "Left", "amplitude": 2})", {1, 0, 0}},
                           Case{R"({"motionAxis": "Custom", "customAxis": [0, 2, 0]})", {3, 0.5f, 0}},
                           Case{R"({"motionAxis": "Custom", "customAxis": [0, 0, 0]})", {3, 0, 0}},
                           Case{R"({"phaseOffset": 90, "frequency": 2})", {3, -0.5f, 0}}}) {
    SCOPED_TRACE(test.fields);
    const auto crystal = SceneObject::Make("crystal");
    crystal->SetPosition({3, 0, 0});
    const auto motion = crystal->Add<IdlePositioning>();
    Author(*motion, test.fields);
    for (int i = 0; i < 25; ++i) engine.Frame(0.01);
    EXPECT_LT(Distance(crystal->Position(), test.afterAQuarter), 1e-4f);
    motion->SetEnabled(false);
    EXPECT_EQ(crystal->Position(), (Vector3{3, 0, 0}));
  }
}

TEST(IdlePositioning, GoesAlongItsOwnAxesOrTheWorlds) {
  SteppedEngine engine;
  // A yaw of 90 degrees turns the object's own right, x, to -z.
  for (const auto& [space, place] : {std::pair{"Self", Vector3{0, 0, -0.5f}}, {"World", Vector3{0.5f, 0, 0}}}) {
    const auto crystal = SceneObject::Make("crystal");
    crystal->SetRotation(Quaternion::Euler(0, 90, 0));
    const auto motion = crystal->Add<IdlePositioning>();
    Author(*motion, R"({"motionAxis": "Right", "motionSpace": ")" + std::string(space) + "\"}");
    for (int i = 0; i < 25; ++i) engine.Frame(0.01);
    EXPECT_LT(Distance(crystal->Position(), place), 1e-4f) << space;
  }
}

TEST(IdleRotation, KeepsItsSpeedUntilAnotherIsDrawn) {
  SteppedEngine engine;
  const auto sails = SceneObject::Make("sails");
  const auto motion = sails->Add<IdleRotation>();
  Author(*motion, R"({"useSpeedVariation": true})");
  // The angle between two rotations is at most 180 degrees, so a span that is checked must turn
  // less: 100 frames at 80 degrees a second make 80.
  const auto turned = [&](int frames) {  // degrees a second
    const Quaternion before = sails->Rotation();
    for (int i = 0; i < frames; ++i) engine.Frame(0.01);
    return AngleBetween(before, sails->Rotation()) / (0.01f * static_cast<float>(frames));
  };
  EXPECT_NEAR(turned(100), 60, 0.1f);
  turned(199);
  EXPECT_GT(std::abs(turned(100) - 60), 0.5f);
  // The set speed holds for the next second; one more second passes before the newly drawn one is
  // measured.
  motion->SetSpeed(0);
  EXPECT_NEAR(turned(100), 0, 0.1f);
  turned(100);
  const float drawn = turned(100);
  EXPECT_GE(drawn, 40);
  EXPECT_LE(drawn, 80);
}
