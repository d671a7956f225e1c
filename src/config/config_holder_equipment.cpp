/*
 * Answers for weapons, armor, slots and the forge. Weapons and armor follow two rules: a lookup by
 * ID tries the sent list and then the asset for that one ID, while the list getters return a
 * single source whole. The methods that split by rarity read GetWeaponConfigs and so see only that
 * source. Weapon definitions, armor prefabs and forge values come from assets alone.
 */
#include "config/assets/equipment_assets.h"
#include "config/assets/slot_assets.h"
#include "config/config_answers.h"
#include "config/config_tables.h"
#include "config/growing_price.h"

namespace game {

const WeaponConfig* ConfigHolder::GetWeaponConfig(int id) const {
  // If the sent list has only weapon 111, then 111 comes from it and 112 is still looked up in the
  // asset.
  const WeaponConfig* remote =
      remote_->WeaponConfigs ? tables_->remoteWeaponById.Find(*remote_->WeaponConfigs, id) : nullptr;
  // Without the asset, remote is returned even when it is null, which means none.
  return remote || !weaponConfigSO ? remote : weaponConfigSO->GetWeaponConfigByID(id);
}
const ArmorConfig* ConfigHolder::GetArmorConfig(int id) const {
  const ArmorConfig* remote =
      remote_->ArmorConfigs ? tables_->remoteArmorById.Find(*remote_->ArmorConfigs, id) : nullptr;
  return remote || !armorConfigSO ? remote : armorConfigSO->GetArmorConfigByID(id);
}
const WeaponDefinition* ConfigHolder::GetWeaponDefinition(int weaponId) const {
  return WeaponDefinitionSO ? WeaponDefinitionSO->GetWeaponDefinition(weaponId) : nullptr;
}
Ref<SceneObject> ConfigHolder::GetArmorMappingData(int armorId) const {
  return ArmorMapping ? ArmorMapping->GetPrefab(armorId) : nullptr;
}

const std::vector<WeaponConfig>& ConfigHolder::GetWeaponConfigs() const {
  // A list of one sent weapon hides all built-in ones here, though GetWeaponConfig still finds
  // them. An empty sent list hides nothing.
  if (remote_->WeaponConfigs && !remote_->WeaponConfigs->empty()) return *remote_->WeaponConfigs;
  return ListOf(weaponConfigSO.Get(), &WeaponConfigSO::WeaponConfigs);
}
const std::vector<ArmorConfig>& ConfigHolder::GetArmorConfigs() const {
  if (remote_->ArmorConfigs && !remote_->ArmorConfigs->empty()) return *remote_->ArmorConfigs;
  return ListOf(armorConfigSO.Get(), &ArmorConfigSO::ArmorConfigs);
}

// ---- weapons by rarity ----

ConfigHolder::Weapons ConfigHolder::GetWeaponConfigsByRarity(Rarity rarity) const {
  // Both halves come from the one split, so this method and its counterpart below cannot disagree
  // about a weapon.
  Weapons matched, excluded;
  GetWeaponConfigsSplitByRarity(rarity, matched, excluded);
  return matched;
}
ConfigHolder::Weapons ConfigHolder::GetWeaponConfigsExcludingRarity(Rarity rarity) const {
  Weapons matched, excluded;
  GetWeaponConfigsSplitByRarity(rarity, matched, excluded);
  return excluded;
}
void ConfigHolder::GetWeaponConfigsSplitByRarity(Rarity rarity, Weapons& matchedWeapons,
                                                 Weapons& excludedWeapons) const {
  // What the caller's lists held before is dropped, not added to. They must be two different
  // vectors, or both halves end up in one.
  matchedWeapons.clear(), excludedWeapons.clear();
  // Each weapon goes into exactly one list, in the order of the source, as a pointer to the
  // source's own element.
  for (const WeaponConfig& weapon : GetWeaponConfigs())
    (weapon.Rarity == rarity ? matchedWeapons : excludedWeapons).push_back(&weapon);
}
void ConfigHolder::GetWeaponIdsSplitByRarity(Rarity rarity, std::vector<int>& matchedIds,
                                             std::vector<int>& excludedIds) const {
  matchedIds.clear(), excludedIds.clear();
  for (const WeaponConfig& weapon : GetWeaponConfigs())
    (weapon.Rarity == rarity ? matchedIds : excludedIds).push_back(weapon.Id);
}

// ---- slots and forge ----

int ConfigHolder::GetSlotUpgradeCost(int currentLevel) const {
  const auto* price = Current(remote_->SlotUpgradeConfig, SlotUpgradeConfigSO, &game::SlotUpgradeConfigSO::ConfigData);
  return price ? GrowingPrice(currentLevel, price->BaseCostLevel2, price->R_Parameter) : 0;
}
int ConfigHolder::GetForgePointsByRarity(Rarity rarity) const {
  return ForgeConfigSO ? ForgeConfigSO->GetPointsByRarity(rarity) : 0;
}
// Without the asset the answer is 9, not 0 as for the points by rarity, so this number does not
// show whether the asset is there.
int ConfigHolder::GetForgePointsPerShovel() const { return ForgeConfigSO ? ForgeConfigSO->PointsPerShovel() : 9; }
const ForgeConfigSO* ConfigHolder::GetForgeConfig() const { return ForgeConfigSO.Get(); }

}  // namespace game
