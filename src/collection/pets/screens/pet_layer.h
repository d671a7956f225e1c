// The player's pets: those that go with him, alive on a meadow, and below it all there are, or eggs to hatch.
#pragma once
#include "collection/pets/screens/pet_cells.h"
#include "collection/pets/screens/pet_stage.h"
#include "ui/layer_base.h"
#include "ui/widgets/tab_bar.h"

namespace game {

class PetLayer : public LayerBase {
 public:
  void InitLayer();
  void HideLayer() override;
  void GoToEggs();

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void Refresh();
  void LoadData();
  void RefreshEquippedPetBonuses();
  void OnTabChosen(int tab);

  // The player chose a pet on its page; the next slot that he touches receives it.
  void SeekSlotFor(int petId);
  void CancelEquipMode() { SeekSlotFor(0); }
  void ShowSelection();
  void OnSlotClicked(int slotId);
  Task<> FlyAndEquip(int petId, int slotId);
  Ref<PetInfo> FindVisible(int petId) const;

  Ref<TabBar> tabs;
  Ref<PetStage> stage;
  Ref<PetTotals> totals;
  Ref<Button> _btnCancelEquipMode;  // covers all but the slots
  Ref<PetInfo> chosen;              // a copy of the pet's cell, above that
  Ref<AdvancedRecyclerScroll> _recyclerScroll;
  DESCRIBE_MORE(PetLayer, LayerBase, tabs, stage, totals, _btnCancelEquipMode, chosen, _recyclerScroll)
  int seeking_ = 0;  // the pet that waits for a slot
  bool collectionIsOld_ = false;
};

}  // namespace game
