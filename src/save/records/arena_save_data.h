/*
 * Holds a player's arena progress: tickets, points, rank and season, with the shop purchases and
 * the fight history as nested records.
 */
#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"
#include "kinds/rank_type.h"
#include "save/records/boss_raid_data.h"

namespace game {

struct ArenaShopData {
  SavedList<Saved<ShopItemBuyed>> ShopItems;
  DESCRIBE(ArenaShopData, ShopItems)
};

struct ArenaBattlePlayerInfo {
  SavedText OpponentName;
  int OpponentCharacterId = 0;
  int PointChange = 0;
  DESCRIBE(ArenaBattlePlayerInfo, OpponentName, OpponentCharacterId, PointChange)
};

struct ArenaBattleData {
  SavedList<Saved<ArenaBattlePlayerInfo>> ArenaBattlePlayerInfos;  // the last 30 fights, newest first
  DESCRIBE(ArenaBattleData, ArenaBattlePlayerInfos)
};

struct ArenaSaveData {
  int Tickets = 0;
  int ArenaPoint = 0;
  RankType ArenaRank = RankType::None;
  int ArenaToken = 0;  // outlasts the season, like tickets
  int LastSeasonId = 0;
  int CurrentSeason = 0;  // from 1; 0 before the first
  // The type is written with its namespace because the member has the same name and hides it
  // inside this struct.
  Saved<game::ArenaShopData> ArenaShopData;
  // PlayerData starts this at -1, which no day index from 0 up can equal; an ArenaSaveData made on
  // its own starts at 0, which is itself a day index.
  int64_t LastDailyRewardClaimDayIndex = 0;
  int LastSeasonRewardClaimedSeasonNumber = 0;
  int64_t LastTicketResetDayIndex = 0;
  Saved<game::ArenaBattleData> ArenaBattleData;
  int StartDayPlayArena = 0;  // day index; 0 until the first arena day
  DESCRIBE(ArenaSaveData, Tickets, ArenaPoint, ArenaRank, ArenaToken, LastSeasonId, CurrentSeason, ArenaShopData,
           LastDailyRewardClaimDayIndex, LastSeasonRewardClaimedSeasonNumber, LastTicketResetDayIndex, ArenaBattleData,
           StartDayPlayArena)
};

}  // namespace game
