#include "progression/tutorials/tutorial_manager.h"

#include "engine/base/register.h"
#include "playerdata/quests/data_manager_tutorials.h"

COMPONENT(game::TutorialManager)

namespace game {

bool TutorialManager::IsInStartGameTutorial() const {
  return CurrentTutorialType == TutorialType::TutMove || CurrentTutorialType == TutorialType::TutAttack ||
         CurrentTutorialType == TutorialType::TutBonfire;
}

bool TutorialManager::IsTutorialCompleted(TutorialType type) const { return DataManager::IsTutorialCompleted(type); }

void TutorialManager::NotifyTutorialCompleted(TutorialType) { CurrentTutorialType = TutorialType::None; }

}  // namespace game
