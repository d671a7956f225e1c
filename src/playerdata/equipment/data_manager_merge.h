// Several items of one kind become one of the next rarity.
// Nothing in the game calls MergeEquipments, MergeWeapons and MergeArmors yet.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "playerdata/equipment/data_manager_equipment.h"

namespace game {

class ConfigHolder;

namespace DataManager {

// The new item; it takes over a slot that held one of the old ones. Absent, and nothing changes, when there are not
// exactly so many different owned items of one kind, or that kind goes no further. `autoSave`: false when many are
// merged in a row and a save follows.
OwnedItem MergeEquipments(std::span<const std::string> equipmentInstanceIds, int requiredEquipmentCount,
                          bool autoSave = true);
OwnedItem MergeWeapons(std::span<const std::string> weaponInstanceIds, int requiredWeaponCount, bool autoSave = true);
OwnedItem MergeArmors(std::span<const std::string> armorInstanceIds, int requiredArmorCount, bool autoSave = true);

// Many of them in one go, which costs little more than one. For each group its new item, absent as above.
std::vector<OwnedItem> MergeGroups(std::span<const std::vector<std::string>> groups, int requiredEquipmentCount);

// False when nothing comes after it.
bool TryGetNextMergedEquipmentId(const ConfigHolder& config, EquipmentType type, int equipmentId, int& nextId);

}  // namespace DataManager
}  // namespace game
