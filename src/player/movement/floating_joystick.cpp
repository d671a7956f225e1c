/*
 * Turns the touch of one finger into a stick direction. OnPointerDown or OnBeginDrag claims the
 * finger, Follow moves the knob and calls Steer or Stop, and release, interruption, disabling and
 * a covered world all end in LetGo. Nothing can begin before OnStarted has found both parts.
 */
#include "player/movement/floating_joystick.h"

#include "core/game_events.h"

namespace game {

void FloatingJoystick::OnStarted() {
  if (!background || !pointer) return;
  // Position and flag come before LetGo, which returns early without the flag and may move the
  // base to that position.
  defaultBackgroundPosition_ = background->AnchoredPosition();
  isInitialized_ = true;
  LetGo();
}

void FloatingJoystick::OnEnabled() {
  isWorldSeen_ = true;
  GameEvents::OnInterruptJoystickInput.Add(this, &FloatingJoystick::InterruptInput);
  GameEvents::ActiveGameplayCamera.Add(this, &FloatingJoystick::OnWorldSeen);
}
void FloatingJoystick::OnDisabled() {
  GameEvents::OnInterruptJoystickInput.Remove(this, &FloatingJoystick::InterruptInput);
  GameEvents::ActiveGameplayCamera.Remove(this, &FloatingJoystick::OnWorldSeen);
  LetGo();
}

// Nobody steers what a page covers, nor begins to with a thumb that rested there before.
void FloatingJoystick::OnWorldSeen(bool isSeen) {
  isWorldSeen_ = isSeen;
  if (!isSeen) LetGo();
}

void FloatingJoystick::OnPointerDown(Touch& touch) {
  if (finger_ || !MayBegin()) return;
  finger_ = touch.finger;
  OnTouchedChanged(true);
  const RectTransform* const ground = background->ParentRect();
  // Without a parent rectangle, or a point on it, the raw touch position serves.
  const auto place = ground ? ground->ScreenToWorld(touch.position, touch.camera) : std::nullopt;
  background->Owner().SetPosition(place.value_or(Vector3{touch.position.x, touch.position.y, 0}));
  Follow(touch);
}

void FloatingJoystick::OnBeginDrag(Touch& touch) {
  // With no finger held the touch is compared with itself and passes. So a finger that came down
  // while steering was barred can still claim the stick when its drag begins.
  if (finger_.value_or(touch.finger) != touch.finger || !MayBegin()) return;
  if (!finger_) OnTouchedChanged(true);
  finger_ = touch.finger;
  Follow(touch);
}

void FloatingJoystick::OnDrag(Touch& touch) {
  // After LetGo the empty finger_ equals no finger, so the rest of an interrupted drag is ignored.
  if (finger_ == touch.finger && CanSteer()) Follow(touch);
}

void FloatingJoystick::OnPointerUp(Touch& touch) {
  if (finger_ == touch.finger) LetGo();
}

void FloatingJoystick::Follow(const Touch& touch) {
  const float radius = background->Width() / 2;
  Vector2 offset = background->ScreenToLocal(touch.position, touch.camera).value_or(Vector2{});
  // With a radius of 100, an offset of (300, 0) is cut to (100, 0) and steers (1, 0); one of 5
  // lies within the default dead zone and stops.
  if (const float length = offset.Length(); length > radius && radius > 0) offset *= radius / length;
  pointer->SetAnchoredPosition(offset);
  if (offset.Length() <= deadZone)
    Stop();
  else if (radius > 0)
    Steer(offset / radius);
}

void FloatingJoystick::LetGo() {
  if (!isInitialized_) return;
  finger_.reset();
  if (resetToDefaultPositionOnRelease) background->SetAnchoredPosition(defaultBackgroundPosition_);
  pointer->SetAnchoredPosition({});
  OnTouchedChanged(false);
  Stop();
}

}  // namespace game
