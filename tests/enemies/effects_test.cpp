// What is seen of hits, comings and deaths.
#include "core/pool_extensions.h"
#include "enemies/enemy_effects_handler.h"
#include "engine/picture/particle_effect.h"
#include "engine/picture/renderer.h"
#include "tests/enemies/hunting_ground.h"

namespace game {
namespace {

// The members are set up in order: the slime is spawned first, and its handler is taken from it.
// Flash() reads the override on the renderer, so the checks see what is drawn and not what the
// handler believes.
struct Effects : HuntingGround {
  Ref<EnemyBase> slime = Spawn({0, 0, 30});
  Ref<EnemyEffectsHandler> effects = slime->effectsHandler;
  float Flash() const { return slime->GetInChildren<MeshRenderer>()->Overrides().Number(looks::Flash); }
};

TEST_F(Effects, AHitFlashesOnceAndEndsABlinking) {
  effects->PlayFlashing(1, 2, false);
  std::string seen;
  // Each step is 0.12 s and looks at its middle: 0.06, 0.18, 0.30 and so on. Two flashes in one
  // second change every 0.25 s, so no look falls on an edge.
  for (int i = 0; i < 10; ++i) {
    engine.Run(0.06);
    seen += Flash() > 0 ? '#' : '.';
    engine.Run(0.06);
  }
  EXPECT_EQ(seen, "##..##....");
  effects->PlayFlashing(1, 2, true);
  engine.Run(0.1);
  Strike(slime);
  // The strike replaces the blinking with a flash that starts at 1.25 and fades evenly. Half is
  // left after 0.1 s, so it is over after 0.2 s.
  EXPECT_FLOAT_EQ(Flash(), 1.25f);
  engine.Run(0.1);
  EXPECT_NEAR(Flash(), 0.625f, 0.08f);
  engine.Run(0.2);
  EXPECT_EQ(Flash(), 0);
}

TEST_F(Effects, WhoIsStruckAllTheTimeKeepsHisColours) {
  int pale = 0;
  // If each call began the flash anew, all 60 frames would be pale. The bounds ask for more than
  // 10 and fewer than 35.
  for (int i = 0; i < 60; ++i) {
    effects->PlayHitFlash();
    engine.Frame(1 / 60.0);
    pale += Flash() > 0;
  }
  EXPECT_GT(pale, 10);
  EXPECT_LT(pale, 35);
}

// Sparks come from where it was struck; a death leaves something that goes back to its pool.
TEST_F(Effects, AreWhereTheyHappen) {
  slime->effectsHandler->PlayHitEffect({1, 2, 3}, {1, 0, 0});
  const auto spark = slime->Owner().FindChild("Hit")->Get<ParticleEffect>();
  EXPECT_TRUE(spark->IsPlaying());
  EXPECT_EQ(spark->Position(), (Vector3{1, 2, 3}));
  // Counts by the owner's name, since other effects may carry the same helper.
  const auto poofs = [] {
    int count = 0;
    for (const auto& effect : FindAll<PooledEffectHelper>()) count += effect->Owner().Name() == "Death";
    return count;
  };
  EXPECT_EQ(poofs(), 0);
  slime->Die();
  EXPECT_EQ(poofs(), 1);
  engine.Run(3);
  EXPECT_EQ(poofs(), 0);
}

TEST_F(Effects, ADeathOfItsOwnStaysBehindUntilTheEnemyComesBack) {
  const auto object = MakeObject(R"({"from": "enemies/slime", "components": {"EnemyEffectsHandler": {
    "deathEffect": {"original": null}, "ownDeathEffect": "#Last"}},
    "children": [{"name": "Last", "position": [0, 1, 0], "components": {"ParticleEffect": {"playsByItself": false}}}]})");
  const auto enemy = object->Get<EnemyBase>();
  const auto last = object->FindChild("Last");
  const auto liveAndDie = [&](Vector3 place) {
    enemy->PrepareForSpawn(camp, place, {});
    enemy->InitData(&data, {});
    enemy->Die();
  };
  liveAndDie({4, 0, 0});
  // Switching off the enemy would also stop a child, so an effect that still plays must have left
  // its parent at the death.
  object->SetActive(false);
  EXPECT_TRUE(last->Get<ParticleEffect>()->IsPlaying());
  EXPECT_EQ(last->Position(), (Vector3{4, 1, 0}));
  object->SetPosition({8, 0, 0});
  object->SetActive(true);
  EXPECT_EQ(last->Parent(), object);
  EXPECT_EQ(last->Position(), (Vector3{8, 1, 0}));
  // The second death parts the two again. Destroying the enemy must then take the effect along,
  // although it is no longer below it.
  liveAndDie({8, 0, 0});
  Destroy(object);
  EXPECT_FALSE(last);
}

TEST_F(Effects, SparksFromAPoolComeFromTheEnemysMiddle) {
  const auto struck = MakeObject(R"({"components": {"EnemyEffectsHandler": {
    "pooledHitEffect": {"original": "attacks/effects/death", "localPosition": [0, 1, 0]}}}})");
  struck->SetPosition({4, 0, 0});
  // The point of the blow, (9, 9, 9), is ignored here: the spark's place is the enemy's (4, 0, 0)
  // plus the local (0, 1, 0). Only the direction is taken over.
  struck->Get<EnemyEffectsHandler>()->PlayHitEffect({9, 9, 9}, {1, 0, 0});
  const auto spark = FindAll<PooledEffectHelper>().back();
  EXPECT_EQ(spark->Position(), (Vector3{4, 1, 0}));
  EXPECT_NEAR(spark->Owner().Forward().x, 1, 1e-5f);
}

}  // namespace
}  // namespace game
