/*
 * Plays particle effects and trails in stepped time and checks how many particles live, what their
 * bounds are and whether they count as playing. Make turns a JSON text into a design, instantiates
 * it and hands back the copy's effect. The tests then steer that effect directly and let frames
 * pass through engine_, whose clock decides what is born and what has faded.
 */
#include "engine/picture/particle_effect.h"

#include <gtest/gtest.h>

#include "engine/content/templates.h"
#include "engine/picture/line.h"
#include "tests/support/stepped_engine.h"

namespace engine {
namespace {

// Effects play without a window just the same.
class Effects : public testing::Test {
 protected:
  Effects() { Scene::Make("Test")->Wake(); }

  static Ref<ParticleEffect> Make(const std::string& fields, Ref<SceneObject> parent = {}) {
    const JsonDocument document =
        JsonDocument::Parse(R"({"name": "Effect", "components": {"ParticleEffect": )" + fields + "}}");
    ObjectBuilder builder("test");
    // AddShape leaves fields waiting, so they are filled until none is left; a copy made sooner
    // would miss settings.
    const Ref<SceneObject> made = builder.AddShape(document.Root());
    while (builder.WaitingFields()) builder.FillNext();
    const Ref<SceneObject> copy = Instantiate(made, parent);
    // The design goes once it has been copied, so that the copy alone plays.
    Destroy(made);
    return copy->Get<ParticleEffect>();
  }
  // Members are built before the constructor's body runs, so the engine is there when the scene is
  // made.
  SteppedEngine engine_;
};

TEST_F(Effects, PlayForTheirDurationAndFadeWithTheirParticles) {
  const Ref<ParticleEffect> effect =
      Make(R"({"duration": 0.5, "lifetime": 1, "bursts": [{"count": 5}, {"time": 0.3, "count": 2}], "rate": 20})");
  EXPECT_TRUE(effect->IsPlaying());  // by itself, when switched on
  engine_.Run(0.12);
  // The first burst gives 5, and a rate of 20 for 0.12 seconds gives 2.4, of which 2 are whole.
  EXPECT_EQ(effect->Count(), 5u + 2);
  engine_.Run(0.3);
  // At 0.42 seconds the second burst has come too, and 20 * 0.42 makes 8 whole ones.
  EXPECT_EQ(effect->Count(), 7u + 8);
  engine_.Run(1);
  // At 1.42 seconds emission has been over since 0.5, but what was born near 0.5 lives until about
  // 1.5.
  EXPECT_TRUE(effect->IsPlaying());  // its last ones are still there
  engine_.Run(0.2);
  EXPECT_FALSE(effect->IsPlaying() || effect->IsAlive());
  effect->Play();
  engine_.Frame();
  EXPECT_EQ(effect->Count(), 5u);
}

TEST_F(Effects, StopClearAndRestartReachThoseBelow) {
  const Ref<ParticleEffect> parent =
      Make(R"({"playsByItself": false, "loops": true, "lifetime": 1, "bursts": [{"count": 3}]})");
  const Ref<ParticleEffect> child =
      Make(R"({"playsByItself": false, "loops": true, "lifetime": 1, "bursts": [{"count": 4}]})",
           Ref<SceneObject>(parent->Owner()));
  const auto counts = [&] { return std::pair(parent->Count(), child->Count()); };
  engine_.Frame();
  EXPECT_EQ(counts(), std::pair(0ul, 0ul));
  parent->Play();
  parent->Play();  // goes on, and doesn't begin anew
  engine_.Frame();
  EXPECT_EQ(counts(), std::pair(3ul, 4ul));

  parent->Stop();
  EXPECT_FALSE(parent->IsPlaying() || child->IsPlaying());
  EXPECT_EQ(counts(), std::pair(3ul, 4ul));  // what is there may fade
  parent->Restart();
  EXPECT_EQ(counts(), std::pair(0ul, 0ul));
  engine_.Frame();
  EXPECT_EQ(counts(), std::pair(3ul, 4ul));
  // With false the child is left out, so its 4 stay while the parent's 3 vanish at once.
  parent->Stop(false, StopKind::AndClear);
  EXPECT_EQ(counts(), std::pair(0ul, 4ul));
  EXPECT_TRUE(parent->IsAlive());  // its child is
  child->Owner().SetActive(false);
  EXPECT_FALSE(parent->IsAlive());
}

TEST_F(Effects, EmitOnDemandUpToTheMost) {
  const Ref<ParticleEffect> effect =
      Make(R"({"playsByItself": false, "most": 12, "lifetime": 0.2, "size": 1, "speed": 0})");
  effect->EmitAt({40, 0, 0}, 90);
  EXPECT_GT(effect->WorldBounds().max.x, 40);
  effect->Emit(30);
  EXPECT_EQ(effect->Count(), 12u);
  effect->SetSimulationSpeed(2);
  // At double speed 0.12 seconds count as 0.24, more than the lifetime of 0.2.
  engine_.Run(0.12);
  EXPECT_EQ(effect->Count(), 0u);
}

TEST_F(Effects, GrowWithTheirObject) {
  const Ref<ParticleEffect> effect =
      Make(R"({"playsByItself": false, "size": 1, "speed": 2, "lifetime": 5, "drag": 0})");
  effect->Owner().SetLocalScale({1, 3, 1});
  effect->Emit(1);
  engine_.Run(1);
  const Bounds bounds = effect->WorldBounds();
  // The scale of 3 turns a speed of 2 into 6 units after a second, and half of a size of 3 adds
  // 1.5.
  EXPECT_NEAR(bounds.max.y, 6 + 1.5f, 0.01f);  // three times as fast, and as large
}

TEST_F(Effects, TrailsStayWhereTheyWereDrawnAndFade) {
  const Ref<SceneObject> object = SceneObject::Make("Blade");
  const Ref<Trail> trail = object->Add<Trail>();
  trail->SetSeconds(0.5f);
  for (int i = 0; i < 10; ++i) {
    object->SetPosition({static_cast<float>(i), 0, 0});
    engine_.Frame();
  }
  EXPECT_EQ(trail->WorldBounds().min.x, 0);
  EXPECT_EQ(trail->WorldBounds().max.x, 9);
  engine_.Run(0.4);
  // The object rests at 9 while the oldest pieces outlive their half second, so the tail draws in
  // from 0.
  EXPECT_GE(trail->WorldBounds().min.x, 4);
  trail->SetEmitting(false);
  object->SetPosition({100, 0, 0});
  // A trail that no longer emits doesn't follow its object to 100.
  EXPECT_EQ(trail->WorldBounds().max.x, 9);
  trail->Clear();
  EXPECT_EQ(trail->WorldBounds().min.x, 100);  // nothing is left but its object
}

}  // namespace
}  // namespace engine
