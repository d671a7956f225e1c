// The first thing a player sees: the game's name over a calm picture, and how far the start has come.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/screen/button.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/widgets/progress_bars.h"

namespace game {

class UILoadingLayer : public Component {
 public:
  // Each reaches the screen that is there now. Without one nothing happens.
  static void SetProgress(float value);  // 0 to 1
  static void RefreshLoadingImage();     // another character is played
  // Says what went wrong (a term or a text) in place of the progress. "Try again" takes it away and calls `retry`.
  static void ShowError(const std::string& text, std::function<void()> retry);

  // It fades when another screen takes its place, and is back at once.
  static void SetSeen(bool isSeen);
  // Uncovers the world that has come up behind it; ends when nothing of the screen is seen any more.
  static Task<> FadeAway();

  void SetProgressValue(float value);
  void UpdateLoadingImage();

  void OnCreated() override;
  void OnUpdate() override;

 private:
  void MoveTo(float value);
  void ShowErrorPanel(bool isShown) const;
  void OnRetryClicked();

  Ref<SliderValidator> progressSlider;
  float progressAnimationDuration = 0.2f;  // seconds to a new value
  Ref<Image> loadingBgImage;
  Ref<Sprite> defaultLoadingSprite;
  Ref<CanvasGroup> canvasGroup;
  Ref<SceneObject> curtain;                    // keeps the world behind from being drawn
  Ref<SceneObject> progressPanel, errorPanel;  // one of the two is seen
  Ref<Text> errorText;
  Ref<Button> retryButton;
  DESCRIBE(UILoadingLayer, progressSlider, progressAnimationDuration, loadingBgImage, defaultLoadingSprite, canvasGroup,
           curtain, progressPanel, errorPanel, errorText, retryButton)

  float targetProgress_ = 0, animationStartValue_ = 0, animationElapsed_ = 0;
  bool hasProgress_ = false;
  std::function<void()> retry_;
  TweenHandle fade_;
};

}  // namespace game
