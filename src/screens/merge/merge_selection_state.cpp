/*
 * Remembers which items are picked for a merge, and in which slot each one lies. An empty string
 * marks a hole, so the other picks keep their places when one is taken back. The first pick sets
 * the kind that the rest must match, and losing it clears the whole selection. Between calls,
 * slots_ is therefore either empty or has an id in front and at its end.
 */
#include "screens/merge/merge_selection_state.h"

#include <algorithm>

#include "save/records/equipment.h"

namespace game {

int MergeEquipmentSelectionState::SelectedCount() const {
  return static_cast<int>(slots_.size()) - static_cast<int>(std::ranges::count(slots_, ""));
}
bool MergeEquipmentSelectionState::IsSameGroup(const OwnedEquipmentData& item) const {
  return item.EquipmentId == equipmentId_ && item.EquipmentType == type_;
}
bool MergeEquipmentSelectionState::Contains(const std::string& instanceId) const {
  return !instanceId.empty() && std::ranges::find(slots_, instanceId) != slots_.end();
}
bool MergeEquipmentSelectionState::IsFirstSelectedEquipment(const std::string& instanceId) const {
  return !instanceId.empty() && !slots_.empty() && slots_[0] == instanceId;
}

bool MergeEquipmentSelectionState::CanInteractWith(const OwnedEquipmentData& item) const {
  // A picked item can always be touched, even with all places taken, or it could not be taken
  // back.
  if (slots_.empty() || Contains(item.InstanceID)) return true;
  return SelectedCount() < RequiredCount && IsSameGroup(item);
}

void MergeEquipmentSelectionState::Add(const OwnedEquipmentData& item) {
  if (item.InstanceID.empty() || Contains(item.InstanceID)) return;
  // Only the first pick sets the kind. Add does not compare later ones, so the caller has to ask
  // CanInteractWith first.
  if (slots_.empty()) equipmentId_ = item.EquipmentId, type_ = item.EquipmentType;
  // The earliest hole is filled before the list grows: a, b, c without b is a, "", c, and adding d
  // makes it a, d, c.
  const auto hole = std::ranges::find(slots_, "");
  if (hole == slots_.end())
    slots_.push_back(item.InstanceID);
  else
    *hole = item.InstanceID;
}

void MergeEquipmentSelectionState::Deselect(const std::string& instanceId) {
  if (IsFirstSelectedEquipment(instanceId)) return Reset();
  if (!Contains(instanceId)) return;
  *std::ranges::find(slots_, instanceId) = "";
  // Holes at the end are dropped, so that an empty slots_ means that nothing is picked.
  TrimEnd();
}

void MergeEquipmentSelectionState::Reset() { *this = {}; }

void MergeEquipmentSelectionState::TrimEnd() {
  while (!slots_.empty() && slots_.back().empty()) slots_.pop_back();
}

void MergeEquipmentSelectionState::Sync(const std::vector<OwnedItem>& items) {
  for (std::string& slot : slots_) {
    // The kind is compared as well as the id, so an item that kept its id but became something
    // else is no longer picked.
    const bool isThere = std::ranges::any_of(
        items, [&](const OwnedItem& item) { return item && item->InstanceID == slot && IsSameGroup(*item); });
    if (!isThere) slot.clear();
  }
  TrimEnd();
  // When the first pick is gone the others go too, even if they are still owned.
  if (slots_.empty() || slots_[0].empty()) Reset();
}

std::optional<std::string> MergeEquipmentSelectionState::GetSelectedInstanceIdAt(int slot) const {
  const auto place = static_cast<size_t>(slot);
  if (slot < 0 || place >= slots_.size() || slots_[place].empty()) return {};
  return slots_[place];
}

std::vector<std::string> MergeEquipmentSelectionState::GetSelectedEquipmentInstanceIdsInOrder() const {
  std::vector<std::string> ids = slots_;
  std::erase(ids, "");
  return ids;
}

int MergeEquipmentSelectionState::GetTargetSelectedSlotIndex(int availableSlotCount) const {
  const auto hole = std::ranges::find(slots_, "");
  if (hole != slots_.end()) return static_cast<int>(hole - slots_.begin());
  if (availableSlotCount < 1) return -1;
  // Without a hole the next free slot is the count, held to the last one there is: with 3 slots, 2
  // picks give 2, and 3 picks also give 2.
  return std::min(SelectedCount(), availableSlotCount - 1);
}

}  // namespace game
