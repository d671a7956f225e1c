#include "screens/inventory/auto_equip.h"

#include <algorithm>

#include "config/assets/slot_assets.h"
#include "config/config_holder.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "save/records/player_data.h"
#include "ui/items/equipment_sort_helper.h"

namespace game {

namespace {

template <class Accepts>
std::vector<OwnedItem> BestOf(EquipmentType type, Accepts accepts) {
  std::vector<OwnedItem> items;
  for (const OwnedItem& item : DataManager::GetOwnedEquipments())
    if (item && item->EquipmentType == type && accepts(item->EquipmentId)) items.push_back(item);
  return EquipmentSortHelper::SortByRarityDescending(std::move(items));
}

bool Stops(StatType defense, DamageType damage) {
  const int kind = static_cast<int>(damage) - static_cast<int>(DamageType::Strike);
  return defense == static_cast<StatType>(static_cast<int>(StatType::StrikeResistance) + kind) ||
         defense == static_cast<StatType>(static_cast<int>(StatType::StrikeDefense) + kind);
}

// What the slot holds at this moment; empty for nothing.
std::string HeldIn(int slotId) {
  for (const auto& slot : DataManager::PlayerData->SlotEquipments)
    if (slot && slot->SlotID == slotId) return slot->EquipmentInsId;
  return "";
}

}  // namespace

AutoEquip::Plan AutoEquip::PlanWeapons(DamageType damage, const Slots& slots) {
  const auto best = BestOf(EquipmentType::Weapon, [&](int id) {
    const WeaponConfig* const weapon = Config().GetWeaponConfig(id);
    return weapon && weapon->DamageType == damage;
  });
  Plan plan;
  for (size_t i = 0; i < std::min(slots.size(), best.size()); ++i) plan[slots[i]] = best[i]->InstanceID;
  return plan;
}

AutoEquip::Plan AutoEquip::PlanArmors(DamageType damage, const Slots& slots) {
  std::vector<OwnedItem> best = BestOf(EquipmentType::Armor, [&](int id) {
    const ArmorConfig* const armor = Config().GetArmorConfig(id);
    return armor && Stops(armor->DefenseBonus.StatType, damage);
  });
  const InventorySlotConfigSO* const rules = Config().InventorySlotConfigSO.Get();
  const auto fits = [&](int slot, const OwnedItem& item) { return !rules || rules->CanEquipToSlot(slot, item.get()); };

  std::vector<std::pair<std::ptrdiff_t, int>> order;  // how many fit, and the slot
  for (const int slot : slots)
    order.emplace_back(std::ranges::count_if(best, [&](const OwnedItem& item) { return fits(slot, item); }), slot);
  std::ranges::sort(order);

  Plan plan;
  for (const auto& [count, slot] : order) {
    const auto chosen =
        std::ranges::find_if(best, [&, slot = slot](const OwnedItem& item) { return fits(slot, item); });
    if (chosen == best.end()) continue;
    plan[slot] = (*chosen)->InstanceID;
    best.erase(chosen);
  }
  return plan;
}

void AutoEquip::Wear(const Plan& plan, const Slots& slots) {
  const auto wanted = [&](int slot) {
    const auto found = plan.find(slot);
    return found == plan.end() ? std::string() : found->second;
  };
  // All that changes its place is off before anything is put on: no item is ever in two slots.
  std::vector<int> inTheWay;
  for (const auto& slot : DataManager::PlayerData->SlotEquipments) {
    if (!slot || slot->EquipmentInsId.empty() || wanted(slot->SlotID) == slot->EquipmentInsId) continue;
    const bool isForAnother =
        std::ranges::any_of(plan, [&](const auto& row) { return row.second == slot->EquipmentInsId; });
    if (isForAnother || std::ranges::find(slots, slot->SlotID) != slots.end()) inTheWay.push_back(slot->SlotID);
  }
  for (const int slot : inTheWay) DataManager::UnEquip(slot);
  for (const int slot : slots)
    if (const std::string item = wanted(slot); !item.empty() && HeldIn(slot) != item) DataManager::OnEquip(item, slot);
}

}  // namespace game
