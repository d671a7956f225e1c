// A canvas on a window of 1000 x 2000 pixels, one pixel a unit, and a finger.
#pragma once
#include <gtest/gtest.h>

#include <string>

#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"
#include "engine/screen/touch.h"
#include "tests/support/stepped_engine.h"

namespace engine {

// Base of the screen tests. Most of its helpers act at once, and a test runs frames itself where
// it needs them.
class ScreenTest : public testing::Test {
 protected:
  ScreenTest() {
    // Window and reference resolution are equal, so the canvas has a scale of 1 until a test
    // changes the window.
    Window::SetShape({.size = {1000, 2000}, .dotsPerInch = 200});
    canvas = SceneObject::Make("Canvas");
    canvas->Add<CanvasScaler>()->referenceResolution = {1000, 2000};
    canvas->Add<Canvas>();
  }

  // With its centre there, seen from the centre of its parent.
  Ref<RectTransform> Add(const char* name, Vector2 at, Vector2 size, Ref<SceneObject> parent = {}) {
    const auto rect = SceneObject::Make(name, parent ? parent : canvas)->Add<RectTransform>();
    rect->SetSize(size);
    rect->SetAnchoredPosition(at);
    return rect;
  }
  // Adds an image first, to give the element something a finger can hit. GetOrAdd then returns
  // that same image when T is Image, rather than a second one.
  template <class T>
  Ref<T> Add(const char* name, Vector2 at, Vector2 size, Ref<SceneObject> parent = {}) {
    const auto rect = Add(name, at, size, parent);
    rect->Owner().Add<Image>();
    return rect->Owner().GetOrAdd<T>();
  }

  using Phase = TouchEvent::Phase;
  void Send(Phase phase, Vector2 at) { Window::Touched()({phase, 0, at}); }
  void Press(Vector2 at) { Send(Phase::Pressed, at); }
  void Move(Vector2 at) { Send(Phase::Moved, at); }
  void Release(Vector2 at) { Send(Phase::Released, at); }
  // Both halves come without a frame between, so no time passes while the finger is down.
  void Tap(Vector2 at) { Press(at), Release(at); }
  void Tap(const RectTransform& rect) { Tap(RectTransform::WorldToScreen(rect.WorldCenter())); }
  // Gives an empty string where nothing catches the touch, so tests can compare names alone.
  std::string Under(Vector2 at) {
    const Ref<SceneObject> found = Touches::ElementAt(at);
    return found ? found->Name() : "";
  }

  // Declared before the canvas, so it exists when the constructor makes objects and outlives the
  // reference to them.
  SteppedEngine engine;
  Ref<SceneObject> canvas;
};

}  // namespace engine
