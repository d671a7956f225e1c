// What enemies have of their health: wounds that close, the stages of a fight, and what is seen over their heads.
//   PICTURES=/tmp build/test_enemies --gtest_filter=HealthBars.Pictures
#include <cstdlib>

#include "config/config_holder.h"
#include "core/game_events.h"
#include "culling/distance_cullable_object.h"
#include "enemies/enemy_base.h"
#include "enemies/health/enemy_health_fill_ui.h"
#include "enemies/health/enemy_phases_tracker.h"
#include "enemies/mind/enemy_state_machine.h"
#include "engine/content/scenes.h"
#include "engine/picture/window.h"
#include "engine/screen/text.h"
#include "tests/enemies/hunting_ground.h"
#include "tests/support/stepped_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Keeps the hero 45 m away, still on the field, which reaches 50 m from its middle. The data is
// changed before any enemy is spawned, since Spawn() hands it over; the stat added here heals 10
// health a second.
class EnemyHealth : public HuntingGround {
 protected:
  EnemyHealth() {
    PutHero({0, 0, 45});
    data.ID = 7;
    data.BaseStats.push_back({StatType::HealthRegen, 10});
  }
  // Nobody to fight, and no will of its own.
  Ref<EnemyBase> SpawnAlone(const char* kind = "enemies/slime") {
    const auto enemy = Spawn({}, kind);
    // Without its mind the enemy changes state only when a test says so, which matters because the
    // healing depends on the state.
    enemy->enemyAI->SetEnabled(false);
    engine.Run(0.1);
    return enemy;
  }
  // Takes health directly without an attacker, so no resistance of a damage type has to be
  // reckoned with.
  static void Wound(const Ref<EnemyBase>& enemy, float damage) { enemy->ObjectTakeDamage(damage, nullptr); }
  float HealedWithin(const Ref<EnemyBase>& enemy, double seconds) {
    const float before = enemy->CurrentHealth();
    engine.Run(seconds);
    return enemy->CurrentHealth() - before;
  }
};

// Collects the phases told while act runs. The listener refers to the local vector, so it has to
// be removed before returning. RemoveAll takes away any other listeners as well.
std::vector<int> Told(EnemyPhasesTracker& phases, const std::function<void()>& act) {
  std::vector<int> told;
  phases.OnPhaseChange.Add(&phases, [&](int phase) { told.push_back(phase); });
  act();
  phases.OnPhaseChange.RemoveAll();
  return told;
}

}  // namespace

TEST_F(EnemyHealth, WoundsCloseAWhileAfterTheLastBlow) {
  const auto enemy = SpawnAlone();
  Wound(enemy, 60);
  EXPECT_EQ(HealedWithin(enemy, 2.9), 0);
  // Healing starts 3 s after the blow. These checks reach 4.0 s, so one second of healing at 10 a
  // second is seen.
  EXPECT_NEAR(HealedWithin(enemy, 1.1), 10, 1.5);

  Wound(enemy, 1);
  // The wound just before starts a new pause, and this event ends it at once: a full second heals
  // 10.
  GameEvents::OnRegenCooldownSkipped();  // the hero fell
  EXPECT_NEAR(HealedWithin(enemy, 1), 10, 1.5);

  Wound(enemy, 20);
  enemy->stateMachine->ChangeState(EnemyState::Return);  // the hero got away
  // Turning back leaves a shorter pause: of these 2 s only about one heals. Further wounds on the
  // way back start no pause at all.
  EXPECT_NEAR(HealedWithin(enemy, 2), 10, 1.5);
  Wound(enemy, 1);
  EXPECT_GT(HealedWithin(enemy, 1), 8) << "no pause on the way back";
  // Leaving Return brings the long pause back, although the last wound was more than a second ago.
  enemy->stateMachine->ChangeState(EnemyState::Chase);
  EXPECT_EQ(HealedWithin(enemy, 2.9), 0) << "but when it turns around";
}

