// The stick itself: its base jumps to where the finger comes down, and its knob follows the finger. What a direction
// does is up to those who build on it.
#pragma once
#include <optional>

#include "core/prelude.h"
#include "engine/screen/rect_transform.h"
#include "engine/screen/touch.h"

namespace game {

class FloatingJoystick : public Component, public PressHandler, public ReleaseHandler, public DragHandler {
 public:
  void InterruptInput() { LetGo(); }  // until a new touch begins

  void OnPointerDown(Touch& touch) override;
  void OnPointerUp(Touch& touch) override;
  void OnInitializePotentialDrag(Touch& touch) override { touch.useDragThreshold = false; }
  void OnBeginDrag(Touch& touch) override;
  void OnDrag(Touch& touch) override;
  void OnEndDrag(Touch& touch) override { OnPointerUp(touch); }

  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  virtual bool CanSteer() const { return true; }
  virtual void OnTouchedChanged(bool isTouched) = 0;
  virtual void Steer(Vector2 stick) = 0;  // 0 to 1 long
  virtual void Stop() = 0;

  Ref<RectTransform> background;
  Ref<RectTransform> pointer;  // the knob, a child of the base
  float deadZone = 10;         // in units of the base
  bool resetToDefaultPositionOnRelease = true;

 private:
  void OnWorldSeen(bool isSeen);
  bool MayBegin() const { return isInitialized_ && isWorldSeen_ && CanSteer(); }
  void Follow(const Touch& touch);
  void LetGo();

  bool isInitialized_ = false, isWorldSeen_ = true;
  std::optional<int64_t> finger_;  // the first one that came; others wait
  Vector2 defaultBackgroundPosition_;
};

}  // namespace game
