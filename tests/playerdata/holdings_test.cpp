// What the player has a number of, and what the player has done.
#include <gmock/gmock.h>

#include "config/records/maps.h"
#include "config/records/reward_item.h"
#include "core/game_events.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/data_manager_teleports.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

// ---- currencies ----

TEST(Currencies, GemsAreSpentWholeOrNotAtAll) {
  PlayerGame game;
  game.Hear(GameEvents::OnGemChange, "gems");
  game.Player().Gem = 10;
  // A spending without a source is refused, even though the gems would suffice.
  EXPECT_FALSE(DataManager::SpendGem(10, "")) << "for what?";
  EXPECT_FALSE(DataManager::SpendGem(10.1f, "shop"));
  // A negative amount answers true but changes nothing.
  EXPECT_TRUE(DataManager::SpendGem(-5, "shop"));
  EXPECT_EQ(game.Player().Gem, 10) << "spending never brings gems";
  game.TakeHeard();
  // Fractions are cut off when paying: 9.9 takes 9 gems and leaves 1. When checking they do count,
  // which is why 10.1 was too much for 10.
  EXPECT_TRUE(DataManager::SpendGem(9.9f, "shop"));
  EXPECT_EQ(game.Player().Gem, 1);
  EXPECT_THAT(game.heard, ElementsAre("gems"));
  EXPECT_THAT(game.tracked, ElementsAre("spend gem 9: 10 > 1 by shop"));
  EXPECT_TRUE(DataManager::SpendGem(1, true));
  game.Player().Gem = 16'777'217;  // a float has no place for the last one
  EXPECT_FALSE(DataManager::HasEnoughGem(16'777'218));
}

