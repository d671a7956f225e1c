// The training yard of ./play --content tests/content --scene Training: a hero strikes dummies.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <sstream>

#include "combat/buffs/buff_kinds.h"
#include "combat/buffs/character_buffs.h"
#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "devtools/yards/training_yard.h"
#include "enemies/mind/enemy_ai.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "player/camera/gameplay_camera.h"
#include "player/health/player_health.h"
#include "player/health/player_health_ui.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "player/player_registry.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/player_weapon_instance.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {

// Lets heroes fight in a yard and checks blows, hits and lost health, stepping the engine without
// drawing. Each test that isn't skipped calls Enter first, since yard and hero are empty until
// then. The usual round is Reset, Choose, then Hold or Float, which gives the weapon whose events
// are counted. The hero stays the same from round to round, so whatever a round changes on him
// must be put back or set anew. Tests that leave pictures are steered by environment variables and
// switch drawing on for the frames they save.
class Training : public testing::Test {
 protected:
  Training() {
    ContentFiles::SetFolders({"content", "tests/content"});
    Loop::SetDrawing(false);
  }
  ~Training() override {
    ContentFiles::SetFolders({"content"});
    Loop::SetDrawing(true);
  }
  // Kept out of the constructor so that a test can first skip itself or open its window, before
  // the scene is loaded.
  void Enter() {
    const auto scene = Scenes::Load("Training");
    EXPECT_TRUE(engine.RunUntil([&] { return scene->Progress() == 1; }));
    engine.Run(0.1);
    yard = FindFirst<TrainingYard>();
    yard->Reset();
    hero = PlayerInstance::Instance();
  }

  engine::SteppedEngine engine;
  Ref<TrainingYard> yard;
  Ref<PlayerInstance> hero;
};

// Counts the blows of a weapon, and those that met something.
struct Tally {
  explicit Tally(const Ref<PlayerWeaponInstance>& weapon) {
    weapon->AttackExecuted.Add(&*weapon, [this](const WeaponAttackEventData&) { ++blows, hasMet = false; });
    // Only the first hit of a blow counts, however many follow. Blow, hit, hit, blow gives 2 blows
    // and 1 landed, so both numbers agree only if no blow went into the air.
    weapon->AttackHitEnemy.Add(&*weapon, [this](const WeaponHitEventData&) { landed += !std::exchange(hasMet, true); });
  }
  int blows = 0, landed = 0;
  bool hasMet = false;
};

}  // namespace

// At the end of each weapon's reach, whatever the hero looked at before.
TEST_F(Training, EveryBlowMeetsItsTarget) {
  using enum WeaponType;
  Enter();
  // With one dummy left, a blow can't be saved by a neighbour who happens to stand in its way.
  for (const auto& dummy : FindAll<TrainingDummy>()) dummy->Owner().SetActive(dummy->Owner().Name() == "Dummy4");
  const auto dummy = FindFirst<TrainingDummy>();
  // A dummy pushed back by the first blow would be out of reach for the next, as the hero is
  // placed at the very end of his range.
  dummy->Get<EnemyAI>()->knockBackForce = 0;
  // A hero left alone falls asleep after a while, which would disturb the count.
  hero->AnimationHandler->EnableSleep(false);
  // Nine kinds, four speeds, five frame rates and two directions make 360 rounds. The hard ones
  // are fast blows at few frames: at 15 a second a whole 0.07 seconds pass between two looks at
  // the blade.
  for (const WeaponType kind : {Sword, DualBlades, Axe, Hammer, Scythe, Gauntlet, Javelin, Katana, Stick})
    for (const float speed : {1.0f, 1.7f, 2.5f, 4.0f})
      for (const int framesPerSecond : {15, 24, 30, 45, 60})
        for (const float turned : {0.0f, 180.0f}) {
          SCOPED_TRACE(Format("{0}, speed {1}, {2} frames a second, turned by {3}", NameOf(kind), speed,
                              framesPerSecond, turned));
          // Steps of the chosen frame rate instead of the engine's usual one; a second at 30
          // frames is about 30 steps of 0.033.
          const auto run = [&](double seconds) {
            for (double passed = 0; passed < seconds; passed += 1.0 / framesPerSecond)
              engine.Frame(1.0 / framesPerSecond);
          };
          yard->Reset();
          yard->Choose(kind);
          hero->Stats->SetBaseValue(StatType::AttackSpeed, speed);
          const Tally tally(yard->Hold());
          // The range is counted to the dummy's edge, 0.4 from its middle, and 0.05 is left as a
          // margin: a range of 2 puts the hero 2.35 away.
          const float radius = 0.4f, distance = hero->Loadout->GetCurrentMainWeaponRange() + radius - 0.05f;
          hero->MovementController->TeleportTo(dummy->Position() - Vector3{0, 0, distance},
                                               Quaternion::Euler(0, turned, 0));
          // Who already faces the dummy gets time for at least three blows. Who looks away gets
          // just 0.4 seconds, so that the first blow, for which he has to turn, weighs in the
          // result.
          run(turned == 0 ? 3 : 0.4);
          // No new blow may begin now, but one under way gets a second to land. Cut off in the
          // middle, it would count as struck and not as landed.
          hero->AutoAttackController->SetAutoCombatState(false);
          run(1);
          // The next round needs him fighting by himself again.
          hero->AutoAttackController->SetAutoCombatState(true);
          EXPECT_GE(tally.blows, turned == 0 ? 3 : 1);
          EXPECT_EQ(tally.landed, tally.blows);
        }
}

