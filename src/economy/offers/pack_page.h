// Screens with packs for money. A page goes as soon as the player can't buy what is on it any more.
#pragma once
#include "analytics/iap_tracking_session_service.h"
#include "services/purchases.h"
#include "ui/items/reward_group_ui.h"
#include "ui/layer_base.h"

namespace game {

struct IAPProduct;

// What is in a pack, and its price in the store's own words. A touch on that needs no second thought: the store asks.
class PackView : public Component {
 public:
  int PackId() const { return packId; }
  const IAPProduct* Pack() const;
  bool Show();  // false when he can't buy it
  void Refresh() const;
  void OnCreated() override;

 private:
  int packId = 0;
  Ref<Button> buyButton;
  Ref<Text> priceText;
  Ref<RewardGroupUI> rewardGroupUI;
  DESCRIBE(PackView, packId, buyButton, priceText, rewardGroupUI)
};

class PackPage : public LayerBase {
 public:
  void RegisterEvents() override { Listen(Purchases::OnChanged, &PackPage::Refresh); }
  void UnRegisterEvents() override { IapTrackingSessionService::EndSession(std::exchange(session_, nullptr)); }

 protected:
  // Once its packs are shown. `source`: what opened it, "click" or "popup".
  void ReportShow(const std::string& placement, const std::string& source);

 private:
  void Refresh();
  IapTrackingSessionService::Context session_;
};

}  // namespace game
