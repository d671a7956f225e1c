// How a fight in the arena ends: the banner of a victory, or a defeat, and the player with the points that it brought or
// took. Then the way out, to the lobby, where his tokens wait.
#pragma once
#include "engine/base/tween.h"
#include "engine/screen/button.h"
#include "engine/sound/sound.h"
#include "modes/arena/arena_mode.h"
#include "modes/arena/screens/fighter_sign.h"
#include "modes/match/mode_screen.h"
#include "modes/match/reveal.h"

namespace game {

class ArenaEndGameUI final : public ModeScreen<ArenaMode> {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Enter() override { HideResult(); }
  void Leave() override;
  void Follow() override { Hear(&ArenaMode::OnGameEnded, &ArenaEndGameUI::HandleGameEnded); }

  void HandleGameEnded(ArenaEndReason reason);
  void CountUp(int score, bool isWon);
  void HideResult();
  void OnExitClicked();

  Ref<SceneObject> resultPanel, _winImage, _loseImage;  // the second plays the banner of a victory
  Ref<CanvasGroup> _loseCanvasGroup;
  Ref<Text> _scoreText, _rankPointText;  // what the fight changed, and the points after it
  Ref<Button> exitButton;
  FighterSign _player;
  Color _winColor{0.2f, 0.85f, 0.3f, 1}, _loseColor{0.9f, 0.25f, 0.25f, 1};
  float _scoreAnimDuration = 1.5f, _loseFadeDuration = 0.5f;  // seconds, as all times
  float _winScoreDelay = 0;                                   // until the banner lets the player be seen
  Ref<SoundClip> victorySound, defeatSound;
  DESCRIBE(ArenaEndGameUI, resultPanel, _winImage, _loseImage, _loseCanvasGroup, _scoreText, _rankPointText, exitButton,
           _player, _winColor, _loseColor, _scoreAnimDuration, _loseFadeDuration, _winScoreDelay, victorySound,
           defeatSound)

  RewardItems rewards_;  // to be shown in the lobby; none when he leaves before the end
  TweenHandle counting_;
  Reveal defeat_;
};

}  // namespace game
