#include "ui/widgets/tab_bar.h"

#include "engine/base/register.h"

COMPONENT(game::TabBar)

namespace game {

void TabBar::OnCreated() {
  const Ref<ToggleGroup> group = Owner().GetOrAdd<ToggleGroup>();
  tabs_ = Owner().GetAllInChildren<Toggle>(Search::WithInactive);
  for (const Ref<Toggle>& tab : tabs_) {
    tab->SetGroup(group);
    tab->onValueChanged.Add(this, &TabBar::OnToggled);
  }
  Show(0);
}

void TabBar::Show(int tab) {
  if (tab < 0 || tab >= static_cast<int>(tabs_.size())) return;
  tabs_[static_cast<size_t>(tab)]->SetIsOnWithoutNotify(true);
  ShowPage(tab);
}

void TabBar::OnToggled(bool isOn) {
  if (!isOn) return;  // the one before goes off
  const auto chosen = std::ranges::find_if(tabs_, [](const Ref<Toggle>& tab) { return tab->IsOn(); });
  ShowPage(static_cast<int>(chosen - tabs_.begin()));
  OnChosen(shown_);
}

void TabBar::ShowPage(int tab) {
  shown_ = tab;
  for (size_t i = 0; i < pages.size(); ++i)
    if (pages[i]) pages[i]->SetActive(static_cast<int>(i) == tab);
}

}  // namespace game