TEST_F(EnemyHealth, WhoComesBackFindsItWhole) {
  const auto enemy = SpawnAlone();
  Wound(enemy, 30);
  // Empties what the wound itself reported, so the check below sees only what switching off adds.
  // The health is filled up without telling the spawner.
  camp->Take();
  enemy->Owner().SetActive(false);
  EXPECT_EQ(enemy->CurrentHealth(), 100);
  EXPECT_THAT(camp->Take(), ElementsAre()) << "what is stored of its wounds stays";
}

TEST_F(EnemyHealth, AFightHasStages) {
  const auto enemy = MakeObject(R"({"components": {"EnemyBase": {"maxHealth": 1000}, "EnemyPhasesTracker": {
      "healthBasedPhases": [{"phase": 2, "valueThreshold": 600}, {"phase": 3, "valueThreshold": 300}]}}})")
                         ->Get<EnemyBase>();
  EnemyPhasesTracker& phases = *enemy->Get<EnemyPhasesTracker>();
  const auto live = [&] {
    enemy->PrepareForSpawn(camp, {}, {});
    // Without data the maxHealth of 1000 from the component stays in force.
    enemy->InitData(nullptr, {});
  };
  EXPECT_THAT(Told(phases, live), ElementsAre());
  // Thresholds are health that is left: 700 is still above 600. The next wound leaves 250, which
  // is below 600 and 300, so both phases are told in their order.
  EXPECT_THAT(Told(phases, [&] { Wound(enemy, 300); }), ElementsAre());
  EXPECT_THAT(Told(phases, [&] { Wound(enemy, 450); }), ElementsAre(2, 3)) << "both at once";
  // Phase 3 is the last one, so ToNextPhase has nowhere to go and tells nothing.
  EXPECT_THAT(Told(phases, [&] { Wound(enemy, 10), phases.ToNextPhase(); }), ElementsAre());
  EXPECT_TRUE(phases.IsPhaseActive(3));
  // A new life tells phase 1 only because the last one ended in phase 3. The very first life began
  // in phase 1 and told nothing.
  EXPECT_THAT(Told(phases, live), ElementsAre(1));
  // Phase 2 is entered by hand at full health. Falling to 500 later crosses its threshold of 600,
  // but it is already active.
  EXPECT_THAT(Told(phases, [&] { phases.ToNextPhase(), Wound(enemy, 500); }), ElementsAre(2)) << "not twice";
}

TEST_F(EnemyHealth, TheStagesOfAStrongerOneLastAsMuchLonger) {
  const auto enemy = MakeObject(R"({"components": {"CharacterStats": {"_database": "enemy"}, "EnemyBase": {},
      "EnemyPhasesTracker": {"healthBasedPhases": [{"phase": 2, "valueThreshold": 600}]}}})")
                         ->Get<EnemyBase>();
  const EnemyPhasesTracker& phases = *enemy->Get<EnemyPhasesTracker>();
  const EnemyData data{.BaseStats = {{StatType::MaxHealth, 1000}}};
  // With strength 1 the enemy has 610 left after the first wound and 590 after the second, on
  // either side of 600. With strength 3 it has 1830 and 1770, so the threshold must have grown to
  // 1800.
  for (const float strength : {1, 3}) {
    enemy->InitData(&data, {});
    enemy->ScaleStatBaseValue(StatType::MaxHealth, strength);
    enemy->PrepareForSpawn(camp, {}, {});
    Wound(enemy, 390 * strength);
    EXPECT_TRUE(phases.IsPhaseActive(1)) << strength;
    Wound(enemy, 20 * strength);
    EXPECT_TRUE(phases.IsPhaseActive(2)) << strength;
  }
}

TEST_F(EnemyHealth, StagesMayComeWithTime) {
  const auto enemy = MakeObject(R"({"components": {"EnemyBase": {}, "EnemyPhasesTracker": {
      "timeBased": true, "timeBasedPhases": [{"phase": 2, "valueThreshold": 5}]}}})");
  EnemyPhasesTracker& phases = *enemy->Get<EnemyPhasesTracker>();
  // Time before InitData doesn't count: phase 1 still holds 7.9 s after the enemy was made, and
  // phase 2 comes 5 s after InitData.
  engine.Run(3);
  enemy->Get<EnemyBase>()->InitData(nullptr, {});
  engine.Run(4.9);
  EXPECT_TRUE(phases.IsPhaseActive(1));
  engine.Run(0.2);
  EXPECT_TRUE(phases.IsPhaseActive(2));
}

