/*
 * Runs one arena fight from entry to exit as a small state machine: waiting, in progress,
 * finished. Entering resets the counters and starts Prepare, a coroutine that spawns the opponent,
 * counts down and hands over to StartFight. From then on each update runs the clock down, while
 * health events add up the damage dealt and taken. End settles a fight that took place; CallOff
 * settles one without an opponent, with no points or tokens. OnModeExit can come in any of these
 * states and undoes what entering set up.
 */
#include "modes/arena/arena_mode.h"

#include "analytics/tracking_service.h"
#include "config/config_holder.h"
#include "config/records/arena.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "modes/arena/arena_spawner.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "playerdata/data_manager.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/player_data.h"
#include "ui/screen_fitting.h"

COMPONENT(game::ArenaMode)

namespace game {

using enum ArenaState;

namespace {

PerRun<std::string> playId;

// Null when the arena's configuration or its general part is absent, so each caller brings its own
// fallback.
const ArenaGeneralConfig* Rules() {
  const ArenaSystemConfig* const arena = Config().GetArenaSystemConfig();
  return arena && arena->GeneralConfig ? &*arena->GeneralConfig : nullptr;
}

// A delay of 2.5 gives 3 seconds; one of 0 or less gives the usual 3; without rules it is 1.
int SecondsOfCountdown() {
  constexpr int Usual = 3;
  const ArenaGeneralConfig* const rules = Rules();
  if (!rules) return 1;
  return rules->StartDelay > 0 ? RoundUp(rules->StartDelay) : Usual;
}

// Gives the look and strength of the player, but no name or points. It isn't stored in opponent_,
// so ClaimReward still sees that nobody was chosen.
ArenaOpponentData DoubleOfPlayer() {
  const auto& player = DataManager::PlayerData;
  ArenaOpponentData twin;
  if (!player) return twin;
  twin.SelectedCharacterId = player->SelectedCharacterId;
  twin.PlayerStats = player->PlayerStats;
  twin.SlotEquipments = player->SlotEquipments;
  if (player->PetSaveData) twin.PetSlots = player->PetSaveData->PetSlots;
  if (player->RelicSaveData) twin.RelicDatas = player->RelicSaveData->RelicDatas;
  return twin;
}

// LosePoint is kept positive and negated here: 8 brings -8. Without a chosen opponent the points
// are drawn at random.
int PointsFor(const ArenaOpponentData* opponent, bool isWon) {
  if (opponent) return isWon ? opponent->WinPoint : -opponent->LosePoint;
  return isWon ? Random::Between(5, 20) : -Random::Between(5, 14);
}

void FreeScreen() {
  if (const auto blocker = UIFullScreenBlocker::Instance()) blocker->Unlock(ArenaMode::EntranceLock);
}

}  // namespace

std::string& ArenaMode::PlayId() { return *playId; }

// ---- it comes and goes with its hall ----

void ArenaMode::TakeContext(const std::any& context) {
  // The pointer form of any_cast yields null for an empty context or another type, where the
  // reference form would throw.
  if (const auto* const opponent = std::any_cast<ArenaOpponentData>(&context)) SetOpponent(*opponent);
}

void ArenaMode::OnModeEnter() {
  const CancelToken run = clock_.Begin();
  state_ = WaitingToStart;
  timeLeft_ = Rules() ? static_cast<float>(Rules()->MatchDuration) : 0;
  // No real second is -1, since TellTime clamps at 0; so the first call of a fight is sure to
  // report.
  dealt_ = taken_ = 0, toldSecond_ = -1;
  PlaceHero();
  Start(Prepare(run));
}

// Claims nothing: a fight left before its end brings neither points nor tokens. The screen is
// freed here too, because leaving during the countdown skips StartFight.
void ArenaMode::OnModeExit() {
  clock_.End();
  spawner->StopAndClear();
  state_ = WaitingToStart;
  ReleaseHero();
  FreeScreen();
}

// ---- the player's hero: back in the world he can fall again ----

void ArenaMode::PlaceHero() {
  hero_.Enter(arenaSpawn ? arenaSpawn->PlayerSpawnPoint() : nullptr, {});
  // Held until StartFight lets him go, or ReleaseHero if the countdown is cut short.
  hero_.Hold();
  const auto hero = PlayerInstance::Instance();
  if (!hero || !hero->Health) return;
  hero->Health->IsImmortal = true;
  // Needs its counterpart in ReleaseHero, or hits taken after the arena would still be counted.
  hero->Health->OnTakenDamage.Add(this, &ArenaMode::CountTakenDamage);
  hero->Health->ShowHealthBar(false);
}

void ArenaMode::ReleaseHero() {
  hero_.LetGo();
  hero_.Leave();
  const auto hero = PlayerInstance::Instance();
  if (!hero || !hero->Health) return;
  hero->Health->OnTakenDamage.Remove(this, &ArenaMode::CountTakenDamage);
  hero->Health->ShowHealthBar(true);
}

// ---- the fight ----

Task<> ArenaMode::Prepare(CancelToken run) {
  constexpr float UntilAllStand = 0.5f;
  const auto opponent = spawner->SpawnOpponent(opponent_ ? *opponent_ : DoubleOfPlayer());
  if (opponent && opponent->Health) opponent->Health->OnTakenDamage.Add(this, &ArenaMode::CountDealtDamage);
  // The loading screen still covers the hall during this half second; it goes even when no
  // opponent came.
  co_await clock_.Pass(UntilAllStand, run);
  GameEvents::OnShowLoadingPVP(false);
  if (!opponent) co_return CallOff();
  // With 3 it tells 3, 2, 1, a second apart, and the fight starts one second after the 1.
  for (int left = SecondsOfCountdown(); left > 0; --left) {
    OnGameStartCountdown(left);
    co_await clock_.Pass(1, run);
  }
  StartFight();
}

// Who meets nobody has neither won nor lost.
void ArenaMode::CallOff() {
  state_ = Finished;
  DataManager::AddArenaTickets(1);
  OnGameEnded(ArenaEndReason::SpawnFailed);
  OnModeFinished();
}

void ArenaMode::StartFight() {
  state_ = InProgress;
  OnGameStarted();
  // Tells the full time at once, after the listeners have heard of the start.
  TellTime();
  hero_.LetGo();
  spawner->StartFight();
  FreeScreen();
}

void ArenaMode::OnModeUpdate() {
  if (state_ != InProgress) return;
  timeLeft_ -= Time::Delta();
  TellTime();
  // A draw goes to the player: with 500 dealt and 500 taken the opponent counts as defeated.
  if (timeLeft_ <= 0) End(taken_ <= dealt_ ? ArenaEndReason::OpponentDefeated : ArenaEndReason::PlayerDefeated);
}

void ArenaMode::TellTime() {
  const int second = std::max(RoundUp(timeLeft_), 0);
  // Tells a second just once: 12.3 and 12.2 both round up to 13, and the next event comes when 12
  // is reached.
  if (std::exchange(toldSecond_, second) != second) OnTimeUpdated(static_cast<float>(second));
}

void ArenaMode::End(ArenaEndReason reason) {
  // Lets a fight be settled once: a death reported after the clock ran out changes nothing.
  if (state_ != InProgress) return;
  state_ = Finished;
  spawner->StopAndClear();
  // Comes before OnGameEnded, so that listeners already find the new Score and LastClaimedRewards.
  ClaimReward(reason == ArenaEndReason::OpponentDefeated);
  OnGameEnded(reason);
}

// All in one turn, so that a save has all of it or nothing.
void ArenaMode::ClaimReward(bool isWon) {
  const ArenaGeneralConfig rules = Rules() ? *Rules() : ArenaGeneralConfig{};
  const int tokens = isWon ? rules.WinTokenRewardCount : rules.LoseTokenRewardCount;
  score_ = PointsFor(CurrentOpponent(), isWon);
  DataManager::AddArenaPoints(score_);
  // Takes the id, leaving it empty for the next fight, and reads points and rank after the new
  // points were added.
  TrackingService::TrackBattleEndPvp(std::exchange(PlayId(), {}), score_, DataManager::GetArenaPoints(),
                                     std::string(NameOf(KnownRank(DataManager::GetArenaRank()))));
  DataManager::AddArenaTokens(tokens);
  const bool hasName = opponent_ && !opponent_->Name.empty();
  DataManager::AddArenaBattleRecord(hasName ? opponent_->Name : "Opponent",
                                    opponent_ ? opponent_->SelectedCharacterId : 0, score_);
  lastClaimedRewards_ = {{.RewardType = RewardType::ArenaToken,
                          .ItemId = 0,
                          .Quantity = static_cast<float>(tokens),
                          .Rarity = Rarity::Rare}};
}

}  // namespace game
