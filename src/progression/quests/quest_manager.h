// The chain of main quests: one after the other, chapter by chapter. What the player does advances the first one that is
// not complete; a kill quest finds its enemies alive when its turn comes.
//
//   QuestManager::Instance()->ClaimReward(quest.ID, false);     // pays, and tells OnQuestClaimed
//
// The quests of a day and a week are in repeated_quests.h; they begin anew when the server tells its time.
#pragma once
#include <cstdint>
#include <optional>

#include "core/mono_singleton.h"
#include "progression/quests/quest_deeds.h"
#include "progression/records/quest_state.h"

namespace game {

class QuestManager : public MonoSingleton<QuestManager>, public IDeedCounter {
 public:
  void UpdateProgressByType(QuestType questType, int targetId, int mapId, int count) override;
  // False when the quest isn't complete, or when it was claimed; the second track has to be open.
  bool ClaimReward(int questId, bool isVip);

  QuestState GetQuestState(int questId) const;
  bool IsCompleted(int questId) const;

 protected:
  void OnInstanceCreated() override;

 private:
  // The quest whose turn it is, in its chapter's order by ID.
  struct Turn {
    const QuestGroupData* group;
    size_t index;
    const QuestData& Quest() const;
  };
  std::optional<Turn> CurrentTurn() const;

  bool Advance(const QuestData& quest, int targetId, int count) const;
  void Complete(const QuestData& quest) const;
  void SettleStatQuestsAfter(Turn turn) const;
  void OnServerTimeSynced(int64_t epoch);
};

}  // namespace game