// All estimates of damage count on it. What makes a hero faster counts in full, as long as it lasts.
TEST_F(Training, WeaponsHitAsOftenAsTheirConfigurationSays) {
  Enter();
  hero->AnimationHandler->EnableSleep(false);
  for (const auto& dummy : FindAll<TrainingDummy>()) dummy->Owner().SetActive(dummy->Owner().Name() == "Dummy1");
  const auto dummy = FindFirst<TrainingDummy>();
  dummy->Get<EnemyAI>()->knockBackForce = 0;
  constexpr float Seconds = 30;
  for (const auto& [name, kind] : EnumNames(WeaponType{})) {
    if (kind == WeaponType::None) continue;
    for (const bool floats : {false, true}) {
      yard->Reset();
      yard->Choose(kind);
      const auto weapon = floats ? yard->Float() : yard->Hold();
      // Lasts exactly as long as one measurement and adds 60 percent, which is the 1.6 of the
      // first round below.
      hero->Buffs->Apply<ConfigurableStatModifierBuff>(Seconds, [](ConfigurableStatModifierBuff& buff) {
        buff.Configure(std::vector{EquipmentStatBonus{StatType::AttackSpeed, StatModifierType::PercentAdd, 0.6f}});
      });
      // The order matters: the buff covers the first 30 seconds and has run out in the second,
      // which must be back at the plain speed.
      for (const float haste : {1.6f, 1.0f}) {
        dummy->Forget();
        engine.Run(Seconds);
        const float wanted = weapon->GetWeaponRuntimeData()->Config->WeaponStat.AttackSpeed * haste;
        // With a configured speed of 1 and a haste of 1.6, 48 blows are wanted in 30 seconds, and
        // 43 to 53 are accepted.
        EXPECT_NEAR(static_cast<float>(dummy->Blows()) / Seconds, wanted, 0.12f * wanted)
            << Format("{0} {1}, {2} times as fast", name, floats ? "floats" : "in the hands", haste);
      }
    }
  }
}

// With its blows, its shots and its spells, and both skills that a kind can have.
TEST_F(Training, EveryWeaponFightsByItself) {
  Enter();
  hero->AnimationHandler->EnableSleep(false);
  for (const auto& dummy : FindAll<TrainingDummy>()) dummy->Get<EnemyAI>()->knockBackForce = 0;
  for (const auto& [name, kind] : EnumNames(WeaponType{}))
    for (const bool floats : {false, true})
      for (const Rarity rarity : {Rarity::Epic, Rarity::Legendary}) {
        yard->Reset();
        // Not every kind need exist in both rarities; what the yard can't provide is passed over.
        if (!yard->Choose(kind, rarity)) continue;
        const auto weapon = floats ? yard->Float() : yard->Hold();
        SCOPED_TRACE(Format("{0}, {1}, {2}", name, NameOf(rarity), floats ? "floating" : "held"));
        int blows = 0, skillBlows = 0;
        weapon->AttackHitEnemy.Add(&*weapon,
                                   [&](const WeaponHitEventData& hit) { ++(hit.IsSkill ? skillBlows : blows); });
        engine.Run(6);
        EXPECT_GT(blows, 3);
        EXPECT_GT(skillBlows, 0);
        // Asked after each weapon, so that a problem is reported under the name of the one that
        // caused it.
        EXPECT_THAT(engine.TakeProblems(), testing::IsEmpty());
      }
}

