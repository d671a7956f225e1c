/*
 * Works out what a relic adds to the stats of its owner. Of lets each of the relic's own bonuses
 * grow with its level, then stacks on it the active set bonuses for the same stat. A set bonus for
 * a stat that the relic has no bonus of its own for does not appear in that result. Nothing is
 * kept between calls.
 */
#include "player/weapons/loadout/relic_bonuses.h"

#include <algorithm>

#include "combat/hits/damage_calculator.h"
#include "combat/stats/stat_stack.h"
#include "config/config_holder.h"
#include "config/records/relics.h"

namespace game {

static bool IsOfSet(const Saved<RelicData>& relic, int setId) {
  const RelicConfig* const config = relic ? Config().GetRelicConfig(relic->Id) : nullptr;
  return config && config->RelicSetId == setId;
}

// Each tier counts for itself, so that the lower ones stay.
std::vector<EquipmentStatBonus> RelicBonuses::GetActiveRelicSetBonuses(int setId, const RelicList& owned) {
  std::vector<EquipmentStatBonus> bonuses;
  const RelicSetConfig* const set = setId > 0 ? Config().GetRelicSetConfig(setId) : nullptr;
  if (!set) return bonuses;
  for (const RelicSetBonusConfig& tier : set->RelicSetBonusConfigs) {
    // With one tier of 2 relics at level 1 and another of 4 at level 5, four relics of level 5
    // meet both and bring the bonuses of both.
    const auto counts = [&](const auto& relic) { return IsOfSet(relic, setId) && relic->Level >= tier.Level; };
    if (std::ranges::count_if(owned, counts) >= tier.Count)
      bonuses.insert(bonuses.end(), tier.StatsBonus.begin(), tier.StatsBonus.end());
  }
  return bonuses;
}

std::vector<EquipmentStatBonus> RelicBonuses::Of(const RelicData& relic, const RelicList& owned) {
  const RelicConfig* const config = Config().GetRelicConfig(relic.Id);
  if (!config) return {};
  const auto ofSet = GetActiveRelicSetBonuses(config->RelicSetId, owned);
  std::vector<EquipmentStatBonus> bonuses = config->StatBonuses;
  for (EquipmentStatBonus& bonus : bonuses) {
    const float grown =
        DamageCalculator::CalculateFinalRelicStatBonus(bonus.StatType, bonus.Value, *config, relic.Level);
    // A fresh copy for each bonus, since the filter and the move below use it up.
    std::vector<EquipmentStatBonus> added = ofSet;
    std::erase_if(added, [&](const EquipmentStatBonus& each) { return each.StatType != bonus.StatType; });
    bonus.Value = StackByKind(grown, std::move(added));
  }
  return bonuses;
}

}  // namespace game
