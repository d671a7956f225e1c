// The list of game modes.
#pragma once
#include <vector>

#include "ui/layer_base.h"

namespace game {

class ModeUI;

class GameModeLayer : public LayerBase {
 public:
  void InitLayer();
  void RegisterEvents() override;

 private:
  std::vector<Ref<ModeUI>> _modeUIs;
  DESCRIBE_MORE(GameModeLayer, LayerBase, _modeUIs)
};

}  // namespace game
