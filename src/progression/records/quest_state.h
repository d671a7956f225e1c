#pragma once

namespace game {

enum class QuestState { Locked, Available, InProgress, Completed, Claimed };  // claimed: both of its rewards

}  // namespace game
