/*
 * Runs the page that offers to continue a run. Show stores the offer and lays out the page with or
 * without it; gems and advert both end in Take, which closes the page and reports what was bought.
 * offer_ is the shared state: while it is empty, neither way of paying gives anything.
 */
#include "modes/match/second_chance.h"

#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "services/ad_service.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"

COMPONENT(game::SecondChance)

namespace game {

void SecondChance::OnCreated() {
  // Show may move the news to the place of newsOnly, so its own place is remembered for the next
  // offer.
  newsPlace_ = news->AnchoredPosition();
  gemButton->Sells([this] { return Price::Gems(offer_ ? offer_->Gems : 0); },
                   [this](const Price& price) { BuyForGems(price); });
  adButton->Sells(&Price::Advert, [this](const Price&) { WatchAdvert(); });
  leaveButton->onClick.Add(this, [this] { OnDeclined(); });
}

void SecondChance::Show(std::optional<Offer> offer) {
  offer_ = offer;
  Owner().SetActive(true);
  SoundManager::Play(sound);
  if (const auto layers = LayerManager::Instance()) layers->HideTopBarLayer();
  news->SetAnchoredPosition(offer_ ? newsPlace_ : newsOnly->AnchoredPosition());
  leaveWords->SetTerm(offer_ ? "ui_no_thanks" : "ui_ok");
  offerGroup->Owner().SetActive(offer_.has_value());
  if (offer_) ShowOffer();
  // Without an offer the empty group is dropped along with its delay, so the way out starts to
  // appear after 0.75 seconds instead of 1.3.
  reveal_.Play({{0.2f, newsGroup}, {0.25f, offer_ ? offerGroup : nullptr}, {0.25f, leaveGroup}}, 0.3f);
}

void SecondChance::ShowOffer() {
  gemWords->SetText(TextUtility::GetI2Format(words, offer_->ForGems));
  adWords->SetText(TextUtility::GetI2Format(words, offer_->ForAdvert));
}

void SecondChance::Hide() {
  offer_.reset();
  Owner().SetActive(false);
}

void SecondChance::BuyForGems(const Price& price) {
  // The offer is checked first, so no gems are spent when there is nothing to give.
  if (offer_ && DataManager::SpendGem(static_cast<float>(price.Amount))) Take(offer_->ForGems, "gem");
}

// Its reward may come when he has bought another life, or gone home.
void SecondChance::WatchAdvert() {
  adButton->ShowAdvert(AdsRewardedType::ADS_REVIVE_TOWERCLIMBING_MODE, [self = Ref<SecondChance>(this)] {
    if (self && self->offer_) self->Take(self->offer_->ForAdvert, "ad");
  });
}

void SecondChance::Take(int amount, const char* payment) {
  // Hiding comes before the news: it clears the offer, so it can't be taken twice, and a listener
  // that shows the page again doesn't have it closed behind him.
  Hide();
  OnTaken(amount, payment);
}

}  // namespace game
