/*
 * Deals the offered buffs to the cards in shuffled order and answers through the callbacks that
 * InitLayer was given. InitLayer resets the state, fills the cards and starts their entrance.
 * Choosing one card and claiming all both go through EndChoice, which takes the callbacks out and
 * closes the layer before the result is handed over. An exchange leaves the layer open and
 * replaces one offer, so offers_ and _buffUIs must keep the same order.
 */
#include "modes/boss_raid/screens/choose_buff_layer.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "engine/base/format.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/screen/layout.h"
#include "modes/boss_raid/boss_raid_mode.h"
#include "modes/boss_raid/screens/buff_texts.h"
#include "services/ad_service.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::ChooseBuffLayer)

namespace game {

namespace {

PerRun<int> claimAllUsedCount;

// A running raid brings its own count; without one the count kept here is used. Without a config
// the limit is 1. The result can fall below zero, so callers compare or clamp it.
int ClaimAllLeft() {
  const BossRaidSystemConfig* const config = Config().GetBossRaidSystemConfig();
  const Ref<BossRaidMode> raid = BossRaidMode::Instance();
  return (config ? config->MaxClaimAllBuff : 1) - (raid ? raid->ClaimAllBuffUsedCount : *claimAllUsedCount);
}

// Keeps the first of equal ids and their order: 4, 7, 4 gives 4, 7.
std::vector<int> IdsOf(const std::vector<BuffConfig>& buffs) {
  std::vector<int> ids;
  for (const BuffConfig& buff : buffs)
    if (std::ranges::find(ids, buff.Id) == ids.end()) ids.push_back(buff.Id);
  return ids;
}

}  // namespace

void ChooseBuffLayer::ResetClaimAllCount() { *claimAllUsedCount = 0; }

void ChooseBuffLayer::OnCreated() {
  LayerBase::OnCreated();
  if (_claimAllBuffsButton) _claimAllBuffsButton->Sells(&Price::Advert, [this](const Price&) { OnClaimAllClicked(); });
  BuffTexts::ShowTotal({}, _bonusUIs);
}

void ChooseBuffLayer::InitLayer(const std::vector<BuffConfig>& buffConfigs, ChosenCallback onBuffChosen,
                                RerollCallback onRerollSingle, int rerollCost, AllChosenCallback onAllBuffsChosen) {
  // BringCards may return without playing, so cards from an earlier entrance are put to rest here
  // in either case.
  entrance_.Finish();
  callbacks_ = {std::move(onBuffChosen), std::move(onRerollSingle), std::move(onAllBuffsChosen)};
  rerollCost_ = rerollCost;
  // Each opening brings a new free exchange. It must be set before ShowOffers, which passes it on
  // to the cards.
  isFreeReroll_ = true;
  offers_ = buffConfigs;
  Random::Shuffle(offers_);

  ShowClaimAllLeft();
  ShowOffers();
  const Ref<BossRaidMode> raid = BossRaidMode::Instance();
  BuffTexts::ShowTotal(raid ? std::span<const BuffConfig>(raid->ReceivedBuffs) : std::span<const BuffConfig>(),
                       _bonusUIs);
  BringCards();
}

void ChooseBuffLayer::HideLayer() {
  entrance_.Finish();
  LayerBase::HideLayer();
}

void ChooseBuffLayer::ShowClaimAllLeft() {
  const int left = ClaimAllLeft();
  if (_claimAllBuffsButton) {
    _claimAllBuffsButton->Owner().SetActive(left > 0);
    _claimAllBuffsButton->Refresh();
  }
  if (!_claimAllCountText) return;
  _claimAllCountText->SetEnabled(left > 0);
  _claimAllCountText->SetText(Format("{0} {1}", TextUtility::GetI2("ui_remain"), std::max(left, 0)));
}

void ChooseBuffLayer::ShowOffers() {
  for (size_t i = 0; i < _buffUIs.size(); ++i) {
    if (!_buffUIs[i]) continue;
    // Cards without an offer are switched off, and the entrance then skips them: two offers on
    // three cards leave the third one out.
    _buffUIs[i]->Owner().SetActive(i < offers_.size());
    if (i < offers_.size()) ShowOffer(_buffUIs[i], offers_[i]);
  }
}

void ChooseBuffLayer::ShowOffer(const Ref<BuffUI>& card, const BuffConfig& offer) {
  card->SetData(
      offer, [this](const BuffConfig& buff) { OnCardChosen(buff); },
      [this](const Ref<BuffUI>& rerolled, const BuffConfig& old) { OnCardRerolled(rerolled, old); }, rerollCost_,
      isFreeReroll_);
}

void ChooseBuffLayer::BringCards() {
  if (!Owner().IsActiveInScene()) return;
  // Cards may just have been switched on or off. The entrance takes their present positions as
  // their resting places, so the layout must be settled before it starts.
  Layout::Rebuild(*Get<RectTransform>());
  entrance_.Play(_buffUIs,
                 {.initialDelay = _buffAppearInitialDelay,
                  .duration = _buffAppearDuration,
                  .stagger = _buffAppearStaggerDelay,
                  .below = _buffAppearYOffset,
                  .startScale = _buffAppearStartScale,
                  .overshoot = _buffAppearOvershoot},
                 this);
}

ChooseBuffLayer::Callbacks ChooseBuffLayer::EndChoice() {
  // With the callbacks gone, a late click or a finished advert finds nothing to call.
  Callbacks callbacks = std::exchange(callbacks_, {});
  BuffTexts::ShowTotal({}, _bonusUIs);
  Close();
  return callbacks;
}

void ChooseBuffLayer::OnCardChosen(const BuffConfig& buff) {
  const Callbacks callbacks = EndChoice();
  if (callbacks.onBuffChosen) callbacks.onBuffChosen(buff);
}

void ChooseBuffLayer::OnCardRerolled(const Ref<BuffUI>& card, const BuffConfig& old) {
  // A copy, so the function lives on even if callbacks_ is emptied or replaced while it runs.
  const RerollCallback reroll = callbacks_.onRerollSingle;
  // Without an answer nothing changes, and a free exchange is not used up.
  const std::optional<BuffConfig> replacement = reroll ? reroll(old, IdsOf(offers_), isFreeReroll_) : std::nullopt;
  if (!replacement) return;
  // The first exchange that succeeds ends the free ones, so all cards show the price from now on,
  // not just this one.
  if (std::exchange(isFreeReroll_, false))
    for (const Ref<BuffUI>& each : _buffUIs)
      if (each) each->SetRerollCost(rerollCost_, false);
  const auto place = static_cast<size_t>(std::ranges::find(_buffUIs, card) - _buffUIs.begin());
  if (place < offers_.size()) offers_[place] = *replacement;
  ShowOffer(card, *replacement);
  card->TurnOver();
}

void ChooseBuffLayer::OnClaimAllClicked() {
  if (offers_.empty()) return;
  // The layer may be gone when the advert ends, so the reference is checked before use.
  _claimAllBuffsButton->ShowAdvert(AdsRewardedType::ADS_BOSS_RAID_CLAIM_ALL_BUFFS, [self = Ref<ChooseBuffLayer>(this)] {
    if (self) self->ClaimAll();
  });
}

void ChooseBuffLayer::ClaimAll() {
  if (!callbacks_.onAllBuffsChosen && !callbacks_.onBuffChosen) return;  // chosen while the advert came
  ++*claimAllUsedCount;
  const std::vector<BuffConfig> offers = offers_;  // whoever gets them may open the next choice
  const Callbacks callbacks = EndChoice();
  if (callbacks.onAllBuffsChosen) return callbacks.onAllBuffsChosen(offers);
  // Reached only without a callback for all; the check at the top then guarantees that
  // onBuffChosen is set.
  for (const BuffConfig& buff : offers) callbacks.onBuffChosen(buff);
}

void LayerManager::ShowChooseBuffLayer(
    const std::vector<BuffConfig>& buffConfigs, std::function<void(const BuffConfig&)> onBuffChosen,
    std::function<std::optional<BuffConfig>(const BuffConfig&, const std::vector<int>&, bool)> onRerollSingle,
    int rerollCost, std::function<void(const std::vector<BuffConfig>&)> onAllBuffsChosen) {
  Open<ChooseBuffLayer>(LayerType::ChooseBuff, buffConfigs, std::move(onBuffChosen), std::move(onRerollSingle),
                        rerollCost, std::move(onAllBuffsChosen));
  ShowTopbarLayer();  // an exchange costs gems
}

}  // namespace game
