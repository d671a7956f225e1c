/*
 * Changes the player's balances and tells listeners and analytics about it. Earning runs through
 * one Currency row for each kind: Earn finds the balance, adds to it, reports it and raises the
 * event, while its two wrappers differ in what they refuse and in who saves. Spending has its own
 * functions, which check the balance before they take anything. The functions by kind at the end
 * look up a Balance row, so that a shop needs to know only the RewardType. Without a player the
 * counts are 0 and changes are refused or ignored.
 */
#include "playerdata/wallet/data_manager_currencies.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "playerdata/data_manager.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// How a currency is earned. The record that holds the balance is made when it is absent.
struct Currency {
  // Gives a reference into the record itself, so Earn can read and write the balance through it.
  // It must not be called without a player.
  int& (*balance)(PlayerData& player);
  const char* word;  // for analytics; none when it doesn't want to know
  const GameEvent<>& changed;
};

const Currency Gems{[](PlayerData& player) -> int& { return player.Gem; }, "gem", GameEvents::OnGemChange};
const Currency UpgradeStones{[](PlayerData& player) -> int& { return player.UpgradeStone; }, "upgrade_stone",
                             GameEvents::OnUpgradeStoneChange};
const Currency TeleportTickets{[](PlayerData& player) -> int& { return player.TeleportPurchasedCount; },
                               "teleport_ticket", GameEvents::OnTeleportTicketChange};
const Currency TowerTickets{[](PlayerData& player) -> int& { return Present(player.TowerModeData).Tickets; },
                            "tower_ticket", GameEvents::OnTowerTicketChange};
const Currency EssenceHuntTickets{
    [](PlayerData& player) -> int& { return Present(player.EssenceHuntSaveData).Tickets; }, "essence_hunt_ticket",
    GameEvents::OnEssenceHuntTicketChange};
const Currency SkipAdsTickets{[](PlayerData& player) -> int& { return player.SkipAdsTicketCount; }, nullptr,
                              GameEvents::OnSkipAdsTicketChange};
const Currency BossRaidTickets{[](PlayerData& player) -> int& { return Present(player.BossRaidData).Tickets; },
                               "boss_raid_ticket", GameEvents::OnBossRaidTicketChange};
const Currency BossRaidTokens{[](PlayerData& player) -> int& { return Present(player.BossRaidData).Tokens; },
                              "boss_raid_token", GameEvents::OnBossRaidTokenChange};
const Currency ArenaTickets{[](PlayerData& player) -> int& { return Present(player.ArenaSaveData).Tickets; },
                            "arena_ticket", GameEvents::OnArenaTicketChange};
const Currency ArenaTokens{[](PlayerData& player) -> int& { return Present(player.ArenaSaveData).ArenaToken; }, nullptr,
                           GameEvents::OnArenaTokenChange};

// Adds without any check of the amount or the source; those are up to the two wrappers below.
bool Earn(const Currency& currency, int amount, const std::string& source) {
  if (!DataManager::PlayerData) return false;
  int& balance = currency.balance(*DataManager::PlayerData);
  // A copy, because balance is a reference and changes with the next line.
  const int before = balance;
  balance = SaturatingAdd(before, amount);
  // The amount is reported as it was asked for, even when the limit of an int cuts it: 10 added to
  // 2147483640 is reported as 10, with a balance of 2147483647.
  if (currency.word) TrackingService::TrackEarnVirtualCurrency(currency.word, amount, before, balance, source);
  currency.changed();
  return true;
}

// Callers save these.
bool EarnUnsaved(const Currency& currency, int amount, const std::string& source) {
  // Only zero is refused, not a negative amount, since these also take away. An empty source is
  // refused before anything changes.
  return amount != 0 && !source.empty() && Earn(currency, amount, source);
}

bool EarnAndSave(const Currency& currency, int amount, const std::string& source) {
  // Stricter than EarnUnsaved about the amount, as nothing can be taken away here, but it doesn't
  // look at the source. TryOwnSkipAdsTicket does that for itself.
  if (amount < 1 || !DataManager::PlayerData) return false;
  DataManager::SaveData();
  return Earn(currency, amount, source);
}

// What a player who begins has.
PetSaveData& Pets(PlayerData& player) {
  // Takes the pet record out of a fresh PlayerData instead of making a bare one, so that whatever
  // a new player begins with is there as well.
  if (!player.PetSaveData) player.PetSaveData = PlayerData().PetSaveData;
  return *player.PetSaveData;
}
RelicSaveData& Relics(PlayerData& player) {
  if (!player.RelicSaveData) player.RelicSaveData = PlayerData().RelicSaveData;
  return *player.RelicSaveData;
}

}  // namespace

