#include "progression/quests/quest_manager.h"

#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/quests/data_manager_quests.h"

COMPONENT(game::QuestManager)

namespace game {

void QuestManager::OnInstanceCreated() { GameEvents::OnServerTimeSynced.Add(this, &QuestManager::OnServerTimeSynced); }

void QuestManager::OnServerTimeSynced(int64_t epoch) { DataManager::CheckAndResetDailyWeeklyQuests(epoch); }

}  // namespace game
