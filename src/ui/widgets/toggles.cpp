/*
 * Three components listen to a toggle's onValueChanged and turn its state into something to see:
 * looks of other elements, a sliding knob over a coloured track, or another picture that grows. A
 * change the toggle reports arrives through the listener, while a silent one sets the toggle
 * without notice and applies the look directly. The knob and the picture keep the handle of their
 * running tween and cancel it before a new motion, so that two motions never pull at one element.
 */
#include "ui/widgets/toggles.h"

#include "engine/base/register.h"

COMPONENT(game::ToggleEffector)
COMPONENT(game::SwitchToggleAnimator)
COMPONENT(game::ToggleSpriteSwapper)

namespace game {

// ---- ToggleEffector ----

void ToggleEffector::OnChecked() {
  if (!Toggle) Toggle = Get<engine::Toggle>();
  if (AnimationStates.empty()) AnimationStates = Owner().GetAllInChildren<AnimationStateBase>();
}
void ToggleEffector::OnCreated() { Toggle->onValueChanged.Add(this, &ToggleEffector::OnToggleValueChanged); }

void ToggleEffector::OnToggleValueChanged(bool isOn) {
  SetStateSmooth(isOn);
  OnValueChanged(isOn);
}

void ToggleEffector::Apply(bool isOn, bool smooth) {
  Toggle->SetInteractable(!isOn);
  for (const Ref<AnimationStateBase>& state : AnimationStates) {
    if (smooth)
      state->SetupStateSmooth(isOn);
    else
      state->SetupState(isOn);
  }
  (isOn ? OnToggleOn : OnToggleOff)();
}

// The toggle is set without notice, so its listener does not run and the look is applied once.
// OnToggleOn or OnToggleOff fires from Apply in any case; `activeEvent` decides only about
// OnValueChanged.
void ToggleEffector::SetValue(bool isOn, bool includeAnim, bool activeEvent) {
  Apply(isOn, includeAnim);
  Toggle->SetIsOnWithoutNotify(isOn);
  if (activeEvent) OnValueChanged(isOn);
}

// ---- SwitchToggleAnimator ----

void SwitchToggleAnimator::OnChecked() {
  if (!toggle) toggle = Get<Toggle>();
  // The names only fill in what was not assigned.
  const Ref<SceneObject> knob = Owner().FindChild("Handle"), track = Owner().FindChild("Fill");
  if (!handle && knob) handle = knob->Get<RectTransform>();
  if (!fill && track) fill = track->Get<Graphic>();
}

void SwitchToggleAnimator::OnCreated() {
  OnChecked();
  // isCaptured_ stays false here, so enabling it again later shows nothing.
  if (!toggle || !handle || !fill) return SetEnabled(false);
  toggle->SetLook(StateLook::None);
  // The capture comes before Apply, which moves the knob: the other way round it would learn a
  // place that Apply had just set.
  CaptureCurrentState();
  Apply(toggle->IsOn(), true);
  toggle->onValueChanged.Add(this, &SwitchToggleAnimator::OnToggleValueChanged);
}
void SwitchToggleAnimator::OnEnabled() {
  // Disabling may have stopped the knob halfway, so it jumps to its end here. Before the capture
  // the two places are not known yet.
  if (isCaptured_) Apply(toggle->IsOn(), true);
}
void SwitchToggleAnimator::OnDestroyed() {
  if (toggle) toggle->onValueChanged.Remove(this, &SwitchToggleAnimator::OnToggleValueChanged);
  motion_.Cancel();
}

// Only the present state can be read off. A toggle that is on with its knob at x = 30 gives 30 for
// on and, mirrored, -30 for off. The colour of the other state keeps its set value, and so does
// its place without mirroring. The knob should be at rest, since its place is taken as it is.
void SwitchToggleAnimator::CaptureCurrentState() {
  if (!toggle || !handle || !fill) return;
  isCaptured_ = true;
  const bool isOn = toggle->IsOn();
  const Vector2 position = handle->AnchoredPosition();
  (isOn ? onHandlePosition : offHandlePosition) = position;
  (isOn ? onFillColor : offFillColor) = fill->GetColor();
  if (autoMirrorHandlePosition) (isOn ? offHandlePosition : onHandlePosition) = MirrorPosition(position);
}

void SwitchToggleAnimator::RefreshVisual(bool instant) {
  CaptureCurrentState();
  if (toggle) Apply(toggle->IsOn(), instant);
}

void SwitchToggleAnimator::Apply(bool isOn, bool instant) {
  if (!handle || !fill) return;
  motion_.Cancel();
  // The motion starts from what is visible now, so a press in the middle of a slide turns the knob
  // round without a jump. The start and the goal are copied, and a later capture does not bend a
  // slide under way.
  const auto show = [this, fromPosition = handle->AnchoredPosition(), fromColor = fill->GetColor(),
                     toPosition = isOn ? onHandlePosition : offHandlePosition,
                     toColor = isOn ? onFillColor : offFillColor](float part) {
    handle->SetAnchoredPosition(LerpUnclamped(fromPosition, toPosition, part));
    fill->SetColor(LerpUnclamped(fromColor, toColor, part));
  };
  if (instant)
    show(1);
  else
    motion_ = Tween(0.0f, 1.0f, duration).With(ease).EndsWith(this).Run(show);
}

void SwitchToggleAnimator::SetValue(bool isOn, bool instant, bool notify) {
  if (!toggle) OnChecked();
  if (!toggle) return;
  // The look follows through OnToggleValueChanged, which slides, so `instant` has no effect on
  // this way.
  if (notify) return toggle->SetIsOn(isOn);
  toggle->SetIsOnWithoutNotify(isOn);
  Apply(isOn, instant);
}

// ---- ToggleSpriteSwapper ----

Ref<Toggle> ToggleSpriteSwapper::Toggle() {
  // Searched for until found, then kept.
  if (!toggle_) toggle_ = GetInParents<engine::Toggle>();
  return toggle_;
}

void ToggleSpriteSwapper::OnCreated() {
  ownRect_ = Get<RectTransform>();
  if (!targetImage) targetImage = Get<Image>();
  // Calling Toggle() in the condition has filled toggle_, which is why it can be used directly.
  if (!targetImage && Toggle()) targetImage = toggle_->TargetGraphic().As<Image>();
  if (!Toggle() || !targetImage) return;
  toggle_->SetLook(StateLook::None);
  toggle_->onValueChanged.Add(this, &ToggleSpriteSwapper::OnToggleValueChanged);
}
void ToggleSpriteSwapper::OnStarted() {
  // This size is the measure for both states, so it has to be read before SetSize first changes
  // it.
  if (ownRect_) baseSize_ = ownRect_->Size();
  if (!toggle_) return;
  ShowSprite(toggle_->IsOn());
  SetSize(toggle_->IsOn(), true);
}
void ToggleSpriteSwapper::OnDestroyed() {
  if (toggle_) toggle_->onValueChanged.Remove(this, &ToggleSpriteSwapper::OnToggleValueChanged);
  motion_.Cancel();
}

void ToggleSpriteSwapper::ShowSprite(bool isOn) const {
  const Ref<Sprite>& sprite = isOn ? activeSprite : inactiveSprite;
  // A state without a sprite leaves the picture as it is.
  if (sprite && targetImage) targetImage->SetSprite(sprite);
}

void ToggleSpriteSwapper::SetSize(bool isOn, bool instant) {
  if (!enableSizeEffect || !ownRect_ || baseSize_ == Vector2()) return;  // not started: it has no size to return to
  motion_.Cancel();
  // Reckoned from the base and not from the present size, so repeated switching does not add up:
  // 100 by 40 becomes 120 by 48 at 1.2, and then 100 by 40 again.
  const Vector2 size = baseSize_ * (isOn ? activeSizeMultiplier : 1);
  if (instant) return ownRect_->SetSize(size);
  motion_ = Tween(ownRect_->Size(), size, animationDuration).With(easeType).EndsWith(this).Run([this](Vector2 value) {
    ownRect_->SetSize(value);
  });
}

void ToggleSpriteSwapper::OnToggleValueChanged(bool isOn) {
  ShowSprite(isOn);
  SetSize(isOn, false);
}

void ToggleSpriteSwapper::SetIsOn(bool isOn, bool notify) {
  if (!Toggle()) return;
  if (notify) return toggle_->SetIsOn(isOn);
  toggle_->SetIsOnWithoutNotify(isOn);
  // The listener was not told, so it is called by hand and the change looks the same either way.
  OnToggleValueChanged(isOn);
}

}  // namespace game
