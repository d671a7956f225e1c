// Tells what can come out of something, by asking what draws it. Nothing is kept: the language, the balance and the
// player's map may be others the next time.
//
//   LayerManager::Instance()->ShowDropRateLayer(DropRateDataBuilder::BuildChestDropRateData(chest));
//
// An empty title or footer gets the usual one.
#pragma once
#include <string>
#include <vector>

#include "economy/odds/drop_rates.h"

namespace game {

struct ChestData;
struct RarityRate;

struct DropRateDataBuilder {
  static GenericDropRatePopupData BuildChestDropRateData(const ChestData& chestData,
                                                         const std::string& footerNote = "");
  // `rarityRates`: those that eggs or boards of that level are drawn with.
  static GenericDropRatePopupData BuildPetDropRateData(int gachaLevel, const std::vector<RarityRate>& rarityRates,
                                                       const std::string& popupTitle = "",
                                                       const std::string& footerNote = "");
  static GenericDropRatePopupData BuildRelicDropRateData(int gachaLevel, const std::vector<RarityRate>& rarityRates,
                                                         const std::string& popupTitle = "",
                                                         const std::string& footerNote = "");
};

}  // namespace game
