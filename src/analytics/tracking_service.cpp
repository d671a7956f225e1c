#include "analytics/tracking_service.h"

#include <map>
#include <vector>

#include "engine/base/per_run.h"

namespace game {

static PerRun<std::vector<std::shared_ptr<ITrackingProvider>>> providers;
static PerRun<std::map<std::string, std::string>> userProperties;
static PerRun<std::string> creative(TrackingService::UnknownAttribution), adGroup(TrackingService::UnknownAttribution);

std::string& TrackingService::AttributionCreative() { return *creative; }
std::string& TrackingService::AttributionAdGroup() { return *adGroup; }

void TrackingService::AddProvider(std::shared_ptr<ITrackingProvider> provider) {
  for (const auto& [name, value] : *userProperties) provider->SetUserProperty(name, value);
  providers->push_back(std::move(provider));
}

bool TrackingService::HasProviders() { return !providers->empty(); }

void TrackingService::TrackEventWithoutParam(const std::string& eventName) {
  if (eventName.empty()) return;
  for (const auto& provider : *providers) provider->TrackEventWithoutParam(eventName);
}

void TrackingService::SetUserProperty(const std::string& name, const std::string& value) {
  if (name.empty()) return;
  (*userProperties)[name] = value;
  for (const auto& provider : *providers) provider->SetUserProperty(name, value);
}

void TrackingService::TryTrackAttributionLifetimeMilestones() {
  for (const auto& provider : *providers) provider->TryTrackLifetimeMilestones();
}

void TrackingService::TrackSelectCharacter(const std::string& characterId, const std::string& characterName) {
  if (characterId.empty() || characterName.empty()) return;
  for (const auto& provider : *providers) provider->TrackSelectCharacter(characterId, characterName);
}

void TrackingService::TrackAttributionShowCharacter(const std::string& creative, const std::string& adGroup,
                                                    int isDefault) {
  for (const auto& provider : *providers) provider->TrackAttributionShowCharacter(creative, adGroup, isDefault);
}

void TrackingService::TrackUpgradeSlot(int slotId, int level) {
  if (slotId < 0) return;
  for (const auto& provider : *providers) provider->TrackUpgradeSlot(slotId, level);
}

void TrackingService::TrackMergeRarity(bool isAutoMerge, EquipmentType type,
                                       const ITrackingProvider::RarityValues& before,
                                       const ITrackingProvider::RarityValues& after) {
  for (const auto& provider : *providers) provider->TrackMergeRarity(isAutoMerge, type, before, after);
}

void TrackingService::TrackEarnWeapon(int weaponId, const std::string& source) {
  if (weaponId < 1 || source.empty()) return;
  for (const auto& provider : *providers) provider->TrackEarnWeapon(weaponId, source);
}

void TrackingService::TrackEarnArmor(int armorId, const std::string& source) {
  if (armorId < 1 || source.empty()) return;
  for (const auto& provider : *providers) provider->TrackEarnArmor(armorId, source);
}

void TrackingService::TrackEarnVirtualCurrency(const std::string& name, int value, int balanceBefore, int balanceAfter,
                                               const std::string& source) {
  if (value < 1 || name.empty() || source.empty()) return;
  for (const auto& provider : *providers)
    provider->TrackEarnVirtualCurrency(name, value, balanceBefore, balanceAfter, source);
}

void TrackingService::TrackSpendVirtualCurrency(const std::string& name, int value, int balanceBefore, int balanceAfter,
                                                const std::string& source) {
  if (value < 1 || name.empty() || source.empty()) return;
  for (const auto& provider : *providers)
    provider->TrackSpendVirtualCurrency(name, value, balanceBefore, balanceAfter, source);
}

void TrackingService::TrackAutoPlayStart(const std::string& autoSessionId, const std::string& autoMode, int autoIndex,
                                         int remainingAutoTime) {
  if (autoSessionId.empty()) return;
  for (const auto& provider : *providers)
    provider->TrackAutoPlayStart(autoSessionId, autoMode, autoIndex, remainingAutoTime);
}

void TrackingService::TrackAutoPlayEnd(const std::string& autoSessionId, int autoDuration, const std::string& autoMode,
                                       int autoIndex, int remainingAutoTime, const std::string& endReason) {
  if (autoSessionId.empty()) return;
  for (const auto& provider : *providers)
    provider->TrackAutoPlayEnd(autoSessionId, autoDuration, autoMode, autoIndex, remainingAutoTime, endReason);
}

void TrackingService::TrackCompleteFeature(const std::string& feature, const std::string& missionId, int value,
                                           const std::string& currency) {
  if (feature.empty() || missionId.empty()) return;
  for (const auto& provider : *providers) provider->TrackCompleteFeature(feature, missionId, value, currency);
}

void TrackingService::TrackClickEarnRwFeature(const std::string& feature, const std::string& missionId, int value,
                                              const std::string& currency) {
  if (feature.empty() || missionId.empty()) return;
  for (const auto& provider : *providers) provider->TrackClickEarnRwFeature(feature, missionId, value, currency);
}

void TrackingService::TrackStartFeature(const std::string& feature, int featureId, int remainDay) {
  if (feature.empty()) return;
  for (const auto& provider : *providers) provider->TrackStartFeature(feature, featureId, remainDay);
}

void TrackingService::TrackClickIconFeature(const std::string& feature) {
  if (feature.empty()) return;
  for (const auto& provider : *providers) provider->TrackClickIconFeature(feature);
}

void TrackingService::TrackMainQuestOpen(const std::string& placement, int openIndex) {
  if (placement.empty()) return;
  for (const auto& provider : *providers) provider->TrackMainQuestOpen(placement, openIndex);
}

void TrackingService::TrackTowerAscensionOpen(const std::string& placement, int openIndex) {
  if (placement.empty()) return;
  for (const auto& provider : *providers) provider->TrackTowerAscensionOpen(placement, openIndex);
}

void TrackingService::TrackMainQuestStageStart(int questId) {
  for (const auto& provider : *providers) provider->TrackMainQuestStageStart(questId);
}
void TrackingService::TrackMainQuestStageEnd(int questId, int64_t eventDuration) {
  for (const auto& provider : *providers) provider->TrackMainQuestStageEnd(questId, eventDuration);
}

void TrackingService::TrackTowerAscensionStageStart(const std::string& playType, int towerId, int playIndex,
                                                    int loopBy) {
  if (playType.empty()) return;
  for (const auto& provider : *providers)
    provider->TrackTowerAscensionStageStart(playType, towerId, playIndex, loopBy);
}
void TrackingService::TrackTowerAscensionStageEnd(const std::string& playType, int towerId, int playIndex, int loopBy,
                                                  const std::string& result, const std::string& reason,
                                                  const std::string& reviveType, int64_t towerDuration) {
  if (playType.empty()) return;
  for (const auto& provider : *providers)
    provider->TrackTowerAscensionStageEnd(playType, towerId, playIndex, loopBy, result, reason, reviveType,
                                          towerDuration);
}

void TrackingService::TrackModePvpOpen(const std::string& modeName) {
  if (modeName.empty()) return;
  for (const auto& provider : *providers) provider->TrackModePvpOpen(modeName);
}

void TrackingService::TrackClickUiModePvp(const std::string& modeName) {
  if (modeName.empty()) return;
  for (const auto& provider : *providers) provider->TrackClickUiModePvp(modeName);
}

void TrackingService::TrackBattleEndPvp(const std::string& playId, int point, int afterPoint, const std::string& rank) {
  if (playId.empty() || rank.empty()) return;
  for (const auto& provider : *providers) provider->TrackBattleEndPvp(playId, point, afterPoint, rank);
}

void TrackingService::TrackEndSessionPvp(int currentRank) {
  for (const auto& provider : *providers) provider->TrackEndSessionPvp(currentRank);
}

}  // namespace game
