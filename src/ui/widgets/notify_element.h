// A red dot, and how it draws the eye.
#pragma once
#include "core/notify_factory.h"
#include "engine/base/tween.h"
#include "engine/base/wired_event.h"
#include "engine/screen/image.h"

namespace game {

// Grows and shrinks, and is as before when it stops.
class NotifyScaleAnim : public Component {
 public:
  void StartScaleAnim();
  void StopScaleAnim() { motion_.Cancel(); }
  void OnEnabled() override;
  void OnDisabled() override { StopScaleAnim(); }
  WiredEvent<> OnStartAnim, OnEndAnim;  // for who starts and stops it

 private:
  float scaleValue = 1.2f;
  float duration = 0.5f;  // of one leg
  int loopCount = -1;     // legs; -1: endless
  bool ActiveOnStart = false;
  DESCRIBE(NotifyScaleAnim, scaleValue, duration, loopCount, ActiveOnStart, OnStartAnim, OnEndAnim)
  CALLABLE(NotifyScaleAnim, StartScaleAnim, StopScaleAnim)
  TweenHandle motion_;
};

// Nothing in the game uses it yet.
class NotifyElement : public Component {
 public:
  virtual void OnNotify(bool isActive);
  WiredEvent<> OnNotifyStateActive, OnNotifyStateInActive;

  void OnChecked() override;
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  NotifyKeyName keyName = NotifyKeyName::None;
  Ref<Image> notifyImge;  // the dot
  Ref<NotifyScaleAnim> scaleAnim;
  DESCRIBE(NotifyElement, keyName, notifyImge, scaleAnim, OnNotifyStateActive, OnNotifyStateInActive)
};

}  // namespace game
