// Which tutorials the player has been through. Who starts or completes one also tells the event.
// Nothing in the game calls IsTutorialStartedOrCompleted yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

enum class TutorialType;
struct TutorialProgressData;

namespace DataManager {

const SavedList<Saved<TutorialProgressData>>& GetTutorialProgresses();  // in the order of their beginning
void SetTutorialStarted(TutorialType type);                             // a completed one stays completed
void SetTutorialCompleted(TutorialType type);
bool IsTutorialStartedOrCompleted(TutorialType type);
bool IsTutorialCompleted(TutorialType type);

}  // namespace DataManager
}  // namespace game
