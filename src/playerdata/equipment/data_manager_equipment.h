// The weapons and armours that the player owns. Each is an item of its own, known by its instance: several may be of
// one kind. Where they are worn: data_manager_slots.h.
// Nothing in the game calls GetOwnedEquipmentIds yet.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "config/game_constant.h"
#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

struct OwnedEquipmentData;
using OwnedItem = Saved<const OwnedEquipmentData>;

namespace DataManager {

// All weapons, then all armours; each in the order in which the player got them. Don't keep the list.
const std::vector<OwnedItem>& GetOwnedEquipments();
OwnedItem GetOwnedEquipment(const std::string& equipmentInsId);  // absent when it is not owned
int GetEquipmentIdByInsID(const std::string& equipmentInsId);    // -1 when it is not owned
std::vector<int> GetOwnedEquipmentIds();                         // each kind once
std::string NewEquipmentInstanceId();                            // that no owned item has

// ---- getting and losing items ----
// False without a source, which analytics gets. Neither saves: the OnOwn... do.
bool TryOwnWeapon(int configId, const std::string& source);
bool TryOwnArmor(int configId, const std::string& source);
void OnOwnWeapon(int configId, const std::string& source = GameConstant::ECONOMY_SOURCE_ACCOUNT_TOOL);
void OnOwnArmor(int configId, const std::string& source = GameConstant::ECONOMY_SOURCE_ACCOUNT_TOOL);
// They leave their slots too. False when none of them is owned.
bool RemoveOwnedEquipments(std::span<const std::string> instanceIds);

// ---- marks on items that the player has not looked at yet; this device remembers them ----
bool IsOwnedEquipmentNew(const std::string& equipmentInsId);
bool HasAnyNewOwnedEquipment();
bool MarkOwnedEquipmentAsSeen(const std::string& equipmentInsId);  // false when it had no mark
bool MarkAllOwnedEquipmentsAsSeen();
void MarkOwnedEquipmentAsNew(const std::string& equipmentInsId);
void MarkOwnedEquipmentsAsNew(std::span<const std::string> instanceIds);
void MarkOwnedEquipmentsAsSeen(std::span<const std::string> instanceIds);
void LoadNewOwnedEquipmentStateFromPrefs();

// After the lists of the player's record were changed by hand.
void InvalidateOwnedEquipmentCache();

}  // namespace DataManager
}  // namespace game
