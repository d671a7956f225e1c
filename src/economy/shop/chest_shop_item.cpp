/*
 * Fills the cell of one chest and sells one or ten of it. SetChestID looks the chest up in the
 * configuration, keeps it in chest_ and redraws the cell; the events heard here lead back to it or
 * to the parts that count chests. The buttons hold functions that read chest_ when they are
 * called, so a chest has to be set before a price is asked for. A purchase goes through Buy and
 * the tutorial's gift through OpenTutorialChest, and both end in Reveal.
 */
#include "economy/shop/chest_shop_item.h"

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "core/game_events.h"
#include "economy/chests/chest_opening.h"
#include "economy/odds/drop_rate_data_builder.h"
#include "engine/base/register.h"
#include "playerdata/chests/chest_roll_manager.h"
#include "playerdata/data_manager.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "progression/tutorials/tutorial_layer.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::ChestShopItem)

namespace game {

void ChestShopItem::OnCreated() {
  // An empty price is how PriceOf marks the tutorial's gift, so this one button either gives or
  // sells. Ten at once are never a gift and go straight to Buy.
  _buyButtonx1->Sells([this] { return PriceOf(1); },
                      [this](const Price& price) {
                        if (price.Kind == RewardType::None)
                          OpenTutorialChest();
                        else
                          Buy(1);
                      });
  _buyButtonx10->Sells([this] { return PriceOf(10); }, [this](const Price&) { Buy(10); });
  _infoChestButton->onClick.Add(this, &ChestShopItem::ShowInfoChest);
  heard_.Add(GameEvents::OnTutorialChestRefresh, this, &ChestShopItem::Refresh);
  heard_.Add(GameEvents::OnLanguageChanged, this, &ChestShopItem::Refresh);
  heard_.Add(GameEvents::OnOwnedChestChanged, this, &ChestShopItem::OnOwnedChestChanged);
}

// ---- what it shows ----

void ChestShopItem::SetData(const IRecyclerData& row) { SetChestID(static_cast<const ShopChestData&>(row).ChestID); }

void ChestShopItem::SetChestID(int id) {
  const ConfigHolder& config = Config();
  chest_ = config.ChestDataSO ? config.ChestDataSO->GetChestDataByID(id) : nullptr;
  // With an unknown id the cell keeps its old looks and its old _chestID, but chest_ is null from
  // here on, which the other methods check before they show or sell.
  if (!chest_) return;
  // Only a change to another chest makes the buttons forget; a refresh of the same one skips this.
  if (std::exchange(_chestID, id) != id) _buyButtonx1->Forget(), _buyButtonx10->Forget();
  _chestIcon->SetSprite(chest_->ChestIcon.Load());
  _chestBackground->SetSprite(chest_->ChestBackground.Load());
  _chestNameText->SetText(TextUtility::GetI2(chest_->ChestName));
  UpdateInfoText();
  const bool isInView = Owner().IsActiveInScene() && LayerManager::Instance()->IsLayerActive(LayerType::Shop);
  // This comes again with each refresh while the gift is open and the shop is in view, so
  // listeners may hear it more than once.
  if (isInView && IsTutorialChestAvailableForFree())
    GameEvents::OnTutorialChestSpawned(_buyButtonx1->Get<RectTransform>());
  UpdateOwnedChestUI();
}

// How rare its best is depends on how far the player has come.
void ChestShopItem::UpdateInfoText() {
  constexpr int WithoutBags = 10;
  const auto& rolls = DataManager::ChestRollManager;
  const std::vector<ChestOdds> odds = rolls ? rolls->OddsOf(*chest_) : std::vector<ChestOdds>();
  // The last of the odds is taken for the best, which relies on their rising order. Without odds
  // the common rarity is named.
  const std::string best = TextUtility::GetI2(NameOf(odds.empty() ? Rarity::Common : odds.back().Rarity));
  _chestDescriptionText->SetText(TextUtility::GetI2Format(chest_->ChestDescription, best));
  const int left = rolls ? rolls->GetRemainingRollCount(_chestID) : WithoutBags;
  _textInfo->SetText(TextUtility::GetI2Format(chest_->ChestInfoTextI2, left));
}

// Quests on a screen above open chests, too.
void ChestShopItem::OnOwnedChestChanged(int chestId, int) {
  if (!chest_ || chestId != _chestID) return;
  UpdateInfoText();
  UpdateOwnedChestUI();
}

void ChestShopItem::UpdateOwnedChestUI() {
  _buyButtonx1->Refresh();
  _buyButtonx10->Refresh();
}

// Chests that the player owns, when there are enough of them; else gems.
Price ChestShopItem::PriceOf(int count) const {
  if (count == 1 && IsTutorialChestAvailableForFree()) return {};
  const int owned = DataManager::GetOwnedChestCount(_chestID);
  // Chests and gems are not mixed: with 7 owned, one costs a chest, but ten cost the full 10 *
  // GemCost.
  if (owned < count) return Price::Gems(chest_->GemCost * count);
  return {.Kind = RewardType::Chest, .Amount = count, .ItemId = _chestID, .Owned = owned};
}

void ChestShopItem::ShowInfoChest() {
  if (chest_) LayerManager::Instance()->ShowDropRateLayer(DropRateDataBuilder::BuildChestDropRateData(*chest_));
}

// ---- what it sells ----

void ChestShopItem::Buy(int count) {
  if (!chest_ || !DataManager::ChestRollManager) return;
  const std::vector<RewardItem> rewards = BuyChests(*chest_, count);
  // No rewards means that nothing was bought, so nothing is shown or announced.
  if (rewards.empty()) return;
  UpdateInfoText();
  Reveal(rewards, count);
}

void ChestShopItem::Reveal(const std::vector<RewardItem>& rewards, int count) const {
  LayerManager::Instance()->ShowOpenChestLayer(rewards, IsGolden(*chest_));
  GameEvents::OnChestShopOpened(count);
}

// ---- the first one ----

bool ChestShopItem::IsTutorialChestAvailableForFree() const {
  const auto layers = LayerManager::Instance();
  if (!chest_ || chest_->FirstGift.empty() || !layers) return false;
  const auto tutorials = layers->GetLayer(LayerType::Tutorial).As<TutorialLayer>();
  return tutorials && tutorials->CanClaimOpenChestTutorialReward();
}

// The tutorial notes within the event that its gift was taken, so both are saved together.
void ChestShopItem::OpenTutorialChest() {
  DataManager::ClaimRewards(chest_->FirstGift, GameConstant::open_chest);
  Reveal(chest_->FirstGift, 1);
  GameEvents::OnTutorialChestOpened();
  Start(DataManager::SavePlayerDataImmediately());
  // The redraw has to follow the event: before it the tutorial still counts the gift as open, and
  // the button would go on offering it.
  Refresh();
}

}  // namespace game
