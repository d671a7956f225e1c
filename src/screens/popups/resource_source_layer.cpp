/*
 * Shows a wanted reward and one row for each screen that leads to it. InitLayer fills the reward
 * part first, then swaps locked screens for quests and matches the result with the definitions set
 * for this layer. A click on a row goes through OpenSourceLayer, which picks the LayerManager call
 * for that screen. The reward type stays in wanted_, because the way to the shop depends on it.
 */
#include "screens/popups/resource_source_layer.h"

#include "economy/shop/shop_layer.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "playerdata/saved_lists.h"
#include "progression/features.h"
#include "ui/items/reward_texts.h"
#include "ui/layer_manager.h"

COMPONENT(game::ResourceSourceLayer)

namespace game {

// Quests bring something of everything, also before shop and modes open.
static std::vector<LayerType> OpenOnes(const std::vector<LayerType>& sources) {
  // Two shut sources end in one row: with shop and modes both locked, {Shop, GameMode} becomes
  // {QuestLayer}.
  std::vector<LayerType> open;
  for (const LayerType source : sources) {
    const bool isShut = (source == LayerType::Shop || source == LayerType::GameMode) && !Features::IsUnlocked(source);
    AddOnce(open, isShut ? LayerType::QuestLayer : source);
  }
  return open;
}

void ResourceSourceLayer::InitLayer(const RewardItem& rewardItem, const std::vector<game::LayerType>& layerTypes) {
  SetupRewardInfo(rewardItem);
  SetupSourceEntries(OpenOnes(layerTypes));
}

void ResourceSourceLayer::SetupRewardInfo(const RewardItem& reward) {
  // Set before the early return, so that an opening without a reward doesn't keep the type of the
  // one before.
  wanted_ = reward.RewardType;
  const bool isThere = wanted_ != RewardType::None;
  if (rewardInfo) rewardInfo->SetActive(isThere);
  if (!isThere) return;
  item->SetReward(reward);
  requiredQuantityText->SetText(reward.Quantity > 0 ? NumberDisplayUtility::FormatCompactValue(reward.Quantity) : "");
  // Gems with a quantity get the "not enough" line in place of their name; a quantity of 0 or less
  // shows the plain name and no number.
  const bool isTooFewGems = wanted_ == RewardType::Gem && reward.Quantity > 0;
  itemNameText->SetText(isTooFewGems ? TextUtility::GetI2("ui_not_enough_gem") : RewardName(wanted_));
  itemDescriptionText->SetText(RewardDescription(reward.RewardType));
}

void ResourceSourceLayer::SetupSourceEntries(const std::vector<game::LayerType>& layerTypes) {
  // The template itself serves as row 0, so copies are made only from the second source on. Rows
  // are kept for the next opening: after three sources, a call with one reuses the first and hides
  // the other two.
  if (sourceEntryViews_.empty()) sourceEntryViews_.push_back(sourceEntryTemplate);
  while (sourceEntryViews_.size() < layerTypes.size())
    sourceEntryViews_.push_back(Instantiate(sourceEntryTemplate, sourceEntryTemplate->Owner().Parent()));
  for (size_t i = 0; i < sourceEntryViews_.size(); ++i) {
    // Null both for a spare row and for a screen without a definition; either way the row is
    // hidden, and the other rows keep their places.
    const ResourceSourceDefinition* const source =
        i < layerTypes.size() ? ResourceSourceDefinition::Find(sourceDefinitions, layerTypes[i]) : nullptr;
    sourceEntryViews_[i]->Owner().SetActive(source);
    if (source)
      sourceEntryViews_[i]->Setup(source->Icon, source->Label,
                                  [this, type = source->LayerType] { OpenSourceLayer(type); });
  }
}

void ResourceSourceLayer::OpenSourceLayer(game::LayerType layerType) {
  LayerManager& layers = *LayerManager::Instance();
  switch (layerType) {
    // The only case that also closes this popup; the others just open their screen.
    case game::LayerType::Shop: GoToShop(); return Close();
    case game::LayerType::Inventory: return layers.ShowInventoryLayer({});
    case game::LayerType::PlayerStatInfo: return layers.ShowStatInfoLayer();
    case game::LayerType::GameMode: return layers.ShowGameModeLayer();
    case game::LayerType::BattlePass: return layers.ShowBattlePassLayer();
    case game::LayerType::MainQuest: return layers.ShowMainQuestLayer();
    default: layers.ShowLayer(layerType);
  }
}

void ResourceSourceLayer::GoToShop() const {
  LayerManager& layers = *LayerManager::Instance();
  layers.ShowShopLayer();
  // Asking for the shop doesn't prove that it opened, so the tab is chosen only once the layer is
  // reported active.
  if (wanted_ == RewardType::UpgradeStone && layers.IsLayerActive(game::LayerType::Shop))
    layers.GetLayer(game::LayerType::Shop).As<ShopLayer>()->GoToStoneTab();
}

void LayerManager::ShowResourceSourceLayer(const RewardItem& rewardItem, const std::vector<LayerType>& layerTypes) {
  Open<ResourceSourceLayer>(LayerType::ResourceSource, rewardItem, layerTypes);
}
void LayerManager::ShowResourceSourceLayer(const RewardItem& rewardItem, LayerType layerType) {
  Open<ResourceSourceLayer>(LayerType::ResourceSource, rewardItem, layerType);
}
void LayerManager::ShowResourceSourceLayer(const std::vector<LayerType>& layerTypes) {
  Open<ResourceSourceLayer>(LayerType::ResourceSource, layerTypes);
}

}  // namespace game
