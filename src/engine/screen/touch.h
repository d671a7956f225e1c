// Touches reach the topmost element under the finger that takes them, and from there the nearest object upwards whose
// component is interested. A component says so by one of the classes below:
//
//   class Joystick : public Component, public PressHandler, public DragHandler { ... };
//
// The order of one touch: press, potential drag, ..., drag begins, drags, release, click, drag ends. A finger that
// began to drag something else has let go of what it pressed, and no longer clicks. Neither does the second tap of a
// double tap whose first one closed a popup: what lies below isn't meant. Mouse and keyboard serve as fingers do.
#pragma once
#include <cstdint>

#include "engine/base/component.h"
#include "engine/base/event.h"
#include "engine/base/math.h"

namespace engine {

class Camera;

struct Touch {
  int64_t finger = 0;
  Vector2 position;  // pixels from the window's lower left corner
  Vector2 delta;     // since the last event
  Vector2 pressPosition;
  Ref<Camera> camera;        // of the canvas that was touched; none for those on the window
  Ref<SceneObject> over;     // the element under the finger now
  Ref<SceneObject> pressed;  // whose press this is
  Ref<SceneObject> dragged;
  bool useDragThreshold = true;  // switched off in OnInitializePotentialDrag: dragging starts with the first movement
  bool dragging = false;
  Vector2 wheel;  // steps, for OnWheel
};

class PressHandler {
 public:
  virtual void OnPointerDown(Touch& touch) = 0;

 protected:
  ~PressHandler() = default;
};
class ReleaseHandler {  // reaches the element that was pressed, wherever the finger is
 public:
  virtual void OnPointerUp(Touch& touch) = 0;

 protected:
  ~ReleaseHandler() = default;
};
class ClickHandler {  // pressed and released on the same element
 public:
  virtual void OnPointerClick(Touch& touch) = 0;

 protected:
  ~ClickHandler() = default;
};
class HoverHandler {  // the finger, or the mouse, came or left
 public:
  virtual void OnPointerEnter(Touch&) {}
  virtual void OnPointerExit(Touch&) {}

 protected:
  ~HoverHandler() = default;
};
class DragHandler {
 public:
  virtual void OnInitializePotentialDrag(Touch&) {}
  virtual void OnBeginDrag(Touch&) {}
  virtual void OnDrag(Touch& touch) = 0;
  virtual void OnEndDrag(Touch&) {}

 protected:
  ~DragHandler() = default;
};
class WheelHandler {
 public:
  virtual void OnWheel(Touch& touch) = 0;

 protected:
  ~WheelHandler() = default;
};
class SelectHandler {  // a press selects the nearest selectable element; the one before is deselected
 public:
  virtual void OnSelect() {}
  virtual void OnDeselect() {}

 protected:
  ~SelectHandler() = default;
};

// Beside or above an element that takes touches: may let one through at a point, to what lies below.
class TouchFilter {
 public:
  virtual bool CatchesTouch(Vector2 screenPoint, Ref<Camera> camera) = 0;

 protected:
  ~TouchFilter() = default;
};

class Touches {
 public:
  // What a touch at that point of the window would reach.
  static Ref<SceneObject> ElementAt(Vector2 screenPoint);

  static Ref<SceneObject> Selected();
  static void Select(Ref<SceneObject> object);  // none: deselects
  // Ends a finger's press and drag, as when the system takes it away.
  static void Cancel(int64_t finger = 0);

  // Since a finger last lay on the screen; of a game that nobody has touched yet, since its start.
  static double SecondsUntouched();

  // Clicks it as a finger on its middle would. False when that finger would reach something else.
  static bool Click(const Ref<SceneObject>& element);
  // Whether a click is being told: what happens now is what the player did. Anything else comes by itself.
  static bool IsClicking();
};

// Lets other components hear of touches on this object without being made for it.
class EventTrigger final : public Component,
                           public PressHandler,
                           public ReleaseHandler,
                           public ClickHandler,
                           public HoverHandler,
                           public DragHandler {
 public:
  Event<Touch&> pointerDown, pointerUp, pointerClick, pointerEnter, pointerExit, beginDrag, drag, endDrag;

  void OnPointerDown(Touch& touch) override { pointerDown(touch); }
  void OnPointerUp(Touch& touch) override { pointerUp(touch); }
  void OnPointerClick(Touch& touch) override { pointerClick(touch); }
  void OnPointerEnter(Touch& touch) override { pointerEnter(touch); }
  void OnPointerExit(Touch& touch) override { pointerExit(touch); }
  void OnBeginDrag(Touch& touch) override { beginDrag(touch); }
  void OnDrag(Touch& touch) override { drag(touch); }
  void OnEndDrag(Touch& touch) override { endDrag(touch); }
};

}  // namespace engine
