/*
 * Shows the seconds left before an advert, as a text and as a bar. Each call to Show sets a new
 * goal for the bar, and OnUpdate slides it there within one second of unscaled time. Hide stops
 * the slide and empties the bar.
 */
#include "screens/hud/interstitial_countdown_view.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "ui/text_utility.h"

COMPONENT(game::InterstitialCountdownView)

namespace game {

void InterstitialCountdownView::Show(int remainingSeconds) {
  if (!IsValid()) return;
  const int left = std::max(remainingSeconds, 0);
  if (left > 0 && !root->IsActive()) {
    // The call that opens the view fixes the total for later ones: opened with 5, a call with 4
    // drains the bar from 1 to 0.8.
    totalSeconds_ = left;
    interstitialCountdownSlider->SetRange(0, 1);
    interstitialCountdownSlider->SetValueWithoutNotify(1);
    root->SetActive(true);
    if (canvas) canvas->SetEnabled(true);
  }
  interstitialCountdownText->SetText(Format("{0} {1}", TextUtility::GetI2("ui_ad_break"), left));
  // Starts where the bar stands now, so a call that comes in the middle of a drain makes no jump.
  from_ = interstitialCountdownSlider->Value();
  to_ = totalSeconds_ < 1 ? 0 : std::min(static_cast<float>(left) / static_cast<float>(totalSeconds_), 1.0f);
  since_ = Time::UnscaledNow();
  drains_ = !ApproximatelyEqual(from_, to_);
}

void InterstitialCountdownView::OnUpdate() {
  if (!drains_ || !interstitialCountdownSlider) return;
  const float part = std::clamp(static_cast<float>(Time::UnscaledNow() - since_), 0.0f, 1.0f);
  interstitialCountdownSlider->SetValueWithoutNotify(Lerp(from_, to_, part));
  drains_ = part < 1;
}

void InterstitialCountdownView::Hide() {
  if (!IsValid()) return;
  drains_ = false;
  interstitialCountdownSlider->SetValueWithoutNotify(0);
  root->SetActive(false);
  if (canvas) canvas->SetEnabled(false);
}

}  // namespace game
