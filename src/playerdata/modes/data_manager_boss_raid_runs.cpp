// Runs of the boss raid, from the ticket to the settlement.
#include "config/game_constant.h"
#include "config/records/boss_raid.h"
#include "engine/base/numbers.h"
#include "engine/base/per_run.h"
#include "engine/base/records.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/joint_change.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/player_data.h"

namespace game {
namespace {

constexpr const char* PendingKey = GameConstant::BossRaidPendingSessionKey;

// What is pending lies in the preferences, what it cost and brought in the player's record.
constexpr JointChange change("BossRaid_BeforeChange");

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

struct Note {
  BossRaidPendingSession session{.IsActive = true};
  std::string text;
};
PerRun<Note> note;  // written with every blow, always in the same place

const std::string& PendingText(float damage, const DamageByType& damageByType, bool matchEndRecorded) {
  auto& [session, text] = *note;
  session.SessionDamage = damage, session.MatchEndRecorded = matchEndRecorded;
  session.SeasonNumber = DataManager::GetCurrentBossRaidSeasonNumber();
  session.SetDamageByTypeDict(damageByType);
  text.clear();
  WriteJson(text, session);
  return text;
}

void SetPending(std::string_view session) {  // empty: nothing is
  session.empty() ? Preferences::Remove(PendingKey) : Preferences::SetText(PendingKey, session);
}

// Comes before the changes to the record that belong to it, in the same turn of the game.
void ChangeWithRecord(std::string_view session) {
  const std::string before = Preferences::GetText(PendingKey);
  SetPending(session);
  change.Begin(before);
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

// It belongs to the season that runs now, and the record stays there until it is settled.
void DataManager::StartBossRaidSession() {
  if (!PlayerData) return;
  CheckAndMigrateBossRaidSeason();
  ChangeWithRecord(PendingText(0, {}, false));
}

// The last blows may be reported after the settlement: they don't begin another run.
void DataManager::UpdatePendingBossRaidSession(float sessionDamage, const DamageByType& damageByType,
                                               bool matchEndRecorded) {
  if (Preferences::Has(PendingKey)) SetPending(PendingText(sessionDamage, damageByType, matchEndRecorded));
}

void DataManager::SavePendingBossRaidSessionToDisk(float sessionDamage, const DamageByType& damageByType,
                                                   bool matchEndRecorded) {
  UpdatePendingBossRaidSession(sessionDamage, damageByType, matchEndRecorded);
  Start(SavePlayerDataImmediately());
}

bool DataManager::HasPendingBossRaidSession() { return FindPendingSession().has_value(); }

void DataManager::ClearPendingBossRaidSession() {
  Preferences::Remove(PendingKey);
  change.Forget();
}

void DataManager::OnBossRaidMatchEnd(float matchTotalDamage, const DamageByType& matchDamageByType) {
  if (!PlayerData) return;
  if (Preferences::Has(PendingKey)) ChangeWithRecord(PendingText(matchTotalDamage, matchDamageByType, true));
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
  ChangeWithRecord("");  // before anybody hears of the rewards, and comes back to ask for more
  if (matchTotalDamage <= 0) return AddBossRaidTickets(1), RewardItems{};
  if (!isMatchEndAlreadyRecorded) OnBossRaidMatchEnd(matchTotalDamage, matchDamageByType);
  return PayRun();
}

void DataManager::FitPendingBossRaidSessionToRecord() {
  if (const std::optional<std::string> before = change.FindUndone()) SetPending(*before);
  change.Forget();
}

RewardItems DataManager::CheckAndResolvePendingBossRaidSession() {
  const std::optional<BossRaidPendingSession> session = FindPendingSession();
  if (session)
    return SettleBossRaidSession(session->SessionDamage, session->GetDamageByTypeDict(), session->MatchEndRecorded);
  if (Preferences::Has(PendingKey)) ClearPendingBossRaidSession();
  return {};
}

}  // namespace game
