/*
 * Checks what a player gets per day or for gems: tickets, ads, bundles, shovels, teleports, sweeps
 * and auto play time. A table of function pointers lets one set of parameterised tests run against
 * the four ticket modes, while plain tests on the same fixture cover the rest. The fixture starts
 * a game with very small limits, so that a test can use them up in a few calls. Time moves only
 * when a test passes it, and restarts or kills show what was kept. DataManager is static, so its
 * calls act on the game that was made last.
 */
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "playerdata/data_manager_auto_play.h"
#include "playerdata/data_manager_teleports.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/modes/data_manager_essence_hunt.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

constexpr double Day = 86400;

// Small limits that the tests calculate with: 3 free tickets a day, 2 ads, and 2 bundles of five
// at 5 gems a ticket, so 25 gems a bundle. The tower names its free tickets differently from the
// other modes, and no limit for bundles of ten is given. Changing a number here changes
// expectations in many tests.
constexpr const char* Balance = R"({
  "TowerClimbingConfig": {"RepeatSweepMaxPerDay": 2, "TicketConfig": {
      "MaxTicketFreePerDay": 3, "GemCostPerTicket": 5, "MaxRewardAdsPerDay": 2, "MaxRewardBuyGemX5PerDay": 2}},
  "EssenceHuntSystemConfig": {"RepeatSweepMaxPerDay": 2, "EssenceHuntTicketConfig": {
      "MaxCountPerDay": 3, "GemCostPerTicket": 5, "MaxRewardAdsPerDay": 2, "MaxRewardBuyGemX5PerDay": 2}},
  "BossRaidSystemConfig": {"BossRaidTicketConfig": {
      "MaxCountPerDay": 3, "GemCostPerTicket": 5, "MaxRewardAdsPerDay": 2, "MaxRewardBuyGemX5PerDay": 2}},
  "ArenaSystemConfig": {"ArenaTicketConfig": {
      "MaxCountPerDay": 3, "GemCostPerTicket": 5, "MaxRewardAdsPerDay": 2, "MaxRewardBuyGemX5PerDay": 2}},
  "RelicSystemConfig": {"DiggingShovelConfig": {"GemCostPerTicket": 3, "RewardCountPerAds": 0, "MaxRewardAdsPerDay": 1}},
  "PetSystemConfig": {"MaxAdsRewardPerDay": 1},
  "CombatGlobalAttribute": {"TeleportConfig": {"GemCostPerTeleport": 5, "PurchasesX10Sale": 0.25}}})";

// The same operations of the four modes.
struct Mode {
  // Ends up in the test's name, where only letters, digits and underscores are allowed, and with
  // "_ticket" behind it in the expected tracking texts.
  const char* name;
  const GameEvent<>& changed;
  int (*count)();
  void (*set)(int);
  bool (*consume)(int);
  bool (*claimAd)();
  int (*adsRemaining)();
  bool (*buyX5)();
  int (*remainingX5)();
};
// The entries must follow the order of the fields in Mode. Several fields share a type, such as
// count, adsRemaining and remainingX5, so two swapped functions would still compile. A row added
// here is run through all the TEST_P tests below.
const Mode Modes[] = {
    {"tower", GameEvents::OnTowerTicketChange, &DataManager::GetTowerTickets, &DataManager::SetTowerTickets,
     &DataManager::ConsumeTowerTicket, &DataManager::ClaimTowerTicketByAds,
     &DataManager::GetTowerTicketDailyAdsRemaining, &DataManager::BuyTowerTicketWithGemX5,
     &DataManager::GetTowerTicketDailyPurchaseRemainingX5},
    {"essence_hunt", GameEvents::OnEssenceHuntTicketChange, &DataManager::GetEssenceHuntTickets,
     &DataManager::SetEssenceHuntTickets, &DataManager::ConsumeEssenceHuntTickets,
     &DataManager::ClaimEssenceHuntTicketByAds, &DataManager::GetEssenceHuntTicketDailyAdsRemaining,
     &DataManager::BuyEssenceHuntTicketWithGemX5, &DataManager::GetEssenceHuntTicketDailyPurchaseRemainingX5},
    {"boss_raid", GameEvents::OnBossRaidTicketChange, &DataManager::GetBossRaidTickets,
     &DataManager::SetBossRaidTickets, &DataManager::ConsumeBossRaidTickets, &DataManager::ClaimBossRaidTicketAdsReward,
     &DataManager::GetBossRaidTicketAdsRemaining, &DataManager::BuyBossRaidTicketWithGemX5,
     &DataManager::GetBossRaidTicketDailyPurchaseRemainingX5},
    {"arena", GameEvents::OnArenaTicketChange, &DataManager::GetArenaTickets, &DataManager::SetArenaTickets,
     &DataManager::ConsumeArenaTickets, &DataManager::ClaimArenaTicketAdsReward,
     &DataManager::GetArenaTicketAdsRemaining, &DataManager::BuyArenaTicketWithGemX5,
     &DataManager::GetArenaTicketDailyPurchaseRemainingX5}};

