// What relics give to their owner: each grows with its level, and all of a set gain when enough of it is owned.
#pragma once
#include <vector>

#include "config/records/stat_bonus.h"
#include "core/prelude.h"
#include "engine/base/saved.h"
#include "save/records/relic_save_data.h"

namespace game {

using RelicList = SavedList<Saved<RelicData>>;

struct RelicBonuses {
  static std::vector<EquipmentStatBonus> Of(const RelicData& relic, const RelicList& owned);
  static std::vector<EquipmentStatBonus> GetActiveRelicSetBonuses(int setId, const RelicList& owned);
};

}  // namespace game
