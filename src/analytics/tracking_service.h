// Reports for analytics. Each goes to every provider that the game has.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "core/prelude.h"

namespace game {

enum class EquipmentType;

struct ITrackingProvider {
  using RarityValues = std::array<std::string, 6>;  // a text for each rarity
  virtual ~ITrackingProvider() = default;
  virtual void TrackEventWithoutParam(const std::string& eventName) = 0;
  virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
  virtual void TrackUpgradeSlot(int /*slotId*/, int /*level*/) {}
  virtual void TrackEarnWeapon(int /*weaponId*/, const std::string& /*source*/) {}
  virtual void TrackEarnArmor(int /*armorId*/, const std::string& /*source*/) {}
  virtual void TrackEarnVirtualCurrency(const std::string& /*name*/, int /*value*/, int /*balanceBefore*/,
                                        int /*balanceAfter*/, const std::string& /*source*/) {}
  virtual void TrackSpendVirtualCurrency(const std::string& /*name*/, int /*value*/, int /*balanceBefore*/,
                                         int /*balanceAfter*/, const std::string& /*source*/) {}
  virtual void TrackMergeRarity(bool /*isAutoMerge*/, EquipmentType, const RarityValues& /*before*/,
                                const RarityValues& /*after*/) {}
  virtual void TrackSelectCharacter(const std::string& /*characterId*/, const std::string& /*characterName*/) {}
  virtual void TrackAttributionShowCharacter(const std::string& /*creative*/, const std::string& /*adGroup*/,
                                             int /*isDefault*/) {}
  virtual void TrackAutoPlayStart(const std::string& /*autoSessionId*/, const std::string& /*autoMode*/,
                                  int /*autoIndex*/, int /*remainingAutoTime*/) {}
  virtual void TrackAutoPlayEnd(const std::string& /*autoSessionId*/, int /*autoDuration*/,
                                const std::string& /*autoMode*/, int /*autoIndex*/, int /*remainingAutoTime*/,
                                const std::string& /*endReason*/) {}
  virtual void TrackCompleteFeature(const std::string& /*feature*/, const std::string& /*missionId*/, int /*value*/,
                                    const std::string& /*currency*/) {}
  virtual void TrackClickEarnRwFeature(const std::string& /*feature*/, const std::string& /*missionId*/, int /*value*/,
                                       const std::string& /*currency*/) {}
  virtual void TrackStartFeature(const std::string& /*feature*/, int /*featureId*/, int /*remainDay*/) {}
  virtual void TrackClickIconFeature(const std::string& /*feature*/) {}
  virtual void TrackMainQuestOpen(const std::string& /*placement*/, int /*openIndex*/) {}
  virtual void TrackTowerAscensionOpen(const std::string& /*placement*/, int /*openIndex*/) {}
  virtual void TrackMainQuestStageStart(int /*questId*/) {}
  virtual void TrackMainQuestStageEnd(int /*questId*/, int64_t /*eventDuration*/) {}
  virtual void TrackTowerAscensionStageStart(const std::string& /*playType*/, int /*towerId*/, int /*playIndex*/,
                                             int /*loopBy*/) {}
  virtual void TrackTowerAscensionStageEnd(const std::string& /*playType*/, int /*towerId*/, int /*playIndex*/,
                                           int /*loopBy*/, const std::string& /*result*/, const std::string& /*reason*/,
                                           const std::string& /*reviveType*/, int64_t /*towerDuration*/) {}
  virtual void TrackModePvpOpen(const std::string& /*modeName*/) {}
  virtual void TrackClickUiModePvp(const std::string& /*modeName*/) {}
  virtual void TrackBattleEndPvp(const std::string& /*playId*/, int /*point*/, int /*afterPoint*/,
                                 const std::string& /*rank*/) {}
  virtual void TrackEndSessionPvp(int /*currentRank*/) {}
  // Of what is counted over the account's life: tells once of each mark that has been reached.
  virtual void TryTrackLifetimeMilestones() {}
};

class TrackingService {
 public:
  static void AddProvider(
      std::shared_ptr<ITrackingProvider> provider);  // learns the user properties set before it came
  static bool HasProviders();

  // Which advertisement brought the player here, once the attribution service has answered.
  static constexpr const char* UnknownAttribution = "unknown_dev";
  static std::string& AttributionCreative();
  static std::string& AttributionAdGroup();

  static void TrackEventWithoutParam(const std::string& eventName);
  static void SetUserProperty(const std::string& name, const std::string& value);

  static void TrackSelectCharacter(const std::string& characterId, const std::string& characterName);
  static void TrackAttributionShowCharacter(const std::string& creative, const std::string& adGroup, int isDefault);

  // What the player gets, spends and raises. Nothing is told of amounts below 1, nor without a name or a source.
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
  static void TrackModePvpOpen(const std::string& modeName);               // announced for the first time
  static void TrackClickUiModePvp(const std::string& modeName);
  // A fight in the arena, by the name that it got when it began; the points that it brought, and those after it.
  static void TrackBattleEndPvp(const std::string& playId, int point, int afterPoint, const std::string& rank);
  static void TrackEndSessionPvp(int currentRank);  // a season of the arena is over
  static void TryTrackAttributionLifetimeMilestones();
};

}  // namespace game
