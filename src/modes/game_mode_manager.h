// Takes the player into a game mode and back.
#pragma once
#include "core/mono_singleton.h"

namespace game {

class IGameMode {
 public:
  virtual ~IGameMode() = default;
};

class GameModeManager : public MonoSingleton<GameModeManager> {
 public:
  Ref<IGameMode> ActiveMode;
  bool IsInGameMode() const { return static_cast<bool>(ActiveMode); }
};

}  // namespace game
