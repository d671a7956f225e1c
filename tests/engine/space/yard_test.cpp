// A yard in which all of space works together: a hero runs from a pack over a slope and through a gate that opens and
// closes.
#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "engine/space/character_mover.h"
#include "engine/space/nav_agent.h"
#include "engine/space/nav_obstacle.h"
#include "tests/engine/space/space_fixture.h"

using namespace engine;

namespace {

class Jaws : public Component {
 public:
  // Adds 1 when the other object has a CharacterMover and 0 otherwise, so ground and walls do not
  // count as bites.
  void OnContactEntered(Ref<Collider> other) override { bites += other->Get<CharacterMover>() != nullptr; }
  int bites = 0;
};

// Follows its prey on foot and snaps at it, each time for 0.02 seconds.
class Hunter : public Component {
 public:
  // Relies on running after MakeHunter is through, which adds the jaws and their box later than
  // the Hunter. The agent only plans: with both update flags off, OnUpdate moves and turns the
  // wolf itself.
  void OnStarted() override {
    agent_ = Get<NavAgent>();
    agent_->updatePosition = agent_->updateRotation = false;
    agent_->stoppingDistance = 1.2f;
    jaws_ = GetInChildren<BoxCollider>();
    jaws_->SetEnabled(false);
  }
  void OnUpdate() override {
    agent_->SetDestination(prey->Position());
    Owner().SetPosition(agent_->NextPosition());
    const Vector3 toPrey = prey->Position() - Position();
    Owner().SetForward(toPrey.Flat());
    if (jaws_->IsEnabled()) {
      // The jaws stay open for the first update that is at least 0.02 seconds later: the third one
      // at 120 frames a second, the very next one at 0.1 seconds a frame.
      if (Time::Now() - snappedAt_ < 0.02) return;
      jaws_->SetEnabled(false);
      ++snaps;
      // A snap and its bites are counted together, when the jaws close. One that is still open at
      // the end of a test is thus in neither sum. The exchange sets the jaws back to 0, so that no
      // bite is counted twice.
      bites += std::exchange(jaws_->Get<Jaws>()->bites, 0);
    } else if (toPrey.Length() < 1.5f && Time::Now() - snappedAt_ > 0.5) {
      jaws_->SetEnabled(true);
      snappedAt_ = Time::Now();
    }
  }

  Ref<SceneObject> prey;
  int snaps = 0, bites = 0;

 private:
  Ref<NavAgent> agent_;
  Ref<BoxCollider> jaws_;
  double snappedAt_ = 0;
};

struct Yard {
  // Stands first among the members, since the hero below is made in it, and so it is also the last
  // to go.
  SteppedEngine engine;
  Ref<CharacterMover> hero = SceneObject::Make("hero")->Add<CharacterMover>();
  Ref<SceneObject> gate;
  std::vector<Ref<Hunter>> pack;

  Yard() {
    hero->Owner().SetLayer(Layers::Number("Player"));
    MakeBox("ground", {0, -0.5f, 0}, {50, 1, 50});
    MakeBox("ramp", {10, 0.4f, 10}, {6, 0.2f, 8}, "Map", {15, 0, 0});
    // The walls reach from 2 to 25 on both sides, where the ground ends, so the gap of 4 that the
    // gate fills is the one way through.
    MakeBox("wall", {-13.5f, 1.5f, 0}, {23, 3, 1}, "Scenery"), MakeBox("wall", {13.5f, 1.5f, 0}, {23, 3, 1}, "Scenery");
    const auto bars = MakeBox("gate", {0, 1.5f, 0}, {4, 3, 0.6f}, "Barrier");
    gate = bars->Owner();
    // The obstacle takes the size of the bars, so that paths are closed where bodies are stopped.
    gate->Add<NavObstacle>()->size = bars->Size();
    for (int i = 0; i < 10; ++i) pack.push_back(MakeHunter({2.0f * static_cast<float>(i) - 9, 0, -15}));
    Navigation::BuildNow();
  }

