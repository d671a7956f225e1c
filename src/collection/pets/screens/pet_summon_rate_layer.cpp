/*
 * Shows the chance of each rarity at one level of pet summoning, and lets the player step through
 * the other levels. It starts at the player's own level; each step changes level_ and redraws
 * everything from the config.
 */
#include "collection/pets/screens/pet_summon_rate_layer.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/pets.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "playerdata/collection/data_manager_pets.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::PetSummonRateLayer)

namespace game {

void PetSummonRateLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(prevLevelButton, &PetSummonRateLayer::OnPrevClicked);
  OnClick(nextLevelButton, &PetSummonRateLayer::OnNextClicked);
}

void PetSummonRateLayer::InitLayer() {
  level_ = DataManager::GetPetGachaLevel();
  UpdateUI();
}

void PetSummonRateLayer::Step(int levels) {
  level_ += levels;
  UpdateUI();
}

void PetSummonRateLayer::UpdateUI() {
  const auto& levels = Config().GetPetGachaConfigs();
  if (levels.empty()) return;
  levelText->SetText(TextUtility::GetI2Format("level", level_));
  // These two limits are what keeps level_ within the table, as Step itself checks nothing. They
  // rely on rows that ascend by level.
  prevLevelButton->SetInteractable(level_ > levels.front().Level);
  nextLevelButton->SetInteractable(level_ < levels.back().Level);
  const auto shown = std::ranges::find(levels, level_, &PetGachaConfig::Level);
  // A level without a row leaves the rates as they were.
  if (shown == levels.end()) return;
  for (size_t i = 0; i < rarityRateTexts.size(); ++i) {
    // The place of a text in the list is its rarity. A rate of 0.125 reads 12.5%, and a rarity
    // that the row lacks reads 0.0%.
    const auto rate = std::ranges::find(shown->RarityRates, static_cast<Rarity>(i), &RarityRate::Rarity);
    rarityRateTexts[i]->SetText(FormatLocal("{0:0.0}%", rate == shown->RarityRates.end() ? 0.0f : rate->Rate * 100));
  }
}

void LayerManager::ShowPetSummonRateLayer() { Open<PetSummonRateLayer>(LayerType::PetSummonRate); }

}  // namespace game
