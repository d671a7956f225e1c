// To look at them: PICTURES=/tmp build/test_player --gtest_filter=DamageNumbers.*
#include <cstdlib>

#include "engine/content/templates.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "engine/screen/text.h"
#include "engine/space/navigation.h"
#include "player/effects/damage_number.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/allocations.h"
#include "tests/support/made_object.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Sets up a hero, a notifier that turns damage events into numbers, and a camera to judge them
// from. The tests raise the events directly, so no fight is needed. Normal and critical hits share
// one template here, and only Slash has a sprite.
class DamageNumbers : public HeroTest {
 protected:
  DamageNumbers() {
    if (std::getenv("PICTURES")) Window::Open({.width = 900, .height = 900, .shown = false, .samples = 4});
    engine::MakeObject(R"({"components": {"EnemyDamageNotifier": {
      "normalDmgText": "world/damage_number", "criticalDmgText": "world/damage_number",
      "damageTypeSpriteEntries": [{"damageType": "Slash", "spriteName": "things/slash"}]}}})");
    const auto camera = SceneObject::Make("camera")->Add<Camera>();
    camera->Owner().SetPosition({0, 6, -8});
    camera->Owner().LookAt({0, 1, 1});
  }
  ~DamageNumbers() override { Window::Close(); }
  // The order is that of FindAll, so several texts are best compared without regard to order.
  static std::vector<std::string> Shown() {
    std::vector<std::string> texts;
    for (const auto& number : FindAll<DamageNumber>())
      texts.push_back(number->GetInChildren<engine::Text>()->GetText());
    return texts;
  }
  // Initialised before the constructor's body runs, so the hero is there before the notifier and
  // the camera are made.
  Ref<PlayerInstance> player = MakeHero<PlayerHealth>();
};

}  // namespace

TEST_F(DamageNumbers, AppearAndGo) {
  const Ref<EnemyBase> enemy = MakeEnemy({0, 0, 2});
  // 999.6 is rounded to 1000, and a type of None gets no sprite.
  GameplayEventManager::OnPlayerDealDamage(enemy, 999.6f, false, DamageType::None);
  GameplayEventManager::OnPlayerDealDamage(enemy, 2'500'000, true, DamageType::Slash);
  // Damage that the hero suffers is coloured, whether an enemy or another player deals it; damage
  // he deals is not.
  GameplayEventManager::OnEnemyDealDamage(enemy, 12, false, DamageType::Slash);
  const auto rival = SceneObject::Make("rival")->Add<PlayerInstance>();
  GameplayEventManager::OnPLayerReceiveDamageFromOtherPlayer(player, 7, true, DamageType::Slash, rival);
  EXPECT_THAT(Shown(), testing::UnorderedElementsAre("1000", "<sprite name=\"things/slash\">2.5M",
                                                     "<sprite name=\"things/slash\" color=#FF4040FF>12",
                                                     "<sprite name=\"things/slash\" color=#FF4040FF>7"));
  if (const char* const folder = std::getenv("PICTURES")) {
    Instantiate(Templates::Get("figures/biped"), {0, 0, 2}, Quaternion::Euler(0, 160, 0));
    Instantiate(Templates::Get("figures/biped"), player->Position(), {});
    engine.Run(0.25);
    Window::SavePicture(Format("{0}/damage-numbers.png", folder));
  }
  engine.Run(1.1);
  EXPECT_THAT(Shown(), ElementsAre());
  GameplayEventManager::OnPlayerDealDamage(player->Health, 5, false, DamageType::None);  // no enemy
  EXPECT_THAT(Shown(), ElementsAre());
}

