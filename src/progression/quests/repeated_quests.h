// The quests of a day and those of a week. All of a set count at the same time. A claimed quest brings activity points
// besides its rewards, and the points open milestones.
//
//   DailyQuestManager::Instance()->ClaimAllRewards();
//   if (const auto quests = RepeatedQuests::Of(isDaily)) quests->HasClaimableAll();   // for what shows both alike
#pragma once
#include <cstdint>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/saved.h"
#include "progression/quests/quest_deeds.h"
#include "progression/records/quest_state.h"

namespace game {

struct QuestPeriod;
struct QuestProgressData;
struct QuestSaveData;

class RepeatedQuests : public IDeedCounter {
 public:
  static Ref<RepeatedQuests> Of(bool isDaily);

  // ---- what there is to do ----
  virtual const std::vector<QuestData>& Quests() const = 0;
  virtual const std::vector<MilestoneRewardData>& Milestones() const = 0;
  static bool IsQuestAvailable(const QuestData& quest);  // those of pets wait for the first pet
  const QuestData* GetQuestConfig(int questId) const;    // none when it is of another set
  bool GetRemainingSeconds(int64_t& seconds) const;      // until they begin anew; false while the time is unknown

  // ---- how far it has come ----
  Saved<QuestProgressData> GetProgress(int questId) const;
  QuestState GetQuestState(int questId) const;
  bool IsCompleted(int questId) const;
  int GetActivityPoints() const;
  bool IsMilestoneClaimed(int milestoneIndex) const;
  bool HasClaimableQuests() const;
  bool HasClaimableMilestones() const;
  bool HasClaimableAll() const { return HasClaimableQuests() || HasClaimableMilestones(); }

  // ---- claiming ----
  bool ClaimReward(int questId, bool isVip);
  void ClaimAllRewards();  // and shows them together
  bool ClaimMilestoneReward(int milestoneIndex);

  void UpdateProgressByType(QuestType questType, int targetId, int mapId, int count) override;

 protected:
  explicit RepeatedQuests(const QuestPeriod& period) : period_(period) {}
  void Begin(Object* self);  // to count
  virtual void CountLogin() = 0;

 private:
  Saved<QuestSaveData> Progress() const;
  bool Advance(const QuestData& quest, int targetId, int count) const;
  const QuestPeriod& period_;
};

class DailyQuestManager : public MonoSingleton<DailyQuestManager>, public RepeatedQuests {
 public:
  DailyQuestManager();
  const std::vector<QuestData>& Quests() const override;
  const std::vector<MilestoneRewardData>& Milestones() const override;

 protected:
  void OnInstanceCreated() override { Begin(this); }
  void CountLogin() override;
};

class WeeklyQuestManager : public MonoSingleton<WeeklyQuestManager>, public RepeatedQuests {
 public:
  WeeklyQuestManager();
  const std::vector<QuestData>& Quests() const override;
  const std::vector<MilestoneRewardData>& Milestones() const override;

 protected:
  void OnInstanceCreated() override { Begin(this); }
  void CountLogin() override;  // once a day
};

}  // namespace game
