// Above the items: the ones that were picked, what they will become, and what that one does better. It slides in with
// the first pick and out with the last.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/base/tween.h"
#include "screens/merge/merge_item.h"
#include "screens/merge/merge_stat_changes.h"
#include "ui/items/rarity_stat_bonuses.h"

namespace game {

enum class MergeEquipmentDetailState { EmptySelection = 0, InsufficientSelection = 1, ReadyToMerge = 2 };

class MergeEquipmentDetailPanelView : public Component {
 public:
  using Slots = std::vector<std::optional<MergeEquipmentViewData>>;

  void Clear();  // at once
  void RefreshSelectedEquipmentItems(const Slots& slots, const MergeEquipmentViewData& placeholder);
  void RefreshNextEquipmentItem(const MergeEquipmentViewData& next) { nextEquipmentItem->SetData(next); }
  void RefreshDetailState(MergeEquipmentDetailState state);  // which also says whether there is anything to slide in
  void RefreshStatChanges(const std::vector<MergeEquipmentStatChangeRowData>& changes) { statChanges->Show(changes); }
  void RefreshUnlockedBonuses(const std::vector<EquipmentRarityStatBonusPreviewData>& bonuses) {
    unlockedBonuses->Show(bonuses);
  }

  int SelectedSlotCount() const { return static_cast<int>(selectedEquipmentItems.size()); }
  Ref<RectTransform> SlotRect(int slot) const;  // empty when there is no such slot

  void OnCreated() override;

 private:
  void Slide(bool isShown);
  Vector2 HiddenPosition() const;
  Ref<RectTransform> selectionVisualRoot;
  Ref<MergeEquipmentItem> nextEquipmentItem;
  std::vector<Ref<MergeEquipmentItem>> selectedEquipmentItems;
  Vector2 selectionVisualHiddenDirection{0, -1};
  float selectionVisualHiddenMargin = 120, selectionVisualSlideDuration = 0.25f;
  Ref<SceneObject> emptySelectionStateObject, insufficientSelectionStateObject, readyToMergeStateObject;
  Ref<MergeEquipmentStatChangeRows> statChanges;
  Ref<EquipmentRarityStatBonusRows> unlockedBonuses;
  DESCRIBE(MergeEquipmentDetailPanelView, selectionVisualRoot, nextEquipmentItem, selectedEquipmentItems,
           selectionVisualHiddenDirection, selectionVisualHiddenMargin, selectionVisualSlideDuration,
           emptySelectionStateObject, insufficientSelectionStateObject, readyToMergeStateObject, statChanges,
           unlockedBonuses)

  Vector2 shownPosition_;
  bool isShown_ = false;
  TweenHandle slide_;
};

}  // namespace game
