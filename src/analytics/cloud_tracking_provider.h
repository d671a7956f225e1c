// Turns each report into an event of the analytics service. The names of events and parameters are the vocabulary of
// those who read them, odd spellings included: they never change.
#pragma once
#include "analytics/tracking_service.h"

namespace game {

// Declares an ITrackingProvider without data members of its own, so what a report needs reaches it
// through the arguments of that one call. Each method overrides one of the interface, so a new
// report or a changed signature has to be made there as well. Starts and ends come as separate
// calls, and where both take an id, such as playId or autoSessionId, that is what ties them
// together. Many neighbouring arguments share a type, so the compiler doesn't notice when two of
// them are swapped.
class CloudTrackingProvider final : public ITrackingProvider {
 public:
  // The purchase brings its PurchaseToken along, so a body must pick the fields it sends and not
  // pass on the whole record.
  void TrackIapSuccess(const IAPTrackingData& purchase) override;
  void TrackIapFail(const IAPTrackingData& purchase, Text reason) override;
  void TrackRenewSubscription(const IAPTrackingData& purchase) override;
  void TrackIapShow(const IAPShowTrackingData& show) override;
  // IAPActionTrackingData derives from IAPShowTrackingData, so an action handed to TrackIapShow by
  // mistake would compile and lose its Action.
  void TrackIapAction(const IAPActionTrackingData& action) override;
  void TrackAdDisplay(const AdImpressionData& advert) override;
  void TrackAdDisplayTrigger(const AdImpressionData& advert) override;
  void TrackAdDisplayFailed(const AdImpressionData& advert) override;
  void TrackAdClicked(const AdImpressionData& advert) override;
  void TrackAdComplete(const AdImpressionData& advert) override;
  void TrackAdLoad(const AdImpressionData& advert) override;
  void TrackAdHidden(const AdImpressionData& advert) override;
  void TrackBackgroundAdImpression(const AdImpressionData& advert) override;
  void TrackEventWithoutParam(Text eventName) override;
  void TrackUpgradeSlot(int slotId, int level) override;
  void TrackMergeRarity(bool isAutoMerge, EquipmentType type, const RarityValues& before,
                        const RarityValues& after) override;
  void TrackEarnWeapon(int weaponId, Text source) override;
  void TrackEarnArmor(int armorId, Text source) override;
  // Three ints in a row: the amount, the balance before, the balance after. Earning and spending
  // keep the same order.
  void TrackEarnVirtualCurrency(Text name, int value, int balanceBefore, int balanceAfter, Text source) override;
  void TrackSpendVirtualCurrency(Text name, int value, int balanceBefore, int balanceAfter, Text source) override;
  void SetUserProperty(Text name, Text value) override;
  void TrackSelectCharacter(Text characterId, Text characterName) override;
  void TrackAttributionShowCharacter(Text creative, Text adGroup, int isDefault) override;
  void TrackMainQuestOpen(Text placement, int openIndex) override;
  void TrackMainQuestStageStart(int questId) override;
  void TrackMainQuestStageEnd(int questId, int64_t eventDuration) override;
  void TrackTowerAscensionOpen(Text placement, int openIndex) override;
  void TrackTowerAscensionStageStart(Text playType, int towerId, int playIndex, int loopBy) override;
  void TrackTowerAscensionStageEnd(Text playType, int towerId, int playIndex, int loopBy, Text result, Text reason,
                                   Text reviveType, int64_t towerDuration) override;
  void TrackAutoPlayStart(Text autoSessionId, Text autoMode, int autoIndex, int remainingAutoTime) override;
  // Here autoDuration stands between the session's id and autoMode, while in TrackAutoPlayStart
  // the mode follows the id directly.
  void TrackAutoPlayEnd(Text autoSessionId, int autoDuration, Text autoMode, int autoIndex, int remainingAutoTime,
                        Text endReason) override;
  void TrackStartFeature(Text feature, int featureId, int remainDay) override;
  void TrackClickIconFeature(Text feature) override;
  void TrackClickIconIapFeature(Text feature, Text iapId, int milestone, Text iapSessionId) override;
  void TrackCompleteFeature(Text feature, Text missionId, int value, Text currency) override;
  void TrackClickEarnRwFeature(Text feature, Text missionId, int value, Text currency) override;
  void TrackModePvpOpen(Text modeName) override;
  void TrackClickUiModePvp(Text modeName) override;
  // The two sides are mirrored: own stats, own points, then the competitor's points and the
  // competitor's stats. Swapping either pair still compiles.
  void TrackBattleStartPvp(Text playId, const Stats& stats, int currentPoint, int currentPointCompetitor,
                           const Stats& ofCompetitor, bool isBot) override;
  void TrackBattleEndPvp(Text playId, int point, int afterPoint, Text rank) override;
  void TrackEndSessionPvp(int currentRank) override;
};

}  // namespace game
