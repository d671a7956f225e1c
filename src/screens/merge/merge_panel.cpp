/*
 * Fills the panel of picked items and moves it in and out of view. Each refresh of the state
 * switches on one of three state objects and hands Slide whether anything is picked. Slide acts
 * only when that answer changes, and it leaves the root at its shown place whenever a tween has
 * ended, even if the root is then switched off.
 */
#include "screens/merge/merge_panel.h"

#include "engine/base/register.h"

COMPONENT(game::MergeEquipmentDetailPanelView)

namespace game {

void MergeEquipmentDetailPanelView::OnCreated() {
  // Has to be read before anything slides, since both ends of the movement are worked out from it.
  shownPosition_ = selectionVisualRoot->AnchoredPosition();
  Clear();
}

void MergeEquipmentDetailPanelView::Clear() {
  RefreshDetailState(MergeEquipmentDetailState::EmptySelection);
  slide_.Finish();
}

Ref<RectTransform> MergeEquipmentDetailPanelView::SlotRect(int slot) const {
  if (slot < 0 || slot >= SelectedSlotCount()) return {};
  return selectedEquipmentItems[static_cast<size_t>(slot)]->Get<RectTransform>();
}

void MergeEquipmentDetailPanelView::RefreshSelectedEquipmentItems(const Slots& slots,
                                                                  const MergeEquipmentViewData& placeholder) {
  // Slots past the end of the list and slots without a value both get the placeholder, so no old
  // item stays in view.
  for (size_t i = 0; i < selectedEquipmentItems.size(); ++i)
    selectedEquipmentItems[i]->SetData(i < slots.size() && slots[i] ? *slots[i] : placeholder);
}

void MergeEquipmentDetailPanelView::RefreshDetailState(MergeEquipmentDetailState state) {
  emptySelectionStateObject->SetActive(state == MergeEquipmentDetailState::EmptySelection);
  insufficientSelectionStateObject->SetActive(state == MergeEquipmentDetailState::InsufficientSelection);
  readyToMergeStateObject->SetActive(state == MergeEquipmentDetailState::ReadyToMerge);
  Slide(state != MergeEquipmentDetailState::EmptySelection);
}

// Beyond the edge of its parent.
Vector2 MergeEquipmentDetailPanelView::HiddenPosition() const {
  const RectTransform* const parent = selectionVisualRoot->ParentRect();
  // Its own size plus the parent's is enough to clear the edge from wherever it rests. With
  // direction {0, -1}, margin 120, own height 400 and parent height 1000, it goes 1520 down and
  // not sideways.
  const Vector2 room = selectionVisualRoot->Size() + (parent ? parent->Size() : Vector2());
  return shownPosition_ +
         selectionVisualHiddenDirection * (room + Vector2{selectionVisualHiddenMargin, selectionVisualHiddenMargin});
}

void MergeEquipmentDetailPanelView::Slide(bool isShown) {
  // Stores the new wish and compares the old one, so a second pick does not restart a slide that
  // is already running.
  if (std::exchange(isShown_, isShown) == isShown) return;
  SceneObject& root = selectionVisualRoot->Owner();
  slide_.Cancel();
  // A root that is switched off rests at its shown place, so it must be moved out before it comes
  // in. One that is still active turns round from where it is.
  if (!root.IsActive()) selectionVisualRoot->SetAnchoredPosition(HiddenPosition());
  root.SetActive(true);
  const Vector2 to = isShown ? shownPosition_ : HiddenPosition();
  slide_ = Tween(selectionVisualRoot->AnchoredPosition(), to, std::max(selectionVisualSlideDuration, 0.01f))
               .With(Ease::InOutSine)
               .Unscaled()
               .EndsWith(this)
               .OnEnd([this] {
                 selectionVisualRoot->Owner().SetActive(isShown_);
                 selectionVisualRoot->SetAnchoredPosition(shownPosition_);  // the next pick flies to where it will be
               })
               .Run([this](Vector2 place) { selectionVisualRoot->SetAnchoredPosition(place); });
}

}  // namespace game
