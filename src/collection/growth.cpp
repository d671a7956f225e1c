/*
 * Gathers what the save knows of a pet or a relic and what its next level costs into one Growth,
 * and turns growths and bonuses into text. OfPet and OfRelic go the same way: the defaults of
 * level 1, then the save if there is an entry, then the costs for that level, and last whether
 * there is a next level at all. The order matters, since the costs are looked up by the level that
 * the save has just set.
 */
#include "collection/growth.h"

#include <cmath>

#include "combat/hits/damage_calculator.h"
#include "config/config_holder.h"
#include "config/growing_price.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "core/number_texts.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/collection/data_manager_relics.h"
#include "save/records/pet_save_data.h"
#include "save/records/relic_save_data.h"
#include "ui/text_utility.h"

namespace game {

namespace {

// None after the last band.
template <class System>
bool IsHighest(int level, const System* system) {
  return !system || system->LevelUpgrades.empty() || level >= system->LevelUpgrades.back().LevelMax;
}

// A level without a record costs -1. Both factories take any cost below 1 as a sign that the top
// is reached.
int FragmentCostOf(const LevelUpgrade* upgrade) { return upgrade ? upgrade->FragmentCount : -1; }

// Falls back to a fixed price when the relic config or its dust part is absent.
int DustCost(int level) {
  constexpr int Usual = 10;
  const RelicSystemConfig* const relics = Config().GetRelicSystemConfig();
  if (!relics || !relics->RelicDustUpgradeConfig) return Usual;
  const RelicDustUpgradeConfig& price = *relics->RelicDustUpgradeConfig;
  return GrowingPrice(level, price.BaseCostLevel2, price.R_Parameter);
}

}  // namespace

int InfinityHelper::GetFragmentCountForNextLevel(int currentLevel) {
  return FragmentCostOf(Config().GetPetLevelUpgrade(currentLevel));
}

Growth Growth::OfPet(int petId) {
  Growth growth;
  // This replaces the whole struct, so costs filled in earlier would be back at 0.
  if (const auto pet = DataManager::GetPetData(petId))
    growth = {.IsOwned = true, .Level = pet->Level, .Fragments = pet->FragmentCount};
  growth.FragmentCost = InfinityHelper::GetFragmentCountForNextLevel(growth.Level);
  growth.StoneCost = Config().GetPetStoneUpgradeCost(growth.Level);
  // Either sign is enough: the last band ends here, or there is no cost of at least 1. The second
  // also keeps Progress from dividing by 0 or by -1.
  growth.IsAtTop = IsHighest(growth.Level, Config().GetPetSystemConfig()) || growth.FragmentCost < 1;
  return growth;
}

Growth Growth::OfRelic(int relicId) {
  Growth growth;
  if (const auto relic = DataManager::GetRelicData(relicId))
    growth = {.IsOwned = true, .Level = relic->Level, .Fragments = relic->FragmentCount};
  growth.FragmentCost = FragmentCostOf(Config().GetRelicLevelUpgrade(growth.Level));
  growth.StoneCost = DustCost(growth.Level);
  growth.IsAtTop = IsHighest(growth.Level, Config().GetRelicSystemConfig()) || growth.FragmentCost < 1;
  return growth;
}

std::string Growth::ProgressText() const {
  return IsAtTop ? TextUtility::InCapitals("ui_max") : Format("{0}/{1}", Fragments, FragmentCost);
}

EquipmentStatBonus BonusAt(int level, const EquipmentStatBonus& bonus, const PetConfig& pet) {
  EquipmentStatBonus grown = bonus;
  grown.Value = DamageCalculator::CalculateFinalPetStatBonus(bonus.StatType, bonus.Value, pet, level);
  return grown;
}

std::string BonusText(const EquipmentStatBonus& bonus) {
  const bool isPercent = bonus.ModifierType == StatModifierType::PercentAdd;
  // Percentages are held as fractions: 0.12345 becomes 12.345 and is then rounded to 12.3.
  const float value = bonus.Value * (isPercent ? 100 : 1);
  return InfinityHelper::FormatValue(std::round(value * 10) / 10, isPercent);
}

}  // namespace game
