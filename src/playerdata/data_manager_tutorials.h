// Which tutorials the player has been through.
#pragma once
#include "core/prelude.h"

namespace game {

enum class TutorialType;

namespace DataManager {

bool IsTutorialCompleted(TutorialType type);
void SetTutorialCompleted(TutorialType type);

}  // namespace DataManager
}  // namespace game
