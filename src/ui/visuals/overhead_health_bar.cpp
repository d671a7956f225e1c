/*
 * Shows health as the width of a main bar and lets a second bar shrink after it when health drops.
 * ShowShare sets the main bar at once and begins up to three courses, for drain, flash and punch;
 * OnUpdate steps them and writes their state to the images. The sizes and colour to return to are
 * read in OnCreated, so that has to run before anything is shown.
 */
#include "ui/visuals/overhead_health_bar.h"

#include <utility>

#include "engine/base/ease.h"
#include "engine/base/time.h"

namespace game {

void OverheadHealthBar::OnCreated() {
  fullWidth_ = _mainHealthBar->Get<RectTransform>()->SizeDelta().x;
  barColor_ = _mainHealthBar->GetColor();
  containerScale_ = _healthBarContainer->LocalScale();
  _subHealthBar->SetEnabled(false);
}

void OverheadHealthBar::SetWidth(const Ref<Image>& bar, float share) const {
  const auto rect = bar->Get<RectTransform>();
  rect->SetSizeDelta({share * fullWidth_, rect->SizeDelta().y});
}

void OverheadHealthBar::ShowShareAtOnce(float share) {
  share_ = share;
  SetWidth(_mainHealthBar, share);
}

void OverheadHealthBar::ShowShare(float share) {
  const float before = share_;
  ShowShareAtOnce(share);
  if (share >= before) return;
  // A drain under way keeps the width it has reached, so a new hit doesn't make the bar jump. If
  // it has shrunk from 1 to 0.9 when the share falls to 0.5, it goes on from 0.9.
  if (!drain_.IsRunning()) drainedShare_ = before;
  Drain();
  if (_enableFlash) flash_.Begin(_flashDuration), _mainHealthBar->SetColor(Color());
  if (_enableScalePunch)
    punch_.Begin(_scalePunchDuration), _healthBarContainer->SetLocalScale(containerScale_ * _scalePunchAmount);
}

void OverheadHealthBar::Drain() {
  drainStart_ = drainedShare_;
  drain_.Begin(_subBarDrainDuration, _subBarDelay);
  _subHealthBar->SetEnabled(true);
  SetWidth(_subHealthBar, drainedShare_);
}

void OverheadHealthBar::OnUpdate() {
  const float delta = Time::Delta();
  if (drain_.Step(delta)) {
    // Aims at the current share_, so healing during a drain moves its goal too.
    drainedShare_ = Lerp(drainStart_, share_, Apply(Ease::OutQuad, drain_.Part()));
    SetWidth(_subHealthBar, drainedShare_);
    // The last step comes with the course already ended, which hides the bar.
    _subHealthBar->SetEnabled(drain_.IsRunning());
  }
  if (flash_.Step(delta)) _mainHealthBar->SetColor(Lerp(Color(), barColor_, Apply(Ease::InQuad, flash_.Part())));
  if (punch_.Step(delta))
    _healthBarContainer->SetLocalScale(
        Lerp(containerScale_ * _scalePunchAmount, containerScale_, Apply(Ease::OutCubic, punch_.Part())));
}

void OverheadHealthBar::EndEffects() {
  drain_.Stop(), flash_.Stop(), punch_.Stop();
  if (_subHealthBar) _subHealthBar->SetEnabled(false);
  if (_mainHealthBar) _mainHealthBar->SetColor(barColor_);
  if (_healthBarContainer) _healthBarContainer->SetLocalScale(containerScale_);
}

void OverheadHealthBar::SetBarColor(Color color) {
  // Kept as well as shown, because a running flash fades towards barColor_ and would otherwise
  // bring the old colour back.
  barColor_ = color;
  _mainHealthBar->SetColor(color);
}

// The text is made anew only when its digits change.
void OverheadHealthBar::ShowNumber(int64_t health) {
  if (!_healthText) return;
  // The step below which a change doesn't count: 1234 and 1238 both become 1230 and leave the text
  // alone, while 1240 writes it again.
  const int64_t unseen = health < 1000 ? 1 : health < 1'000'000 ? 10 : health < 1'000'000'000 ? 10'000 : 10'000'000;
  const int64_t seen = health - health % unseen;
  if (std::exchange(lastSeenNumber_, seen) != seen) _healthText->SetText(WriteNumber(health));
}

}  // namespace game
