// The player's pets: eggs, the pets that came out of them, and the slots from which they follow the character.
//
// Pets get stronger by their own fragments and by pet stones (data_manager_currencies.h).
#pragma once
#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

struct PetData;
struct PetSlotData;

namespace DataManager {

bool IsPetSystemUnlocked();

// ---- eggs ----
int GetRemainingPetEggCount();
void SetPetEggCount(int count);
bool ConsumePetEgg(int count);  // false when there are fewer

// ---- pets ----
Saved<PetData> GetPetData(int petID);  // none when it is not owned
bool HasPet(int petID);
const SavedList<Saved<PetData>>& GetOwnedPets();
void AddPetFragment(int petID, int amount);
void UpgradePet(int petID, int costFragment, int costStone);  // nothing happens when either is missing

// ---- slots: a pet is in one at most, a slot has one at most ----
void EquipPet(int petID, int slotID);
void UnEquipPet(int slotID);
void UnEquipPetByPetID(int petID);
Saved<PetSlotData> GetEquippedPetSlot(int slotID);  // none for an empty slot
bool IsPetEquipped(int petID);

// ---- the more eggs were opened, the better are the pets in them ----
int GetPetGachaLevel();
int GetPetGachaCount();  // towards the next level
void IncrementPetGachaCount(int amount);
void NormalizePetGachaLevel();  // after a change of the count; doesn't save
void SetPetGachaLevel(int level);

}  // namespace DataManager
}  // namespace game
