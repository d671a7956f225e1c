// The tower's card in the list of game modes: it also tells the floor that comes next.
#pragma once
#include "modes/mode_ui.h"

namespace game {

class TowerModeUI : public ModeUI {
 public:
  void SetupData(std::function<void()> onEnterMode = {}) override;

 private:
  Ref<Text> _towerPoint;
  DESCRIBE_MORE(TowerModeUI, ModeUI, _towerPoint)
};

}  // namespace game
