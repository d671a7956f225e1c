// Reports for analytics. Each goes to every provider that the game has. What can't be used is dropped: an event without
// a name or a source, an amount below 1.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/prelude.h"

namespace game {

enum class EquipmentType;
struct AdImpressionData;
struct CachedFloatParameter;
struct IAPActionTrackingData;
struct IAPShowTrackingData;
struct IAPTrackingData;

struct ITrackingProvider {
  using Text = const std::string&;
  using RarityValues = std::array<std::string, 6>;  // a text for each rarity
  using Stats = std::vector<CachedFloatParameter>;
  virtual ~ITrackingProvider() = default;

  virtual void TrackIapSuccess(const IAPTrackingData&) {}
  virtual void TrackIapFail(const IAPTrackingData&, Text /*reason*/) {}
  virtual void TrackRenewSubscription(const IAPTrackingData&) {}
  virtual void TrackIapShow(const IAPShowTrackingData&) {}
  virtual void TrackIapAction(const IAPActionTrackingData&) {}
  virtual void TrackAdImpression(const AdImpressionData&) {}
  virtual void TrackAdDisplay(const AdImpressionData&) {}
  virtual void TrackAdDisplayTrigger(const AdImpressionData&) {}
  virtual void TrackAdDisplayFailed(const AdImpressionData&) {}
  virtual void TrackAdClicked(const AdImpressionData&) {}
  virtual void TrackAdComplete(const AdImpressionData&) {}
  virtual void TrackAdLoad(const AdImpressionData&) {}
  virtual void TrackAdHidden(const AdImpressionData&) {}
  virtual void TrackBackgroundAdImpression(const AdImpressionData&) {}
  virtual void TrackEventWithoutParam(Text /*eventName*/) {}
  virtual void TrackUpgradeSlot(int /*slotId*/, int /*level*/) {}
  virtual void TrackMergeRarity(bool /*isAutoMerge*/, EquipmentType, const RarityValues& /*before*/,
                                const RarityValues& /*after*/) {}
  virtual void TrackEarnWeapon(int /*weaponId*/, Text /*source*/) {}
  virtual void TrackEarnArmor(int /*armorId*/, Text /*source*/) {}
  virtual void TrackEarnVirtualCurrency(Text /*name*/, int /*value*/, int /*balanceBefore*/, int /*balanceAfter*/,
                                        Text /*source*/) {}
  virtual void TrackSpendVirtualCurrency(Text /*name*/, int /*value*/, int /*balanceBefore*/, int /*balanceAfter*/,
                                         Text /*source*/) {}
  virtual void SetUserProperty(Text /*name*/, Text /*value*/) {}
  virtual void TrackSelectCharacter(Text /*characterId*/, Text /*characterName*/) {}
  virtual void TrackAttributionShowCharacter(Text /*creative*/, Text /*adGroup*/, int /*isDefault*/) {}
  virtual void TrackMainQuestOpen(Text /*placement*/, int /*openIndex*/) {}
  virtual void TrackMainQuestStageStart(int /*questId*/) {}
  virtual void TrackMainQuestStageEnd(int /*questId*/, int64_t /*eventDuration*/) {}
  virtual void TrackTowerAscensionOpen(Text /*placement*/, int /*openIndex*/) {}
  virtual void TrackTowerAscensionStageStart(Text /*playType*/, int /*towerId*/, int /*playIndex*/, int /*loopBy*/) {}
  virtual void TrackTowerAscensionStageEnd(Text /*playType*/, int /*towerId*/, int /*playIndex*/, int /*loopBy*/,
                                           Text /*result*/, Text /*reason*/, Text /*reviveType*/,
                                           int64_t /*towerDuration*/) {}
  virtual void TrackAutoPlayStart(Text /*autoSessionId*/, Text /*autoMode*/, int /*autoIndex*/,
                                  int /*remainingAutoTime*/) {}
  virtual void TrackAutoPlayEnd(Text /*autoSessionId*/, int /*autoDuration*/, Text /*autoMode*/, int /*autoIndex*/,
                                int /*remainingAutoTime*/, Text /*endReason*/) {}
  virtual void TrackStartFeature(Text /*feature*/, int /*featureId*/, int /*remainDay*/) {}
  virtual void TrackClickIconFeature(Text /*feature*/) {}
  virtual void TrackClickIconIapFeature(Text /*feature*/, Text /*iapId*/, int /*milestone*/, Text /*iapSessionId*/) {}
  virtual void TrackCompleteFeature(Text /*feature*/, Text /*missionId*/, int /*value*/, Text /*currency*/) {}
  virtual void TrackClickEarnRwFeature(Text /*feature*/, Text /*missionId*/, int /*value*/, Text /*currency*/) {}
  virtual void TrackModePvpOpen(Text /*modeName*/) {}
  virtual void TrackClickUiModePvp(Text /*modeName*/) {}
  virtual void TrackBattleStartPvp(Text /*playId*/, const Stats&, int /*currentPoint*/, int /*currentPointCompetitor*/,
                                   const Stats& /*ofCompetitor*/, bool /*isBot*/) {}
  virtual void TrackBattleEndPvp(Text /*playId*/, int /*point*/, int /*afterPoint*/, Text /*rank*/) {}
  virtual void TrackEndSessionPvp(int /*currentRank*/) {}
  // Of what is counted over the account's life: tells once of each mark that has been reached.
  virtual void TryTrackLifetimeMilestones() {}
};

class TrackingService {
 public:
  static void AddProvider(
      std::shared_ptr<ITrackingProvider> provider);  // learns the user properties set before it came

