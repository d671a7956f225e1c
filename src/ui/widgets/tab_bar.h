// A row of tabs, and the page that each of them opens. In a template from "screens/base/tabbed_page":
//
//   {"name": "Panel/Tabs", "components": {"TabBar": {"pages": ["#Panel/Page/Daily", "#Panel/Page/Weekly"]}},
//    "children": [{"name": "First", "from": "screens/base/tab"}, {"name": "Second", "from": "screens/base/tab"}]},
//   {"name": "Panel/Page", "children": [{"name": "Daily", ...}, {"name": "Weekly", ...}]}
//
// Screens that do more than show a page listen to it, and choose the first one in InitLayer:
//
//   tabs->OnChosen.Add(this, &QuestLayer::OnTabChosen);
//   tabs->Show(0);
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/event.h"
#include "engine/base/tween.h"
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
  Ref<RectTransform> PageAt(int tab) const;
  bool SlideTo(int tab);                // one page leaves to its side as the other comes in; false when it lacks one
  std::vector<Ref<SceneObject>> pages;  // in the order of the tabs
  float slideSeconds = 0.25f;
  DESCRIBE(TabBar, pages, slideSeconds)
  std::vector<Ref<Toggle>> tabs_;
  int shown_ = 0;
  TweenHandle slide_;
};

}  // namespace game
