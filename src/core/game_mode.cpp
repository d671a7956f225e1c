#include "core/game_mode.h"

#include "engine/base/per_run.h"

namespace game {

static PerRun<GameModeType> active;

GameModeType GameMode::Active() { return *active; }
void GameMode::SetActive(GameModeType mode) { *active = mode; }

}  // namespace game
