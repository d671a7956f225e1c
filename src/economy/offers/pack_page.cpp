/*
 * Connects packs on a page with the purchase service. A view shows price and rewards and starts
 * the purchase, while the page listens for purchase changes, refreshes its views and keeps one
 * tracking session for what is on show.
 */
#include "economy/offers/pack_page.h"

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "engine/base/register.h"

COMPONENT(game::PackView)

namespace game {

void PackView::OnCreated() {
  if (buyButton) buyButton->onClick.Add(this, [this] { Purchases::Buy(packId); });
}

const IAPProduct* PackView::Pack() const {
  const auto& catalogue = Config().IAPProductSO;
  return catalogue ? catalogue->GetIAPProductByPackID(packId) : nullptr;
}

bool PackView::Show() {
  const std::string price = Purchases::PriceOf(packId);
  // An empty price means the pack can't be sold now, so it is refused before anything is written.
  if (price.empty() || !buyButton || !priceText || !rewardGroupUI) return false;
  priceText->SetText(price);
  rewardGroupUI->SetRewards(Pack()->Rewards);
  Refresh();
  return true;
}

void PackView::Refresh() const { buyButton->SetInteractable(!Purchases::IsAsking()); }

void PackPage::ReportShow(const std::string& placement, const std::string& source) {
  std::vector<std::string> products;
  for (const Ref<PackView>& view : Owner().GetAllInChildren<PackView>()) products.push_back(view->Pack()->ProductId);
  // Reporting again first ends the session before it, so a page never holds two.
  IapTrackingSessionService::EndSession(session_);
  session_ = IapTrackingSessionService::BeginSession(
      {.Placement = placement, .TriggerType = source, .ShowType = "pack"}, products);
}

void PackPage::Refresh() {
  for (const Ref<PackView>& view : Owner().GetAllInChildren<PackView>()) {
    // One pack no longer on offer closes the whole page, and the views after it are not refreshed.
    if (!Purchases::IsOffered(view->PackId())) return Close();
    view->Refresh();
  }
}

}  // namespace game