  Ref<Hunter> MakeHunter(Vector3 at) {
    const auto wolf = SceneObject::Make("wolf");
    wolf->SetPosition(at);
    wolf->SetLayer(Layers::Number("Enemy"));
    wolf->Add<NavAgent>()->speed = 4.5f;
    const auto hunter = wolf->Add<Hunter>();
    hunter->prey = hero->Owner();
    const auto jaws = SceneObject::Make("jaws", wolf);
    // The box is 1.6 deep with its middle 0.8 ahead, so it reaches from the wolf's own place to
    // 1.6 before it, a little beyond the 1.5 at which it snaps.
    jaws->SetLocalPosition({0, 0.6f, 0.8f});
    jaws->SetLayer(Layers::Number("EnemyHitbox"));
    jaws->Add<Jaws>();
    const auto box = jaws->Add<BoxCollider>();
    box->SetSize({1, 1, 1.6f}), box->SetTrigger(true);
    return hunter;
  }
};

}  // namespace
COMPONENT(Hunter)
COMPONENT(Jaws)

TEST(Yard, EverySnapBitesOnceAtAnyFrameRateAndNobodyWalksThroughWalls) {
  for (const double frame : {1 / 120.0, 1 / 60.0, 0.02, 1 / 30.0, 0.1}) {
    Yard yard;
    yard.gate->SetActive(false);  // open
    Vector3 heading = {0.6f, 0, 0.8f};
    for (double time = 0; time < 30; time += frame) {
      yard.engine.Frame(frame);
      // More than 20 from the middle he turns straight back to it, and so runs through the gate.
      // At 2.5 a second against the wolves' 4.5 he cannot shake them off.
      if (yard.hero->Position().Flat().Length() > 20) heading = -yard.hero->Position().Flat().Normalized();
      yard.hero->Move((heading * 2.5f + Vector3{0, -3, 0}) * static_cast<float>(frame));
      for (const auto& wolf : yard.pack) {
        const Vector3 at = wolf->Position();
        // The wall is 1 thick and begins 2 from the middle, so a wolf with its middle in there has
        // walked into it.
        ASSERT_FALSE(std::abs(at.z) < 0.5f && std::abs(at.x) > 2) << at.x;
      }
    }
    int snaps = 0, bites = 0;
    for (const auto& wolf : yard.pack) snaps += wolf->snaps, bites += wolf->bites;
    // Without this the equality below would also hold for a pack that never bit, with 0 and 0.
    EXPECT_GT(snaps, 20) << frame;
    EXPECT_EQ(bites, snaps) << frame;
  }
}

TEST(Yard, AGateThatClosesKeepsThePackOutAndLetsTheHeroGo) {
  Yard yard;
  yard.gate->SetPosition({0, 1.5f, 5});
  yard.hero->SetEnabled(false), yard.hero->Owner().SetPosition({0, 0, 0}), yard.hero->SetEnabled(true);
  for (int i = 0; i < 50; ++i) {  // it slides shut upon the hero
    // From 4.9 down to 0 in 50 frames, where the bars, 0.6 thick, close around the hero's place.
    // He meanwhile only sinks and does not walk.
    yard.gate->SetPosition({0, 1.5f, 5 - 0.1f * static_cast<float>(i + 1)});
    yard.hero->Move({0, -0.05f, 0});
    yard.engine.Frame();
  }
  for (int i = 0; i < 100; ++i) yard.hero->Move({0, -0.05f, 0.05f}), yard.engine.Frame();
  // 100 frames of 0.05 make 5 on free ground, so he may lose less than 1 on his way out of the
  // bars.
  EXPECT_GT(yard.hero->Position().z, 4);
  // The paths must know the gate's new place before the pack is given its 10 seconds.
  yard.engine.RunUntil(&Navigation::IsUpToDate);
  yard.engine.Run(10);
  int outside = 0;
  for (const auto& wolf : yard.pack) outside += wolf->Position().z < 0;
  EXPECT_GT(outside, 0);
  for (int i = 0; i < 200; ++i) yard.hero->Move({0, -0.05f, -0.05f}), yard.engine.Frame();
  // He walks up to 10 back, more than the way to the gate. Its face lies at 0.3, and the other 0.5
  // is the distance his body keeps.
  EXPECT_NEAR(yard.hero->Position().z, 0.8f, 0.02f);
}
