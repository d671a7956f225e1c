// Covers the screen for a moment, while something behind it gets ready.
#pragma once
#include "ui/layer_base.h"

namespace game {

class LoadingLayer : public LayerBase {
 public:
  void InitLayer(float minDisplayTime);  // seconds of game time

 private:
  Task<> CloseAfter(float seconds);
  DESCRIBE_MORE(LoadingLayer, LayerBase)
};

}  // namespace game
