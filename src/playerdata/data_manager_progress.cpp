// How far the player has come: maps and tutorials.
#include <algorithm>

#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

namespace game {
namespace {

TutorialProgressData* FindTutorial(TutorialType type) {
  if (!DataManager::PlayerData) return nullptr;
  for (const auto& progress : DataManager::PlayerData->TutorialProgresses)
    if (progress && progress->TutorialType == type) return progress.get();
  return nullptr;
}

}  // namespace

int DataManager::GetCurrentLevel() { return PlayerData ? PlayerData->MapStage : 1; }

bool DataManager::IsTutorialCompleted(TutorialType type) {
  const TutorialProgressData* const progress = FindTutorial(type);
  return progress && progress->State == TutorialState::Completed;
}

void DataManager::SetTutorialCompleted(TutorialType type) {
  if (!PlayerData || type == TutorialType::None) return;
  if (TutorialProgressData* const progress = FindTutorial(type))
    progress->State = TutorialState::Completed;
  else
    PlayerData->TutorialProgresses.push_back(
        TutorialProgressData{.TutorialType = type, .State = TutorialState::Completed});
}

}  // namespace game
