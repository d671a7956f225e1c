/*
 * Works out how far a pet has come from its saved data and the level table in the config. The
 * costs follow from the level, and a bonus is grown for a level and then written as text.
 */
#include "collection/pets/pet_growth.h"

#include <cmath>

#include "combat/hits/damage_calculator.h"
#include "config/config_holder.h"
#include "core/number_texts.h"
#include "playerdata/collection/data_manager_pets.h"
#include "save/records/pet_save_data.h"

namespace game {

static int HighestLevel() {
  // Takes the last entry for the highest, so the table must be in rising order. Without one, level
  // 1 is the top.
  const PetSystemConfig* const pets = Config().GetPetSystemConfig();
  return pets && !pets->LevelUpgrades.empty() ? pets->LevelUpgrades.back().LevelMax : 1;
}

int InfinityHelper::GetFragmentCountForNextLevel(int currentLevel) {
  const LevelUpgrade* const upgrade = Config().GetPetLevelUpgrade(currentLevel);
  return upgrade ? upgrade->FragmentCount : -1;
}

PetGrowth PetGrowth::Of(int petId) {
  PetGrowth growth;
  if (const auto pet = DataManager::GetPetData(petId))
    growth = {.IsOwned = true, .Level = pet->Level, .Fragments = pet->FragmentCount};
  growth.FragmentCost = InfinityHelper::GetFragmentCountForNextLevel(growth.Level);
  growth.StoneCost = Config().GetPetStoneUpgradeCost(growth.Level);
  // A cost below 1, such as the -1 for a missing upgrade, counts as the top too, which keeps
  // Progress from dividing by it.
  growth.IsAtTop = growth.Level >= HighestLevel() || growth.FragmentCost < 1;
  return growth;
}

EquipmentStatBonus BonusAt(int level, const EquipmentStatBonus& bonus, const PetConfig& pet) {
  EquipmentStatBonus grown = bonus;
  grown.Value = DamageCalculator::CalculateFinalPetStatBonus(bonus.StatType, bonus.Value, pet, level);
  return grown;
}

std::string BonusText(const EquipmentStatBonus& bonus) {
  const bool isPercent = bonus.ModifierType == StatModifierType::PercentAdd;
  const float value = bonus.Value * (isPercent ? 100 : 1);
  // Rounds to one decimal: 0.1234 as a percentage becomes 12.34, then 123 tenths, then 12.3.
  return InfinityHelper::FormatValue(std::round(value * 10) / 10, isPercent);
}

}  // namespace game
