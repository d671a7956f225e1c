// Once warm, a fight costs no memory.
#include <gtest/gtest.h>

#include "engine/space/character_mover.h"
#include "engine/space/nav_agent.h"
#include "engine/space/queries.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/support/allocations.h"

using namespace engine;

TEST(Space, StepsQuestionsMovesAndPathsAllocateNothing) {
  SteppedEngine engine;
  MakeBox("floor", {0, -0.5f, 0}, {40, 1, 40});
  const auto hill = SceneObject::Make("hill");
  hill->SetLayer(Layers::Number("Map"));
  // The floor's top lies at 0, so heights from -0.1 to 0.2 let the hill break through it in
  // places.
  hill->Add<MeshCollider>()->SetSurface(MakeTerrain(30, [] { return Random::Between(-0.1f, 0.2f); }));
  const auto hero = SceneObject::Make("hero")->Add<CharacterMover>();
  std::vector<Ref<NavAgent>> wolves;
  std::vector<Ref<SphereCollider>> claws;
  for (int i = 0; i < 30; ++i) {
    const auto claw = MakeBall("wolf", {static_cast<float>(i) - 15, 0, 10}, 0.6f, true, "EnemyHitbox");
    claws.push_back(claw);
    wolves.push_back(claw->Owner().Add<NavAgent>());
  }
  Navigation::BuildNow();
  // Kept outside the fight, so that each frame uses the same room again instead of asking for new.
  std::array<Ref<Collider>, 64> found;
  NavPath path;
  const auto fight = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      const float angle = static_cast<float>(i) * 0.05f;
      hero->Move({std::cos(angle) * 0.1f, -0.04f, std::sin(angle) * 0.1f});
      for (const auto& wolf : wolves) wolf->SetDestination(hero->Position());
      // Off in frames 0, 3, 6 and so on, and on again before the engine's frame.
      for (const auto& claw : claws) claw->SetEnabled(i % 3), claw->SetEnabled(true);
      Space::OverlapSphere(hero->Position(), 8, found);
      Space::Ray({-15, 1, -15}, {1, 0, 1}, 40);
      Navigation::FindPath({-15, 0, -15}, {15, 0, 15}, path);
      engine.Frame();
    }
  };
  // A circle takes about 126 frames at 0.05 a frame, so 400 go round three times and whatever
  // grows with use has grown. The 200 that are counted begin at angle 0 again with the same moves.
  fight(400);
  const Allocations allocations;
  fight(200);
  EXPECT_EQ(allocations.Count(), 0);
}
