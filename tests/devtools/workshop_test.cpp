// The workshop of ./play --content tests/content --scene Workshop, tool by tool.
#include <gmock/gmock.h>

#include "collection/pets/pet_controller.h"
#include "collection/pets/player_mount_controller.h"
#include "combat/stats/character_stats.h"
#include "devtools/displays/speedrun_timer_ui.h"
#include "devtools/yards/cheat_abilities.h"
#include "devtools/yards/equipment_center.h"
#include "devtools/yards/pet_summoner_test.h"
#include "devtools/yards/player_stats_ui_panel.h"
#include "devtools/yards/weapon_equipment_test.h"
#include "enemies/enemy_base.h"
#include "engine/base/call_by_name.h"
#include "engine/screen/input_field.h"
#include "engine/screen/slider.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/player_weapon_instance.h"
#include "tests/support/author.h"
#include "tests/support/finger.h"
#include "tests/support/yard_test.h"

using namespace game;

namespace {

// Tries the tools of the workshop scene one after another: powers, weapons, pets, stats and the
// stopwatch. Each test works a tool as a player would, by number keys and by taps on parts that
// Hud finds under the HUD root, then reads the result from the hero, the tool or the text on
// screen. Some steps call a tool directly, for input that no button gives. The stopwatch test
// enters the scene twice, to see what outlives a restart.
struct Workshop : YardTest {
  Workshop() {
    Enter("Workshop");
    hero = PlayerInstance::Instance();
  }
  static Ref<SceneObject> Hud(std::string_view path) { return Root("HUD")->FindChild(path); }
  size_t Worn() const { return hero->Loadout->EquippedWeapons().size(); }
  Ref<PlayerInstance> hero;
};

}  // namespace

TEST_F(Workshop, PowersWorkByKeyAndNeedAMoment) {
  const auto dash = FindFirst<DashCheat>();
  hero->MovementController->TeleportTo({0, 0, -3}, Quaternion::Euler(0, 180, 0));
  const Vector3 start = hero->Position();
  Press("1");
  // Falls into the cooldown and must do nothing: he ends about 10 units away, not 20.
  Press("1");
  EXPECT_TRUE(dash->IsOnCooldown());
  engine.Run(0.3);
  EXPECT_NEAR(Distance(hero->Position(), start), 10, 1.1f);
  // The button's picture is grey while the power cools down, and has its usual colour again 1.3
  // seconds after the press.
  EXPECT_EQ(dash->Get<Graphic>()->GetColor(), (Color{0.5f, 0.5f, 0.5f, 1}));
  engine.Run(1);
  EXPECT_EQ(dash->Get<Graphic>()->GetColor(), Color());

  const float speed = hero->MovementController->MoveSpeed();
  Tap(Hud("Powers/Sprint"));
  engine.Run(2);
  // The first sprint still runs, so this tap must not stack: the factor stays 1.5 and does not
  // become 1.5 * 1.5 = 2.25.
  Tap(Hud("Powers/Sprint"));
  engine.Run(0.1);
  EXPECT_FLOAT_EQ(hero->MovementController->MoveSpeed(), speed * 1.5f) << "one at a time";
  engine.Run(3.2);
  EXPECT_FLOAT_EQ(hero->MovementController->MoveSpeed(), speed);

  const float whole = hero->Health->GetMaxHealth();
  // With 100 health, 90 are lost and 10 left. The heal gives back half of the whole, which makes
  // 60.
  hero->Health->Suffer(whole * 0.9f);
  Press("4");
  EXPECT_NEAR(hero->Health->GetCurrentHealth(), whole * 0.6f, 1);
  Press("3");
  EXPECT_TRUE(hero->Health->IsInvincible());
  engine.Run(5.1);
  EXPECT_FALSE(hero->Health->IsInvincible());
  // Once the shield has run out, a hit of 1 costs the full 1 again.
  EXPECT_EQ(hero->Health->ReceiveAttack({.BaseDamage = 1}, hero).FinalDamage, 1);
}

