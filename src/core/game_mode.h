// Whether the player is in a game mode, and in which one. It is all that the world, its characters and the services know
// of modes; these themselves, and the GameModeManager that leads in and out, are far above, in modes/.
#pragma once
#include <optional>

#include "core/game_event.h"
#include "kinds/game_mode_type.h"

namespace game {

class GameMode {
 public:
  static GameModeType Active();  // None in the open world
  static bool IsInGameMode() { return Active() != GameModeType::None; }
  static bool IsBusy();  // on the way into one, or back
  // One or the other: whatever the world would show the player, and whatever opens by itself, waits for his return.
  static bool IsAway() { return IsInGameMode() || IsBusy(); }
  static bool HasModes();  // false where nobody leads into one, as in a developer's yard

  // Raised by the manager, once for each visit.
  static inline constinit GameEvent<GameModeType> OnGameModeReady;   // its scene is there and knows what is played
  static inline constinit GameEvent<GameModeType> OnGameModeExited;  // none is active; before the player returns

 protected:
  static void SetActive(std::optional<GameModeType> mode);  // absent: there are no modes
  static void SetBusy(bool isBusy);
};

}  // namespace game
