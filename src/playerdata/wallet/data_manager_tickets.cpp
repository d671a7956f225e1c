/*
 * Gives every kind of ticket its own set of plain functions, nearly all of which pass the call to
 * one Tickets object found by its reward type. What the kinds differ in, such as prices, limits
 * and where the balance lies, comes from the table in ticket_kinds.cpp, so a rule for all of them
 * is changed in Tickets and not here. Two things are worked out in this place instead: pet summons
 * for ads, which are only counted, and the spending and setting of shovels, which change the save
 * record, save, and then raise the events.
 */
#include "playerdata/wallet/data_manager_tickets.h"

#include "config/config_holder.h"
#include "core/game_events.h"
#include "playerdata/data_manager.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/tickets.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// The pointer is followed without a test, which holds because TicketsFor has a case for each of
// the six types named here. Take a case out there and the matching function here follows a null.
// Being functions, they look the object up at the call and not while globals are still being set
// up.
const Tickets& Tower() { return *TicketsFor(RewardType::TowerTicket); }
const Tickets& EssenceHunt() { return *TicketsFor(RewardType::EssenceHuntTicket); }
const Tickets& BossRaid() { return *TicketsFor(RewardType::BossRaidTicket); }
const Tickets& Arena() { return *TicketsFor(RewardType::ArenaTicket); }
const Tickets& Shovels() { return *TicketsFor(RewardType::DiggingShovel); }
const Tickets& Teleports() { return *TicketsFor(RewardType::TeleportTicket); }

// A summon has no balance to add to, so a bare counter stands where the other kinds have a
// Tickets. The four functions on pet summons below share it.
const DailyCounter petSummonsByAd("PetGacha_Ads");

}  // namespace

// ---- tower ----

bool DataManager::BuyTowerTicketWithGemX5() { return Tower().BuyBundle(Bundle::X5); }
// The size of the bundle is picked by the enum, and X5 and X10 have separate counts and limits:
// using up the tens leaves the fives open.
bool DataManager::BuyTowerTicketWithGemX10() { return Tower().BuyBundle(Bundle::X10); }
int DataManager::GetTowerTicketPurchaseDayCountX5() { return Tower().BundlesToday(Bundle::X5); }
int DataManager::GetTowerTicketPurchaseDayCountX10() { return Tower().BundlesToday(Bundle::X10); }
int DataManager::GetTowerTicketDailyPurchaseRemainingX5() { return Tower().BundlesRemaining(Bundle::X5); }
int DataManager::GetTowerTicketDailyPurchaseRemainingX10() { return Tower().BundlesRemaining(Bundle::X10); }
// For a purchase made in some other way. Called after a successful BuyTowerTicketWithGemX5 it
// would count the same bundle twice.
void DataManager::IncrementTowerTicketPurchaseDayCountX5() { Tower().CountBundle(Bundle::X5); }
void DataManager::IncrementTowerTicketPurchaseDayCountX10() { Tower().CountBundle(Bundle::X10); }
int DataManager::GetTowerTicketGemCost() { return Tower().GemCost(); }
int DataManager::GetTowerTicketAdsDayCount() { return Tower().AdsToday(); }
void DataManager::IncrementTowerTicketAdsDayCount() { Tower().CountAd(); }
// The raw record, which can be null. Terms in ticket_kinds.cpp tests the same getter before it
// reads a field, and a caller here has to do so too.
const TowerTicketConfig* DataManager::GetTowerTicketConfig() { return Config().GetTowerTicketConfig(); }
// Not a plain read: the first call on a day may fill the balance up, so it can change the save
// record.
int DataManager::GetTowerTickets() { return Tower().Count(); }
void DataManager::SetTowerTickets(int count) { Tower().Set(count); }
void DataManager::AddTowerTickets(int count) { Tower().Add(count); }
bool DataManager::TryResetTowerTicketsDaily() { return Tower().FillOncePerDay(); }
// Comes from the terms of the kind, where the configuration calls it MaxCountPerDay or
// MaxTicketFreePerDay.
int DataManager::GetDailyTowerTicketMax() { return Tower().DailyFill(); }
bool DataManager::HasTowerTicketBundlePurchaseAvailable() { return Tower().CanGetMoreToday(); }

// ---- essence hunt ----

