// Whether adverts may come between. The configuration has checkpoints by the account's age. What each of them means for
// a player is decided once, when he reaches it: who watches many adverts of his own will gets no others.
#include <algorithm>
#include <optional>

#include "config/config_holder.h"
#include "config/records/advertising.h"
#include "core/date_time_helper.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "economy/offers/no_force_ads_offer_layer.h"
#include "engine/base/blanks.h"
#include "engine/base/time.h"
#include "kinds/no_force_ads_offer_display_mode.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/wallet/data_manager_purchases.h"
#include "save/records/player_data.h"
#include "services/ad_service.h"
#include "services/adverts/ad_manager.h"
#include "services/purchases.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

using Evaluation = InterstitialAdsCheckpointEvaluationData;
using Mode = NoForceAdsOfferDisplayMode;

constexpr int64_t RolloutDay = 20'691;  // 2026-08-26: accounts count as no older

int64_t LocalDay(int64_t utcSeconds) {
  return DataManager::GetDayIndex(utcSeconds + Clock::LocalOffsetSeconds(utcSeconds));
}

std::optional<int> AccountAgeDay(const PlayerData& player) {
  const Moment created = DateTimeHelper::ToDefaultDateTime(player.CreateTimeString);
  const int64_t today = LocalDay(Clock::UtcSeconds());
  if (created.ticks <= DateTimeHelper::MinDateTime.ticks || today < RolloutDay) return std::nullopt;
  const int64_t start = DataManager::GetDayIndex((created.ticks - UnixEpochTicks) / TicksPerSecond);
  return static_cast<int>(std::max<int64_t>(today - std::max(start, RolloutDay), 0));
}

// The latest that this age has reached; of several the first.
const InterstitialAdsCheckpointRule* ActiveRule(const InterstitialAdsRuleConfigData& rules, int age) {
  const InterstitialAdsCheckpointRule* active = nullptr;
  for (const InterstitialAdsCheckpointRule& rule : rules.Checkpoints)
    if (rule.Day <= age && (!active || rule.Day > active->Day)) active = &rule;
  return active;
}

Saved<Evaluation> FindEvaluation(std::string_view checkpoint) {
  for (const Saved<Evaluation>& evaluation : DataManager::PlayerData->AdsData->InterstitialAdsCheckpointEvaluations)
    if (evaluation && evaluation->CheckpointId == checkpoint) return evaluation;
  return {};
}

Saved<Evaluation> Evaluate(const InterstitialAdsCheckpointRule& rule) {
  if (const Saved<Evaluation> known = FindEvaluation(rule.CheckpointId)) return known;
  AdsPlayerData& adverts = *DataManager::PlayerData->AdsData;
  const Saved<Evaluation> evaluation =
      Evaluation{.CheckpointId = rule.CheckpointId,
                 .IsEnabled = rule.LifetimeRewardedThreshold >= adverts.LifetimeRewardedAdCount};
  adverts.InterstitialAdsCheckpointEvaluations.push_back(evaluation);
  DataManager::SavePlayerDataByCooldown();
  return evaluation;
}

// The rule by which this player is shown adverts now, if he is.
const InterstitialAdsCheckpointRule* RuleNow() {
  const InterstitialAdsRuleConfigData* const rules = Config().GetInterstitialAdsRuleConfig();
  const auto& player = DataManager::PlayerData;
  if (!rules || !player || !player->AdsData || DataManager::PlayerHasPurchasedAnyProduct()) return nullptr;
  const std::optional<int> age = AccountAgeDay(*player);
  const InterstitialAdsCheckpointRule* const rule = age ? ActiveRule(*rules, *age) : nullptr;
  const bool isUsable = rule && !IsBlank(rule->CheckpointId) && rule->IntervalSeconds >= 1;
  return isUsable && Evaluate(*rule)->IsEnabled ? rule : nullptr;
}

// ---- the offer to do without them ----

Mode ModeAfter(std::string_view checkpoint) {
  return checkpoint == "d4" ? Mode::SmallDeal : checkpoint == "d10" ? Mode::Both : Mode::None;
}

// By itself it comes once for each checkpoint, after an advert that the player has seen. One that was so late that he is
// in a game mode by now leaves it to the next.
void OfferNone() {
  if (GameMode::IsAway()) return;
  const auto layers = LayerManager::Instance();
  const InterstitialAdsCheckpointRule* const rule = RuleNow();
  const Saved<Evaluation> evaluation = rule ? FindEvaluation(rule->CheckpointId) : nullptr;
  if (!layers || !evaluation || evaluation->HasShownNoForceAdsOffer || !layers->ShowNoForceAdsOffer(Mode::Both)) return;
  evaluation->HasShownNoForceAdsOffer = true;
  DataManager::SavePlayerDataByCooldown();
  GameEvents::OnNoForceAdsOfferStateChanged();
}

}  // namespace

bool AdService::IsInterstitialAdsEnabled() {
  const InterstitialAdsRuleConfigData* const rules = Config().GetInterstitialAdsRuleConfig();
  return rules && rules->IsInterstitialAdsEnabled;
}

bool AdService::TryGetInterstitialIntervalSeconds(int& intervalSeconds) {
  const InterstitialAdsCheckpointRule* const rule = RuleNow();
  intervalSeconds = rule ? rule->IntervalSeconds : 0;
  return rule != nullptr;
}

bool AdService::TryShowInterstitial(const std::string& placement, const Callback& onClose) {
  if (!IsInterstitialAdsEnabled() || GameMode::IsInGameMode()) return false;
  BaseAdManager& adverts = AdmobManager::Instance();
  adverts.OnInterstitialClosed.Remove(&OfferNone);
  adverts.OnInterstitialClosed.Add(&OfferNone);
  const auto isShown = std::make_shared<bool>(false);
  const auto close = [isShown, onClose] {
    if (*isShown && onClose) onClose();
  };
  return *isShown = adverts.TryRequestShowInterstitial(placement, close);
}

bool AdService::TryGetNoForceAdsOfferDisplayMode(Mode& displayMode) {
  displayMode = Mode::None;
  const InterstitialAdsRuleConfigData* const rules = Config().GetInterstitialAdsRuleConfig();
  const auto& player = DataManager::PlayerData;
  const bool canBuy =
      Purchases::IsOffered(NoForceAdsOfferLayer::SmallDealPackId) && !DataManager::PlayerHasPurchasedAnyProduct();
  if (!canBuy || !IsInterstitialAdsEnabled() || !player || !player->AdsData) return false;
  if (Config().IsStoreChecking()) return displayMode = Mode::Both, true;  // who reviews the app sees all that it sells
  int latest = -1;
  for (const InterstitialAdsCheckpointRule& rule : rules->Checkpoints) {
    const Saved<Evaluation> evaluation = FindEvaluation(rule.CheckpointId);
    const Mode mode = ModeAfter(rule.CheckpointId);
    if (mode == Mode::None || rule.Day <= latest || !evaluation || !evaluation->IsEnabled ||
        !evaluation->HasShownNoForceAdsOffer)
      continue;
    latest = rule.Day, displayMode = mode;
  }
  return displayMode != Mode::None;
}

}  // namespace game