// ---- gems ----

// Exact: a float alone can't tell large amounts apart.
bool DataManager::HasEnoughGem(float requiredGem) {
  // Compared as floats, 16777219 gems would round up to 16777220 and seem enough for that price,
  // though one is missing. A double holds every int exactly.
  return PlayerData && static_cast<double>(requiredGem) <= PlayerData->Gem;
}

bool DataManager::TakeGem(float gemCost, const std::string& source) {
  // The whole price is compared, before its fraction is dropped: a price of 9.5 needs 10 gems in
  // hand and then takes 9.
  if (!HasEnoughGem(gemCost) || source.empty()) return false;
  // A negative price must not hand out gems; it takes nothing and still succeeds.
  const int cost = std::max(Truncate(gemCost), 0);
  const int before = PlayerData->Gem;
  PlayerData->Gem -= cost;
  TrackingService::TrackSpendVirtualCurrency("gem", cost, before, PlayerData->Gem, source);
  return true;
}

// TakeGem does the checking and the taking; this adds the save and the event. The event is raised
// without a save too, and also for a price of 0.
bool DataManager::SpendGem(float gemCost, const std::string& source, bool saveData) {
  if (!TakeGem(gemCost, source)) return false;
  if (saveData) SaveData();
  GameEvents::OnGemChange();
  return true;
}

// ---- earning ----

bool DataManager::TryOwnGem(int amount, const std::string& source) { return EarnUnsaved(Gems, amount, source); }
bool DataManager::TryOwnUpgradeStone(int amount, const std::string& source) {
  return EarnUnsaved(UpgradeStones, amount, source);
}
bool DataManager::TryOwnTeleportTicket(int amount, const std::string& source) {
  return EarnUnsaved(TeleportTickets, amount, source);
}
bool DataManager::TryOwnTowerTicket(int amount, const std::string& source) {
  return EarnUnsaved(TowerTickets, amount, source);
}
bool DataManager::TryOwnEssenceHuntTicket(int amount, const std::string& source) {
  return EarnUnsaved(EssenceHuntTickets, amount, source);
}

bool DataManager::TryOwnSkipAdsTicket(int quantity, const std::string& source) {
  return !source.empty() && EarnAndSave(SkipAdsTickets, quantity, source);
}
bool DataManager::TryOwnBossRaidTicket(int quantity, const std::string& source) {
  return EarnAndSave(BossRaidTickets, quantity, source);
}
bool DataManager::TryOwnBossRaidToken(int quantity, const std::string& source) {
  return EarnAndSave(BossRaidTokens, quantity, source);
}
bool DataManager::TryOwnArenaTicket(int quantity, const std::string& source) {
  return EarnAndSave(ArenaTickets, quantity, source);
}
bool DataManager::TryOwnArenaToken(int quantity, const std::string& source) {
  return EarnAndSave(ArenaTokens, quantity, source);
}

void DataManager::OnOwnUpgradeStone(int, int quantity, const std::string& source) {
  // TryOwnUpgradeStone leaves saving to its caller, so it is done here, and only when something
  // changed. The id of the stone plays no part.
  if (TryOwnUpgradeStone(quantity, source)) SaveData();
}

// ---- tickets that stand for watching an ad ----

int DataManager::GetSkipAdsTicketCount() { return PlayerData ? PlayerData->SkipAdsTicketCount : 0; }

bool DataManager::TrySpendSkipAdsTicket(int amount, const std::string& source) {
  // Without a player the count is 0, so any amount from 1 up is refused here, before PlayerData is
  // used below.
  if (amount < 1 || source.empty() || GetSkipAdsTicketCount() < amount) return false;
  PlayerData->SkipAdsTicketCount -= amount;
  SaveData();
  GameEvents::OnSkipAdsTicketChange();
  return true;
}

// ---- pets and relics ----

void DataManager::AddPetEgg(int count) {
  if (count < 1 || !PlayerData) return;
  int& eggs = Pets(*PlayerData).RemainingPetEggCount;
  // Pets made the record if there was none, so the eggs are never lost for lack of one. The
  // reference stays good for the event below.
  eggs = SaturatingAdd(eggs, count);
  SaveData();
  GameEvents::OnRemainingPetEggCountChanged(eggs);
}

