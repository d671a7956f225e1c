// What holds for all quests, those of the chain and those of a day or week.
#pragma once
#include "config/records/quests.h"
#include "core/prelude.h"
#include "engine/base/saved.h"
#include "progression/records/quest_state.h"

namespace game {

struct QuestProgressData;

// Whether a deed is one that the quest asks for. A target or a map of -1 fits all.
bool IsAskedFor(const QuestData& quest, QuestType questType, int targetId, int mapId);

QuestState StateOf(const Saved<QuestProgressData>& progress);

// Complete, and its reward still waits.
bool IsClaimable(const Saved<QuestProgressData>& progress);

}  // namespace game