TEST(Currencies, BalancesNeverRunOver) {
  PlayerGame game;
  game.Player().Gem = 2'000'000'000;
  // The sum would be 4,000,000,000, more than a 32-bit integer holds, so the balance stops at the
  // largest value instead of turning negative.
  EXPECT_TRUE(DataManager::TryOwnGem(2'000'000'000, "mail_claim"));
  EXPECT_EQ(game.Player().Gem, 2'147'483'647);
  // Gems accept a negative amount as a deduction, whereas arena tokens refuse it below.
  EXPECT_TRUE(DataManager::TryOwnGem(-7, "mail_claim"));
  EXPECT_EQ(game.Player().Gem, 2'147'483'640);
  EXPECT_FALSE(DataManager::TryOwnGem(0, "mail_claim") || DataManager::TryOwnGem(5, ""));
  EXPECT_FALSE(DataManager::TryOwnArenaToken(-1, "mail_claim"));
  // A count that is set directly is raised to 0 if it is negative.
  DataManager::SetRelicDustCount(-5);
  EXPECT_EQ(DataManager::GetRelicDustCount(), 0);
}

TEST(Currencies, TheRecordThatHoldsThemIsMadeWhenItIsAbsent) {
  PlayerGame game;
  // Any of these records may be null in a player's data, so each call that adds something has to
  // make the one it needs.
  game.Player().RelicSaveData = nullptr;
  game.Player().PetSaveData = nullptr;
  game.Player().BossRaidData = nullptr;
  DataManager::AddDiggingShovel(3);
  // Adding nothing isn't a reason to make a record, so it stays null until an egg really comes.
  DataManager::AddPetEgg(0);
  EXPECT_FALSE(game.Player().PetSaveData);
  DataManager::AddPetEgg();
  DataManager::TryOwnBossRaidToken(4, "BossRaidMission");
  EXPECT_EQ(DataManager::GetDiggingShovelCount(), 3);
  // The new record starts at gacha level 1, not 0.
  EXPECT_EQ(game.Player().RelicSaveData->GachaLevel, 1);
  EXPECT_EQ(game.Player().PetSaveData->RemainingPetEggCount, 1);
  EXPECT_EQ(game.Player().BossRaidData->Tokens, 4);
}

// ---- stats and what is free every day ----

constexpr const char* Shop = R"({
  "FreeShopStatConfigSO": {"Data": {"maxFreeClaimPerDay": 1, "maxAdsViewPerDay": 2}},
  "MapConfigData": {"Maps": [{"MapId": 1, "StatsUnlocked": [100]}, {"MapId": 2, "StatsUnlocked": [100, 105]}]},
  "StatProductList": [{"PackID": 1, "IsDailyFree": true, "Reward": {"RewardType": 105}}, {"PackID": 2}]})";

TEST(Stats, AreAddedUpByKind) {
  PlayerGame game;
  float total;
  // A stat that was never changed reads as 0.
  EXPECT_EQ(DataManager::GetPlayerStat(StatType::AttackSpeed), 0);
  EXPECT_TRUE(DataManager::TryModifyPlayerStat(StatType::AttackSpeed, 0.05f, total));
  DataManager::ModifyPlayerStat(StatType::AttackSpeed, 0.25f);
  // Sums of floats aren't exact, so the comparison allows for rounding.
  EXPECT_FLOAT_EQ(DataManager::GetPlayerStat(StatType::AttackSpeed), 0.3f);
}

TEST(Stats, TheShopGivesSomethingAwayEveryDay) {
  PlayerGame game(Shop);
  // Product 1 gives stat 105, which only map 2 lists as unlocked. On map 1 there is nothing to
  // promise yet.
  EXPECT_FALSE(DataManager::HasAnyClaimableFreeStatProduct()) << "the next map unlocks that stat";
  game.Player().MapStage = 2;
  EXPECT_TRUE(DataManager::HasAnyClaimableFreeStatProduct());
  EXPECT_TRUE(DataManager::TryClaimFreeStatProduct(1));
  // One free claim a day is the limit, and both the question and the attempt must say so.
  EXPECT_FALSE(DataManager::CanClaimFreeStatProduct(1) || DataManager::TryClaimFreeStatProduct(1));
  EXPECT_FALSE(DataManager::HasAnyClaimableFreeStatProduct());
  // Claims by ads have a limit of two of their own, which the free claim doesn't use up.
  EXPECT_TRUE(DataManager::TryClaimAdsStatProduct(1) && DataManager::TryClaimAdsStatProduct(1));
  EXPECT_FALSE(DataManager::TryClaimAdsStatProduct(1));
  EXPECT_EQ(DataManager::GetAdsClaimCount(1), 2);
  // Product 2 isn't marked as free every day, so it can be had neither way.
  EXPECT_FALSE(DataManager::TryClaimFreeStatProduct(2) || DataManager::TryClaimAdsStatProduct(2));
  EXPECT_TRUE(DataManager::TryClaimDailyFreeReward());
  EXPECT_FALSE(DataManager::TryClaimDailyFreeReward());

  // A whole day later the counts start from 0 again, without any call that resets them.
  game.Pass(86400);
  EXPECT_EQ(DataManager::GetAdsClaimCount(1), 0);
  EXPECT_TRUE(DataManager::TryClaimFreeStatProduct(1) && DataManager::TryClaimDailyFreeReward());
  EXPECT_TRUE(DataManager::CanClaimAdsStatProduct(1));
}

TEST(Stats, AShopThatGivesNothingAwayPromisesNothing) {
  // A limit of 0 means no claims at all, not claims without limit.
  PlayerGame game(R"({"FreeShopStatConfigSO": {"Data": {"maxFreeClaimPerDay": 0, "maxAdsViewPerDay": 0}},
    "StatProductList": [{"PackID": 1, "IsDailyFree": true, "Reward": {"RewardType": 105}}]})");
  EXPECT_FALSE(DataManager::CanClaimFreeStatProduct(1));
  EXPECT_FALSE(DataManager::CanClaimAdsStatProduct(1)) << "a ticket would be lost";
}

// ---- chests ----

TEST(Chests, AreOwnedUntilTheyAreOpened) {
  PlayerGame game;
  game.Hear(GameEvents::OnOwnedChestChanged, "chest");
  DataManager::AddOwnedChest(3, 9);
  // Adding none is ignored and sends no event.
  DataManager::AddOwnedChest(3, 0);
  // Ten of nine are refused as a whole, and the nine stay. Taking none is refused too.
  EXPECT_FALSE(DataManager::ConsumeOwnedChest(3, 10) || DataManager::ConsumeOwnedChest(3, 0));
  EXPECT_TRUE(DataManager::ConsumeOwnedChest(3, 9));
  EXPECT_EQ(DataManager::GetOwnedChestCount(3), 0);
  // The event carries the chest and the number that is left, not the number added or taken.
  EXPECT_THAT(game.heard, ElementsAre("chest 3 9", "chest 3 0"));
}

TEST(Chests, HoldWhatTheMapsHaveUnlocked) {
  PlayerGame game(R"({"WeaponConfigs": [{"Id": 1, "WeaponType": 1}, {"Id": 2, "WeaponType": 5}],
    "ArmorConfigs": [{"Id": 8, "DefenseBonus": {"StatType": 305}}, {"Id": 9, "DefenseBonus": {"StatType": 306}}]})");
  // The axe is unlocked twice, so weapon 2 is listed twice: repeats are kept. Weapon 1 and armour
  // 8 have no matching entry and stay out, and the armour follows the weapons.
  const EquipmentUnlockData unlocked{{WeaponType::Axe, WeaponType::Axe},
                                     {{.DefenseDamageType = StatType::PierceDefense}}};
  EXPECT_THAT(DataManager::GetEquipmentsInChest(unlocked), ElementsAre(2, 2, 9));
}