TEST_F(DamageNumbers, OneStandsWhereItWasAskedFor) {
  const Ref<EnemyBase> enemy = MakeEnemy({0, 0, 2});
  // Returns the depth at which a new number appears. It is read before the engine runs, and the
  // run then outlasts the number, so the next call finds only its own.
  const auto far = [&] {
    GameplayEventManager::OnPlayerDealDamage(enemy, 5, false, DamageType::None);
    const auto numbers = FindAll<DamageNumber>();
    const float z = numbers.back()->Position().z;
    engine.Run(1.1);
    return z;
  };
  GameplayEventManager::OnGetDisplayDamagePos({0, 1, 7});
  // The place asked for holds for one number: the first stands at 7, the next is back at the
  // enemy's 2.
  EXPECT_EQ(far(), 7);
  EXPECT_EQ(far(), 2);
  GameplayEventManager::OnGetDisplayDamagePos({0, 1, 7});
  // Shows no number, since the target is no enemy, but still uses up the place.
  GameplayEventManager::OnPlayerDealDamage(player->Health, 5, false, DamageType::None);
  EXPECT_EQ(far(), 2) << "that place was for another one";
}

TEST_F(DamageNumbers, EachCanBeReadBesideThoseOfItsNeighbours) {
  for (const float x : {-0.8f, 0.0f, 0.8f}) {
    const Ref<EnemyBase> enemy = MakeEnemy({x, 0, 2});
    for (const float damage : {284.0f, 86.0f, 1234.0f})
      GameplayEventManager::OnPlayerDealDamage(enemy, damage, damage > 1000, DamageType::None);
  }
  // Lets the numbers move apart first; they are judged in the middle of their lives, as they are
  // gone after 1.1.
  engine.Run(0.4);
  const auto numbers = FindAll<DamageNumber>();
  ASSERT_EQ(numbers.size(), 9u);
  const SceneObject& eye = Camera::Main()->Owner();
  const auto widthOf = [](const DamageNumber& number) {
    return number.GetInChildren<engine::Text>()->PreferredWidth() * number.Owner().LocalScale().x;
  };
  for (const auto& one : numbers)
    for (const auto& other : numbers) {
      // Stops at the number itself, so each pair is compared once: 36 pairs for nine numbers.
      if (one == other) break;
      constexpr float LeastLine = 0.35f;
      const Vector3 way = other->Position() - one->Position();
      // The distance between centres at which two texts just touch. Widths of 1 and 0.6 give 0.8,
      // and with the 5 percent of overlap allowed below, more than 0.76 along the camera's right
      // is enough; otherwise they must differ in height by more than LeastLine.
      const float apart = (widthOf(*one) + widthOf(*other)) / 2;
      EXPECT_TRUE(std::abs(Dot(way, eye.Right())) > 0.95f * apart || std::abs(Dot(way, eye.Up())) > LeastLine);
    }
}

TEST_F(DamageNumbers, NoneLiesOnTheHerosFace) {
  const Ref<EnemyBase> enemy = MakeEnemy({0, 0.3f, -0.4f});  // between him and the camera
  GameplayEventManager::OnPlayerDealDamage(enemy, 1234, false, DamageType::None);
  engine.Run(0.4);
  const auto seen = [](Vector3 place) { return Camera::Main()->ToViewport(place); };
  const Vector3 number = seen(FindAll<DamageNumber>().front()->Position());
  const Vector3 face = seen(player->Position() + Vector3{0, 1.25f, 0}),
                top = seen(player->Position() + Vector3{0, 1.6f, 0});
  // The face is taken as a square on the screen, reaching as far to each side as from the face to
  // the top of the head. The number's centre must lie outside it.
  EXPECT_TRUE(std::abs(number.x - face.x) > top.y - face.y || std::abs(number.y - face.y) > top.y - face.y);
}

TEST_F(DamageNumbers, AStormOfThemAllocatesNothing) {
  const Ref<EnemyBase> enemy = MakeEnemy({0, 0, 2});
  const auto storm = [&] {
    // The amounts differ, from about 1.23 to 4.18 million, and every fourth hit is critical, so 15
    // of the 60 are.
    for (int i = 0; i < 60; ++i)
      GameplayEventManager::OnPlayerDealDamage(enemy, 1234567.0f + 5e4f * static_cast<float>(i), i % 4 == 0,
                                               DamageType::Slash);
    engine.Run(1.1);
  };
  Navigation::BuildNow();
  // Two storms fill whatever is kept for reuse. Each runs until its numbers are gone, so the
  // counted one starts from the same state.
  storm(), storm();
  const Allocations allocations;
  storm();
  EXPECT_EQ(allocations.Count(), 0);
}
