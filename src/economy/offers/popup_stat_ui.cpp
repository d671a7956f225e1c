/*
 * Draws the panel of a timed boost offer and slides it into view. It keeps no time itself: its
 * owner calls Show once, then UpdateCountdown as time runs, and may hide the panel and bring it
 * back through SetInView without losing its contents.
 */
#include "economy/offers/popup_stat_ui.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "core/number_texts.h"
#include "economy/offers/stat_offer.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"

COMPONENT(game::PopupStatUI)

namespace game {

void PopupStatUI::Show(const StatOffer& offer, const std::string& badge) {
  const auto& icons = Config().RewardStatPopupIconSO;
  _statIcon->SetSprite(icons ? icons->GetIcon(offer.Boost.RewardType, 0) : nullptr);
  _valueText->SetText("+" + InfinityHelper::FormatValueVer2(offer.Boost.Quantity));
  ShowBadge(badge);
  // The old price appears only when the offer is really cheaper.
  _originalPriceText->Owner().SetActive(offer.Price < offer.OriginPrice);
  _originalPriceText->SetText(FormatLocal("{0:N0}", offer.OriginPrice));
  SetInView(true);
}

void PopupStatUI::ShowBadge(const std::string& badge) {
  // The parent is switched, so what surrounds the text goes with it.
  _badgeText->Owner().Parent()->SetActive(!badge.empty());
  _badgeText->SetText(badge);
}

void PopupStatUI::UpdateCountdown(float remainingSeconds, float duration) {
  // Rounded up, so 4.2 seconds left read "5s" and zero appears only when time is over. The bar
  // uses the same whole number: with a duration of 10 it stands at 0.5.
  const int seconds = RoundUp(remainingSeconds);
  _countdownText->SetText(FormatLocal("{0}s", seconds));
  _countdownFillImage->SetFillAmount(DivideOrZero(static_cast<float>(seconds), duration));
}

// It slides in from the edge, and the button takes no touch that was meant for the world.
void PopupStatUI::SetInView(bool isInView) {
  // Repeated calls with the same state end here and don't start the slide again.
  if (_container->IsActive() == isInView) return;
  _container->SetActive(isInView);
  motion_.Cancel();
  if (!isInView) return;
  _buyButton->Appear();
  const Ref<RectTransform> panel = _container->Get<RectTransform>();
  constexpr float Seconds = 0.35f;
  // The panel starts 1.2 of its widths aside, 360 for a width of 300, and ends at 0.
  motion_ = Tween(panel->Width() * 1.2f, 0.0f, Seconds)
                .With(Ease::OutBack)
                .EndsWith(panel)
                .Run([panel = panel.Get()](float aside) {
                  panel->SetAnchoredPosition({aside, 0});
                });
}

Vector3 PopupStatUI::Place() const { return _statIcon->Get<RectTransform>()->WorldCenter(); }

}  // namespace game