// ---- teleports ----

TEST(Teleports, AreFreeAndOpenOnce) {
  PlayerGame game;
  EXPECT_FALSE(DataManager::HasAnyTeleportActive());
  DataManager::ActivateTeleportBiome(2);
  // A biome that is already active isn't entered a second time.
  DataManager::ActivateTeleportBiome(2);
  EXPECT_THAT(game.Player().TeleportActivedBiomes, ElementsAre(2));
  // Neither number leaves anything to use. What remains is reported as 0, never as less.
  game.Player().TeleportFreeUsedCount = 12;
  game.Player().TeleportPurchasedCount = -1;
  EXPECT_EQ(DataManager::GetFreeTeleportRemaining(), 0);
  EXPECT_EQ(DataManager::GetPurchasedTeleportRemaining(), 0);
  // With none left, using a purchased teleport must not push the count further down: it is still
  // -1 below.
  DataManager::ConsumePurchasedTeleport();
  DataManager::ConsumeTeleport();
  // Having no free or purchased teleport left doesn't keep the player from teleporting.
  EXPECT_TRUE(DataManager::CanTeleport());
  EXPECT_EQ(game.Player().TeleportPurchasedCount, -1);
  EXPECT_EQ(DataManager::GetTeleportGemCost(), 5);
}

// ---- kills ----

TEST(Progress, FirstKillsAreRemembered) {
  PlayerGame game;
  game.Hear(GameEvents::OnBossFirstKill, "boss");
  DataManager::RegisterBossKilled(7);
  // The second kill changes nothing, so the event for a first kill is heard once.
  DataManager::RegisterBossKilled(7);
  EXPECT_TRUE(DataManager::IsBossKilled(7) && !DataManager::IsBossKilled(8));
  EXPECT_THAT(game.heard, ElementsAre("boss 7"));
}

TEST(Progress, InstallingTheGameAnewBringsNoBossBack) {
  const PlayerGame game;
  // Whether a kill is kept on the server depends on the enemy: 7 is among those, 5 isn't.
  EXPECT_TRUE(DataManager::IsEnemyIdSaveToServer(7) && !DataManager::IsEnemyIdSaveToServer(5));
}

TEST(Progress, EnemiesStayAwayForATime) {
  PlayerGame game;
  DataManager::SetBossRespawnCooldown(1, 100);
  DataManager::SetBossRespawnCooldown(2, 200);
  DataManager::SetBossRespawnCooldown(3, 300);
  // A time of 0 takes the entry away, and an absent entry reads as 0.
  DataManager::SetBossRespawnCooldown(3, 0);
  EXPECT_EQ(DataManager::GetBossRespawnCooldown(3), 0);
  // An entry is over at its very time: 100 goes when the clock shows 100, while 200 stays.
  DataManager::CleanExpiredBossRespawnCooldowns(100);
  EXPECT_EQ(DataManager::GetBossRespawnCooldown(1), 0);
  EXPECT_EQ(DataManager::GetBossRespawnCooldown(2), 200);
}
