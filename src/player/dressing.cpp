/*
 * Hands saved records over to the objects that a character fights with. Stats, equipment and pets
 * are walked entry by entry and empty entries are skipped; equipment is also looked up in the
 * configuration, and what is not found there is left out. The functions share no state.
 */
#include "player/dressing.h"

#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "save/records/equipment.h"
#include "save/records/pet_save_data.h"

namespace game {

constexpr int LastWeaponSlot = 200, MainWeaponSlot = 1;

// Slot 200 still holds a weapon, 201 is the first for armor.
static bool IsArmorSlot(int slotId) { return slotId > LastWeaponSlot; }

void InfinityHelper::LoadStats(const SavedList<Saved<PlayerStat>>& playerStats, CharacterStats& characterStats) {
  for (const Saved<PlayerStat>& stat : playerStats)
    if (stat) characterStats.SetBaseValue(stat->StatType, stat->Value);
}

void InfinityHelper::LoadWeapons(const SavedList<Saved<SlotEquipment>>& slotEquipments,
                                 PlayerWeaponLoadoutController& loadout) {
  for (const Saved<SlotEquipment>& slot : slotEquipments) {
    if (!slot) continue;
    const std::string& instance = slot->EquipmentInsId;
    // The slot alone decides which configuration is asked, whatever the id is: an armor id in a
    // weapon slot is looked up among the weapons.
    if (IsArmorSlot(slot->SlotID)) {
      if (const ArmorConfig* armor = Config().GetArmorConfig(slot->EquipmentId))
        loadout.EquipArmor({instance, armor, slot->Level});
    } else if (const WeaponConfig* weapon = Config().GetWeaponConfig(slot->EquipmentId)) {
      // Only slot 1 gets MainEquipped; slot 2, like the others up to 200, gets FloatingEquipped.
      const bool isMain = slot->SlotID == MainWeaponSlot;
      loadout.EquipWeapon(
          {instance, weapon, isMain ? WeaponMountMode::MainEquipped : WeaponMountMode::FloatingEquipped, slot->Level});
    }
  }
}

void InfinityHelper::LoadPets(const SavedList<Saved<PetSlotData>>& petSlotDatas,
                              PlayerWeaponLoadoutController& loadout) {
  for (const Saved<PetSlotData>& slot : petSlotDatas)
    if (slot) loadout.EquipPet(slot->PetID, slot->SlotID);
}

void InfinityHelper::LoadRelics(const SavedList<Saved<RelicData>>& relicDatas, PlayerWeaponLoadoutController& loadout) {
  // Unlike the loops above, this passes the list on whole, with any empty entries still in it.
  loadout.ApplyAllRelicModifiers(relicDatas);
}

}  // namespace game