class Offers : public testing::Test {
 protected:
  // Passing the time only moves the clock; the frame afterwards gives the game a chance to notice
  // the new day.
  void NextDay() {
    game.Pass(Day);
    game.Frame();
  }
  // GoogleTest makes a new fixture for each test, so tickets, gems and used limits do not carry
  // over from one test to the next.
  PlayerGame game{Balance};
};
class Tickets : public Offers, public testing::WithParamInterface<Mode> {};

std::string ModeName(const testing::TestParamInfo<Mode>& mode) { return mode.param.name; }

}  // namespace

INSTANTIATE_TEST_SUITE_P(OfAllModes, Tickets, testing::ValuesIn(Modes), ModeName);

TEST_P(Tickets, AreFilledUpOnTheFirstLookOfADay) {
  const Mode& mode = GetParam();
  EXPECT_EQ(mode.count(), 3);
  EXPECT_TRUE(mode.consume(2));
  EXPECT_EQ(mode.count(), 1);
  // A refused use takes nothing: one ticket is too few for two, and no part of the price is
  // collected.
  EXPECT_FALSE(mode.consume(2));
  NextDay();
  EXPECT_EQ(mode.count(), 3);
  mode.set(0);
  NextDay();
  // Nothing asked for the count after midnight, so consuming has to fill the tickets up by itself
  // before it looks whether there are enough.
  EXPECT_TRUE(mode.consume(1)) << "midnight passes while he stands before the door";
  // Filling up raises a smaller number to 3 but leaves a larger one alone, so 7 stays 7 instead of
  // becoming 3 or 10.
  mode.set(7);
  NextDay();
  EXPECT_EQ(mode.count(), 7);  // never taken away

  // The restart makes the game begin without a known time. From then on a passed day fills nothing
  // up, and the single ticket stays single.
  game.knowsTime = false;
  game.Restart();
  mode.set(1);
  NextDay();
  EXPECT_EQ(mode.count(), 1);
}

TEST_P(Tickets, AreGivenForAFewAdsADay) {
  const Mode& mode = GetParam();
  mode.set(0);
  EXPECT_EQ(mode.adsRemaining(), 2);
  EXPECT_TRUE(mode.claimAd());
  EXPECT_TRUE(mode.claimAd());
  EXPECT_FALSE(mode.claimAd());
  EXPECT_EQ(mode.adsRemaining(), 0);
  // The used ads are part of what is saved, so starting again does not offer them anew.
  game.Restart();
  EXPECT_FALSE(mode.claimAd());
  game.knowsTime = false;
  game.Restart();
  EXPECT_FALSE(mode.claimAd()) << "to start without a network begins no day";
  // The time is still unknown here, yet the ad limit does begin anew after a passed day. The free
  // tickets behave differently: in the test above they are not filled up in this situation.
  NextDay();
  EXPECT_EQ(mode.adsRemaining(), 2);
  EXPECT_TRUE(mode.claimAd());
  EXPECT_EQ(mode.adsRemaining(), 1) << "yesterday's count no more";
}

TEST_P(Tickets, AKillLeavesTheTicketsOfAllAdsThatCount) {
  const Mode& mode = GetParam();
  // Kills the game directly after the ad, then one and two frames later, to catch a moment at
  // which only half of the claim is stored.
  for (int frames = 0; frames < 3; ++frames) {
    mode.set(10);
    // Gives the ten tickets time to be saved, so that they are the ground from which the gain is
    // measured after the kill.
    game.Run(1);
    const int left = mode.adsRemaining();
    mode.claimAd();
    for (int i = 0; i < frames; ++i) game.Frame();
    game.Restart(PlayerGame::Ending::Killed);
    // The ticket and the used ad must be kept or lost together. If the claim survived, 11 - 10
    // equals 2 - 1; if it was lost, both sides are 0. In a round where the day's two ads are
    // already used, the claim is refused and both sides are 0 as well.
    EXPECT_EQ(mode.count() - 10, left - mode.adsRemaining()) << frames;
  }
}

