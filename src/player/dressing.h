// A character gets what a record says that it has. What the configuration no longer knows stays off.
#pragma once
#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

class CharacterStats;
class PlayerWeaponLoadoutController;
struct PetSlotData;
struct PlayerStat;
struct RelicData;
struct SlotEquipment;

namespace InfinityHelper {

void LoadStats(const SavedList<Saved<PlayerStat>>& playerStats, CharacterStats& characterStats);
void LoadWeapons(const SavedList<Saved<SlotEquipment>>& slotEquipments, PlayerWeaponLoadoutController& loadout);
void LoadPets(const SavedList<Saved<PetSlotData>>& petSlotDatas, PlayerWeaponLoadoutController& loadout);
void LoadRelics(const SavedList<Saved<RelicData>>& relicDatas, PlayerWeaponLoadoutController& loadout);

}  // namespace InfinityHelper
}  // namespace game