bool DataManager::BuyEssenceHuntTicketWithGemX5() { return EssenceHunt().BuyBundle(Bundle::X5); }
// The same operations as for the tower, on another object. A new operation for all kinds needs a
// line in each section.
bool DataManager::BuyEssenceHuntTicketWithGemX10() { return EssenceHunt().BuyBundle(Bundle::X10); }
int DataManager::GetEssenceHuntTicketPurchaseDayCountX5() { return EssenceHunt().BundlesToday(Bundle::X5); }
int DataManager::GetEssenceHuntTicketPurchaseDayCountX10() { return EssenceHunt().BundlesToday(Bundle::X10); }
int DataManager::GetEssenceHuntTicketDailyPurchaseRemainingX5() { return EssenceHunt().BundlesRemaining(Bundle::X5); }
int DataManager::GetEssenceHuntTicketDailyPurchaseRemainingX10() { return EssenceHunt().BundlesRemaining(Bundle::X10); }
void DataManager::IncrementEssenceHuntTicketPurchaseDayCountX5() { EssenceHunt().CountBundle(Bundle::X5); }
void DataManager::IncrementEssenceHuntTicketPurchaseDayCountX10() { EssenceHunt().CountBundle(Bundle::X10); }
int DataManager::GetEssenceHuntTicketGemCost() { return EssenceHunt().GemCost(); }
int DataManager::GetEssenceHuntTicketAdsDayCount() { return EssenceHunt().AdsToday(); }
void DataManager::IncrementEssenceHuntTicketAdsDayCount() { EssenceHunt().CountAd(); }
const EssenceHuntTicketConfig* DataManager::GetEssenceHuntTicketConfig() {
  return Config().GetEssenceHuntTicketConfig();
}
int DataManager::GetEssenceHuntTickets() { return EssenceHunt().Count(); }
void DataManager::SetEssenceHuntTickets(int count) { EssenceHunt().Set(count); }
void DataManager::AddEssenceHuntTickets(int count) { EssenceHunt().Add(count); }
bool DataManager::TryResetEssenceHuntTicketsDaily() { return EssenceHunt().FillOncePerDay(); }
int DataManager::GetDailyEssenceHuntTicketMax() { return EssenceHunt().DailyFill(); }
bool DataManager::HasEssenceHuntTicketBundlePurchaseAvailable() { return EssenceHunt().CanGetMoreToday(); }

// ---- boss raid ----

bool DataManager::BuyBossRaidTicketWithGemX5() { return BossRaid().BuyBundle(Bundle::X5); }
// Buying only adds to the balance; a run begins when the tickets are consumed.
bool DataManager::BuyBossRaidTicketWithGemX10() { return BossRaid().BuyBundle(Bundle::X10); }
int DataManager::GetBossRaidTicketPurchaseDayCountX5() { return BossRaid().BundlesToday(Bundle::X5); }
int DataManager::GetBossRaidTicketPurchaseDayCountX10() { return BossRaid().BundlesToday(Bundle::X10); }
int DataManager::GetBossRaidTicketDailyPurchaseRemainingX5() { return BossRaid().BundlesRemaining(Bundle::X5); }
int DataManager::GetBossRaidTicketDailyPurchaseRemainingX10() { return BossRaid().BundlesRemaining(Bundle::X10); }
void DataManager::IncrementBossRaidTicketPurchaseDayCountX5() { BossRaid().CountBundle(Bundle::X5); }
void DataManager::IncrementBossRaidTicketPurchaseDayCountX10() { BossRaid().CountBundle(Bundle::X10); }
int DataManager::GetBossRaidTicketGemCost() { return BossRaid().GemCost(); }
int DataManager::GetBossRaidTicketAdsDayCount() { return BossRaid().AdsToday(); }
void DataManager::IncrementBossRaidTicketAdsDayCount() { BossRaid().CountAd(); }
const BossRaidTicketConfig* DataManager::GetBossRaidTicketConfig() { return Config().GetBossRaidTicketConfig(); }
int DataManager::GetBossRaidTickets() { return BossRaid().Count(); }
void DataManager::SetBossRaidTickets(int count) { BossRaid().Set(count); }
void DataManager::AddBossRaidTickets(int count) { BossRaid().Add(count); }
bool DataManager::TryResetBossRaidTicketsDaily() { return BossRaid().FillOncePerDay(); }
int DataManager::GetDailyBossRaidTicketMax() { return BossRaid().DailyFill(); }
bool DataManager::HasBossRaidTicketBundlePurchaseAvailable() { return BossRaid().CanGetMoreToday(); }

// ---- arena ----