// As many times as in the hands: their damage is made for that.
TEST_F(Training, FloatingBladesWhirlTwiceThroughWhomTheyMeet) {
  Enter();
  for (const auto& dummy : FindAll<TrainingDummy>()) dummy->Owner().SetActive(dummy->Owner().Name() == "Dummy1");
  for (const WeaponType kind : {WeaponType::DualBlades, WeaponType::Scythe, WeaponType::Stick})
    for (const bool floats : {false, true}) {
      yard->Reset();
      yard->Choose(kind, Rarity::Epic);
      const auto weapon = floats ? yard->Float() : yard->Hold();
      int hits = 0;
      // Adds 1 for a hit of the skill and 0 for an ordinary one, so the usual blows in between
      // don't matter.
      weapon->AttackHitEnemy.Add(&*weapon, [&](const WeaponHitEventData& hit) { hits += hit.IsSkill; });
      // Long enough for one whirl and too short for a second, which would bring the count to 4.
      engine.Run(5);
      EXPECT_EQ(hits, 2) << NameOf(kind) << (floats ? ", floating" : "");
    }
}

// On a hill above them, and at its foot.
TEST_F(Training, WhoStandsHigherOrLowerIsStruckToo) {
  Enter();
  hero->AnimationHandler->EnableSleep(false);
  for (const auto& dummy : FindAll<TrainingDummy>()) dummy->Owner().SetActive(dummy->Owner().Name() == "Dummy1");
  const auto dummy = FindFirst<TrainingDummy>();
  dummy->Get<EnemyAI>()->knockBackForce = 0;
  const auto hill = Instantiate(Templates::Get("stroll/block"));
  // Above zero the dummy stands on the hill and the hero at its foot, below zero they change
  // places.
  for (const float height : {-2.2f, -1.3f, 1.3f, 1.7f}) {
    hill->SetLocalScale({3, std::abs(height), 3});
    // Half its height up, the block rests on the ground. For 1.3 it reaches from z 0 to 3 with the
    // dummy at 0.4, just behind the edge; for -1.3 from -4.5 to -1.5 with the hero at -1.7.
    hill->SetPosition({0, std::abs(height) / 2, height > 0 ? 1.5f : -3.0f});
    dummy->StandAt({0, std::max(height, 0.0f), height > 0 ? 0.4f : -0.7f});
    for (const auto& [name, kind] : EnumNames(WeaponType{})) {
      if (kind == WeaponType::None) continue;
      yard->Reset();
      yard->Choose(kind);
      yard->Hold();
      // Level distance is 1 in both cases, so only the height differs.
      hero->MovementController->TeleportTo({0, std::max(-height, 0.0f), height > 0 ? -0.6f : -1.7f});
      engine.Run(3);
      EXPECT_GT(dummy->Blows(), 1) << Format("{0}, {1:0.#} higher", name, height);
    }
  }
}

TEST_F(Training, TwoHeroesStrikeOneAnother) {
  Enter();
  // With the dummies gone, lost health can only be the work of the other hero.
  for (const auto& dummy : FindAll<TrainingDummy>()) dummy->Owner().SetActive(false);
  yard->Hold();
  // Works as a switch: this call brings in a second hero, who is the last in the registry, and the
  // next one takes him away again.
  yard->Duel();
  const auto rival = PlayerRegistry::AllPlayers().back();
  EXPECT_NE(rival, hero);
  hero->MovementController->TeleportTo(rival->Position() + Vector3{0, 0, 2});
  engine.Run(2);
  for (const auto& fighter : {hero, rival}) {
    EXPECT_LT(fighter->Health->GetCurrentHealth(), fighter->Health->GetMaxHealth()) << fighter->Owner().Name();
  }
  yard->Duel();
  // A Ref to an object that is gone counts as false, so this shows that the rival was really
  // removed.
  EXPECT_FALSE(rival);
}

