// Panels with a turning sign, over everything else while the game waits.
#pragma once
#include "core/prelude.h"
#include "engine/base/tween.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"

namespace game {

class SpinnerPanel : public Component {
 public:
  bool IsActive = false;
  virtual void SetActive(bool isActive);  // seen and in the way of touches, or neither
  void OnUpdate() override;               // turns the sign, or stops it
  void OnDestroyed() override { spinMotion_.Cancel(); }

 protected:
  Ref<RectTransform> loadingSign;
  Ref<CanvasGroup> canvasGroup;
  float rotateSpeed = 1;  // degrees a second
  DESCRIBE(SpinnerPanel, loadingSign, canvasGroup, rotateSpeed)

 private:
  TweenHandle spinMotion_;
};

// While an advertisement is made ready.
class LoadingAdsPanel : public SpinnerPanel {};

// While a server is asked. It gives up by itself.
class LoadingUIPanel : public SpinnerPanel {
 public:
  void SetActive(bool isActive) override;
  void OnUpdate() override;
  Event<> OnTimedOut;

 private:
  Task<> ShowDots();
  void TimeOut();
  Ref<Text> loadingText;
  float loadingTxtSpeed = 1;  // seconds each number of dots is seen
  float timeoutSeconds = 30;  // 0 or less: never
  DESCRIBE_MORE(LoadingUIPanel, SpinnerPanel, loadingText, loadingTxtSpeed, timeoutSeconds)
  Routine textRoutine_, timeoutRoutine_;
};

// Dots that come and go behind the word "Loading".
class DotUpdate : public Component {
 public:
  void OnUpdate() override;

 private:
  Ref<CanvasGroup> canvasGroup;  // clear: the dots rest
  Ref<Text> loadingDot;
  float duration = 1;  // seconds a step
  DESCRIBE(DotUpdate, canvasGroup, loadingDot, duration)
  size_t dotCount_ = 0;  // shown next
  float dotElapsed_ = 0;
};

}  // namespace game
