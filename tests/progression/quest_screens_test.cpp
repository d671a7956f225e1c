/*
 * Plays the quest screens by touch and checks what the player then sees and owns. Game events
 * bring the quests forward, touches claim them, and game.Run lets time pass so that slides, flying
 * stars and reward pages can finish before the next look. The HUD, the story page and the daily
 * page show progress that the events change, so a test can act on one side and read the other. Two
 * plain tests at the end check the bar's arithmetic and the text formatting without a game.
 */
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "engine/screen/slider.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/quests/quest_texts.h"
#include "progression/quests/repeated_quests.h"
#include "progression/quests/screens/main_quest_tab.h"
#include "progression/quests/screens/repeated_quest_tab.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"
#include "tests/support/author.h"

using namespace game;

namespace {

// The gem amounts differ so that a sum tells what was paid: 7 + 5 for the quests of Meadow and 100
// for its bonus. Quest 102 stands behind 101 although it is the easier one, which lets a test see
// the daily list being sorted.
constexpr const char* Balance = R"({
  "QuestConfigSO": {"Groups": [
    {"GroupID": 1, "GroupName": "Meadow", "CompletionBonusRewards": [{"RewardType": "Gem", "Quantity": 100}], "Quests": [
      {"ID": 11, "Des": "Merge", "QuestType": "Merge", "TargetCount": 1, "NormalRewards": [{"RewardType": "Gem", "Quantity": 7}]},
      {"ID": 12, "Des": "Chests", "QuestType": "OpenChestShop", "TargetCount": 4, "NormalRewards": [{"RewardType": "Gem", "Quantity": 5}]}]},
    {"GroupID": 2, "GroupName": "Dunes", "CompletionBonusRewards": [{"RewardType": "Gem", "Quantity": 9}], "Quests": [
      {"ID": 21, "Des": "Tower", "QuestType": "PlayTower", "TargetCount": 2, "NormalRewards": [{"RewardType": "Gem", "Quantity": 5}]}]}]},
  "DailyQuestConfigSO": {
    "Quests": [
      {"ID": 101, "Des": "Floors", "QuestType": "PlayTower", "TargetCount": 9, "ActivityPointReward": 20},
      {"ID": 102, "Des": "Enemies", "QuestType": "KillAnyEnemy", "TargetCount": 1, "ActivityPointReward": 20,
       "NormalRewards": [{"RewardType": "Gem", "Quantity": 3}]}],
    "MilestoneRewards": [{"RequiredPoints": 20, "Rewards": [{"RewardType": "Gem", "Quantity": 50}]}, {"RequiredPoints": 40}]},
  "WeeklyQuestConfigSO": {"Quests": [], "MilestoneRewards": [{"RequiredPoints": 20}]}})";

struct QuestScreens : ScreenGame {
  QuestScreens() : ScreenGame(Balance) {
    // The managers stand and the day has begun before the screens open, so the HUD has a quest to
    // show from the start.
    Instantiate(Templates::Get("managers/run"));
    DataManager::CheckAndResetDailyWeeklyQuests(Clock::UtcSeconds());
    OpenScreens();
  }
  // The rows of the list at this place of the screen, from above.
  static Ref<SceneObject> Row(LayerType type, const std::string& list, size_t index) {
    // The index is not checked, so a test must ask for a row that the list has.
    return Part(type, list + "/Viewport/Content")->Children()[index];
  }
  static std::string TextOf(const Ref<SceneObject>& row, std::string_view path) {
    return row->FindChild(path)->Get<Text>()->GetText();
  }
  // Waits for the reward page, which may come after some flying, closes it and gives the screen
  // below half a second to settle.
  void TakeRewards() {
    game.Run(3);
    EXPECT_TRUE(IsOpen(LayerType::Reward));
    Layers().HideLayer(LayerType::Reward);
    game.Run(0.5);
  }
};

