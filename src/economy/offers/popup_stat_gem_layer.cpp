/*
 * Asks once more before a boost is bought for gems. InitLayer keeps the offer with its callback
 * and fills the texts, and the button reads its price from that copy. A purchase closes the popup
 * and then runs the callback, which does the rest.
 */
#include "economy/offers/popup_stat_gem_layer.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "core/number_texts.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "ui/items/equipment_stat_bonus_formatter.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::PopupStatGemLayer)

namespace game {

void PopupStatGemLayer::OnCreated() {
  LayerBase::OnCreated();
  // The price is asked for through a function because no offer is known yet when the layer is
  // created. InitLayer therefore stores the data first and refreshes the button last.
  _buyButton->Sells([this] { return Price::Gems(data_.Offer.Price); }, [this](const Price&) { OnBuyClicked(); });
}

void PopupStatGemLayer::InitLayer(const PopupStatGemLayerData& data) {
  data_ = data;
  const RewardItem& boost = data.Offer.Boost;
  const auto& icons = Config().RewardStatPopupIconSO;
  _icon->SetSprite(icons ? icons->GetIcon(boost.RewardType, 0) : nullptr);
  // The cast relies on boosts having the same numbers in RewardType and StatType.
  nameText->SetText(
      TextUtility::GetI2(EquipmentStatBonusFormatter::GetStatName(static_cast<StatType>(boost.RewardType))));
  _quantityText->SetText(InfinityHelper::FormatValueVer2(boost.Quantity));
  _originPriceText->SetText(FormatLocal("{0:N0}", data.Offer.OriginPrice));
  const float saved = static_cast<float>(data.Offer.OriginPrice - data.Offer.Price) * 100;
  // From 200 down to 150 gems, 50 * 100 / 200 gives 25. An original price of zero gives 0 instead
  // of a division by zero.
  const float percent = DivideOrZero(saved, static_cast<float>(data.Offer.OriginPrice));
  _discountLabelText->SetText(TextUtility::GetI2Format("ui_sale_off", RoundHalfToEven(percent)));
  _buyButton->Refresh();
}

void PopupStatGemLayer::OnBuyClicked() {
  Close();
  data_.OnBuy();
}

void LayerManager::ShopPopupStatGemLayer(const PopupStatGemLayerData& data) {
  Open<PopupStatGemLayer>(LayerType::StatGemLayer, data);
  ShowTopbarLayer();
}

}  // namespace game
