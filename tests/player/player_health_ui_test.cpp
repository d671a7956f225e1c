#include "player/health/player_health_ui.h"

#include "engine/content/templates.h"
#include "tests/player/hero_fixture.h"

using namespace game;

namespace {

class HealthBar : public HeroTest {
 protected:
  HealthBar() {
    bar = engine::Instantiate(engine::Templates::Get<PLayerHealthUIVer2>("widgets/health_bar"), player->Owner());
    engine.Run(0.1);
  }
  void SetMaximum(float health) {
    player->Stats->SetBaseValue(StatType::MaxHealth, health);
    player->Health->ResetHealth();
  }
  void Lose(float health) { player->Health->ObjectTakeDamage(health, enemy); }
  Ref<SceneObject> Part(const char* name) { return bar->Owner().FindChild(std::string("Container") + name); }
  // Of a full bar.
  float Share(const char* part) { return Part(part)->Get<RectTransform>()->SizeDelta().x / 192; }
  bool IsDraining() { return Part("/Sub")->Get<Image>()->IsEnabled(); }
  float Alpha() { return Part("")->Get<CanvasGroup>()->Alpha(); }

  Ref<EnemyBase> enemy = MakeEnemy();
  Ref<PlayerInstance> player = MakeHero<PlayerHealth>();
  Ref<PLayerHealthUIVer2> bar;
};

}  // namespace

TEST_F(HealthBar, WhatWasLostDrainsBehindWhatIsLeft) {
  EXPECT_EQ(Alpha(), 0);
  Lose(40);
  EXPECT_FLOAT_EQ(Share("/Main"), 0.6f);
  EXPECT_FLOAT_EQ(Share("/Sub"), 1);
  EXPECT_EQ(Alpha(), 1);
  engine.Run(0.5);
  const float drained = Share("/Sub");
  EXPECT_GT(drained, 0.6f);
  EXPECT_LT(drained, 0.9f);
  Lose(20);  // goes on from there
  EXPECT_FLOAT_EQ(Share("/Sub"), drained);
  engine.Run(0.9);
  EXPECT_FALSE(IsDraining());
  player->Health->Heal(10);
  EXPECT_FALSE(IsDraining());
  engine.Run(2);
  EXPECT_FLOAT_EQ(Alpha(), 0.5f);
  player->Health->Heal(100);
  engine.Run(0.6);
  EXPECT_EQ(Alpha(), 0);
}

TEST_F(HealthBar, TheNumberFollowsEveryDigitThatIsSeen) {
  const auto number = [&] { return Part("/Number")->Get<Text>()->GetText(); };
  SetMaximum(1234);
  const std::string most = number();
  Lose(1234 - 123);  // the same first digits
  EXPECT_EQ(number(), "123");
  EXPECT_NE(number(), most);
}

TEST_F(HealthBar, AHitIsCutShortByHidingAndByTheEnd) {
  const Vector3 size = Part("")->LocalScale();
  Lose(10);
  EXPECT_GT(Part("")->LocalScale().x, size.x);
  bar->ShowHealthBar(false);
  EXPECT_EQ(Part("")->LocalScale(), size);
  EXPECT_FALSE(Part("")->IsActive());
  bar->ShowHealthBar(true);
  Lose(10);
  engine::Destroy(Ref<SceneObject>(player->Owner()));
  engine.Run(1);
  EXPECT_TRUE(engine.Problems().empty());
}
