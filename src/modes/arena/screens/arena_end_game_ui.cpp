/*
 * Shows the result once the mode reports the end of a fight, counts the points up and then offers
 * the way out. HideResult brings the screen back to its empty state whenever it is enabled,
 * disabled, entered or left. The rewards are taken from the mode at the end of the fight and kept
 * until Leave shows them over the lobby.
 */
#include "modes/arena/screens/arena_end_game_ui.h"

#include "core/sound_manager.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "playerdata/modes/data_manager_arena.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"

COMPONENT(game::ArenaEndGameUI)

namespace game {

void ArenaEndGameUI::OnCreated() { exitButton->onClick.Add(this, &ArenaEndGameUI::OnExitClicked); }

void ArenaEndGameUI::OnEnabled() {
  HideResult();
  ModeScreen::OnEnabled();
}
void ArenaEndGameUI::OnDisabled() {
  HideResult();
  ModeScreen::OnDisabled();
}

void ArenaEndGameUI::HideResult() {
  counting_.Cancel();
  defeat_.Stop();
  // Whoever still needs the rewards has to take them out before calling HideResult, as Leave does.
  rewards_.clear();
  for (const auto& part : {resultPanel, _winImage, _loseImage}) UI_Utility::Switch(part, false);
}

void ArenaEndGameUI::HandleGameEnded(ArenaEndReason reason) {
  // No fight took place, so the panel, the points and the rewards are left alone.
  if (reason == ArenaEndReason::SpawnFailed)
    return LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("ui_loading_failed"));
  // Every other reason that gets this far is shown as a defeat.
  const bool isWon = reason == ArenaEndReason::OpponentDefeated;
  rewards_ = GetMode()->LastClaimedRewards();
  _player.ShowPlayer();
  if (_rankPointText) _rankPointText->SetText(Format("{0}", DataManager::GetArenaPoints()));
  // Hidden until the count has ended; CountUp shows it again.
  exitButton->Owner().SetActive(false);
  UI_Utility::Switch(resultPanel, true);
  UI_Utility::Switch(_winImage, isWon);
  UI_Utility::Switch(_loseImage, !isWon);
  if (!isWon) defeat_.Play({{0, _loseCanvasGroup}}, _loseFadeDuration);
  const Ref<SoundClip>& sound = isWon ? victorySound : defeatSound;
  SoundManager::Play(sound);
  CountUp(GetMode()->Score(), isWon);
}

void ArenaEndGameUI::CountUp(int score, bool isWon) {
  constexpr float Least = 0.1f;
  if (_scoreText) _scoreText->SetColor(isWon ? _winColor : _loseColor);
  // The count runs even for a score of 0 and for at least 0.1 seconds, because its end is what
  // brings the exit button back.
  counting_ = Tween(0.0f, static_cast<float>(score), std::max(_scoreAnimDuration, Least))
                  .With(Ease::OutCubic)
                  .After(isWon ? _winScoreDelay : 0)
                  .Unscaled()
                  .EndsWith(this)
                  .OnEnd([this] { exitButton->Owner().SetActive(true); })
                  .Run([this, isWon](float points) {
                    const int whole = RoundHalfToEven(points);
                    // A victory worth 12 ends at "+12", one worth 0 at "0"; a loss of 8 brings its
                    // own sign, "-8".
                    if (_scoreText) _scoreText->SetText(Format(isWon && whole > 0 ? "+{0}" : "{0}", whole));
                  });
}

void ArenaEndGameUI::OnExitClicked() {
  if (GetMode()) GetMode()->RequestExit();
}

void ArenaEndGameUI::Leave() {
  const RewardItems rewards = std::exchange(rewards_, {});
  HideResult();
  const auto layers = LayerManager::Instance();
  if (!layers) return;
  layers->ShowArenaLayer();
  if (!rewards.empty()) layers->ShowRewardLayer(rewards);
}

}  // namespace game