// PICTURES=/tmp build/test_app --gtest_filter=Training.Heroes   leaves a picture of a hero with each kind of weapon, as
// the player sees them: standing and running, in the hands and floating.
TEST_F(Training, Heroes) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  constexpr const char* Names[] = {"samurai", "barbarian", "assassin", "scarf", "solenne", "wrenna"};
  Window::Open({.width = 1500, .height = 1000, .shown = false});
  Enter();
  for (const auto& dummy : FindAll<TrainingDummy>()) dummy->Owner().SetActive(false);
  FindFirst<CanvasScaler>()->Owner().SetActive(false);
  std::vector<Ref<PlayerInstance>> heroes;
  for (const auto& [name, kind] : EnumNames(WeaponType{})) {
    if (!yard->Choose(kind)) continue;
    for (int row = 0; row < 3; ++row) {
      // Three heroes are made for each weapon, so the number grows by one after every third. Kinds
      // that the yard doesn't have leave no gap.
      const size_t number = heroes.size() / 3;
      // Eight weapons side by side, each with its three rows one behind the other, then the next
      // eight behind those. Number 9 in row 1 stands at x 1.7 * 1 - 6 = -4.3 and z 2.2 * 4 - 5.5 =
      // 3.3.
      const Vector3 place{1.7f * static_cast<float>(number % 8) - 6, 0,
                          2.2f * static_cast<float>(row + 3 * (number / 8)) - 5.5f};
      const auto wearer =
          Instantiate(Templates::Get(Format("characters/{0}", Names[number % 6])), place, {})->Get<PlayerInstance>();
      wearer->AutoAttackController->SetAutoCombatState(false);
      wearer->HealthUI->Owner().SetActive(false);
      // Row 0 stands and row 1 runs, both with the weapon in the hands; in row 2 it floats.
      yard->Give(*wearer, row == 2 ? WeaponMountMode::FloatingEquipped : WeaponMountMode::MainEquipped);
      wearer->MovementController->ApplyExternalMoveDirection({0, 0, row == 1 ? 0.2f : 0.0f});
      heroes.push_back(wearer);
    }
  }
  hero->Owner().SetActive(false);
  const auto camera = Camera::Main();
  // The camera follows the game by itself otherwise, and would leave the place given to it below.
  camera->Get<GameplayCamera>()->SetEnabled(false);
  engine.Run(0.9);
  camera->fieldOfView = 32;
  camera->Owner().SetPosition({0, 16, -18});
  camera->Owner().LookAt({0, 0, 0.7f});
  Loop::SetDrawing(true);
  engine.Frame();
  Window::SavePicture(Format("{0}/heroes.png", folder));
}

