/*
 * Links a row of toggles to pages by their position in two lists. Show picks a tab from code and
 * switches the page at once, while OnToggled answers the player, slides the pages if it can and
 * then raises OnChosen. shown_ already names the coming page during a slide, and a slide in
 * progress is finished before another page is chosen.
 */
#include "ui/widgets/tab_bar.h"

#include "engine/base/register.h"
#include "engine/screen/rect_transform.h"

COMPONENT(game::TabBar)

namespace game {

void TabBar::OnCreated() {
  const Ref<ToggleGroup> group = Owner().GetOrAdd<ToggleGroup>();
  // Inactive tabs are counted too, so that hiding one doesn't shift the numbers that link the
  // others to their pages.
  tabs_ = Owner().GetAllInChildren<Toggle>(Search::WithInactive);
  for (const Ref<Toggle>& tab : tabs_) {
    tab->SetGroup(group);
    tab->onValueChanged.Add(this, &TabBar::OnToggled);
  }
  Show(0);
}

void TabBar::Show(int tab) {
  if (tab < 0 || tab >= static_cast<int>(tabs_.size())) return;
  if (tab == shown_ && slide_.IsActive()) return;  // it comes already
  slide_.Finish();
  // With the notification this would end up in OnToggled, which slides and raises OnChosen.
  tabs_[static_cast<size_t>(tab)]->SetIsOnWithoutNotify(true);
  ShowPage(tab);
}

// Who taps on while the pages still slide sees the next one at once.
void TabBar::OnToggled(bool isOn) {
  if (!isOn) return;  // the one before goes off
  const auto chosen = std::ranges::find_if(tabs_, [](const Ref<Toggle>& tab) { return tab->IsOn(); });
  const int tab = static_cast<int>(chosen - tabs_.begin());
  // Must be read before Finish, which ends the slide.
  const bool isSliding = slide_.IsActive();
  slide_.Finish();
  if (isSliding || !SlideTo(tab)) ShowPage(tab);
  OnChosen(tab);
}

void TabBar::ShowPage(int tab) {
  shown_ = tab;
  for (size_t i = 0; i < pages.size(); ++i)
    if (pages[i]) pages[i]->SetActive(static_cast<int>(i) == tab);
}

Ref<RectTransform> TabBar::PageAt(int tab) const {
  return tab < static_cast<int>(pages.size()) && pages[static_cast<size_t>(tab)]
             ? pages[static_cast<size_t>(tab)]->Get<RectTransform>()
             : nullptr;
}

bool TabBar::SlideTo(int tab) {
  const Ref<RectTransform> leaving = PageAt(shown_), coming = PageAt(tab);
  if (!leaving || !coming || leaving == coming) return false;
  // From tab 0 to tab 2 with a parent 600 wide, way is -600: the old page moves from its place to
  // 600 left of it, and the new one comes from 600 right of its own. Going back, the sign turns.
  const Vector2 way{(shown_ < tab ? -1.0f : 1.0f) * coming->ParentRect()->Width(), 0};
  // These are taken as the resting places, so no slide may be under way here.
  const Vector2 start = leaving->AnchoredPosition(), end = coming->AnchoredPosition();
  shown_ = tab;
  coming->Owner().SetActive(true);
  const auto move = [=](float part) {
    leaving->SetAnchoredPosition(start + way * part);
    coming->SetAnchoredPosition(end - way * (1 - part));
  };
  const auto arrive = [this, leaving, start] {
    // The old page goes back to its resting place, or it would be off to the side when opened
    // next.
    leaving->SetAnchoredPosition(start);
    ShowPage(shown_);
  };
  slide_ = Tween(0.0f, 1.0f, slideSeconds).With(Ease::OutCubic).Unscaled().EndsWith(Owner()).OnEnd(arrive).Run(move);
  return true;
}

}  // namespace game
