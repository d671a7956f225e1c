// What the arena pays for the place on the rank's leaderboard, and how the player gets into a new season.
#include <algorithm>

#include "analytics/tracking_service.h"
#include "config/config_holder.h"
#include "config/records/arena.h"
#include "core/game_mode.h"
#include "engine/base/per_run.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/modes/season_calendar.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "save/records/player_data.h"
#include "server/request_response_handler.h"

namespace game {
namespace {

// Still above 0, so FindRewards looks for a bracket at this place as well; a configuration whose
// brackets reach 101 pays players off the board.
constexpr int PlaceOffTheBoard = 101;

// How the game's server saw the player on a day.
struct Standing {
  bool isOnBoard = false;
  int place = PlaceOffTheBoard;
  RankType rank = RankType::Novice;
  int points = 0;
};

const ArenaSystemConfig* ArenaConfig() { return Config().GetArenaSystemConfig(); }

// None without an answer. An empty date asks for today.
Task<std::optional<Standing>> AskForStanding(std::string date, int season) {
  const Saved<RewardResponse> answer =
      co_await RequestResponseHandler::GetArenaRewardRankAsync(DataManager::PlayerData->DeviceId, date, season);
  if (!answer) co_return std::nullopt;
  Standing standing;
  // Both must hold: InTop with a Rank of 0 counts as off the board, and place keeps its default.
  standing.isOnBoard = answer->InTop && answer->Rank > 0;
  if (standing.isOnBoard) standing.place = answer->Rank;
  // A rank or points of 0 or less in the answer count as not given, and the values in the player's
  // record stand in for them.
  standing.rank = KnownRank(answer->ArenaRank > 0 ? RankType{answer->ArenaRank} : DataManager::GetArenaRank());
  standing.points = answer->ArenaPoint > 0 ? answer->ArenaPoint : DataManager::GetArenaPoints();
  co_return standing;
}

// None, and an empty list, where the configuration pays nothing.
using RewardsOf = RewardItems ArenaLeaderboardRewardConfig::*;
RewardItems FindRewards(const RankConfig* rank, int place, RewardsOf kind) {
  const ArenaLeaderboardRewardConfig* bracket = rank && place > 0 ? rank->GetRewardConfig(place) : nullptr;
  return bracket ? bracket->*kind : RewardItems();
}

void Pay(const Standing& standing, RewardsOf kind, const char* source, RewardItems& granted) {
  // The configuration is used unchecked, since CheckAndClaimArenaRewardsAsync turns back without
  // one. The bracket is that of the standing's rank, not of the rank in the record.
  const RewardItems rewards = FindRewards(ArenaConfig()->GetRankConfig(standing.rank), standing.place, kind);
  DataManager::ClaimRewards(rewards, source);
  granted.insert(granted.end(), rewards.begin(), rewards.end());
}

// ---- a new season ----

RankType RankAfterSeason(const Standing& last) {
  // Rising is tested first and needs both place and points. Say the next rank requires 1500 and
  // the own one maintains 1000: 1600 points rise with a good enough place and stay without it,
  // 1200 stay, and 900 fall by one rank, though not below Novice.
  const RankConfig *own = ArenaConfig()->GetRankConfig(last.rank), *next = ArenaConfig()->GetNextRankConfig(last.rank);
  const bool mayRise = last.isOnBoard && last.place <= ArenaConfig()->PlacesThatRise(own);
  if (next && mayRise && last.points >= next->RequiredPoints) return next->Rank;
  if (own && last.points < own->MaintainPoints && last.rank > RankType::Novice)
    return static_cast<RankType>(static_cast<int>(last.rank) - 1);
  return last.rank;
}

void RecordSeason(int number, const ArenaSeason* season) {
  ArenaSaveData& arena = Present(DataManager::PlayerData->ArenaSaveData);
  arena.CurrentSeason = number;
  // Without a season the last known id stays, while the number is still updated.
  if (season) arena.LastSeasonId = season->Id;
  DataManager::SaveData();
}

void BeginSeason(int number, const ArenaSeason* season) {
  // The rank isn't touched here; PayAtOnce has set it before. RecordSeason comes last and saves.
  DataManager::ResetArenaShopData();
  DataManager::ResetArenaBattleData();
  DataManager::SetArenaPoints(ArenaConfig()->GeneralConfig ? ArenaConfig()->GeneralConfig->StartScore : 1000);
  RecordSeason(number, season);
}

// What is due when the player comes.
struct Due {
  int64_t today = 0;
  int number = 0;                               // of the season that runs
  bool isNew = false;                           // he hasn't played in it yet
  bool isOwed = false;                          // the one before has paid him nothing
  std::optional<Standing> lastSeason, present;  // none: nothing is paid for it
};

// Without a wait: so a reward is stored together with the mark that it was claimed.
ArenaRewards PayAtOnce(const Due& due, ArenaSaveData& arena, const ArenaSeason* season) {
  ArenaRewards result;
  // Read before the season's payout, which overwrites ArenaRank below.
  result.LastRank = KnownRank(arena.ArenaRank);
  if (due.lastSeason) {
    // The maximum keeps the mark from moving back: with 7 recorded and season 6 running, it stays
    // 7 instead of becoming 5.
    arena.LastSeasonRewardClaimedSeasonNumber = std::max(arena.LastSeasonRewardClaimedSeasonNumber, due.number - 1);
    Pay(*due.lastSeason, &ArenaLeaderboardRewardConfig::SeasonRewards, "arena_season_ranking_reward", result.Granted);
    arena.ArenaRank = RankAfterSeason(*due.lastSeason);
    TrackingService::TrackEndSessionPvp(static_cast<int>(arena.ArenaRank));
  }
  // Asked again although ClaimForStanding did so before, because the player may have claimed the
  // reward on the ranking's screen during the wait.
  if (due.present && DataManager::CanClaimArenaDailyReward()) {
    arena.LastDailyRewardClaimDayIndex = due.today;
    Pay(*due.present, &ArenaLeaderboardRewardConfig::DailyRewards, "arena_daily_ranking_reward", result.Granted);
  }
  // A season that is owed but got no answer is not begun. CurrentSeason then keeps its old number,
  // so the next visit finds the season new again and repeats the question.
  result.IsNewSeason = due.isNew && (due.lastSeason || !due.isOwed);
  if (result.IsNewSeason) BeginSeason(due.number, season);
  DataManager::SaveData();
  return result;
}

// Asks everything first, and then pays.
Task<ArenaRewards> ClaimForStanding(int64_t today) {
  // These handles keep the record alive over the waits, and player is what tells afterwards
  // whether the account has changed.
  const Saved<PlayerData> player = DataManager::PlayerData;
  const Saved<ArenaSaveData> arena = player->ArenaSaveData;
  const ArenaSeason* const season = DataManager::GetCurrentArenaSeason();
  Due due;
  due.today = today;
  due.number = DataManager::GetCurrentArenaSeasonNumber();
  // The number is read again below, so a first visit ends up with isNew false: nothing is reset
  // and no earlier season is asked for.
  if (arena->CurrentSeason == 0 && due.number > 0) RecordSeason(due.number, season);  // before it, nothing was played
  const int recorded = arena->CurrentSeason;
  due.isNew = due.number > 0 && due.number != recorded;
  // On the first day nothing is paid. A season that changes on that day is only recorded; points,
  // shop and fights stay.
  if (arena->StartDayPlayArena >= today) {
    if (due.isNew) RecordSeason(due.number, season);
    co_return ArenaRewards();
  }

  // With season 6 running and 5 recorded, a claim mark of 4 means that season 5 is owed. A mark of
  // 5 means it is paid, and season 6 begins without asking for it.
  due.isOwed = due.isNew && due.number > 1 && arena->LastSeasonRewardClaimedSeasonNumber < due.number - 1;
  const std::string lastDay = due.isOwed ? DataManager::GetArenaSeasonLastDayDateString(due.number - 1) : "";
  if (!lastDay.empty()) due.lastSeason = co_await AskForStanding(lastDay, recorded);
  if (DataManager::CanClaimArenaDailyReward()) due.present = co_await AskForStanding("", recorded);
  if (DataManager::PlayerData != player) co_return ArenaRewards();  // another account plays by now
  if (GameMode::IsInGameMode()) co_return ArenaRewards();           // a fight goes on by the points that it began with
  co_return PayAtOnce(due, *arena, season);
}

// Set while a claim waits for the server. A second call in that time gets empty rewards instead of
// paying the same ones twice.
PerRun<bool> isClaiming;

}  // namespace

Task<ArenaRewards> DataManager::CheckAndClaimArenaRewardsAsync() {
  if (*isClaiming || !PlayerData || PlayerData->DeviceId.empty() || !ArenaConfig()) co_return ArenaRewards();
  TrySetStartDayPlayArena();
  int64_t today;
  if (!TryGetToday(today)) co_return ArenaRewards();
  // If the first day was noted as 120 and today is 118, it becomes 118 and rewards start on day
  // 119; otherwise they would be held back through day 120.
  if (GetStartDayPlayArena() > today) SetStartDayPlayArena(static_cast<int>(today));  // the device's clock ran ahead
  // Lives in the coroutine over the wait below, and its destructor clears the flag on every way
  // out, an exception included.
  struct Claiming {
    Claiming() { *isClaiming = true; }
    ~Claiming() { *isClaiming = false; }
  } claiming;
  co_return co_await ClaimForStanding(today);
}

const ArenaSeason* DataManager::CheckAndMigrateArenaSeason() {
  // The claim runs on by itself, so the season returned is the calendar's and the record may not
  // have moved to it yet.
  Start(CheckAndClaimArenaRewardsAsync());
  return GetCurrentArenaSeason();
}

// ---- claimed by the player, on the ranking's screen ----

bool DataManager::CanClaimArenaDailyReward() {
  int64_t today;
  if (!PlayerData || !TryGetToday(today)) return false;
  const Saved<ArenaSaveData>& arena = PlayerData->ArenaSaveData;
  // With a first day of 120, day 120 pays nothing and day 121 does. A first day of 0 means none is
  // known and holds nothing back.
  const bool isFirstDay = arena && arena->StartDayPlayArena > 0 && today <= arena->StartDayPlayArena;
  return !isFirstDay && (!arena || arena->LastDailyRewardClaimDayIndex < today);
}

bool DataManager::TryClaimArenaDailyReward(const RankConfig* rankConfig, int rankPosition,
                                           RewardItems& claimedRewards) {
  int64_t today;
  claimedRewards = FindRewards(rankConfig, rankPosition, &ArenaLeaderboardRewardConfig::DailyRewards);
  // If the list is still filled after this line, TryGetToday has succeeded and today holds a value
  // for the mark below.
  if (!CanClaimArenaDailyReward() || !TryGetToday(today)) claimedRewards.clear();
  if (claimedRewards.empty()) return false;
  // The same mark as in PayAtOnce, so a claim on either way uses up the day for both.
  Present(PlayerData->ArenaSaveData).LastDailyRewardClaimDayIndex = today;
  ClaimRewards(claimedRewards, "arena_ranking_daily_reward");
  SaveData();
  return true;
}

// That of the season that runs.
bool DataManager::TryClaimArenaSeasonReward(const RankConfig* rankConfig, int rankPosition,
                                            RewardItems& claimedRewards) {
  int64_t remaining;
  const int number = GetCurrentArenaSeasonNumber();
  claimedRewards = FindRewards(rankConfig, rankPosition, &ArenaLeaderboardRewardConfig::SeasonRewards);
  if (!PlayerData || IsArenaSeasonWaiting(remaining) || number < 1) claimedRewards.clear();
  if (claimedRewards.empty()) return false;
  int& claimedSeason = Present(PlayerData->ArenaSaveData).LastSeasonRewardClaimedSeasonNumber;
  // ClaimForStanding reads this mark too: once season 6 is claimed here, it owes nothing for
  // season 6 when 7 begins.
  if (claimedSeason == number) return claimedRewards.clear(), false;
  claimedSeason = number;
  ClaimRewards(claimedRewards, "arena_ranking_season_reward");
  SaveData();
  return true;
}

void DataManager::ResetLastDailyRewardClaimDayIndex() {
  if (!PlayerData || !PlayerData->ArenaSaveData) return;
  // Makes the daily reward claimable again on the same day, except on the first day in the arena.
  PlayerData->ArenaSaveData->LastDailyRewardClaimDayIndex = 0;
  SaveData();
}

}  // namespace game
