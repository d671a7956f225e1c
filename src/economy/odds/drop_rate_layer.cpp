/*
 * Fills the popup of odds from data that is already computed and worded. The layer hands each
 * category to a view placed in it beforehand, the view fills its items from a pool, and each item
 * adds its chance to the usual picture of a reward. Nothing is worked out here except colours and
 * what is visible.
 */
#include "economy/odds/drop_rate_layer.h"

#include "config/config_holder.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::DropRateItemUI)
COMPONENT(game::DropRateCategoryView)
COMPONENT(game::DropRateLayer)

namespace game {

// ---- an item ----

void DropRateItemUI::SetDropRateItem(const RewardItem& rewardItem, float dropRate) {
  SetReward(rewardItem);
  txtDropRate->SetText(FormatLocal("{0:0.##}%", dropRate));
  const auto rarity = static_cast<size_t>(rewardItem.Rarity);
  // A rarity beyond the end of the colour list gets the default colour instead of reading past it.
  txtDropRate->SetColor(rarity < colors.size() ? colors[rarity] : Color());
}

// ---- a section ----

void DropRateCategoryView::Show(const DropRateCategoryData& categoryData) {
  txtCategoryName->SetText(categoryData.CategoryName);
  const std::string& rate = categoryData.OverallRateText;
  txtOverallRate->SetText(rate.empty() ? "" : TextUtility::GetI2Format("ui_overall_rate", rate));
  // The first item stands for the whole section, as its items share one rarity. This needs a list
  // that is not empty.
  rank->SetSprite(Config().GetRarityTitleSprite(categoryData.Items.front().Reward.Rarity));
  items_.BeginSetup();
  for (const DropRateItemData& item : categoryData.Items) items_.Get(true)->SetDropRateItem(item.Reward, item.DropRate);
  items_.EndSetup();
}

// ---- the popup ----

void DropRateLayer::InitLayer(const GenericDropRatePopupData& popupData) {
  txtPopupTitle->SetText(popupData.PopupTitle);
  txtFooterNote->SetText(popupData.FooterNote);
  txtFooterNote->Owner().SetActive(!popupData.FooterNote.empty());
  const auto show = [](DropRateCategoryView& view, const DropRateCategoryData* category) {
    view.Owner().SetActive(category);
    if (category) view.Show(*category);
  };
  // The number of views is fixed. Those without a category are hidden, so nothing stays from an
  // earlier popup, and categories beyond the last view are not shown.
  for (size_t i = 0; i < lstCategoryViews.size(); ++i)
    show(*lstCategoryViews[i], i < popupData.Categories.size() ? &popupData.Categories[i] : nullptr);
  show(*upgradeStoneCategoryView, popupData.UpgradeStoneCategory ? &*popupData.UpgradeStoneCategory : nullptr);
  // A scroll still under way is stopped before the list returns to its start, or it could carry
  // the content off again.
  list->StopMovement();
  list->Content()->SetAnchoredPosition({});
}

void LayerManager::ShowDropRateLayer(const GenericDropRatePopupData& data) {
  Open<DropRateLayer>(LayerType::DropRateLayer, data);
}

}  // namespace game
