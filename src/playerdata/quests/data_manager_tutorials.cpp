/*
 * Records how far the player has come in each tutorial, in a list inside his record. Both setters
 * go through Reach, which writes and saves only when the new state lies further on than the old
 * one. The questions go through StateOf, which takes a missing entry or a missing player for None.
 */
#include "playerdata/quests/data_manager_tutorials.h"

#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"

namespace game {

const SavedList<Saved<TutorialProgressData>>& DataManager::GetTutorialProgresses() {
  // An empty list that outlives the call, so that a reference can be returned even without a
  // player.
  static const SavedList<Saved<TutorialProgressData>> none;
  return PlayerData ? PlayerData->TutorialProgresses : none;
}

static TutorialState StateOf(TutorialType type) {
  const auto progress = Find(DataManager::GetTutorialProgresses(), &TutorialProgressData::TutorialType, type);
  return progress ? progress->State : TutorialState::None;
}

bool DataManager::IsTutorialStartedOrCompleted(TutorialType type) { return StateOf(type) != TutorialState::None; }
bool DataManager::IsTutorialCompleted(TutorialType type) { return StateOf(type) == TutorialState::Completed; }

// A tutorial only goes forward.
static void Reach(TutorialState state, TutorialType type) {
  // Relies on the values of TutorialState rising from None over InProgress to Completed. A
  // repeated call ends here, without another save.
  if (!DataManager::PlayerData || type == TutorialType::None || StateOf(type) >= state) return;
  auto& progresses = DataManager::PlayerData->TutorialProgresses;
  if (const auto progress = Find(progresses, &TutorialProgressData::TutorialType, type))
    progress->State = state;
  else
    progresses.push_back(TutorialProgressData{.TutorialType = type, .State = state});
  DataManager::SaveData();
}

void DataManager::SetTutorialStarted(TutorialType type) { Reach(TutorialState::InProgress, type); }
void DataManager::SetTutorialCompleted(TutorialType type) { Reach(TutorialState::Completed, type); }

}  // namespace game
