// Screens that so far have only their frame: a title and a way to close them. Who builds one gives it files of its own.
#pragma once
#include "ui/layer_base.h"

namespace game {

class RelicLayer : public LayerBase {
 public:
  void InitLayer() {}
};

class RelicInfoLayer : public LayerBase {
 public:
  void InitLayer(int /*relicId*/) {}
};

class RelicDiggingRateLayer : public LayerBase {
 public:
  void InitLayer() {}
};

}  // namespace game
