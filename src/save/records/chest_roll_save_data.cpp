/*
 * Finds and replaces a chest's roll state by a linear search over the saved list, passing over
 * null entries.
 */
#include "save/records/chest_roll_save_data.h"

#include <algorithm>

namespace game {

static auto Find(auto& states, int chestId) {
  return std::find_if(states.begin(), states.end(),
                      [&](const auto& state) { return state && state->ChestId == chestId; });
}

Saved<ChestRollState> ChestRollSaveData::GetState(int chestId) const {
  const auto found = Find(States, chestId);
  return found == States.end() ? nullptr : *found;
}

// The state must not be null: its ChestId is read before the search.
void ChestRollSaveData::SetState(Saved<ChestRollState> state) {
  const auto found = Find(States, state->ChestId);
  if (found == States.end())
    States.push_back(std::move(state));
  else
    *found = std::move(state);
}

}  // namespace game
