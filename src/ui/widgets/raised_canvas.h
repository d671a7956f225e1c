// Lifts a canvas above the screens for as long as one of these lives, and shows its group, when it is named. Several may
// lift it at once.
#pragma once
#include "core/prelude.h"
#include "engine/screen/canvas.h"

namespace game {

class RaisedCanvas {
 public:
  RaisedCanvas(Ref<Canvas> canvas, int order, Ref<CanvasGroup> group = {});  // without a canvas nothing happens
  ~RaisedCanvas();
  RaisedCanvas(const RaisedCanvas&) = delete;

 private:
  Ref<Canvas> canvas_;
  Ref<CanvasGroup> group_;
};

}  // namespace game
