/*
 * Answers whether the moment for a tutorial has come, from the saved progress, the equipment owned
 * and the living character, and changes nothing. IsItsTime picks the condition by type; the
 * helpers above it hold the longer ones. It does not ask whether the tutorial itself is already
 * completed: TutorialManager::Refresh does that first and keeps the answers.
 */
#include "progression/tutorials/tutorial_triggers.h"

#include <map>
#include <set>
#include <utility>

#include "config/assets/slot_assets.h"
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// An id of 0 or less counts as no boss, so what hangs on it is never due.
bool HasKilled(int boss) { return boss > 0 && DataManager::IsBossKilled(boss); }

bool IsHurt(float bonfireHealth) {
  const auto player = PlayerInstance::Instance();
  // Health exactly at the limit counts as hurt; without a character nobody is.
  return player && player->Health && player->Health->GetHealthPercentage() <= bonfireHealth;
}

bool CanMergeEquipment(const OwnedEquipmentData& item) {
  const WeaponConfig* const weapon =
      item.EquipmentType == EquipmentType::Weapon ? Config().GetWeaponConfig(item.EquipmentId) : nullptr;
  const ArmorConfig* const armor =
      item.EquipmentType == EquipmentType::Armor ? Config().GetArmorConfig(item.EquipmentId) : nullptr;
  // Only what has a next rarity can be merged; an item whose configuration is not found counts as
  // not mergeable.
  return (weapon && weapon->NextRarityWeaponID > 0) || (armor && armor->NextRarityArmorID > 0);
}

bool CanTriggerMergeTutorial() {
  std::map<std::pair<EquipmentType, int>, int> counts;
  // Three of the same type and id are enough, and the third ends the search: ids 7, 7, 9, 7 of one
  // type give true at the fourth item. The type is part of the key, so a weapon and an armor with
  // the same number are not counted together. Items that cannot be merged are skipped before
  // counting.
  for (const OwnedItem& item : DataManager::GetOwnedEquipments())
    if (CanMergeEquipment(*item) && ++counts[{item->EquipmentType, item->EquipmentId}] == 3) return true;
  return false;
}

// A place beside the hero is free, and there is a weapon for it that does another kind of damage.
bool CanTriggerEquipWeaponTutorial() {
  constexpr int FirstFloatingSlot = 2;
  const auto& slots = Config().InventorySlotConfigSO;
  if (!slots || !slots->IsSlotUnlocked(FirstFloatingSlot)) return false;
  const auto slot = Find(DataManager::PlayerData->SlotEquipments, &SlotEquipment::SlotID, FirstFloatingSlot);
  // No entry for the slot and an entry without an item both mean that it is free.
  if (slot && !slot->EquipmentInsId.empty()) return false;
  // All owned weapons are counted, the one in hand too, so two kinds mean that at least one
  // differs from it. Kinds A, A and None leave one and give false; A and B give true.
  std::set<DamageType> kinds;
  for (const OwnedItem& item : DataManager::GetOwnedEquipments())
    if (item->EquipmentType == EquipmentType::Weapon)
      if (const WeaponConfig* const weapon = Config().GetWeaponConfig(item->EquipmentId))
        kinds.insert(weapon->DamageType);
  kinds.erase(DamageType::None);
  return kinds.size() > 1;
}

}  // namespace

bool TutorialTriggers::IsItsTime(TutorialType type) const {
  // Comes before all conditions, as the ones below read the player's data.
  if (!DataManager::PlayerData) return false;
  switch (type) {
    case TutorialType::TutMove: return true;
    case TutorialType::TutAttack: return DataManager::IsTutorialCompleted(TutorialType::TutMove);
    case TutorialType::TutBonfire:
      // The order of the first lessons is kept here: moving, then attacking, then the bonfire, and
      // that last one only when hurt.
      return DataManager::IsTutorialCompleted(TutorialType::TutAttack) && IsHurt(bonfireHealth);
    case TutorialType::TutOpenChest: return HasKilled(Config().GetIdBossUnlockShop());
    case TutorialType::TutMerge: return CanTriggerMergeTutorial();
    case TutorialType::TutEquipWeapon: return CanTriggerEquipWeaponTutorial();
    case TutorialType::TutUpgradeSlot: return DataManager::HasAnyUpgradableInventorySlot();
    case TutorialType::TutPetSystem: return DataManager::IsPetSystemUnlocked();
    case TutorialType::TutRelicSystem: return DataManager::IsRelicSystemUnlocked();
    case TutorialType::TutEssenceHunt: return HasKilled(Config().GetIdBossUnlockPet());
    case TutorialType::TutBossRaid: return HasKilled(Config().GetIdBossUnlockBossRaid());
    case TutorialType::TutArena: return HasKilled(Config().GetIdBossUnlockArena());
    case TutorialType::None:
    case TutorialType::TutTeleport: return false;  // the first journey teaches it
  }
  // Reached only by a value that is none of the cases above.
  return false;
}

}  // namespace game
