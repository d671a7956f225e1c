// Takes the player into a game mode and back.
#pragma once
#include "core/game_mode.h"
#include "core/mono_singleton.h"

namespace game {

class IGameMode {
 public:
  virtual ~IGameMode() = default;
  virtual GameModeType ModeType() const = 0;
};

class GameModeManager : public MonoSingleton<GameModeManager>, public GameMode {
 public:
  const Ref<IGameMode>& ActiveMode() const { return activeMode_; }
  void SetActiveMode(const Ref<IGameMode>& mode);  // an empty one: the player is in the open world

  void OnInstanceCreated() override { SetActiveMode({}); }
  void OnDestroyed() override;

 private:
  Ref<IGameMode> activeMode_;
};

}  // namespace game