int DataManager::GetPetStoneCount() {
  return PlayerData && PlayerData->PetSaveData ? PlayerData->PetSaveData->PetStoneCount : 0;
}
void DataManager::SetPetStoneCount(int count) {
  // Unlike AddPetEgg this makes no record: without one the count stays at 0, as GetPetStoneCount
  // tells it.
  if (!PlayerData || !PlayerData->PetSaveData) return;
  PlayerData->PetSaveData->PetStoneCount = count;
  SaveData();
  GameEvents::OnPetStoneChange();
}

int DataManager::GetRelicDustCount() {
  return PlayerData && PlayerData->RelicSaveData ? PlayerData->RelicSaveData->RelicDustCount : 0;
}
void DataManager::SetRelicDustCount(int count) {
  if (!PlayerData || !PlayerData->RelicSaveData) return;
  // Whoever subtracts more than there is ends at 0: 5 less 8 is stored as 0, not as -3.
  PlayerData->RelicSaveData->RelicDustCount = std::max(count, 0);
  SaveData();
  GameEvents::OnRelicDustChange();
}

int DataManager::GetDiggingShovelCount() {
  return PlayerData && PlayerData->RelicSaveData ? PlayerData->RelicSaveData->DiggingShovelRemaining : 0;
}
void DataManager::AddDiggingShovel(int count) {
  if (count < 1 || !PlayerData) return;
  int& shovels = Relics(*PlayerData).DiggingShovelRemaining;
  shovels = SaturatingAdd(shovels, count);
  SaveData();
  GameEvents::OnDiggingShovelCountChanged(shovels);
}

// ---- by kind ----

namespace {

// One kind as a shop sees it. Its count must work without a player, since GetCurrencyAmount calls
// it unchecked.
struct Balance {
  RewardType type;
  int (*count)();
  bool (*spend)(int amount, const std::string& source) = nullptr;  // none: no shop takes it
};

// Separate from the Currency rows above: a kind that is to be earned and also used by shops needs
// a row in both. The spender of arena tickets takes no source, so its row drops it.
const Balance Balances[] = {
    {RewardType::Gem, [] { return DataManager::PlayerData ? DataManager::PlayerData->Gem : 0; },
     [](int amount, const std::string& source) { return DataManager::SpendGem(static_cast<float>(amount), source); }},
    {RewardType::TowerTicket, &DataManager::GetTowerTickets},
    {RewardType::EssenceHuntTicket, &DataManager::GetEssenceHuntTickets},
    {RewardType::DiggingShovel, &DataManager::GetDiggingShovelCount},
    {RewardType::SkipAdsTicket, &DataManager::GetSkipAdsTicketCount},
    {RewardType::BossRaidTicket, &DataManager::GetBossRaidTickets},
    {RewardType::BossRaidToken, &DataManager::GetBossRaidTokens, &DataManager::SpendBossRaidTokens},
    {RewardType::ArenaTicket, &DataManager::GetArenaTickets,
     [](int amount, const std::string&) { return DataManager::ConsumeArenaTickets(amount); }},
    {RewardType::ArenaToken, &DataManager::GetArenaTokens, &DataManager::SpendArenaTokens}};

const Balance* FindBalance(RewardType type) {
  const auto found = std::ranges::find(Balances, type, &Balance::type);
  // Null for a kind without a row, which callers treat as a balance of 0 that can't be spent.
  return found == std::end(Balances) ? nullptr : found;
}

}  // namespace

int DataManager::GetCurrencyAmount(RewardType currencyType) {
  const Balance* balance = FindBalance(currencyType);
  return balance ? balance->count() : 0;
}

bool DataManager::HasEnoughCurrency(RewardType currencyType, int amount) {
  // What costs nothing is affordable in any kind, even one without a row.
  return amount < 1 || GetCurrencyAmount(currencyType) >= amount;
}

bool DataManager::SpendCurrency(RewardType currencyType, int amount, const std::string& source) {
  // Agrees with HasEnoughCurrency: a price below 1 is paid without looking at the kind or the
  // source.
  if (amount < 1) return true;
  const Balance* balance = FindBalance(currencyType);
  // The order matters: the row and its spender must exist before they are called. With 80 tokens
  // and a price of 100 the spender isn't reached. Gems also need a source, for TakeGem refuses
  // without one.
  return balance && balance->spend && balance->count() >= amount && balance->spend(amount, source);
}

}  // namespace game
