// Screens that so far have only their frame: a title and a way to close them. Who builds one gives it files of its own.
#pragma once
#include "progression/records/quest_tab_type.h"
#include "ui/layer_base.h"

namespace game {

class MainQuestLayer : public LayerBase {
 public:
  void InitLayer() {}
};

class QuestLayer : public LayerBase {
 public:
  void SwitchTab(QuestTabType) {}
};

class BattlePassLayer : public LayerBase {
 public:
  void InitLayer() {}
};

}  // namespace game
