/*
 * Chooses owned equipment against or for one kind of damage, and puts it on. PlanWeapons and
 * PlanArmors only work out a map from slot to item instance; nothing is changed until Wear gets
 * that map. Wear drops what is already in place, clears the slots that are in the way and then
 * equips. The candidates come from BestOf, sorted by falling rarity, so the best one here is the
 * rarest.
 */
#include "screens/inventory/auto_equip.h"

#include <algorithm>

#include "combat/hits/combat_shared_attributes.h"
#include "config/assets/slot_assets.h"
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "save/records/player_data.h"
#include "ui/items/equipment_sort_helper.h"

namespace game {

namespace {

// Empty entries are skipped before the filter is called, so a filter may read its item unchecked.
template <class Accepts>
std::vector<OwnedItem> BestOf(EquipmentType type, Accepts accepts) {
  std::vector<OwnedItem> items;
  for (const OwnedItem& item : DataManager::GetOwnedEquipments())
    if (item && item->EquipmentType == type && accepts(item)) items.push_back(item);
  return EquipmentSortHelper::SortByRarityDescending(std::move(items));
}

// An armour counts if its bonus is either the resistance to this damage or the defence against it.
bool Stops(StatType defense, DamageType damage) {
  return defense == CombatSharedAttributes::GetResistanceStat(damage) ||
         defense == CombatSharedAttributes::GetDefenseStat(damage);
}

// What the slot holds at this moment; empty for nothing.
std::string HeldIn(int slotId) {
  const auto slot = DataManager::FindSlot(slotId);
  return slot ? slot->EquipmentInsId : "";
}

std::vector<OwnedItem> WeaponsFor(DamageType damage) {
  return BestOf(EquipmentType::Weapon, [&](const OwnedItem& item) {
    const WeaponConfig* const weapon = Config().GetWeaponConfig(item->EquipmentId);
    return weapon && weapon->DamageType == damage;
  });
}
std::vector<OwnedItem> ArmorsFor(DamageType damage) {
  return BestOf(EquipmentType::Armor, [&](const OwnedItem& item) {
    const ArmorConfig* const armor = Config().GetArmorConfig(item->EquipmentId);
    return armor && Stops(armor->DefenseBonus.StatType, damage);
  });
}

}  // namespace

AutoEquip::Plan AutoEquip::PlanWeapons(DamageType damage, const Slots& slots) {
  const std::vector<OwnedItem> best = WeaponsFor(damage);
  Plan plan;
  // An empty plan leaves the slots alone, but an empty string in a plan clears its slot. Two
  // weapons for slots 1, 2 and 3 leave slot 3 with the empty string, and Wear takes off what it
  // holds.
  if (best.empty()) return plan;
  for (size_t i = 0; i < slots.size(); ++i) plan[slots[i]] = i < best.size() ? best[i]->InstanceID : "";
  return plan;
}

AutoEquip::Plan AutoEquip::PlanArmors(DamageType damage, const Slots& slots) {
  std::vector<OwnedItem> best = ArmorsFor(damage);
  const InventorySlotConfigSO* const rules = Config().InventorySlotConfigSO.Get();
  // Without slot rules each armour fits each slot.
  const auto fits = [&](int slot, const OwnedItem& item) { return !rules || rules->CanEquipToSlot(slot, item.get()); };

  std::vector<std::pair<std::ptrdiff_t, int>> order;  // how many fit, and the slot
  for (const int slot : slots)
    order.emplace_back(std::ranges::count_if(best, [&](const OwnedItem& item) { return fits(slot, item); }), slot);
  // Pairs sort by the count, then by the slot number. Slot 5 with one fitting item goes before
  // slot 4 with three, which might otherwise take that single one.
  std::ranges::sort(order);

  Plan plan;
  if (best.empty()) return plan;
  for (const auto& [count, slot] : order) {
    const auto chosen =
        std::ranges::find_if(best, [&, slot = slot](const OwnedItem& item) { return fits(slot, item); });
    plan[slot] = chosen == best.end() ? "" : (*chosen)->InstanceID;
    // Removed so that no later slot gets it too; erasing keeps the others in their order of
    // rarity.
    if (chosen != best.end()) best.erase(chosen);
  }
  return plan;
}

bool AutoEquip::HasAnyFor(DamageType damage) { return !WeaponsFor(damage).empty() || !ArmorsFor(damage).empty(); }

bool AutoEquip::Wear(const Plan& plan) {
  Plan changes = plan;
  // A missing slot counts as holding nothing, so a planned empty string for it is no change
  // either.
  std::erase_if(changes, [](const auto& row) { return HeldIn(row.first) == row.second; });
  // All that changes its place is off before anything is put on: no item is ever in two slots.
  std::vector<int> inTheWay;
  for (const auto& slot : DataManager::PlayerData->SlotEquipments) {
    if (!slot || slot->EquipmentInsId.empty()) continue;
    // Say A moves from slot 2 to slot 1, where B is. Slot 1 is cleared because it changes, slot 2
    // because A is wanted elsewhere, even if the plan does not name slot 2.
    const bool isForAnother =
        std::ranges::any_of(changes, [&](const auto& row) { return row.second == slot->EquipmentInsId; });
    if (isForAnother || changes.contains(slot->SlotID)) inTheWay.push_back(slot->SlotID);
  }
  for (const int slot : inTheWay) DataManager::UnEquip(slot);
  for (const auto& [slot, item] : changes)
    if (!item.empty()) DataManager::OnEquip(item, slot);
  return !changes.empty();
}

}  // namespace game
