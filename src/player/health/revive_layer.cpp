/*
 * Shows the wait for the respawn and offers ways to shorten it. InitLayer refreshes the prices and
 * starts the countdown, plus a second routine that reveals the skip button if the config allows
 * it. The buttons revive nobody themselves: they raise gameplay events, and the layer closes when
 * OnPlayerRevive answers or its own count ends.
 */
#include "player/health/revive_layer.h"

#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/combat.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "player/gameplay_event_manager.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "services/ad_service.h"
#include "ui/layer_manager.h"

COMPONENT(game::ReviveLayer)

namespace game {

static PlayerRespawnConfig Settings() {
  const PlayerRespawnConfig* const settings = Config().GetPlayerRespawnConfig();
  return settings ? *settings : PlayerRespawnConfig{};
}

void ReviveLayer::OnCreated() {
  LayerBase::OnCreated();
  _btnAds->Sells(&Price::Advert, [this](const Price&) { OnAdButtonClicked(); });
  // The price is a function, so the cost is read from the config whenever the button asks for it.
  // The click then spends the amount that the button hands over.
  _btnGem->Sells([] { return Price::Gems(Settings().gemCostForRevive); },
                 [this](const Price& price) { OnGemButtonClicked(price.Amount); });
  OnClick(_btnSkip, &ReviveLayer::OnSkipButtonClicked);
}

// However it came back, there is nothing left to pay for.
void ReviveLayer::RegisterEvents() { Listen(GameplayEventManager::OnPlayerRevive, &ReviveLayer::Close); }

void ReviveLayer::InitLayer(float remainingTime) {
  const PlayerRespawnConfig settings = Settings();
  _btnAds->Refresh();
  _btnGem->Refresh();
  if (_btnSkip) _btnSkip->Owner().SetActive(false);
  if (settings.enableSkipButton) Start(OfferToSkip(settings.skipButtonDelay));
  Start(CountDown(remainingTime));
}

Task<> ReviveLayer::CountDown(float duration) {
  const CancelToken token = UntilHidden();
  // Counts in whole seconds: 2 shows 2 and 1, then closes. 2.5 shows 2, 2 and 0, since halves
  // round to even, and would close after 3 seconds.
  for (float left = duration; left > 0; left -= 1) {
    if (_countdownText) _countdownText->SetText(Format("{0}", RoundHalfToEven(left)));
    co_await Seconds(1, token);
  }
  Close();
}

Task<> ReviveLayer::OfferToSkip(float delay) {
  const CancelToken token = UntilHidden();
  if (delay > 0) co_await Seconds(delay, token);
  if (_btnSkip) _btnSkip->Owner().SetActive(true);
}

void ReviveLayer::OnAdButtonClicked() {
  // The advert may end after the respawn; ReviveOnSpot ignores a character that is alive.
  _btnAds->ShowAdvert(AdsRewardedType::ADS_REVIVE_PLAYER, [] { GameplayEventManager::RevivePlayerOnSpot(); });
}

void ReviveLayer::OnGemButtonClicked(int price) {
  // The revival depends on SpendGem answering true.
  if (DataManager::SpendGem(static_cast<float>(price), GameConstant::ECONOMY_SOURCE_REVIVE_PLAYER))
    GameplayEventManager::RevivePlayerOnSpot();
}

void ReviveLayer::OnSkipButtonClicked() { GameplayEventManager::SkipRespawnCountdown(); }

void LayerManager::ShowReviveLayer(float cooldownTime) { Open<ReviveLayer>(LayerType::Revive, cooldownTime); }

}  // namespace game
