/*
 * Passes the game's reports on to every registered analytics provider. Most public methods first
 * check the ids, names or amounts they need and silently drop a report that lacks them; then they
 * hand a member pointer of ITrackingProvider to Tell, which makes that call on each provider in
 * the order they were added. User properties are also remembered, so that a provider added later
 * still learns them. Other reports are not kept, so a provider misses whatever was told before it
 * came. The two attribution texts are only stored here and handed out by reference.
 */
#include "analytics/tracking_service.h"

#include <algorithm>
#include <map>

#include "analytics/ad_impression_data.h"
#include "analytics/iap_tracking_data.h"
#include "analytics/tracking_event.h"
#include "config/records/equipment_kinds.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "playerdata/data_manager.h"

namespace game {
namespace {

PerRun<std::vector<std::shared_ptr<ITrackingProvider>>> providers;
// One value for each name, the latest. A provider that comes later gets them in the order of their
// names, not in the order they were set.
PerRun<std::map<std::string, std::string>> userProperties;
// Both start as "unknown_dev", so whoever reads them before an answer has come gets a text that
// isn't empty.
PerRun<std::string> creative(TrackingService::UnknownAttribution), adGroup(TrackingService::UnknownAttribution);

// One that fails stops no other, nor the game.
template <class... Parameters, class... Arguments>
void Tell(void (ITrackingProvider::*report)(Parameters...), const Arguments&... arguments) {
  // This walks the live list, so a provider must not call AddProvider from within a report:
  // push_back may move the elements under the loop.
  for (const auto& provider : *providers) {
    // The try stands inside the loop. With three providers, of which the first throws, the other
    // two are still told.
    try {
      (provider.get()->*report)(arguments...);
    } catch (...) {
      Log::Exception("[TrackingService] a report failed");
    }
  }
}

// Checks that there is at least one stat and that each has a name. The test for an empty list is
// needed because none_of is true for one. The values are not looked at, so a stat of 0 passes.
bool AreNamed(const std::vector<CachedFloatParameter>& stats) {
  return !stats.empty() && std::ranges::none_of(stats, &std::string::empty, &CachedFloatParameter::Name);
}

}  // namespace

// The caller gets the stored text itself: assigning to the result changes what later callers read.
std::string& TrackingService::AttributionCreative() { return *creative; }
std::string& TrackingService::AttributionAdGroup() { return *adGroup; }

// The provider must not be null, as it is called here and in each later report without a test.
void TrackingService::AddProvider(std::shared_ptr<ITrackingProvider> provider) {
  // This goes straight to the provider and not through Tell, so an exception reaches the caller,
  // and the provider is then not added.
  for (const auto& [name, value] : *userProperties) provider->SetUserProperty(name, value);
  // Moved only now, since the loop above still needs the pointer.
  providers->push_back(std::move(provider));
}

void TrackingService::TrackEventWithoutParam(const std::string& eventName) {
  if (!eventName.empty()) Tell(&ITrackingProvider::TrackEventWithoutParam, eventName);
}

// An empty value is stored and passed on like any other; only an empty name is refused. The value
// is stored before the providers are told, so one that comes later learns it even if a present one
// fails.
void TrackingService::SetUserProperty(const std::string& name, const std::string& value) {
  if (name.empty()) return;
  (*userProperties)[name] = value;
  Tell(&ITrackingProvider::SetUserProperty, name, value);
}

void TrackingService::TrackSelectCharacter(const std::string& characterId, const std::string& characterName) {
  if (characterId.empty() || characterName.empty()) return;
  Tell(&ITrackingProvider::TrackSelectCharacter, characterId, characterName);
}

// The parameters hide the stored creative and adGroup of the same names, so what is sent is what
// the caller gives, not the stored attribution. Empty texts go through too.
void TrackingService::TrackAttributionShowCharacter(const std::string& creative, const std::string& adGroup,
                                                    int isDefault) {
  Tell(&ITrackingProvider::TrackAttributionShowCharacter, creative, adGroup, isDefault);
}

// ---- what the player has ----

void TrackingService::TrackUpgradeSlot(int slotId, int level) {
  // Slots count from 0, so only negative ids are dropped. The level is passed on unchecked.
  if (slotId >= 0) Tell(&ITrackingProvider::TrackUpgradeSlot, slotId, level);
}

void TrackingService::TrackMergeRarity(bool isAutoMerge, EquipmentType type,
                                       const ITrackingProvider::RarityValues& before,
                                       const ITrackingProvider::RarityValues& after) {
  // Only the type decides. The texts for the six rarities go out as they are, empty ones included.
  if (type != EquipmentType::None) Tell(&ITrackingProvider::TrackMergeRarity, isAutoMerge, type, before, after);
}

void TrackingService::TrackEarnWeapon(int weaponId, const std::string& source) {
  // Ids start at 1 here, unlike those of slots: 0 is dropped.
  if (weaponId >= 1 && !source.empty()) Tell(&ITrackingProvider::TrackEarnWeapon, weaponId, source);
}

void TrackingService::TrackEarnArmor(int armorId, const std::string& source) {
  if (armorId >= 1 && !source.empty()) Tell(&ITrackingProvider::TrackEarnArmor, armorId, source);
}

void TrackingService::TrackEarnVirtualCurrency(const std::string& name, int value, int balanceBefore, int balanceAfter,
                                               const std::string& source) {
  // The balances are passed on as given and not compared with the value: 50 earned with 100 before
  // and 150 after is the caller's sum to get right.
  if (value < 1 || name.empty() || source.empty()) return;
  Tell(&ITrackingProvider::TrackEarnVirtualCurrency, name, value, balanceBefore, balanceAfter, source);
}

void TrackingService::TrackSpendVirtualCurrency(const std::string& name, int value, int balanceBefore, int balanceAfter,
                                                const std::string& source) {
  // What is spent is given as a positive amount too. Going from 100 to 70 is a value of 30; a
  // value of -30 would be dropped.
  if (value < 1 || name.empty() || source.empty()) return;
  Tell(&ITrackingProvider::TrackSpendVirtualCurrency, name, value, balanceBefore, balanceAfter, source);
}

// ---- what it does ----

void TrackingService::TrackAutoPlayStart(const std::string& autoSessionId, const std::string& autoMode, int autoIndex,
                                         int remainingAutoTime) {
  // Only the session id is required. An empty mode is still reported.
  if (autoSessionId.empty()) return;
  Tell(&ITrackingProvider::TrackAutoPlayStart, autoSessionId, autoMode, autoIndex, remainingAutoTime);
}

void TrackingService::TrackAutoPlayEnd(const std::string& autoSessionId, int autoDuration, const std::string& autoMode,
                                       int autoIndex, int remainingAutoTime, const std::string& endReason) {
  // The same test as at the start, so a session without an id gives neither report. An empty
  // endReason doesn't hold it back.
  if (autoSessionId.empty()) return;
  Tell(&ITrackingProvider::TrackAutoPlayEnd, autoSessionId, autoDuration, autoMode, autoIndex, remainingAutoTime,
       endReason);
}

void TrackingService::TrackCompleteFeature(const std::string& feature, const std::string& missionId, int value,
                                           const std::string& currency) {
  // The value and the currency are not checked, so a mission with a value of 0 or no currency is
  // still reported.
  if (feature.empty() || missionId.empty()) return;
  Tell(&ITrackingProvider::TrackCompleteFeature, feature, missionId, value, currency);
}

void TrackingService::TrackClickEarnRwFeature(const std::string& feature, const std::string& missionId, int value,
                                              const std::string& currency) {
  // The same condition as in TrackCompleteFeature: a mission that passes there passes here as
  // well.
  if (feature.empty() || missionId.empty()) return;
  Tell(&ITrackingProvider::TrackClickEarnRwFeature, feature, missionId, value, currency);
}

void TrackingService::TrackStartFeature(const std::string& feature, int featureId, int remainDay) {
  if (!feature.empty()) Tell(&ITrackingProvider::TrackStartFeature, feature, featureId, remainDay);
}

void TrackingService::TrackClickIconFeature(const std::string& feature) {
  if (!feature.empty()) Tell(&ITrackingProvider::TrackClickIconFeature, feature);
}

void TrackingService::TrackMainQuestOpen(const std::string& placement, int openIndex) {
  if (!placement.empty()) Tell(&ITrackingProvider::TrackMainQuestOpen, placement, openIndex);
}
void TrackingService::TrackMainQuestStageStart(int questId) {
  // Any id is passed on, 0 and negative ones too; a caller that has no quest must not call this.
  Tell(&ITrackingProvider::TrackMainQuestStageStart, questId);
}
void TrackingService::TrackMainQuestStageEnd(int questId, int64_t eventDuration) {
  Tell(&ITrackingProvider::TrackMainQuestStageEnd, questId, eventDuration);
}

// ---- modes ----

void TrackingService::TrackTowerAscensionOpen(const std::string& placement, int openIndex) {
  if (!placement.empty()) Tell(&ITrackingProvider::TrackTowerAscensionOpen, placement, openIndex);
}
void TrackingService::TrackTowerAscensionStageStart(const std::string& playType, int towerId, int playIndex,
                                                    int loopBy) {
  if (playType.empty()) return;
  Tell(&ITrackingProvider::TrackTowerAscensionStageStart, playType, towerId, playIndex, loopBy);
}
void TrackingService::TrackTowerAscensionStageEnd(const std::string& playType, int towerId, int playIndex, int loopBy,
                                                  const std::string& result, const std::string& reason,
                                                  const std::string& reviveType, int64_t towerDuration) {
  // Only playType is tested, as at the start of the stage. The result, reason and reviveType may
  // be empty.
  if (playType.empty()) return;
  Tell(&ITrackingProvider::TrackTowerAscensionStageEnd, playType, towerId, playIndex, loopBy, result, reason,
       reviveType, towerDuration);
}

void TrackingService::TrackModePvpOpen(const std::string& modeName) {
  if (!modeName.empty()) Tell(&ITrackingProvider::TrackModePvpOpen, modeName);
}
void TrackingService::TrackClickUiModePvp(const std::string& modeName) {
  if (!modeName.empty()) Tell(&ITrackingProvider::TrackClickUiModePvp, modeName);
}

void TrackingService::TrackBattleStartPvp(const std::string& playId, const std::vector<CachedFloatParameter>& stats,
                                          int currentPoint, int currentPointCompetitor,
                                          const std::vector<CachedFloatParameter>& statsCompetitor, bool isBot) {
  // Both sides need stats. If the competitor's list is empty, nothing is sent, not even the
  // player's own stats.
  if (playId.empty() || !AreNamed(stats) || !AreNamed(statsCompetitor)) return;
  Tell(&ITrackingProvider::TrackBattleStartPvp, playId, stats, currentPoint, currentPointCompetitor, statsCompetitor,
       isBot);
}
void TrackingService::TrackBattleEndPvp(const std::string& playId, int point, int afterPoint, const std::string& rank) {
  // The stats play no part here, so the end of a fight can be reported although its start was
  // dropped. Points may be 0 or negative, but the rank must have a text.
  if (!playId.empty() && !rank.empty()) Tell(&ITrackingProvider::TrackBattleEndPvp, playId, point, afterPoint, rank);
}
void TrackingService::TrackEndSessionPvp(int currentRank) { Tell(&ITrackingProvider::TrackEndSessionPvp, currentRank); }

// ---- adverts ----

void TrackingService::TrackAdLoad(const AdImpressionData& advert) { Tell(&ITrackingProvider::TrackAdLoad, advert); }
void TrackingService::TrackAdDisplayTrigger(const AdImpressionData& advert) {
  Tell(&ITrackingProvider::TrackAdDisplayTrigger, advert);
}
void TrackingService::TrackAdDisplay(const AdImpressionData& advert) {
  Tell(&ITrackingProvider::TrackAdDisplay, advert);
}
void TrackingService::TrackAdDisplayFailed(const AdImpressionData& advert) {
  Tell(&ITrackingProvider::TrackAdDisplayFailed, advert);
}
void TrackingService::TrackAdClicked(const AdImpressionData& advert) {
  Tell(&ITrackingProvider::TrackAdClicked, advert);
}
void TrackingService::TrackAdComplete(const AdImpressionData& advert) {
  Tell(&ITrackingProvider::TrackAdComplete, advert);
}
void TrackingService::TrackAdHidden(const AdImpressionData& advert) { Tell(&ITrackingProvider::TrackAdHidden, advert); }
void TrackingService::TrackAdImpression(const AdImpressionData& advert) {
  // Counted before the providers are told, so one that looks at the lifetime count during its
  // report finds this impression included. It is counted even when there is no provider.
  DataManager::IncrementLifetimeAdImpressionCount();
  Tell(&ITrackingProvider::TrackAdImpression, advert);
}
// Unlike TrackAdImpression, this leaves the lifetime count alone.
void TrackingService::TrackBackgroundAdImpression(const AdImpressionData& advert) {
  Tell(&ITrackingProvider::TrackBackgroundAdImpression, advert);
}
// Which marks there are, and which were told already, is left to each provider. One that doesn't
// override the method does nothing.
void TrackingService::TryTrackAttributionLifetimeMilestones() { Tell(&ITrackingProvider::TryTrackLifetimeMilestones); }

// ---- products for money ----

void TrackingService::TrackIapShow(const IAPShowTrackingData& show) {
  if (!show.IapSessionId.empty()) Tell(&ITrackingProvider::TrackIapShow, show);
}
void TrackingService::TrackIapAction(const IAPActionTrackingData& action) {
  // Needs the action's own text besides the session id, which is enough for TrackIapShow.
  if (!action.IapSessionId.empty() && !action.Action.empty()) Tell(&ITrackingProvider::TrackIapAction, action);
}
// Results of purchases are never dropped here: even one without a session id reaches the
// providers.
void TrackingService::TrackIapSuccess(const IAPTrackingData& purchase) {
  Tell(&ITrackingProvider::TrackIapSuccess, purchase);
}
void TrackingService::TrackIapFail(const IAPTrackingData& purchase, const std::string& reason) {
  Tell(&ITrackingProvider::TrackIapFail, purchase, reason);
}
void TrackingService::TrackRenewSubscription(const IAPTrackingData& purchase) {
  Tell(&ITrackingProvider::TrackRenewSubscription, purchase);
}
void TrackingService::TrackClickIconIapFeature(const std::string& feature, const std::string& iapId, int milestone,
                                               const std::string& iapSessionId) {
  // The session id may be empty here, unlike in TrackIapShow and TrackIapAction.
  if (feature.empty() || iapId.empty()) return;
  Tell(&ITrackingProvider::TrackClickIconIapFeature, feature, iapId, milestone, iapSessionId);
}

}  // namespace game
