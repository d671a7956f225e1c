// The quest window: the main quests, those of the day, and those of the week. It opens on the tab that it had last.
#pragma once
#include <vector>

#include "progression/quests/screens/quest_tab.h"
#include "progression/records/quest_tab_type.h"
#include "ui/layer_base.h"
#include "ui/widgets/tab_bar.h"

namespace game {

class QuestLayer : public LayerBase {
 public:
  void SwitchTab(QuestTabType tabType);

  void ShowLayer() override;
  void RegisterEvents() override;
  void UnRegisterEvents() override;
  void OnCreated() override;

 private:
  void OnTabChosen(int tab) { SwitchTab(static_cast<QuestTabType>(tab)); }
  void RefreshNotifications();
  void ShowTimeLeft();

  Ref<TabBar> tabs;
  std::vector<Ref<QuestTab>> pages;      // by QuestTabType
  std::vector<Ref<SceneObject>> badges;  // the same; the main quests have none
  DESCRIBE_MORE(QuestLayer, LayerBase, tabs, pages, badges)
};

// The main quests alone.
class MainQuestLayer : public LayerBase {
 public:
  void InitLayer() { quests->InitTab(); }
  void UnRegisterEvents() override { quests->HideTab(); }

 private:
  Ref<QuestTab> quests;
  DESCRIBE_MORE(MainQuestLayer, LayerBase, quests)
};

}  // namespace game
