// Which items the player has picked to merge, and in which slot each of them lies. The first one decides what else can
// be picked: only items of one kind become one.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "playerdata/equipment/data_manager_equipment.h"

namespace game {

class MergeEquipmentSelectionState {
 public:
  static constexpr int RequiredCount = 3;

  // ---- picking ----
  // Whether a touch on the item may do something: pick it, or give it back.
  bool CanInteractWith(const OwnedEquipmentData& item) const;
  void Add(const OwnedEquipmentData& item);      // into the first free slot
  void Deselect(const std::string& instanceId);  // with the first one all others go
  void Reset();
  // After the player's items changed. What is no longer there is no longer picked.
  void Sync(const std::vector<OwnedItem>& items);

  // ---- what is picked ----
  int SelectedCount() const;
  int SelectedEquipmentId() const { return equipmentId_; }  // -1: nothing is picked
  EquipmentType SelectedEquipmentType() const { return type_; }
  bool IsSameGroup(const OwnedEquipmentData& item) const;
  bool Contains(const std::string& instanceId) const;
  bool IsFirstSelectedEquipment(const std::string& instanceId) const;
  std::optional<std::string> GetSelectedInstanceIdAt(int slot) const;
  std::vector<std::string> GetSelectedEquipmentInstanceIdsInOrder() const;
  int GetTargetSelectedSlotIndex(int availableSlotCount) const;  // where the next one goes; -1 without slots

 private:
  void TrimEnd();
  std::vector<std::string> slots_;  // instances; empty where one was given back
  int equipmentId_ = -1;
  EquipmentType type_ = EquipmentType::None;
};

}  // namespace game