TEST_P(Tickets, AreSoldInAFewBundlesADay) {
  const Mode& mode = GetParam();
  // This look fills up the day's 3 tickets beforehand, so that the purchase is tracked as 3 > 8.
  mode.count();
  // Two bundles cost 50 and leave 24, one gem less than a third would cost. The next day the limit
  // is open again, so that missing gem alone is the reason for the refusal.
  game.Player().Gem = 74;
  game.tracked.clear();
  EXPECT_TRUE(mode.buyX5());
  const std::string ticket = std::string(mode.name) + "_ticket";
  EXPECT_THAT(game.tracked, ElementsAre("spend gem 25: 74 > 49 by " + ticket + "_purchase_gem",
                                        "earn " + ticket + " 5: 3 > 8 by " + ticket + "_purchase_gem"));
  EXPECT_TRUE(mode.buyX5());
  EXPECT_FALSE(mode.buyX5());
  EXPECT_EQ(mode.remainingX5(), 0);
  EXPECT_EQ(game.Player().Gem, 24);
  NextDay();
  EXPECT_FALSE(mode.buyX5());  // a gem is missing
  // 3 free tickets and two bundles of five. The day's filling up adds nothing, since 13 is more
  // than 3.
  EXPECT_EQ(mode.count(), 13);
  // The refused purchase has not used up one of the new day's bundles.
  EXPECT_EQ(mode.remainingX5(), 2);
}

TEST_F(Offers, WhatElseIsGivenForAdsAndGems) {
  EXPECT_EQ(DataManager::GetTowerTicketDailyPurchaseRemainingX10(), -1);  // without a limit
  EXPECT_TRUE(DataManager::HasTowerTicketBundlePurchaseAvailable());

  DataManager::SetDiggingShovelCount(0);
  // The balance gives 0 as the count per ad, and still one shovel comes. The second ad is refused
  // because of the limit of 1 a day.
  EXPECT_TRUE(DataManager::ClaimDiggingShovelByAds());
  EXPECT_FALSE(DataManager::ClaimDiggingShovelByAds());
  EXPECT_EQ(DataManager::GetDiggingShovelCount(), 1);
  // Exactly ten shovels at 3 gems, without a discount.
  game.Player().Gem = 30;
  EXPECT_TRUE(DataManager::BuyDiggingShovelWithGemX10());
  EXPECT_EQ(DataManager::GetDiggingShovelCount(), 11);
  EXPECT_EQ(game.Player().Gem, 0);

  EXPECT_TRUE(DataManager::ClaimPetGachaByAds());
  EXPECT_FALSE(DataManager::ClaimPetGachaByAds());
}

TEST_F(Offers, APurchaseIsSettledBeforeAnybodyHearsOfIt) {
  // The listener is a plain function pointer and cannot capture anything, so it leaves what it saw
  // in static variables.
  static int ticketsThen = 0, leftToday = 0;
  // Runs in the middle of the purchase, when the gems change. A listener that redraws a screen at
  // this moment must already find the new tickets and the smaller offer.
  GameEvents::OnGemChange.Add(+[] {
    ticketsThen = DataManager::GetTowerTickets();
    leftToday = DataManager::GetTowerTicketDailyPurchaseRemainingX5();
  });
  // Also fills up the day's tickets, so that the listener's look adds no more than the purchase
  // did: 3 before, 8 then.
  const int before = DataManager::GetTowerTickets(), offered = DataManager::GetTowerTicketDailyPurchaseRemainingX5();
  game.Player().Gem = 1000;
  ASSERT_TRUE(DataManager::BuyTowerTicketWithGemX5());
  EXPECT_EQ(ticketsThen, before + 5);
  // A negative offer means no limit and stays as it is; the 2 of this balance become 1.
  EXPECT_EQ(leftToday, offered < 0 ? offered : offered - 1);
}

TEST_F(Offers, TenTeleportsCostWhatIsShown) {
  game.Player().Gem = 62;
  EXPECT_EQ(DataManager::GetTeleportGemCostX10(), 37);  // a quarter less than 50, without the part of a gem
  // 62 - 37 leaves 25, which is just the full price of five. The sale holds for ten teleports
  // only.
  EXPECT_TRUE(DataManager::BuyTeleportWithGemX10());
  EXPECT_EQ(game.Player().Gem, 25);
  EXPECT_TRUE(DataManager::BuyTeleportWithGemX5());
  EXPECT_EQ(game.Player().Gem, 0);
  EXPECT_EQ(game.Player().TeleportPurchasedCount, 15);

  // From here on the calls concern this second game. It has gems enough, so only the switch in its
  // balance can refuse the purchase.
  PlayerGame other(R"({"CombatGlobalAttribute": {"TeleportConfig": {"CanBuyTeleportWithGem": false}}})");
  other.Player().Gem = 1000;
  EXPECT_FALSE(DataManager::BuyTeleportWithGemX5());
}

