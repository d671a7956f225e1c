// What the hero wears, what else the player owns, and what all of it is worth. A touch on an item tells about it; who
// wants to wear it then touches one of the slots that wobble.
#pragma once
#include <vector>

#include "screens/inventory/handle_character_preview.h"
#include "screens/inventory/inventory_item.h"
#include "screens/inventory/inventory_slot.h"
#include "ui/layer_base.h"
#include "ui/widgets/flying_copy.h"

namespace game {

enum class DamageType;

class InventoryLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onHideLayer);
  void HideLayer() override;

  // ---- seeking a slot for an item ----
  bool BeginEquipSlotSelection(const OwnedEquipmentData& item);  // false when it fits nowhere
  void CancelEquipSlotSelection();
  bool CanSelectEquipSlot(const OwnedEquipmentData& item) const;

  // ---- for tutorials: what they point at; empty when it can't be seen ----
  Ref<RectTransform> TryGetSlotRect(int slotId) const;
  Ref<RectTransform> TryGetFirstVisibleUnequippedWeaponRect() const;

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  using Slots = std::vector<Ref<InventorySlot>>;
  void BindSlots();
  void RefreshSoon();
  Task<> RefreshInThisTurn();
  void Refresh();
  void ShowSlots();
  void ShowItems();
  void ShowHero();
  void ShowNumbers();
  void ShowSelection();
  void ShowWhatWaits();

  const Slots& SlotsFor(const OwnedEquipmentData& item) const;
  bool CanHold(const InventorySlot& slot, const OwnedEquipmentData& item) const;
  void OnSlotClicked(InventorySlot& slot);
  Task<> FlyAndEquip(OwnedItem item, Ref<InventorySlot> slot);

  void OnMergeClicked();
  void OnLoadoutClicked();
  void OnStatsClicked();
  void OnPetsClicked();
  void OnRelicsClicked();
  void AutoEquipFor(DamageType damage);

  Ref<Text> dpsText, hpText;
  Ref<Button> statInfoButton, showLoadoutButton, mergeButton, showPetButton, showRelicButton;
  Ref<Button> strikeAutoEquipButton, pierceAutoEquipButton, slashAutoEquipButton, magicAutoEquipButton;
  Ref<InventoryVirtualGridScroll> inventoryGridScroll;
  Ref<SceneObject> emptyObj;  // instead of an empty grid
  Slots weaponInventorySlots, armorInventorySlots;
  Ref<Button> equipSelectionOverlay;  // a touch on it ends the selection
  Ref<InventoryItem> equipSelectionPreviewItem;
  Ref<SceneObject> source;  // the template of the hero to look at
  Ref<SceneObject> petNotify;
  Ref<Text> eggsWaiting, pickaxesWaiting;  // each on a sign of its own
  DESCRIBE_MORE(InventoryLayer, LayerBase, dpsText, hpText, statInfoButton, showLoadoutButton, mergeButton,
                showPetButton, showRelicButton, strikeAutoEquipButton, pierceAutoEquipButton, slashAutoEquipButton,
                magicAutoEquipButton, inventoryGridScroll, emptyObj, weaponInventorySlots, armorInventorySlots,
                equipSelectionOverlay, equipSelectionPreviewItem, source, petNotify, eggsWaiting, pickaxesWaiting)

  Ref<HandleCharacterPreview> hero_;
  OwnedItem seeking_;  // the item that seeks a slot
  bool refreshIsDue_ = false;
};

}  // namespace game
