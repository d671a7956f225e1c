// "You fell": while the time until the respawn runs down, the player may pay to go on at once where it fell, or skip
// the wait. The respawn itself is the work of PlayerRespawnMonitor.
#pragma once
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "ui/layer_base.h"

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
  void OnGemButtonClicked();
  void OnSkipButtonClicked();

  Ref<Text> _countdownText, _gemCostText;
  Ref<Button> _btnAds, _btnGem, _btnSkip;
  DESCRIBE_MORE(ReviveLayer, LayerBase, _countdownText, _gemCostText, _btnAds, _btnGem, _btnSkip)
};

}  // namespace game