// PICTURES=/tmp KINDS="Sword Hammer" build/test_app --gtest_filter=Training.Films   leaves moments of their attacks
// there. RARITY=3 shows skills, AWAY=3 those that reach far, RUN=90 a hero who runs past his enemy, to the right of it.
TEST_F(Training, Films) {
  const char *const folder = std::getenv("PICTURES"), *const kinds = std::getenv("KINDS");
  if (!folder || !kinds) GTEST_SKIP();
  // A variable that isn't set gives the usual value, one that holds no number gives 0.
  const auto number = [](const char* name, double usual) {
    const char* const text = std::getenv(name);
    return text ? std::atof(text) : usual;
  };
  const double step = number("STEP", 0.04), far = number("FAR", 7), ahead = number("AHEAD", 0.8);
  const int moments = static_cast<int>(number("MOMENTS", 24));
  Window::Open({.width = 420, .height = 380, .shown = false});
  Enter();
  const auto camera = Camera::Main();
  camera->Get<GameplayCamera>()->SetEnabled(false);
  FindFirst<CanvasScaler>()->Owner().SetActive(false);
  std::istringstream words(kinds);
  for (std::string name; words >> name;) {
    yard->Reset();
    // A word that names no kind chooses nothing, and the film shows whatever the yard holds after
    // Reset.
    for (const auto& [kind, value] : EnumNames(WeaponType{}))
      if (kind == name) yard->Choose(value, static_cast<Rarity>(number("RARITY", 0)));
    const float away = static_cast<float>(number("AWAY", 0));
    hero->MovementController->TeleportTo({0, 0, -2 - away});
    std::getenv("FLOAT") ? yard->Float() : yard->Hold();
    // Has to come before each frame: the dummy is moved along with the runner, or he would soon
    // leave it behind.
    const auto run = [&] {
      if (!std::getenv("RUN")) return;
      hero->MovementController->ApplyExternalMoveDirection(
          Quaternion::Euler(0, static_cast<float>(number("RUN", 0)), 0) * Vector3::Forward());
      FindFirst<TrainingDummy>()->StandAt(hero->Position() + Vector3{0, 0, 2 + away});  // it keeps up with him
    };
    if (std::getenv("RUN"))
      for (const auto& dummy : FindAll<TrainingDummy>())
        dummy->Owner().SetActive(&*dummy == &*FindFirst<TrainingDummy>());
    for (double passed = 0; passed < number("LATER", 0); passed += 0.02) run(), engine.Frame();
    // The first picture should show the beginning of a blow. Floating weapons strike without the
    // hero's own attack, so there is nothing to wait for.
    EXPECT_TRUE(
        engine.RunUntil([&] { return std::getenv("FLOAT") || hero->CombatController->IsPerformingAttack(); }, 5));
    EXPECT_THAT(engine.TakeProblems(), testing::IsEmpty());
    for (int moment = 0; moment < moments; ++moment) {
      const Vector3 goal = hero->Position() + Vector3{0, 0.7f, static_cast<float>(ahead)};
      const Quaternion around = Quaternion::Euler(0, static_cast<float>(number("TURN", 0)), 0);
      const Quaternion above = Quaternion::Euler(static_cast<float>(number("ABOVE", 43)), 0, 0);
      // Steps back from the goal against the line of sight. With the usual 43 degrees and a
      // distance of 7 the camera is about 4.8 above the goal and 5.1 behind it.
      camera->Owner().SetPosition(goal + around * above * Vector3::Forward() * -static_cast<float>(far));
      camera->Owner().LookAt(goal);
      // Frames are counted as 0.02 seconds, and the 0.005 takes up rounding. A step of 0.04 gives
      // two frames, of which only the last is drawn, as only that one is saved.
      for (double passed = 0; passed < step - 0.005; passed += 0.02) {
        Loop::SetDrawing(passed + 0.02 >= step - 0.005);
        run();
        engine.Frame();
      }
      Window::SavePicture(Format("{0}/{1}_{2:D2}.png", folder, name, moment));
      Loop::SetDrawing(false);
    }
  }
}

// PICTURES=/tmp build/test_app --gtest_filter=Training.TwoHeroes*   leaves moments of their fight
TEST_F(Training, TwoHeroesFightEachOtherByThemselves) {
  // Without a folder the fight is still fought and checked, just not drawn.
  const char* const folder = std::getenv("PICTURES");
  if (folder) Window::Open({.width = 540, .height = 700, .shown = false});
  Enter();
  yard->Hold();
  yard->Spar();
  const auto rival = PlayerRegistry::AllPlayers().back();
  ASSERT_NE(rival, hero);
  for (int moment = 0; moment < 8; ++moment) {
    engine.Run(1);
    if (!folder) continue;
    Loop::SetDrawing(true);
    engine.Frame();
    Loop::SetDrawing(false);
    Window::SavePicture(Format("{0}/spar_{1}.png", folder, moment));
  }
  EXPECT_LT(hero->Health->GetHealthPercentage(), 1);
  EXPECT_LT(rival->Health->GetHealthPercentage(), 1);
  // Ends the sparring. The hero must then stand still and not run on with the last direction he
  // was given.
  yard->Spar();
  engine.Run(1.5);
  EXPECT_EQ(hero->MovementController->CurrentMoveAmount(), 0);
  Window::Close();
}
