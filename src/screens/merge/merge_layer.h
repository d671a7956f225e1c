// Three items of one kind become one of the next rarity. The player picks them one by one, or merges all that go
// together at once.
// Nothing in the game calls ResetFilterState yet.
#pragma once
#include "screens/merge/merge_filter_panel.h"
#include "screens/merge/merge_list.h"
#include "screens/merge/merge_panel.h"
#include "screens/merge/merge_selection_state.h"
#include "ui/items/equipment_sort_helper.h"
#include "ui/layer_base.h"
#include "ui/layer_data.h"
#include "ui/widgets/flying_copy.h"
#include "ui/widgets/price_button.h"
#include "ui/widgets/text_effects.h"

namespace game {

class MergeEquipmentLayer : public LayerBase {
 public:
  void InitLayer();
  void HideLayer() override;

  // ---- for tutorials, which point at items ----
  int SelectedCount() const { return selection_.SelectedCount(); }
  Ref<RectTransform> TryGetItemRectByIndex(int dataIndex) const;
  bool IsIndexSelected(int dataIndex) const;
  void ResetFilterState();

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  using InstanceIds = MergeList::InstanceIds;
  void Rebuild();
  void ShowItems(const std::vector<OwnedItem>& mergeable);
  void ShowButtons(const std::vector<OwnedItem>& mergeable);
  void ShowDetails();
  void ShowPicked();
  void ShowNext();
  MergeEquipmentViewData ViewDataOf(const OwnedEquipmentData& item) const;

  bool CanMerge() const;
  OwnedEquipmentData KindOfPicked() const;
  OwnedEquipmentData NextItem() const;  // what the picked ones become; without an id when nothing is picked

  void OnItemClicked(const MergeEquipmentViewData& data);
  void OnSlotClicked(const MergeEquipmentViewData& data);
  static void TellAbout(const MergeEquipmentViewData& data);
  void OnAllToggled();
  void OnDamageTypeToggled(DamageType type);
  void OnArmorTypeToggled(ArmorType type);
  Task<> Pick(OwnedEquipmentData item);
  void StopPick();

  void OnMergeClicked() { Start(MergeIfSure({selection_.GetSelectedEquipmentInstanceIdsInOrder()}, false)); }
  void OnMergeAllClicked();
  Task<> MergeIfSure(std::vector<InstanceIds> groups, bool isAutoMerge);
  void Merge(const std::vector<InstanceIds>& groups, bool isAutoMerge);
  void ShowResult(const std::vector<OwnedItem>& made, const MergeEquipmentResultLayerData& last) const;

  Ref<MergeEquipmentVirtualGridScroll> inventoryGridScroll;
  Ref<SceneObject> emptyObj;  // instead of an empty grid
  Ref<MergeEquipmentDetailPanelView> detailPanelView;
  Ref<PriceButton> mergeButton, autoMergeButton;
  Ref<MergeEquipmentItem> mergeSelectionPreviewItem;  // flies to its slot
  Ref<MergeFilterPanelView> filterPanelView;
  Ref<LocalizedLabel> hint;  // what to do first
  EquipmentSortMode sortMode = EquipmentSortMode::MergeByType;
  DESCRIBE_MORE(MergeEquipmentLayer, LayerBase, inventoryGridScroll, emptyObj, detailPanelView, mergeButton,
                autoMergeButton, mergeSelectionPreviewItem, filterPanelView, hint, sortMode)

  MergeEquipmentSelectionState selection_;
  MergeTypeFilter filter_;
  bool couldMerge_ = false;  // as it was told last
  bool isMerging_ = false;   // much changes at once
};

}  // namespace game
