// A match of the boss raid: as much damage to the season's boss as the time allows. Now and then the fight stands still,
// and the player chooses a blessing; the more the boss has suffered, the harder it strikes.
//
//   if (EnterForTicket(GameModeType::BossRaid, RewardType::BossRaidTicket, &DataManager::ConsumeBossRaidTickets)) ...
//
// It is paid once: as the player leaves, or by the lobby when the app didn't live to see that. The HUD and the end screen
// follow it by its events.
// Nothing in the game calls MatchElapsedTime yet.
#pragma once
#include <optional>
#include <vector>

#include "config/records/combat.h"
#include "config/records/reward_item.h"
#include "modes/match/timed_mode.h"
#include "save/records/boss_raid_pending_session.h"

namespace game {

class BossRaidSpawner;
struct BossRaidRewardMilestoneConfig;
struct BossRaidTimeMilestoneConfig;

enum class BossRaidState { WaitingToStart, InProgress, ChoosingBuff, WaitingForPlayerDecision, Finished };
enum class BossRaidEndReason { PlayerDied, TimeUp, BossDefeated };

class BossRaidMode : public TimedMode<BossRaidMode, BossRaidEndReason> {
 public:
  // ---- what the player does ----
  void PauseGame();  // he reads or is asked something, and the match waits for him
  void ResumeGame();
  void RequestExitAndClaimRewards();  // at any time: what he has done is paid. For nothing he gets his ticket back

  // ---- how it stands ----
  BossRaidState CurrentState() const { return IsAsked() ? BossRaidState::WaitingForPlayerDecision : state_; }
  bool IsPaused() const { return isPaused_; }
  float SessionDamage() const { return damage_; }
  float MatchElapsedTime() const { return elapsed_; }
  const BossRaidRewardMilestoneConfig* CurrentRewardMilestoneConfig() const;  // the next one; after all, the last
  float GetCurrentEnemyStatScale() const;                                     // of the boss's attack
  Ref<BossRaidSpawner> Spawner() const { return spawner; }
  const RewardItems& LastClaimedRewards() const { return lastClaimedRewards_; }  // of the last match that was left

  std::vector<BuffConfig> ReceivedBuffs;  // in this match
  int ClaimAllBuffUsedCount = 0;          // the same

  Event<> OnGameInitializing;       // the player stands in the hall
  Event<int> OnGameStartCountdown;  // seconds left
  Event<> OnGameStarted;            // the time runs; the boss comes a moment later
  Event<> OnDamageChanged;
  Event<float> OnEnemyStatScaleChanged;  // it strikes harder from now on
  Event<const BuffConfig&> OnBuffReceived;
  Event<BossRaidEndReason> OnGameEnded;

  GameModeType ModeType() const override { return GameModeType::BossRaid; }
  void OnModeEnter() override;
  void OnModeUpdate() override;
  void OnPlayerDied() override { RunOut(BossRaidEndReason::PlayerDied); }
  void OnModeExit() override;

  void OnInstanceCreated() override;
  void OnAppPaused(bool isPaused) override;
  void OnAppQuit() override { Settle(); }

 private:
  Task<> Play(CancelToken run);
  float LookAtBoss() const;
  void AddDamage(float damage, DamageType type);
  void HandleBossGone() { isBossGone_ = true; }
  void RunOut(BossRaidEndReason reason);
  void EndGame(BossRaidEndReason reason) override;
  void Settle();

  // ---- the moments of choice ----
  const BossRaidTimeMilestoneConfig* MomentOfChoice(int number) const;  // none after the last
  void OfferBlessings(const BossRaidTimeMilestoneConfig& moment);
  std::optional<BuffConfig> Exchange(const std::vector<int>& shownIds, bool isFree);
  void Receive(const std::vector<BuffConfig>& blessings);

  void PauseEnemies(bool isPaused) override;

  Ref<BossRaidSpawner> spawner;
  Ref<SceneObject> arenaCenter;  // where the player stands at first
  DESCRIBE_MORE(BossRaidMode, TimedMode, spawner, arenaCenter)

  BossRaidState state_ = BossRaidState::WaitingToStart;
  bool isPaused_ = false, isBossEntering_ = false, isBossGone_ = false, isSettled_ = true;
  float damage_ = 0, elapsed_ = 0;
  float toldScale_ = 1;
  int choices_ = 0;  // so far
  DamageByType damageByType_;
  RewardItems lastClaimedRewards_;
};

}  // namespace game
