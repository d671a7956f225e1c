/*
 * Moves two fills to a new share, one after the other. MoveFills notes where each stands and
 * begins its course, and StepFills carries them on, so it has to be called every frame; SetFills
 * skips the movement and ends any that is running.
 */
#include "ui/visuals/trailing_health_fill.h"

#include <algorithm>

#include "engine/base/time.h"

namespace game {

float TrailingHealthFill::ShareOf(float health, float mostHealth) {
  return mostHealth > 0 ? std::clamp(health / mostHealth, 0.0f, 1.0f) : 0;
}

void TrailingHealthFill::Show(const Ref<Image>& image, float share, Color color) {
  if (!image) return;
  image->SetFillAmount(share);
  image->SetColor(color);
}

void TrailingHealthFill::SetFills(float share) {
  StopFills();
  target_ = share;
  Show(actualFillImage, share, actualNormalColor);
  Show(previewFillImage, share, previewNormalColor);
}

void TrailingHealthFill::MoveFills(float share) {
  target_ = share;
  actualStart_ = actualFillImage ? actualFillImage->FillAmount() : share;
  previewStart_ = previewFillImage ? previewFillImage->FillAmount() : share;
  // Judged by the fill on screen, not the last target, so a change in mid-movement gets the colour
  // of the way it will really go.
  const bool isHealing = actualStart_ < share;
  Show(actualFillImage, actualStart_, isHealing ? actualNormalColor : damageActualColor);
  Show(previewFillImage, previewStart_, isHealing ? healPreviewColor : previewNormalColor);
  actualWay_.Begin(actualChangeDuration);
  // Waits for the actual fill and a little longer: with the defaults it starts at 0.2 seconds and
  // ends at 0.4.
  previewWay_.Begin(previewChangeDuration, actualChangeDuration + previewFollowDelay);
}

void TrailingHealthFill::StepFills() {
  const auto step = [this](Course& way, const Ref<Image>& image, float start, Color colorAtRest) {
    // Stepped before the image is checked, so the course runs out even without one.
    if (!way.Step(Time::Delta()) || !image) return;
    image->SetFillAmount(Lerp(start, target_, way.Part()));
    if (!way.IsRunning()) image->SetColor(colorAtRest);
  };
  step(actualWay_, actualFillImage, actualStart_, actualNormalColor);
  step(previewWay_, previewFillImage, previewStart_, previewNormalColor);
}

}  // namespace game
