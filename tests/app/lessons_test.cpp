// A new player's first minutes, by touches through the real scenes.
//   PICTURES=/tmp build/test_app --gtest_filter=Lessons.*      leaves pictures of what the tutorials say
#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/content/scenes.h"
#include "engine/picture/window.h"
#include "player/health/player_health.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/tutorials/tutorial_manager.h"
#include "tests/support/new_player.h"

using namespace game;

namespace {

class Lessons : public testing::Test {
 protected:
  Lessons() {
    game.Phone().isOnline = false;
    if (Folder)
      Window::Open({.width = 540, .height = 1170, .shown = false});
    else
      Window::SetShape({.size = {1080, 2400}});
    player.onNews = [this](const std::string& what) { Keep(what); };
    Begin();
  }
  ~Lessons() override {
    EXPECT_EQ(game.Problems(), std::vector<std::string>());
    Loop::SetDrawing(true);
    Window::Close();
  }

  void Begin() {
    Loop::SetDrawing(false);
    Scenes::Load("S_Loading");
  }
  void Restart() {
    game.Kill();
    player.TakeUpPhone();
    Begin();
  }
  void Keep(const std::string& what) {
    if (!Folder) return;
    Loop::SetDrawing(true);
    game.Run(0.2);
    Loop::SetDrawing(false);
    Window::SavePicture(Format("{0}/lesson {1:D2} {2}.png", Folder, ++pictures_, what));
  }

  const char* const Folder = std::getenv("PICTURES");
  SteppedGame game;
  NewPlayer player{game};

 private:
  int pictures_ = 0;
};

const std::vector<std::string> Opening{"Drag to walk", "Follow the arrow to the monsters!", "Something new waits at the fire!",
                                       "Open your bag", "Tap your weapon", "Make it stronger!"};

}  // namespace

TEST_F(Lessons, WhoFollowsThemFellsTheFirstBoss) {
  constexpr double TenMinutes = 600;
  EXPECT_TRUE(player.PlayUntil([] { return DataManager::IsBossKilled(4); }, TenMinutes));
  EXPECT_EQ(player.told, Opening);
}

TEST_F(Lessons, EachBeginsAnewWhenTheAppWasKilledInItsMiddle) {
  const auto haveAllBeenLearnt = [] { return DataManager::IsTutorialCompleted(TutorialType::TutUpgradeSlot); };
  for (size_t heard = 1; heard <= Opening.size(); ++heard) {
    SCOPED_TRACE(Opening[heard - 1]);
    player.told.clear();
    EXPECT_TRUE(player.PlayUntil([&] { return std::ranges::count(player.told, Opening[heard - 1]) > 0; }, 120));
    game.Run(0.5);
    Restart();
  }
  EXPECT_TRUE(player.PlayUntil(haveAllBeenLearnt, 120));
}

// ---- those that come later ----

namespace {

struct Lesson {
  TutorialType type;
  void (*prepare)();
  std::vector<std::string> told;
};

int FirstWeapon(DamageType type) {
  for (const WeaponConfig& weapon : Config().GetWeaponConfigs())
    if (weapon.DamageType == type && weapon.Rarity == Rarity::Common) return weapon.Id;
  return 0;
}

const Lesson LaterLessons[] = {
    {TutorialType::TutMerge,
     [] {
       for (int i = 0; i < 3; ++i) DataManager::OnOwnWeapon(FirstWeapon(DamageType::Slash));
     },
     {}},
    {TutorialType::TutEquipWeapon, [] { DataManager::OnOwnWeapon(FirstWeapon(DamageType::Strike)); }, {}},
    {TutorialType::TutOpenChest, [] { DataManager::RegisterBossKilled(4); }, {}},
    {TutorialType::TutPetSystem, [] { DataManager::RegisterBossKilled(7); }, {}},
};

}  // namespace

TEST_F(Lessons, TheLaterOnesCanBeFollowedToo) {
  ASSERT_TRUE(player.PlayUntil([] { return PlayerInstance::Instance() && !Scene::Find("S_Loading"); }, 20));
  using enum TutorialType;
  for (const TutorialType type : {TutMove, TutAttack, TutBonfire, TutUpgradeSlot}) DataManager::SetTutorialCompleted(type);
  for (const Lesson& lesson : LaterLessons) {
    SCOPED_TRACE(NameOf(lesson.type));
    player.told.clear();
    lesson.prepare();
    TutorialManager::Instance()->CheckTutorialTriggerState();
    EXPECT_TRUE(player.PlayUntil([&] { return DataManager::IsTutorialCompleted(lesson.type); }, 60));
    EXPECT_EQ(player.told, lesson.told);
  }
}
