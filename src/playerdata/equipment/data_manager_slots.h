// The slots that hold what the character wears. Slot 1 is the weapon in hand, other weapons float; from 200 on there
// are armours (EquipmentSlotCatalog). An item is in one slot at most. A slot's level raises whatever it holds.
// Nothing in the game calls ClearEquippedItemFromSlot, CountUnlockedInventorySlots and HasNewInventorySlotUnlocked yet.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

struct LoadoutEquipmentData;
struct OwnedEquipmentData;
struct SlotEquipment;
class InventorySlotConfigSO;

namespace DataManager {

Saved<SlotEquipment> FindSlot(int slotID);  // absent when it was never used
std::vector<int> OpenSlotsFor(const OwnedEquipmentData& item);

// ---- wearing ----
// Nothing happens when the item is not owned or does not fit there. What the slot held is taken off.
void OnEquip(const std::string& equipmentInsId, int slotID);
void UnEquip(int slotID);
void ClearEquippedItemFromSlot(SlotEquipment& slot);  // in place: neither saved nor told

// Takes off all weapons and armours and puts on these instead. What is not owned, does not fit, or comes second to a
// slot stays off. False without a player.
bool ApplyLoadoutEquipment(std::span<const LoadoutEquipmentData> requestedEquipment);

// ---- levels ----
void UpgradeSlot(int slotID, int levelDelta = 1);  // as many of them as the upgrade stones pay for
bool HasAnyUpgradableInventorySlot();              // that holds something

// ---- slots that open with the map stage ----
bool IsInventorySlotUnlockedAtMapStage(int mapStage, int levelOpen);
int CountUnlockedInventorySlots(const InventorySlotConfigSO* config, int mapStage);
bool HasNewInventorySlotUnlocked(int oldMapStage, int newMapStage);
bool TryGetLatestUnlockedInventorySlotId(int oldMapStage, int newMapStage, int& slotId);

// A notice stays until the player has seen it, also after a restart.
void NoticeInventorySlotsUnlocked(int oldMapStage, int newMapStage);
bool HasPendingInventorySlotUnlockNotify();
bool TryGetPendingInventorySlotUnlockNotifySlotId(int& slotId);
bool TryMarkInventorySlotUnlockNotifyViewed();

}  // namespace DataManager
}  // namespace game
