/*
 * Turns numbers into the filling of a bar, either as the fill amount of an image or as the
 * position of a slider within a range. Each component keeps its present value in a field and
 * redraws from it, and the smooth variants let a tween write that field step by step.
 */
#include "ui/widgets/progress_bars.h"

#include "engine/base/numbers.h"
#include "engine/base/register.h"

COMPONENT(game::ImageSlider)
COMPONENT(game::SliderValidator)

namespace game {

// ---- ImageSlider ----

void ImageSlider::OnChecked() {
  if (!filterImg) filterImg = Get<Image>();
}

void ImageSlider::UpdateProgress() {
  if (maxValue != 0) filterImg->SetFillAmount(std::clamp(currentValue / maxValue, 0.0f, 1.0f));
}

void ImageSlider::SetValue(float value, float newMaxValue) {
  currentValue = value;
  if (newMaxValue != 0) maxValue = newMaxValue;
  UpdateProgress();
}

void ImageSlider::SetValueSmooth(float value, float duration) {
  motion_.Cancel();
  motion_ = Tween(currentValue, value, duration).EndsWith(this).Run([this](float now) { SetValue(now); });
}

// With a maximum of 10, a progress of 0.37 gives 3.7, cut to 3, so the bar stands at 0.3.
void ImageSlider::SetProgress(float progress) { SetValue(std::trunc(maxValue * progress)); }

// ---- SliderValidator ----

void SliderValidator::OnChecked() {
  if (!slider) slider = Get<Slider>();
  UpdateProgress();
}

// A range of 10 to 20 and a fraction of 0.25 give 12.5. The range may also run backwards: 20 to 10
// gives 17.5. The bounds are sorted because std::clamp needs the lower one first.
float SliderValidator::Target(float fraction) const {
  return std::clamp(Range.x + (Range.y - Range.x) * fraction, std::min(Range.x, Range.y), std::max(Range.x, Range.y));
}
float SliderValidator::Value() const { return DivideOrZero(Progress - Range.x, Range.y - Range.x); }

void SliderValidator::UpdateProgress() {
  if (slider) slider->SetValue(std::clamp(Progress, std::min(Range.x, Range.y), std::max(Range.x, Range.y)));
}

void SliderValidator::SetValue(float fraction) {
  motion_.Cancel();
  Progress = Target(fraction);
  UpdateProgress();
}

void SliderValidator::SetValueSmooth(float fraction, float duration) {
  motion_.Cancel();
  motion_ = Tween(Progress, Target(fraction), duration).With(Ease::OutQuad).EndsWith(this).Run([this](float now) {
    Progress = now;
    UpdateProgress();
  });
}

}  // namespace game
