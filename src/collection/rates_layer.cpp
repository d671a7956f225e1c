/*
 * Shows the chance of each rarity level by level, for pets and for relics alike. Each derived
 * layer turns its own config into a list of levels with rates from 0 to 1 and hands it to Show,
 * along with the player's level. From there the base class does the rest: stepping changes
 * number_, and UpdateUI redraws from the stored list.
 */
#include "collection/rates_layer.h"

#include <algorithm>
#include <numeric>

#include "config/config_holder.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/collection/data_manager_pets.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::PetSummonRateLayer)
COMPONENT(game::RelicDiggingRateLayer)

namespace game {

void RatesLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(prevLevelButton, &RatesLayer::OnPrevClicked);
  OnClick(nextLevelButton, &RatesLayer::OnNextClicked);
}

void RatesLayer::Show(std::vector<Level> levels, int number) {
  levels_ = std::move(levels);
  number_ = number;
  UpdateUI();
}

void RatesLayer::Step(int levels) {
  number_ += levels;
  UpdateUI();
}

void RatesLayer::UpdateUI() {
  if (levels_.empty()) return;
  levelText->SetText(TextUtility::GetI2Format("level", number_));
  // Step does not check its range; these buttons do, provided that the levels come in ascending
  // order.
  prevLevelButton->SetInteractable(number_ > levels_.front().Number);
  nextLevelButton->SetInteractable(number_ < levels_.back().Number);
  const auto shown = std::ranges::find(levels_, number_, &Level::Number);
  if (shown == levels_.end()) return;
  for (size_t i = 0; i < rarityRateTexts.size(); ++i) {
    // Takes the first entry of a rarity, and the pets' list below depends on that.
    const auto rate = std::ranges::find(shown->Rates, static_cast<Rarity>(i), &RarityRate::Rarity);
    const bool isThere = rate != shown->Rates.end();
    // Hides the whole row, not just the number, when the level does not list the rarity.
    rarityRateTexts[i]->Owner().Parent()->SetActive(isThere);
    if (isThere) rarityRateTexts[i]->SetText(FormatLocal("{0:0.0}%", rate->Rate * 100));
  }
}

// ---- of what, and how they open ----

void PetSummonRateLayer::InitLayer() {
  std::vector<Level> levels;
  for (const PetGachaConfig& level : Config().GetPetGachaConfigs()) {
    levels.push_back({level.Level, level.RarityRates});
    // The zeros go behind the real rates, so a rarity that has both is found with its real one.
    // One that has only the zero keeps its row and reads 0.0%.
    for (int rarity = 0; rarity <= static_cast<int>(Rarity::Prismatic); ++rarity)  // those it lacks are told, too
      levels.back().Rates.push_back({static_cast<Rarity>(rarity), 0});
  }
  Show(std::move(levels), DataManager::GetPetGachaLevel());
}
void LayerManager::ShowPetSummonRateLayer() { Open<PetSummonRateLayer>(LayerType::PetSummonRate); }

// Turns weights into parts of their sum: 3 and 1 become 0.75 and 0.25, shown as 75.0% and 25.0%.
static std::vector<RarityRate> SharesOf(std::vector<RarityRate> weights) {
  const float sum = std::accumulate(weights.begin(), weights.end(), 0.0f,
                                    [](float total, const RarityRate& rate) { return total + rate.Rate; });
  for (RarityRate& rate : weights) rate.Rate = DivideOrZero(rate.Rate, sum);
  return weights;
}

void RelicDiggingRateLayer::InitLayer() {
  std::vector<Level> levels;
  // No zeros are added here, so a rarity that a level lacks has its row hidden.
  for (const RelicGachaConfig& level : Config().GetRelicGachaConfigs())
    levels.push_back({level.Level, SharesOf(level.RarityRates)});
  Show(std::move(levels), DataManager::GetRelicGachaLevel());
}
void LayerManager::ShowRelicDiggingRateLayer() { Open<RelicDiggingRateLayer>(LayerType::RelicDiggingRate); }

}  // namespace game