TEST_F(Workshop, WeaponsGoOnAndOffWithoutAnOwner) {
  Press("5");
  Keep("weapons");
  Tap(Hud("Weapons/Sword/Hold"));
  Tap(Hud("Weapons/Bow/Float"));
  EXPECT_EQ(Worn(), 2);
  EXPECT_EQ(hero->Loadout->CurrentMainWeapon->ThisWeaponType(), WeaponType::Sword);
  Tap(Hud("Weapons/Sword/Hold"));
  EXPECT_EQ(Worn(), 1) << "taken again, it is put away";

  // A second tool on the same hero, to show that each one takes off only what it put on. Its
  // second slot has the id 0 and adds no weapon, so the count is the bow plus one.
  const auto other = hero->Owner().Add<WeaponEquipmentTest>();
  engine::Author(*other, R"({"FirstSlotWeaponId": 411, "SecondSlotWeaponId": 0})");
  CallByName(*other, "EquipFirstWeaponAsFloating");
  CallByName(*other, "EquipSecondWeaponAsMain");
  EXPECT_EQ(Worn(), 2);
  Tap(Hud("Weapons/None"));
  EXPECT_EQ(Worn(), 1) << "another tool's weapon stays";
  other->UnequipAllWeapons();
  EXPECT_EQ(Worn(), 0);

  const auto friends = Root("Friend")->Get<PlayerInstance>();
  // None as the expected type means that any main weapon will do, and only 211 has to give a bow.
  for (const auto& [typed, held] :
       {std::pair{"", WeaponType::None}, {"211", WeaponType::Bow}, {"x", WeaponType::None}}) {
    Hud("Weapons/WeaponId")->Get<InputField>()->SetText(typed);
    Tap(Hud("Weapons/Any"));
    for (const auto& fighter : {hero, friends}) {
      // Six after every round, not 12 or 18: a new set takes the place of the last one. The same
      // tap arms the friend too.
      EXPECT_EQ(fighter->Loadout->EquippedWeapons().size(), 6) << typed;
      const WeaponType worn = fighter->Loadout->CurrentMainWeapon->ThisWeaponType();
      EXPECT_TRUE(held == WeaponType::None || worn == held) << typed;
    }
  }
  engine.Run(1);
  Press("5");
  Keep("armed");
}

TEST_F(Workshop, PetsComeCarryAndGo) {
  // Looked up before the key opens the pets panel, hence the search among inactive objects as
  // well.
  const auto pets = FindFirst<PetSummonerTest>(Search::WithInactive);
  Press("6");
  EXPECT_FALSE(Hud("Pets/Mount")->IsActive());
  for (const char* kind : {"cat", "lion", "drake"}) Tap(Hud(std::string("Pets/") + kind));
  // Indexes outside the list are ignored, so only the three tapped pets are there.
  pets->SummonPet(-1), pets->SummonPet(99);
  ASSERT_EQ(pets->Summoned().size(), 3);
  for (const auto& pet : pets->Summoned()) EXPECT_LE(Distance(pet->Position(), hero->Position()), 2.1f);
  engine.Run(0.5);
  Keep("pets");
  Tap(Hud("Pets/Mount"));
  engine.Run(0.2);
  EXPECT_TRUE(hero->Get<PlayerMountController>()->IsMounted());
  EXPECT_EQ(Hud("Pets/Mount/Label")->Get<Text>()->GetText(), "Dismount");
  Tap(Hud("Pets/Mount"));
  engine.Run(0.2);
  EXPECT_FALSE(hero->Get<PlayerMountController>()->IsMounted());
  // One pet vanishes without the tool being told. Clearing the pets afterwards must cope with that
  // entry and still remove the rest.
  Destroy(Ref<SceneObject>(pets->Summoned()[1]->Owner()));
  Tap(Hud("Pets/NoPets"));
  engine.Run(0.1);
  EXPECT_EQ(FindAll<PetController>().size(), 0);
}

