/*
 * Answers for pets and relics. Nearly every getter starts from GetPetSystemConfig or
 * GetRelicSystemConfig, which choose between the sent record and the asset's, and takes a list, a
 * part or a number from that one record. A sent record therefore replaces lists, prices and unlock
 * numbers together, with no fallback for a single pet or relic. The pet prefab is the exception,
 * as it comes from a mapping asset alone.
 */
#include <algorithm>

#include "config/assets/pet_mapping_so.h"
#include "config/assets/system_assets.h"
#include "config/config_answers.h"
#include "config/config_tables.h"
#include "config/growing_price.h"

namespace game {

// ---- pets ----

const PetSystemConfig* ConfigHolder::GetPetSystemConfig() const {
  return Current(remote_->PetSystemConfig, PetSystemConfigSO, &game::PetSystemConfigSO::PetSystemConfig);
}
const std::vector<PetConfig>& ConfigHolder::GetAllPetConfigs() const {
  return ListOf(GetPetSystemConfig(), &PetSystemConfig::PetConfigs);
}
const PetConfig* ConfigHolder::GetPetConfig(int petId) const {
  // The list is fetched anew for each lookup instead of being remembered here, so the search goes
  // to the record that is in force now.
  return tables_->petById.Find(GetAllPetConfigs(), petId);
}
const std::vector<PetGachaConfig>& ConfigHolder::GetPetGachaConfigs() const {
  return ListOf(GetPetSystemConfig(), &PetSystemConfig::GachaConfigs);
}
const LevelUpgrade* ConfigHolder::GetPetLevelUpgrade(int currentLevel) const {
  // The caller passes the level it is on, not the one it wants to reach.
  return UpgradeFrom(currentLevel, ListOf(GetPetSystemConfig(), &PetSystemConfig::LevelUpgrades));
}
int ConfigHolder::GetPetStoneUpgradeCost(int currentLevel) const {
  const PetStoneUpgradeConfig* price = PartOf(GetPetSystemConfig(), &PetSystemConfig::StoneUpgradeConfig);
  // The same price formula as for slot upgrades, fed with the pets' own base cost and R_Parameter.
  // Without a pet configuration the cost is 0.
  return price ? GrowingPrice(currentLevel, price->BaseCostLevel2, price->R_Parameter) : 0;
}
int ConfigHolder::GetMaxAdsRewardGachaConfig() const {
  return NumberOf(GetPetSystemConfig(), &PetSystemConfig::MaxAdsRewardPerDay);
}
int ConfigHolder::GetGachaCostPerOne() const {
  return NumberOf(GetPetSystemConfig(), &PetSystemConfig::GachaCostPerOne);
}
int ConfigHolder::GetIdBossUnlockPet() const { return NumberOf(GetPetSystemConfig(), &PetSystemConfig::BossIdUnlock); }
Ref<SceneObject> ConfigHolder::GetPetPrefab(int petId) const {
  // No sent record is consulted here: a pet that only a sent PetConfigs list names still depends
  // on the mapping asset for its prefab.
  return PetMappingSO ? PetMappingSO->GetPrefabForType(petId) : nullptr;
}

// ---- relics ----

const RelicSystemConfig* ConfigHolder::GetRelicSystemConfig() const {
  return Current(remote_->RelicSystemConfig, RelicSystemConfigSO, &game::RelicSystemConfigSO::RelicSystemConfig);
}
const RelicConfig* ConfigHolder::GetRelicConfig(int id) const {
  return tables_->relicById.Find(ListOf(GetRelicSystemConfig(), &RelicSystemConfig::RelicConfigs), id);
}
const RelicSetConfig* ConfigHolder::GetRelicSetConfig(int id) const {
  // Relics and sets have separate tables, so a relic and a set may use the same number.
  return tables_->relicSetById.Find(ListOf(GetRelicSystemConfig(), &RelicSystemConfig::RelicSetConfigs), id);
}
const std::vector<RelicGachaConfig>& ConfigHolder::GetRelicGachaConfigs() const {
  return ListOf(GetRelicSystemConfig(), &RelicSystemConfig::RelicGachaConfigs);
}
const RelicGachaConfig* ConfigHolder::GetRelicGachaConfig(int level) const {
  // Searched by level, unlike the lookups by ID above.
  return tables_->relicGachaByLevel.Find(GetRelicGachaConfigs(), level);
}
const LevelUpgrade* ConfigHolder::GetRelicLevelUpgrade(int currentLevel) const {
  return UpgradeFrom(currentLevel, ListOf(GetRelicSystemConfig(), &RelicSystemConfig::LevelUpgrades));
}
const RelicMinigameConfig* ConfigHolder::GetRelicMinigameConfig() const {
  // Gives a pointer into the system record, not a copy, so it belongs to the record that was in
  // force at the call.
  return PartOf(GetRelicSystemConfig(), &RelicSystemConfig::RelicMinigameConfig);
}
const DiggingShovelConfig* ConfigHolder::GetDiggingShovelConfig() const {
  return PartOf(GetRelicSystemConfig(), &RelicSystemConfig::DiggingShovelConfig);
}
int ConfigHolder::GetIdBossUnlockRelic() const {
  return NumberOf(GetRelicSystemConfig(), &RelicSystemConfig::BossIdUnlockFeature);
}

std::vector<const RelicConfig*> ConfigHolder::GetRelicConfigsByRarity(Rarity rarity) const {
  std::vector<const RelicConfig*> relics;
  // The loop variable has to stay a reference: the addresses of copies would dangle after each
  // round. The relics keep the order of the record.
  for (const RelicConfig& relic : ListOf(GetRelicSystemConfig(), &RelicSystemConfig::RelicConfigs))
    if (relic.Rarity == rarity) relics.push_back(&relic);
  return relics;
}
int ConfigHolder::GetRelicCountByRarity(Rarity rarity) const {
  // Counts in place without building the list of pointers, and agrees with the size of
  // GetRelicConfigsByRarity for the same record. The cast is there because count returns a wider
  // signed type on common platforms.
  return static_cast<int>(std::ranges::count(ListOf(GetRelicSystemConfig(), &RelicSystemConfig::RelicConfigs), rarity,
                                             &RelicConfig::Rarity));
}

}  // namespace game
