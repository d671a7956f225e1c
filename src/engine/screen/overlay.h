// Boxes, texts and buttons for developers' tools. They need no template: each is told anew in every frame, and is gone
// when it is not.
//
//   Overlay::Box({20, 20, 400, 40}, Format("FPS: {0:F1}", framesPerSecond));
//   if (Overlay::Button({20, 70, 400, 40}, "Load", {.color = {0, 1, 0, 1}})) Load();   // true once for each click
//
// Places are in pixels from the upper left corner of the window. They lie above all screens, later ones on top. To be
// called in update or late update.
#pragma once
#include <string_view>

#include "engine/base/math.h"

namespace engine {

struct OverlayStyle {
  Color color;  // of a label's letters, or of a button
  int size = 24;
  bool bold = false;
};

class Overlay {
 public:
  static void Label(Rect place, std::string_view text, const OverlayStyle& style = {});
  static void Box(Rect place, std::string_view text, const OverlayStyle& style = {});
  static bool Button(Rect place, std::string_view text, const OverlayStyle& style = {});
};

}  // namespace engine