TEST_F(EnemyHealth, TheBarIsSeenWhileAnEnemyIsWounded) {
  const auto enemy = SpawnAlone();
  // The bar starts hidden, so the search has to include inactive objects.
  const auto bar = enemy->GetInChildren<EnemyHealthFillUI>(Search::WithInactive);
  const auto fill = [&](const char* part) { return bar->Owner().FindChild(part)->Get<Image>()->FillAmount(); };
  EXPECT_FALSE(bar->IsHealthBarShown());
  Wound(enemy, 50);
  EXPECT_TRUE(bar->IsHealthBarShown());
  engine.Run(0.25);
  EXPECT_FLOAT_EQ(fill("Left"), 0.5f);
  // Two fills lie over each other: one drops to the new health soon, the other waits and then
  // follows, which leaves the loss visible in between.
  EXPECT_FLOAT_EQ(fill("Lost"), 1) << "it shows what was lost";
  engine.Run(0.6);
  EXPECT_FLOAT_EQ(fill("Lost"), 0.5f);
  engine.Run(1.9);
  EXPECT_TRUE(bar->IsHealthBarShown());

  const auto culling = enemy->Get<DistanceCullableObject>();
  culling->SetVisible(false);
  // Culled enemies show no bar even when wounded. The fill must still be right when they come into
  // sight: 100 - 50 - 10 leaves 0.4. No healing has begun, as only 2.75 s passed since the first
  // wound.
  Wound(enemy, 10);
  EXPECT_FALSE(bar->IsHealthBarShown());
  culling->SetVisible(true);
  EXPECT_FLOAT_EQ(fill("Left"), 0.4f);
  Wound(enemy, 1);
  EXPECT_TRUE(bar->IsHealthBarShown());
  enemy->Heal(100);
  engine.Run(2);
  EXPECT_FALSE(bar->IsHealthBarShown()) << "it is whole again";
  // The health falls from 100 to 60 here, but because of a new maximum. The bar must not take that
  // for a wound.
  data.BaseStats = {{StatType::MaxHealth, 60}};
  enemy->InitData(&data, {});
  EXPECT_FALSE(bar->IsHealthBarShown()) << "it comes again for a weaker one, and nobody has hurt it";

  Wound(enemy, 1000);
  EXPECT_FALSE(bar->IsHealthBarShown());
}

TEST_F(EnemyHealth, ElitesShowWhatTheyCanTake) {
  data.BaseStats = {{StatType::MaxHealth, 2'500'000},
                    {StatType::PierceResistance, 0.6f},
                    {StatType::SlashResistance, -0.2f},
                    {StatType::MagicResistance, 0.3f}};
  const auto enemy = SpawnAlone("enemies/great_slime");
  // The name is added to the path, so an empty one gives the container itself.
  const auto part = [&](std::string name) { return enemy->Owner().FindChild("Overhead/EliteBar/Container" + name); };
  const auto number = [&] { return part("/Number")->Get<Text>()->GetText(); };
  EXPECT_TRUE(part("")->IsActiveInScene());
  EXPECT_EQ(number(), "2.5M");
  // Whole numbers of this size are exact in a float, so precisely 1234 is left. Thousands are
  // shortened to three digits, and below 1000 the number is shown as it is.
  Wound(enemy, 2'500'000 - 1234);
  EXPECT_EQ(number(), "1.23K");
  Wound(enemy, 1000);
  EXPECT_EQ(number(), "234");

  const auto color = [&](const char* sign) { return part(std::string("/Signs/") + sign)->Get<Image>()->GetColor(); };
  // The signs go from the lowest resistance to the highest: -0.2 is green, 0.3 gold and 0.6 red.
  // Three resistances were given, so a fourth sign stays off.
  EXPECT_GT(color("1").g, color("1").r) << "what hurts it most comes first";
  EXPECT_GT(color("2").g, color("3").g) << "gold for some resistance, red for much";
  EXPECT_GT(color("3").r, 2 * color("3").g);
  EXPECT_FALSE(part("/Signs/4")->IsActive());

  Wound(enemy, 1000);
  EXPECT_FALSE(part("")->IsActive());
  enemy->enemyAI->spawnDelay = 1;
  enemy->PrepareForSpawn(camp, {}, {});
  enemy->InitData(&data, {});
  EXPECT_FALSE(part("")->IsActive()) << "it is not there yet";
  engine.Run(1.1);
  EXPECT_TRUE(part("")->IsActive());

  data.BaseStats = {{StatType::MaxHealth, 100},  // modes share their pools
                    {StatType::PierceResistance, -0.2f},
                    {StatType::SlashResistance, 0},
                    {StatType::MagicResistance, 0}};
  // Called in the opposite order to the spawn above, and the delay of 1 s is still set. The bar
  // must wait for the coming in both orders.
  enemy->InitData(&data, {});
  enemy->PrepareForSpawn(camp, {}, {});
  EXPECT_FALSE(part("")->IsActive()) << "not there either, though it was told first who it is";
  EXPECT_GT(color("1").g, color("1").r) << "what hurts it now";
  // Resistances of 0 get no sign, so the ones left over from the former life have to be switched
  // off.
  EXPECT_FALSE(part("/Signs/2")->IsActive());
}

