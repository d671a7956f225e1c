// "Do you want that?": a boost that was offered for gems, once more, with what it costs now and in the shop.
#pragma once
#include <functional>

#include "economy/offers/stat_offer.h"
#include "ui/layer_base.h"
#include "ui/widgets/price_button.h"

namespace game {

struct PopupStatGemLayerData {
  StatOffer Offer;
  std::function<void()> OnBuy;
};

class PopupStatGemLayer : public LayerBase {
 public:
  void InitLayer(const PopupStatGemLayerData& data);
  void OnCreated() override;

 private:
  void OnBuyClicked();
  Ref<Image> _icon;
  Ref<Text> nameText, _quantityText, _originPriceText, _discountLabelText;
  Ref<PriceButton> _buyButton;
  DESCRIBE_MORE(PopupStatGemLayer, LayerBase, _icon, nameText, _quantityText, _originPriceText, _discountLabelText,
                _buyButton)
  PopupStatGemLayerData data_;
};

}  // namespace game