bool DataManager::BuyArenaTicketWithGemX5() { return Arena().BuyBundle(Bundle::X5); }
// The arena is the one kind whose table entry also has a usual cost and a usual fill, beside what
// its configuration says.
bool DataManager::BuyArenaTicketWithGemX10() { return Arena().BuyBundle(Bundle::X10); }
int DataManager::GetArenaTicketPurchaseDayCountX5() { return Arena().BundlesToday(Bundle::X5); }
int DataManager::GetArenaTicketPurchaseDayCountX10() { return Arena().BundlesToday(Bundle::X10); }
int DataManager::GetArenaTicketDailyPurchaseRemainingX5() { return Arena().BundlesRemaining(Bundle::X5); }
int DataManager::GetArenaTicketDailyPurchaseRemainingX10() { return Arena().BundlesRemaining(Bundle::X10); }
void DataManager::IncrementArenaTicketPurchaseDayCountX5() { Arena().CountBundle(Bundle::X5); }
void DataManager::IncrementArenaTicketPurchaseDayCountX10() { Arena().CountBundle(Bundle::X10); }
int DataManager::GetArenaTicketGemCost() { return Arena().GemCost(); }
int DataManager::GetArenaTicketAdsDayCount() { return Arena().AdsToday(); }
void DataManager::IncrementArenaTicketAdsDayCount() { Arena().CountAd(); }
const ArenaTicketConfig* DataManager::GetArenaTicketConfig() { return Config().GetArenaTicketConfig(); }
int DataManager::GetArenaTickets() { return Arena().Count(); }
void DataManager::SetArenaTickets(int count) { Arena().Set(count); }
void DataManager::AddArenaTickets(int count) { Arena().Add(count); }
bool DataManager::TryResetArenaTicketsDaily() { return Arena().FillOncePerDay(); }
int DataManager::GetDailyArenaTicketMax() { return Arena().DailyFill(); }
bool DataManager::HasArenaTicketBundlePurchaseAvailable() { return Arena().CanGetMoreToday(); }

// ---- digging shovels ----

bool DataManager::BuyDiggingShovelWithGemX5() { return Shovels().BuyBundle(Bundle::X5); }
// Shovels have no balance in their table entry, so this section has no count, set, add or daily
// fill. Those that exist work on the relic record, further down or in data_manager_currencies.h.
bool DataManager::BuyDiggingShovelWithGemX10() { return Shovels().BuyBundle(Bundle::X10); }
int DataManager::GetDiggingShovelPurchaseDayCountX5() { return Shovels().BundlesToday(Bundle::X5); }
int DataManager::GetDiggingShovelPurchaseDayCountX10() { return Shovels().BundlesToday(Bundle::X10); }
int DataManager::GetDiggingShovelDailyPurchaseRemainingX5() { return Shovels().BundlesRemaining(Bundle::X5); }
int DataManager::GetDiggingShovelDailyPurchaseRemainingX10() { return Shovels().BundlesRemaining(Bundle::X10); }
void DataManager::IncrementDiggingShovelPurchaseDayCountX5() { Shovels().CountBundle(Bundle::X5); }
void DataManager::IncrementDiggingShovelPurchaseDayCountX10() { Shovels().CountBundle(Bundle::X10); }
int DataManager::GetDiggingShovelGemCost() { return Shovels().GemCost(); }
int DataManager::GetDiggingShovelAdsDayCount() { return Shovels().AdsToday(); }
void DataManager::IncrementDiggingShovelAdsDayCount() { Shovels().CountAd(); }
const DiggingShovelConfig* DataManager::GetDiggingShovelConfig() { return Config().GetDiggingShovelConfig(); }

// ---- teleports ----

bool DataManager::BuyTeleportWithGemX5() { return Teleports().BuyBundle(Bundle::X5); }
// Teleports are not given for ads, so there is nothing here that counts or claims them. Their
// terms come from the combat configuration.
bool DataManager::BuyTeleportWithGemX10() { return Teleports().BuyBundle(Bundle::X10); }
int DataManager::GetTeleportPurchaseDayCountX5() { return Teleports().BundlesToday(Bundle::X5); }
int DataManager::GetTeleportPurchaseDayCountX10() { return Teleports().BundlesToday(Bundle::X10); }
int DataManager::GetTeleportDailyPurchaseRemainingX5() { return Teleports().BundlesRemaining(Bundle::X5); }
int DataManager::GetTeleportDailyPurchaseRemainingX10() { return Teleports().BundlesRemaining(Bundle::X10); }
void DataManager::IncrementTeleportPurchaseDayCountX5() { Teleports().CountBundle(Bundle::X5); }
void DataManager::IncrementTeleportPurchaseDayCountX10() { Teleports().CountBundle(Bundle::X10); }

// ---- what has names of its own ----

