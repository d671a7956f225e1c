/*
 * Keeps the tower's HUD in step with the mode. Events drive the banners, the wave number and the
 * start and end of a run, while OnUpdate() polls the time and the enemy counts during a wave.
 * ShowWave() remembers the counts it drew last and redraws them only when they change.
 */
#include "modes/tower/screens/tower_climbing_ui_manager.h"

#include "core/game_events.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "modes/tower/tower_climbing_spawner.h"
#include "ui/text_utility.h"

COMPONENT(game::TowerClimbingUIManager)

namespace game {
namespace {

std::optional<float> TimeLeft(const TowerClimbingMode& mode) {
  const FloorData* const floor = mode.CurrentFloorData();
  // A missing floor or an index past the last wave leaves the limit at 0, which reads as no limit.
  // With a limit of 30, 12.5 seconds elapsed give 17.5 and 31 give 0.
  const auto wave = static_cast<size_t>(mode.CurrentWaveIndex());
  const float limit = floor && wave < floor->Waves.size() ? floor->Waves[wave].TimeLimit : 0;
  if (limit <= 0) return {};
  return std::max(limit - mode.CurrentWaveTimeElapsed(), 0.0f);
}

}  // namespace

void TowerClimbingUIManager::OnCreated() {
  MatchHud::OnCreated();
  // The wave label is built from a translated word, so it is written again when the language
  // changes. Without a mode or a floor the call does nothing.
  GameEvents::OnLanguageChanged.Register({this, 1, [this](const std::string&) { ShowWaveNumber(); }});
}

void TowerClimbingUIManager::Follow() {
  using Mode = TowerClimbingMode;
  using Hud = TowerClimbingUIManager;
  Hear(&Mode::OnGameStarted, &Hud::HandleGameStarted);
  Hear(&Mode::OnFloorTransition, &Hud::HandleFloorTransition);
  Hear(&Mode::OnWaveCountdown, &Hud::HandleWaveCountdown);
  Hear(&Mode::OnWaveStarted, &Hud::HandleWaveStarted);
  Hear(&Mode::OnWaveCleared, &Hud::HandleWaveCleared);
  Hear(&Mode::OnFloorCleared, &Hud::HandleFloorCleared);
  Hear(&Mode::OnVictory, &Hud::HandleGameEnded);
  Hear(&Mode::OnGameOver, &Hud::HandleGameEnded);
  Hear(&Mode::OnGameResumed, &Hud::HandleGameResumed);
}

// ---- the panel ----

void TowerClimbingUIManager::OnUpdate() {
  // ShowWave() uses the mode without checking it, so the check is made here.
  if (GetMode() && GetMode()->CurrentState() == TowerClimbingState::WaveInProgress) ShowWave();
}

void TowerClimbingUIManager::ShowWaveNumber() {
  const FloorData* const floor = GetMode() ? GetMode()->CurrentFloorData() : nullptr;
  if (!waveText || !floor) return;
  const std::string wave = TextUtility::InCapitals("ui_wave");
  // The index counts from 0: index 2 of 5 waves reads 3 / 5.
  waveText->SetText(Format("{0} {1} / {2}", wave, GetMode()->CurrentWaveIndex() + 1, floor->Waves.size()));
}

void TowerClimbingUIManager::ShowWave() {
  ShowTimeLeft(waveTimeText, TimeLeft(*GetMode()));
  // The sound plays only when the flag turns from false to true. The exchange returns the old
  // value and stores the new one, which the right side then reads. The next wave clears the flag,
  // so its own timeout is heard too.
  if (!std::exchange(wasTimeOver_, GetMode()->IsWaveTimeout()) && wasTimeOver_) SoundManager::Play(timeOverSound);
  const Ref<TowerClimbingSpawner> spawner = GetMode()->Spawner();
  const int dead = spawner ? spawner->DeadCount() : 0, total = spawner ? spawner->TotalEnemiesInWave() : 0;
  // Both remembered counts start at -1, so even a first 0 / 0 is drawn.
  if (dead == shownDead_ && total == shownTotal_) return;
  shownDead_ = dead, shownTotal_ = total;
  if (enemyCountText) enemyCountText->SetText(Format("{0} / {1}", dead, total));
  if (enemyCountFillImage)
    enemyCountFillImage->SetFillAmount(total < 1 ? 0 : static_cast<float>(dead) / static_cast<float>(total));
}

// ---- what happens. Some of it in one turn: then the player only sees the last banner ----

void TowerClimbingUIManager::HandleGameStarted() { banner->ShowNotification("TOWER CLIMBING!", 2); }

void TowerClimbingUIManager::HandleFloorTransition(int floor, float seconds) {
  // The run begins here and not in HandleGameStarted(), because going on from a cleared floor
  // raises no OnGameStarted.
  BeginRun();
  banner->ShowFadingNotification(TextUtility::InCapitals("ui_floor", floor), seconds);
}

void TowerClimbingUIManager::HandleWaveCountdown(int wave, int secondsLeft) {
  banner->ShowCountdownNotification(Format("{0} {1}", TextUtility::InCapitals("ui_wave_start", wave + 1), secondsLeft));
}

void TowerClimbingUIManager::HandleWaveStarted(int, int wave, bool isBossWave) {
  banner->ShowWaveStartNotification(TextUtility::InCapitals("ui_wave_started", wave + 1) + "!!!", isBossWave);
  const size_t look = isBossWave ? 1 : 0;
  if (enemyCountFillImage && look < _progressSprites.size()) enemyCountFillImage->SetSprite(_progressSprites[look]);
  ShowWaveNumber();
  ShowWave();
  ShowInfo(true);
}

void TowerClimbingUIManager::HandleWaveCleared(int, int) {
  ShowInfo(false);
  banner->ShowNotification(TextUtility::GetI2("Wave Cleared!"), 2);
}

void TowerClimbingUIManager::HandleFloorCleared(int floor) {
  banner->ShowNotification(TextUtility::GetI2Format("Floor {0} Cleared!", floor), 2);
}

void TowerClimbingUIManager::HandleGameResumed() {
  BeginRun();
  // The mode restores its state before it raises OnGameResumed. After a death during a countdown
  // the wave info therefore stays hidden until the wave starts.
  ShowInfo(GetMode()->CurrentState() == TowerClimbingState::WaveInProgress);
}

// ---- the way out ----

Task<> TowerClimbingUIManager::GiveUp() {
  const bool isSure = co_await AskToLeave(TextUtility::InCapitals("ui_exit"));
  // The mode may have gone while the question was open, so it is asked for again.
  if (isSure && GetMode()) GetMode()->AbandonAndExit();
}

}  // namespace game