// A newcomer who has learned to fight.
struct FirstKills : ScreenGame {
  // A single quest with 9 kills to go, so one kill shows progress and the running quest stays on
  // the HUD throughout the test.
  FirstKills()
      : ScreenGame(R"({"QuestConfigSO": {"Groups": [{"GroupID": 1, "Quests": [
      {"ID": 11, "Des": "Kill", "QuestType": "KillEnemy", "TargetCount": 9, "TargetIDs": [1], "MapID": 1}]}]}})") {
    Instantiate(Templates::Get("managers/run"));
    OpenScreens();
    // The manager is made by hand with one rule, so TutBonfire is the one lesson that can compete
    // with the hand.
    lessons = SceneObject::Make("lessons")->Add<TutorialManager>();
    Author(*lessons, R"({"tutorialRules": [{"TutorialType": "TutBonfire"}]})");
    DataManager::SetTutorialCompleted(TutorialType::TutAttack);
  }
  Ref<TutorialManager> lessons;
};

}  // namespace

TEST_F(QuestScreens, ATouchClaimsTheQuestOverTheWorldAndBringsTheNext) {
  const auto text = [] { return TextAt(LayerType::HUD, "Area/Quest/Running/Description"); };
  const int gems = game.Player().Gem;
  EXPECT_EQ(text(), "Merge");
  GameEvents::OnMergeEquipment();
  EXPECT_FALSE(IsShown(LayerType::HUD, "Area/Quest/Running"));
  Touch(LayerType::HUD, "Area/Quest/Complete");
  game.Run(1);
  EXPECT_EQ(game.Player().Gem, gems + 7);
  EXPECT_TRUE(IsShown(LayerType::HUD, "Area/Quest/Running"));
  EXPECT_EQ(text(), "Chests");
  GameEvents::OnChestShopOpened(3);
  EXPECT_EQ(TextAt(LayerType::HUD, "Area/Quest/Running/Progress"), "3/4");

  // 3 + 3 passes the target of 4, so 12 is fulfilled and 21 becomes current before anyone claims
  // 12. That is why the tower floors count already.
  GameEvents::OnChestShopOpened(3);
  for (int floor = 0; floor < 2; ++floor) GameEvents::OnTowerPlayed();
  // Two fulfilled quests wait, 12 and then 21, and one touch claims one of them. After the second
  // there is nothing left to run, and the HUD shows Soon.
  for (int quest = 0; quest < 2; ++quest) {
    Touch(LayerType::HUD, "Area/Quest/Complete");
    game.Run(1);
  }
  EXPECT_TRUE(IsShown(LayerType::HUD, "Area/Quest/Soon"));
  EXPECT_TRUE(IsShown(LayerType::HUD, "Area/Main/MainQuests/Badge"));  // the first chapter's own reward
}

TEST_F(QuestScreens, ATouchLeadsToWhatTheQuestAsksFor) {
  // Where the touch leads depends on the quest's type: Merge opens the merge page, and
  // OpenChestShop, which follows it, opens the shop.
  Touch(LayerType::HUD, "Area/Quest/Running");
  EXPECT_TRUE(IsOpen(LayerType::MergeEquipment));
  Layers().HideLayer(LayerType::MergeEquipment);
  GameEvents::OnMergeEquipment();
  Touch(LayerType::HUD, "Area/Quest/Complete");
  game.Run(1);
  Touch(LayerType::HUD, "Area/Quest/Running");
  EXPECT_TRUE(IsOpen(LayerType::Shop));
}

TEST_F(FirstKills, AHandPointsAtTheQuestWhileNoLessonPointsElsewhere) {
  const auto hasHand = [] { return IsShown(LayerType::HUD, "Area/Quest/Running/Hint"); };
  GameEvents::OnRegionMonsterKilled(1, 1);
  EXPECT_TRUE(hasHand());
  // A lesson that starts takes the hand away, and one that is withdrawn gives it back. The touch
  // below removes it while the quest is still running.
  lessons->NotifyTutorialTrigger(TutorialType::TutBonfire);
  EXPECT_FALSE(hasHand());
  lessons->SetTutorialTriggerState(TutorialType::TutBonfire, false);  // he has healed without a fire
  EXPECT_TRUE(hasHand());
  Touch(LayerType::HUD, "Area/Quest/Running");
  EXPECT_FALSE(hasHand()) << "he knows it now";
}

