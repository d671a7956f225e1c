/*
 * Keeps the active mode and the busy flag for one run. An absent mode means that there are no
 * modes; Active() reports that as None too.
 */
#include "core/game_mode.h"

#include "engine/base/per_run.h"

namespace game {

static PerRun<std::optional<GameModeType>> active;
static PerRun<bool> busy;

GameModeType GameMode::Active() { return active->value_or(GameModeType::None); }
bool GameMode::HasModes() { return active->has_value(); }
void GameMode::SetActive(std::optional<GameModeType> mode) { *active = mode; }

bool GameMode::IsBusy() { return *busy; }
void GameMode::SetBusy(bool isBusy) { *busy = isBusy; }

}  // namespace game
