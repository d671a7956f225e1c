// A row of tabs, and the page that each of them opens:
//
//   {"name": "Tabs", "from": "screens/base/tabs", "components": {"TabBar": {"pages": ["#Quests", "#Rewards"]}},
//   "children": [
//     {"name": "First", "from": "screens/base/tab"}, {"name": "Second", "from": "screens/base/tab"}]}
//
// Screens that do more than show a page listen to it, and choose the first one in InitLayer:
//
//   tabs->OnChosen.Add(this, &QuestLayer::OnTabChosen);
//   tabs->Show(0);
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/event.h"
#include "engine/screen/toggle.h"

namespace game {

class TabBar : public Component {
 public:
  void Show(int tab);  // tells nobody
  int Shown() const { return shown_; }
  Event<int> OnChosen;  // the player opened another one

  void OnCreated() override;

 private:
  void OnToggled(bool isOn);
  void ShowPage(int tab);
  std::vector<Ref<SceneObject>> pages;  // in the order of the tabs
  DESCRIBE(TabBar, pages)
  std::vector<Ref<Toggle>> tabs_;
  int shown_ = 0;
};

}  // namespace game
