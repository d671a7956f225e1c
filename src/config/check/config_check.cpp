/*
 * Judges a whole configuration or a handful of rewards by running ConfigRules over them and
 * collecting the texts of what fails. For a configuration, Walk visits the records and then the
 * assets, and the visitor picks a check by the type of each value.
 */
#include "config/check/config_check.h"

#include "config/assets/battle_pass_config_so.h"
#include "config/assets/pet_mapping_so.h"
#include "config/assets/picture_assets.h"
#include "config/assets/service_assets.h"
#include "config/assets/survival_config.h"
#include "config/characters.h"
#include "config/check/config_rules.h"
#include "config/check/config_walk.h"
#include "config/replaceable_records.h"
#include "save/records/player_stats_config.h"

namespace game {

std::vector<std::string> FindFaults(const ConfigHolder& config, bool withOddities) {
  ConfigRules rules(config, withOddities);
  const auto check = [&]<class T>(const T& value, const Place& place) {
    if constexpr (DescribedEnum<T>)
      rules.At(place).CheckKind(value);
    else if constexpr (std::is_arithmetic_v<T>)
      rules.At(place).CheckNumber(static_cast<double>(value));
    else if constexpr (requires { rules.Check(value); })
      rules.At(place).Check(value);
  };
  Walk(config.GetRecords(), {}, check);  // first: the others name what stands here
  Walk(static_cast<const ConfigAssets&>(config), {}, check);
  return rules.TakeFaults();
}

bool CanBeGiven(const ConfigHolder& config, std::span<const RewardItem> rewards) {
  ConfigRules rules(config);
  // Stays empty, as only the number of faults counts here. It must still be set through At,
  // because Report reads the place for its text.
  const Place place;
  for (const RewardItem& reward : rewards) {
    rules.At(place).CheckKind(reward.RewardType);
    rules.Check(reward);
  }
  return rules.TakeFaults().empty();
}

}  // namespace game
