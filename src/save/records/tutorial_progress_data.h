/*
 * One tutorial's progress as a described record: which tutorial it is and how far the player got
 * in it; by default there is none and nothing has begun.
 */
#pragma once
#include "engine/base/describe.h"
#include "kinds/tutorial_type.h"

namespace game {

enum class TutorialState { None = 0, InProgress = 1, Completed = 2 };
DESCRIBE_ENUM(TutorialState, None, InProgress, Completed)

struct TutorialProgressData {
  game::TutorialType TutorialType = game::TutorialType::None;
  TutorialState State = TutorialState::None;  // never goes back
  int CurrentStep = 0;                        // always 0
  DESCRIBE(TutorialProgressData, TutorialType, State, CurrentStep)
};

}  // namespace game
