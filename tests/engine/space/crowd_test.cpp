/*
 * Drives a pack of sixty bodies after one prey through a field of rocks for twenty simulated
 * seconds, at 30 or 60 frames per second. Each case builds a fresh engine and field, then steps
 * the engine before the pack looks, so that the pack looks at finished frames. What Look gathers
 * is judged only after the run.
 */
#include <gtest/gtest.h>

#include "tests/engine/space/space_fixture.h"
#include "tests/support/pack.h"

using namespace engine;

// Whoever moves their bodies: they meet their prey, nobody melts into another for long, and nobody jumps.
TEST(Packs, KeepApartWithoutJumps) {
  struct Case {
    const char* name;
    bool isCarriedByClips, preyRuns, isHeap;
    float frame;
  };
  for (const Case& c : {Case{"a run", false, true, false, 1 / 30.0f},
                        {"a run by clips", true, true, false, 1 / 60.0f},
                        {"a siege", false, false, false, 1 / 60.0f},
                        {"a siege by clips", true, false, false, 1 / 30.0f},
                        {"a heap", false, false, true, 1 / 30.0f},
                        {"a heap by clips", true, true, true, 1 / 60.0f}}) {
    SCOPED_TRACE(c.name);
    SteppedEngine engine;
    MakeBox("floor", {0, -0.5f, 0}, {80, 1, 80});
    const auto somewhere = [](float within = 35) {
      return Vector3{Random::Between(-within, within), 0, Random::Between(-within, within)};
    };
    for (int i = 0; i < 40; ++i) MakeBox("rock", somewhere() + Vector3::Up(), {2, 3, 2}, "Scenery");
    Navigation::BuildNow();
    const auto prey = SceneObject::Make("prey");
    Pack pack;
    for (int i = 0; i < 60; ++i)
      pack.Add(*Navigation::Nearest(c.isHeap ? Vector3{15, 0, 15} + somewhere(1) : somewhere(), 5), prey,
               c.isCarriedByClips);
    for (float time = 0; time < 20; time += c.frame) {
      // At 0.2 radians per second on a circle of radius 20 the prey runs about 4 units per second.
      const float angle = time * 0.2f;
      if (c.preyRuns) prey->SetPosition(*Navigation::Nearest(Vector3{std::cos(angle), 0, std::sin(angle)} * 20, 10));
      engine.Frame(c.frame);
      pack.Look(c.frame);
    }
    EXPECT_LT(pack.longestTogether, 1);
    EXPECT_LT(pack.longestStep, 2);
    EXPECT_EQ(pack.CountNear(c.preyRuns ? 25 : 9), 60);
  }
}