  // Which advertisement brought the player here, once the attribution service has answered.
  static constexpr const char* UnknownAttribution = "unknown_dev";
  static std::string& AttributionCreative();
  static std::string& AttributionAdGroup();

  static void TrackEventWithoutParam(const std::string& eventName);
  static void SetUserProperty(const std::string& name, const std::string& value);

  static void TrackSelectCharacter(const std::string& characterId, const std::string& characterName);
  static void TrackAttributionShowCharacter(const std::string& creative, const std::string& adGroup, int isDefault);

  // What the player gets, spends and raises.
  static void TrackUpgradeSlot(int slotId, int level);
  static void TrackEarnWeapon(int weaponId, const std::string& source);
  static void TrackEarnArmor(int armorId, const std::string& source);
  static void TrackEarnVirtualCurrency(const std::string& name, int value, int balanceBefore, int balanceAfter,
                                       const std::string& source);
  static void TrackSpendVirtualCurrency(const std::string& name, int value, int balanceBefore, int balanceAfter,
                                        const std::string& source);

  // The character plays by itself: for how long, and what ended it.
  static void TrackAutoPlayStart(const std::string& autoSessionId, const std::string& autoMode, int autoIndex,
                                 int remainingAutoTime);
  static void TrackAutoPlayEnd(const std::string& autoSessionId, int autoDuration, const std::string& autoMode,
                               int autoIndex, int remainingAutoTime, const std::string& endReason);
  static void TrackMergeRarity(bool isAutoMerge, EquipmentType type, const ITrackingProvider::RarityValues& before,
                               const ITrackingProvider::RarityValues& after);

  // A mission of a feature, such as a task of the battle pass, was completed; its reward was claimed.
  static void TrackCompleteFeature(const std::string& feature, const std::string& missionId, int value,
                                   const std::string& currency);
  static void TrackClickEarnRwFeature(const std::string& feature, const std::string& missionId, int value,
                                      const std::string& currency);
  // A season of a feature can be seen; its button was touched.
  static void TrackStartFeature(const std::string& feature, int featureId, int remainDay);
  static void TrackClickIconFeature(const std::string& feature);
  static void TrackMainQuestOpen(const std::string& placement, int openIndex);  // the how many-th time
  static void TrackTowerAscensionOpen(const std::string& placement, int openIndex);
  static void TrackMainQuestStageStart(int questId);
  static void TrackMainQuestStageEnd(int questId, int64_t eventDuration);  // milliseconds of play
  // A floor of the tower: the player's counter, the how many-th time in a row, and the configured floor played for it.
  static void TrackTowerAscensionStageStart(const std::string& playType, int towerId, int playIndex, int loopBy);
  static void TrackTowerAscensionStageEnd(const std::string& playType, int towerId, int playIndex, int loopBy,
                                          const std::string& result, const std::string& reason,
                                          const std::string& reviveType, int64_t towerDuration);  // milliseconds
  static void TrackModePvpOpen(const std::string& modeName);  // announced for the first time
  static void TrackClickUiModePvp(const std::string& modeName);
  // A fight in the arena. Who the other one is stays out of it.
  static void TrackBattleStartPvp(const std::string& playId, const std::vector<CachedFloatParameter>& stats,
                                  int currentPoint, int currentPointCompetitor,
                                  const std::vector<CachedFloatParameter>& statsCompetitor, bool isBot);
  static void TrackBattleEndPvp(const std::string& playId, int point, int afterPoint, const std::string& rank);
  static void TrackEndSessionPvp(int currentRank);  // a season of the arena is over

  // Adverts, from loading to leaving. TrackAdImpression also counts it for the account's life.
  static void TrackAdLoad(const AdImpressionData& advert);
  static void TrackAdDisplayTrigger(const AdImpressionData& advert);  // the game asks for it
  static void TrackAdDisplay(const AdImpressionData& advert);
  static void TrackAdDisplayFailed(const AdImpressionData& advert);
  static void TrackAdClicked(const AdImpressionData& advert);
  static void TrackAdComplete(const AdImpressionData& advert);  // it earned its reward
  static void TrackAdHidden(const AdImpressionData& advert);
  static void TrackAdImpression(const AdImpressionData& advert);
  static void TrackBackgroundAdImpression(const AdImpressionData& advert);  // what it earned the game
  static void TryTrackAttributionLifetimeMilestones();

  // Products for money: seen, touched, bought.
  static void TrackIapShow(const IAPShowTrackingData& show);
  static void TrackIapAction(const IAPActionTrackingData& action);
  static void TrackIapSuccess(const IAPTrackingData& purchase);
  static void TrackIapFail(const IAPTrackingData& purchase, const std::string& reason);
  static void TrackRenewSubscription(const IAPTrackingData& purchase);
  static void TrackClickIconIapFeature(const std::string& feature, const std::string& iapId, int milestone,
                                       const std::string& iapSessionId);
};

}  // namespace game