TEST_F(EnemyHealth, ATutorialMarksOneKind) {
  const auto enemy = SpawnAlone();
  const auto mark = enemy->Owner().FindChild("Overhead/Mark");
  // The enemy's id is 7. Showing or hiding 8 leaves its mark as it was, while hiding -1 clears the
  // mark for every kind.
  struct {
    int id;
    bool show, isMarked;
  } const told[] = {{8, true, false},   {7, true, true}, {8, false, true},
                    {-1, false, false}, {7, true, true}, {7, false, false}};
  for (const auto& [id, show, isMarked] : told) {
    GameEvents::OnTutorialExclamationChanged(id, show);
    EXPECT_EQ(mark->IsActive(), isMarked) << id;
  }
}

// Not a check: pictures to look at.
TEST(HealthBars, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  SteppedGame game;
  ContentFiles::SetFolders({"content", "tests/content"});
  Window::Open({.width = 1080, .height = 1920, .shown = false});
  Scenes::Load("Hunt");
  ASSERT_TRUE(game.RunUntil([] { return PlayerInstance::Instance() != nullptr; }));
  const auto hero = PlayerInstance::Instance();
  // The five stand 2 m apart from -4 to 4, each turned by 20 degrees for a metre, which turns the
  // row inwards. Those left of the middle stand further back and get another configuration.
  float x = -4;
  for (const char* kind : {"slime", "tusker", "great_slime", "elder_sporecap", "bog_witch"}) {
    const auto enemy = Instantiate(Templates::Get<EnemyBase>(Format("enemies/{0}", kind)));
    enemy->enemyAI->spawnDelay = 0;
    enemy->PrepareForSpawn(nullptr, {x, 0, x < 0 ? -3.0f : -1.0f}, Quaternion::Euler(0, 180 + 20 * x, 0));
    enemy->InitData(Config().GetConfig(x < 0 ? 1 : 13), {});
    enemy->enemyAI->SetEnabled(false);
    game.Run(0.1);
    enemy->ObjectTakeDamage(enemy->MaxHealth() * 0.35f, nullptr);
    x += 2;
  }
  hero->Health->Suffer(hero->Health->GetMaxHealth() * 0.3f);
  GameEvents::OnTutorialExclamationChanged(1, true);
  // Three pictures 0.2 s apart catch the bars while the lost part is still shrinking.
  for (int i = 0; i < 3; ++i) {
    game.Run(0.2);
    Window::SavePicture(Format("{0}/health_{1}.png", folder, i));
  }
  Window::Close();
  // The folders are shared by all tests of the program, so they are put back.
  ContentFiles::SetFolders({"content"});
}
