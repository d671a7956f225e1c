/*
 * Checks three displays of a hero's health: the bar attached to the character, the fill on the
 * screen and the league bar with its numbers. Health is changed through the real PlayerHealth, and
 * the results are read from the widgets' named parts. Draining, fading and flashing take time, so
 * the engine has to run between a change and its expectation.
 */
#include "player/health/player_health_ui.h"

#include "engine/content/templates.h"
#include "player/health/player_health_fill_ui.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/made_object.h"

using namespace game;

namespace {

class HealthBar : public HeroTest {
 protected:
  HealthBar() {
    bar = engine::Instantiate(engine::Templates::Get<PLayerHealthUIVer2>("widgets/health_bar"), player->Owner());
    engine.Run(0.1);
  }
  // The reset makes the hero full under the new maximum, whatever it had lost before.
  void SetMaximum(float health) {
    player->Stats->SetBaseValue(StatType::MaxHealth, health);
    player->Health->ResetHealth();
  }
  void Lose(float health) {
    player->Health->EndInvincibility();
    player->Health->ObjectTakeDamage(health, enemy);
  }
  // An empty name gives the container itself, "/Main" the part below it.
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
  // 100 - 40 - 20 + 10 = 50 points. Healing must not start a drain, and after a while at rest the
  // bar stays half visible; once full it vanishes.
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
  EXPECT_EQ(number(), "1.23K");
  Lose(1234 - 123);  // the same first digits
  EXPECT_EQ(number(), "123");
}

TEST_F(HealthBar, AHitIsCutShortByHidingAndByTheEnd) {
  const Vector3 size = Part("")->LocalScale();
  Lose(10);
  EXPECT_GT(Part("")->LocalScale().x, size.x);
  // Hides the bar while the hit still enlarges it; the old size must be back at once, or the bar
  // would return too large.
  bar->ShowHealthBar(false);
  EXPECT_EQ(Part("")->LocalScale(), size);
  EXPECT_FALSE(Part("")->IsActive());
  bar->ShowHealthBar(true);
  Lose(10);
  // The bar is a child of the hero and goes with it in the middle of a hit; the following second
  // lets whatever is left of the effect run out.
  engine::Destroy(Ref<SceneObject>(player->Owner()));
  engine.Run(1);
}

TEST_F(HealthBar, IsItsOwnersAlone) {
  const Color team{0, 0.5f, 1};
  bar->SetHealthBarColor(team);
  Lose(10);
  const auto rival = MakeHero<PlayerHealth>("rival", {5, 0, 0});
  // Another hero's death must not hide this bar, while its own does so at the end.
  rival->Health->ObjectTakeDamage(1000, enemy);
  EXPECT_TRUE(Part("")->IsActive());
  engine.Run(1);
  EXPECT_EQ(Part("/Main")->Get<Image>()->GetColor(), team) << "also after the flash";
  Lose(1000);
  EXPECT_FALSE(Part("")->IsActive());
}

TEST_F(HealthBar, OnTheScreenFollowsAtOnceAndThenSlowly) {
  const auto screen = MakeObject(R"({"from": "widgets/health_fill", "components": {"Canvas": {}}})");
  const auto left = screen->FindChild("Left")->Get<Image>(), lost = screen->FindChild("Lost")->Get<Image>();
  engine.Run(0.1);
  EXPECT_EQ(left->FillAmount(), 1);
  Lose(50);
  engine.Run(0.1);
  EXPECT_NE(left->GetColor(), Color()) << "it hurts";
  engine.Run(0.08);
  EXPECT_FLOAT_EQ(left->FillAmount(), 0.5f);
  EXPECT_EQ(left->GetColor(), Color());
  EXPECT_EQ(lost->FillAmount(), 1);
  engine.Run(0.6);
  EXPECT_FLOAT_EQ(lost->FillAmount(), 0.5f);

  // The hero keeps its half, now 100 of 200, and the healing stops at 200.
  player->Stats->SetBaseValue(StatType::MaxHealth, 200);
  player->Health->Heal(1000);
  engine.Run(0.05);
  EXPECT_NE(lost->GetColor(), Color()) << "it does good";
  engine.Run(0.8);
  EXPECT_FLOAT_EQ(lost->FillAmount(), 1);
}

TEST_F(HealthBar, OfALeagueCountsThePoints) {
  const auto screen = MakeObject(R"({"from": "widgets/league_health_bar", "components": {"Canvas": {}}})");
  engine.Run(0.1);
  SetMaximum(2500);
  Lose(999.5f);
  // 2500 - 999.5 leaves 1500.5: the label rounds up, the fill uses the exact value. The lines
  // repeat once for 1000 points, so 2.5 times.
  EXPECT_EQ(screen->FindChild("Label")->Get<Text>()->GetText(), "1501 / 2500");
  EXPECT_FLOAT_EQ(screen->FindChild("Fill")->Get<Image>()->FillAmount(), 1500.5f / 2500);
  EXPECT_FLOAT_EQ(screen->FindChild("Lines")->Get<RawImage>()->Part().width, 2.5f);
}
