// Bars that fill.
#pragma once
#include "core/prelude.h"
#include "engine/base/tween.h"
#include "engine/screen/image.h"
#include "engine/screen/slider.h"

namespace game {

// A filled picture that shows a value out of a maximum. Without a maximum it stays as it is. Nothing in the game uses
// it yet.
class ImageSlider : public Component {
 public:
  void SetMaxValue(float value) { maxValue = value; }
  void SetValue(float value, float newMaxValue = 0);  // 0: the maximum stays
  void SetValueSmooth(float value, float duration);
  void SetProgress(float progress);  // 0 to 1, in whole steps of the value
  void UpdateProgress();
  void OnChecked() override;
  void OnDestroyed() override { motion_.Cancel(); }

 private:
  Ref<Image> filterImg;
  float currentValue = 0, maxValue = 0;
  DESCRIBE(ImageSlider, filterImg, currentValue, maxValue)
  TweenHandle motion_;
};

// Drives a slider by fractions of a range.
class SliderValidator : public Component {
 public:
  float Value() const;  // 0 to 1
  void SetValue(float fraction);
  void SetValueSmooth(float fraction, float duration);
  void UpdateProgress();
  void OnChecked() override;
  void OnDestroyed() override { motion_.Cancel(); }

 private:
  float Target(float fraction) const;
  Ref<Slider> slider;
  Vector2 Range{0, 1};
  float Progress = 0;
  DESCRIBE(SliderValidator, slider, Range, Progress)
  TweenHandle motion_;
};

}  // namespace game
