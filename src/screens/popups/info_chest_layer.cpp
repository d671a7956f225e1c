/*
 * Fills the popup with each rarity's chance and leaves the remainder to upgrade stones. Index i in
 * both row lists stands for the Rarity with value i, so rows must be listed in the enum's order.
 */
#include "screens/popups/info_chest_layer.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "ui/layer_manager.h"

COMPONENT(game::InfoChestLayer)

namespace game {

static std::string Percent(float rate) { return FormatLocal("{0:0.##}%", rate * 100); }

void InfoChestLayer::InitLayer(const ChestData& chestData) {
  float stones = 1;
  const size_t rows = std::min(rarityRateTexts.size(), rarityRateObjects.size());
  for (size_t i = 0; i < rows; ++i) {
    const auto rate = std::ranges::find(chestData.RarityRates, static_cast<Rarity>(i), &RarityRate::Rarity);
    const bool isInChest = rate != chestData.RarityRates.end();
    rarityRateObjects[i]->SetActive(isInChest);
    if (!isInChest) continue;
    rarityRateTexts[i]->SetText(Percent(rate->Rate));
    stones -= rate->Rate;
  }
  // Subtracting floats can leave a tiny remainder, even below zero, when the rates add up to 1.
  // 0.0001 is 0.01%, the smallest step two decimals can show.
  constexpr float LeastToTell = 0.0001f;
  if (stoneRateObject) stoneRateObject->SetActive(stones >= LeastToTell);
  if (stoneRateText) stoneRateText->SetText(Percent(stones));
}

void LayerManager::ShowInfoChestLayer(const ChestData& data) { Open<InfoChestLayer>(LayerType::InfoChest, data); }

}  // namespace game
