// The small panel at the edge of the world in which a boost is offered for a few seconds.
#pragma once
#include "engine/base/tween.h"
#include "ui/widgets/price_button.h"

namespace game {

struct StatOffer;

class PopupStatUI : public Component {
 public:
  void Show(const StatOffer& offer, const std::string& badge);  // what makes it special; empty: nothing
  void ShowBadge(const std::string& badge);
  void UpdateCountdown(float remainingSeconds, float duration);
  void SetInView(bool isInView);  // while something else has the player's eyes it waits
  void Hide() { SetInView(false); }

  Ref<PriceButton> BuyButton() const { return _buyButton; }
  Ref<Button> CloseButton() const { return _closeButton; }
  Vector3 Place() const;  // from which the boost flies to the hero

 private:
  Ref<SceneObject> _container;
  Ref<Image> _statIcon, _countdownFillImage;
  Ref<Text> _valueText, _countdownText, _badgeText, _originalPriceText;
  Ref<PriceButton> _buyButton;
  Ref<Button> _closeButton;
  DESCRIBE(PopupStatUI, _container, _statIcon, _countdownFillImage, _valueText, _countdownText, _badgeText,
           _originalPriceText, _buyButton, _closeButton)
  TweenHandle motion_;
};

}  // namespace game