TEST_F(QuestScreens, WhatWaitsIsToldWhileItsButtonIsFoldedAway) {
  const std::string arrow = "Area/Side/Expand";
  // One kill fulfils quest 102, so a reward waits behind the Quests button. While that button is
  // visible the arrow carries no badge of its own.
  GameEvents::OnNormalMonsterKilled(1);
  game.Run(0.1);
  EXPECT_FALSE(IsShown(LayerType::HUD, arrow + "/Badge"));
  Touch(LayerType::HUD, arrow);
  game.Run(0.5);
  EXPECT_FALSE(IsShown(LayerType::HUD, "Area/Side/Quests"));
  EXPECT_TRUE(IsShown(LayerType::HUD, arrow + "/Badge"));
  // Claiming 102 brings 20 points, which opens the first milestone, so both must be claimed before
  // the badge goes out. The second needs 40 and does not count as waiting.
  RepeatedQuests::Of(true)->ClaimAllRewards();
  RepeatedQuests::Of(true)->ClaimMilestoneReward(0);
  game.Run(0.1);
  EXPECT_FALSE(IsShown(LayerType::HUD, arrow + "/Badge"));
}

TEST_F(QuestScreens, TheStoryIsClaimedQuestByQuestAndThenAsAWhole) {
  const std::string list = "Panel/Chain/Quests";
  const int gems = game.Player().Gem;
  GameEvents::OnMergeEquipment();
  Touch(LayerType::HUD, "Area/Main/MainQuests");
  EXPECT_EQ(TextAt(LayerType::MainQuest, "Panel/Ribbon/Title"), "Meadow");
  // Gives the strip of chapters time to come to rest before its places are measured.
  game.Run(0.6);
  const auto chapterAt = [](size_t place) {
    return Ref<SceneObject>(Part(LayerType::MainQuest, "Panel/Chain/Chapters/Room/Strip")->Children()[place]);
  };
  EXPECT_NEAR(Finger::MiddleOf(*chapterAt(0)).x, 540, 1) << "in the middle, though it is the first";
  Tap(chapterAt(1));  // one may look ahead
  EXPECT_EQ(TextAt(LayerType::MainQuest, "Panel/Ribbon/Title"), "Dunes");
  // Looking at Dunes changes the title but not which chapter is current, since Meadow still has an
  // open quest.
  EXPECT_FALSE(chapterAt(1)->FindChild("Current")->IsActive());
  Tap(chapterAt(0));
  game.Run(0.6);
  Tap(Row(LayerType::MainQuest, list, 0)->FindChild("Claim"));
  TakeRewards();
  EXPECT_FALSE(Row(LayerType::MainQuest, list, 0)->FindChild("Claim")->IsActiveInScene());
  EXPECT_EQ(game.Player().Gem, gems + 7);

  GameEvents::OnChestShopOpened(4);
  // Pays quest 12, whose 5 gems are still open, but not the chapter's bonus; that has its own
  // button below.
  Touch(LayerType::MainQuest, "Panel/Chain/ClaimAll");
  TakeRewards();
  EXPECT_EQ(TextAt(LayerType::MainQuest, "Panel/Ribbon/Title"), "Dunes");  // the story goes on
  EXPECT_EQ(TextOf(Row(LayerType::MainQuest, list, 0), "Description"), "Tower");

  EXPECT_TRUE(chapterAt(0)->FindChild("Badge")->IsActiveInScene()) << "its bonus waits";
  Tap(chapterAt(0));
  Touch(LayerType::MainQuest, "Panel/Chain/Bonus/Claim");
  TakeRewards();
  // 7 + 5 for the two quests and 100 for the bonus.
  EXPECT_EQ(game.Player().Gem, gems + 112);
}

TEST_F(QuestScreens, ADaysPageMayBeLeftWhileItsStarsFly) {
  GameEvents::OnNormalMonsterKilled(1);
  Touch(LayerType::HUD, "Area/Side/Quests");
  Touch(LayerType::QuestLayer, "Panel/Tabs/Second");
  game.Run(0.6);
  Tap(Row(LayerType::QuestLayer, "Panel/Page/Daily/Quests", 0)->FindChild("Claim"));
  // Closing the reward page sends the stars off, and the next tap leaves their page at once. The
  // test passes if the 3 seconds after it go by without trouble, so it needs no expectation at the
  // end.
  Touch(LayerType::Reward, "Panel/Ok");
  Tap(Part(LayerType::QuestLayer, "Panel/Tabs/First"));
  game.Run(3);
}

