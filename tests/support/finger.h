// A player's finger. It only reaches what a player could touch: when another element would take the touch, or the
// element is out of the window or masked off, the test fails and says what was in the way.
//
//   Tap(screen->Owner().FindChild("Panel/Close"));
//   Drag(list, {0, 300});
//   Hold(button, [&] { game.Run(1); });
#pragma once
#include <gtest/gtest.h>

#include <source_location>
#include <string>

#include "engine/base/format.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"
#include "engine/screen/layout.h"
#include "engine/screen/touch.h"

namespace engine {

// Turns a press, moves and a release into touch events for the window, as the touch of one finger
// at one point. The constructor lays out the screen, checks that the element can be reached and
// presses; MoveBy and Lift follow, and the destructor lifts if nobody has. After a failed check
// isDown_ stays false, so the later calls send nothing. Tap, Hold and Drag are the usual sequences
// built on it.
class Finger {
 public:
  using Place = std::source_location;

  // Presses the middle of the element, as it is laid out now.
  explicit Finger(const Ref<SceneObject>& element, Place place = Place::current(), int64_t number = 0)
      : number_(number) {
    Layout::UpdateAll();
    // The failure is reported at the caller's line, which the default argument of `place` has
    // captured; the test itself goes on.
    if (const std::string trouble = WhyOutOfReach(element); !trouble.empty()) {
      ADD_FAILURE_AT(place.file_name(), static_cast<int>(place.line())) << trouble;
      return;
    }
    at_ = MiddleOf(*element);
    isDown_ = true;
    Send(TouchEvent::Phase::Pressed);
  }
  ~Finger() { Lift(); }
  Finger(const Finger&) = delete;

  void MoveBy(Vector2 pixels) {
    at_ += pixels;
    if (isDown_) Send(TouchEvent::Phase::Moved);
  }
  void Lift() {
    // The exchange sends the release once: after Tap has lifted, the destructor finds the finger
    // up.
    if (std::exchange(isDown_, false)) Send(TouchEvent::Phase::Released);
  }

  static Vector2 MiddleOf(const SceneObject& element) {
    return RectTransform::WorldToScreen(RectTransform::Of(element)->WorldCenter(), CameraOf(element));
  }
  // Empty when a touch on its middle reaches it.
  static std::string WhyOutOfReach(const Ref<SceneObject>& element) {
    // The order matters: MiddleOf needs an element with a RectTransform, so null and other objects
    // are turned away before it.
    if (!element) return "there is no such element";
    const std::string name = PathOf(*element);
    if (!element->IsActiveInScene()) return name + " is switched off";
    if (!RectTransform::Of(*element)) return name + " is no element of a screen";
    const Vector2 at = MiddleOf(*element);
    const Vector2Int window = Window::Size();
    if (!Rect{0, 0, static_cast<float>(window.x), static_cast<float>(window.y)}.Contains(at))
      return Format("{0} is out of the window, at {1:0}, {2:0}", name, at.x, at.y);
    // Starts at the parent, so a mask on the element itself isn't asked.
    for (Ref<SceneObject> above = element->Parent(); above; above = above->Parent())
      if (above->Get<Mask>() && !RectTransform::Of(*above)->ContainsScreenPoint(at, CameraOf(*element)))
        return name + " is masked off by " + PathOf(*above);
    const Ref<SceneObject> taker = Touches::ElementAt(at);
    if (!taker) return name + " takes no touches";
    // A child may take the touch if the same object listens for both, such as the label of a
    // button. A button in the middle of a panel with its own handler fails the panel. Where nobody
    // listens to either, both are empty and count as equal.
    if (!taker->IsBelow(*element) || ListenerOf(*taker) != ListenerOf(*element))
      return name + " lies under " + PathOf(*taker) + ", which takes the touch";
    return "";
  }

 private:
  static Ref<Camera> CameraOf(const SceneObject& element) {
    const Canvas* const canvas = Canvas::GroundOf(element);
    return canvas ? canvas->GetCamera() : Ref<Camera>();
  }
  // Climbs from the element itself to the nearest object with a handler for clicks, presses or
  // drags.
  static Ref<SceneObject> ListenerOf(const SceneObject& element) {
    for (Ref<SceneObject> at(const_cast<SceneObject&>(element)); at; at = at->Parent())
      if (at->Get<ClickHandler>() || at->Get<PressHandler>() || at->Get<DragHandler>()) return at;
    return {};
  }
  static std::string PathOf(const SceneObject& object) {
    const Ref<SceneObject> parent = object.Parent();
    return parent ? PathOf(*parent) + "/" + object.Name() : object.Name();
  }
  void Send(TouchEvent::Phase phase) const { Window::Touched()({phase, number_, at_}); }

  int64_t number_;
  Vector2 at_;
  bool isDown_ = false;
};

inline void Tap(const Ref<SceneObject>& element, Finger::Place place = Finger::Place::current()) {
  Finger(element, place).Lift();
}

template <class Meanwhile>
void Hold(const Ref<SceneObject>& element, Meanwhile meanwhile, Finger::Place place = Finger::Place::current()) {
  // Stays down until the scope ends, so the release is sent even if meanwhile() throws.
  const Finger finger(element, place);
  meanwhile();
}

// In ten steps, without time between them.
inline void Drag(const Ref<SceneObject>& element, Vector2 pixels, Finger::Place place = Finger::Place::current()) {
  Finger finger(element, place);
  // {0, 300} becomes ten moves of {0, 30}; the release follows at the end of the scope.
  for (int i = 0; i < 10; ++i) finger.MoveBy(pixels / 10);
}

}  // namespace engine
