// The story asks once for each thing that opens, and whoever follows it finds out how that is done.
#include <gmock/gmock.h>

#include "config/records/quests.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/quests/screens/quest_hud.h"
#include "tests/app/finger/one_finger.h"
#include "tests/support/game_server.h"
#include "tests/support/play_test.h"

using namespace game;
using enum QuestType;

namespace {

constexpr QuestType News[] = {OpenPetEgg, PlayPetEvent, PlayTimeMinutes, DigTreasure, PlayTower};

// He has just seen the last land, and done all but what is new; the rewards still wait. Nobody taught him more than the bag and the shop.
void DoAllButTheNews(PlayerData& player) {
  using enum TutorialType;
  constexpr float AsStrongAsThere = 30;
  player.MapStage = 3;
  for (const int boss : {4, 7, 11, 14, 25}) player.KilledBosses.push_back(boss);
  for (const auto& stat : player.PlayerStats) stat->Value *= AsStrongAsThere;
  for (const TutorialType lesson :
       {TutMove, TutAttack, TutBonfire, TutOpenChest, TutMerge, TutUpgradeSlot, TutEquipWeapon})
    DataManager::SetTutorialCompleted(lesson);
  Config().ForEachQuest([](const QuestData& quest) {
    if (quest.ID >= 400 || std::ranges::count(News, quest.QuestType) > 0) return;
    DataManager::SetMainQuestProgressToValue(quest.ID, quest.TargetCount, quest.TargetCount);
    if (quest.ID < 200) DataManager::TryClaimMainQuestReward(quest.ID, false);
  });
}

struct WhatOpens : PlayTest {
  WhatOpens() {
    game.UseNetwork();
    game.Phone().isOnline = true;
    server.Serve();
    game.PlayAs(1, &DoAllButTheNews);
  }
  GameServer server;
  OneFinger player{game};
};

}  // namespace

TEST_F(WhatOpens, IsFoundByWhoFollowsTheStory) {
  const auto isDone = [] { return QuestHUDUI::FindNextQuest()->ID >= 400; };
  EXPECT_TRUE(player.PlayUntil(isDone, 20 * 60)) << QuestHUDUI::FindNextQuest()->ID;
  for (const char* const what : {"OpenEggPet", "match EssenceHunt", "RelicLayer", "match Tower"})
    EXPECT_TRUE(player.met.contains(what)) << what;
  EXPECT_THAT(player.puzzles, testing::IsEmpty());
}

// Some of these quests were hunts once.
TEST_F(WhatOpens, LeavesNobodyStuckWhoWasInTheMiddleOfAnotherQuest) {
  constexpr int Kills = 12;
  game.PlayAs(1, [](PlayerData& player) {
    DoAllButTheNews(player);
    Config().ForEachQuest([](const QuestData& quest) {
      const auto progress = DataManager::GetOrCreateMainQuestProgress(quest.ID);
      if (quest.ID < 400 && !progress->IsCompleted) progress->Progress = Kills;
    });
  });
  Config().ForEachQuest([](const QuestData& quest) {
    EXPECT_TRUE(quest.ID >= 400 || DataManager::GetOrCreateMainQuestProgress(quest.ID)->IsCompleted) << quest.ID;
  });
}