TEST_F(Offers, ShovelsTellTheirNumberBeforeTheirUse) {
  DataManager::SetDiggingShovelCount(3);
  game.Hear(GameEvents::OnDiggingShovelCountChanged, "left");
  game.Hear(GameEvents::OnDigTreasure, "used");
  EXPECT_TRUE(DataManager::ConsumeDiggingShovel(2));
  EXPECT_FALSE(DataManager::ConsumeDiggingShovel(2));
  // From 3 shovels two are used, leaving 1. The refused second use tells nobody anything, so just
  // two entries are heard.
  EXPECT_THAT(game.heard, ElementsAre("left 1", "used 2"));
}

TEST_F(Offers, ARaidThatWasNotPaidForDoesNotBegin) {
  EXPECT_TRUE(DataManager::ConsumeBossRaidTickets(1)) << "those of the day come by themselves";
  // The paid entry above has opened a session. It is cleared so that the check after the refused
  // one does not find the old session.
  DataManager::ClearPendingBossRaidSession();
  DataManager::SetBossRaidTickets(0);
  EXPECT_FALSE(DataManager::ConsumeBossRaidTickets(1));
  EXPECT_FALSE(DataManager::HasPendingBossRaidSession());
  DataManager::SetBossRaidTickets(1);
  EXPECT_TRUE(DataManager::ConsumeBossRaidTickets(1));
  EXPECT_TRUE(DataManager::HasPendingBossRaidSession());
}

TEST_F(Offers, ShopsTakeSomeCurrencies) {
  game.Player().Gem = game.Player().UpgradeStone = 5;
  DataManager::SetArenaTokens(5);
  DataManager::SetBossRaidTokens(5);
  for (const RewardType type :
       {RewardType::Gem, RewardType::ArenaToken, RewardType::BossRaidToken, RewardType::ArenaTicket}) {
    // For arena tickets this look brings the 3 of the day: 4 are refused, 2 are paid and 1
    // remains.
    const int owned = DataManager::GetCurrencyAmount(type);
    EXPECT_FALSE(DataManager::SpendCurrency(type, owned + 1, "shop"));
    EXPECT_TRUE(DataManager::SpendCurrency(type, owned - 1, "shop"));
    EXPECT_EQ(DataManager::GetCurrencyAmount(type), 1);
  }
  EXPECT_FALSE(DataManager::SpendCurrency(RewardType::Gem, 1, ""));  // and it doesn't say that it was paid
  // There are 5 stones, so it is the kind of currency that is refused and not the amount. A price
  // of 0 succeeds even for such a currency.
  EXPECT_FALSE(DataManager::SpendCurrency(RewardType::UpgradeStone, 5, "shop"));
  EXPECT_TRUE(DataManager::SpendCurrency(RewardType::UpgradeStone, 0, "shop"));
}

TEST_F(Offers, SweepsBeginAnewEveryDay) {
  const struct {
    bool (*use)();
    int (*remaining)();
  } modes[] = {{&DataManager::TryConsumeTowerRepeatSweep, &DataManager::GetTowerRepeatSweepRemaining},
               {&DataManager::TryConsumeEssenceHuntRepeatSweep, &DataManager::GetEssenceHuntRepeatSweepRemaining}};
  for (const auto& mode : modes) {
    EXPECT_TRUE(mode.use());
    EXPECT_TRUE(mode.use());
    EXPECT_FALSE(mode.use());
    EXPECT_EQ(mode.remaining(), 0);
    // Without this the second mode would still start with both its sweeps, as the two are counted
    // apart; it is here to show that the used ones come back.
    NextDay();
    EXPECT_EQ(mode.remaining(), 2);
  }
  PlayerGame other;  // no configuration, no sweeps
  for (const auto& mode : modes) EXPECT_FALSE(mode.use());
}

TEST_F(Offers, AutoPlayHasItsSecondsEveryDay) {
  // A negative use counts as none, and one above the day's 18000 seconds leaves 0 and not -2000.
  // The balance above says nothing about auto play, so 18000 is the game's own number.
  DataManager::SetAutoPlayUsedSeconds(-5);
  EXPECT_EQ(DataManager::GetAutoPlayRemainingTime(), 18000);
  DataManager::SetAutoPlayUsedSeconds(20000);
  EXPECT_EQ(DataManager::GetAutoPlayRemainingTime(), 0);
  NextDay();
  EXPECT_EQ(DataManager::GetAutoPlayRemainingTime(), 18000);
}
