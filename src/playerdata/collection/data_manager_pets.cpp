/*
 * Keeps the player's pets, their eggs, the slots they are equipped in and the summon level.
 * Functions that change the player's data check first, then write to the record, save, and raise
 * their event last, so listeners see the finished state. The level setters are the exception:
 * SetPetGachaLevel and NormalizePetGachaLevel leave saving to their caller.
 */
#include "playerdata/collection/data_manager_pets.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/pets.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "playerdata/player_part.h"
#include "playerdata/wallet/data_manager_currencies.h"

namespace game {

constexpr PlayerPart<&PlayerData::PetSaveData> pets;

bool DataManager::IsPetSystemUnlocked() {
  return PlayerData && Config().GetPetSystemConfig() &&
         Contains(PlayerData->KilledBosses, Config().GetIdBossUnlockPet());
}

// ---- eggs ----

int DataManager::GetRemainingPetEggCount() { return pets->RemainingPetEggCount; }

// A negative count is refused and leaves the old one. The pet record is created when the player
// has none yet.
void DataManager::SetPetEggCount(int count) {
  if (!PlayerData || count < 0) return;
  Present(PlayerData->PetSaveData).RemainingPetEggCount = count;
  SaveData();
  GameEvents::OnRemainingPetEggCountChanged(count);
}

bool DataManager::ConsumePetEgg(int count) {
  const int owned = GetRemainingPetEggCount();
  if (count < 1 || owned < count) return false;
  // Going through the setter brings the save and the event with it.
  SetPetEggCount(owned - count);
  return true;
}

// ---- pets ----

const SavedList<Saved<PetData>>& DataManager::GetOwnedPets() { return pets->OwnPets; }
Saved<PetData> DataManager::GetPetData(int petID) { return Find(GetOwnedPets(), &PetData::PetID, petID); }
bool DataManager::HasPet(int petID) { return GetPetData(petID) != nullptr; }

void DataManager::AddPetFragment(int petID, int amount) {
  const Saved<PetData> pet = GetPetData(petID);
  if (!pet || amount < 1) return;
  // The sum stops at the limit of the number instead of overflowing into a negative count.
  pet->FragmentCount = SaturatingAdd(pet->FragmentCount, amount);
  SaveData();
  GameEvents::OnPetFragmentAdded(petID, amount);
}

void DataManager::UpgradePet(int petID, int costFragment, int costStone) {
  const Saved<PetData> pet = GetPetData(petID);
  // Both costs are checked before either is taken, so a refused upgrade takes nothing. Having
  // exactly the cost is enough.
  if (!pet || pet->FragmentCount < costFragment || GetPetStoneCount() < costStone) return;
  pet->FragmentCount -= costFragment;
  ++pet->Level;
  SetPetStoneCount(GetPetStoneCount() - costStone);
  SaveData();
  GameEvents::OnPetUpgraded(petID, pet->Level);
}

// ---- slots ----

void DataManager::EquipPet(int petID, int slotID) {
  if (!HasPet(petID)) return;
  // Both removals must come before the new entry, or a slot could hold two pets or a pet sit in
  // two slots. With pet 7 in slot 1 and pet 9 in slot 2, equipping 7 in slot 2 takes out 9, then
  // 7, and slot 1 stays empty. Each removal raises its own event before the one for equipping.
  UnEquipPet(slotID);
  UnEquipPetByPetID(petID);
  PlayerData->PetSaveData->PetSlots.push_back(PetSlotData{.SlotID = slotID, .PetID = petID});
  SaveData();
  GameEvents::OnPetEquiped(petID, slotID);
}

// An empty handle means that nothing was equipped there: then there is neither a save nor an
// event.
static void TakeOut(const Saved<PetSlotData>& slot) {
  if (!slot) return;
  std::erase(DataManager::PlayerData->PetSaveData->PetSlots, slot);
  DataManager::SaveData();
  GameEvents::OnPetUnEquiped(slot->SlotID, slot->PetID);
}
void DataManager::UnEquipPet(int slotID) { TakeOut(GetEquippedPetSlot(slotID)); }
void DataManager::UnEquipPetByPetID(int petID) { TakeOut(Find(pets->PetSlots, &PetSlotData::PetID, petID)); }

Saved<PetSlotData> DataManager::GetEquippedPetSlot(int slotID) {
  return Find(pets->PetSlots, &PetSlotData::SlotID, slotID);
}
bool DataManager::IsPetEquipped(int petID) { return Find(pets->PetSlots, &PetSlotData::PetID, petID) != nullptr; }

// ---- summon level ----

int DataManager::GetPetGachaLevel() { return std::max(pets->GachaLevel, 1); }
int DataManager::GetPetGachaCount() { return pets->GachaCount; }

void DataManager::SetPetGachaLevel(int level) {
  if (PlayerData && PlayerData->PetSaveData) PlayerData->PetSaveData->GachaLevel = level;
}

void DataManager::IncrementPetGachaCount(int amount) {
  if (!PlayerData || !PlayerData->PetSaveData) return;
  int& count = PlayerData->PetSaveData->GachaCount;
  count = SaturatingAdd(count, amount);
  // Levels are settled before the save, so count and level reach the file together.
  NormalizePetGachaLevel();
  SaveData();
}

// Turns collected summons into levels. A row's GachaCount is what it takes to reach that row's
// level from the one before. If level 2 needs 10 and level 3 needs 30, a count of 45 at level 1
// becomes 35 at level 2, then 5 at level 3.
void DataManager::NormalizePetGachaLevel() {
  const auto& levels = Config().GetPetGachaConfigs();
  if (!PlayerData || !PlayerData->PetSaveData || levels.empty()) return;
  const auto summonsFor = [&](int level) {
    const auto row = std::ranges::find(levels, level, &PetGachaConfig::Level);
    return row == levels.end() ? std::nullopt : std::optional(row->GachaCount);
  };

  int& count = PlayerData->PetSaveData->GachaCount;
  int level = GetPetGachaLevel();
  // The last row is taken as the highest level, so the rows must end with it.
  const int top = levels.back().Level;
  while (level < top) {
    const std::optional<int> needed = summonsFor(level + 1);
    if (!needed || count < *needed) break;
    count -= *needed;
    ++level;
  }
  // At the top the count is held at that level's own need and doesn't grow on. The lookup can't
  // come back empty, because top was read from one of the rows.
  if (level == top) count = std::min(count, *summonsFor(top));
  SetPetGachaLevel(level);
}

}  // namespace game
