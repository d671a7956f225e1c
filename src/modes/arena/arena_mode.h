// A fight in the arena: two heroes who can't fall, and a clock. Whoever has dealt more damage when it stops wins.
//
//   if (EnterForTicket(GameModeType::Arena, RewardType::ArenaTicket, &DataManager::ConsumeArenaTickets, opponent)) ...
//
// The context is an ArenaOpponentData, which wears what its player wears; without any, the player meets himself. The HUD
// and the end screen follow the fight by its events.
#pragma once
#include <optional>
#include <string>

#include "config/records/reward_item.h"
#include "modes/match/match_mode.h"
#include "save/records/arena_opponent_data.h"

namespace game {

class ArenaSpawn;
class ArenaSpawner;

enum class ArenaState { WaitingToStart = 0, InProgress = 1, Finished = 2 };
enum class ArenaEndReason { PlayerDefeated = 0, OpponentDefeated = 1, SpawnFailed = 2, EndTime = 3 };

class ArenaMode : public MatchMode<ArenaMode> {
 public:
  // Nobody can touch anything from the choice of an opponent until the fight begins. Whoever locks it, the arena frees it.
  static constexpr int EntranceLock = 99;
  // By what analytics knows the fight: whoever begins one sets it, its end takes it.
  static std::string& PlayId();

  void SetOpponent(ArenaOpponentData opponent) { opponent_ = std::move(opponent); }
  void RequestExit() { OnModeFinished(); }  // before the end it costs the ticket

  ArenaState CurrentState() const { return state_; }
  const ArenaOpponentData* CurrentOpponent() const { return opponent_ ? &*opponent_ : nullptr; }
  Ref<ArenaSpawner> Spawner() const { return spawner; }

  // ---- of the last fight that came to its end ----
  int Score() const { return score_; }  // the points that it brought; negative after a defeat
  const RewardItems& LastClaimedRewards() const { return lastClaimedRewards_; }

  Event<int> OnGameStartCountdown;  // seconds left
  Event<> OnGameStarted;
  Event<float> OnTimeUpdated;       // whole seconds left
  Event<float> OnPlayerDealDamage;  // in this fight so far,
  Event<float> OnPlayerTakeDamage;  // both
  Event<ArenaEndReason> OnGameEnded;

  GameModeType ModeType() const override { return GameModeType::Arena; }
  void TakeContext(const std::any& context) override;
  void OnModeEnter() override;
  void OnModeUpdate() override;
  void OnPlayerDied() override { End(ArenaEndReason::PlayerDefeated); }
  void OnModeExit() override;

 private:
  void PlaceHero();
  void ReleaseHero();
  Task<> Prepare(CancelToken run);
  void CallOff();
  void StartFight();
  void TellTime();
  void End(ArenaEndReason reason);
  void ClaimReward(bool isWon);

  void CountDealtDamage(float damage) { OnPlayerDealDamage(dealt_ += damage); }
  void CountTakenDamage(float damage) { OnPlayerTakeDamage(taken_ += damage); }

  Ref<ArenaSpawn> arenaSpawn;
  Ref<ArenaSpawner> spawner;
  DESCRIBE(ArenaMode, arenaSpawn, spawner)

  std::optional<ArenaOpponentData> opponent_;
  ArenaState state_ = ArenaState::WaitingToStart;
  float timeLeft_ = 0, dealt_ = 0, taken_ = 0;
  int toldSecond_ = -1;
  int score_ = 0;
  RewardItems lastClaimedRewards_;
};

}  // namespace game
