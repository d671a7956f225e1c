/*
 * Checks the battle pass from its rules up to its screen. A small configuration with seasons of
 * one hour is built as text, and the first tests use the manager alone: what tasks count, what
 * levels cost and when a season is reported. The others open the real screen, touch its buttons
 * and read its texts, raising game events to finish tasks. Time is passed to end seasons and
 * waits, and frames are run to let animations and refreshes happen. Gems and experience are
 * compared before and after.
 */
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "playerdata/quests/data_manager_battle_pass.h"
#include "progression/battle_pass/battle_pass_manager.h"
#include "progression/battle_pass/screens/reward_row_ui.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Seasons of an hour that begin with the game's first second, and then one every so often.
std::string Seasons(int pause, const std::string& common = "{}") {
  // Three levels, of which only the first has an elite reward. The master and heroic groups hold
  // two tasks, so that there is another one to change to. The pause and the common settings are
  // put in by the caller, whose text must be valid JSON.
  return R"({"BattlePassConfigSO": {"FirstSeasonStartEpoch": 1767225600, "CommonConfig": )" + common +
         R"(, "SeasonGroups": [{"SeasonGroupID": 7, "SeasonDuration": 3600, "GapToNextSeason": )" +
         std::to_string(pause) + R"(, "Tiers": [{
    "Levels": [
      {"ExpRequired": 10, "FreeRewards": [{"RewardType": "Gem", "Quantity": 3}], "EliteRewards": [{"RewardType": "Gem", "Quantity": 5}]},
      {"ExpRequired": 20, "FreeRewards": [{"RewardType": "Gem", "Quantity": 7}]},
      {"ExpRequired": 30, "FreeRewards": [{"RewardType": "Gem", "Quantity": 11}]}],
    "NoviceTasks": [{"TaskID": 1, "QuestType": "KillEnemy", "TargetRegionIDs": [4, 5], "TargetBiomeID": 1, "TargetCount": 2, "ExpReward": 10}],
    "MasterTasks": [{"TaskID": 2001, "QuestType": "KillEnemy", "TargetBiomeID": -1, "TargetCount": 3, "ExpReward": 10},
                    {"TaskID": 2002, "QuestType": "KillEnemy", "TargetBiomeID": -1, "TargetCount": 3, "ExpReward": 10}],
    "HeroicTasks": [{"TaskID": 3001, "QuestType": "KillAnyBoss", "TargetBiomeID": -1, "TargetCount": 1, "ExpReward": 25},
                    {"TaskID": 3002, "QuestType": "KillAnyEnemy", "TargetBiomeID": -1, "TargetCount": 1, "ExpReward": 25}]}]}]}})";
}
constexpr int Heroic = 2;  // its slot

struct BattlePassScreen : ScreenGame {
  explicit BattlePassScreen(int pause = 60) : ScreenGame(Seasons(pause, R"({"HeroicResetTimeSeconds": 100})")) {
    // The managers of a run have to exist before the screens open, since those show what the
    // managers know.
    Instantiate(Templates::Get("managers/run"));
    OpenScreens();
    // Fixes the heroic task, which tests finish with a killed boss. Otherwise it could be either
    // of the two.
    PutHeroicTask(3001);
  }
  static void PutHeroicTask(int taskId) {
    DataManager::GetOrCreateBattlePassData()->ActiveTasks = Empty;
    // The number handed over is that of the task not wanted: 6003 - 3001 = 3002 leaves only 3001
    // to choose. This works because the group has just these two.
    DataManager::EnsureBattlePassTaskAssignedForSlot(Heroic, 6003 - taskId);
  }
  void Open() {
    // The layer needs a moment to open before its parts can be touched, which the 0.6 seconds
    // give.
    Touch(LayerType::HUD, "Area/Main/BattlePass");
    game.Run(0.6);
  }
  static std::string Exp() { return TextAt(LayerType::BattlePass, "Panel/Season/Bar/Amount"); }
  static Ref<SceneObject> Level(size_t number) {  // its row, while the track stands at its beginning
    // Levels are numbered from 1 and the rows from 0.
    const auto rows = Part(LayerType::BattlePass, "Panel/Track/Viewport/Content")->GetAllInChildren<RewardRowUI>();
    return Ref<SceneObject>(rows[number - 1]->Owner());
  }
};

}  // namespace

