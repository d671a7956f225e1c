#include "core/game_mode.h"

#include "engine/base/per_run.h"

namespace game {

static PerRun<std::optional<GameModeType>> active;

GameModeType GameMode::Active() { return active->value_or(GameModeType::None); }
bool GameMode::HasModes() { return active->has_value(); }
void GameMode::SetActive(std::optional<GameModeType> mode) { *active = mode; }

}  // namespace game
