/*
 * Answers a screen's wish for a rewarded advert, either with a ticket or with a video. A ticket is
 * tried first and runs both callbacks before the call returns; otherwise the advert manager gets
 * them and calls them later. Whatever stands in the way of a video ends in Refuse, which tells the
 * player and gives the false that the caller passes on.
 */
#include "services/ad_service.h"

#include "config/records/reward_item.h"
#include "core/game_config.h"
#include "engine/base/log.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "services/adverts/ad_manager.h"
#include "services/adverts/interstitial_schedule.h"
#include "services/platform/outside_services.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

namespace game {

namespace {

// Returns false in every case, so that a caller can refuse and return in one expression. Without a
// LayerManager the player is told nothing.
bool Refuse(std::string_view reason) {
  if (const auto layers = LayerManager::Instance()) layers->ShowFeedbackLayer(TextUtility::GetI2(reason));
  return false;
}

void TellThatItFailed() { Refuse("ui_no_ads"); }

bool ShowVideo(const std::string& placement, const AdService::Callback& onRewarded,
               const AdService::Callback& onClosed) {
  if (GameConfig::NoInternet()) return Refuse("ui_no_internet");
  BaseAdManager& adverts = AdmobManager::Instance();
  const auto close = [onClosed] {
    InterstitialSchedule::BeginAnew();  // who has just watched one is left alone for a while
    if (onClosed) onClosed();
  };
  // Removed first, so that repeated requests leave one registration and a failure is told once. It
  // is done at each request because the manager may be a new one since the last.
  adverts.OnVideoFailedToShow.Remove(&TellThatItFailed);
  adverts.OnVideoFailedToShow.Add(&TellThatItFailed);
  // Refuse runs only when the request gave false.
  return adverts.TryRequestShowRewardedVideo(placement, onRewarded, close) || Refuse("ui_no_ads");
}

}  // namespace

std::string AdsRewardedType::GetAdStatPlacement(RewardType stat) {
  switch (stat) {
    case RewardType::MaxHealth: return "ad_stat_hp";
    case RewardType::HealthRegen: return "ad_stat_hp_regen";
    case RewardType::Attack: return "ad_stat_dmg";
    case RewardType::StrikeAttack: return "ad_stat_dmg_strike";
    case RewardType::PierceAttack: return "ad_stat_dmg_pierce";
    case RewardType::SlashAttack: return "ad_stat_dmg_slash";
    case RewardType::MagicAttack: return "ad_stat_dmg_magic";
    case RewardType::Defense: return "ad_stat_def";
    case RewardType::StrikeDefense: return "ad_stat_def_strike";
    case RewardType::PierceDefense: return "ad_stat_def_pierce";
    case RewardType::SlashDefense: return "ad_stat_def_slash";
    case RewardType::MagicDefense: return "ad_stat_def_magic";
    // Any other type shares the general placement.
    default: return AD_STAT;
  }
}

// A ticket counts without internet too, and then the advert manager isn't asked at all.
bool AdService::HasRewarded() {
  return DataManager::GetSkipAdsTicketCount() > 0 ||
         (!GameConfig::NoInternet() && AdmobManager::Instance().IsRewardedVideoLoaded());
}

bool AdService::ExpectsRewarded() {
  return DataManager::GetSkipAdsTicketCount() > 0 ||
         (!GameConfig::NoInternet() && AdmobManager::Instance().IsRewardedVideoExpected());
}

void AdService::TellIfThereIsNone() {
  if (!HasRewarded()) Refuse(GameConfig::NoInternet() ? "ui_no_internet" : "ui_no_ads");
}

// Where there are no adverts only a ticket helps.
bool AdService::TakesTicket() { return DataManager::GetSkipAdsTicketCount() > 0 || !OutsideServices::Now().Adverts; }

bool AdService::TryShowRewarded(const std::string& placement, const Callback& onVideoRewarded,
                                const Callback& onVideoClosed) {
  // With one ticket left, this call spends it and shows no video; the next call finds none and
  // goes to ShowVideo.
  if (!DataManager::TrySpendSkipAdsTicket(1, placement)) return ShowVideo(placement, onVideoRewarded, onVideoClosed);
  try {
    if (onVideoRewarded) onVideoRewarded();
  } catch (...) {
    // The ticket is already spent here. The exception stops at the log, so onVideoClosed still
    // runs and the caller gets true.
    Log::Exception("[AdService] the reward failed");
  }
  if (onVideoClosed) onVideoClosed();
  return true;
}

}  // namespace game
