// Runs of the boss raid, from the ticket to the settlement.
#include <charconv>

#include "config/game_constant.h"
#include "config/records/boss_raid.h"
#include "engine/base/numbers.h"
#include "engine/base/records.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/player_data.h"

namespace game {
namespace {

constexpr const char* PendingKey = GameConstant::BossRaidPendingSessionKey;

// The player's record and the preferences are stored one after the other. While a settlement is not in both, this tells
// how old a record is that lacks it: its UpdatedAt, or less.
constexpr const char* UnpaidRecordKey = "BossRaid_UnpaidRecord";

// None when there is none that can be read.
std::optional<BossRaidPendingSession> FindPendingSession() {
  const std::string text = Preferences::GetText(PendingKey);
  if (text.empty()) return {};
  try {
    auto session = FromJson<BossRaidPendingSession>(text);
    return session.IsActive ? std::optional(std::move(session)) : std::nullopt;
  } catch (const JsonError&) {
    return {};
  }
}

void WritePendingSession(float damage, const DamageByType& damageByType, bool matchEndRecorded) {
  BossRaidPendingSession session{.IsActive = true,
                                 .SessionDamage = damage,
                                 .SeasonNumber = DataManager::GetCurrentBossRaidSeasonNumber(),
                                 .MatchEndRecorded = matchEndRecorded};
  session.SetDamageByTypeDict(damageByType);
  Preferences::SetText(PendingKey, ToJson(session));
}

// Milestones are reached by the best single run of the season.
bool IsReached(const BossRaidRewardMilestoneConfig& milestone) {
  return milestone.DamageThreshold <= DataManager::GetBossRaidBestSingleMatchDamage();
}

RewardItems OwedRewards(const BossRaidSystemConfig& config) {
  RewardItems owed;
  if (config.BossRaidTokenReward > 0)
    owed.push_back({RewardType::BossRaidToken, 0, static_cast<float>(config.BossRaidTokenReward), Rarity::Epic});
  for (const BossRaidRewardMilestoneConfig& milestone : config.RewardMilestones) {
    if (!IsReached(milestone) || DataManager::IsBossRaidRewardMilestoneClaimed(milestone.Id)) continue;
    for (RewardItem reward : milestone.Rewards) {
      reward.Quantity = static_cast<float>(RoundHalfToEven(reward.Quantity));
      owed.push_back(reward);
    }
  }
  return CombineRewards(owed);
}

RewardItems PayRun() {
  const BossRaidSystemConfig* config = DataManager::GetBossRaidSystemConfig();
  if (!config) return {};
  const RewardItems rewards = OwedRewards(*config);
  for (const BossRaidRewardMilestoneConfig& milestone : config->RewardMilestones)
    if (IsReached(milestone)) DataManager::ClaimBossRaidRewardMilestone(milestone.Id);
  DataManager::ClaimRewards(rewards, GameConstant::boss_raid_mode_reward);
  return rewards;
}

}  // namespace

void DataManager::StartBossRaidSession() {
  WritePendingSession(0, {}, false);
  Start(SavePlayerDataImmediately());  // together with the ticket that it cost
}

// The last blows may be reported after the settlement: they don't begin another run.
void DataManager::UpdatePendingBossRaidSession(float sessionDamage, const DamageByType& damageByType,
                                               bool matchEndRecorded) {
  if (Preferences::Has(PendingKey)) WritePendingSession(sessionDamage, damageByType, matchEndRecorded);
}

void DataManager::SavePendingBossRaidSessionToDisk(float sessionDamage, const DamageByType& damageByType,
                                                   bool matchEndRecorded) {
  UpdatePendingBossRaidSession(sessionDamage, damageByType, matchEndRecorded);
  Start(SavePlayerDataImmediately());  // together with the run that it calls recorded
}

bool DataManager::HasPendingBossRaidSession() { return FindPendingSession().has_value(); }

void DataManager::ClearPendingBossRaidSession() {
  Preferences::Remove(PendingKey);
  Preferences::Flush();
}

void DataManager::OnBossRaidMatchEnd(float matchTotalDamage, const DamageByType& matchDamageByType) {
  if (!PlayerData) return;
  BossRaidData& raid = Present(PlayerData->BossRaidData);
  ++raid.SeasonPlayCount;
  if (matchTotalDamage > 0) {
    raid.AccumulatedDamage += matchTotalDamage;
    raid.BestSingleMatchDamage = std::max(raid.BestSingleMatchDamage, matchTotalDamage);
  }
  for (const auto& [type, damage] : matchDamageByType) {
    if (damage <= 0) continue;
    if (const auto sum = Find(raid.AccumulatedDamageTypes, &AccumulatedDamageType::DamageType, type))
      sum->Damage += damage;
    else
      raid.AccumulatedDamageTypes.push_back(AccumulatedDamageType{type, damage});
  }
  SaveData();
}

RewardItems DataManager::SettleBossRaidSession(float matchTotalDamage, const DamageByType& matchDamageByType,
                                               bool isMatchEndAlreadyRecorded) {
  if (!PlayerData) return ClearPendingBossRaidSession(), RewardItems{};
  Preferences::SetText(UnpaidRecordKey, std::to_string(PlayerData->UpdatedAt));
  Preferences::Flush();
  Preferences::Remove(PendingKey);  // before anybody hears of the rewards, and comes back to ask for more
  RewardItems rewards;
  if (matchTotalDamage > 0) {
    if (!isMatchEndAlreadyRecorded) OnBossRaidMatchEnd(matchTotalDamage, matchDamageByType);
    rewards = PayRun();
  } else {
    AddBossRaidTickets(1);
  }
  Preferences::Remove(UnpaidRecordKey);
  Start(SavePlayerDataImmediately());  // the rewards, and with them that nothing is pending
  return rewards;
}

void DataManager::ForgetPaidBossRaidSession() {
  const std::string text = Preferences::GetText(UnpaidRecordKey);
  if (text.empty() || !PlayerData) return;
  int64_t unpaid = 0;
  std::from_chars(text.data(), text.data() + text.size(), unpaid);
  if (PlayerData->UpdatedAt > unpaid) Preferences::Remove(PendingKey);
  Preferences::Remove(UnpaidRecordKey);
  Preferences::Flush();
}

RewardItems DataManager::CheckAndResolvePendingBossRaidSession() {
  const std::optional<BossRaidPendingSession> session = FindPendingSession();
  if (session)
    return SettleBossRaidSession(session->SessionDamage, session->GetDamageByTypeDict(), session->MatchEndRecorded);
  if (Preferences::Has(PendingKey)) ClearPendingBossRaidSession();
  return {};
}

}  // namespace game