bool DataManager::ConsumeTowerTicket(int count) { return Tower().Consume(count); }
bool DataManager::ConsumeEssenceHuntTickets(int count) { return EssenceHunt().Consume(count); }
// The start of the run is handed to Consume and not called here afterwards, because it is Consume
// that finds out whether there were enough tickets.
bool DataManager::ConsumeBossRaidTickets(int count) { return BossRaid().Consume(count, &StartBossRaidSession); }
bool DataManager::ConsumeArenaTickets(int count) { return Arena().Consume(count); }
// Asks GetArenaTickets and not the saved field, so that the fill of the day is in before the
// comparison. A negative count is refused, since any balance would pass it: with 3 tickets, 0 and
// 3 give true, 4 and -1 give false.
bool DataManager::HasEnoughArenaTickets(int count) { return count >= 0 && GetArenaTickets() >= count; }

// How many tickets an ad brings is up to the terms of the kind (perAd), not to the caller.
bool DataManager::ClaimTowerTicketByAds() { return Tower().ClaimByAd(); }
bool DataManager::ClaimEssenceHuntTicketByAds() { return EssenceHunt().ClaimByAd(); }
bool DataManager::ClaimBossRaidTicketAdsReward() { return BossRaid().ClaimByAd(); }
bool DataManager::ClaimArenaTicketAdsReward() { return Arena().ClaimByAd(); }
bool DataManager::ClaimDiggingShovelByAds() { return Shovels().ClaimByAd(); }

int DataManager::GetTowerTicketDailyAdsRemaining() { return Tower().AdsRemaining(); }
int DataManager::GetEssenceHuntTicketDailyAdsRemaining() { return EssenceHunt().AdsRemaining(); }
int DataManager::GetBossRaidTicketAdsRemaining() { return BossRaid().AdsRemaining(); }
int DataManager::GetArenaTicketAdsRemaining() { return Arena().AdsRemaining(); }
int DataManager::GetDiggingShovelDailyAdsRemaining() { return Shovels().AdsRemaining(); }

// With no ads for teleports, this comes down to whether a bundle can still be bought.
bool DataManager::HasTeleportBundlePurchaseAvailable() { return Teleports().CanGetMoreToday(); }

// ---- summoning pets for ads ----

int DataManager::GetPetGachaAdsDayCount() { return petSummonsByAd.Today(); }
void DataManager::IncrementPetGachaAdsDayCount() { petSummonsByAd.Increment(); }

// The limit is read from the configuration at each call and not kept with the counter.
int DataManager::GetPetGachaDailyAdsRemaining() {
  return petSummonsByAd.Remaining(Config().GetMaxAdsRewardGachaConfig());
}

bool DataManager::ClaimPetGachaByAds() {
  // Compares with 0 and not with "less than 1", because -1 stands for no limit and must pass.
  // Without player data nothing is counted, so no claim of the day is lost.
  if (!PlayerData || GetPetGachaDailyAdsRemaining() == 0) return false;
  // Counted before the caller hears true, and nothing here takes it back. With a limit of 2, the
  // first two claims count and give true; the third finds 0 left and gives false without counting.
  IncrementPetGachaAdsDayCount();
  return true;
}

// ---- digging shovels ----

int DataManager::GetDiggingShovelRewardCountPerAds() { return Shovels().PerAd(); }

// A second name for the count in data_manager_currencies.h, so both give the same number.
int DataManager::GetRemainingDiggingShovelCount() { return GetDiggingShovelCount(); }

bool DataManager::ConsumeDiggingShovel(int count) {
  // A count below 1 is refused because subtracting a negative one would add shovels. The second
  // test also guards the next line, which goes into RelicSaveData unchecked: GetDiggingShovelCount
  // has to answer less than 1 while there is no such record.
  if (count < 1 || GetDiggingShovelCount() < count) return false;
  // The subtraction yields the new balance: 7 shovels less 3 stores 4, and remaining is 4.
  const int remaining = PlayerData->RelicSaveData->DiggingShovelRemaining -= count;
  // The record is changed and saved before the events, so a listener that reads the count or
  // spends more starts from the new balance.
  SaveData();
  // The two events carry different numbers: this one what is left, the next one what was spent. In
  // the example above they get 4 and 3.
  GameEvents::OnDiggingShovelCountChanged(remaining);
  GameEvents::OnDigTreasure(count);
  return true;
}

void DataManager::SetDiggingShovelCount(int count) {
  // Zero is allowed here, unlike in ConsumeDiggingShovel, as it empties the balance. A negative
  // count changes nothing and raises no event.
  if (!PlayerData || count < 0) return;
  // Present makes the relic record if the player has none yet, so shovels can be set before
  // anything else is stored in it.
  Present(PlayerData->RelicSaveData).DiggingShovelRemaining = count;
  SaveData();
  // Raised even if the number stays the same. OnDigTreasure is left out, since nothing was dug.
  GameEvents::OnDiggingShovelCountChanged(count);
}

}  // namespace game
