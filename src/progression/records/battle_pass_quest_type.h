#pragma once
#include "engine/base/describe.h"

namespace game {

// The kinds of a battle pass's tasks, as the player reads them: each name is a term.
enum class BattlePassQuestType { ui_novice, ui_master, ui_heroic };
DESCRIBE_ENUM(BattlePassQuestType, ui_novice, ui_master, ui_heroic)

}  // namespace game