TEST_F(QuestScreens, StarsCarryTheDaysPointsToItsChests) {
  const std::string page = "Panel/Page/Daily/", list = page + "Quests";
  const auto points = [&] { return TextAt(LayerType::QuestLayer, page + "Activity/Points/Amount"); };
  const int gems = game.Player().Gem;
  GameEvents::OnNormalMonsterKilled(1);
  Touch(LayerType::HUD, "Area/Side/Quests");
  EXPECT_TRUE(IsShown(LayerType::QuestLayer, "Panel/Tabs/Second/Badge"));
  Touch(LayerType::QuestLayer, "Panel/Tabs/Second");
  const std::string chest = page + "Activity/Milestones/Milestone/Chest";
  // With 0 of 20 points the chest cannot be claimed, so a touch shows its bubble instead. The
  // bubble must not survive closing the page or changing the tab.
  Touch(LayerType::QuestLayer, chest);
  EXPECT_TRUE(IsShown(LayerType::QuestLayer, chest + "/Bubble"));
  Layers().GoBack();
  Layers().ShowQuestLayer();
  EXPECT_FALSE(IsShown(LayerType::QuestLayer, chest + "/Bubble"));
  game.Run(1);
  Tap(Part(LayerType::QuestLayer, "Panel/Tabs/Third"));
  Tap(Part(LayerType::QuestLayer, chest));  // while its page slides away
  Touch(LayerType::QuestLayer, "Panel/Tabs/Second");
  EXPECT_FALSE(IsShown(LayerType::QuestLayer, chest + "/Bubble"));
  EXPECT_EQ(TextOf(Row(LayerType::QuestLayer, list, 0), "Description"), "Enemies");  // what waits comes first
  game.Run(0.6);
  Tap(Row(LayerType::QuestLayer, list, 0)->FindChild("Claim"));
  // The points on show wait for the stars: 0 right after the claim, 20 once they have landed. The
  // 40 is what the last milestone needs.
  EXPECT_EQ(points(), "0/40");
  TakeRewards();
  EXPECT_EQ(points(), "20/40");
  // A claimed quest sinks below the open one, so Enemies moves from row 0 to row 1.
  EXPECT_EQ(TextOf(Row(LayerType::QuestLayer, list, 1), "Description"), "Enemies");

  // The same chest now has its 20 points and pays instead of showing the bubble: 3 + 50 = 53 gems
  // in all.
  Touch(LayerType::QuestLayer, chest);
  TakeRewards();
  EXPECT_EQ(game.Player().Gem, gems + 53);
  EXPECT_FALSE(IsShown(LayerType::QuestLayer, "Panel/Tabs/Second/Badge"));

  Touch(LayerType::QuestLayer, "Panel/CloseButton");
  Layers().ShowQuestLayer();
  EXPECT_TRUE(IsShown(LayerType::QuestLayer, "Panel/Page/Daily"));  // as it was left
}

TEST(RepeatedQuestTab, GivesEachChestTheSameShareOfTheBar) {
  const std::vector<MilestoneRewardData> chests{
      {.RequiredPoints = 20}, {.RequiredPoints = 40}, {.RequiredPoints = 100}};
  // Three chests get a third of the bar each, however far apart their points are. 10 is halfway to
  // 20, so half a third: 16.67. 70 is halfway from 40 to 100: 66.67 + 16.67 = 83.33. Points below
  // 0 or above 100 stay at the ends.
  const std::pair<float, float> cases[] = {{-1, 0}, {10, 16.67f}, {20, 33.33f}, {40, 66.67f}, {70, 83.33f}, {120, 100}};
  for (const auto& [points, place] : cases)
    EXPECT_NEAR(RepeatedQuestTabUI::GetVisualProgress(points, chests), place, 0.01f) << points;
  // Without chests there is no share to reckon with, and the bar stays at 0.
  EXPECT_EQ(RepeatedQuestTabUI::GetVisualProgress(10, {}), 0);
}

TEST(QuestTexts, StayAsTheyAreWhereNothingFits) {
  EXPECT_EQ(GameHelper::TryFormat("Defeat {0}", "Slime"), "Defeat Slime");
  // An unclosed brace gives the text back unchanged instead of failing, and so does an empty
  // argument, which would otherwise leave a gap in the sentence.
  EXPECT_EQ(GameHelper::TryFormat("Defeat {0", "Slime"), "Defeat {0");
  EXPECT_EQ(GameHelper::TryFormat("Defeat {0}", ""), "Defeat {0}");
}
