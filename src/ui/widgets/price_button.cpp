/*
 * Puts a price on a button and asks for that price again at each touch before the deal goes
 * through. Sells stores the two callbacks, Refresh fetches a price, keeps it in shown_ and
 * redraws, and OnClicked compares the fresh price with the one that stood there. changedAt_ marks
 * the last change in the screen's own seconds, and touches that come too soon after it are
 * dropped. Nothing is shown or sold until Sells and a Refresh have both been called, in either
 * order.
 */
#include "ui/widgets/price_button.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "services/ad_service.h"
#include "services/adverts/ad_manager.h"
#include "ui/ask.h"
#include "ui/layer_base.h"
#include "ui/text_utility.h"

COMPONENT(game::PriceButton)

namespace game {
namespace {

// The order of the cases matters. A watched advert also has a kind and an amount of 1, so it must
// be caught before the plain number. With 3 owned of 10 the result is a tinted "3/10"; with 10 of
// 10 it is untinted.
std::string TextOf(const Price& price) {
  if (price.Kind == RewardType::None) return TextUtility::GetI2("free");
  if (price.IsWatched) return TextUtility::GetI2("ui_watch");
  if (!price.Owned) return FormatLocal("{0:N0}", price.Amount);
  const bool isEnough = *price.Owned >= price.Amount;
  return Format(isEnough ? "{0}/{1}" : "<color=#ffb0a4>{0}</color>/{1}",
                NumberDisplayUtility::FormatCompactValue(*price.Owned),
                NumberDisplayUtility::FormatCompactValue(price.Amount));
}

// For a price of 50 gems and 30 owned this gives 20. Other kinds, and gems that suffice, give 0.
int MissingGems(const Price& price) {
  const int owned = DataManager::GetCurrencyAmount(RewardType::Gem);
  return price.Kind == RewardType::Gem && price.Amount > owned ? price.Amount - owned : 0;
}

}  // namespace

// The kind is the ticket in both cases, so IsWatched alone tells an advert from a ticket. Going
// from one to the other therefore counts as a price of another kind.
Price Price::Advert() {
  return {.Kind = RewardType::SkipAdsTicket,
          .Amount = 1,
          .CanBeHad = AdService::HasRewarded(),
          .IsWatched = !AdService::TakesTicket()};
}

void PriceButton::OnChecked() {
  if (!button) button = Get<Button>();
}
void PriceButton::OnCreated() { button->onClick.Add(this, &PriceButton::OnClicked); }

void PriceButton::Sells(std::function<Price()> price, std::function<void(const Price&)> deal) {
  price_ = std::move(price), deal_ = std::move(deal);
  if (isAwaited_) Refresh();  // a list fills its rows before they are awake
}

// ---- what it shows ----

void PriceButton::Refresh() {
  // Set before the check for a price, so that a Refresh that came too early is made up for by
  // Sells.
  isAwaited_ = true;
  if (!price_) return;
  const Price now = price_();
  // The first price has nothing to differ from, so it leaves changedAt_ alone.
  const bool isOther = shown_ && !now.TakesTheSameAs(*shown_);
  // While the player is clicking, a step from 10 to 20 gems doesn't restart the waiting time; a
  // step from gems to a ticket does. A price that becomes free doesn't either, as nothing can be
  // lost by it.
  const bool isMoreOfTheSame = isOther && now.IsOfOneKindWith(*shown_) && Touches::IsClicking();
  if (isOther && !isMoreOfTheSame && now.Kind != RewardType::None) changedAt_ = SecondsSeen();
  shown_ = now;
  if (now.IsWatched) HearOfAdverts();
  Show();
}

void PriceButton::Appear() {
  Refresh();
  changedAt_ = SecondsSeen();
}

void PriceButton::Show() {
  button->SetInteractable(shown_->CanBeHad && !isAdvertShown_);
  ShowLook();
  if (amount) amount->SetText(TextOf(*shown_));
  if (!icon) return;
  icon->Owner().SetActive(shown_->Kind != RewardType::None);
  // Without a sign the icon keeps the picture it had.
  if (const Ref<Sprite> sign = Sign()) icon->SetSprite(sign);
}

Ref<Sprite> PriceButton::Sign() const {
  if (shown_->IsWatched) return advertSign;
  const auto& icons = Config().RewardItemSO;
  return icons ? icons->GetIcon(shown_->Kind, shown_->ItemId) : nullptr;
}

// Adverts take a while to be ready, and go with the network.
void PriceButton::HearOfAdverts() {
  // Refresh comes here for each advert price, but the handlers must be added once.
  if (std::exchange(hearsOfAdverts_, true)) return;
  AdmobManager::Instance().OnVideoLoaded.Add(this, &PriceButton::OnAdvertReady);
  GameEvents::OnServerTimeSynced.Add(this, [this](int64_t) { OnAdvertReady(); });  // also when the network is back
}
void PriceButton::OnAdvertReady() {
  if (shown_ && shown_->IsWatched) Refresh();
}

void PriceButton::ShowLook() {
  const Ref<Image> image = Get<Image>();
  if (!image) return;
  // Taken before the first SetSprite below. Later the image may already wear the free or the
  // ticket look, and that would be kept as the usual one.
  if (!usualLook_) usualLook_ = image->GetSprite();
  const bool isFree = shown_->Kind == RewardType::None, isForTicket = shown_->Kind == RewardType::SkipAdsTicket;
  const Ref<Sprite> look = isFree ? freeLook : isForTicket ? ticketLook : usualLook_;
  image->SetSprite(look ? look : usualLook_);
}

// ---- what it sells ----

void PriceButton::OnClicked() {
  if (!shown_ || !HasBeenSeen()) return;
  // A copy, because Refresh overwrites shown_.
  const Price seen = *shown_;
  Refresh();
  // If 50 gems were seen and it now takes 60, nothing is sold: the button already shows 60, the
  // waiting time starts again, even in the middle of clicking, and listeners are told.
  if (!shown_->TakesTheSameAs(seen)) {
    changedAt_ = SecondsSeen();
    return WasOutdated();
  }
  // TakesTheSameAs doesn't compare CanBeHad, so the same price may have become unavailable since
  // it was drawn.
  if (!shown_->CanBeHad) return shown_->IsWatched ? AdService::TellIfThereIsNone() : void();
  if (const int missing = MissingGems(seen); missing > 0) return OfferGems(missing);
  deal_(seen);
}

double PriceButton::SecondsSeen() const {
  const Ref<LayerBase> screen = Owner().GetInParents<LayerBase>();
  return screen ? screen->SecondsSeen() : 0;
}
bool PriceButton::HasBeenSeen() const {
  const Ref<LayerBase> screen = Owner().GetInParents<LayerBase>();
  return !screen || screen->HasHadTimeToSee(changedAt_);
}

void PriceButton::ShowAdvert(const std::string& placement, const std::function<void()>& onRewarded,
                             std::function<void()> onClosed) {
  // The button may be gone when the advert ends, hence the check of self; onClosed is called
  // regardless.
  const auto onEnd = [self = Ref<PriceButton>(this), onClosed = std::move(onClosed)] {
    if (self) self->EndAdvert();
    if (onClosed) onClosed();
  };
  // Show reads this flag, so a Refresh during the advert can't enable the button again. EndAdvert
  // must clear it before its own Refresh for the same reason.
  isAdvertShown_ = true;
  button->SetInteractable(false);
  if (!AdService::TryShowRewarded(placement, onRewarded, onEnd)) EndAdvert();
}
void PriceButton::EndAdvert() {
  isAdvertShown_ = false;
  Refresh();
}

}  // namespace game
