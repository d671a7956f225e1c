/*
 * Covers the rules of two small shop records: one state for a chest, a history of offers with a
 * limit, and view counts that start at zero again the next day.
 */
#include <gtest/gtest.h>

#include "engine/base/binary.h"
#include "save/records/chest_roll_save_data.h"
#include "save/records/popup_stat_save_data.h"
#include "tests/support/stepped_engine.h"

using namespace game;

TEST(ChestRollSaveData, KeepsOneStateAChest) {
  ChestRollSaveData rolls;
  EXPECT_EQ(rolls.GetState(3), nullptr);
  // Entries may be null, and looking up a chest has to pass over them.
  rolls.States = {nullptr};
  rolls.SetState(ChestRollState{.ChestId = 3, .NextRollIndex = 1});
  rolls.SetState(ChestRollState{.ChestId = 4, .CurrentPool = {ChestRollResult{}}});
  rolls.SetState(ChestRollState{.ChestId = 3, .NextRollIndex = 2});
  EXPECT_EQ(rolls.States.size(), 3u);
  EXPECT_EQ(rolls.GetState(3)->NextRollIndex, 2);
  // Chest 3 was given no pool and counts as exhausted; chest 4 has one result and is still at
  // index 0.
  EXPECT_TRUE(rolls.GetState(3)->IsPoolExhausted());

  const auto read = FromBinary<ChestRollSaveData>(ToBinary(rolls));  // a state's sixth member is only written
  EXPECT_FALSE(read->GetState(4)->IsPoolExhausted());
  EXPECT_EQ(ToBinary(*read), ToBinary(rolls));
}

TEST(PopupStatSaveData, RemembersTheLatestOffersAndCountsViews) {
  PopupStatSaveData offers{.RecentPopupHistory = {7, 8, 9}};
  // 10 goes to the end and 7, the oldest, drops out to keep three.
  offers.AddToHistory(10, 3);
  EXPECT_EQ(offers.RecentPopupHistory, (std::vector{8, 9, 10}));
  offers.AddToHistory(11, 0);
  EXPECT_TRUE(offers.RecentPopupHistory.empty());

  // A record of no members has no view counts, and counting must still work. The length is given
  // because the zero would end the text.
  const auto older = FromBinary<PopupStatSaveData>(std::string_view("\0", 1));
  EXPECT_EQ(older->GetViewCount(100), 0);
  older->IncrementViewCount(100);
  EXPECT_EQ(older->GetViewCount(100), 1);
}

TEST(PopupStatSaveData, CountsTheViewsOfOneDay) {
  SteppedEngine engine(1'772'409'590);  // 2026-03-01 23:59:50 UTC
  PopupStatSaveData offers;
  offers.IncrementDailyViewCount();
  offers.IncrementDailyViewCount();
  EXPECT_EQ(offers.GetDailyViewCount(), 2);
  // 15 seconds later it is 00:00:05 of the next day.
  engine.Run(15);  // midnight passes
  EXPECT_EQ(offers.GetDailyViewCount(), 0);
}