TEST(BattlePassTasks, CountWhatTheyAskFor) {
  PlayerGame game(Seasons(60, R"({"RequiredBiomeID": 2})"));
  SceneObject::Make("pass")->Add<BattlePassManager>();
  // The pass asks for biome 2. At stage 1 a killed boss must neither count nor bring a task into a
  // slot.
  game.Player().MapStage = 1;
  GameEvents::OnBossKilled();
  EXPECT_FALSE(DataManager::GetBattlePassTaskBySlot(Heroic)) << "the pass is closed";

  game.Player().MapStage = 2;
  // Makes the manager look again whether the pass is open, now that the stage fits.
  GameEvents::OnPlayerLogin();
  // Tasks are set by hand so that the counts below do not depend on which ones were drawn.
  DataManager::GetOrCreateBattlePassData()->ActiveTasks = {BattlePassTaskSaveData{.TaskID = 1, .SlotIndex = 0},
                                                           BattlePassTaskSaveData{.TaskID = 2001, .SlotIndex = 1},
                                                           BattlePassTaskSaveData{.TaskID = 3001, .SlotIndex = Heroic}};
  // Reads the counts in the order of the slots. A slot without a task would be a null access, so
  // the three must be filled.
  const auto counts = [] {
    std::vector<int> counted;
    for (int slot = 0; slot < BattlePassManager::SlotCount; ++slot)
      counted.push_back(DataManager::GetBattlePassTaskBySlot(slot)->CurrentCount);
    return counted;
  };
  // Region 5 on map 1 fits the novice task, and the master task takes any map. The next two kills
  // miss the first by region and by map, so only the second rises, to 3.
  GameEvents::OnRegionMonsterKilled(5, 1);
  EXPECT_THAT(counts(), ElementsAre(1, 1, 0));
  GameEvents::OnRegionMonsterKilled(6, 1);  // another region
  GameEvents::OnRegionMonsterKilled(5, 2);  // another map
  EXPECT_THAT(counts(), ElementsAre(1, 3, 0));
  GameEvents::OnNormalMonsterKilled(9);
  GameEvents::OnBossKilled();
  EXPECT_THAT(counts(), ElementsAre(1, 3, 1));
}

TEST(BattlePassLevels, CostWholeGems) {
  PlayerGame game(Seasons(60, R"({"GemCostPerExp": 0.5})"));
  const auto pass = SceneObject::Make("pass")->Add<BattlePassManager>();
  game.Player().Gem = 6;
  // 3 of 10 points are missing, which at half a gem each make 1.5. The price is rounded up to 2,
  // so no part of a gem is given away.
  DataManager::AddBattlePassExp(7);
  EXPECT_EQ(pass->GetBuyLevelGemCost(), 2);
  EXPECT_TRUE(pass->TryBuyNextLevelWithGem());
  EXPECT_EQ(game.Player().Gem, 4);
  EXPECT_EQ(pass->GetCurrentLevel(), 1);
  // Completes the second level, so the third lies ahead with its 20 points, or 10 gems.
  DataManager::AddBattlePassExp(10);
  EXPECT_FALSE(pass->TryBuyNextLevelWithGem());  // 20 points for 4 gems
  DataManager::AddBattlePassExp(1000);
  // At the last level there is nothing to buy; the price is 0, and the purchase is still refused
  // instead of succeeding for free.
  EXPECT_EQ(pass->GetBuyLevelGemCost(), 0);
  EXPECT_FALSE(pass->TryBuyNextLevelWithGem());
}

TEST(BattlePassSeason, IsReportedOnceToEachDevice) {
  PlayerGame game(Seasons(86400));
  const auto look = [&] {
    // Asks twice in the same run, through the new manager and through Instance, and still one
    // report is expected.
    SceneObject::Make("pass")->Add<BattlePassManager>()->TryTrackStartBattlePass();
    BattlePassManager::Instance()->TryTrackStartBattlePass();
    return game.TakeTracked();
  };
  // 7 is the season group's number. An hour is left, which is told as one day and not as 0.
  const auto report = ElementsAre("battlepass 7 begins: 1 days left");
  EXPECT_THAT(look(), report);
  game.Restart();
  EXPECT_THAT(look(), ElementsAre());
  // One season and the pause after it, so that the next season has just begun and is reported
  // anew.
  game.Pass(86400 + 3600);
  game.Restart();
  EXPECT_THAT(look(), report);
}

