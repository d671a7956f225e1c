// The HUD of the tower: the wave, its enemies and its time, and what happens, as a banner.
#pragma once
#include "engine/sound/sound.h"
#include "modes/match/match_hud.h"
#include "modes/match/mode_screen.h"
#include "modes/tower/tower_climbing_mode.h"

namespace game {

class TowerClimbingUIManager final : public ModeScreen<TowerClimbingMode, MatchHud> {
 public:
  void OnCreated() override;
  void OnUpdate() override;

 private:
  void Enter() override { ReplaceHud(); }
  void Leave() override { RestoreHud(); }
  void Follow() override;

  void HandleGameStarted();
  void HandleFloorTransition(int floor, float seconds);
  void HandleWaveCountdown(int wave, int secondsLeft);
  void HandleWaveStarted(int floor, int wave, bool isBossWave);
  void HandleWaveCleared(int floor, int wave);
  void HandleFloorCleared(int floor);
  void HandleGameEnded() { EndRun(); }
  void HandleGameResumed();

  void HandleGameSetting() override { Start(GiveUp()); }
  Task<> GiveUp();

  void ShowWaveNumber();
  void ShowWave();

  Ref<Text> waveText, enemyCountText, waveTimeText;
  Ref<Image> enemyCountFillImage;
  std::vector<Ref<Sprite>> _progressSprites;  // of a usual wave and of a boss
  Ref<SoundClip> timeOverSound;               // and they lose their patience
  DESCRIBE_MORE(TowerClimbingUIManager, MatchHud, waveText, enemyCountText, waveTimeText, enemyCountFillImage,
                _progressSprites, timeOverSound)
  int shownDead_ = -1, shownTotal_ = -1;
  bool wasTimeOver_ = false;
};

}  // namespace game
