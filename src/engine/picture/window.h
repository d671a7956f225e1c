// The one window: how large it is, what touches it, and what it shows.
//
//   Window::Open({.title = "Lumenfell", .width = 540, .height = 1200});
//   Window::Touched().Add(this, &Pointer::OnTouch);
//
// It draws at the stage Draw, in the order of DrawOrder; a part of the picture joins with
//   const Loop::Joined joined(Stage::Draw, DrawOrder::Screens, &DrawScreens);
// Without a window sizes and events work as well: tests set the one and raise the others.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/base/loop.h"
#include "engine/base/math.h"

namespace engine {

struct DrawOrder {
  enum : int { Begin = -1000, Previews = 0, MainCamera = 100, Screens = 200, Present = 1000 };
};

// A finger, or the mouse while its button is down. Places in pixels from the lower left corner.
struct TouchEvent {
  enum class Phase : uint8_t { Pressed, Moved, Released, Cancelled };
  Phase phase = Phase::Pressed;
  int64_t finger = 0;  // the mouse is 0
  Vector2 position;
};
struct WheelEvent {  // and two fingers on a touch pad
  Vector2 position, steps;
};
// Named by what is printed on them: "A", "1", "Space", "Return", "Escape", "Left", "Backspace". The phone's back key is
// "Escape", and does nothing by itself: Device::LeaveApp is what it usually does.
struct KeyEvent {
  std::string key;
  bool pressed = false, repeated = false;
  bool control = false, shift = false;
  bool onScreen = false;  // of a phone's own keyboard, which takes text back by single code points
};
struct TextEvent {  // what was typed; `unfinished` text is replaced by the next event
  std::string text;
  bool unfinished = false;
};

struct WindowOptions {
  std::string title = "Lumenfell";
  int width = 540, height = 1200;
  bool shown = true;  // else it draws without any display, for tests and for pictures
  int samples = 4;    // smooths edges
  // Left, top, right, bottom: what a camera, round corners or system bars cover, in pixels. The system's windows don't
  // say; whoever starts the game on a phone knows.
  Vector4 insets;
};

struct WindowShape {
  Vector2Int size{1080, 2400};
  Rect safeArea{};  // in pixels from the lower left corner; free of rounded corners, cut-outs and system bars
  std::vector<Rect> cutouts = {};
  float dotsPerInch = 400;
};

class Window {
 public:
  // Throws with the system's words when there can be none.
  static void Open(const WindowOptions& options);
  static void Close();
  static bool IsOpen();

  static const WindowShape& Shape();
  static Vector2Int Size() { return Shape().size; }
  // Gives a hidden window, or none, the shape of some phone. Without a safe area all of it is.
  static void SetShape(WindowShape shape);
  // As in the options it was opened with: a phone that unfolds has others. Main thread only, as all of this.
  static void SetInsets(Vector4 insets);
  static Event<>& ShapeChanged();

  static Event<const TouchEvent&>& Touched();
  static Event<const WheelEvent&>& Wheeled();
  static Event<const KeyEvent&>& KeyChanged();
  static Event<const TextEvent&>& Typed();
  // Shows the phone's keyboard and lets text come in. The field stays in view.
  static void BeginTyping(Rect field);
  static void EndTyping();
  static bool IsTyping();

  // What was last drawn: rows from the top, four bytes a pixel.
  struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> bytes;
    Color At(int x, int y) const;  // from the upper left corner
  };
  static Pixels TakePicture();
  static void SavePicture(const std::string& file);  // as PNG

 private:
  static void ReadEvents();
  static void BeginDrawing();
  static void BeginFrame();
  static void Present();
  static const Loop::Joined input_, begin_, present_;
};

}  // namespace engine
