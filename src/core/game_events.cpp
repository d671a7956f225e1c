/*
 * Holds the language event, which is no GameEvent and so needs its own reset to drop its
 * listeners.
 */
#include "core/game_events.h"

namespace game {

ActionSealed<const std::string&> GameEvents::OnLanguageChanged;

static const struct : RunState {
  void Reset() override { GameEvents::OnLanguageChanged = {}; }
} forgetListeners;

}  // namespace game
