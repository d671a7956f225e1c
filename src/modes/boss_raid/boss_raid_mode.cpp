/*
 * Runs one match as a chain of states. OnModeEnter resets everything and starts Play, which counts
 * down, opens the match and brings the boss; from then on OnModeUpdate counts the time and opens
 * the choices of blessings, while damage comes in through the spawner's events. RunOut may first
 * ask the player about going on, EndGame closes the match, and OnModeExit pays it through Settle.
 * The damage totals are handed to DataManager all along, so that an unfinished match can still be
 * settled.
 */
#include "modes/boss_raid/boss_raid_mode.h"

#include <algorithm>

#include "combat/buffs/character_buffs.h"
#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "enemies/enemy_base.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "modes/boss_raid/blessings.h"
#include "modes/boss_raid/boss_raid_spawner.h"
#include "modes/boss_raid/screens/choose_buff_layer.h"
#include "player/camera/gameplay_camera.h"
#include "player/player_instance.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "ui/layer_manager.h"

COMPONENT(game::BossRaidMode)

namespace game {

using enum BossRaidState;

namespace {

const BossRaidSystemConfig& Rules() {
  // Static, because a reference to it is returned and has to outlive the call.
  static const BossRaidSystemConfig none{.InitialWaitTime = 3};
  const BossRaidSystemConfig* const rules = Config().GetBossRaidSystemConfig();
  return rules ? *rules : none;
}

int SeasonsBoss() {
  const int boss = DataManager::GetBossRaidCurrentBossId();
  // A season that names no boss, with 0 or less, gets the one from the config.
  return boss > 0 ? boss : Rules().BossId;
}

// Called on entering and on leaving, so that blessings neither come into a match nor outlast it.
void TakeBuffs() {
  const auto hero = PlayerInstance::Instance();
  if (hero && hero->Buffs) hero->Buffs->RemoveAllBuffs();
}

}  // namespace

// ---- it comes and goes with its hall ----

void BossRaidMode::OnInstanceCreated() {
  if (spawner) {
    spawner->OnBossHurt.Add(this, &BossRaidMode::AddDamage);
    spawner->OnBossGone.Add(this, &BossRaidMode::HandleBossGone);
  }
  MatchMode::OnInstanceCreated();
}

void BossRaidMode::OnModeEnter() {
  constexpr int Usual = 300;
  // The token belongs to this run: once the clock is ended, waits in Play that were given it don't
  // carry on into a later match.
  const CancelToken run = clock_.Begin();
  DataManager::CheckAndMigrateBossRaidSeason();
  TakeBuffs();
  hero_.Enter(arenaCenter, {});
  state_ = WaitingToStart;
  // isSettled_ is true until a first match begins, so leaving or quitting without one pays
  // nothing. Clearing it here is what makes this match payable.
  isPaused_ = isBossEntering_ = isBossGone_ = isSettled_ = false;
  damage_ = elapsed_ = 0, damageByType_.clear();
  BeginTime(static_cast<float>(Rules().MatchDuration > 0 ? Rules().MatchDuration : Usual));
  choices_ = 0, toldScale_ = 1;
  ReceivedBuffs.clear(), ClaimAllBuffUsedCount = 0;
  ChooseBuffLayer::ResetClaimAllCount();
  lastClaimedRewards_.clear();
  // Follows the check of the season and the reset above, so the new session belongs to the current
  // season and starts with no damage.
  DataManager::StartBossRaidSession();
  Start(Play(run));
}

void BossRaidMode::OnModeExit() {
  clock_.End();
  // Still set when the match ended during the boss's entrance, since Play was then cut off before
  // it could clear the flag.
  if (const auto camera = GameplayCamera::Instance(); camera && isBossEntering_) camera->EndCutscene();
  if (const auto layers = LayerManager::Instance(); layers && state_ == ChoosingBuff)
    layers->HideLayer(LayerType::ChooseBuff);
  EndQuestion();
  // Has to come before state_ is reset below, because Settle reports from it whether the match was
  // finished.
  Settle();
  spawner->StopAndClear();
  state_ = WaitingToStart, isPaused_ = false;
  StandStill(false);
  TakeBuffs();
  hero_.Leave();
}

// ---- the match ----

Task<> BossRaidMode::Play(CancelToken run) {
  constexpr float UntilAllStand = 0.2f, Title = 2;
  co_await clock_.Pass(UntilAllStand, run);
  OnGameInitializing();
  co_await clock_.Pass(Title, run);
  float left = Rules().InitialWaitTime;
  // A broken first second is shortened, not rounded away: with 2.5 it tells 3 and waits 0.5, then
  // tells 2 and 1 and waits a whole second after each.
  for (int second = RoundUp(left); second > 0; --second) {
    OnGameStartCountdown(second);
    const float next = static_cast<float>(second - 1);
    co_await clock_.Pass(std::exchange(left, next) - next, run);
  }
  state_ = InProgress;
  // The spawner keeps its scale between matches. Without this the new boss would start with the
  // strength that the last one had reached.
  spawner->ScaleAttack(GetCurrentEnemyStatScale());
  OnGameStarted();
  if (Rules().BossSpawnWaitTime > 0) co_await clock_.Pass(Rules().BossSpawnWaitTime, run);
  // With no wait time nothing above has looked at the token since the match was opened, and a
  // cancelled run must not bring a boss.
  run.ThrowIfCancelled();
  spawner->SpawnBoss(SeasonsBoss());
  // Set before the boss is paused, because PauseEnemies looks at it: resuming the game during the
  // entrance then doesn't set the boss free.
  isBossEntering_ = true;  // who is under the thumb meanwhile could not step aside
  spawner->PauseBoss(true);
  co_await clock_.Pass(LookAtBoss(), run);
  isBossEntering_ = false;
  spawner->PauseBoss(false);
}

// It is taller than the picture above the hero: for its entrance the camera goes to meet it. Returns for how long.
float BossRaidMode::LookAtBoss() const {
  constexpr float PartOfTheWay = 0.6f, Journey = 0.5f, Stay = 1;
  const auto camera = GameplayCamera::Instance();
  const auto hero = PlayerInstance::Instance();
  // With 0 Play doesn't wait for a look, and the boss may fight at once.
  if (!camera || !hero || !spawner->SpawnedBoss()) return 0;
  // With the hero at 0 and the boss at 10, the camera goes to 6 and the whole look takes 1.5
  // seconds.
  const Vector3 place = Lerp(hero->Position(), spawner->SpawnedBoss()->Position(), PartOfTheWay);
  Start(camera->PlayCutscene(place, {}, Journey, Stay));
  return Journey + Stay;
}

// The order of the checks decides who wins: a boss that is gone comes before the clock, and one
// that is falling stops it. Time doesn't run during a choice, a pause or a question.
void BossRaidMode::OnModeUpdate() {
  if (state_ != InProgress || isPaused_) return;
  // HandleBossGone only sets the flag, so a boss that goes during a choice or a pause ends the
  // match here, once it goes on.
  if (isBossGone_) return EndGame(BossRaidEndReason::BossDefeated);
  if (IsAsked()) return;
  if (spawner->IsBossFalling()) return hero_.Protect();  // he has won, and time can't take it from him
  elapsed_ += Time::Delta();
  timeLeft_ = std::max(timeLeft_ - Time::Delta(), 0.0f);
  if (timeLeft_ <= 0) return RunOut(BossRaidEndReason::TimeUp);
  const BossRaidTimeMilestoneConfig* const moment = MomentOfChoice(choices_);
  if (moment && elapsed_ >= moment->TimeThreshold) OfferBlessings(*moment);
}

// Damage still counts while a blessing is chosen, but not during a pause or a question, nor before
// the start or after the end.
void BossRaidMode::AddDamage(float damage, DamageType type) {
  if (isPaused_ || IsAsked() || (state_ != InProgress && state_ != ChoosingBuff)) return;
  damage_ += damage;
  // Damage without a type is in the total only, so the sums by type may be less than damage_.
  if (type != DamageType::None) damageByType_[type] += damage;
  DataManager::UpdatePendingBossRaidSession(damage_, damageByType_, false);
  OnDamageChanged();
  const float scale = GetCurrentEnemyStatScale();
  // Spawner and listeners hear of the scale only when it changes, not with each hit.
  if (std::exchange(toldScale_, scale) == scale) return;
  spawner->ScaleAttack(scale);
  OnEnemyStatScaleChanged(scale);
}

const BossRaidRewardMilestoneConfig* BossRaidMode::CurrentRewardMilestoneConfig() const {
  const auto& milestones = Rules().RewardMilestones;
  // Takes the first that is still above the damage, so the config has to list them in rising
  // order. With 100 and 500, a damage of exactly 100 already leads to the 500.
  const auto next =
      std::ranges::find_if(milestones, [this](const auto& milestone) { return milestone.DamageThreshold > damage_; });
  if (next != milestones.end()) return &*next;
  return milestones.empty() ? nullptr : &milestones.back();
}

// That of the highest milestone which has one.
float BossRaidMode::GetCurrentEnemyStatScale() const {
  float scale = 1, highest = 0;
  for (const BossRaidRewardMilestoneConfig& milestone : Rules().RewardMilestones) {
    const float threshold = milestone.DamageThreshold;
    // Works in any order of the list. With 100 at scale 1.2, 500 without a scale and a damage of
    // 600, the result is 1.2. A threshold of 0 never counts, as highest starts there.
    if (milestone.StatEnemyScaleValue <= 0 || threshold > damage_ || threshold <= highest) continue;
    scale = milestone.StatEnemyScaleValue, highest = threshold;
  }
  return scale;
}

// ---- blessings ----

const BossRaidTimeMilestoneConfig* BossRaidMode::MomentOfChoice(int number) const {
  const auto& moments = Rules().TimeMilestoneConfigs;
  const auto index = static_cast<size_t>(number);
  return number >= 0 && index < moments.size() ? &moments[index] : nullptr;
}

void BossRaidMode::OfferBlessings(const BossRaidTimeMilestoneConfig& moment) {
  constexpr int Usual = 3;
  const auto layers = LayerManager::Instance();
  // Counted before anything can fail: a moment with nothing to offer is then passed over and not
  // tried again each frame.
  ++choices_;
  const auto offers = Blessings::Draw(moment, Rules().BuffChoiceCount > 0 ? Rules().BuffChoiceCount : Usual);
  if (offers.empty() || !layers) return;
  state_ = ChoosingBuff;
  StandStill(true);
  // The layer keeps these callbacks and may call them when the mode is gone; the reference then
  // tests false and nothing happens.
  const Ref<BossRaidMode> self(this);
  layers->ShowChooseBuffLayer(
      offers,
      [self](const BuffConfig& chosen) {
        if (self) self->Receive({chosen});
      },
      [self](const BuffConfig&, const std::vector<int>& shownIds, bool isFree) {
        return self ? self->Exchange(shownIds, isFree) : std::nullopt;
      },
      Rules().RerollCost,
      [self](const std::vector<BuffConfig>& all) {
        if (!self) return;
        ++self->ClaimAllBuffUsedCount;
        self->Receive(all);
      });
}

std::optional<BuffConfig> BossRaidMode::Exchange(const std::vector<int>& shownIds, bool isFree) {
  // OfferBlessings has already counted the open choice, so its moment is one before choices_.
  const BossRaidTimeMilestoneConfig* const moment = MomentOfChoice(choices_ - 1);
  const auto other = moment ? Blessings::DrawOne(*moment, shownIds) : std::nullopt;
  const int cost = isFree ? 0 : Rules().RerollCost;
  // The other blessing is drawn before the gems are spent, so nothing is paid when none is left.
  // Too few gems give none either, and the layer gets an empty answer in both cases.
  if (other && cost > 0 && !DataManager::SpendGem(cost)) return {};
  return other;
}

void BossRaidMode::Receive(const std::vector<BuffConfig>& blessings) {
  // A second answer to the same choice finds another state and gives nothing.
  if (state_ != ChoosingBuff) return;
  const auto hero = PlayerInstance::Instance();
  if (const auto layers = LayerManager::Instance()) layers->HideTopBarLayer();  // it came with the choice
  state_ = InProgress;
  // If the game was paused during the choice, it stays still until ResumeGame.
  StandStill(isPaused_);
  for (const BuffConfig& blessing : blessings) {
    ReceivedBuffs.push_back(blessing);
    if (hero && hero->Buffs) hero->Buffs->Apply(blessing);
    OnBuffReceived(blessing);
  }
}

// ---- it stands still ----

void BossRaidMode::PauseGame() {
  // Pauses aren't counted: a second one does nothing, and a single ResumeGame ends them all.
  if (state_ == Finished || std::exchange(isPaused_, true)) return;
  StandStill(true);
}
void BossRaidMode::ResumeGame() {
  if (state_ == Finished || !std::exchange(isPaused_, false)) return;
  // The end of a pause doesn't end a choice or a question that is still open; those keep the match
  // still by themselves.
  StandStill(state_ == ChoosingBuff || IsAsked());
}

void BossRaidMode::PauseEnemies(bool isPaused) { spawner->PauseBoss(isPaused || isBossEntering_); }

// ---- the end ----

// What he has done is on the disk before he is asked: the app may be closed before he has decided.
void BossRaidMode::RunOut(BossRaidEndReason reason) {
  if (state_ == Finished || IsAsked()) return;
  // While the boss falls nobody is asked about another chance, and the match ends with the reason
  // given.
  if (spawner->IsBossFalling() || !HasChance(reason)) return EndGame(reason);
  DataManager::SavePendingBossRaidSessionToDisk(damage_, damageByType_, false);
  Ask(reason);
}

// Closes the match but pays nothing; that is left to Settle. Repeated calls stop at the first
// line, so the result is reported once.
void BossRaidMode::EndGame(BossRaidEndReason reason) {
  if (state_ == Finished) return;
  EndQuestion();
  state_ = Finished, isPaused_ = false;
  // Stops Play wherever it waits, so that no countdown goes on and no boss arrives after the end.
  clock_.End();
  hero_.Hold();
  // When the player has died the boss stays in sight, only its damage is no longer heard;
  // otherwise it is removed.
  if (reason == BossRaidEndReason::PlayerDied)
    spawner->LetStay();
  else
    spawner->StopAndClear();
  DataManager::OnBossRaidMatchEnd(damage_, damageByType_);
  DataManager::SavePendingBossRaidSessionToDisk(damage_, damageByType_, true);
  // Comes last, so that listeners find the final state and the data already handed over.
  OnGameEnded(reason);
}

// Gives no rewards by itself: they come from Settle as the mode is left.
void BossRaidMode::RequestExitAndClaimRewards() { OnModeFinished(); }

void BossRaidMode::Settle() {
  // Leaving and quitting the app both come here; only the first of them pays.
  if (std::exchange(isSettled_, true)) return;
  lastClaimedRewards_ = DataManager::SettleBossRaidSession(damage_, damageByType_, state_ == Finished);
}

void BossRaidMode::OnAppPaused(bool isPaused) {
  // After the payment nothing may be saved as pending, or the same match would be stored as unpaid
  // again.
  if (isPaused && !isSettled_)
    DataManager::SavePendingBossRaidSessionToDisk(damage_, damageByType_, state_ == Finished);
}

}  // namespace game