TEST_F(Workshop, TypedStatsReplaceOneAnother) {
  const float slash = hero->Stats->GetStat(StatType::SlashAttack), health = hero->Stats->GetStat(StatType::MaxHealth);
  Press("7");
  const auto type = [&](const char* slashDamage, const char* maxHealth) {
    Hud("Stats/slashDamageInput")->Get<InputField>()->SetText(slashDamage);
    Hud("Stats/maxHealthInput")->Get<InputField>()->SetText(maxHealth);
    Tap(Hud("Stats/Apply"));
  };
  type("100", "2,5");
  // Applied twice on purpose: the attack ends 100 above the start, not 200, since each Apply
  // replaces the bonus of the one before.
  type("100", "2.5");
  Keep("stats");
  EXPECT_EQ(hero->Stats->GetStat(StatType::SlashAttack), slash + 100);
  EXPECT_EQ(hero->Stats->GetStat(StatType::MaxHealth), health + 2.5f);
  // Text that is no number, such as this health, leaves no bonus at all.
  type("", "a lot");
  EXPECT_EQ(hero->Stats->GetStat(StatType::SlashAttack), slash);
  EXPECT_EQ(hero->Stats->GetStat(StatType::MaxHealth), health);
}

TEST_F(Workshop, TheStopwatchGoesOnAfterARestart) {
  const auto face = [] { return Hud("Watch/Panel/Time")->Get<Text>()->GetText(); };
  const auto split = [] { return Hud("Watch/Panel/KingSlime/Time")->Get<Text>()->GetText(); };
  // Only raises the event of a kill, so no enemy is hurt and the same one can be used again. A
  // failed assertion in here leaves the lambda, not the test.
  const auto kill = [&](EnemySpecies species) {
    const auto enemies = FindAll<EnemyBase>();
    const auto enemy = std::ranges::find(enemies, species, [](const auto& one) { return one->Species; });
    ASSERT_NE(enemy, enemies.end());
    GameplayEventManager::OnEnemyKilledByPlayer(*enemy, hero);
  };
  // After 5.1 real seconds the game's own time has moved by only about 1, so the 5 on the face
  // shows which of the two is counted.
  Time::SetScale(0.2f);  // it counts real time
  Tap(Hud("Watch/Start"));
  engine.Run(5.1);
  EXPECT_THAT(face(), testing::StartsWith("00:00:05:"));
  kill(EnemySpecies::Slime);
  EXPECT_EQ(split(), "");
  kill(EnemySpecies::BossKingSlime);
  engine.Run(2);
  // Comes at about 7 seconds, and the split keeps the 5 of the first kill.
  kill(EnemySpecies::BossKingSlime);
  EXPECT_EQ(split(), "00:00:05") << "the first one counts";
  Time::SetScale(1);
  Keep("stopwatch");
  engine.Quit();

  // The scene is entered anew after the quit, so the time and the split shown now must have been
  // kept outside it.
  Enter("Workshop");
  engine.Run(2);
  EXPECT_THAT(face(), testing::StartsWith("00:00:0")) << "it waits";
  EXPECT_NE(face(), "00:00:00:00");
  EXPECT_EQ(split(), "00:00:05");
  const std::string before = face();
  Tap(Hud("Watch/Start"));
  engine.Run(1);
  EXPECT_NE(face(), before);
  Tap(Hud("Watch/Reset"));
  // These two taps are too far apart to count as a double click. The third follows the second
  // after 0.1 seconds, and that pair resets the watch.
  engine.Run(0.6);
  Tap(Hud("Watch/Reset"));
  engine.Run(0.1);
  EXPECT_NE(face(), "00:00:00:00") << "two slow clicks are none";
  Tap(Hud("Watch/Reset"));
  engine.Run(0.1);
  EXPECT_EQ(face(), "00:00:00:00");
  EXPECT_EQ(split(), "");
  EXPECT_GT(Hud("Particles")->Get<Slider>()->Value(), 0);
}