// ---- the screen, by touches ----

TEST_F(BattlePassScreen, AFinishedTaskBringsLevelsThatPay) {
  const int gems = game.Player().Gem;
  EXPECT_FALSE(IsShown(LayerType::HUD, "Area/Main/BattlePass/Badge"));
  // The heroic task asks for one boss, so this finishes it and lights the badge while the pass is
  // still closed.
  GameEvents::OnBossKilled();
  EXPECT_TRUE(IsShown(LayerType::HUD, "Area/Main/BattlePass/Badge"));
  Open();
  EXPECT_EQ(Exp(), "0/10");
  Touch(LayerType::BattlePass, "Panel/Tasks/Third/Ready/Claim");
  EXPECT_EQ(Exp(), "0/10");  // the stars are on their way
  game.Run(4);
  // The task brings 25 points: 10 and 10 for two levels, and 5 of the 20 for the third.
  EXPECT_EQ(Exp(), "5/20");  // 10 for each of the first two levels

  EXPECT_FALSE(Level(2)->FindChild("Elite/Line/Claim")->IsActiveInScene());  // it brings nothing there
  Tap(Level(1)->FindChild("Elite/Line/Claim"));
  game.Run(1);
  EXPECT_TRUE(IsOpen(LayerType::Reward));
  Layers().HideLayer(LayerType::Reward);
  EXPECT_EQ(game.Player().Gem, gems + 5);
  EXPECT_FALSE(Level(1)->FindChild("Elite/Line/Claim")->IsActiveInScene());
  Touch(LayerType::BattlePass, "Panel/ClaimAll");
  game.Run(1);
  // The elite 5 were taken singly, so claiming the rest brings only the free 3 and 7. The third
  // level's 11 are not reached yet.
  EXPECT_EQ(game.Player().Gem, gems + 5 + 3 + 7);
  Layers().HideLayer(LayerType::Reward);
  Touch(LayerType::BattlePass, "Panel/ClaimAll");  // nothing is left
  EXPECT_FALSE(IsOpen(LayerType::Reward));
  Layers().HideLayer(LayerType::BattlePass);
  // With the task and the rewards claimed there is nothing left to point to.
  EXPECT_FALSE(IsShown(LayerType::HUD, "Area/Main/BattlePass/Badge"));
}

TEST_F(BattlePassScreen, ASecondTaskWaitsUntilTheBarHasItsStars) {
  // Two kills would do for the first task; region 4 on map 1 is among those it asks for.
  for (int kill = 0; kill < 3; ++kill) GameEvents::OnRegionMonsterKilled(4, 1);
  GameEvents::OnBossKilled();
  Open();
  Touch(LayerType::BattlePass, "Panel/Tasks/First/Ready/Claim");
  EXPECT_FALSE(Part(LayerType::BattlePass, "Panel/Tasks/Third/Ready/Claim")->Get<Button>()->IsInteractable());
  // While the first stars fly this touch must do nothing. The button is still there afterwards, so
  // the task's reward was not lost.
  Touch(LayerType::BattlePass, "Panel/Tasks/Third/Ready/Claim");
  game.Run(4);
  EXPECT_TRUE(IsShown(LayerType::BattlePass, "Panel/Tasks/Third/Ready/Claim"));
  Touch(LayerType::BattlePass, "Panel/Tasks/Third/Ready/Claim");
  EXPECT_FALSE(IsShown(LayerType::BattlePass, "Panel/Tasks/Third/Ready/Claim"));
}

