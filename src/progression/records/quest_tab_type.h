/*
 * Tells the quest window's tabs apart by fixed numbers.
 */
#pragma once

namespace game {

enum class QuestTabType { Main = 0, Daily = 1, Weekly = 2 };

}  // namespace game
