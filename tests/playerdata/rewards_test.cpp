#include <gmock/gmock.h>

#include "config/records/reward_item.h"
#include "core/game_events.h"
#include "playerdata/data_manager_chests.h"
#include "playerdata/data_manager_equipment.h"
#include "playerdata/data_manager_rewards.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

TEST(Rewards, AListIsGrantedInOrderAndSavedOnce) {
  PlayerGame game;
  game.Hear(GameEvents::OnGemChange, "gems");
  game.Hear(GameEvents::OnPlayerRewardStatUI, "shown");
  game.Hear(GameEvents::OnOwnedChestChanged, "chest");
  const RewardItem rewards[] = {{RewardType::Gem, 0, 2.9f}, {}, {RewardType::Chest, 3, 2}};
  DataManager::ClaimRewards(rewards, "mail_claim");
  game.Run(1);
  EXPECT_THAT(game.heard, ElementsAre("gems", "shown 2 2.9", "chest 3 2"));
  EXPECT_THAT(game.tracked, ElementsAre("earn gem 2: 0 > 2 by mail_claim"));
  EXPECT_EQ(game.Writes(), 1);
}
