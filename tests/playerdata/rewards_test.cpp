/*
 * Grants rewards through ClaimReward and ClaimRewards and compares the events heard, the player's
 * record and the number of writes. Hear has to come before the claim, because it notes events as
 * they are raised, and Run lets the requested save happen before writes are counted or the app is
 * killed. The later tests make a listener or the disk fail, to show that a reward is neither lost
 * nor paid twice.
 */
#include "playerdata/wallet/data_manager_rewards.h"

#include <gmock/gmock.h>

#include "config/records/reward_item.h"
#include "core/game_events.h"
#include "playerdata/data_manager_stats.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

TEST(Rewards, AListIsGrantedInOrderAndSavedOnce) {
  PlayerGame game;
  game.Hear(GameEvents::OnGemChange, "gems");
  game.Hear(GameEvents::OnPlayerRewardStat, "stat");
  game.Hear(GameEvents::OnPlayerRewardStatUI, "shown");
  game.Hear(GameEvents::OnOwnedChestChanged, "chest");
  // Gems are whole: 2.9 is booked as 2, while the event for the screen still carries 2.9. The
  // empty reward and the type 50 raise no event, and the empty one does not stop those after it.
  const RewardItem rewards[] = {{RewardType::Gem, 0, 2.9f},
                                {},
                                {RewardType::Chest, 3, 2},
                                {RewardType::MaxHealth, 0, 0.5f},
                                {RewardType{50}, 1, 1}};
  DataManager::ClaimRewards(rewards, "mail_claim");
  game.Run(1);
  EXPECT_THAT(game.heard, ElementsAre("gems", "shown 2 2.9", "chest 3 2", "stat 100 0.5", "shown 100 0.5"));
  EXPECT_THAT(game.tracked, ElementsAre("earn gem 2: 0 > 2 by mail_claim"));
  EXPECT_EQ(game.Writes(), 1);
}

TEST(Rewards, WhatIsRefusedSavesNothing) {
  PlayerGame game;
  game.Player().MainQuestData->VipUnlockedGroupIds = {4};
  // Each has its own reason to be refused: half a gem is cut to 0, group 4 is unlocked already,
  // the weapon and the pet have the id 0, and the last quantities are 0 and -1.
  for (const RewardItem& reward : {RewardItem{RewardType::Gem, 0, 0.5f},
                                   {RewardType::MainQuestVipUnlock, 4, 1},
                                   {RewardType::Weapon, 0, 1},
                                   {RewardType::Chest, 3, 0},
                                   {RewardType::Pet, 0, 1},
                                   {RewardType::ArenaToken, 0, -1}})
    DataManager::ClaimReward(reward, "mail_claim");
  game.Run(1);
  EXPECT_EQ(game.Writes(), 0);
}

TEST(Rewards, AnOwnedPetOrRelicBringsFragments) {
  PlayerGame game(R"({"PetSystemConfig": {"DuplicatePetFragmentReward": 10},
                      "RelicSystemConfig": {"RelicStatScaleConfig": {"DuplicateRelicFragmentReward": 20}}})");
  game.Hear(GameEvents::OnPetAdded, "pet");
  game.Hear(GameEvents::OnPetFragmentAdded, "pet fragments");
  game.Hear(GameEvents::OnRelicAdded, "relic");
  game.Hear(GameEvents::OnRelicFragmentAdded, "relic fragments");
  // The first claim of id 7 brings the pet or relic itself, and the second brings the configured
  // fragments instead. That is why the counts below are 10 and 20, not twice as much.
  for (const RewardType type : {RewardType::Pet, RewardType::Relic})
    for (int i = 0; i < 2; ++i) DataManager::ClaimReward({type, 7, 1}, "pet_gacha");
  EXPECT_THAT(game.heard, ElementsAre("pet 7", "pet fragments 7 10", "relic 7", "relic fragments 7 20"));
  EXPECT_EQ(game.Player().PetSaveData->OwnPets[0]->FragmentCount, 10);
  EXPECT_EQ(game.Player().RelicSaveData->RelicDatas[0]->FragmentCount, 20);
}

static void Stumble() { throw std::runtime_error("a screen stumbled"); }

TEST(Rewards, AFailingListenerCostsNothing) {
  PlayerGame game;
  // The listener throws while the gems are being granted, before the shovels have had their turn.
  // Both must arrive all the same, and the exception ends up as one noted problem instead of
  // reaching the caller.
  GameEvents::OnGemChange.Add(&Stumble);
  const RewardItem rewards[] = {{RewardType::Gem, 0, 5}, {RewardType::DiggingShovel, 0, 5}};
  const int shovels = game.Player().RelicSaveData->DiggingShovelRemaining;
  DataManager::ClaimRewards(rewards, "mail_claim");
  EXPECT_EQ(game.TakeProblems().size(), 1u);
  game.Run(1);
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, 5);
  EXPECT_EQ(game.Player().RelicSaveData->DiggingShovelRemaining, shovels + 5);
}

// A kill may come at any change of a file and between any two frames.
TEST(Rewards, AKillNeitherPaysTwiceNorNever) {
  const RewardItem reward{RewardType::Gem, 0, 5};
  int paid = 0, unpaid = 0;
  for (int moment = 0; moment < 12; ++moment) {
    PlayerGame game;
    // Puts a complete record on the disk before the hook is set, so that the changes counted below
    // begin with the claim.
    DataManager::SaveData();
    game.Run(0.1);
    int changes = 0;
    // Lets as many file changes through as the number of the moment and fails every later one: at
    // moment 0 nothing is written, at moment 3 three changes are.
    game.Disk().onChange = [&](std::string_view, const std::string&) {
      if (++changes > moment) throw std::runtime_error("nothing more is written");
    };
    DataManager::TryClaimDailyFreeReward();
    DataManager::ClaimReward(reward, "daily_free_reward");
    // Varies the time before the kill from 0 to 0.06 s, so that it also falls between different
    // frames.
    game.Run(0.02 * (moment % 4));
    game.Restart(PlayerGame::Ending::Killed);
    game.TakeProblems();  // what could not be written any more
    // The claim mark and the gems are set by two calls but must be stored together: if the reward
    // can be claimed again there are no gems, otherwise there are 5.
    EXPECT_EQ(game.Player().Gem, DataManager::CanClaimDailyFreeReward() ? 0 : 5) << moment;
    ++(game.Player().Gem == 5 ? paid : unpaid);
  }
  // Both outcomes must occur, or the moments would have missed the point where unpaid turns into
  // paid and the check above would prove little.
  EXPECT_TRUE(paid > 0 && unpaid > 0) << paid << " " << unpaid;
}