TEST_F(BattlePassScreen, AnotherTaskIsFreeOnceADayAndThenCostsGems) {
  const auto task = [] { return DataManager::GetBattlePassTaskBySlot(Heroic)->TaskID; };
  game.Player().Gem = 60;
  Open();
  // The first change is free and leaves 60 gems, the second costs 50 and leaves 10. The task goes
  // to 3002 and back, since the one just replaced is the only other. The third change then fails
  // for want of gems and must keep the task.
  for (const auto& [next, gems] : {std::pair{3002, 60}, {3001, 10}}) {
    Touch(LayerType::BattlePass, "Panel/Tasks/Third/Renew");
    EXPECT_EQ(task(), next);
    EXPECT_EQ(game.Player().Gem, gems);
  }
  Touch(LayerType::BattlePass, "Panel/Tasks/Third/Renew");
  EXPECT_EQ(task(), 3001);
  EXPECT_TRUE(IsOpen(LayerType::ResourceSource));  // where there are gems
}

TEST_F(BattlePassScreen, AClaimedTaskTurnsIntoTheNextWhenItsTimeHasCome) {
  GameEvents::OnBossKilled();
  Open();
  Touch(LayerType::BattlePass, "Panel/Tasks/Third/Ready/Claim");
  // The wait is 100 seconds. After about 41 of them some 59 are left, and comparing only the tens
  // allows for a few seconds more or less.
  game.Pass(40);
  game.Run(1.1);
  EXPECT_EQ(TextAt(LayerType::BattlePass, "Panel/Tasks/Third/Done/Wait/Left").substr(0, 4), "00:5");
  game.Pass(60);
  game.Run(2);
  EXPECT_TRUE(IsShown(LayerType::BattlePass, "Panel/Tasks/Third/Progress"));
}

TEST_F(BattlePassScreen, TheRestOfALevelCanBeBought) {
  game.Player().Gem = 100;
  DataManager::AddBattlePassExp(14);  // 4 of the 10 that lead from the first level on
  Open();
  // 6 points are missing at 2 gems each.
  EXPECT_EQ(TextAt(LayerType::BattlePass, "Panel/Track/Viewport/Content/Buy/Price/Amount"), "12");
  Touch(LayerType::BattlePass, "Panel/Track/Viewport/Content/Buy");
  game.Run(0.6);
  // The touch only opens the question; gems are taken after the yes.
  EXPECT_EQ(game.Player().Gem, 100);
  Touch(LayerType::Confirmation, "Panel/Buttons/Yes");
  game.Run(0.2);
  EXPECT_EQ(game.Player().Gem, 88);
  EXPECT_EQ(Exp(), "0/20");
}

TEST_F(BattlePassScreen, ClosesWithItsSeason) {
  const int gems = game.Player().Gem;
  DataManager::AddBattlePassExp(14);
  Open();
  // Exactly the length of a season, so the pause begins. The screen closes by itself and leaves
  // only the layers that belong to the main view.
  game.Pass(3600);
  game.Run(1.1);
  EXPECT_THAT(Layers().GetActiveLayers(), ElementsAre(LayerType::HUD, LayerType::Topbar));
  EXPECT_FALSE(IsShown(LayerType::HUD, "Area/Main/BattlePass/Badge"));
  // The pause is over and the next season runs. The first level's rewards were never claimed, so
  // they are neither paid afterwards nor carried over, and the points start from 0.
  game.Pass(60);
  game.Run(1.1);
  EXPECT_EQ(game.Player().Gem, gems) << "what was not taken is over";
  Open();
  EXPECT_EQ(Exp(), "0/10");
}

struct SeasonsWithoutPause : BattlePassScreen {
  // The next season starts in the very second in which the old one ends, so the pass is at no time
  // closed.
  SeasonsWithoutPause() : BattlePassScreen(0) {}
};

TEST_F(SeasonsWithoutPause, CloseItToo) {
  DataManager::AddBattlePassExp(14);
  Open();
  EXPECT_EQ(Exp(), "4/10");
  game.Pass(3600);
  game.Run(1.1);
  // The screen has to notice the change of season itself, as it cannot wait for a closed pass.
  // Otherwise it would go on showing the old season's points and rewards.
  EXPECT_FALSE(IsOpen(LayerType::BattlePass));
  Open();
  EXPECT_EQ(Exp(), "0/10");
  // The new season also brings a heroic task of its own, not yet finished.
  EXPECT_TRUE(IsShown(LayerType::BattlePass, "Panel/Tasks/Third/Progress"));
}
