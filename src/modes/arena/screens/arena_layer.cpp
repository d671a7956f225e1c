/*
 * Runs the arena's lobby. InitLayer shows the rank and the board, then BeginDay claims what is due
 * in the background, and ShowNews tells of it. What was claimed waits in news, which outlives the
 * layer, so a player who left during the claim hears of it at a later visit. The opponents in
 * choice are kept the same way, until a new search or a new season replaces them. ShowTimeLeft
 * checks the season every second and starts the lobby afresh when it has changed.
 */
#include "modes/arena/screens/arena_layer.h"

#include "config/config_holder.h"
#include "config/records/arena.h"
#include "core/game_events.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/text/unicode.h"
#include "modes/arena/arena_opponents.h"
#include "modes/arena/rank_looks.h"
#include "modes/arena/screens/arena_challenge_layer.h"
#include "modes/match/season_time.h"
#include "playerdata/data_manager.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "save/records/player_data.h"
#include "ui/layer_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "world/loading/ui_loading_manager.h"

COMPONENT(game::ArenaLayer)

namespace game {
namespace {

PerRun<ArenaOpponents::Choice> choice;  // until others are asked for
PerRun<ArenaRewards> news;              // that the player has not been told yet
PerRun<bool> isClaiming;

// What the season asks of him.
std::string ConditionOf(RankType type) {
  const ArenaSystemConfig* const arena = Config().GetArenaSystemConfig();
  const RankConfig* const rank = arena ? arena->GetRankConfig(type) : nullptr;
  if (!rank) return "";
  const RankConfig* const next = arena->GetNextRankConfig(type);
  // With 1200 points to maintain, a player at 1100 is told to reach 1200; from 1200 on he is told
  // what the next rank requires. In the highest rank there is no next one, so the first text
  // stays.
  if (!next || DataManager::GetArenaPoints() < rank->MaintainPoints)
    return TextUtility::GetI2Format("ui_arena_stay_rank", rank->MaintainPoints);
  return TextUtility::GetI2Format("ui_arena_promote", next->RequiredPoints, arena->PlacesThatRise(rank));
}

void EnterForTheFirstTime() {
  // A rank once given ends it here, so later visits don't reset the points.
  if (DataManager::GetArenaRank() != RankType::None) return;
  const ArenaSystemConfig* const arena = Config().GetArenaSystemConfig();
  DataManager::SetArenaRank(RankType::Novice);
  // 1000 stands in when the configuration has no general part.
  DataManager::SetArenaPoints(arena && arena->GeneralConfig ? arena->GeneralConfig->StartScore : 1000);
}

}  // namespace

void ArenaLayer::OnCreated() {
  LeaderBoardLayer::OnCreated();
  OnClick(_arenaShopButton, &ArenaLayer::OnShopClicked);
  OnClick(_arenaRewardButton, &ArenaLayer::OnRewardsClicked);
  OnClick(_inventoryButton, &ArenaLayer::OnInventoryClicked);
  OnClick(_arenaHistoryButton, &ArenaLayer::OnHistoryClicked);
  OnClick(_challengeButton, &ArenaLayer::OnChallengeClicked);
}

void ArenaLayer::RegisterEvents() {
  EverySecond(&ArenaLayer::ShowTimeLeft);
  Listen(GameEvents::OnServerTimeSynced, &ArenaLayer::BeginDay);
}

void ArenaLayer::InitLayer() {
  // Set first, because ShowTimeLeft compares against it and would otherwise start the lobby again
  // every second.
  season_ = DataManager::GetCurrentArenaSeasonNumber();
  // Comes before ShowRank, which reads the rank and points that a newcomer gets here.
  EnterForTheFirstTime();
  DataManager::TrySetStartDayPlayArena();
  ShowRank();
  LeaderBoardLayer::InitLayer(LeaderboardType::ArenaRank);
  BeginDay();
}

// Also for whom the phone lay there over night: what he fights for in a season that he hasn't entered is lost.
void ArenaLayer::BeginDay() { Start(SettleRewards(UntilHidden())); }

// ---- rank and season ----

void ArenaLayer::ShowRank() {
  const RankType rank = KnownRank(DataManager::GetArenaRank());
  _currentRankTypeText->SetText(ToUpper(RankName(rank)));
  _imageRank->SetSprite(RankSign(rank));
  _rankConditionText->SetText(ConditionOf(rank));
}

void ArenaLayer::ShowTimeLeft() {
  if (DataManager::GetCurrentArenaSeasonNumber() != season_) {
    const auto layers = LayerManager::Instance();
    for (const auto page : {LayerType::ArenaChallengeLayer, LayerType::ArenaShopLayer, LayerType::ArenaHistoryLayer,
                            LayerType::RankingRewards})
      layers->HideLayer(page);
    // The time left is not shown in this round; the next second does it with the new season.
    return InitLayer();
  }
  int64_t seconds = 0;
  bool isBreak = false;  // then until the next one
  DataManager::GetCurrentArenaSeason(seconds, isBreak);
  _seasonRemainingTimeText->SetText(FormatSeasonTime(seconds));
}

// One after the other: an earlier visit may still wait for its answer.
static Task<ArenaRewards> ClaimRewards(CancelToken token) {
  const auto isFree = [] { return !*isClaiming; };
  // The token goes to this wait alone. The claim below is awaited without it, so leaving the lobby
  // doesn't call it off.
  co_await Until(isFree, token);
  // Raises the flag now and lowers it when the coroutine's scope ends, also by an exception. If it
  // stayed up, later claims would wait for it in vain.
  struct Claim {
    Claim() { *isClaiming = true; }
    ~Claim() { *isClaiming = false; }
  } const claim;
  const ArenaRewards rewards = co_await DataManager::CheckAndClaimArenaRewardsAsync();
  // Added to what is there, since rewards from an earlier visit may not have been told yet.
  news->Granted.insert(news->Granted.end(), rewards.Granted.begin(), rewards.Granted.end());
  if (rewards.IsNewSeason) {
    // The opponents and the cached board belong to the season that has ended, so they are dropped
    // with it.
    news->IsNewSeason = true, news->LastRank = rewards.LastRank;
    *choice = {};
    LeaderBoards::InvalidateCache(LeaderboardType::ArenaRank);
  }
  co_return rewards;
}

static bool IsAskedNothing() { return !LayerManager::Instance()->IsLayerActive(LayerType::Confirmation); }

// The server may take its time. Who has left meanwhile is told when he comes again.
Task<> ArenaLayer::SettleRewards(CancelToken shown) {
  const ArenaRewards rewards = co_await ClaimRewards(shown);
  // Nothing is lost by leaving here: ClaimRewards has already put the result into news.
  if (!IsLive() || shown.IsCancelled()) co_return;
  if (rewards.IsNewSeason) {
    // The new season may have changed the rank, so the rank and its board are drawn again.
    ShowRank();
    LeaderBoardLayer::InitLayer(LeaderboardType::ArenaRank);
  }
  co_await Until(&IsAskedNothing, shown);  // the news would take the question's place
  ShowNews();
}

void ArenaLayer::ShowNews() {
  // Emptied before anything is shown, so the same news is not told twice.
  const ArenaRewards told = std::exchange(*news, {});
  const auto layers = LayerManager::Instance();
  if (!told.Granted.empty()) layers->ShowRewardLayer(told.Granted);
  if (!told.IsNewSeason) return;
  const RankType rank = KnownRank(DataManager::GetArenaRank());
  std::string text(TextUtility::GetI2("ui_season_begun"));
  // An unchanged rank gets no second line. Otherwise the order of the rank values decides between
  // risen and fallen.
  if (rank != told.LastRank)
    text += "\n" + TextUtility::GetI2Format(rank > told.LastRank ? "ui_rank_risen" : "ui_rank_fallen", RankName(rank));
  layers->ShowConfirmationLayer({.Content = text, .Mode = ConfirmationLayerMode::OK});
}

// ---- opponents ----

void ArenaLayer::OnChallengeClicked() {
  _onChallengeClicked();
  FindOpponents();
}

void ArenaLayer::FindOpponents() {
  // During the cooldown the opponents already found are shown again. If there are none, a search
  // is allowed in spite of it.
  if (ArenaChallengeLayer::IsCooldownActive() && !choice->Opponents.empty()) return ShowChallenge();
  // A second click during a search starts no other one.
  if (!isLoading_) Start(LoadChallengeLayer(UntilHidden()));
}

Task<> ArenaLayer::LoadChallengeLayer(CancelToken shown) {
  isLoading_ = true;
  try {
    // Lives as long as the try block, so it is gone before the challenge opens, and also when the
    // search fails.
    const WaitingOverlay waiting;
    ArenaOpponents::Choice found = co_await ArenaOpponents::GetChallengeOpponentsAsync();
    *choice = std::move(found);
  } catch (...) {
    isLoading_ = false;  // he may try again
    throw;
  }
  isLoading_ = false;
  // Begins after a successful search, even if the player has left meanwhile; his next click then
  // shows the opponents found here. A failed search costs him no waiting.
  if (_enableRefreshCooldown) ArenaChallengeLayer::SetCooldown(ArenaChallengeLayer::RefreshCooldownDuration);
  if (IsLive() && !shown.IsCancelled()) ShowChallenge();
}

// He may have changed his equipment since they were chosen, and with it what they are worth.
void ArenaLayer::ShowChallenge() {
  const Ref<ArenaLayer> self = this;
  const float power = ArenaOpponents::GetCurrentPlayerCP();
  ArenaOpponents::SetPoints(choice->Opponents, power);
  LayerManager::Instance()->ShowArenaChallengeLayer(choice->Opponents, power, [self] {
    // Checked when the button is pressed, as the lobby may be gone by then.
    if (self) self->FindOpponents();
  });
}

// ---- what else it leads to ----

void ArenaLayer::OnShopClicked() {
  _onArenaShopClicked();
  LayerManager::Instance()->ShowArenaShopLayer({});
}
void ArenaLayer::OnInventoryClicked() { LayerManager::Instance()->ShowInventoryLayer({}); }
void ArenaLayer::OnHistoryClicked() {
  _onArenaHistoryClicked();
  LayerManager::Instance()->ShowArenaHistoryLayer({});
}
void ArenaLayer::OnRewardsClicked() {
  _onArenaRewardClicked();
  constexpr int OffTheBoard = 999;
  // A place below 1 means that he is not on the board, and is passed on as 999.
  const int place = LeaderBoards::GetRank(LeaderboardType::ArenaRank, DataManager::PlayerData->DeviceId);
  LayerManager::Instance()->ShowRankingRewardsLayer(DataManager::GetArenaRank(), place < 1 ? OffTheBoard : place);
}

void LayerManager::ShowArenaLayer() {
  // Between seasons the lobby doesn't open; the waiting time is shown in its place.
  if (int64_t secondsLeft; DataManager::IsArenaSeasonWaiting(secondsLeft)) return ShowSeasonWaiting(secondsLeft);
  Open<ArenaLayer>(LayerType::ArenaLayer);
  ShowTopbarLayer();
}

}  // namespace game
