// "You fell": while the time until the respawn runs down, the player may pay to go on at once where it fell, or skip
// the wait. The respawn itself is the work of PlayerRespawnMonitor.
#pragma once
#include "ui/layer_base.h"
#include "ui/widgets/price_button.h"

namespace game {

class ReviveLayer final : public LayerBase {
 public:
  void InitLayer(float remainingTime);  // seconds
  void RegisterEvents() override;

  void OnCreated() override;

 private:
  Task<> CountDown(float duration);
  Task<> OfferToSkip(float delay);
  void OnAdButtonClicked();
  void OnGemButtonClicked(int price);
  void OnSkipButtonClicked();

  Ref<Text> _countdownText;
  Ref<PriceButton> _btnAds, _btnGem;
  Ref<Button> _btnSkip;
  DESCRIBE_MORE(ReviveLayer, LayerBase, _countdownText, _btnAds, _btnGem, _btnSkip)
};

}  // namespace game
