// What screens ask for in every frame takes no memory.
#include <gtest/gtest.h>

#include "config/records/reward_item.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/collection/data_manager_relics.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/support/allocations.h"
#include "tests/support/player_game.h"

using namespace game;

TEST(PlayerData, ReadingTakesNoMemory) {
  PlayerGame game;
  // With the one weapon a new player owns, these hundred armors make the 101 entries counted
  // below. Entry 50 is one of them, so its EquipmentId is 201.
  for (int i = 0; i < 100; ++i) DataManager::TryOwnArmor(201, "test");
  // The id is copied into a string here, before counting starts, so that copy is not charged to
  // the lookups below.
  const std::string id = DataManager::GetOwnedEquipments()[50]->InstanceID;
  DataManager::GetTowerTickets();  // filled up on the first look of the day
  int64_t now;

  // Counting begins here. Results are gathered in isRight so that no assertion runs before the
  // count is read.
  const Allocations allocations;
  // &= does not short-circuit, so a line still runs after an earlier one came out false. Inside a
  // line && does: a false left half skips the reads to its right, but then isRight is false and
  // the last check fails.
  bool isRight = DataManager::HasEnoughGem(0) && DataManager::GetSkipAdsTicketCount() == 0;
  isRight &= DataManager::GetTowerTickets() > 0 && DataManager::GetCurrencyAmount(RewardType::ArenaToken) == 0;
  isRight &= DataManager::GetDiggingShovelCount() > 0;
  isRight &= DataManager::GetOwnedEquipment(id)->EquipmentId == 201 && !DataManager::GetOwnedEquipment("gone");
  isRight &= DataManager::GetOwnedEquipments().size() == 101 && DataManager::IsOwnedEquipmentNew(id);
  isRight &= DataManager::GetOwnedChestCount(3) == 0 && DataManager::GetPlayerStat(StatType::Attack) == 0;
  isRight &= DataManager::GetCurrentLevel() == 1 && DataManager::TryGetCurrentServerEpoch(now);
  EXPECT_EQ(allocations.Count(), 0);
  EXPECT_TRUE(isRight);
}

TEST(PlayerData, ReadingTicketsAndListsTakesNoMemory) {
  PlayerGame game;
  // Runs twice with the same expectations: the first run may fill tickets and create the quest
  // entry, the second must only find them.
  const auto read = [] {
    const int tickets = DataManager::GetTowerTickets() + DataManager::GetEssenceHuntTickets() +
                        DataManager::GetBossRaidTickets() + DataManager::GetArenaTickets();
    const int offers = DataManager::GetTowerTicketDailyAdsRemaining() +
                       DataManager::GetArenaTicketDailyPurchaseRemainingX5() +
                       DataManager::GetTowerRepeatSweepRemaining();
    const size_t entries = DataManager::GetOwnedPets().size() + DataManager::GetOwnedRelics().size() +
                           DataManager::GetArenaBattlePlayerInfos().size() +
                           DataManager::GetClaimedBossRaidRewardMilestoneIds().size();
    // These are the sums for a game without a balance. A remainder may be -1, which stands for no
    // limit, so the sum of the offers can lie below zero.
    return tickets == 14 && offers == -2 && entries == 0 && DataManager::GetOrCreateMainQuestProgress(1);
  };
  EXPECT_TRUE(read());  // the first look of the day fills the tickets up
  const Allocations allocations;
  // This assertion lies inside the counted stretch, so a passing EXPECT_TRUE must not take memory
  // either.
  EXPECT_TRUE(read());
  EXPECT_EQ(allocations.Count(), 0);
}
