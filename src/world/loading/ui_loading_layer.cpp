/*
 * Runs the loading screen: its picture, its bar, its error panel and its fading. The static
 * methods work on `present`, the layer that was created last. The first progress value is shown at
 * once; later ones only set a target, which OnUpdate approaches frame by frame. ShowError stores
 * the retry until OnRetryClicked takes it out and calls it.
 */
#include "world/loading/ui_loading_layer.h"

#include <utility>

#include "config/characters.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "ui/text_utility.h"

COMPONENT(game::UILoadingLayer)

namespace game {

static PerRun<Ref<UILoadingLayer>> present;

void UILoadingLayer::SetProgress(float value) {
  if (*present) (*present)->SetProgressValue(value);
}
void UILoadingLayer::RefreshLoadingImage() {
  if (*present) (*present)->UpdateLoadingImage();
}

void UILoadingLayer::OnCreated() {
  *present = this;
  if (retryButton) retryButton->onClick.Add(this, &UILoadingLayer::OnRetryClicked);
  ShowErrorPanel(false);
  UpdateLoadingImage();
}

// ---- the picture ----

// Before the save is read, the character of the last time.
static int ShownCharacter() {
  const int id = DataManager::PlayerData ? DataManager::PlayerData->SelectedCharacterId : -1;
  return id != -1 ? id : Preferences::GetInt(LastSelectedCharacterKey, -1);
}

void UILoadingLayer::UpdateLoadingImage() {
  if (!loadingBgImage) return;
  const int id = ShownCharacter();
  // An id that is no character, or a picture that isn't there, leads to the default sprite;
  // without that one too, the image stays as it is.
  const Ref<Sprite> own = IsCharacter(id) ? CharacterOf(id).LoadingPicture.Load() : nullptr;
  if (const Ref<Sprite> sprite = own ? own : defaultLoadingSprite) loadingBgImage->SetSprite(sprite);
}

void UILoadingLayer::SetSeen(bool isSeen) {
  if (!*present || !(*present)->canvasGroup) return;
  constexpr float FadeSeconds = 0.5f;
  const Ref<CanvasGroup> group = (*present)->canvasGroup;
  TweenHandle& fade = (*present)->fade_;
  // A fade that still runs would go on lowering the alpha that is set below.
  fade.Cancel();
  // Touches reach what lies behind as soon as the fade begins, not when it has ended.
  group->SetBlocksTouches(isSeen);
  if (isSeen) return group->SetAlpha(1);
  // Begins at the present alpha, so a second call during a fade goes on from there without a jump.
  // Unscaled time lets it run while the game's time stands still.
  fade = Tween(group->Alpha(), 0.0f, FadeSeconds).Unscaled().EndsWith(group).Run([group](float alpha) {
    group->SetAlpha(alpha);
  });
}

Task<> UILoadingLayer::FadeAway() {
  const Ref<UILoadingLayer> screen = *present;
  if (!screen) co_return;
  if (screen->curtain) screen->curtain->SetActive(false);
  // The world's first picture takes long: the fade would lose its beginning to it.
  co_await NextPicture();
  co_await NextPicture();
  SetSeen(false);
  // Asked again, for the layer may have gone during the two pictures.
  if (screen) co_await screen->fade_.Ended();
}

// ---- the bar ----

void UILoadingLayer::SetProgressValue(float value) {
  if (!progressSlider) return;
  targetProgress_ = std::clamp(value, 0.0f, 1.0f);
  if (!std::exchange(hasProgress_, true)) return progressSlider->SetValue(targetProgress_);
  animationStartValue_ = progressSlider->Value();
  animationElapsed_ = 0;
}

void UILoadingLayer::OnUpdate() {
  // hasProgress_ becomes true only after progressSlider was found to be set, hence no check for it
  // here.
  if (!hasProgress_ || ApproximatelyEqual(progressSlider->Value(), targetProgress_)) return;
  animationElapsed_ += Time::UnscaledDelta();
  const float part = progressAnimationDuration > 0 ? animationElapsed_ / progressAnimationDuration : 1;
  progressSlider->SetValue(Lerp(animationStartValue_, targetProgress_, part));
}

// ---- what went wrong ----

void UILoadingLayer::ShowError(const std::string& text, std::function<void()> retry) {
  if (!*present) return;
  UILoadingLayer& screen = **present;
  screen.retry_ = std::move(retry);
  if (screen.errorText) screen.errorText->SetText(TextUtility::GetI2(text));
  screen.ShowErrorPanel(true);
}

void UILoadingLayer::OnRetryClicked() {
  ShowErrorPanel(false);
  // Emptied before the call, so that a retry which fails at once can store a new one through
  // ShowError.
  if (const auto retry = std::exchange(retry_, {})) retry();
}

void UILoadingLayer::ShowErrorPanel(bool isShown) const {
  if (errorPanel) errorPanel->SetActive(isShown);
  if (progressPanel) progressPanel->SetActive(!isShown);
}

}  // namespace game
