// Chests that the player owns and has not opened yet, and the bags that they draw from.
// Nothing in the game calls GetEquipmentsInChest yet.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

struct ChestRollSaveData;
struct EquipmentUnlockData;
class ChestRollManager;

namespace DataManager {

int GetOwnedChestCount(int chestId);
void AddOwnedChest(int chestId, int count = 1);
bool ConsumeOwnedChest(int chestId, int count = 1);  // false when there are fewer

// The weapons and armours that can be in a chest. A kind that was unlocked twice is there twice.
std::vector<int> GetEquipmentsInChest(const EquipmentUnlockData& equipmentUnlockData);

// ---- the bags, in a file of their own. There is no manager without their configuration ----
extern constinit Saved<game::ChestRollSaveData> ChestRollSaveData;
extern constinit std::shared_ptr<game::ChestRollManager> ChestRollManager;
void InitChestRollSystem();
void SaveChestRollData(Saved<game::ChestRollSaveData> data);  // at once, so that nobody can roll again
// Before a result is taken and paid for, in the same turn: whoever ends the app meanwhile has both or neither.
void BeginToOpenChests();
void FitChestRollsToRecord();  // once that is loaded, and before anything changes it

}  // namespace DataManager
}  // namespace game
