/*
 * Keeps the arena's part of the player's record: points, rank, first day, tokens, shop purchases
 * and the latest fights. Most changes go through arena.Change; promotion, new fights and the two
 * handles reach into PlayerData directly. Adding or spending points and tokens works out a new
 * total and hands it to the matching Set function, which holds the floor at 0 and, for tokens,
 * raises the event. The daily and season rewards build on these functions to reset points, shop
 * and fights.
 */
#include "playerdata/modes/data_manager_arena.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/arena.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/season_calendar.h"
#include "playerdata/player_part.h"
#include "playerdata/wallet/season_shop.h"

namespace game {
namespace {

constexpr PlayerPart<&PlayerData::ArenaSaveData> arena;

const ArenaSystemConfig* ArenaConfig() { return Config().GetArenaSystemConfig(); }

}  // namespace

// ---- points and rank ----

int DataManager::GetArenaPoints() { return arena->ArenaPoint; }
void DataManager::SetArenaPoints(int points) {
  arena.Change([&](ArenaSaveData& record) { record.ArenaPoint = std::max(points, 0); });
}
// A loss is a negative count: 30 points and -50 give -20, which SetArenaPoints stores as 0.
void DataManager::AddArenaPoints(int points) { SetArenaPoints(SaturatingAdd(GetArenaPoints(), points)); }

RankType DataManager::GetArenaRank() { return arena->ArenaRank; }
void DataManager::SetArenaRank(RankType rank) {
  arena.Change([&](ArenaSaveData& record) { record.ArenaRank = rank; });
}

const RankConfig* DataManager::GetArenaRankConfig() {
  return ArenaConfig() ? ArenaConfig()->GetRankConfig(GetArenaRank()) : nullptr;
}

RankType DataManager::GetArenaRankForPoints(int points) {
  const RankConfig* best = nullptr;
  // Compares the required points first and the rank second, so of two ranks that both ask for 500
  // the higher one wins, whatever their order in the configuration.
  const auto order = [](const RankConfig& rank) { return std::pair(rank.RequiredPoints, rank.Rank); };
  if (const ArenaSystemConfig* config = ArenaConfig())
    for (const RankConfig& rank : config->RankConfigs)
      if (rank.Rank != RankType::None && rank.RequiredPoints <= points && (!best || order(rank) > order(*best)))
        best = &rank;
  return best ? best->Rank : RankType::None;
}

bool DataManager::TryPromoteArenaRank() {
  if (!PlayerData || !PlayerData->ArenaSaveData || !ArenaConfig()) return false;
  const RankConfig* next = ArenaConfig()->GetNextRankConfig(GetArenaRank());
  // One call climbs one rank at most, even if the points would do for two.
  if (!next || GetArenaPoints() < next->RequiredPoints) return false;
  PlayerData->ArenaSaveData->ArenaRank = next->Rank;
  return true;
}

// ---- the first day ----

int DataManager::GetStartDayPlayArena() { return arena->StartDayPlayArena; }
void DataManager::SetStartDayPlayArena(int dayIndex) {
  arena.Change([&](ArenaSaveData& record) { record.StartDayPlayArena = dayIndex; });
}
void DataManager::TrySetStartDayPlayArena() {
  // Any day from 1 up counts as set, so later calls leave the first day alone.
  if (GetStartDayPlayArena() < 1) SetStartDayPlayArena(static_cast<int>(GetDayIndex(SeasonClock())));
}

// ---- tokens and shop ----

int DataManager::GetArenaTokens() { return arena->ArenaToken; }
void DataManager::SetArenaTokens(int tokens) {
  if (!PlayerData) return;
  arena.Change([&](ArenaSaveData& record) { record.ArenaToken = std::max(tokens, 0); });
  GameEvents::OnArenaTokenChange();
}
void DataManager::AddArenaTokens(int count) {
  if (count > 0) SetArenaTokens(SaturatingAdd(GetArenaTokens(), count));
}
// Without the first check a negative count would pass with any balance.
bool DataManager::HasEnoughArenaTokens(int count) { return count >= 0 && GetArenaTokens() >= count; }
bool DataManager::SpendArenaTokens(int count, const std::string&) {
  // A price of 0 is refused here, though HasEnoughArenaTokens accepts it.
  if (count < 1 || !HasEnoughArenaTokens(count)) return false;
  SetArenaTokens(GetArenaTokens() - count);
  return true;
}

Saved<ArenaShopData> DataManager::GetArenaShopData() {
  if (!PlayerData) return nullptr;
  // A reference into the record, not a copy, so what is filled in below becomes part of the
  // player's data.
  Saved<ArenaShopData>& shop = Present(PlayerData->ArenaSaveData).ArenaShopData;
  Present(shop).ShopItems.MakePresent();
  return shop;
}
int DataManager::GetArenaShopItemPurchasedCount(int itemId) {
  return arena->ArenaShopData ? PurchasedCount(arena->ArenaShopData->ShopItems, itemId) : 0;
}
void DataManager::AddArenaShopItemPurchased(int itemId, int count) {
  if (count < 1) return;
  arena.Change([&](ArenaSaveData& record) { CountPurchase(Present(record.ArenaShopData).ShopItems, itemId, count); });
}
void DataManager::ResetArenaShopData() {
  arena.Change([](ArenaSaveData& record) { record.ArenaShopData = ArenaShopData{.ShopItems = Empty}; });
}

// ---- the last fights ----

Saved<ArenaBattleData> DataManager::GetArenaBattleData() {
  if (!PlayerData) return nullptr;
  Saved<ArenaBattleData>& battles = Present(PlayerData->ArenaSaveData).ArenaBattleData;
  Present(battles).ArenaBattlePlayerInfos.MakePresent();
  return battles;
}

const SavedList<Saved<ArenaBattlePlayerInfo>>& DataManager::GetArenaBattlePlayerInfos() {
  // Static, because the function returns a reference and needs a list that outlives the call when
  // there are no fights.
  static const SavedList<Saved<ArenaBattlePlayerInfo>> none;
  return arena->ArenaBattleData ? arena->ArenaBattleData->ArenaBattlePlayerInfos : none;
}

void DataManager::AddArenaBattleRecord(const std::string& opponentName, int opponentCharacterId, int pointChange) {
  constexpr size_t Remembered = 30;
  if (!PlayerData) return;
  // The returned handle is gone after this line; the list stays valid because the player's record
  // holds the same object.
  auto& fights = GetArenaBattleData()->ArenaBattlePlayerInfos;
  fights.insert(fights.begin(), ArenaBattlePlayerInfo{opponentName, opponentCharacterId, pointChange});
  // The newest is put in front, so the cut takes the oldest: with 30 stored, the 31st entry drops
  // off the end.
  if (fights.size() > Remembered) fights.resize(Remembered);
  SaveData();
}
void DataManager::AddArenaBattleRecord(const Saved<ArenaBattlePlayerInfo>& record) {
  if (record) AddArenaBattleRecord(record->OpponentName, record->OpponentCharacterId, record->PointChange);
}
void DataManager::ResetArenaBattleData() {
  arena.Change(
      [](ArenaSaveData& record) { record.ArenaBattleData = ArenaBattleData{.ArenaBattlePlayerInfos = Empty}; });
}

}  // namespace game
