/*
 * Looks up and records finished tutorials in PlayerData, where a tutorial without an entry counts
 * as not completed.
 */
#include "playerdata/data_manager_tutorials.h"

#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"

namespace game {

static Saved<TutorialProgressData> FindTutorial(TutorialType type) {
  if (!DataManager::PlayerData) return nullptr;
  return Find(DataManager::PlayerData->TutorialProgresses, &TutorialProgressData::TutorialType, type);
}

bool DataManager::IsTutorialCompleted(TutorialType type) {
  const Saved<TutorialProgressData> progress = FindTutorial(type);
  return progress && progress->State == TutorialState::Completed;
}

void DataManager::SetTutorialCompleted(TutorialType type) {
  // Returning early for a completed tutorial avoids a needless save; None is never recorded.
  if (!PlayerData || type == TutorialType::None || IsTutorialCompleted(type)) return;
  // An entry in another state is updated in place, so that a type doesn't get a second one.
  if (const Saved<TutorialProgressData> progress = FindTutorial(type)) {
    progress->State = TutorialState::Completed;
  } else {
    PlayerData->TutorialProgresses.push_back(
        TutorialProgressData{.TutorialType = type, .State = TutorialState::Completed});
  }
  SaveData();
}

}  // namespace game
